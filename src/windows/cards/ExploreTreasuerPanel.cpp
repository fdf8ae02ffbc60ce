#include "activities/Adverts.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "protocol/C2F_ExploreTreasuerInfo.h"
#include "protocol/C2F_LockWuJiangExplore.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2F_ZongZiWuJiangExplore.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/HeroWindows.h"

#include <fmt/format.h>

/// Sends cards exploring.
class ExploreTreasuerPanel final : public HotfixComponent
{
    static constexpr int32_t plain = 0, afterAdvert = 1; // the request's state

    struct Place final : CardFace
    {
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_TsButton{this, "S_TsButton", &ExploreTreasuerPanel::GoOn};
        Control<ZCommonBt> S_ZzButton{this, "S_ZzButton", &ExploreTreasuerPanel::End};
        Control<ZCommonBt> S_LockButton{this, "S_LockButton", &ExploreTreasuerPanel::Unlock};
    };
    struct LogLine final : Row
    {
        Control<ZCText> S_Text{this, "S_Text"};
    };
    List<Place> F_Item{this, "F_Item", &ExploreTreasuerPanel::ShowPlace};
    List<LogLine> F_TsJlImage{this, "F_TsJlImage", &ExploreTreasuerPanel::ShowLogLine};
    Control<ZCText> F_JinFengText{this, "F_JinFengText"};
    Control<ZCText> F_CountText{this, "F_CountText"}, F_AdCountText{this, "F_AdCountText"};
    Control<ZCommonBt> F_Dispatch{this, "F_Dispatch", &ExploreTreasuerPanel::Dispatch};
    Control<ZCommonBt> F_AdDispatch{this, "F_AdDispatch", &ExploreTreasuerPanel::DispatchAfterAdvert};
    Control<ZCommonBt> F_DuiHangJiangKaButton{this, "F_DuiHangJiangKaButton", &ExploreTreasuerPanel::OpenExchange};

    bool AddAction() override
    {
        On(&ExploreTreasuerPanel::Take);
        On("F2C_LockWuJiangExplore", &ExploreTreasuerPanel::TellUnlocked);
        EachFrame(&ExploreTreasuerPanel::Tick);
        ZCommonFunction::Send(C2F_ExploreTreasuerInfo{});
        return true;
    }
    void TellUnlocked() { DialogManager::ShowTips("解锁成功"); }
    void Take(const F2C_ExploreTreasuerInfo& reply)
    {
        told = reply;
        F_JinFengText->SetText(ZCText::translate("拥有探索值:") + std::to_string(told->exploreValue));
        F_CountText->SetText(fmt::format("{}/10", told->count));
        F_AdCountText->SetText(fmt::format("{}/5", told->adCount));
        F_TsJlImage->Refurbish(static_cast<int32_t>(told->cardExData.size()));
        ShowPlaces();
    }
    void Tick()
    {
        if (told && now != ZCommonFunction::GetNetworkTime()) ShowPlaces();
    }

    /// The explorers, and one place that is free or locked.
    void ShowPlaces()
    {
        constexpr size_t mostPlaces = 5;
        now = ZCommonFunction::GetNetworkTime();
        explorers.clear();
        for (const auto& card : CityManage::Instance().CardItemList)
            if (card->state == HeroRules::Exploring) explorers.push_back(card);
        F_Item->Refurbish(static_cast<int32_t>(explorers.size() + (explorers.size() < mostPlaces)));
    }
    void ShowPlace(int32_t index, Place& row)
    {
        const CardItem* card = index < std::ssize(explorers) ? explorers[static_cast<size_t>(index)].get() : nullptr;
        const int64_t left = card ? card->arrestEndTime - now : 0;
        row.Show(card);
        row.S_Text.SetActive(left > 0);
        row.S_Text->SetText(ZCommonFunction::TranslationString("探索中...({0}s)", {left}));
        row.S_TsButton.SetActive(card && left <= 0);
        row.S_ZzButton.SetActive(card && left <= 0);
        row.S_LockButton.SetActive(!card && index >= told->exploreCardNum);
    }
    void ShowLogLine(int32_t index, LogLine& line)
    {
        const std::string& found = told->cardExData[static_cast<size_t>(index)]; // the card's name, and its points
        const size_t name = std::min(found.find(" +"), found.size());
        line.S_Text->SetText(ZCText::translate(found.substr(0, name)) + found.substr(name));
    }

    /// If there is none, the player is told.
    bool CheckRoom() const
    {
        if (!told) return false;
        if (std::ssize(explorers) < told->exploreCardNum) return true;
        DialogManager::ShowTips("探索人员已达上限");
        return false;
    }
    static void PickExplorer(int32_t state)
    {
        const auto send = [=](int64_t id) { ZCommonFunction::Send(C2F_WuJiangExplore{.id = id, .state = state}); };
        OpenOver("UIPanel/QPH/SelectSwipeCardBagPanel", {CardJiangData{send}});
    }
    void Dispatch()
    {
        if (CheckRoom()) PickExplorer(plain);
    }
    void DispatchAfterAdvert()
    {
        if (CheckRoom()) Adverts::Instance().SetAdAction(this, [] { PickExplorer(afterAdvert); });
    }
    void GoOn(int32_t index)
    {
        if (told->count < 1 && told->adCount < 1) return void(DialogManager::ShowTips("今天探索次数已经用完"));
        ZCommonFunction::Send(C2F_WuJiangExplore{.id = explorers.at(static_cast<size_t>(index))->id,
                                                 .state = told->count < 1 ? afterAdvert : plain});
    }
    void End(int32_t index)
    {
        ZCommonFunction::Send(C2F_ZongZiWuJiangExplore{.id = explorers.at(static_cast<size_t>(index))->id});
    }
    void Unlock(int32_t)
    {
        AskWhether(this,
                   Words::Say("花费{0}点券解锁该探索位吗，解锁后可再派遣一位武将进行探索。", {HeroRules::placePrice}),
                   C2F_LockWuJiangExplore{}, {.ava = HeroRules::placePrice});
    }
    void OpenExchange() { SceneManager::Instance().ShowWindos("UIPanel/QPH/TreasuerConversionPanel", WT_Back); }

    std::optional<F2C_ExploreTreasuerInfo> told;
    Cards explorers;
    int64_t now = 0; // the second that the places show
};
PANEL(ExploreTreasuerPanel)

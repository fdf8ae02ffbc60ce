#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_RecruitBishop.h"
#include "protocol/C2F_RecruitHero.h"
#include "protocol/C2F_RecruitMerchant.h"
#include "protocol/C2F_TavernData.h"
#include "records/online/CityManage.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "ui/lists/List.h"
#include "windows/territory/HallPanel.h"
#include "windows/Words.h"

using ZCommonFunction::TranslationString;

/// The tavern: heroes, bishops and merchants who can be recruited, and when the next ones come.
class BuildingTavernInfoPanel final : public HallPanel
{
    struct Candidate final : Row
    {
        Control<HeroRow> S_Who{this, "S_Who"};
        Control<ZCText> S_Names{this, "S_Names"};
        Control<ZCText> S_Values{this, "S_Values"};
        Control<ZCText> S_Fee{this, "S_Fee"};
        Control<ZCommonBt> S_ZaoButton{this, "S_ZaoButton", &BuildingTavernInfoPanel::Recruit};
    };
    struct Calling
    {
        const char *name, *locked; // why it can't be chosen in the first era
        std::array<const char*, 4> gifts;
    };
    static constexpr Calling callings[] = {{"一名英雄", nullptr, {"力量", "统帅", "体质", "智力"}},
                                           {"一名主教", "还未解锁奇迹", {"祈祷", "传教", "诋毁", "虔诚"}},
                                           {"一名商人", "还未解锁贸易所", {"载重", "魅力", "速度", "口才"}}};

    Control<TabRow> F_TypeBtnObj{this, "F_TypeBtnObj", &BuildingTavernInfoPanel::ChooseCalling};
    List<Candidate> F_RoleItem{this, "F_RoleItem", &BuildingTavernInfoPanel::ShowCandidate};
    Control<ZCText> F_TimeText{this, "F_TimeText"};
    Control<ZCommonBt> F_CardButton{this, "F_CardButton", &BuildingTavernInfoPanel::DrawCards};
    Control<ZCommonBt> F_RefreshButton{this, "F_RefreshButton", &BuildingTavernInfoPanel::AskForOthers};

    bool AddResEvent() override
    {
        On("F2C_TavernData", &BuildingTavernInfoPanel::OnOffer);
        On("F2C_RefreshTavern", &BuildingTavernInfoPanel::OnRefreshed);
        On("InformTavernData", &BuildingTavernInfoPanel::LoadRole);
        return HallPanel::AddResEvent();
    }
    bool AddAction() override
    {
        isUpgradeHeard = false;
        ZTAudio::Instance().PlayEffectAudio("Music/BGS01");
        SendTavernData(); // each time: a guest may have been hired since the window closed
        LoadRole();
        EachFrame(&BuildingTavernInfoPanel::UpdateTavernHeroTime);
        return HallPanel::AddAction();
    }

    void SendTavernData() { ZCommonFunction::Send(C2F_TavernData{}); }
    void OnOffer()
    {
        LoadRole();
        hasAsked = hasAsked && SecondsLeft() <= 0; // a server that has nobody new isn't asked in every frame
    }
    void OnRefreshed() { DialogManager::ShowTips("1886"); }
    static int64_t SecondsLeft()
    {
        const auto& offer = CityManage::Instance().mTavernData;
        return offer ? offer->updateTime + 3600 - ZCommonFunction::GetNetworkTime() : 0;
    }
    void UpdateTavernHeroTime()
    {
        if (!CityManage::Instance().mTavernData) return;
        const int64_t left = std::max<int64_t>(0, SecondsLeft());
        F_TimeText->SetText(Words::Labelled("2122", ZCommonFunction::GetTimeString(std::min<int64_t>(left, 3599), 2)));
        if (left == 0 && !std::exchange(hasAsked, true)) SendTavernData();
    }

    void ChooseCalling(int32_t tab)
    {
        if (callings[tab].locked && CityManage::Instance().mUserData.eraId == 1)
        {
            DialogManager::ShowTips(ZCText::translate(callings[tab].locked) + " " + HintText::WayTo(2));
            return F_TypeBtnObj->Select(type - 1);
        }
        type = tab + 1;
        LoadRole();
    }
    void LoadRole()
    {
        candidates.clear();
        if (const auto& offer = CityManage::Instance().mTavernData)
            for (const ZModel::Tavern& who : offer->datas)
                if (TavernAsset::Instance().GetProperty(who.proId).type == type) candidates.push_back(who);
        F_RoleItem->Refurbish(static_cast<int32_t>(candidates.size()));
    }
    void ShowCandidate(int32_t index, Candidate& row)
    {
        const ZModel::Tavern& who = candidates[index];
        const Calling& calling = callings[type - 1];
        row.S_Who->Show(HeroRow::PortraitOf(who.proId), who.name, who.quality, 1)
            .SetNote(TranslationString("职业：{0}", {TranslationString(calling.name)}));
        const bool fights = type == 1;
        std::string names = fights ? TranslationString("生命") + "\n" + TranslationString("精力") + "\n" : "";
        for (const char* gift : calling.gifts) names += TranslationString(gift) + "\n";
        row.S_Names->SetText(names);
        row.S_Values->SetText(
            (fights ? fmt::format("{}\n{}\n", who.hp, who.mp) : "") +
            fmt::format("{}\n{}\n{}\n{}\n", who.strength, who.command, who.corporeity, who.intelligence));
        row.S_Fee->SetText(TranslationString("佣金：{0}", {who.gold}));
    }
    void Recruit(int32_t index)
    {
        const int32_t id = candidates[index].id;
        if (type == 1) ZCommonFunction::Send(C2F_RecruitHero{.id = id});
        if (type == 2) ZCommonFunction::Send(C2F_RecruitBishop{.id = id});
        if (type == 3) ZCommonFunction::Send(C2F_RecruitMerchant{.id = id});
    }

    void DrawCards() { SceneManager::Instance().ShowWindos("UIPanel/QPH/SwipeCardPanel", WT_Back); }
    void AskForOthers() { SceneManager::Instance().ShowWindos("UIPanel/QPH/TavernRefreshPanel", WT_NoClose); }

    int32_t type = 1; // the calling that shows
    std::vector<ZModel::Tavern> candidates;
    bool hasAsked = false; // since the last ones left
};
PANEL(BuildingTavernInfoPanel)

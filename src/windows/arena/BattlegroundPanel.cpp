/*
 * Lets a hero queue for a battleground and lists the teams with their numbers on both sides.
 * Opening the panel asks for the info, and its answer fills in everything else: honour, the day's
 * progress, heroes, the queue button and the teams. That answer is kept, because the button
 * decides by it whether to join or to leave, and the honour shop is opened with a copy of it.
 * Until it has come, the three buttons do nothing.
 */
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_BattlegroundInfo.h"
#include "protocol/C2F_CancelBattleground.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/arena/IdleHeroes.h"
#include "windows/shops/Offers.h"

/// The queue for a battleground, and the teams that form or fight.
class BattlegroundPanel final : public HotfixComponent
{
    struct Team final : Row
    {
        Control<ZCText> S_DeiText{this, "S_DeiText"}, S_Text{this, "S_Text"}, S_Text1{this, "S_Text1"},
            S_PaiDeiText{this, "S_PaiDeiText"};
    };
    PageOf<IdleHeroes> F_Heroes{this, "F_Heroes"};
    List<Team> F_BattlegroundItem{this, "F_BattlegroundItem", &BattlegroundPanel::ShowTeam};
    Control<ZCText> F_YongExtremityTexts1{this, "F_YongExtremityTexts1"},
        F_YongExtremityTexts2{this, "F_YongExtremityTexts2"};
    Control<ZCommonBt> F_AttExtremityBtn1{this, "F_AttExtremityBtn1", &BattlegroundPanel::JoinOrLeave};
    Control<ZCommonBt> F_ExtQButton1{this, "F_ExtQButton1", &BattlegroundPanel::Refresh};
    Control<ZCommonBt> F_DeiExtremityBtn1{this, "F_DeiExtremityBtn1", &BattlegroundPanel::OpenShop};

    bool AddResEvent() override
    {
        On(&BattlegroundPanel::LoadBattleground);
        return true;
    }

    bool AddAction() override
    {
        F_Heroes->Begin();
        SendItem();
        return true;
    }

    void SendItem() { ZCommonFunction::Send(C2F_BattlegroundInfo{}); }

    void LoadBattleground(const F2C_BattlegroundInfo& reply)
    {
        using Offers::Say;
        battlegroundInfo = reply;
        const F2C_BattlegroundInfo& info = *battlegroundInfo;
        F_YongExtremityTexts1->SetText(Say("拥有荣誉点:{0}", {info.rengYaoNum}));
        F_YongExtremityTexts2->SetText(Say("今天完成度:{0}/{1}", {info.count, info.maxHonorPoint}));
        F_Heroes->Load();
        // The answer is here, so Refresh may be pressed again at once instead of after the rest of
        // its wait.
        nextRefresh = 0;
        F_AttExtremityBtn1->setName(Say(info.queueuping == 1 ? "取消排队" : "加入战场"));
        F_BattlegroundItem->Refurbish(static_cast<int32_t>(info.items.size()));
    }

    void ShowTeam(int32_t index, Team& row)
    {
        // Row and item share the index, as Refurbish was given the size of this same list. The
        // info is stored before that call, so a row never meets an empty optional.
        const auto& team = battlegroundInfo->items[index];
        // Counted from 1 for the player: index 0 shows as team 1.
        row.S_DeiText->SetText(Offers::Say("队伍{0}", {index + 1}));
        row.S_Text->SetText(fmt::format("{}/5", team.red));
        row.S_Text1->SetText(fmt::format("{}/5", team.blue));
        row.S_PaiDeiText->SetKey(team.iswar == 1 ? "战斗中...." : "准备中....");
    }

    void JoinOrLeave()
    {
        if (!battlegroundInfo) return;
        // The same test that names the button in LoadBattleground, so the press does what the
        // button says. Joining takes the chosen hero along, leaving needs none.
        if (battlegroundInfo->queueuping == 1)
            ZCommonFunction::Send(C2F_CancelBattleground{});
        else
            ZCommonFunction::Send(C2F_AddBattleground{.heroId = F_Heroes->Chosen()});
    }

    void Refresh()
    {
        const double now = PlayerManager::Instance().realtimeSinceStartup;
        if (!battlegroundInfo || now < nextRefresh) return;
        // Keeps repeated presses from sending a request each. Pressed at 100, the next one counts
        // from 102 on, or as soon as the answer has set this back to 0.
        nextRefresh = now + 2;
        SendItem();
    }

    void OpenShop()
    {
        if (!battlegroundInfo) return;
        // The 0 selects the honour shop in BattlegroundAwardPanel, which expects the info as the
        // argument after it. It gets a copy, so later answers here don't change what it was
        // handed.
        SceneManager::Instance().ShowWindos(
            "UIPanel/QPH/BattlegroundAwardPanel", WT_NoClose,
            {0, SharedMessage(std::make_shared<F2C_BattlegroundInfo>(*battlegroundInfo))});
    }

    std::optional<F2C_BattlegroundInfo> battlegroundInfo;
    double nextRefresh = 0; // real time
};
PANEL(BattlegroundPanel)

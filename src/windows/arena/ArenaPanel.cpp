/*
 * Shows how often the player has joined the arena today and which heroes can be sent, and leads to
 * the shop for arena points. Signing up and adding attempts run through SignUpPanel, which is
 * given the three requests as template arguments. The last arena info is kept, since the shop is
 * opened with a copy of it.
 */
#include "common/Colours.h"
#include "engine/controls/ZCText.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_ArenaAdAddCount.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_UsserArenaInfo.h"
#include "windows/arena/SignUpPanel.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// Signs a hero up for the arena.
class ArenaPanel final : public SignUpPanel<C2F_UsserArenaInfo, C2F_ArenaApply, C2F_ArenaAdAddCount>
{
    Control<ZCText> F_DestText{this, "F_DestText"};
    Control<ZCommonBt> F_ShopButton{this, "F_ShopButton", &ArenaPanel::OpenShop};

    bool AddResEvent() override
    {
        On(&ArenaPanel::TakeInfo);
        On("F2C_ArenaAdAddCount", &ArenaPanel::HasMoreAttempts);
        On("F2C_ArenaApply", &ArenaPanel::HasSignedUp);
        On("UpdatePlayerHeroState", &ArenaPanel::ListHeroes); // one is back who has fought without him
        return true;
    }

    bool AddAction() override
    {
        // The two texts differ in one clause: that watching a video adds 10 free sign-ups is told
        // only where Hud::HasOffers() holds.
        F_DestText->SetText(Offers::Say(Hud::HasOffers()
                                            ? "竞技场报名需花费1000金币，每场竞技只能派一名英雄参加，每天最多可参加20"
                                              "场比赛，观看视频可增加10次免费报名次数，"
                                            : "竞技场报名需花费1000金币，每场竞技只能派一名英雄参加，每天最多可参加20"
                                              "场比赛，") +
                            ZCommonFunction::ToColor(Offers::Say("在丞相可设置自动竞技"), "#000A74"));
        // This override hides the one of SignUpPanel, so that has to be called for its share of
        // the opening.
        return SignUpPanel::AddAction();
    }

    void TakeInfo(const F2C_UsserArenaInfo& reply)
    {
        arenaInfo = reply;
        F_CountText->SetText(fmt::format("{}/20", arenaInfo->count));
        ListHeroes();
    }

    void HasSignedUp() { Offers::Tip("1928"); }

    void OpenShop()
    {
        // ArenaAwardPanel reads an info from its argument 0, so an empty one stands in until the
        // first answer has come.
        const auto points = std::make_shared<F2C_UsserArenaInfo>(arenaInfo.value_or(F2C_UsserArenaInfo{}));
        SceneManager::Instance().ShowWindos("UIPanel/QPH/ArenaAwardPanel", WT_NoClose, {SharedMessage(points)});
    }

    std::optional<F2C_UsserArenaInfo> arenaInfo;
};
PANEL(ArenaPanel)

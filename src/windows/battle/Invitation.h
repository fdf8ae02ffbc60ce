#pragma once

#include "battle/entry/FightScreen.h"
#include "framework/window/HotfixComponent.h"
#include "records/online/CityManage.h"
#include "windows/Words.h"
#include "world/HeroOrders.h"

/// What the invitations to a battle and to a duel share. They come up by themselves, so their layouts end with a
/// `CommonControl/Unasked`, and close when the hero no longer awaits his lord.
template <IsMessage Message>
class Invitation : public HotfixComponent
{
protected:
    bool OnInit(const Args& args) override
    {
        temp = Words::MessageIn<Message>(args);
        CloseOnceFought(); // it may have waited for a scene
        return true;
    }
    bool AddResEvent() override
    {
        On("UpdatePlayerHeroState", &Invitation::CloseOnceFought);
        return true;
    }

    void Clear() override
    {
        const HeroState state{CityManage::Instance().GetHero(temp.heroId)->state};
        if (!isTaken && Takes(state, HeroOrder::EnterBattle))
            Words::Tip("仍可加入：在主界面点部下，点英雄，再点进入战斗。");
    }

    void Enter()
    {
        const auto ask = [this]
        {
            isTaken = FightScreen::Enter({.heroId = temp.heroId});
            CloseOnceSent(isTaken);
        };
        FightScreen::GoFrom(this, ask);
    }

    Message temp;

private:
    void CloseOnceFought()
    {
        if (!FightScreen::IsAwaited(temp.heroId, temp.battleType)) CloseMySelf();
    }

    bool isTaken = false;
};

/*
 * Carries the sign-up flow for panels that differ in their three request types. Opening clears the
 * hero page and sends Ask; the list is filled when ListHeroes is called. The sign-up button sends
 * Apply with the chosen hero, and the other button leads through a video offer to AddCount.
 */
#pragma once

#include "activities/Adverts.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/arena/IdleHeroes.h"
#include "windows/shops/Offers.h"

/// What the sign-ups for the arena and for a duel share: a hero is entered, and a video earns further attempts.
template <class Ask, class Apply, class AddCount>
class SignUpPanel : public HotfixComponent
{
protected:
    bool AddAction() override
    {
        F_Heroes->Begin(true);
        ZCommonFunction::Send(Ask{});
        return true;
    }

    void HasMoreAttempts() { Offers::Tip("增加次数成功"); }
    void ListHeroes() { F_Heroes->Load(); }

    PageOf<IdleHeroes> F_Heroes{this, "F_Heroes"};
    Control<ZCText> F_CountText{this, "F_CountText"};

private:
    void SignUp()
    {
        // Chosen gives 0 while the page is empty, so no Apply goes out without a hero.
        if (F_Heroes->Chosen() == 0) return Offers::Tip("还未选中英雄");
        ZCommonFunction::Send(Apply{.id = F_Heroes->Chosen()});
    }

    void OfferVideo()
    {
        // Runs with the answer to the offer: nonzero sends AddCount at once, while zero hands the
        // same request to Adverts as the action of the video.
        const auto earn = [this](int32_t hasSkipped)
        {
            const auto send = [] { ZCommonFunction::Send(AddCount{}); };
            hasSkipped ? send() : Adverts::Instance().SetAdAction(this, send);
        };
        SeeNoAdData::Ask(this, {.mAction = earn});
    }

    Control<ZCommonBt> F_SignUpButton{this, "F_SignUpButton", &SignUpPanel::SignUp};
    Control<ZCommonBt> F_MoreButton{this, "F_MoreButton", &SignUpPanel::OfferVideo};
};

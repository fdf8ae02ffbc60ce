/*
 * Shows what the daily pack holds, whether it has been taken today and until when the thirty-day
 * purchase runs. The panel keeps no state of its own: it draws from the record in CityManage, once
 * on opening and again at each server event. Both buttons lead through one question to one kind of
 * request.
 */
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/ActivityTables.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_BuyEverydayActivity.h"
#include "protocol/C2F_EverydayActivity.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// The pack that can be bought once a day, or for thirty days at once.
class EverydayDatatPanel final : public HotfixComponent
{
    Control<ZCText> S_PritText3{this, "S_PritText3"};
    Control<ItemGrid> F_NoBagItem{this, "F_NoBagItem"};
    Control<ZCommonBt> S_GetButton{this, "S_GetButton", &EverydayDatatPanel::BuyToday};
    Control<ZCommonBt> S_GetButton1{this, "S_GetButton1", &EverydayDatatPanel::Subscribe};

    bool AddResEvent() override
    {
        // Noviciate takes nothing from the event and reads CityManage, so the record there has to
        // be current before this handler runs.
        On("F2C_EverydayActivity", &EverydayDatatPanel::Noviciate);
        return true;
    }
    bool AddAction() override
    {
        Noviciate();
        return true;
    }

    void Noviciate()
    {
        constexpr int32_t packRow = 14;
        const F2C_EverydayActivity& state = CityManage::Instance().mEverydayActivity;
        // An endTime that has passed, or is 0, counts as no subscription and leaves the line
        // empty.
        const bool isSubscribed = ZCommonFunction::GetNetworkTime() < state.endTime;
        Offers::ShowPack(*F_NoBagItem, ActivityDataAsset::Instance().GetProperty(packRow).task_awarde);
        S_GetButton->setName(Offers::Say(state.isBuy ? "今天已领取" : "购买"));
        S_PritText3->SetText(isSubscribed ? Offers::Say("结束时间:") + Offers::Date(state.endTime) : "");
    }

    void BuyToday() { Offer("确定要花费1点数购买此活动吗?", 1, "点数不足,联系群主获得", {}); }
    void Subscribe()
    {
        Offer("确定要花费35点数购买连续30天自动领取吗?购买每天不会再扣费，奖品将发放到您的邮件。再次购买时间可叠加", 35,
              "点数不足", {.state = 1});
    }

    void Offer(const char* question, int32_t price, const char* tooPoor, C2F_BuyEverydayActivity request)
    {
        const auto buy = [=]
        {
            // The balance is tested on confirming, not on pressing the button, so what counts is
            // the sum held when the request would go out.
            if (Hud::Lord().remainingSum < price) return Offers::Tip(tooPoor);
            ZCommonFunction::Send(request);
        };
        HintData::Ask(this, {.describe = Offers::Say(question), .mConfirm = buy});
    }
};
PANEL(EverydayDatatPanel)

/*
 * Lists activities from the table as tabs and shows the chosen one's text, pack, period and
 * progress. The stored reply is the switch between two modes: without it each row is listed as an
 * offer with a price, with it only the running ones with the player's progress. A reply rebuilds
 * the tabs, which in turn redraws the chosen activity, and the panel closes if nothing is left.
 */
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "config/tables/ActivityTables.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_LimitActivityAward.h"
#include "save/HotManage.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/shops/Offers.h"

/// The activities that last for a time: at first all of them as offers, and once the server has told of the player's
/// progress, those that run now.
class LimitActivityDatatPanel final : public HotfixComponent
{
public:
    static void Send() { ZCommonFunction::Send(C2F_LimitActivityAward{}); }

private:
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn", &LimitActivityDatatPanel::ShowChosen};
    Control<ZCText> S_GetText1{this, "S_GetText1"}, S_GetText2{this, "S_GetText2"}, S_GetText3{this, "S_GetText3"};
    Control<ZCText> S_PritText{this, "S_PritText"};
    Control<ItemGrid> F_NoBagItem{this, "F_NoBagItem"};
    Control<ZCommonBt> S_GetButton{this, "S_GetButton", &LimitActivityDatatPanel::Buy};

    bool AddResEvent() override
    {
        On(&LimitActivityDatatPanel::TakeProgress);
        return true;
    }
    bool AddAction() override
    {
        LoadBtn();
        return true;
    }

    void TakeProgress(const F2C_LimitActivityAward& reply)
    {
        // Has to be stored before LoadBtn, which filters the rows only when a reply is there.
        mLimitActivityAward = reply;
        LoadBtn();
        if (rows.empty()) CloseMySelf();
    }

    static bool IsRunning(const LimitActivityDataProperty& row)
    {
        const int64_t now = ZCommonFunction::GetNetworkTime();
        // Both ends belong to the period: with 100 to 200, the times 100 and 200 still count as
        // running. An empty serverlist admits every server.
        return row.starttime <= now && now <= row.endtime &&
               (row.serverlist.empty() || std::ranges::count(row.serverlist, HotManage::GetCurrServerId()) > 0);
    }

    void LoadBtn()
    {
        rows.clear();
        std::vector<std::string> names;
        for (const LimitActivityDataProperty& row : LimitActivityDataAsset::Instance().ProList)
        {
            if (mLimitActivityAward && !IsRunning(row)) continue;
            rows.push_back(&row);
            names.push_back(row.name);
        }
        // Names and rows are filled in step, so the tab's index is also the index into rows.
        F_InfoBtn->SetNames(std::move(names));
        ShowChosen();
    }

    void ShowChosen()
    {
        // With no rows there is no valid index, and at() would throw.
        if (rows.empty()) return;
        const LimitActivityDataProperty& row = *rows.at(static_cast<size_t>(F_InfoBtn->Index()));
        S_GetText1->SetKey(row.describe);
        Offers::ShowPack(*F_NoBagItem, row.task_awarde);
        if (!mLimitActivityAward) return S_PritText->SetKey("价格:500");

        using Offers::Say;
        S_GetText2->SetText(Say("活动开始时间：") + Offers::Date(row.starttime));
        S_GetText3->SetText(Say("活动结束时间：") + Offers::Date(row.endtime));
        S_PritText->SetText(Say("该活动完成度：{0}/{1}", {ProgressOf(row.ID32()), row.money}));
    }

    int32_t ProgressOf(int32_t id) const
    {
        // The two lists match by position, and the money list may be the shorter. With ids 7 and 9
        // and the single amount 120, id 7 gives 120 and id 9 gives 0. An id that is not listed
        // gives 0, and of two equal ids the later wins. Call it only once a reply is stored.
        const std::vector<int32_t>&ids = mLimitActivityAward->proList, &money = mLimitActivityAward->moneyList;
        int32_t progress = 0;
        for (size_t i = 0; i < ids.size(); ++i)
            if (ids[i] == id) progress = i < money.size() ? money[i] : 0;
        return progress;
    }

    void Buy() { Offers::Tip("请联系群主购买"); }

    std::optional<F2C_LimitActivityAward> mLimitActivityAward;
    // Points into the table's own list, so the rows must stay where they are while the panel is
    // open.
    std::vector<const LimitActivityDataProperty*> rows;
};
PANEL(LimitActivityDatatPanel)

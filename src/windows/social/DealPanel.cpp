/*
 * Lets two players trade items. DealHintPanel puts a request before the player; DealPanel then
 * runs the deal itself. Giving and taking back only send requests: both offers are redrawn from
 * what the server answers, and OpenDeal supplies them as the window opens. A confirmation names
 * the partner's offer that the player has seen. The deal ends by the server's word, by either side
 * closing or by a lost connection.
 */
#include "common/Questions.h"
#include "common/Requests.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "items/Bag.h"
#include "protocol/C2F_ConfirmPlayerDeal.h"
#include "protocol/C2F_PlayerBeginDeal.h"
#include "protocol/C2F_PlayerCloseDeal.h"
#include "protocol/C2F_PlayerDealItem.h"
#include "protocol/C2F_PlayerDelDealItem.h"
#include "protocol/C2F_RefusePlayerDeal.h"
#include "protocol/C2F_SendPlayerDealItem.h"
#include "protocol/G2C_SendShowTips.h"
#include "records/online/OpenDeal.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/bag/BagCells.h"
#include "windows/shops/Offers.h"

#include <set>

/// Somebody asks for a deal. Takes his id and name.
class DealHintPanel final : public HotfixComponent
{
    Control<ZCText> F_DestText{this, "F_DestText"};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &DealHintPanel::Accept};
    Control<ZCommonBt> F_NoButton{this, "F_NoButton", &DealHintPanel::Refuse};

    bool OnInit(const Args& args) override
    {
        uid = args.Get<int64_t>(0);
        name = args.Get<std::string>(1);
        return true;
    }
    // Closes without Leave, so C2F_HavePlayerDeal doesn't go out while a deal begins.
    bool AddResEvent() override
    {
        // They may have asked each other, and deal already.
        mUiPlane->mMsgMesh.RegEvent("C2F_BeginPlayerDeal", [this](const Args&) { CloseMySelf(); });
        return true;
    }
    bool AddAction() override
    {
        F_DestText->SetText(Offers::Say("ID{0}的玩家{1}请求与你进行交易", {uid, name}));
        return true;
    }

    void Accept()
    {
        const auto leave = [this](const F2C_PlayerBeginDeal& reply)
        {
            // Any error drops the question; without one, closing is left to CloseOnceAgreed.
            if (reply.error != 0) Leave(); // it has lapsed
        };
        CloseOnceAgreed(ZCommonFunction::Send(C2F_PlayerBeginDeal{.uid = uid}, this, leave));
    }
    void Refuse()
    {
        ZCommonFunction::Send(C2F_RefusePlayerDeal{.uid = uid});
        Leave();
    }
    void Leave()
    {
        CloseMySelf();
        PlayerManager::Send("C2F_HavePlayerDeal"); // somebody else may wait for the answer
    }

    int64_t uid = 0;
    std::string name;
};
PANEL(DealHintPanel)

/// Two players exchange items. It shows what the server last said. Takes the partner's id and name.
class DealPanel final : public HotfixComponent
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"}, F_GoldText{this, "F_GoldText"};
    Control<ZCText> F_Text1{this, "F_Text1"}, F_Text2{this, "F_Text2"};
    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &DealPanel::ShowBag};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &DealPanel::ShowItem, &DealPanel::Offer};
    // Only the player's own grid answers a tap; the partner's is just shown.
    Control<ItemGrid> F_TroopsItem{this, "F_TroopsItem", &DealPanel::TakeBack}, F_TroopsItems{this, "F_TroopsItems"};
    Control<ZCommonBt> F_JiaoYiButton{this, "F_JiaoYiButton", &DealPanel::Confirm};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &DealPanel::EndDeal};

    bool OnInit(const Args& args) override
    {
        uid = args.Get<int64_t>(0);
        name = args.Get<std::string>(1);
        return true;
    }
    bool AddResEvent() override
    {
        MsgMesh& events = mUiPlane->mMsgMesh;
        // These messages come in although their names begin with C2F, as those of the requests
        // sent from here do.
        events.RegEvent("C2F_SendConfirmPlayerDeal", [this](const Args&) { CloseWith("交易成功"); });
        events.RegEvent("C2F_SendPlayerCloseDeal", [this](const Args&) { BeLeft(); });
        events.RegEvent("ReconnectionNetwork", [this](const Args&) { LoseLine(); });
        On("F2C_ConfirmPlayerDeal", &DealPanel::Wait);
        On(&DealPanel::KeepHisConsent);
        On(&DealPanel::TakeOwnOffer<F2C_PlayerDealItem>);
        On(&DealPanel::TakeOwnOffer<F2C_PlayerDelDealItem>);
        On(&DealPanel::ShowHisOffer);
        return true;
    }
    bool AddAction() override
    {
        F_NameLvText->SetText(Offers::Say("你正在与ID{0}的玩家{1}进行交易", {uid, name}));
        ShowBag();
        // Offers may have come in before the window opened, so both are drawn from OpenDeal now,
        // not at the next message.
        ShowOwnOffer(OpenDeal::Instance().own);
        ShowHisOffer(OpenDeal::Instance().his);
        return true;
    }

    // ---- The bag

    void ShowBag()
    {
        constexpr int32_t others = 3;
        const int32_t tab = F_BagTypeBtn->Index();
        // Tabs 0 to 2 pick by N1_STDMODE, tab 3 by N2_WEIGHT, so an item may lie under two: mode
        // 1002 with weight 1006 fits tabs 1 and 3. The test for tab 3 comes first, because modes
        // has no fourth set.
        const auto fits = [tab](const DB_ITEMDBProperty& row)
        {
            static const std::set<int32_t> modes[] = {
                {1001, 1011, 1015, 1016}, {1002, 1003, 1004, 1005, 1006, 1007, 1012}, {1008, 1009, 1010, 1013, 1014}};
            static const std::set<int32_t> classes = {1006, 1007, 1008, 1009, 1012};
            return row.is_sell == 0 &&
                   (tab == others ? classes.contains(row.N2_WEIGHT) : modes[tab].contains(row.N1_STDMODE));
        };
        Bag::Items items = Bag::Where(fits);
        // Items with bangDing of 1 or more are listed under the last tab only.
        if (tab != others) std::erase_if(items, [](const auto& item) { return item->bangDing >= 1; });
        cells.Set(*F_BagItem, std::move(items), 25, true);
    }
    void ShowItem(int32_t index, ItemCell& cell) { cells.Fill(index, cell); }

    void Offer(int32_t index)
    {
        const BagItem* item = cells.At(index);
        if (!item) return;
        // The request copies the ids, so the answer to the question doesn't depend on the item
        // still being in the bag.
        const auto send =
            [request = C2F_PlayerDealItem{.uid = uid, .id = item->id, .itemId = item->itemId}](int32_t num) mutable
        {
            request.num = num;
            ZCommonFunction::Send(request);
        };
        UseItemBarData question{item->num, send, Offers::Say("要给出多少？")};
        // A single piece goes at once; a stack of 5 asks for the number first.
        if (item->num < 2) return question.mAction(1);
        UseItemBarData::Ask(this, std::move(question));
    }

    // ---- The offers

    template <class Reply>
    void TakeOwnOffer(const Reply& reply)
    {
        ShowOwnOffer(reply.datas);
    }

    void ShowOwnOffer(std::vector<ZModel::DealItemData> items)
    {
        // Kept in the order of the grid, since TakeBack uses the tapped index to find the id.
        offered = std::move(items);
        F_Text1->SetText(std::to_string(offered.size()));
        F_TroopsItem->Show(offered);
    }

    void ShowHisOffer(const C2F_SendPlayerDealItem& offer)
    {
        F_Text2->SetText(std::to_string(offer.datas.size()));
        F_TroopsItems->Show(offer.datas);
        // items may be shorter than datas, so the loop stops at the shorter: with 3 datas and 2
        // items, the third cell stays as Show drew it.
        for (size_t i = 0; i < std::min(offer.items.size(), offer.datas.size()); ++i)
            F_TroopsItems->Cell(i).Show(offer.items[i]); // or a worn piece would look new
        F_GoldText->SetKey(offer.datas.empty() ? "0金币" : "5000金币");
        StartCoroutine(See(offer.number));
    }
    /// What changes right before he presses he hasn't seen.
    Routine See(int64_t offer)
    {
        // Each offer waits on its own. If offer 4 comes at 0.0 s and 5 at 0.3 s, seen is 4 from
        // 0.5 and 5 from 0.8, so a press at 0.6 still confirms 4.
        co_await Seconds(0.5f);
        seen = offer;
    }

    void TakeBack(int32_t index)
    {
        // A tap on a cell past the last item does nothing. The item leaves the grid when the reply
        // comes.
        if (index < std::ssize(offered))
            ZCommonFunction::Send(C2F_PlayerDelDealItem{.id = offered[static_cast<size_t>(index)].id});
    }

    void Confirm() { ZCommonFunction::Send(C2F_ConfirmPlayerDeal{.number = seen}); }
    void Wait()
    {
        // Runs on the server's answer, not on the press.
        F_JiaoYiButton.SetActive(false);
        F_NameLvText->SetText(Offers::Say("你已同意，等待{0}同意", {name}));
    }

    /// It comes as a tip, which passes.
    void KeepHisConsent(const G2C_SendShowTips& tip)
    {
        // Matched by its exact wording, so a tip worded otherwise passes without changing the
        // label.
        if (tip.content == "对方已同意，按“交易”就成交") F_NameLvText->SetKey(tip.content);
    }

    void EndDeal()
    {
        const int32_t request = ZCommonFunction::Send(C2F_PlayerCloseDeal{});
        request == 0 ? LoseLine() : CloseOnceAgreed(request); // without a line no answer would come
    }
    /// Both may have agreed just before.
    void LoseLine()
    {
        // AddAction reads the offers from here, so the next deal must not find these.
        OpenDeal::Instance() = {};
        CloseWith("连接中断，交易已结束，结果请看背包");
    }

    /// His next press may be on its way, and mustn't reach what lies below.
    void BeLeft()
    {
        CloseMySelf();
        HintData::Ask({}, {.describe = Offers::Say("对方结束了交易"), .mConfirm = [] {}});
    }
    void CloseWith(const char* tip)
    {
        Offers::Tip(tip);
        CloseMySelf();
    }

    int64_t uid = 0;
    std::string name;
    BagCells cells;
    std::vector<ZModel::DealItemData> offered;
    // Stays 0 until the first offer has been on show for half a second.
    int64_t seen = 0; // the number of the other's offer
};
PANEL(DealPanel)

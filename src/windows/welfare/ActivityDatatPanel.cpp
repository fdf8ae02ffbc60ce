/*
 * Shows what can be bought or claimed for money and sends the requests for it. On opening, the
 * window asks the server for four statuses and draws itself with default values; each status reply
 * is stored in its field and redraws all the offers. Cards that run for a time take their state
 * from these fields, while lasting privileges take theirs from the player's own data. The buttons
 * keep the values they were drawn with, so a change shows and takes effect only after another
 * LoadBtn.
 */
#include "activities/shops/Welfare.h"
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "engine/Platform.h"
#include "protocol/C2F_FirstTopUpInfo.h"
#include "protocol/C2F_GetFirstTopUpInfo.h"
#include "protocol/C2F_GetNoAdMonthCardItem.h"
#include "protocol/C2F_max_Level.h"
#include "protocol/C2F_month_card_get.h"
#include "protocol/C2F_month_card_info_resp.h"
#include "protocol/C2F_NoAdMonthCardCount.h"
#include "protocol/C2F_OpenMonthCard.h"
#include "protocol/C2F_OpenNoAdMonthCardItem.h"
#include "protocol/C2F_Season_card_get.h"
#include "protocol/C2F_Season_card_info_resp.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "save/Unanswered.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/welfare/OfferCard.h"
#include "windows/welfare/SharedPages.h"
#include "windows/welfare/WelfareTexts.h"

/// The welfare window: first top-up, packs, cards, the direct level-up, privileges and gift codes.
class ActivityDatatPanel final : public HotfixComponent
{
    // Positions in the list of names that AddAction gives to the tab row. Only the tabs that the
    // code addresses are named; four more follow them.
    enum Tab
    {
        TopUps,
        Packs,
        Cards,
        FullLevel
    };
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn"};
    PageOf<OfferCard> F_SCBagItem{this, "F_SCBagItem"}, F_SCBagItems{this, "F_SCBagItems"};
    PageOf<OfferCard> F_MonthImage1{this, "F_MonthImage1"}, F_MonthImage2{this, "F_MonthImage2"};
    PageOf<OfferCard> F_MonthImage10{this, "F_MonthImage10"};
    PageOf<FullLevelPage> F_FullLevel{this, "F_FullLevel"};
    PageOf<GiftCodePage> F_GiftCode{this, "F_GiftCode"};
    Control<ZCommonBt> F_CardsButton{this, "F_CardsButton", &ActivityDatatPanel::ShowGrantedCards};

    /// Bought once, for ever.
    struct Privilege
    {
        // `state` is the number sent to buy the privilege and, less one, its place in
        // Welfare::offers. `row` is the id of its row in the activity table.
        int32_t state, row;
        WelfareTexts::Lines description; // none: a novice's pack
        PageOf<OfferCard> card;
    };
    // The two numbers don't run in step to the end: state 8 goes with row 10, but state 9 with row
    // 12. Both have to be given for each entry.
    Privilege privileges[8] = {{3, 5, WelfareTexts::safety, {this, "F_MonthImage3"}},
                               {4, 6, WelfareTexts::moreBuildings, {this, "F_MonthImage4"}},
                               {5, 7, WelfareTexts::moreLand, {this, "F_MonthImage5"}},
                               {6, 8, WelfareTexts::moreCamps, {this, "F_MonthImage6"}},
                               {7, 9, WelfareTexts::moreGold, {this, "F_MonthImage7"}},
                               {8, 10, WelfareTexts::moreTemples, {this, "F_MonthImage8"}},
                               {9, 12, {}, {this, "F_NoBagItem"}},
                               {10, 13, {}, {this, "F_NcBagItems"}}};
    // C2F_OpenMonthCard serves the timed cards and the privileges alike. These two states are the
    // timed ones; the privileges start at 3, and OnBought relies on that split.
    static constexpr int32_t monthCardState = 1, seasonCardState = 2;

    bool AddResEvent() override
    {
        OnSuccess("F2C_OpenNoAdMonthCardItem", "开通成功", SendNoAdPro);
        OnSuccess("F2C_GetNoAdMonthCardItem", "领取成功", SendNoAdPro);
        OnSuccess("F2C_GetFirstTopUpInfo", "领取成功", SendSC);
        // The type of the field decides which reply is stored in it, so each of the four needs a
        // type of its own.
        Keep(mNoAdMonthCard);
        Keep(seasonInfo);
        Keep(monthInfo);
        Keep(CSTemp);
        On(&ActivityDatatPanel::OnBought);
        On("F2C_month_card_get", &ActivityDatatPanel::OnMonthsGift);
        On("F2C_Season_card_get", &ActivityDatatPanel::OnSeasonsGift);
        On(&ActivityDatatPanel::OnCodesGift);
        return true;
    }
    // The requests go out first, but nothing waits for them: LoadBtn at the end draws the offers
    // from the fields as they are, and each reply draws them again.
    bool AddAction() override
    {
        SendNoAdPro();
        SendSeasonPro();
        SendMPro();
        SendSC();
        F_InfoBtn->SetNames({Platform::Get().isMobile ? "首点" : "首充", "助力新手", "月卡", "直升车", "建筑增益",
                             "地图增益", "金币增益", "兑换码"});
        // Where nothing is offered for money, the tabs for top-ups and cards go, and the direct
        // level-up stays only if libertybuild is set. Packs is then chosen because the tab before
        // it is hidden.
        if (!Hud::HasOffers())
        {
            for (const Tab forMoney : {TopUps, Cards}) F_InfoBtn->Tab(forMoney).SetActive(false);
            F_InfoBtn->Tab(FullLevel).SetActive(Hud::Lord().libertybuild != 0);
            F_InfoBtn->Select(Packs);
        }
        F_FullLevel->SetUp(
            Offers::Say(WelfareTexts::directLevelUp), Offers::Say("价格：150点数"), [this] { BuyDirectLevelUp(); },
            mUiPlane->mMsgMesh);
        F_GiftCode->SetUp(true, mUiPlane->mMsgMesh);
        LoadBtn();
        return true;
    }

    static void SendNoAdPro() { ZCommonFunction::Send(C2F_NoAdMonthCardCount{}); }
    static void SendSeasonPro() { ZCommonFunction::Send(C2F_Season_card_info_resp{}); }
    static void SendMPro() { ZCommonFunction::Send(C2F_month_card_info_resp{}); }
    static void SendSC() { ZCommonFunction::Send(C2F_FirstTopUpInfo{}); }

    // ---- The offers

    void LoadBtn()
    {
        // Redraws every offer, whichever status changed, and gives the buttons new handlers along
        // with the new values.
        SetSCData();
        MonthCard();
        for (const Privilege& privilege : privileges) ShowPrivilege(privilege);
    }

    void SetSCData()
    {
        ShowTopUp(F_SCBagItem, 1, CSTemp.first1);
        ShowTopUp(F_SCBagItems, 2, CSTemp.first2);
    }

    static void ShowTopUp(const PageOf<OfferCard>& card, int32_t tier, bool isClaimed)
    {
        // The tier is both the id of the table row and the index sent with the claim, so the sum
        // in the text and the claimed reward belong to the same row.
        const int32_t money = ActivityDataAsset::Instance().GetProperty(tier).money;
        card->ShowAsPack(card->Show(tier, Offers::Say("首次单笔获得{0}点数可领取以下奖励", {money})));
        card->SetButton(isClaimed ? "已领取" : "领取",
                        [=]
                        {
                            if (Hud::Lord().pay < money) Offers::Tip("请联系群主");
                            ZCommonFunction::Send(C2F_GetFirstTopUpInfo{.index = tier});
                        });
    }

    void MonthCard()
    {
        ShowCard(F_MonthImage1, 3, WelfareTexts::monthCard, monthInfo, C2F_month_card_get{},
                 C2F_OpenMonthCard{.state = monthCardState});
        ShowCard(F_MonthImage2, 4, WelfareTexts::seasonCard, seasonInfo, C2F_Season_card_get{},
                 C2F_OpenMonthCard{.state = seasonCardState});
        ShowCard(F_MonthImage10, 15, WelfareTexts::noAdCard, mNoAdMonthCard, C2F_GetNoAdMonthCardItem{},
                 C2F_OpenNoAdMonthCardItem{});
    }

    // Works with any status that has `state`, `start` and `end`. The claim and the purchase come
    // in as ready messages, which the button handlers copy, so they outlast this call.
    void ShowCard(const PageOf<OfferCard>& card, int32_t rowId, const WelfareTexts::Lines& description,
                  const auto& status, auto claim, auto buy)
    {
        const ActivityDataProperty& row = card->Show(rowId, Offers::Lines(description));
        const std::string question = Offers::Say("确定要开通1个月的{0}吗？可叠加已有时间", {Offers::Say(row.name)});
        card->ShowPrice(row);
        // A period is shown only for a card that runs; in other states the two times are not read.
        if (status.state == 1) card->ShowPeriod(status.start, status.end);
        card->SetButton("领取", [claim] { ZCommonFunction::Send(claim); });
        card->SetSecondButton("开通", [this, question, buy] { AskWhether(this, question, buy); });
    }

    void ShowPrivilege(const Privilege& privilege)
    {
        // States count from 1 and the array from 0, so state 3 reads offers[2]. Each entry is a
        // pointer to a member of UserData, applied to the player on the next line.
        const auto offer = Welfare::offers[privilege.state - 1];
        const bool isOwned = Hud::Lord().*offer, isPack = privilege.description.empty();
        const ActivityDataProperty& row = privilege.card->Show(privilege.row, Offers::Lines(privilege.description));
        if (isPack) privilege.card->ShowAsPack(row);
        // An owned privilege no longer shows its price, except for the Ismyzd offer, which keeps
        // it.
        if (!isOwned || offer == &UserData::Ismyzd) privilege.card->ShowPrice(row);

        const std::string question = Offers::WithWayToPay(
            Offers::Say("确定要花费{0}点数开通{1}吗？", {row.money, Offers::Say(row.name)}), row.money);
        // Only the number is taken from the privilege; naming `privilege` inside the handler would
        // copy the whole entry with its card. `isOwned` is fixed at drawing time, and a press on
        // an owned privilege does nothing.
        const auto buy = [=, this, state = privilege.state]
        {
            if (!isOwned) AskWhether(this, question, C2F_OpenMonthCard{.state = state});
        };
        privilege.card->SetButton(isPack ? (isOwned ? "已购买" : "购买") : (isOwned ? "已开通" : "开通"), buy);
    }

    /// Some come only with a gift code or from an operator.
    void ShowGrantedCards() { Hud::Open("ActivityPanel"); }

    void BuyDirectLevelUp()
    {
        // The balance is checked only where offers are shown, while the level is checked for
        // everybody. With offers, a balance of 149 stops here and 150 goes on; level 10 is enough.
        if (Hud::HasOffers() && Hud::Lord().remainingSum < 150) return Offers::Tip("点数不足，主联系群主");
        if (Hud::Lord().lv < 10) return Offers::Tip("等级10级后才可开通直升车");
        HintData::Ask(this, {.describe = Offers::Say("确定要花费150点数开通直升车吗？"),
                             .mConfirm = [] { ZCommonFunction::Ask(C2F_max_Level{}); }});
    }

    // ---- The replies

    void OnSuccess(const char* event, const char* tip, void (*askAgain)())
    {
        // The handler keeps the pointer to the tip and not its text, so callers must pass a string
        // that lives on, such as a literal. The follow-up request brings the new status, which
        // Keep then draws.
        mUiPlane->mMsgMesh.RegEvent(event,
                                    [=](const Args&)
                                    {
                                        Offers::Tip(tip);
                                        askAgain();
                                    });
    }

    /// From the event that is named after it.
    template <class Status>
    void Keep(Status& status)
    {
        // The handler writes through a reference, so `status` must be a field of this panel and
        // never a local variable.
        On<Status>(
            [this, &status](const Status& told)
            {
                status = told;
                LoadBtn();
            });
    }

    void OnBought(const F2C_OpenMonthCard& offer)
    {
        const int32_t state = offer.state;
        // A privilege is drawn from the player's data, so that data must be up to date when this
        // runs. A timed card needs its new period from the server instead, and its reply does the
        // redrawing.
        if (state > seasonCardState)
            LoadBtn();
        else
        {
            SendMPro();
            SendSeasonPro();
        }
        Offers::Tip("开通成功");
    }

    void OnMonthsGift(const Args& args)
    {
        SendMPro();
        Offers::ShowGain(GainOfMonthCard(args));
    }

    void OnSeasonsGift(const Args& args)
    {
        SendSeasonPro();
        Offers::ShowGain(GainOfSeasonCard(args));
    }

    void OnCodesGift(const F2C_GetGiftPackAward& gift)
    {
        // These amounts are for display only and nothing is added to the player's stock here. They
        // are written out for types 1 and 2; any other type gets just the tip.
        if (gift.type == 1) return Offers::ShowGain({{GoldItem, 10'000}, {CrystalItem, 300}});
        if (gift.type == 2) return Offers::ShowGain({{CrystalItem, 5000}});
        Offers::Tip("兑换成功");
    }

    // The last status told for each kind of offer; until a reply comes, the offers are drawn from
    // the default values.
    F2C_FirstTopUpInfo CSTemp;
    F2C_month_card_info_resp monthInfo;
    F2C_Season_card_info_resp seasonInfo;
    F2C_NoAdMonthCardCount mNoAdMonthCard;
};
PANEL(ActivityDatatPanel)

/*
 * Connects the server's card replies with the pages that show them. Opening prepares each page
 * with its texts and claim request, settles which tabs are visible, and then asks for every
 * status. A status reply fills its page and can bring back a hidden tab; a claim or purchase reply
 * shows any gain and asks for the status again. The pages thus change through what the server
 * reports and not through the press of a button.
 */
#include "activities/shops/CardGifts.h"
#include "common/Profile.h"
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_HaoHua_card_get.h"
#include "protocol/C2F_HaoHua_card_info_resp.h"
#include "protocol/C2F_month_card_get.h"
#include "protocol/C2F_month_card_info_resp.h"
#include "protocol/C2F_Season_card_get.h"
#include "protocol/C2F_Season_card_info_resp.h"
#include "protocol/C2F_Yaer_card_get.h"
#include "protocol/C2F_Yaer_card_info_resp.h"
#include "protocol/F2C_activity_mall_status_resp.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/welfare/ActivityPages.h"
#include "windows/welfare/SharedPages.h"
#include "windows/welfare/WelfareTexts.h"

/// The older welfare window. It shows the cards that the server has granted, and sells only packs for coupons. Where
/// nobody can pay, it has a card's tab only while that card runs.
class ActivityPanel final : public HotfixComponent
{
    Control<TabRow> F_Tabs{this, "F_Tabs"};
    PageOf<ResourceMallPage> F_AImage{this, "F_AImage"};
    PageOf<MembershipPage> F_MImage{this, "F_MImage"}, F_YImage{this, "F_YImage"}, F_SImage{this, "F_SImage"};
    PageOf<MembershipPage> F_HaoHua{this, "F_HaoHua"};
    PageOf<FullLevelPage> F_FullLevel{this, "F_FullLevel"};
    PageOf<GiftCodePage> F_GiftCode{this, "F_GiftCode"};
    PageOf<SuitsPage> F_EImage{this, "F_EImage"};
    Control<SceneObject> F_Imagebg5{this, "F_Imagebg5"}; // the mark of a year card that runs
    Control<ZCommonBt> F_BuysButtons1{this, "F_BuysButtons1", &ActivityPanel::BuyPack};
    Control<ZCommonBt> F_BuysButtons2{this, "F_BuysButtons2", &ActivityPanel::BuyPack};

    // The values are the positions of the tabs in F_Tabs, so their order must follow the row's
    // own.
    enum Tab
    {
        Mall,
        MonthCard,
        FullLevel,
        GiftCode,
        YearCard,
        SeasonCard,
        Suits,
        LuxuryCard
    };

    // Turns a request without fields into a plain function, which can be passed on as a pointer or
    // stored in a std::function.
    template <class Request>
    static void Ask()
    {
        ZCommonFunction::Send(Request{});
    }
    static constexpr auto SendMPro = Ask<C2F_month_card_info_resp>, SendYaerPro = Ask<C2F_Yaer_card_info_resp>,
                          SendHaoHuaPro = Ask<C2F_HaoHua_card_info_resp>,
                          SendSeasonPro = Ask<C2F_Season_card_info_resp>;

    bool AddResEvent() override
    {
        OnStatus<F2C_month_card_info_resp>(F_MImage, MonthCard);
        // The year card has a handler of its own because its status also switches the mark
        // F_Imagebg5.
        On(&ActivityPanel::OnYearCard);
        OnStatus<F2C_Season_card_info_resp>(F_SImage, SeasonCard);
        OnStatus<F2C_HaoHua_card_info_resp>(F_HaoHua, LuxuryCard);
        OnChange("F2C_month_card_get", SendMPro, GainOfMonthCard);
        OnChange("F2C_Season_card_get", SendSeasonPro, GainOfSeasonCard);
        OnChange("F2C_Yaer_card_get", SendYaerPro, [](const Args&) { return Amounts(CardGifts::year); });
        // Needs the panel, unlike the other gains, because the amount depends on the days shown on
        // the luxury card's page.
        OnChange("F2C_HaoHua_card_get", SendHaoHuaPro, [this](const Args&) { return GainOfLuxuryCard(); });
        // The replies to a purchase carry no gain to show, so they only renew the status.
        OnChange("F2C_month_card_buy", SendMPro);
        OnChange("F2C_Yaer_card_buy", SendYaerPro);
        OnChange("F2C_Season_card_buy", SendSeasonPro);
        On(&ActivityPanel::OnMall);
        On(&ActivityPanel::OnCodesGift);
        return true;
    }
    bool AddAction() override
    {
        SetUpCards();
        // Lists all packs as not bought until the server's list arrives in OnMall.
        F_AImage->Show({});
        F_EImage->SetUp();
        F_FullLevel->SetUp(Offers::Say("1412"), Offers::Say("价格：150点数"), Offers::SendToGroupOwner,
                           mUiPlane->mMsgMesh);
        F_GiftCode->SetUp(false, mUiPlane->mMsgMesh);
        // Hides the tabs before any status is asked for, so that a running card's reply can switch
        // its own tab on again afterwards.
        for (const Tab forMoney : {MonthCard, YearCard, SeasonCard, Suits, LuxuryCard})
            F_Tabs->Tab(forMoney).SetActive(Hud::HasOffers());
        F_Tabs->Tab(FullLevel).SetActive(Hud::HasOffers() || Hud::Lord().libertybuild != 0);
        // FirstTab may name a tab that is hidden where there are no offers, so the mall is chosen
        // there instead.
        F_Tabs->Select(Hud::HasOffers() ? FirstTab() : Mall);
        for (const auto ask : {ResourceMallPage::SendPro, SendMPro, SendYaerPro, SendHaoHuaPro, SendSeasonPro}) ask();
        return true;
    }

    /// The first thing that the player doesn't have yet.
    static Tab FirstTab()
    {
        const UserData& lord = Hud::Lord();
        // The order is the order of preference: a player without the month card lands there even
        // if the others are missing too. With month card and level-up, the luxury card comes next,
        // and the suits once that is owned as well.
        if (!lord.isMonth) return MonthCard;
        if (lord.libertybuild != 1) return FullLevel;
        return lord.IsHaoHaMonth ? Suits : LuxuryCard;
    }

    void SetUpCards()
    {
        using Offers::Say;
        const auto priceOf = [](int32_t rowId)
        { return Say("价格：{0}点数", {ActivityDataAsset::Instance().GetProperty(rowId).money}); };
        F_MImage->SetUp(Offers::Lines(WelfareTexts::monthCard), priceOf(3), Ask<C2F_month_card_get>);
        // The text takes its numbers from the same table as the gain shown after a claim, so the
        // two agree. The first entry must be the coupons and the second the crystals, as the
        // sentence has them in that order.
        const std::string yearGift = Say("购买后每天可在这里领取{0}点券，{1}水晶，持续365天。",
                                         {CardGifts::year[0].num, CardGifts::year[1].num});
        F_YImage->SetUp(yearGift, Say("1414", {6480}), Ask<C2F_Yaer_card_get>);
        F_SImage->SetUp(Offers::Lines(WelfareTexts::seasonCard), priceOf(4), Ask<C2F_Season_card_get>);
        F_HaoHua->SetUp(Say(WelfareTexts::luxuryCard), Say("价格:100"), Ask<C2F_HaoHua_card_get>);
    }

    void BuyPack() { Offers::SendToGroupOwner(); }

    // ---- The replies

    void ShowCard(const PageOf<MembershipPage>& page, Tab tab, const auto& card)
    {
        // The values fill MembershipPage::Status by position, so their order must match its
        // fields.
        page->Show({card.state, card.start, card.end, card.isGet, card.count});
        // Only ever switches the tab on; a card that isn't running leaves it as AddAction set it.
        if (card.state == 1) F_Tabs->Tab(tab).SetActive(true);
    }

    template <class Reply>
    void OnStatus(const PageOf<MembershipPage>& page, Tab tab)
    {
        // The page is captured by reference, so it must be a field of this panel, while the tab is
        // copied.
        On<Reply>([this, &page, tab](const Reply& card) { ShowCard(page, tab, card); });
    }

    void OnChange(const char* event, void (*askAgain)(), std::function<Amounts(const Args&)> gain = {})
    {
        const auto act = [=](const Args& reply)
        {
            // The gain is worked out before the status is asked for again, since the luxury card's
            // gain reads the days from the status still on its page. An empty `gain` skips this
            // step.
            if (gain) Offers::ShowGain(gain(reply));
            askAgain();
        };
        mUiPlane->mMsgMesh.RegEvent(event, act);
    }

    Amounts GainOfLuxuryCard() const
    {
        // A copy, so the multiplication leaves the shared table as it is. If MonthsIn gives 3 for
        // the days left, an amount of 100 is shown as 300.
        Amounts gain = CardGifts::luxury;
        for (Amount& one : gain) one.num *= CardGifts::MonthsIn(F_HaoHua->DaysLeft());
        return gain;
    }

    void OnYearCard(const F2C_Yaer_card_info_resp& card)
    {
        ShowCard(F_YImage, YearCard, card);
        F_Imagebg5.SetActive(card.state == 1);
    }

    void OnMall(const F2C_activity_mall_status_resp& reply) { F_AImage->Show(reply.itemids); }

    void OnCodesGift(const F2C_GetGiftPackAward& gift)
    {
        if (gift.type == 1) return Offers::ShowGain({{GoldItem, 10'000}, {CrystalItem, 300}});
        // Type 3 also resets the day's count in the profile, and then gets the same tip as the
        // types without a listed gain.
        if (gift.type == 3) Profile::dayadcount = 0;
        Offers::Tip("兑换成功");
    }
};
PANEL(ActivityPanel)

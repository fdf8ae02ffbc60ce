/*
 * Lists what a neighbour sells and what it buys, and lets the player trade in either. Each Offer
 * row keeps its item, its side and how many are still open, and hands itself to the panel when its
 * button is pressed. The panel makes a Deal of it, checks it and asks the player, and only a yes
 * strikes it. GoodsTraded then fills both lists again, which sets the typed amounts back to 0.
 */
#include "city/buildings/BuildingRules.h"
#include "city/economy/Yields.h"
#include "city/grid/GridPoint.h"
#include "city/neighbours/Deal.h"
#include "city/neighbours/Neighbour.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

/// Buys from a neighbour and sells to it. Takes the trading post's object on the map.
class TradingPostPanel final : public HotfixComponent
{
    /// Goods that may change hands.
    struct Offer final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_PriceText{this, "S_PriceText"}, S_MaxText{this, "S_MaxText"},
            S_OwnText{this, "S_OwnText"};
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCInputField> S_EnterInputFields{this, "S_EnterInputFields", &Offer::Limit};
        Control<ZCommonBt> S_StateButton{this, "S_StateButton", &Offer::Trade};

        // Show sets the item and the open count, and the limits below are worked out from them.
        // The side has to be set before Show is called, because Show reads it.
        int32_t itemId = 0, open = 0; // what the city will still deal in
        bool isImport = false;

        /// The city has `count` of them to sell, or has bought as many.
        void Show(int32_t goods, int32_t count, int32_t stillOpen)
        {
            // The id is stored inside this call because the picture, the houses' use and Own read
            // it further down.
            const itemProperty& item = itemAsset::Instance().GetProperty(itemId = goods);
            open = stillOpen;
            S_NameText->SetText(fmt::format("{} {}", count, Offers::Say(item.name)));
            ZCommonFunction::SwitchSprite(*S_Icon, Offers::PictureOfGoods(itemId));
            S_PriceText->SetText(std::to_string(item.sell));
            S_MaxText->SetText(fmt::format("/{}", open));
            // What the houses use matters only to someone who sells, so for imports it is 0 and
            // the shorter text is chosen.
            const int32_t used = isImport ? 0 : Yields::UsedByHouses(itemId);
            S_OwnText->SetText(
                Offers::Say(used > 0 ? "仓库里有{0}件，民居每次交税用{1}件" : "仓库里有{0}件", {Own(), used}));
            S_EnterInputFields->SetText("0");
            S_StateButton->setName(Offers::Say(isImport ? "235" : "236"));
        }
        std::optional<int32_t> Typed() const { return NumberIn(S_EnterInputFields->Text()); }
        /// The warehouses fill while the window is open.
        int32_t Own() const { return Holdings::Free(itemId); }
        // With 30 open and 12 in the warehouse, 12 can be sold but 30 bought. The outer max turns
        // a negative open count, from a city that has bought more than its daily amount, into 0.
        int32_t Most() const { return std::max(0, isImport ? open : std::min(open, Own())); }
        // Where 12 is the most, a typed 20 becomes 12 and a typed -5 becomes 0. An entry that
        // gives no number counts as 0.
        int32_t Amount() const { return std::clamp(Typed().value_or(0), 0, Most()); }
        void Limit()
        {
            // An entry that gives no number is left alone, so the player can empty the field and
            // type afresh. One within the limits isn't written again.
            if (Typed() && Typed() != Amount()) S_EnterInputFields->SetText(std::to_string(Amount()));
        }
        void Trade() { GetPanel<TradingPostPanel>().Trade(*this); }
    };

    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_DesName{this, "F_DesName"}, F_PeopleNum{this, "F_PeopleNum"};
    List<Offer> F_Import{this, "F_Import", &TradingPostPanel::ShowImport};
    List<Offer> F_Exit{this, "F_Exit", &TradingPostPanel::ShowExport};

    // Looks the neighbour up anew on each call, relying on OnInit to have made sure that it
    // exists.
    Neighbour City() const { return Neighbour::Find(tradingPost->cityId).value(); }

    bool OnInit(const Args& args) override
    {
        // Without a point both members stay null, and the test below ends the window.
        if (const auto point = args.Get<GridPointPtr>(0, nullptr))
        {
            mBuild = buildingAsset::Instance().Find(point->buidlId);
            tradingPost = RoleManager::Instance().mHaveHouserInfo.mTradingPosts->Get(point->id);
        }
        // The order matters: the post must be known to exist before its city id is read.
        if (!mBuild || !tradingPost || !Neighbour::Find(tradingPost->cityId)) return GiveUp();
        return true;
    }
    bool AddResEvent() override
    {
        // Filling again renews the stock, the bought counts and the limits after a deal.
        On("GoodsTraded", &TradingPostPanel::Fill);
        return true;
    }
    bool AddAction() override
    {
        Fill();
        return true;
    }

    void Fill()
    {
        const Neighbour city = City();
        const std::string staff = fmt::format("{}/{}", tradingPost->workers, mBuild->need_worker);
        F_TypeText->SetText(city.Name());
        // A post with 3 of 5 workers shows 3/5 in red, one with 5 of 5 shows it plain.
        F_PeopleNum->SetText(tradingPost->workers == mBuild->need_worker ? staff : "<color=red>" + staff + "</color>");
        F_DesName->SetText(Offers::Say(StateOfPost(), {Offers::Say(mBuild->name)}));
        // This may add entries to buyItems, so it has to come before the export rows are counted.
        AddStaples(city);
        F_Import->Refurbish(static_cast<int32_t>(city.row.cell_goods.size()));
        F_Exit->Refurbish(static_cast<int32_t>(city.data.buyItems.size()));
    }
    std::string StateOfPost() const
    {
        // Only the first thing lacking is named, and the road comes last; a post that lacks
        // nothing shows the building's own description.
        if (!tradingPost->isNeedTower) return "34";
        if (!tradingPost->isNeedWatchtower) return "35";
        if (!tradingPost->isNeedPharmacy) return "36";
        return tradingPost->isHaveWay ? mBuild->describe : "37";
    }
    /// The nearest neighbour always buys what a young city has.
    static void AddStaples(const Neighbour& city)
    {
        if (city.data.cityId != 102) return;
        for (const int32_t itemId : {10022, 10019, 10017})
        {
            // Goods already listed keep their bought count. A new entry starts at 0, which leaves
            // the whole daily amount open.
            if (city.data.buyItems.contains(itemId)) continue;
            city.data.buyItems[itemId] = 0;
            city.AddSaves();
        }
    }
    void ShowImport(int32_t index, Offer& offer)
    {
        // For imports the stock serves both as the number shown and as the limit.
        const int32_t itemId = City().row.cell_goods[index], stock = City().GetSellItemNumble(itemId);
        offer.isImport = true;
        offer.Show(itemId, stock, stock);
    }
    void ShowExport(int32_t index, Offer& offer)
    {
        // Rows follow the iteration order of buyItems, so index 2 is its third entry. The side
        // isn't set here: it keeps its default of false, which means export.
        const auto [itemId, bought] = *std::next(City().data.buyItems.begin(), index);
        // What the city has bought already comes off its daily amount; the player's own stock is
        // brought in later, by Most.
        offer.Show(itemId, bought, Neighbour::dailyGoods - bought);
    }

    void Trade(const Offer& offer)
    {
        // The amount is fixed here, so later typing doesn't change the deal that the player is
        // asked about.
        const Deal deal{tradingPost->id, tradingPost->cityId, offer.itemId, offer.Amount()};
        if (City().data.isTrade == 0) return Offers::Tip("229");
        // Tested before the amount so that the player learns why nothing can be traded, and is
        // asked to enter a number only when one would help.
        if (offer.Most() == 0) return Offers::Tip(WhyNothing(offer));
        if (deal.num < 1) return Offers::Tip("234");
        offer.isImport ? Buy(deal) : Sell(deal);
    }
    static const char* WhyNothing(const Offer& offer)
    {
        // Most is 0 here, and for imports it equals the open count, so a positive open count can
        // only mean an export with nothing in the warehouse.
        if (offer.open > 0) return "你的仓库里没有这种货物";
        return offer.isImport ? "他们今天卖完了" : "他们今天收够了";
    }
    void Buy(const Deal& deal)
    {
        if (CityManage::Instance().mUserData.gold < deal.Gold()) return Offers::Tip("142");
        // Room for the goods is asked for only when the post meets all its needs.
        if (OwnedBuildings::IsAllMeet(*tradingPost) && RoleManager::Instance().GetBagCantUseCount() < deal.num)
            return Offers::Tip("12");
        Confirm("231", "232", deal, &Deal::Import);
    }
    void Sell(const Deal& deal)
    {
        // Looks at the stock once more; with fewer free than the deal needs, the player isn't
        // asked at all.
        if (Holdings::Free(deal.itemId) >= deal.num) Confirm("236", "237", deal, &Deal::Export);
    }
    /// A post that doesn't work trades all the same.
    void Confirm(const char* title, const char* question, Deal deal, void (Deal::*strike)() const)
    {
        using Offers::Say;
        // The hint tells what the post lacks but doesn't return, so the question still follows.
        if (!OwnedBuildings::IsAllMeet(*tradingPost)) Offers::Tip(BuildingRules(*tradingPost).GetNoMeetHint());
        const std::string goods = Say(itemAsset::Instance().GetProperty(deal.itemId).name);
        // The answer comes after this call has ended, so the deal and the chosen method are
        // captured by value. Buy passes Import and Sell passes Export, and whichever was passed
        // runs on the copy.
        HintData::Ask(this, {Say(title), Say(question, {goods, deal.num, deal.Gold()}), [=] { (deal.*strike)(); }});
    }

    // Neither this nor the post is null once OnInit has succeeded, so the methods use both without
    // testing.
    const buildingProperty* mBuild = nullptr;
    std::shared_ptr<DataHaveBuildingInfo::TradingPost> tradingPost;
};
PANEL(TradingPostPanel)

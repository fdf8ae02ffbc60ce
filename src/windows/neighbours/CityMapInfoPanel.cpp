/*
 * Shows how one neighbour stands with the player and starts what he can ask of it or do to it.
 * Actions towards the neighbour first pass an objection from Diplomacy or a check of their own;
 * then a question or a further window opens, and an act that needs a question runs only when it is
 * confirmed. SetValue redraws the ties on both city events, while the line about envoys is written
 * every frame. Only the id is kept, and City looks the neighbour up anew at each use, so no method
 * works with an old record.
 */
#include "city/buildings/Site.h"
#include "city/grid/GridPoint.h"
#include "city/neighbours/Diplomacy.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "windows/shops/Offers.h"

/// One neighbour, whose id it takes: how it stands with the player, its goods, and what he can ask of it or do to it.
class CityMapInfoPanel final : public HotfixComponent
{
    using Errand = Envoys::Errand;
    struct Goods final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCImage> S_Icon{this, "S_Icon"};
    };

    Control<ZCText> F_TypeText{this, "F_TypeText"}, F_RelationText{this, "F_RelationText"},
        F_TradeText{this, "F_TradeText"}, F_AllianceText{this, "F_AllianceText"}, F_NeedText{this, "F_NeedText"},
        F_YieldText{this, "F_YieldText"}, F_EnvoyText{this, "F_EnvoyText"};
    Control<ZCImage> F_Image{this, "F_Image"};
    List<Goods> F_Need{this, "F_Need", &CityMapInfoPanel::ShowNeed};
    List<Goods> F_Produce{this, "F_Produce", &CityMapInfoPanel::ShowProduce};
    Control<SceneObject> F_FunObj{this, "F_FunObj"};
    Control<ZCommonBt> F_GiveButton{this, "F_GiveButton", &CityMapInfoPanel::Give};
    Control<ZCommonBt> F_RequestButton{this, "F_RequestButton", &CityMapInfoPanel::AskForAid};
    Control<ZCommonBt> F_DiplomacyButton{this, "F_DiplomacyButton", &CityMapInfoPanel::AskForTrade};
    Control<ZCommonBt> F_AllianceButton{this, "F_AllianceButton", &CityMapInfoPanel::AskForAlliance};
    Control<ZCommonBt> F_BattleButton{this, "F_BattleButton", &CityMapInfoPanel::Attack};
    Control<ZCommonBt> F_WaiveButton{this, "F_WaiveButton", &CityMapInfoPanel::Waive};
    Control<ZCommonBt> F_TradeButton{this, "F_TradeButton", &CityMapInfoPanel::OpenPost};
    Control<ZCommonBt> F_ContributionButton{this, "F_ContributionButton", &CityMapInfoPanel::PayTribute};

    Control<ZCommonBt> F_PlayersButton{this, "F_PlayersButton", &CityMapInfoPanel::ListPlayers};

    // Throws when there is no such neighbour, which is why OnInit gives up on an unknown id before
    // anything else calls this.
    Neighbour City() const { return Neighbour::Find(cityId).value(); }

    bool OnInit(const Args& args) override
    {
        cityId = args.Get<int32_t>(0, 0);
        if (!Neighbour::Find(cityId)) return GiveUp();
        const DataCitys::City& city = City().data;
        Debuge::Log(fmt::format("步兵={} 弓兵={} 骑兵={} 弩车={} 城墙兵={}", city.infantry, city.archer, city.cavalry,
                                city.ballista, city.wallsoldier));
        return true;
    }
    bool AddResEvent() override
    {
        On("UpdateOtherCityInfoEvent", &CityMapInfoPanel::SetValue);
        On("OtherCityRelation", &CityMapInfoPanel::SetValue);
        return true;
    }
    bool AddAction() override
    {
        // The picture and the goods come from the table and are set once; what can change while
        // the window is open belongs in SetValue.
        const city_mapProperty& row = City().row;
        ZCommonFunction::SwitchSprite(*F_Image, fmt::format("UI2/Item/city/{}", row.image));
        F_Need->Refurbish(static_cast<int32_t>(row.need_goods.size()));
        F_Produce->Refurbish(static_cast<int32_t>(row.cell_goods.size()));
        SetValue();
        // Every frame, so that the time left runs down without an event.
        EachFrame(&CityMapInfoPanel::ShowEnvoys);
        return true;
    }

    void ShowEnvoys()
    {
        using namespace ZCommonFunction;
        // A return time of 0 is taken as nobody being on the way. The line is then empty, and the
        // time worked out from that 0 isn't shown.
        const int64_t last = Envoys::LastReturn(cityId);
        const std::string left = GetTimeShowStr(last - GetNetworkTime());
        F_EnvoyText->SetText(last == 0 ? "" : Offers::Say("使者在路上，{0}内有回音。", {left}));
    }
    void SetValue()
    {
        using Offers::Say;
        const Neighbour city = City();
        F_TypeText->SetText(city.Name());
        F_RelationText->SetText(Offers::Labelled("132", Say(city.GetRelationText())));
        F_TradeText->SetText(Say(city.data.isTrade == 1 ? "133" : "134"));
        F_AllianceText->SetText(Say(TieOf(city.data)));
        F_ContributionButton.SetActive(city.data.isConquer == 1);
        // Trade alone isn't enough: OpenPost finds the trading post by the id in isBuild, so there
        // must be one.
        F_TradeButton.SetActive(city.data.isTrade == 1 && city.data.isBuild > 0);
        // The player's own city can be opened here too. It has no tie to itself, so the ties, the
        // goods texts and the actions are hidden and the list of players is offered instead.
        const bool isOwn = cityId == Neighbour::ownCity;
        for (auto* text : {&F_RelationText, &F_TradeText, &F_AllianceText, &F_NeedText, &F_YieldText})
            text->SetActive(!isOwn);
        F_FunObj.SetActive(!isOwn); // to break with it would close every road
        F_PlayersButton.SetActive(isOwn);
    }
    static const char* TieOf(const DataCitys::City& city)
    {
        // The first match wins, so the order matters: isConquer hides any other tie, and goodwill
        // counts only where there is neither vassalage nor alliance. A relationValue of 11 gives
        // "137", one of 10 gives "136".
        if (city.isConquer == 1) return "139";
        if (city.relation == Neighbour::Vassal) return "138";
        if (city.relation == Neighbour::Ally) return "135";
        return city.relationValue > 10 ? "137" : "136";
    }
    void ShowNeed(int32_t index, Goods& row) { ShowGoods(row, City().row.need_goods[index]); }
    void ShowProduce(int32_t index, Goods& row) { ShowGoods(row, City().row.cell_goods[index]); }
    static void ShowGoods(Goods& row, int32_t itemId)
    {
        const itemProperty* item = itemAsset::Instance().Find(itemId);
        // An item that isn't in the table leaves its row as it was.
        if (!item) return;
        row.S_NameText->SetText(Offers::Say(item->name));
        ZCommonFunction::SwitchSprite(*row.S_Icon, Offers::PictureOfGoods(itemId));
    }

    // The question gets the city's name as {0} and the gold as {1}. The gold serves the text
    // alone: act receives nothing but the city's id, which is bound now and used on confirmation.
    void Ask(const char* title, const char* question, std::function<void(int32_t cityId)> act, int32_t gold = 0,
             const std::string& warning = "")
    {
        HintData::Ask(this, {.hint = Offers::Say(title),
                             .describe = Offers::Say(question, {City().Name(), gold}) + warning,
                             .mConfirm = std::bind_front(std::move(act), cityId)});
    }
    void AskToSend(Errand errand, Diplomacy::Objection objection, const char* title, const char* question)
    {
        // An errand that can't be sent is stopped before the player is asked about it.
        if (Diplomacy::Stops(objection)) return;
        // Takes errand by value, because the question is answered after this method has returned.
        const auto send = [errand](int32_t to) { Diplomacy::SendEnvoy(errand, to); };
        Ask(title, question, send, Diplomacy::GoldFor(Diplomacy::PriceOf(errand)), WarningFor(errand));
    }
    /// Of a refusal. Gifts that are still on their way count.
    std::string WarningFor(Errand errand) const
    {
        // Every errand but trade is measured by the limits for an alliance, a request for aid
        // included.
        const bool isTrade = errand == Errand::Trade;
        const int32_t needed = isTrade ? Neighbour::mayTrade : Neighbour::mayAlly,
                      enough = isTrade ? Neighbour::likesTrade : Neighbour::likesAlliance,
                      relation = City().data.relationValue;
        // Goodwill has to be above the limit; exactly at it there is still a warning.
        if (relation > enough) return "";
        // Gifts on their way are looked at first, even where the present goodwill would mean a
        // certain refusal. If needed were 20 and enough 60, then 50 with 15 coming makes 65 and
        // advises waiting; with nothing coming, 50 is a likely refusal and 10 a certain one.
        return "\n" + Offers::Say(relation + Envoys::ComingGoodwill(City()) > enough
                                      ? "你送的货物还在路上，等送到再问更好。"
                                  : relation < needed ? "它现在一定会谢绝，先多送些它需要的货物吧。"
                                                      : "它现在多半会谢绝，先多送些它需要的货物吧。");
    }
    void AskForTrade() { AskToSend(Errand::Trade, Diplomacy::AgainstTrade(City()), "159", "160"); }
    void AskForAlliance() { AskToSend(Errand::Alliance, Diplomacy::AgainstAlliance(City()), "639", "640"); }
    void AskForAid() { AskToSend(Errand::Aid, Diplomacy::AgainstAid(City()), "145", "144"); }

    void ListPlayers() { SceneManager::Instance().ShowWindos("UIPanel/QPH/CityPlayerListPanel", WT_NoClose, {cityId}); }

    void Give()
    {
        if (Diplomacy::Stops(Diplomacy::AgainstGifts())) return;
        SceneManager::Instance().ShowWindos("UIPanel/QPH/GiveGiftPanel", WT_NoClose, {cityId, Offers::Say("122")});
    }
    void Attack()
    {
        // No question is asked here; the expedition window opens at once and takes over.
        if (Diplomacy::Stops(Diplomacy::AgainstAttack(City()))) return;
        Debuge::Log("现在进攻");
        SceneManager::Instance().ShowWindos("UIPanel/QPH/ExpeditionCityPanel", WT_Back, {cityId});
    }
    /// One tie at a time, the loosest first.
    void Waive()
    {
        using namespace Diplomacy;
        const DataCitys::City& city = City().data;
        if (Stops(AgainstWaiving())) return;
        // Returns after the one question, so a neighbour with both trade and an alliance keeps the
        // alliance until a later press finds the trade ended.
        if (city.isTrade == 1) return Ask("1215", "1216", EndTrade);
        if (city.relation == Neighbour::Ally) return Ask("156", "155", EndAlliance);
        // Neither trade, alliance nor isConquer: there is nothing to give up.
        if (city.isConquer != 1) return Offers::Tip("150");
        // The price is checked before the question, so freedom isn't offered to a player who is
        // stopped by it.
        if (!Stops(AgainstPaying(FreedomPrice))) Ask("152", "153", BuyFreedom, GoldFor(FreedomPrice));
    }
    void OpenPost()
    {
        const auto record = RoleManager::Instance().mHaveHouserInfo.mTradingPosts->Get(City().data.isBuild);
        const GridPointPtr post = record ? Site::PointOf(*record) : nullptr;
        // A post without a record and a record without a point on the grid both end here, and no
        // window opens.
        if (!post) return Debuge::Log("没找到建筑ID");
        SceneManager::Instance().ShowWindos("UIPanel/QPH/TradingPostPanel", WT_Back, {post});
    }
    void PayTribute()
    {
        // Comes before the look at the gold, so a player who has already paid today is told so
        // even when he is short of it.
        if (City().data.isTributary) return Offers::Tip("今天的贡品已经交了。");
        if (CityManage::Instance().mUserData.gold < 1000) return Offers::Tip("142");
        Ask("129", "149", Diplomacy::PayTribute, Diplomacy::GoldFor(Diplomacy::TributePrice));
    }

    int32_t cityId = 0;
};
PANEL(CityMapInfoPanel)

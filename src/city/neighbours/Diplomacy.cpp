/*
 * Checks, prices and settles what the player does with neighbouring cities. The Against functions
 * return the first reason why he may not, or null, and Stops shows it. The paying functions don't
 * call them, so a caller has to ask first. Paying builds a NeighbourPaid and hands it over with
 * the request for gold; its call operator carries out the deed once the gold is taken, and Refused
 * undoes what was done early. Surrender, EndTrade and EndAlliance cost nothing and change the
 * saved city at once.
 */
#include "city/neighbours/Diplomacy.h"

#include "city/buildings/Price.h"
#include "common/DialogManager.h"
#include "config/tables/ShopTables.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/HotManage.h"
#include "save/Marches.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace Diplomacy
{
namespace
{
using Envoys::Errand;
constexpr int32_t appeasement = 40;
constexpr const char* tooManyEnvoys = "派往这座城的使者已经够多了。";

// missing is the answer for a player without a palace, so each caller can word it for its own
// case. A palace that fails IsAllMeet gives 157 in all of them.
Objection AgainstPalace(Objection missing)
{
    const auto palace = RoleManager::Instance().mHaveHouserInfo.mPalace();
    if (!palace) return missing;
    return OwnedBuildings::IsAllMeet(*palace) ? nullptr : "157";
}

Objection AgainstPalaceAndYamen(Objection missing)
{
    const auto yamen = RoleManager::Instance().mHaveHouserInfo.mYamen();
    const auto palace = RoleManager::Instance().mHaveHouserInfo.mPalace();
    if (!palace || !yamen) return missing;
    return OwnedBuildings::IsAllMeet(*palace) && OwnedBuildings::IsAllMeet(*yamen) ? nullptr : "148";
}

// The caller has already changed the city's record through data; this saves the change and
// announces it.
void Waived(const Neighbour& city, const char* tip)
{
    DialogManager::ShowTips(tip);
    city.AddSaves();
    PlayerManager::Send("OtherCityRelation", {city.data.cityId});
}

/// What a neighbour has been paid for begins.
struct NeighbourPaid
{
    Price price = GiftPrice;
    int32_t gold = 0, cityId = 0, itemId = 0;

    MEMBERS(price, gold, cityId, itemId)
    bool MayRepeat() const { return price == GiftPrice; }
    /// A gift has left the stores already.
    void Refused() const
    {
        if (price == GiftPrice) RoleManager::Instance().SetRoleResData(itemId, Envoys::giftSize);
    }
    // The leading :: picks the Price of Price.h, as the bare name means the enum here. If the city
    // is gone, a gift's goods go back to the stores; the other kinds have no goods to return.
    void operator()() const
    {
        ::Price::Paid{gold}();
        const auto city = Neighbour::Find(cityId);
        if (!city) return Refused();
        switch (price)
        {
        case GiftPrice:
            return Envoys::Send(Errand::Gift, cityId, itemId);
        case TradePrice:
            return Envoys::Send(Errand::Trade, cityId);
        case AlliancePrice:
            return Envoys::Send(Errand::Alliance, cityId);
        case AidPrice:
            return Envoys::Send(Errand::Aid, cityId);
        case TributePrice:
            // Zero marks the tribute as paid: for a conquered city, Neighbour::InitTributary takes
            // a point of goodwill if it finds the old one still set. AddRelationValue saves these
            // fields too, so it comes last.
            city->data.tributaryRes = 0;
            city->data.isTributary = true;
            DialogManager::ShowTips("今天的贡品已经交了。");
            return city->AddRelationValue(3);
        case BribePrice:
            city->AddRelationValue(appeasement);
            return PlayerManager::Send("InvaderBribed", {cityId});
        case FreedomPrice:
            city->data.isConquer = 0;
            // Freedom doesn't leave much goodwill: 35 falls to 10, while 4 stays 4.
            city->data.relationValue = std::min(city->data.relationValue, 10);
            Debuge::Log(fmt::format(" city.relationValue={}", city->data.relationValue));
            return Waived(*city, "151");
        }
    }
};

// The amount is fixed here, so the payment carries what the table said when the player asked.
NeighbourPaid Payment(Price price, int32_t cityId, int32_t itemId = 0)
{
    return {price, GoldFor(price), cityId, itemId};
}

bool Pay(const NeighbourPaid& payment)
{
    // False when the table has no such row or ConsumeGold declines; the && keeps a request from
    // going out without a row.
    return use_goldAsset::Instance().Find(payment.price) &&
           HotManage::Instance().ConsumeGold(0, payment.gold, Purpose::Ordinary, payment);
}
} // namespace

Price PriceOf(Errand errand)
{
    constexpr Price prices[] = {GiftPrice, TradePrice, AlliancePrice, AidPrice}; // in the errands' order
    // The errand's number is the index: Aid is 3 and gives AidPrice. A new errand needs its price
    // at the same position, or this reads past the end.
    return prices[static_cast<size_t>(errand)];
}

int32_t GoldFor(Price price) { return use_goldAsset::Instance().GetProperty(price).gold; }

bool Stops(Objection objection)
{
    // An empty objection still stops him, just without a tip.
    if (objection && *objection) DialogManager::ShowTips(objection);
    return objection != nullptr;
}

Objection AgainstPaying(Price price)
{
    const auto* row = use_goldAsset::Instance().Find(price);
    // Without a row it can't be bought, and there is no tip for that. Having exactly the price is
    // enough.
    if (!row) return "";
    return CityManage::Instance().mUserData.gold < row->gold ? "142" : nullptr;
}

Objection AgainstGifts() { return AgainstPalace("168"); }

Objection AgainstWaiving() { return AgainstPalace("158"); }

Objection AgainstTrade(const Neighbour& city)
{
    if (const Objection palace = AgainstPalace("158")) return palace;
    // A floor of 300 gold, whatever the row costs; AgainstPaying checks the price itself at the
    // end.
    if (CityManage::Instance().mUserData.gold < 300) return "142";
    if (city.data.isTrade != 0) return "162";
    if (!Envoys::HasRoom(Errand::Trade, city.data.cityId)) return tooManyEnvoys;
    return AgainstPaying(TradePrice);
}

Objection AgainstAlliance(const Neighbour& city)
{
    if (const Objection palace = AgainstPalace("158")) return palace;
    if (city.data.relation == Neighbour::Vassal) return "272";
    if (city.data.relation == Neighbour::Ally) return "270";
    if (!Envoys::HasRoom(Errand::Alliance, city.data.cityId)) return tooManyEnvoys;
    // Asked from the neighbour's side: IsPassage walks from this city over friendly ones until it
    // meets ownCity.
    if (!city.IsPassage(Neighbour::ownCity)) return "271";
    return AgainstPaying(AlliancePrice);
}

Objection AgainstAid(const Neighbour& city)
{
    const bool hasPalace = RoleManager::Instance().mHaveHouserInfo.mPalace() != nullptr;
    // The helper has one text for two buildings, so the one to name is chosen here: no palace
    // gives 140, a palace without a yamen asks for the yamen.
    const Objection missing = hasPalace ? "先建造衙门：在官府一栏，12级起可建。" : "140";
    if (const Objection offices = AgainstPalaceAndYamen(missing)) return offices;
    if (!city.IsFriendly()) return "147";
    // A count of 4 still passes, 5 doesn't.
    if (RoleManager::Instance().mDataMarch.AidCount() > 4) return "146";
    if (!Envoys::HasRoom(Errand::Aid, city.data.cityId)) return tooManyEnvoys;
    if (!city.IsPassage(Neighbour::ownCity)) return "141";
    return AgainstPaying(AidPrice);
}

Objection AgainstAttack(const Neighbour& city)
{
    if (const Objection offices = AgainstPalaceAndYamen("163")) return offices;
    if (!RoleManager::Instance().mWonders->gateWall) return "167";
    if (city.data.relation == Neighbour::Vassal) return "165";
    if (city.data.relation == Neighbour::Ally) return "166";
    if (city.data.isConquer == 1) return "164";
    return city.IsPassage(CityManage::Instance().mUserData.cityId) ? nullptr : "141";
}

void SendEnvoy(Errand errand, int32_t cityId, int32_t itemId)
{
    const bool isGift = errand == Errand::Gift;
    if (isGift && !Envoys::HasGift(itemId)) return;
    // The goods leave the stores only if the request for gold was accepted; from then on
    // NeighbourPaid gives them back on a refusal.
    if (Pay(Payment(PriceOf(errand), cityId, itemId)) && isGift)
        RoleManager::Instance().MinusRoleResData(itemId, Envoys::giftSize);
}

void PayTribute(int32_t cityId) { Pay(Payment(TributePrice, cityId)); }

void Bribe(int32_t cityId) { Pay(Payment(BribePrice, cityId)); }
// Builds the very payment that Bribe sends, amount included, so the two must stay alike.
bool IsBribing(int32_t cityId) { return Unanswered::Instance().Awaits(Payment(BribePrice, cityId)); }

void Surrender(int32_t cityId)
{
    const auto city = Neighbour::Find(cityId);
    if (!city) return;
    // Set before AddRelationValue, which saves the record. The value stops at 100, so 70 + 40
    // gives 100.
    city->data.isConquer = 1;
    city->AddRelationValue(appeasement);
}

void EndTrade(int32_t cityId)
{
    // value() throws if the city isn't found, so the caller must name one that exists. The
    // Neighbour is const, yet changing its data changes the saved record.
    const Neighbour city = Neighbour::Find(cityId).value();
    city.data.isTrade = 0;
    Waived(city, "1217");
}

void EndAlliance(int32_t cityId)
{
    const Neighbour city = Neighbour::Find(cityId).value();
    city.data.relation = Neighbour::Independent;
    // 80 falls to 50 and 30 stays 30, so parting never raises goodwill.
    city.data.relationValue = std::min(city.data.relationValue, 50);
    Debuge::Log(fmt::format(" city.relation={}", city.data.relation));
    Waived(city, "154");
}

void BuyFreedom(int32_t cityId) { Pay(Payment(FreedomPrice, cityId)); }
} // namespace Diplomacy

#include "common/FilterWord.h"
#include "config/tables/ShopTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_RenameName.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_ChangeUserData.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2G_UploadingPeople.h"
#include "server/Rules.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/world/Map.h"

// What a player begins with, his names, and what he buys for his profile.

namespace Server
{
namespace
{
/// When this world began: what players keep outside it goes by this time, too. 0 in worlds that are older than that.
int32_t WorldTime(const Realm& realm)
{
    const std::vector<Player*> players = realm.Players();
    if (players.size() == 1) return static_cast<int32_t>(Now());
    int32_t time = 0;
    for (const Player* player : players) time = std::max(time, player->profile->gameTime);
    return time;
}

/// By his number, or the next that is free: somebody may have moved there.
MapCell FirstPlaceOf(const Player& player)
{
    for (auto number = static_cast<int32_t>(std::max<int64_t>(player.id - Player::firstPersonId, 0));; ++number)
        if (const MapCell place{100 + 10 * (number % 100), 100 + 100 * (number / 100)}; IsFree(player.realm, place))
            return place;
}

void Begin(Player& player, const Created&)
{
    const MapCell place = FirstPlaceOf(player);
    static_cast<G2C_LoginGate&>(*player.profile) = {.id = player.id,
                                                    .ava = 100,
                                                    .gameTime = WorldTime(player.realm),
                                                    .bagNum = 50,
                                                    .crystal = 100,
                                                    .lv = 1,
                                                    .gold = Profile::firstGold,
                                                    .x = place.x,
                                                    .y = place.y,
                                                    .eraId = 1,
                                                    .maxPeople = Profile::peopleWithoutHouses,
                                                    .maxCardBagNum = 20};
    player.profile->humanHeart = 99; // below it people leave, and a beginner would be told that his support is low
}

/// One whose profile was damaged begins it anew, and keeps his other records.
void BeginLost(Realm& realm, const Opened&)
{
    for (Player* player : realm.Players())
        if (player->profile->lv == 0) Begin(*player, {});
}

void SetName(Player& player, Renamed::Kind kind, int64_t id, const std::string& name)
{
    constexpr size_t mostBytes = 64; // the windows allow less
    RequireName(name);
    Require(name.size() <= mostBytes, "1292");
    const Rename rename{kind, id, name};
    Raise(player, rename);
    Require(rename.isDone);
}

void RenameLord(Player& player, const Rename& rename)
{
    if (rename.kind != Renamed::Lord) return;
    std::vector taken{Folded("系统"), Folded("System")}; // with these the server signs
    for (const Player* other : player.realm.Players())
        if (other != &player) taken.push_back(Folded(other->profile->userName));
    Require(!std::ranges::count(taken, Folded(rename.name)), "这个名字已经有人用了");
    player.profile->userName = rename.name;
    rename.isDone = true;
}

void RenameCity(Player& player, const Rename& rename)
{
    if (rename.kind != Renamed::City) return;
    if (rename.id == 0)
        player.profile->cityName = rename.name;
    else
        Need(FindIn(player.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, rename.id)).cityName = rename.name;
    rename.isDone = true;
}

/// The card that he has picked for it. Heroes and beasts take theirs in any case.
void ChargeNameCard(Player& player, Renamed::Kind kind)
{
    const auto isOwnCard = [](const ZModel::BagItem& item)
    { return item.bagType == kInBag && ItemRow(item.itemId).temp_bag_type == ItemKind::LordName; };
    if (kind == Renamed::Bishop || kind == Renamed::Merchant) ChargeAnyOfKind(player, ItemKind::HeroName);
    if (kind == Renamed::City) ChargeAnyOfKind(player, ItemKind::CityName);
    if (kind == Renamed::Lord) // some windows ask for the one, some for the other
        ChargeAnyOfKind(player, std::ranges::any_of(player.Get<Inventory>().items, isOwnCard) ? ItemKind::LordName
                                                                                              : ItemKind::CityName);
}

void RenameAnything(Player& player, const C2F_RenameName& request, F2C_RenameName&)
{
    const auto kind = static_cast<Renamed::Kind>(request.state);
    SetName(player, kind, request.mid, request.name);
    ChargeNameCard(player, kind);
}

/// Until then he only says who he is: nobody else gets to know somebody who is forgotten when he goes.
void NameLordFirst(Player& player, const Asking& asking)
{
    static constexpr const MessageType* open[] = {&C2G_LoginGate::Type, &C2F_CreateRole::Type, &C2F_NewAccounList::Type,
                                                  &C2F_UseCreateAccoun::Type, &C2F_RestoreBindingAccount::Type};
    Require(!std::as_const(player).profile->userName.empty() || std::ranges::count(open, &asking.request) > 0,
            "还未创建角色");
}

void CreateRole(Player& player, const C2F_CreateRole& request, F2C_CreateRole& reply)
{
    Require(player.profile->userName.empty() && request.nationId >= 0 && request.nationId <= 4);
    SetName(player, Renamed::Lord, 0, request.userName);
    if (!request.cityName.empty()) SetName(player, Renamed::City, 0, request.cityName);
    player.profile->nationId = request.nationId != 0 ? request.nationId : 2; // on the world map everybody has one
    player.profile->head = request.headindex;
    reply = {.userName = request.userName, .nationId = player.profile->nationId};
}

void Buy(Player& player, int32_t shopRow) { Charge(player, kCrystal, RowOf<ShopDataAsset>(shopRow).crystal); }
void BuyFeature(Player& player, int32_t shopRow)
{
    Buy(player, shopRow);
    player.Get<Commodities>().Of(shopRow).flag = 1; // the shop doesn't sell it again
}

void ChangeUserData(Player& player, const C2G_ChangeUserData& request, G2C_ChangeUserData& reply)
{
    enum Change
    {
        Head,
        Name,
        HeroName,
        River,
        Setting,
        Warehouse,
        CityName
    };
    constexpr int32_t headPrice = 500, namePrice = 200, riverRow = 136, firstSettingRow = 149, warehouseRow = 159;
    Profile& profile = *player.profile;
    switch (request.state)
    {
    case Head:
        Charge(player, kCrystal, headPrice);
        profile.head = request.icon;
        break;
    case Name:
        Charge(player, kCrystal, namePrice);
        SetName(player, Renamed::Lord, 0, request.name);
        break;
    case HeroName:
        SetName(player, Renamed::Hero, request.heroId, request.name);
        reply.heroId = request.heroId;
        reply.heroName = request.name;
        break;
    case River:
        if (std::exchange(profile.isRiver, 1) == 0) BuyFeature(player, riverRow);
        break;
    case Setting:
        Require(request.unIndex >= 0 && request.unIndex < 31);
        if ((profile.isUnlock >> request.unIndex & 1) == 0) BuyFeature(player, firstSettingRow + request.unIndex);
        reply.unIndex = profile.isUnlock |= 1 << request.unIndex;
        break;
    case Warehouse:
        Buy(player, warehouseRow);
        reply.unIndex = ++profile.warehouseIndex;
        break;
    case CityName:
        SetName(player, Renamed::City, 0, request.name);
        break;
    default:
        Refuse();
    }
    reply.state = request.state;
    reply.icon = profile.head;
    reply.name = request.state == CityName ? profile.cityName : profile.userName;
}

/// The client says how many its houses hold.
void CountPeople(Player& player, const C2G_UploadingPeople& request, G2C_UploadingPeople& reply)
{
    Require(request.num >= 0 && request.num <= INT32_MAX - Profile::peopleWithoutHouses);
    reply.num = player.profile->maxPeople = request.num + Profile::peopleWithoutHouses;
}

const Rules kRules = {{Begin, -1}, BeginLost,      RenameLord,  RenameCity,   RenameAnything,
                      CreateRole,  ChangeUserData, CountPeople, NameLordFirst};
} // namespace
} // namespace Server

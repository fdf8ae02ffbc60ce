/*
 * Keeps the lords' temples and works out the land that they win. Land is not stored: LandOf
 * derives it from the temples, their bishops and the lord's levels whenever the map, a new temple
 * or a question of ownership needs it. The first temple is that of the city, which TempleOf
 * creates at need; its x stays 0, so it follows the city when that moves. Changes to civilisation
 * or bishops are followed by TellTemples, which renews the figures in the profile and sends
 * temples and land to the player.
 */
#include "world/Temples.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_DestroyTemple.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_TempleDBInfo.h"
#include "protocol/F2C_InformTerritoryPos.h"
#include "protocol/W2C_InformTempleData.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "records/online/Heroes.h"
#include "server/rules/city/Territory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Church.h"
#include "server/rules/world/Mercy.h"

// Temples, what is offered in them, and the land that they win.

namespace Server
{
namespace
{
Temples::Worship WorshipOf(const Player& lord) { return Temples::WorshipOf(LevelsOf(lord)); }

constexpr int32_t kMostCivilised = 9999;
constexpr const char* kFull = "这座庙宇的文明值已经满了。";

// The cells come temple by temple, each cell once. A lord whose list of temples is still empty has
// no land, as only TempleOf makes the first one.
std::vector<Vector2Int> LandOf(const Player& player)
{
    const Church& church = player.Get<Church>();
    const int32_t range = WorshipOf(player).range;
    std::vector<Vector2Int> land;
    // The reaches of neighbouring temples overlap. Without this set a shared cell would be counted
    // twice in the territory that TellTemples takes from the size of the list.
    std::set<std::pair<int32_t, int32_t>> seen;
    for (const Temple& temple : church.temples)
    {
        const MapCell centre = CellOf(player, temple);
        const Bishop* bishop = FindIn(church.bishops, &Bishop::id, temple.bishopId);
        // A bishop in office adds to the range that the lord's levels give, for his own temple
        // only.
        const int32_t most = range + (bishop ? GetMissionary(*bishop) : 0);
        for (const Vector2Int cell :
             WorldCells::GetAllAraeRangeGrids({centre.x, centre.y}, Temples::ReachOf(temple, most)))
            if (seen.emplace(cell.x, cell.y).second) land.push_back(cell);
    }
    return land;
}

void MoveLand(Player& player, const CityMoved&) { TellTemples(player); }
void WidenLand(Player& player, const Learned&) { TellTemples(player); }

void RaiseCulture(Player& player, const BuildingRaised& raised)
{
    constexpr int32_t temple = 11, gain = 100; // as its window and its levels' table say
    if (raised.buildId != temple) return;
    // Id 0 stands for the temple of the city, which is made here if the lord has none yet.
    Convert(TempleOf(player, 0), gain);
    TellTemples(player);
}

bool HasTemple(Realm& realm, MapCell cell)
{
    for (const Player* lord : realm.Players())
        for (const Temple& temple : lord->Get<Church>().temples)
            if (MapCell{temple.x, temple.y} == cell) return true;
    return false;
}

void Relieve(Player& player, Temple& temple)
{
    // The office is emptied even if the bishop can no longer be found.
    Bishop* bishop = FindIn(player.Get<Church>().bishops, &Bishop::id, std::exchange(temple.bishopId, 0));
    // Only a bishop at an outlying temple has a way home; the one in the city is there already.
    if (bishop && temple.x != 0) Dispatch(player, *bishop, EBishopState::Return, HomeOf(player), false);
}

void Hasten(Player& player, Temple& temple)
{
    // Both conditions come before the charge, so a refusal costs no conch. The end of the offering
    // is not moved: the 100 come on top of it.
    Require(temple.endTime > Now(), "现在没有供奉。先点“供奉”。");
    Require(temple.curCivilization < kMostCivilised, kFull);
    Charge(player, kConch, 1);
    Convert(temple, 100);
}

/// 0 appoints, 1 relieves, 2 hastens the consecration.
void TendTemple(Player& player, const C2F_SettimgBishop& request, F2C_SettimgBishop& reply)
{
    Temple& temple = TempleOf(player, request.templeId);
    reply.state = request.state;
    // Any state but 2 relieves the present bishop, an appointment too, so the old one is sent home
    // before his place is given away.
    if (request.state == 2)
        Hasten(player, temple);
    else
        Relieve(player, temple);
    if (request.state == 0)
    {
        Bishop& bishop = IdleBishop(player, request.bishopId);
        // A bishop who is in the city takes over its temple at once. In the other cases he has to
        // travel to the temple's cell first.
        if (temple.x == 0 && bishop.curY == 0)
            temple.bishopId = bishop.id;
        else
            Dispatch(player, bishop, EBishopState::Assistant, CellOf(player, temple), request.isWink, player.id,
                     temple.templeId);
    }
    TellTemples(player);
}

struct OfferingEnds
{
    int64_t temple = 0;
    MEMBERS(temple)
};

/// Its twelve hours' yield comes at once.
void Consecrate(Player& player, const C2F_ConsecrateTemple& request, F2C_ConsecrateTemple&)
{
    Temple& temple = TempleOf(player, request.templeId);
    Require(temple.curCivilization < kMostCivilised, kFull);
    // A new offering is joined to the end of a running one, or starts now. With 36 hours left this
    // makes exactly 48 and passes; with 40 left it would make 52 and is refused.
    temple.endTime = std::max(temple.endTime, Now()) + 12 * 3600;
    Require(temple.endTime - Now() <= 48 * 3600, "最多供奉48小时。");
    Charge(player, kGold, WorshipOf(player).price);
    // Each offering schedules its own end, so EndOffering may run while other temples still have
    // theirs.
    Schedule(player, temple.endTime, OfferingEnds{temple.templeId});
    const Bishop* bishop = FindIn(player.Get<Church>().bishops, &Bishop::id, temple.bishopId);
    // With a yield of 20 and a bishop who adds 5 the temple gains 12 * 25 = 300 now, and nothing
    // more when the offering ends. A bishop appointed afterwards therefore does not add to it.
    Convert(temple, 12 * (WorshipOf(player).yield + (bishop ? GetPray(*bishop) : 0)));
    TellTemples(player);
}

/// Of temples that he has tended on one round he hears once.
void EndOffering(Player& player, const OfferingEnds&)
{
    constexpr int64_t secondsOfRound = 900;
    // If another temple ends within the next 900 seconds this notice is dropped and the later one
    // speaks. Ends at 10:00 and 10:10 give one message at 10:10; ends at 10:00 and 10:20 give two.
    const auto endsSoon = [](const Temple& temple)
    { return temple.endTime > Now() && temple.endTime <= Now() + secondsOfRound; };
    if (!std::ranges::any_of(std::as_const(player).Get<Church>().temples, endsSoon))
        Inform(player, "庙宇", "庙宇的供奉结束了，可以再次供奉。");
}

void ShowTemple(Player& player, const C2F_TempleDBInfo& request, F2C_TempleDBInfo& reply)
{
    // The temple may be anyone's, so all lords are searched. The uid stays 0 if none has it, and
    // the request then fails at the end.
    for (const Player* lord : player.realm.Players())
        if (const Temple* temple = FindIn(lord->Get<Church>().temples, &Temple::templeId, request.templeId))
        {
            reply = {.curCivilization = temple->curCivilization,
                     .endTime = temple->endTime,
                     .templeId = temple->templeId,
                     .gengFeng = WorshipOf(*lord).yield,
                     .range = WorshipOf(*lord).range,
                     .uid = lord->id};
            if (const Bishop* bishop = FindIn(lord->Get<Church>().bishops, &Bishop::id, temple->bishopId))
            {
                reply.bishopProId = bishop->proId;
                reply.name = bishop->name;
                reply.bishopGengFeng = GetPray(*bishop);
                reply.bishopRange = GetMissionary(*bishop);
            }
        }
    Require(reply.uid != 0);
}

/// As the map shows it: of several who reach the cell the most civilised, of equals the first.
const Player* OwnerOf(Realm& realm, MapCell cell)
{
    const Player* owner = nullptr;
    // Civilisation is compared first because LandOf builds the lord's whole land, which is wasted
    // on one who could not win anyway. The strict comparison keeps the first of equals.
    for (const Player* lord : realm.Players())
        if ((!owner || lord->profile->civilization > owner->profile->civilization) &&
            std::ranges::count(LandOf(*lord), Vector2Int{cell.x, cell.y}) > 0)
            owner = lord;
    return owner;
}

void DestroyTemple(Player& player, const C2F_DestroyTemple& request, F2C_DestroyTemple&)
{
    Player& lord = Need(player.realm.Find(request.uid));
    Temple& temple = TempleOf(lord, request.templeId);
    // Copied, since the temple is erased before the cell is redrawn.
    const MapCell cell{temple.x, temple.y};
    // The temple of the city has x 0 and cannot be destroyed.
    Require(cell.x != 0);
    if (&lord != &player)
    {
        // Another lord's temple may be destroyed only where its cell now belongs to the player,
        // which happens when his civilisation outweighs that of its builder. It then counts as an
        // attack.
        Require(OwnerOf(player.realm, cell) == &player, Temples::kOthersLand);
        Attack(player, lord);
    }
    // Must come before the temple is erased, as it reads the temple's bishop and place.
    Relieve(lord, temple);
    std::erase_if(lord.Get<Church>().temples, [&](const Temple& each) { return each.templeId == request.templeId; });
    TellTemples(lord);
    if (&lord != &player) Inform(lord, "庙宇", Filled("{0}摧毁了你的一座庙宇。", {player.profile->userName}));
    Redraw(player.realm, cell);
}

void AddTemples(Player&, const Surveyed& survey)
{
    const Player& lord = survey.lord;
    const auto& temples = lord.Get<Church>().temples;
    const std::string& name = lord.profile->userName;
    for (const Temple& temple : temples)
        if (temple.x != 0 && survey.Sees({temple.x, temple.y}))
            survey.map.templeList.push_back(
                {temple.x, temple.y, name, lord.profile->nationId, "", lord.id, temple.templeId, temple.bishopId});
    const auto isNear = [&](const Temple& temple)
    { return survey.Sees(CellOf(lord, temple), Temples::ReachOf(temple, INT32_MAX)); };
    // LandOf is costly, so it is asked only if some temple, taken at its reach without the lord's
    // limit, could touch what is surveyed.
    if (std::ranges::any_of(temples, isNear))
        for (const Vector2Int cell : LandOf(lord))
            if (survey.Sees({cell.x, cell.y}) && survey.map.territoryList.size() < 1000)
                survey.map.territoryList.push_back({cell.x, cell.y, name, lord.profile->civilization});
}

const Rules kRules = {MoveLand,    WidenLand,  RaiseCulture,  TendTemple, Consecrate,
                      EndOffering, ShowTemple, DestroyTemple, AddTemples};
} // namespace

// Id 0 gives the first temple; any other id must be in the list. A lord without temples gets that
// of his city, which starts with the civilisation in his profile. The reference must not be used
// after the list has changed.
Temple& TempleOf(Player& player, int64_t id)
{
    auto& temples = player.Get<Church>().temples;
    if (temples.empty())
        temples.push_back({.templeId = player.realm.NewId(), .curCivilization = player.profile->civilization});
    return id == 0 ? temples.front() : Need(FindIn(temples, &Temple::templeId, id));
}

void Convert(Temple& temple, int32_t by)
{
    // At 9,950 a gain of 100 gives 9,999 and the rest is lost; a loss stops at 0.
    temple.curCivilization = std::clamp(temple.curCivilization + by, 0, kMostCivilised);
}

MapCell CellOf(const Player& lord, const Temple& temple)
{
    // An x of 0 marks the temple of the city, whose place is looked up each time and so is right
    // after a move.
    return temple.x == 0 ? HomeOf(lord) : MapCell{temple.x, temple.y};
}

void RequireRoomForTemple(Player& player, MapCell cell)
{
    RequireFree(player.realm, cell);
    Require(!HasTemple(player.realm, cell), "此地已被占领");
    Require(std::ranges::count(LandOf(player), Vector2Int{cell.x, cell.y}) > 0,
            "建造庙宇需建在自己的文明领地内，供奉庙宇可获得文明扩张领地。");
    // The list includes the temple of the city, hence the <= below: with a limit of 10, ten
    // entries are nine outside and leave room for a tenth, while eleven are refused.
    const size_t most = player.profile->ismyzd ? 20 : 10; // beside that of his city
    Require(player.Get<Church>().temples.size() <= most, "庙宇已达上限。");
}

void TellTemples(Player& player)
{
    F2C_InformTerritoryPos land;
    for (const Vector2Int cell : LandOf(player)) land.cells.push_back({cell.x, cell.y});
    Temple& home = TempleOf(player, 0);
    // OwnerOf and the map read civilisation from the profile, so a change in the city's temple
    // counts there only after this copy. The messages follow it so that they carry the new
    // figures.
    player.profile->territory = home.territory = static_cast<int32_t>(land.cells.size());
    player.profile->civilization = home.curCivilization;
    player.Tell(W2C_InformTempleDatas{player.Get<Church>().temples});
    player.Tell(W2C_InformTempleData{home});
    player.Tell(land);
}
} // namespace Server

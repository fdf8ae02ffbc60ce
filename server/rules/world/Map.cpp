/*
 * Answers what a player sees on the map, moves cities, and keeps the reports of what has happened
 * to him. ShowMap raises Surveyed for each lord, and handlers such as AddCities put their part
 * into the one reply. Changes go the other way: Redraw collects cells in the realm, and
 * TellRedrawn announces them together a little later. Reports are kept as short heads, sent at
 * login and when they arise, and as details, sent when asked for. The rest are helpers for places,
 * walks and heroes that other rules share.
 */
#include "server/rules/world/Map.h"

#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_DownloadedSceneFileUser.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MigrationCity.h"
#include "protocol/C2F_SettingNationFlag.h"
#include "protocol/C2S_DelectSLGEvent.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/C2S_SlgPlayerCastleInfo.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/S2C_SLGEventDatas.h"
#include "server/rules/city/Honours.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Friends.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "world/WorldManage.h"

// What stands on the map, and the reports of what happens there.

namespace Server
{
namespace
{
// Two lists in the same order: the head and the details of one report share an id and an index.
// Whatever adds or removes in one must do so in the other.
struct Reports
{
    std::vector<ZModel::SLGEventData> heads;
    std::vector<S2C_GetSLGEventDataMsg> details;
    MEMBERS(heads, details)
};

void ShowMap(Player& player, const C2F_InformWorldBuildins& request, F2C_InformWorldBuildins& reply)
{
    // A place beyond the map is moved to its edge rather than refused.
    player.looksAt = MapCell{std::clamp(request.x, 0, WorldCells::columns), std::clamp(request.y, 0, WorldCells::rows)};
    for (Player* lord : player.realm.Players())
        if (!std::as_const(*lord).profile->userName.empty()) Raise(*lord, Surveyed{*lord, *player.looksAt, reply});
    // Whoever asks what a cell belongs to takes the first: the most civilised.
    std::ranges::stable_sort(reply.territoryList, std::greater{}, &ZModel::WorldTerritoryData::civilization);
    // Has to run after the survey, which fills the lists. It works on any list whose entries have
    // uid, vIPShape and titleShape, and refuses if a uid belongs to no player.
    const auto addTitles = [&](auto& shown)
    {
        for (auto& one : shown)
        {
            const Badges badges = BadgesOf(Need(player.realm.Find(one.uid)));
            one.vIPShape = badges.vip;
            one.titleShape = badges.title;
        }
    };
    addTitles(reply.builds);
    addTitles(reply.heros);
    addTitles(reply.miracleList);
    addTitles(reply.bishopList);
    // If the row is missing or hasn't exactly two coordinates, the reply keeps its defaults.
    if (const MonsterProperty* boss = MonsterAsset::Instance().Find(76); boss && boss->pos.size() == 2)
    {
        reply.apebossX = boss->pos[0];
        reply.apebossY = boss->pos[1];
    }
}

/// Of the realm: where the map has changed, until that is told.
struct Redrawn
{
    std::vector<MapCell> cells;
    MEMBERS(cells)
};
struct RedrawDue
{
    MEMBERS()
};

void TellRedrawn(Realm& realm, const RedrawDue&)
{
    // Emptying the list as it is read lets the next Redraw schedule a new event.
    realm.TellNear(std::exchange(realm.Get<Redrawn>().cells, {}), F2C_SendMapPosUpdate{});
}

/// His castle and barracks.
void AddCities(Player&, const Surveyed& survey)
{
    const Player& lord = survey.lord;
    const Profile& who = *lord.profile;
    std::vector<ZModel::BarracksCity> cities = lord.Get<BarracksCities>().cities;
    // The castle joins a copy of the barracks as id 0, which is how cityType tells them apart
    // below.
    cities.push_back({.id = 0, .x = who.x, .y = who.y, .cityName = who.cityName});
    std::erase_if(cities, [&](const auto& city) { return !survey.Sees({city.x, city.y}); });
    if (cities.empty()) return;
    const Union* own = FindUnion(lord);
    // Lords without a union get default flag fields. It is static because flag is a reference to
    // it.
    static const F2C_UnionInfo none;
    const F2C_UnionInfo& flag = own ? own->info : none;
    for (const auto& city : cities)
        survey.map.builds.push_back({.x = city.x,
                                     .y = city.y,
                                     .uid = lord.id,
                                     .name = who.userName,
                                     .cityName = city.cityName,
                                     .nationId = who.nationId,
                                     .eraId = who.eraId,
                                     .unionName = who.unionName,
                                     .activeState = lord.IsOnline(),
                                     .flagId = flag.flagId,
                                     .yiangsiId = flag.yiangsiId,
                                     .weiZhangId = flag.weiZhangId,
                                     .qiGangId = flag.qiGangId,
                                     .yuangSheGangId = flag.yuangSheGangId,
                                     .isPlunder = IsPlundered(lord, city.id),
                                     .cityType = city.id != 0,
                                     .barracksId = city.id});
}

void RedrawAll(Player& player)
{
    Redraw(player.realm, HomeOf(player));
    for (const auto& camp : std::as_const(player).Get<BarracksCities>().cities) Redraw(player.realm, {camp.x, camp.y});
}

/// A lord's names stand there, whoever changes them, and his era is seen.
void RedrawCities(Player& player, const Changed<Profile>& change)
{
    // Just what AddCities shows of a profile: a change of reputation, say, redraws nothing.
    const auto seen = [](const Profile& of)
    { return std::tie(of.userName, of.cityName, of.unionName, of.nationId, of.eraId); };
    if (seen(*player.profile) != seen(change.before)) RedrawAll(player);
}

// A flag shows on the cities of each member, so all of them are redrawn. A union that wasn't there
// before the change has nothing to compare and is passed over.
void RedrawFlags(Realm& realm, const Changed<Unions>& change)
{
    const auto flag = [](const F2C_UnionInfo& of)
    { return std::tie(of.flagId, of.yiangsiId, of.weiZhangId, of.qiGangId, of.yuangSheGangId); };
    for (const auto& [name, now] : std::as_const(realm).Get<Unions>().all)
        if (const auto old = change.before.all.find(name);
            old != change.before.all.end() && flag(old->second.info) != flag(now.info))
            for (const auto& [uid, office] : now.members)
                if (Player* member = realm.Find(uid)) RedrawAll(*member);
}

// Looks at names alone: MoveCity redraws both cells of a move itself.
void RedrawCamps(Player& player, const Changed<BarracksCities>& change)
{
    for (const auto& camp : player.Get<BarracksCities>().cities)
        if (const auto* old = FindIn(change.before.cities, &ZModel::BarracksCity::id, camp.id);
            old && old->cityName != camp.cityName)
            Redraw(player.realm, {camp.x, camp.y});
}

void ShowCastle(Player& player, const C2S_SlgPlayerCastleInfo& request, S2C_SlgPlayerCastleInfo& reply)
{
    const Profile& lord = *Need(player.realm.Find(request.uid)).profile;
    reply = {.reputation = lord.reputation,
             .popular = lord.humanHeart,
             .giftItems = GiftsTo(*player.realm.Find(request.uid)),
             .wengMing = lord.civilization,
             .lingDi = lord.territory};
}

/// The first of the computer's lords, whose city the sample content has.
void PickCityToVisit(Player&, const C2F_DownloadedSceneFileUser&, F2C_DownloadedSceneFileUser& reply)
{
    reply.uid = 9001;
}

void MoveCity(Player& player, const C2F_MigrationCity& request, F2C_MigrationCity& reply)
{
    // Before the charge, so that a bad place costs nothing. His own cities count as obstacles too.
    RequireFree(player.realm, {request.x, request.y});
    ChargeAnyOfKind(player, ItemKind::Relocation);
    reply = {.x = request.x, .y = request.y, .id = request.id};
    // Serves the profile and a barracks alike, as both have x and y. CityMoved is raised once the
    // new place is written, and carries the old one.
    const auto move = [&](auto& city)
    {
        const MapCell from{std::exchange(city.x, request.x), std::exchange(city.y, request.y)};
        Raise(player, CityMoved{request.id, from, {request.x, request.y}});
        Redraw(player.realm, from);
    };
    if (request.id == 0)
        move(*player.profile);
    else
        move(Need(FindIn(player.Get<BarracksCities>().cities, &ZModel::BarracksCity::id, request.id)));
    Redraw(player.realm, {request.x, request.y});
}

void PickFlag(Player& player, const C2F_SettingNationFlag& request, F2C_SettingNationFlag& reply)
{
    // Index 20 is allowed for type 0 but refused for the others, which end at 16. Those set the
    // union's flag, and need its leader.
    Require(request.index >= 1 && request.index <= (request.type == 0 ? 26 : 16));
    (request.type == 0 ? player.profile->nation : RequireLeader(player).info.localNation) = request.index;
    reply = {.index = request.index, .type = request.type};
}

void TellReports(Player& player, const LoggedIn&)
{
    if (const auto& heads = player.Get<Reports>().heads; !heads.empty()) player.Tell(S2C_SLGEventDatas{.datas = heads});
}

void ShowReport(Player& player, const C2S_GetSLGEventDataMsg& request, S2C_GetSLGEventDataMsg& reply)
{
    reply = Need(FindIn(player.Get<Reports>().details, &S2C_GetSLGEventDataMsg::id, request.id));
    // The stored report has overwritten the whole reply, so the request's own rpcId must be put
    // back.
    reply.rpcId = request.rpcId;
}

void DeleteReports(Player& player, const C2S_DelectSLGEvent& request, S2C_DelectSLGEvent& reply)
{
    // With state 1 the ids are those of mails, and no report is touched.
    if (constexpr int32_t ofMail = 1; request.state == ofMail) return DeleteMails(player, request.ids);
    const auto isMeant = [&](const auto& report) { return std::ranges::count(request.ids, report.id) > 0; };
    std::erase_if(player.Get<Reports>().heads, isMeant);
    std::erase_if(player.Get<Reports>().details, isMeant);
    reply.ids = request.ids;
}

const Rules kRules = {ShowMap,  AddCities, RedrawCities, RedrawFlags, RedrawCamps,   TellRedrawn,    ShowCastle,
                      MoveCity, PickFlag,  TellReports,  ShowReport,  DeleteReports, PickCityToVisit};
} // namespace

MapCell CellAt(Vector2 place)
{
    const Vector2Int cell = WorldManage::GetMapWorldToTile(place);
    return {cell.x, cell.y};
}

void RequireOnMap(MapCell cell)
{
    // Both borders are excluded: x runs from 1 to columns - 1, and y likewise to rows - 1.
    Require(cell.x > 0 && cell.x < WorldCells::columns && cell.y > 0 && cell.y < WorldCells::rows, "此地不可建造");
}

void RequireFree(Realm& realm, MapCell cell)
{
    RequireOnMap(cell);
    Require(IsFree(realm, cell), "此地已被占领");
}
// Free means more than 1 away, by PlaceOf, from each site, placed monster, castle and barracks; a
// distance of exactly 1 is still too near. It goes through all lords, so avoid calling it for many
// cells.
bool IsFree(const Realm& realm, MapCell cell)
{
    bool isFree = true;
    const auto keepOff = [&](const auto& it)
    { isFree = isFree && (PlaceOf({it.x, it.y}) - PlaceOf(cell)).Length() > 1; };
    for (const City_TradeProperty& site : City_TradeAsset::Instance().ProList) keepOff(site);
    for (const MonsterProperty& row : MonsterAsset::Instance().ProList)
        if (row.pos.size() == 2) keepOff(MapCell{row.pos[0], row.pos[1]});
    for (const Player* lord : realm.Players())
    {
        keepOff(*lord->profile);
        for (const auto& camp : lord->Get<BarracksCities>().cities) keepOff(camp);
    }
    return isFree;
}

// For work done when no request is waiting for an answer, such as a bishop's arrival: a refusal
// becomes a message to the player. It undoes nothing that the work did before refusing, and other
// exceptions pass through.
bool Attempt(Player& player, const std::string& title, const std::function<void()>& work)
try
{
    work();
    return true;
}
catch (const Refusal& refusal)
{
    Inform(player, title, refusal.what());
    return false;
}

void Redraw(Realm& realm, MapCell cell)
{
    auto& cells = realm.Get<Redrawn>().cells;
    // An empty list means that no event is pending, so this must be asked before the cell is
    // added. Cells A, B and A in quick succession make one event with A and B.
    if (cells.empty()) ScheduleIn(realm, 1, RedrawDue{});
    if (std::ranges::count(cells, cell) == 0) cells.push_back(cell);
}

Vector2 Walk::Place() const
{
    if (IsOver()) return PlaceOf(to);
    // In milliseconds, for a smooth walk: from 100 to 140 seconds, at 110.5, the share is 10500 /
    // 40000 = 0.2625. A walk that is over has returned its goal above, so the share doesn't run
    // past it.
    const auto share = static_cast<float>(NowMilliseconds() - start * 1000) / static_cast<float>((end - start) * 1000);
    return PlaceOf(from) + (PlaceOf(to) - PlaceOf(from)) * share;
}

float Walk::Pace() const
{
    // Seconds for 0.45 units of the way: 40 seconds over a distance of 10 give 0.45 * 40 / 10 =
    // 1.8. The lower bound of 0.1 prevents a division by zero when both ends are the same cell.
    return 0.45f * static_cast<float>(end - start) / std::max((PlaceOf(to) - PlaceOf(from)).Length(), 0.1f);
}

int64_t StrengthOf(const ZModel::HeroData& hero)
{
    // A hero of level 10 with 50 + 5 strength and 1000 soldiers counts 200 + 55 + 1000 = 1255.
    return 20 * int64_t{hero.lv} + hero.baseStrength + hero.addStrength + PeopleIn(hero.soldierList);
}

// The camp isn't set here; whoever puts the entry into a report must choose it.
ZModel::SLGHeroData EntryOf(const Player& lord, const ZModel::HeroData& hero)
{
    return {.uid = lord.id,
            .userName = lord.profile->userName,
            .name = hero.name,
            .heroId = hero.id,
            .proId = hero.proId,
            .quality = hero.quality,
            .soldiers = hero.soldierList,
            .lv = hero.lv,
            .morale = hero.morale};
}

namespace
{
/// A report begins with the first of each side: his own, and of them one who has brought something.
void PutHisFirst(const Player& lord, S2C_GetSLGEventDataMsg& details)
{
    std::ranges::stable_sort(details.heroDatas, {},
                             [&](const ZModel::SLGHeroData& hero)
                             {
                                 const bool hasBooty =
                                     FindIn(details.itemDatas, &ZModel::SlgItemData::heroId, hero.heroId) != nullptr;
                                 // False sorts before true: within a camp his own heroes lead, and
                                 // among those the ones with booty. In a camp without his heroes
                                 // booty alone decides, and equals keep their order.
                                 return std::tuple(hero.camp, hero.uid != lord.id, !hasBooty);
                             });
}
} // namespace

void Report(Player& player, EventState kind, bool isWon, const std::string& title, S2C_GetSLGEventDataMsg details)
{
    Report(player, kind, isWon ? EContestState::Win : EContestState::Lose, title, std::move(details));
}

// Stores the report, sends its head and returns its id, by which ShowReport finds the details
// later.
int64_t Report(Player& player, EventState kind, EContestState outcome, const std::string& title,
               S2C_GetSLGEventDataMsg details, bool isShown)
{
    constexpr size_t kept = 50;
    // Indexed by the outcome, so the order must match the values of EContestState: a draw, a win,
    // a defeat.
    constexpr const char* texts[] = {"不分胜负。", "我军获胜。", "我军战败。"};
    Reports& reports = player.Get<Reports>();
    details.id = player.realm.NewId();
    PutHisFirst(player, details);
    reports.heads.push_back(
        {.id = details.id,
         .eState = static_cast<int32_t>(kind),
         .contest = static_cast<int32_t>(outcome),
         .time = Now(),
         .report = kind == EventState::ResGather ? "满载而归。" : texts[static_cast<size_t>(outcome)],
         .title = title});
    reports.details.push_back(std::move(details));
    // One report is added at a time, so dropping the oldest from both lists is enough to stay at
    // 50.
    if (reports.heads.size() > kept)
    {
        reports.heads.erase(reports.heads.begin());
        reports.details.erase(reports.details.begin());
    }
    player.Tell(S2C_SLGEventData{.data = reports.heads.back(), .isShow = isShown});
    return reports.heads.back().id;
}
} // namespace Server

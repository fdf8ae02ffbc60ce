/*
 * Works out whether a building has full workers, a road and cover against fire, thieves and
 * plague, and puts what is lacking into words. Three constant rows pair a table column with a flag
 * in the record, so one loop or lambda handles all three kinds of cover. The flags are the shared
 * state: InitBuildData sets them at the start, RefreshConditions renews them, and the texts about
 * a standing building read most of their answer from them. UpdateOwnBuild then compares the
 * outcome with the stored isAllMeet and, on a change, stops the work or renews the service.
 * Questions about a place where nothing stands yet go to the tables, the coverage and the map, as
 * there is no record to read.
 */
#include "city/buildings/BuildingRules.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Disasters.h"
#include "city/buildings/Environment.h"
#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/GridPoint.h"
#include "city/grid/SceneEditorManager.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

// What a building needs before it works or serves.

namespace
{
using Building = DataHaveBuildingInfo::Building;

/// One of the three kinds of protection.
struct Protection
{
    // 1 means that the row needs this protection; any other value counts as no need.
    int buildingProperty::* isNeeded;
    // True means protected or exempt, although the members are called isNeedTower and the like.
    // SetStruck writes them as the opposite of being struck.
    bool Building::* isMet;
    int32_t giver; // a row of the buildings that give it
    Disaster disaster;
    // Inclusive: with 3 for fire, a lord of level 3 is still spared and one of level 4 is not.
    int32_t lastSafeLevel; // of the lord, who can't build one before
    // The first is the tip that refuses work, the second the short sign that MissingProtection
    // returns.
    const char *lack, *sign;
};
constexpr Protection watchtower{&buildingProperty::need_watchtower,
                                &Building::isNeedWatchtower,
                                6071,
                                Disaster::Thief,
                                kLastLevelWithoutThieves,
                                "附近没有警戒塔",
                                "缺捕房"};
constexpr Protection tower{&buildingProperty::need_tower, &Building::isNeedTower, 6073,    Disaster::Fire,
                           kLastLevelWithoutFire,         "附近没有哨塔",         "缺哨塔"};
constexpr Protection pharmacy{&buildingProperty::need_pharmacy,
                              &Building::isNeedPharmacy,
                              6048,
                              Disaster::Plague,
                              kLastLevelWithoutPlague,
                              "附近没有药房",
                              "缺草药房"};
constexpr const char* noRoad = "未与主路连接";

/// Works that are idle unless there is some of their ground around.
bool LivesOffDeposits(const buildingProperty& row)
{
    return row.Is(BuildingKind::SaltWorks, BuildingKind::CopperWorks, BuildingKind::IronWorks);
}

// A row without the need counts as covered, so the coverage is asked just for rows that hold a 1.
bool IsCovered(const Building& building, const buildingProperty& row, const Protection& protection)
{
    return row.*protection.isNeeded != 1 || Coverage::OfCity().IsMeet(building.id, building.build_id, protection.giver);
}

bool IsBeginner(const Protection& protection)
{
    return CityManage::Instance().mUserData.lv <= protection.lastSafeLevel;
}

// A new house starts as protected even where no guard reaches it. IsProtected doesn't know this
// exemption, so a later refresh can still find the house uncovered.
bool IsSparedWhenNew(const buildingProperty& row, const Protection& protection)
{
    return row.Is(BuildingKind::House) || IsBeginner(protection);
}

/// The names of the buildings that give the protection of which that is true; of none while nothing needs any.
std::string GiversOf(const std::function<bool(const Protection&)>& lacks)
{
    std::vector<std::string> names;
    // The order here is the order of the names in the text. In free build the predicate isn't even
    // called and the result is empty.
    for (const Protection& protection : {tower, watchtower, pharmacy})
        if (!OwnedBuildings::IsFreeBuild() && lacks(protection))
            names.push_back(
                ZCommonFunction::TranslationString(buildingAsset::Instance().GetProperty(protection.giver).name));
    return ZCommonFunction::Listed(names);
}

/// The same, as a sentence that tells what such a building doesn't do for it.
std::string LackOfGuards(const buildingProperty& row, const std::function<bool(const Protection&)>& lacks)
{
    // All absent givers share one sentence, in place of {0}. Without any the text must be empty,
    // or the player would read a sentence with a hole in it.
    const std::string absent = GiversOf(lacks);
    const bool isHome = row.Is(BuildingKind::House, BuildingKind::Mansion);
    const char* text = isHome ? "附近没有{0}，建好才交税。" : "附近没有{0}，建好才能开工。";
    return absent.empty() ? "" : ZCommonFunction::TranslationString(text, {absent});
}

/// What a new one lacks there.
std::string LackOfGuardsAt(const buildingProperty& row, Vector2 world)
{
    // One covered cell of these is enough; the protection is lacking when none of them has it.
    const std::vector<Vector2> cells = Site::CellsAround(world, row.size_x, row.size_y);
    return LackOfGuards(
        row,
        [&](const Protection& protection)
        {
            return row.*protection.isNeeded == 1 && !IsSparedWhenNew(row, protection) &&
                   std::ranges::none_of(cells, [&](Vector2 cell)
                                        { return Coverage::OfCity().IsMeet(protection.giver, cell); });
        });
}

// Puts a space just between texts that aren't empty, so callers may pass blanks: "a", "", "b"
// gives "a b".
std::string Joined(const std::vector<std::string>& lacks)
{
    std::string text;
    for (const std::string& lack : lacks) text += (text.empty() || lack.empty() ? "" : " ") + lack;
    return text;
}

/// A condition that a building doesn't meet.
struct Lack
{
    const char* tip;  // refuses its work
    std::string text; // in a list of all that lacks; the first of several guards speaks for all
};
// The order of the list matters: workers, road, then guards, and GetNoMeetHint shows the front
// one. It reads the flags in the record, so it is as fresh as the last refresh.
std::vector<Lack> LacksOf(const Building& building)
{
    const auto isUnmet = [&](const Protection& protection) { return !(building.*protection.isMet); };
    const buildingProperty& row = buildingAsset::Instance().GetProperty(building.build_id);
    std::vector<Lack> lacks;
    // The list shows the numbers too: with 3 of 5 workers the text ends in "(3/5)", while the tip
    // stays a plain key.
    if (constexpr const char* idle = "空闲人口不足"; !building.isWorker)
        lacks.push_back({idle, fmt::format("{} ({}/{})", ZCommonFunction::TranslationString("13"), building.workers,
                                           row.need_worker)});
    if (!building.isHaveWay) lacks.push_back({noRoad, ZCommonFunction::TranslationString(noRoad)});
    // The first unmet guard takes the whole sentence and leaves "" to the others. With tower and
    // pharmacy unmet there are two entries: the first names both, the second is blank and Joined
    // passes over it.
    std::string guards = LackOfGuards(row, isUnmet);
    for (const Protection& protection : {tower, watchtower, pharmacy})
        if (isUnmet(protection)) lacks.push_back({protection.lack, std::exchange(guards, "")});
    return lacks;
}

/// None when it can't be told.
std::optional<bool> IsProtected(const Building& building, const Protection& protection)
{
    const buildingProperty* row = buildingAsset::Instance().Find(building.build_id);
    // On a map that isn't shown, or without a table row, there is no answer. Callers then leave
    // flags and disasters as they were, instead of taking the unknown for a loss.
    if (!row || !Site::IsShown(building)) return std::nullopt;
    return IsBeginner(protection) || IsCovered(building, *row, protection) || OwnedBuildings::IsFreeBuild();
}
} // namespace

// The answer of the moment. The field isAllMeet holds the one that was last stored, and
// UpdateOwnBuild works by comparing the two.
bool BuildingRules::IsAllMeet() const { return OwnedBuildings::IsAllMeet(building); }

std::string BuildingRules::GetNoMeetHint() const
{
    // Conditions go before disasters: a running disaster gives the tip when nothing is lacking,
    // and key "29" is left for when there is neither.
    if (const std::vector<Lack> lacks = LacksOf(building); !lacks.empty()) return lacks.front().tip;
    const char* disaster = Disasters::TipFor(building);
    return disaster ? disaster : "29";
}

std::string BuildingRules::Lacks() const
{
    std::vector<std::string> texts;
    for (const Lack& lack : LacksOf(building)) texts.push_back(lack.text);
    const std::string all = Joined(texts);
    // The text can be empty although a guard's flag is unset, since GiversOf names nobody in free
    // build. The hint then stands in, so the player gets some text in that case too.
    return all.empty() ? ZCommonFunction::TranslationString(GetNoMeetHint()) : all;
}

const char* BuildingRules::MissingProtection() const
{
    // Fire goes before thieves and thieves before plague when several are lacking, as one sign is
    // all that is returned.
    for (const Protection& protection : {tower, watchtower, pharmacy})
        if (!(building.*protection.isMet) && !OwnedBuildings::IsFreeBuild()) return protection.sign;
    return nullptr;
}

bool BuildingRules::LacksProtection(int32_t giver) const
{
    // A giver that is none of the three rows gives false. For 6048 it is the pharmacy flag that
    // decides, and that flag is also set for buildings which need no pharmacy.
    for (const Protection& protection : {watchtower, tower, pharmacy})
        if (protection.giver == giver) return !(building.*protection.isMet);
    return false;
}

std::string BuildingRules::LacksOnceGrown(const buildingProperty& next) const
{
    if (OwnedBuildings::IsFreeBuild()) return "";
    // The need comes from the next row, the cover from where the building stands now. If the
    // present row needs no pharmacy but the next one does, the pharmacy is named unless one
    // already reaches the building.
    return GiversOf([&](const Protection& protection)
                    { return !IsBeginner(protection) && !IsCovered(building, next, protection); });
}

const buildingProperty* BuildingRules::WorksOf(const buildingProperty& row)
{
    // Farms are tried first. For anything else the type of the row is turned into a state of the
    // ground, and the first salt, copper or iron works with that state is the answer.
    if (const buildingProperty* farm = buildingAsset::Instance().Find(Plots::FarmOf(row))) return farm;
    const auto ground = static_cast<int32_t>(GetTileUseState(row.type, row.child_type));
    const auto& all = buildingAsset::Instance().GetList(BuildingType::Building);
    const auto works = std::ranges::find_if(all, [&](const buildingProperty* one)
                                            { return LivesOffDeposits(*one) && one->state == ground; });
    return works == all.end() ? nullptr : *works;
}

bool BuildingRules::IsOutOfReach(const buildingProperty& row, Vector2 world)
{
    const buildingProperty* works = WorksOf(row);
    // A field belongs to a farm, which doesn't live off deposits, so it is never out of reach by
    // this test. Neither is a row that has no works at all.
    return works && LivesOffDeposits(*works) && !FieldCover::GetCropParent(world, works->ID32());
}

int32_t BuildingRules::CountDeposits(const buildingProperty& row, Vector2 world)
{
    if (!LivesOffDeposits(row)) return 0;
    const auto ground = static_cast<TileUseState>(row.state);
    // Capped at what the works can use: with a statenum of 5, eight deposits in range count as 5
    // and three count as 3.
    return std::min(row.statenum, SceneEditorManager::Instance().GetRiversCount(ground, world, row.grid_count));
}

bool BuildingRules::WantsDeposits() const
{
    const auto point = Point();
    // Without a point on the shown map nothing can be counted, and the answer is no. As the count
    // is capped, a works with its full number compares equal and wants no more.
    return point && LivesOffDeposits(Row()) && CountDeposits(Row(), point->world) < Row().statenum;
}

std::string BuildingRules::NeedsAround(const buildingProperty& row)
{
    // The row whose name stands for the road in the text.
    constexpr int32_t road = 2001;
    std::vector<std::string> names;
    if (row.is_way == 1)
        names.push_back(ZCommonFunction::TranslationString(buildingAsset::Instance().GetProperty(road).name));
    // Taking the higher level shows what will matter by then. A lord of level 2 looking at a row
    // for level 5 is told of tower (3) and watchtower (4), but not of the pharmacy (7).
    const int32_t level = std::max(CityManage::Instance().mUserData.lv, row.need_level); // when he can build it
    names.push_back(GiversOf(
        [&](const Protection& protection)
        { return row.*protection.isNeeded == 1 && !row.Is(BuildingKind::House) && level > protection.lastSafeLevel; }));
    // GiversOf gives "" when no guard is needed, and that would leave an empty item in the list.
    std::erase(names, "");
    return names.empty() ? "" : ZCommonFunction::TranslationString("附近需要：{0}。", {ZCommonFunction::Listed(names)});
}

const char* BuildingRules::GroundHint(const buildingProperty& row)
{
    using enum BuildingKind::Value;
    // The values are literals, so the pointer that is handed out stays valid after the call.
    static const std::map<int32_t, const char*> hints = {
        {ClayPit, "提示：需要建在有水的地方"},
        {LoggingCamp, "提示：需要范围内种木林或竹林，请到工业找这两样。"},
        {SaltWorks, "提示：可修建在盐矿地上，或在范围内修建盐地，请到工业里找盐地"},
        {HuntsmanTent, "提示：附近没有动物，需要范围内种树或竹子，请到美化里找这两样。"},
        {Quarry, "提示：需要范围内修建石矿地，请到工业找石矿地。"},
        {CopperWorks, "提示：需要在范围内修建铜矿，请到美化里找铜矿"},
        {IronWorks, "提示：需要在范围内修建铁矿，请到美化里找铁矿"},
        {JadeField, "提示：需要范围内修建泥土地，请到工业找。"}};
    // The keys are child types of BuildingType::Building; the same number under another type must
    // not find a hint, hence the check of the type as well.
    const auto hint = hints.find(row.child_type);
    return row.type == BuildingType::Building && hint != hints.end() ? hint->second : "";
}

std::string BuildingRules::LackAt(const buildingProperty& row, Vector2 world)
{
    if (Site::IsUnionFarm()) return "";
    // A deposit that no works reaches is told just that. Road and guards are left out, as with a
    // works that has no deposit.
    if (IsOutOfReach(row, world)) return ZCommonFunction::TranslationString(row.help_desc);
    if (LivesOffDeposits(row) && CountDeposits(row, world) == 0)
        return ZCommonFunction::TranslationString(GroundHint(row)); // the rest doesn't matter there
    std::vector<std::string> lacks;
    if (row.is_way == 1 && !Site::TouchesRoad(world, row)) lacks.push_back(ZCommonFunction::TranslationString(noRoad));
    lacks.push_back(LackOfGuardsAt(row, world));
    // One cell with a beauty above 0 is enough for a mansion.
    if (row.Is(BuildingKind::Mansion) &&
        std::ranges::none_of(Site::CellsAround(world, row.size_x, row.size_y),
                             [](Vector2 cell) { return Environment::GetEnvironmentValue(cell) > 0; }))
        lacks.push_back(ZCommonFunction::TranslationString("环境不够美"));
    return Joined(lacks);
}

std::string BuildingRules::MissedAt(const buildingProperty& row, Vector2 world)
{
    if (!row.Is(BuildingKind::House, BuildingKind::Mansion)) return "";
    const auto& needs = house_needAsset::Instance().GetHouseTypeDict(row.child_type);
    // The first need whose building exists in the table decides alone. If that one is served here,
    // later needs aren't looked at.
    const auto first = std::ranges::find_if(needs, [](const house_needProperty* need)
                                            { return buildingAsset::Instance().Find(need->need_build) != nullptr; });
    if (first == needs.end()) return "";
    const int32_t service = (*first)->need_build;
    const auto isServed = [&](Vector2 cell) { return Coverage::OfCity().IsMeet(service, cell); };
    // Stays false until one of the player's houses is found to have the service. A service that
    // none of them has yet is not reported as missed.
    bool isKnown = false;
    RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
        [&](const DataHaveBuildingInfo::House& house)
        { isKnown = isKnown || Coverage::OfCity().IsMeet(house.id, house.build_id, service); });
    return isKnown && std::ranges::none_of(Site::CellsAround(world, row.size_x, row.size_y), isServed)
               ? ZCommonFunction::TranslationString((*first)->lack_des)
               : "";
}

void BuildingRules::InitBuildData()
{
    const buildingProperty& row = Row();
    // An exact match, as in IsHaveEnoughWorker: one worker too many fails as well as one too few.
    building.isWorker = building.workers == row.need_worker;
    building.isHaveWay = row.is_way != 1 || TouchesRoad();
    building.isAllMeet = building.isWorker && building.isHaveWay;
    for (const Protection& protection : {watchtower, tower, pharmacy})
    {
        // Unlike a later refresh, the start spares houses whatever the lord's level is.
        const bool isMet = IsSparedWhenNew(row, protection) || IsCovered(building, row, protection);
        building.*protection.isMet = isMet;
        building.isAllMeet &= isMet;
        // A disaster is set here just for a protection that is unmet; a met one leaves Disasters
        // untouched.
        if (!isMet) Disasters::SetFire(building.id, protection.disaster, true);
    }
    // Called once the flags stand, so that a kind which overrides it can rely on them, and before
    // the coverage is written.
    InitBuildings();
    if (row.grid_count > 0 && IsAllMeet()) ChangeCellData(true);
    ChengeEnvironmentToBuild();
}

// Renews the five flags but not isAllMeet. The caller has to compare or store that one, or the
// change gets lost.
void BuildingRules::RefreshConditions()
{
    IsHaveEnoughWorker();
    IsHaveWayContact();
    IsNeedWatchtower();
    IsNeedTower();
    IsNeedPharmacy();
}

void BuildingRules::UpdateOwnBuild()
{
    RefreshConditions();
    if (building.isAllMeet == IsAllMeet()) return;
    // Comes before the check of the map, so that a building on a hidden map stops working too. Its
    // isAllMeet keeps the old value there, and the difference is still to be found once the map is
    // shown.
    if (!IsAllMeet()) EndWork();
    if (!Site::IsShown(building)) return; // its neighbours hear of it when their land is shown: Census::CatchUp
    building.isAllMeet = IsAllMeet();
    SetBuildingData();
}

void BuildingRules::BeginInformOtherBuild()
{
    // The tasks are sent even if the building itself hasn't changed.
    UpdateOwnBuild();
    SendCoverageTasks();
}

void BuildingRules::IsHaveEnoughWorker()
{
    const bool isWorker = building.workers == Row().need_worker;
    // The exchange stores the new value and compares the old one, so the record is marked just on
    // a change.
    if (std::exchange(building.isWorker, isWorker) != isWorker) AddSaves();
}

bool BuildingRules::TouchesRoad() const
{
    const std::shared_ptr<GridPoint> point = Point();
    return point && Site::TouchesRoad(point->world, Row());
}

void BuildingRules::IsHaveWayContact()
{
    // Roads are looked up through the point on the shown map. Elsewhere the flag has to keep its
    // last value, or each building there would seem cut off.
    if (!Site::IsShown(building)) return;
    const buildingProperty* row = buildingAsset::Instance().Find(building.build_id);
    const bool isHaveWay = row && Point() && (row->is_way != 1 || TouchesRoad());
    if (std::exchange(building.isHaveWay, isHaveWay) == isHaveWay) return;
    AddSaves();
    // Sent when the road is lost and when it is regained; the listener has to read the flag to
    // know which.
    PlayerManager::Send("BuildBeginHaveDebuffEvent", {building.id});
}

void BuildingRules::IsNeedWatchtower()
{
    const std::optional<bool> isProtected = IsProtected(building, watchtower);
    if (!isProtected) return;
    // Runs on each refresh that has an answer, changed or not. IsHaveThief then sets both flags,
    // so a building without cover counts as struck at once.
    Disasters::SetFire(building.id, Disaster::Thief, !*isProtected);
    IsHaveThief(!*isProtected);
}

void BuildingRules::IsNeedTower()
{
    const std::optional<bool> isProtected = IsProtected(building, tower);
    if (!isProtected) return;
    Disasters::SetFire(building.id, Disaster::Fire, !*isProtected);
    IsHaveFire(!*isProtected);
}

void BuildingRules::IsNeedPharmacy()
{
    const std::optional<bool> isProtected = IsProtected(building, pharmacy);
    // Plague acts on a change alone, unlike fire and thieves.
    if (!isProtected || *isProtected == building.isNeedPharmacy) return;
    building.isNeedPharmacy = *isProtected;
    Debuge::Log(ZCommonFunction::TranslationString(Row().name) + (*isProtected ? "瘟疫结束" : "出现瘟疫"));
    Disasters::SetFire(building.id, Disaster::Plague, !*isProtected);
    // Regained cover ends the plague, and the people are updated after the flags are set. Lost
    // cover leaves isHavePlague as it is: here it just sets the disaster and sends the event,
    // which IsHavePlague sends in the other branch.
    if (*isProtected)
    {
        IsHavePlague(false);
        RoleManager::Instance().UpdatePeople();
    }
    else
        PlayerManager::Send("BuildBeginHaveDebuffEvent", {building.id});
    AddSaves();
}

// Both references must be fields of this building, since this record is the one marked as changed.
// They are kept as opposites: struck means unprotected.
void BuildingRules::SetStruck(bool& isStruck, bool& isProtected, bool isHv)
{
    isStruck = isHv;
    isProtected = !isHv;
    AddSaves();
    PlayerManager::Send("BuildBeginHaveDebuffEvent", {building.id});
}

void BuildingRules::SetStruck(Disaster kind, bool isHv)
{
    // Whatever is neither fire nor thief is treated as plague, so a new kind of disaster needs a
    // branch of its own.
    kind == Disaster::Fire ? IsHaveFire(isHv) : kind == Disaster::Thief ? IsHaveThief(isHv) : IsHavePlague(isHv);
}

void BuildingRules::BuildCollapse(Disaster detype)
{
    // Leaves the flags alone and passes on the kind with the event; what follows is up to the
    // listener.
    PlayerManager::Send("BuildBeginCollapseEvent", {building.id, detype});
    AddSaves();
}

/*
 * Records which building ids serve which cells, per kind of service, and answers from that whether
 * a need is met. A change enters through SetData or SetBazaarData, is spread over a square of
 * cells, has its building row turned into a kind by ServiceOf, and ends in the virtual SetValue of
 * one of two stores: a file per kind, or one record per cell. A question goes the other way:
 * IsMeet walks the building's footprint and asks Get for a count. Reckon works the files per kind
 * out anew from the owned buildings and replaces those that differ.
 */
#include "city/buildings/Coverage.h"

#include "city/buildings/Environment.h"
#include "city/buildings/Site.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "records/saves/Coverage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
using Info = DataRegionInfo::Info;

struct Kind
{
    // With fewer than four rows given, the remaining places are 0, which is why ServiceOf refuses
    // the id 0.
    int32_t rows[4]; // of the buildings that give it
    // A function instead of a reference, so that the table can be constexpr while the file is
    // fetched from RoleManager at each call.
    ServiceCells& (*file)();
};
#define KIND_OF(KIND, LOG, ...)                                                                                        \
    {{__VA_ARGS__}, []() -> ServiceCells& { return *RoleManager::Instance().mData##KIND##Service; }},
constexpr Kind kinds[] = {SERVICES(KIND_OF)}; // in the order of ServiceKind
#undef KIND_OF

// Needs no search, because the enum and the table are both made from SERVICES and so share their
// order.
const Kind& KindOf(ServiceKind kind) { return kinds[static_cast<size_t>(kind)]; }

std::optional<ServiceKind> ServiceOf(int32_t buildId)
{
    // The first kind that lists the row wins, so a row should stand under one kind only.
    for (size_t i = 0; i < std::size(kinds); ++i)
        if (buildId != 0 && std::ranges::count(kinds[i].rows, buildId)) return static_cast<ServiceKind>(i);
    return std::nullopt;
}

/// Says whether the list has changed.
bool Change(std::vector<int64_t>& servers, int64_t id, bool add)
{
    // Withdrawing an id that isn't there returns false, so callers can skip the save.
    if (!add) return std::erase(servers, id) > 0;
    // An id stands in a list once at most, so that the length of the list is a number of
    // buildings.
    if (std::ranges::count(servers, id)) return false;
    servers.push_back(id);
    return true;
}

/// The object of one of his buildings; none when it stands on another map than the one that is shown.
std::shared_ptr<GridPoint> PointOf(int64_t id)
{
    const auto building = Site::RecordOf(id);
    return building ? Site::PointOf(*building) : nullptr;
}

/// The cells that such a building would serve from the place of an object; none when either is unknown.
std::vector<Vector2> SquareOf(const GridPoint* point, int32_t buildId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return point && row ? Site::CellsAround(point->world, row->grid_count, row->grid_count) : std::vector<Vector2>{};
}

/// The cells of all his cities have the same vectors.
int32_t CountHere(const std::vector<int64_t>& servers)
{
    // Ids without a record here are left out: a list of three ids, one of them without a record,
    // counts as 2.
    return static_cast<int32_t>(
        std::ranges::count_if(servers, [](int64_t id) { return Site::RecordOf(id) != nullptr; }));
}

using Cells = decltype(ServiceCells::serviceDict);

/// In whatever order. What is known may also have cells that nobody serves any more.
bool IsSame(const Cells& known, const Cells& served)
{
    size_t cells = 0;
    for (const auto& [cell, servers] : known)
    {
        // Withdrawing the last server leaves an empty list behind, which means the same as no
        // cell.
        if (servers.empty()) continue;
        const auto same = served.find(cell);
        if (same == served.end() || !std::ranges::is_permutation(servers, same->second)) return false;
        ++cells;
    }
    // Each cell counted has its equal in `served`, so equal numbers mean that `served` has no
    // further cell. With A, B and an empty C known and A, B served, 2 == 2 holds; with a D served
    // as well, 2 == 3 fails.
    return cells == served.size();
}

class DataRegionInfos final : public Coverage
{
    void SetData(int64_t id, int32_t buildId, bool add) override
    {
        // The base would find no cells without an object either; leaving here spares the log line
        // too.
        if (!PointOf(id)) return;
        Debuge::LogError("写入地块数据" +
                         ZCommonFunction::TranslationString(buildingAsset::Instance().GetProperty(buildId).name));
        Coverage::SetData(id, buildId, add);
    }
    void SetValue(ServiceKind kind, int64_t id, Vector2 cell, bool add) override
    {
        ServiceCells& file = KindOf(kind).file();
        // The test for the cell comes first because [] would create an empty list just to withdraw
        // from it. The file is saved only if the list has changed.
        if ((add || file.serviceDict.contains(cell)) && Change(file.serviceDict[cell], id, add))
            BataManager::AddSaves(file);
    }
    bool IsMeet(int64_t id, int32_t buildId, int32_t needId) override
    {
        // While the land isn't shown, a real need counts as unmet; a need below 1 still goes to
        // the base, which says true.
        return (needId < 1 || Site::IsShown()) && Coverage::IsMeet(id, buildId, needId);
    }
    int32_t Get(ServiceKind kind, Vector2 cell) override
    {
        const auto& cells = KindOf(kind).file().serviceDict;
        // Uses find, not [], so that asking adds no cell to the file.
        const auto found = cells.find(cell);
        return found == cells.end() ? 0 : CountHere(found->second);
    }
};

class OneFile final : public Coverage
{
    /// None for a service that came later: the file's cells have no room for it.
    static std::vector<int64_t>* Servers(ServiceKind kind, Vector2 cell)
    {
        // clang-format off
        constexpr std::vector<int64_t> Info::* lists[] = {
            &Info::well, &Info::watchtower, &Info::catchFastRoom, &Info::pharmacy, &Info::restaurant, &Info::fane,
            &Info::flax, &Info::acupuncture, &Info::porcelain, &Info::music, &Info::lacquerware, &Info::daoistShrine,
            &Info::taxBureau, &Info::buddhistTemple, &Info::acrobaticsSchool, &Info::pagoda, &Info::silk, &Info::tea,
            &Info::brass, &Info::confucian, &Info::traditional, &Info::theatricalstage};
        // clang-format on
        static_assert(static_cast<size_t>(ServiceKind::Theatricalstage) == std::size(lists) - 1,
                      "A new service stands behind the others.");
        // The kind's value is the position in the list. The assertion pins Theatricalstage to the
        // last of the 22 places, index 21, but a swap among the others would still compile.
        const auto index = static_cast<size_t>(kind);
        if (index >= std::size(lists)) return nullptr;
        Info& info = RoleManager::Instance().mDataRegionInfos->InfoDict[cell];
        info.gamePos = cell;
        return &(info.*lists[index]);
    }
    void SetValue(ServiceKind kind, int64_t id, Vector2 cell, bool add) override
    {
        if (std::vector<int64_t>* servers = Servers(kind, cell)) Change(*servers, id, add);
        RoleManager::Instance().mDataRegionInfos.AddSaves();
    }
    int32_t Get(ServiceKind kind, Vector2 cell) override
    {
        const std::vector<int64_t>* servers = Servers(kind, cell);
        return servers ? CountHere(*servers) : 0;
    }
};
} // namespace

Coverage& Coverage::OfCity()
{
    static DataRegionInfos coverage;
    return coverage;
}

bool Coverage::Reckon()
{
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // One map for each entry of `kinds`, with the same index.
    std::vector<Cells> served(std::size(kinds));
    for (const auto& [id, building] : owned.mAllBuilding())
    {
        const std::optional<ServiceKind> kind = ServiceOf(building->build_id);
        const auto* store = dynamic_cast<const DataHaveBuildingInfo::Store*>(building.get());
        // A store serves from its bazaar: place, square and conditions are the bazaar's, but the
        // id that is noted is the store's. A store whose bazaar isn't found serves nobody.
        const auto giver = store ? owned.GetBuilding(store->bazaarId) : building;
        if (kind && giver && Site::IsShown(*giver) && OwnedBuildings::IsAllMeet(*giver))
            for (const Vector2 cell : SquareOf(Site::PointOf(*giver).get(), giver->build_id))
                served[static_cast<size_t>(*kind)][cell].push_back(id);
    }
    bool wasWrong = false;
    for (size_t i = 0; i < served.size(); ++i)
    {
        ServiceCells& file = kinds[i].file();
        // The loop above gathered only givers on the shown land, so servers elsewhere are carried
        // over from the file, or replacing it would lose them. If a cell lists A here, B elsewhere
        // and C without a building, B is kept, A stays only if it was gathered above, and C drops
        // out.
        for (const auto& [cell, servers] : file.serviceDict)
            for (const int64_t id : servers)
                if (const auto other = owned.GetBuilding(id); other && !Site::IsShown(*other))
                    served[i][cell].push_back(id);
        // An equal file is left untouched, with its empty lists, and isn't saved.
        if (IsSame(file.serviceDict, served[i])) continue;
        file.serviceDict = std::move(served[i]);
        BataManager::AddSaves(file);
        wasWrong = true;
    }
    return wasWrong;
}

void Coverage::ForgetStore(int64_t id, int32_t buildId)
{
    const std::optional<ServiceKind> kind = ServiceOf(buildId);
    if (!kind) return;
    ServiceCells& file = KindOf(*kind).file();
    // Goes through the kind's whole file, since the square can't be worked out without the
    // bazaar's place.
    for (auto& [cell, servers] : file.serviceDict)
        if (Change(servers, id, false)) BataManager::AddSaves(file);
}

Coverage& Coverage::InOneFile()
{
    static OneFile coverage;
    return coverage;
}

void Coverage::SetData(int64_t id, int32_t buildId, bool add)
{
    // The overload that takes a row is called here; it finds the kind and passes on to the store's
    // own SetValue.
    for (const Vector2 cell : SquareOf(PointOf(id).get(), buildId)) SetValue(buildId, id, cell, add);
}

void Coverage::SetBazaarData(int64_t bazaarId, int64_t id, int32_t buildId, bool add)
{
    // The size of the square comes from the bazaar's row, the kind of service from the store's
    // `buildId`.
    if (const std::shared_ptr<GridPoint> bazaar = PointOf(bazaarId))
        for (const Vector2 cell : SquareOf(bazaar.get(), bazaar->buidlId)) SetValue(buildId, id, cell, add);
}

void Coverage::SetValue(int32_t buildId, int64_t id, Vector2 cell, bool add)
{
    if (const std::optional<ServiceKind> kind = ServiceOf(buildId)) SetValue(*kind, id, cell, add);
}

bool Coverage::IsMeet(int64_t id, int32_t buildId, int32_t needId)
{
    // The border between the two meanings of `needId`: 49 still asks for beauty of at least 49 on
    // some cell, 50 is looked up as a building row.
    constexpr int32_t highestBeauty = 49;
    if (needId < 1) return true;
    const std::shared_ptr<GridPoint> point = PointOf(id);
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // One cell of the footprint is enough. A real need of a building without object or row is
    // unmet.
    return point && row &&
           std::ranges::any_of(Site::CellsAround(point->world, row->size_x, row->size_y),
                               [&](Vector2 cell)
                               {
                                   return needId > highestBeauty ? IsMeet(needId, cell)
                                                                 : Environment::GetEnvironmentValue(cell) >= needId;
                               });
}

bool Coverage::IsServed(int64_t id, int32_t buildId, ServiceKind service)
{
    // Any row of the kind would do, as ServiceOf leads back to the kind; the first is there for
    // every kind. It must be above 49, or IsMeet would take it for a level of beauty.
    return IsMeet(id, buildId, KindOf(service).rows[0]);
}

bool Coverage::IsMeet(int32_t needId, Vector2 cell)
{
    const std::optional<ServiceKind> kind = ServiceOf(needId);
    return !kind || Get(*kind, cell) > 0;
}

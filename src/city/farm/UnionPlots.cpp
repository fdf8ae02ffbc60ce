/*
 * Keeps the plots of the farm, shows labels for those near the camera and asks the server what
 * stands on them. LoadUnionCell makes the records, and OnUpdate does nothing before that. When the
 * camera moves, UpdateLangData fetches or returns labels and queues plots; SendTempUnion sends at
 * most one request a second, the nearest first. TakeAsked gathers the pieces of an answer until it
 * is whole. A plot is one shared record, so what Take writes is seen by the lists and the label
 * alike.
 */
#include "city/farm/UnionPlots.h"

#include "assets/PoolManager.h"
#include "city/farm/FarmLabels.h"
#include "city/scene/TileObjMgr.h"
#include "common/map/IsometricUtil.h"
#include "common/map/MapCommonMethod.h"
#include "common/Requests.h"
#include "engine/time/Time.h"
#include "protocol/C2F_GetUnionBuildList.h"
#include "protocol/LangDatas.h"

COMPONENT(UnionPlots)

namespace
{
constexpr float kNear = 30; // world units from the camera

Vector2 MiddleOf(Vector2Int plot)
{
    return MapCommonMethod::GameVectorToWrold({static_cast<float>(plot.x), static_cast<float>(plot.y)});
}
} // namespace

void UnionPlots::LoadUnionCell()
{
    SendUnionMapData(UnionLand::UnionLangCellList[0]);
    // The middles form two grids set off by 30: both coordinates are multiples of 60, or both lie
    // 30 beyond one.
    for (const int32_t first : {60, 30})
        for (int32_t x = first; x < 2 * UnionLand::rows; x += 60)
            for (int32_t y = first; y < 2 * UnionLand::columns; y += 60)
            {
                // The loops run past the rim. With 500 rows, x = 930 fits, as 930 + 30 is below
                // 1000, but 990 + 30 is not.
                if (!UnionLand::IsPlot({x, y})) continue;
                const Plot& plot = GetLangData({x, y});
                // The union's own plots get a record but stay out of the list, and so have no
                // label to buy them by.
                if (!UnionLand::IsInUnionLang(plot->cell)) LangDataList.push_back(plot);
            }
    Outline(SceneObject::Create("UnionLand", &TileObjMgr::Instance().LandObjsParent()), 2 * UnionLand::side)
        .SetWorldPosition(MiddleOf({480, 989}));
}

Vector2Int UnionPlots::GetLangCell(Vector2 world)
{
    const Vector2 game = MapCommonMethod::WroldToGameVector(world);
    // Cell (500, 980), for example, has half sum 740 and half difference 240, which round to 750
    // and 240 and give the plot (510, 990).
    const Vector2Int plot = UnionLand::PlotOf({static_cast<int32_t>(game.x), static_cast<int32_t>(game.y)});
    return UnionLand::IsPlot(plot) ? plot : Vector2Int{};
}

const UnionPlots::Plot& UnionPlots::GetLangData(Vector2Int cell)
{
    // A new key starts with an empty pointer, which is filled below. Entries are never erased, so
    // the reference given back stays good.
    Plot& plot = LangDataDict[{cell.x, cell.y}];
    if (plot) return plot;
    plot = std::make_shared<LangData>();
    plot->cell = cell;
    plot->world = MiddleOf(cell) - Vector2{0, 0.2f};
    return plot;
}

UnionPlots::Plot UnionPlots::GetLangDataNull(Vector2Int cell) const
{
    const auto found = LangDataDict.find({cell.x, cell.y});
    return found == LangDataDict.end() ? nullptr : found->second;
}

void UnionPlots::Take(const ZModel::LangDatas& told)
{
    const Plot& plot = GetLangData({told.x, told.y});
    plot->uid = told.uid;
    plot->name = told.name;
    plot->id = told.id;
    SetLingUITile(plot);
}

void UnionPlots::SetLingUITile(const Plot& plot)
{
    // Without a label there is nothing to refresh; it reads the record when the camera comes near.
    if (plot->go) plot->go->Get<LingUITile>()->LoadUi(plot);
}

void UnionPlots::OnUpdate()
{
    if (LangDataList.empty() || IsometricUtil::OrthographicSize() == 0) return;
    const Vector2 camera = IsometricUtil::View().Centre();
    // lastPos is empty at first, so the first look counts as a move even if the camera stands
    // still.
    if (std::exchange(lastPos, camera) != camera) UpdateLangData(camera);
    // Runs without a move too, or the queue would stop as soon as the camera rests.
    SendTempUnion(camera);
}

void UnionPlots::UpdateLangData(Vector2 camera)
{
    for (const Plot& plot : LangDataList)
    {
        const bool isNear = (plot->world - camera).Length() < kNear;
        // The handle is emptied as the label goes back, so the plot doesn't hold on to an object
        // that the pool may lend to another.
        if (!isNear && plot->go) PoolManager::Instance().ReleasePool(std::exchange(plot->go, {}).Get());
        if (!isNear || plot->go) continue;
        plot->go = PoolManager::Instance().GetPool("Model/Prefab/LandObjs", &TileObjMgr::Instance().LandObjsParent());
        plot->go->SetWorldPosition(plot->world);
        SetLingUITile(plot);
        SendUnionMapData(plot->cell);
    }
    // The union's own land has no label, and its request is dropped like any other when he looks elsewhere at once.
    const Vector2Int common = UnionLand::UnionLangCellList[0];
    if ((MiddleOf(common) - camera).Length() < kNear) SendUnionMapData(common);
}

void UnionPlots::SendUnionMapData(Vector2Int cell)
{
    // An x of 0 means no plot. A plot that was never asked for gets the time 0 here and passes.
    if (cell.x == 0 || tempsendlanddict[{cell.x, cell.y}] > Time::RealSeconds()) return;
    if (!std::ranges::count(SendUnionDataList, cell)) SendUnionDataList.push_back(cell);
}

void UnionPlots::SendTempUnion(Vector2 camera)
{
    const double now = Time::RealSeconds();
    if (SendUnionDataList.empty() || now <= waittimeunion) return;
    // Set before sending, so a cut line is also tried only once a second.
    waittimeunion = now + 1;

    const auto distance = [camera](Vector2Int plot) { return (MiddleOf(plot) - camera).Length(); };
    const Vector2Int nearest = std::ranges::min(SendUnionDataList, {}, distance);
    // If even the nearest is too far, all are. They were given no waiting time, so they can be
    // queued again when he returns.
    if (distance(nearest) > kNear) return SendUnionDataList.clear();
    const int32_t request = ZCommonFunction::Send(C2F_GetUnionBuildList{.x = nearest.x, .y = nearest.y});
    if (request == 0) return; // the line is cut
    std::erase(SendUnionDataList, nearest);
    // Only a request that went out starts the waiting time; a failed one stays in the queue.
    tempsendlanddict[{nearest.x, nearest.y}] = now + unionneedtime;
    asked[request].plot = nearest;
}

std::optional<UnionPlots::Survey> UnionPlots::TakeAsked(const F2C_GetUnionBuildList& piece)
{
    const auto request = asked.find(piece.rpcId);
    if (request == asked.end()) return std::nullopt;
    std::vector<int64_t>& standing = request->second.standing;
    for (const auto& point : piece.points) standing.push_back(point.id);
    // With a count of 250, pieces of 100 and 100 give nothing yet, and a last one of 50 completes
    // the list. A partial list would make standing buildings look torn down.
    if (std::ssize(standing) < piece.count) return std::nullopt;
    return asked.extract(request).mapped();
}

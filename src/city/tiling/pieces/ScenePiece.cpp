/*
 * Holds what joining pieces share: retiling on request, events meant for one object, and the
 * change of picture. For pieces laid in runs it also turns a tap into building. ClickUp either
 * takes up the run from an existing piece or walks the cells up to the tap, checking, charging and
 * laying one after another, and then moves the line on.
 */
#include "city/tiling/pieces/ScenePiece.h"

#include "city/buildings/Price.h"
#include "city/scene/TileObjMgr.h"
#include "city/scene/WayLines.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/TileFamily.h"
#include "city/tiling/TileManager.h"
#include "common/DialogManager.h"
#include "common/Sprites.h"
#include "save/HotManage.h"

void ScenePiece::IsMeetChangeTile(const TileIndexTable& table)
{
    // The tiler itself sends its message to those without a family.
    if (const buildingProperty* row = Cells::RowOf(buildId); row && TileFamily::Of(*row))
        AutoTiler::Retile(Cells::LayerOf(*row), {Cells::GameOf(world())}, table);
}

void ScenePiece::OnOwnEvent(const std::string& name, std::function<void()> call)
{
    // The handler owns its copy of the callback, which therefore outlives this call. Events
    // without arguments, or with another object's id, are dropped.
    mMsgMesh.RegEvent(name,
                      [this, call = std::move(call)](const Args& args)
                      {
                          if (args.Count() > 0 && args.Get<int64_t>(0) == id) call();
                      });
}

void ScenePiece::SwitchSprite(const std::string& path)
{
    if (SpriteRenderer* sprite = spriteRenderer()) ZCommonFunction::SwitchSprite(*sprite, path);
}

void SceneRunPiece::UpdateTilePos(Vector2 at) { WayLines::Instance().UpdateWayTileLine(at); }

void SceneRunPiece::ClickUp(Vector2 at)
{
    const buildingProperty* row = Cells::RowOf(TileObjMgr::Instance().CurrentSelectedID);
    if (!row) return;
    // A tap on a taken cell builds nothing: it moves the line there, and shows a tip if the
    // selected row can't go on from that piece.
    if (!Cells::Grid().IsNullSoil(at) && Cells::Grid().IsTaken(row->ID32(), at))
    {
        // From a piece of its kind it goes on.
        UpdateTilePos(at);
        if (!WayLines::Instance().GoesOnFrom(*row, at)) DialogManager::ShowTips("1220");
        return;
    }
    if (!HotManage::IsOpen()) return void(DialogManager::ShowTips(HotManage::closed));
    for (const Vector2 cell : WayLines::Instance().RunTo(at))
    {
        // A run begins on the cell where the last one ended, and may lead out of the map.
        if (!MapCommonMethod::IsInMap(cell) || Cells::Grid().IsTaken(row->ID32(), cell)) continue;
        // Asked anew for each cell, because every piece laid uses up some of the means. If they
        // suffice for three of five cells, three are laid and stay, and the fourth brings the
        // message and ends the run.
        if (const Price::Verdict verdict = Price::IsMeetBuild(*row); !verdict.ok)
        {
            DialogManager::ShowTips(verdict.message);
            break;
        }
        Price::SetCost(*row);
        Lay(*row, cell);
    }
    // Also reached when the run broke off early, so the line is updated at the tapped cell in
    // either case.
    UpdateTilePos(at);
}

void SceneRunPiece::Lay(const buildingProperty& row, Vector2 at)
{
    // The piece must be in the grid before the retiling, which would otherwise join the neighbours
    // as if the cell were empty.
    Cells::Grid().CreateBuild(row.ID32(), at);
    AutoTiler::RetileAround(Cells::LayerOf(row), at, TileManager::Instance().WallTileIndexs);
}

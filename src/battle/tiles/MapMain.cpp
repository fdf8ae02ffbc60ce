/*
 * Finds the cells in and around the view whose pictures aren't shown yet, and queues them in its
 * TilePictures. OnUpdate starts a scan when the object enters another cell or when pictures were
 * missing a second ago; UpdateMap turns the view into a range of cells, and LoadMap takes each
 * through ground, middle, front and door. Flags in the cells themselves remember what has been
 * queued, so scans can overlap without showing a thing twice. Nothing is scanned through UpdateMap
 * before IsMapLoadFinish is set.
 */
#include "battle/tiles/MapMain.h"

#include "assets/remote/SpriteMsg.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/tiles/MapMarkers.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "engine/drawing/Camera.h"
#include "engine/Random.h"
#include "engine/time/Time.h"

COMPONENT(MapMain)

namespace
{
// Both ends belong to the range.
bool Between(int32_t set, int32_t first, int32_t last) { return set >= first && set <= last; }
Unit* Character() { return ZTInput::FindInstance() ? ZTInput::Instance().mainUint() : nullptr; }
// Cuts towards zero, so 3.9 becomes 3 and -0.5 becomes 0.
Vector2Int Whole(Vector2 cell) { return {static_cast<int32_t>(cell.x), static_cast<int32_t>(cell.y)}; }
} // namespace

void MapMain::OnStart()
{
    SpriteMsg::Instance().map.updateMap = WhileAlive(this, [this] { UpdateMap(); });
    StartRoutine(FinishLoading());
}

Routine MapMain::FinishLoading()
{
    co_await Seconds(8);
    DataManager::IsMapLoadFinish = true;
    // Forgets the last scan's cell, so that OnUpdate sees a move and scans even if the object has
    // stood still.
    LastMovePos = {};
}

void MapMain::OnUpdate()
{
    if (!DataManager::IsMapLoadFinish) return;
    timengClearTime += Time::DeltaSeconds();
    if (timengClearTime > 1)
    {
        timengClearTime = 0;
        pictures.TimingClearMapTile(Place());
    }
    pictures.UpdateQueueTile();
    // LoadMap notes the time at its start, so missing pictures are asked for about once a second
    // and not in each frame.
    const bool asksAgain = neetLoadNumble >= 1 && Time::RealSeconds() - neetLoadNumbleTime > 1;
    if (asksAgain || MapManage::ToTilePosition(Place()) != LastMovePos) UpdateMap();
}

void MapMain::UpdateMap()
{
    // These returns leave LastMovePos alone, so after a move OnUpdate tries again in the next
    // frame.
    if (!DataManager::IsMapLoadFinish || DataManager::Instance().IsBeiYongMapImageLoad || !Camera::Main()) return;
    // While the view is this far from the character, a scan would ask for pictures of a place
    // where he isn't.
    if (Character() && (Character()->Pos() - Place()).Length() > 20) return;
    LastMovePos = MapManage::ToTilePosition(Place());
    // Far below the view, for what stands there reaches up into it.
    const Rectangle view = Camera::Main()->View();
    const Vector2Int lowerLeft = Whole(MapManage::ToTilePosition(view.Min() - Vector2{3, 7}));
    const Vector2Int upperRight = Whole(MapManage::ToTilePosition(view.Max() + Vector2{2, 2}));
    // Rows count downwards while the world's y goes up, so the upper corner gives the first row
    // and the lower one the end.
    LoadMap(lowerLeft.x, upperRight.x, upperRight.y, lowerLeft.y);
}

void MapMain::ChangeMap()
{
    SpriteMsg::Instance().map.isFirstLoad = true;
    UpdateMap();
}

void MapMain::ReadyLoadAreaImage(Vector2 cell)
{
    DataManager::Instance().BeginSilent();
    // For cell (100, 50) these are columns 85 to 114 and rows 35 to 64, as the end is left out.
    const Vector2Int first = Whole(cell - Vector2{15, 15}), end = Whole(cell + Vector2{15, 15});
    LoadMap(first.x, end.x, first.y, end.y);
}

void MapMain::LoadMap(int32_t min_w, int32_t w, int32_t min_h, int32_t h)
{
    // Held here, so that the map lives until the scan is over even if DataManager takes another.
    const std::shared_ptr<MapReader> map = DataManager::Instance().mMap;
    if (!map) return;
    neetLoadNumbleTime = Time::RealSeconds();
    neetLoadNumble = 0;
    for (int32_t x = min_w; x < w; ++x)
        for (int32_t y = min_h; y < h; ++y)
        {
            CellInfo* cell = map->Find(x, y);
            // The first layer that says false ends this cell for now, along with its markers and
            // door.
            if (!cell || !ScanBack(*cell) || !ScanMiddle(*cell) || !ScanFront(*cell)) continue;
            if (cell->isSafeArea && !cell->saLoad && cell->safeAreaEffectType == 0) return;
            // The flag is set as it is tested, so overlapping scans queue the marker once.
            if (cell->isSafeArea && !std::exchange(cell->saLoad, true)) pictures.Queue(TilePictures::SafeArea, *cell);
            if (cell->isDoor && !std::exchange(cell->drLoad, true)) pictures.Queue(TilePictures::DoorMarker, *cell);
            if (cell->DoorIndex != 0) ScanDoor(*cell);
        }
}

SpriteDataPtr MapMain::Ask(MapObjectEnum layer, CellInfo& cell)
{
    SpriteDataPtr picture = SpriteMsg::Instance().map.LoadSceneImage(layer, cell);
    // The count makes OnUpdate scan again later.
    if (!picture) ++neetLoadNumble;
    return picture;
}

bool MapMain::ScanBack(CellInfo& cell)
{
    if (!cell.Is_Back_Image || cell.bjLoad) return true;
    const bool isNeverDrawn = cell.BackIndex == 9 || Between(cell.BackIndex, 11, 22);
    const SpriteDataPtr picture = isNeverDrawn ? nullptr : Ask(MapObjectEnum::Tiles, cell);
    if (picture) pictures.Queue(TilePictures::Ground, cell, picture);
    // A ground that is never drawn counts as loaded, so the next scan gets past it to the upper
    // layers. A missing picture leaves the flag unset but doesn't hold those layers up.
    cell.bjLoad = isNeverDrawn || picture;
    return !isNeverDrawn;
}

bool MapMain::ScanMiddle(CellInfo& cell)
{
    if (!cell.Is_Middle_Image || cell.miLoad) return true;
    const int32_t set = cell.MiddleIndex;
    // Set 45 ends here, set 40 goes on. As miLoad stays unset, later scans stop at this point of
    // the cell too.
    if (Between(set, 37, 51) && set != 40)
    {
        cell.bcLoad = true; // these sets hide all but the ground
        return false;
    }
    const bool isNeverDrawn = (set == 1 && cell.Middle_Index >= 1276) || (Between(set, 10, 36) && set != 20);
    const SpriteDataPtr picture = isNeverDrawn ? nullptr : Ask(MapObjectEnum::SmTiles, cell);
    if (picture) pictures.Queue(TilePictures::SmallTile, cell, picture);
    cell.miLoad = isNeverDrawn || picture;
    return !isNeverDrawn;
}

bool MapMain::ScanFront(CellInfo& cell)
{
    if (!cell.Is_Front_Image || cell.bcLoad) return true;
    if (cell.FrontIndex == 11 || cell.FrontIndex == 12 || cell.FrontIndex == 19)
    {
        cell.bcLoad = true; // never drawn
        return false;
    }
    const SpriteDataPtr picture = Ask(MapObjectEnum::Objects, cell);
    if (!picture) return true;
    if (cell.FrontAnimationFrame != 0)
    {
        MapImages& images = SpriteMsg::Instance().map;
        const std::string key = TilePictures::AnimationKey(cell);
        const auto frames = images.MapAnimitionSpriteDict.find(key);
        if (frames == images.MapAnimitionSpriteDict.end()) return true;
        // With 3 of 8 frames there, the cell waits and is counted as missing, so that an animation
        // is queued only when it is complete.
        if (std::ssize(frames->second) != images.MapAnimitionSpriteNumbleDict[key])
        {
            ++neetLoadNumble;
            return false;
        }
    }
    // Set only now, so that each earlier return but the one for undrawn sets leaves the front to a
    // later scan.
    cell.bcLoad = true;
    pictures.Queue(cell.FrontAnimationFrame != 0 ? TilePictures::Animated : TilePictures::Still, cell, picture);
    return true;
}

void MapMain::ScanDoor(CellInfo& cell)
{
    // Brings both ways of numbering together: 5 becomes 133, and 133 stays 133, so they name the
    // same door.
    const int32_t door = cell.DoorIndex < 129 ? cell.DoorIndex + 128 : cell.DoorIndex;
    if (MapDoorCheck::MainPlayerAndDoorDistance > 1.2f)
    {
        // Only a cell that was open has something to close, and it frees currDoorIndex for the
        // next door.
        if (!std::exchange(cell.isOpenDoor, false)) return;
        currDoorIndex = -1;
        cell.isRecycleDoor = true;
    }
    else if (currDoorIndex < 0)
    {
        if (MapManage::Distance(Users::Instance().mUser()->pos.Flat(), MapManage::CellToWorld(cell.x, cell.y)) > 3)
            return;
        // Has to be set before the new scan, which would otherwise come back to this branch and
        // start another.
        currDoorIndex = door;
        UpdateMap(); // for the door's cells that this scan has passed
    }
    else if (door == currDoorIndex && !cell.isOpenDoor)
    {
        const SpriteDataPtr picture = Ask(MapObjectEnum::DoorObj, cell);
        if (!picture) return;
        // Only once the picture is there, or the cell would pass for open and never be asked for
        // again.
        cell.isOpenDoor = true;
        cell.isRecycleDoor = false;
        pictures.Queue(TilePictures::OpenDoor, cell, picture);
    }
}

bool MapMain::IsMapImageInView(Vector2 pos) const { return DataManager::silent || (pos - Place()).Length() <= 10; }

bool MapMain::RandomMoveMapPosition()
{
    const Pathfinder& finder = Pathfinder::Instance();
    // The limit ends the search on a map with hardly a free cell, and the character is looked up
    // anew at each try.
    for (int32_t tries = 0; tries < 10'000 && Character(); ++tries)
    {
        const int32_t x = Random::Range(0, finder.Width()), y = Random::Range(0, finder.Height());
        if (finder.IsObstacle(x, y)) continue;
        Character()->SetPos(MapManage::CellToWorld(x, y));
        return true;
    }
    return false;
}

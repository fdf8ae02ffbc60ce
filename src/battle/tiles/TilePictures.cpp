/*
 * Turns queued cells into scene objects and takes them back later. Queue stores requests by kind,
 * UpdateQueueTile works them off through Make and notes the results in `shown`, and
 * TimingClearMapTile picks entries from there for Remove. Remove clears the cell's load flag and
 * hands the object to GiveBack, which keeps plain tiles for PlaceTile to use again. Entries hold
 * coordinates and not cells, so each look-up goes to the map that DataManager has at that moment.
 */
#include "battle/tiles/TilePictures.h"

#include "assets/PoolManager.h"
#include "assets/remote/SpriteMsg.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/LentEffect.h"
#include "battle/maps/MapManage.h"
#include "battle/tiles/MapMarkers.h"
#include "common/Sprites.h"
#include "config/DataManager.h"
#include "engine/Platform.h"
#include "engine/Random.h"
#include "engine/time/Time.h"

namespace
{
// Counted for one kind: a frame can make 50 open doors and 50 of one other kind.
constexpr size_t maxLoadCount = 50; // in a frame
constexpr size_t mostRemoved = 40;  // in a clean-up

// Squared distances beyond which things go.
float GetCamClearSize() { return Platform::Get().isMobile ? 180 : 300; }
// Being squared, 64 stands for 8 world units and 100 for 10; the 180 and 300 above come to about
// 13.4 and 17.3.
float GetCamClearEffectSize() { return Platform::Get().isMobile ? 64 : 100; }

// Null when no map is installed or the place is not on it, so callers have to check.
CellInfo* CellOf(const auto& entry)
{
    const auto& map = DataManager::Instance().mMap;
    return map ? map->Find(entry.x, entry.y) : nullptr;
}

/// From a picture's middle down to its foot, by which it covers others.
float ToFoot(const SpriteData& picture) { return -0.5f * picture.sprite->Size().y / 100; }

SceneObject* PlayObject(const CellInfo& cell, const SpriteData& still)
{
    const Frames& frames = SpriteMsg::Instance().map.MapAnimitionSpriteDict[TilePictures::AnimationKey(cell)];
    if (frames.empty()) return nullptr;
    SceneObject* object =
        EffectManage::PlayHandEffect(frames, 0.2f, nullptr, -1, TypePlayModel::SCENE, frames[0]->blend);
    if (!object) return nullptr;
    FrameAnimatorModes& animator = *object->Get<FrameAnimatorModes>();
    animator.UseFrameSpeed(0.1f);
    animator.SettingPlayModel(PlayAnimModel::Map);
    // A picture with an offset is placed three rows lower in number: cell row 20 becomes 17.
    const int32_t row = still.offset == Vector2{} ? cell.y : cell.y - 3;
    object->SetParent(&DataManager::Instance().SpriteParent());
    object->SetPosition(MapManage::GetSpritePosition(static_cast<float>(cell.x), static_cast<float>(row), 0, 0));
    ZCommonFunction::SetSpriteLayerSize(*object, ToFoot(still), 0);
    return object;
}

SceneObject* MarkDoor(const CellInfo& cell)
{
    SceneObject* marker = PoolManager::Instance().GetPool("Model/Object/MapDoorCheckObject");
    if (!marker) return nullptr;
    marker->SetWorldPosition(MapManage::CellToWorld(cell.x, cell.y));
    // A marker from the pool may have served another door, so its link is looked up anew each
    // time.
    marker->GetOrAdd<MapDoorCheck>().SetInfo(cell.x, cell.y);
    return marker;
}

// Lets the cell be queued again. Still and animated pictures share one flag; an open door has none
// here, so its removal changes nothing on the cell.
void MarkAsGone(TilePictures::Kind kind, CellInfo& cell)
{
    if (kind == TilePictures::Ground) cell.bjLoad = false;
    if (kind == TilePictures::SmallTile) cell.miLoad = false;
    if (kind == TilePictures::Still || kind == TilePictures::Animated) cell.bcLoad = false;
    if (kind == TilePictures::SafeArea) cell.saLoad = false;
    if (kind == TilePictures::DoorMarker) cell.drLoad = false;
}
} // namespace

void TilePictures::Queue(Kind kind, const CellInfo& cell, SpriteDataPtr picture)
{
    std::deque<MapData>& queue = queues[kind];
    // The newest request goes first, so what was asked for last does not wait behind a backlog;
    // open doors keep the order in which they were asked for.
    queue.insert(kind == OpenDoor ? queue.end() : queue.begin(), {cell.x, cell.y, std::move(picture)});
}

void TilePictures::UpdateQueueTile()
{
    for (const Kind kind : {Ground, SmallTile, Still, OpenDoor, Animated, SafeArea, DoorMarker})
    {
        std::deque<MapData>& queue = queues[kind];
        // Settled before the loop drains the queue. With 70 ground cells and 10 small tiles
        // waiting, the frames make 50 ground, then 20 ground, then the 10 small tiles. Open doors
        // do not use up the turn of the kinds after them.
        const bool endsTheFrame = !queue.empty() && kind != OpenDoor;
        for (size_t made = 0; made < maxLoadCount && !queue.empty(); ++made)
        {
            const MapData next = std::move(queue.front());
            queue.pop_front();
            const CellInfo* cell = CellOf(next);
            // An entry whose cell is not found, or for which nothing could be made, is dropped,
            // yet counts towards the 50.
            if (SceneObject* object = cell ? Make(kind, *cell, next.sprite) : nullptr)
                shown[kind].push_back({next.x, next.y, object, Time::RealSeconds() - Random::Range(0, 10)});
        }
        if (endsTheFrame) return;
    }
}

// The kinds from Ground to Animated read the picture, so they must be queued with one; only
// SafeArea and DoorMarker can do with the null default.
SceneObject* TilePictures::Make(Kind kind, const CellInfo& cell, const SpriteDataPtr& picture)
{
    // Tiles are a little too large, which hides their seams.
    switch (kind)
    {
    case Ground:
        return &PlaceTile(cell, cell.y + 1, picture->sprite, 1.0001f, 100);
    case SmallTile:
        return &PlaceTile(cell, cell.y, picture->sprite, 1.0001f, 99);
    case Still:
        // A picture of height 200 has its foot at -1, which gives -0.83 here and -0.85 for an open
        // door, so the two differ even with pictures of equal height.
        return &PlaceTile(cell, cell.y, picture->sprite, 1.00007f, ToFoot(*picture) + 0.17f);
    case OpenDoor:
        return &PlaceTile(cell, cell.y, picture->sprite, 1.00007f, ToFoot(*picture) + 0.15f);
    case Animated:
        return PlayObject(cell, *picture);
    case SafeArea:
        return ShowSafeAreaBorder(cell);
    default:
        return MarkDoor(cell);
    }
}

SceneObject& TilePictures::PlaceTile(const CellInfo& cell, int32_t row, const SpritePtr& sprite, float scale,
                                     float floorHeight)
{
    // An empty pool first gets a new tile, so that new and used ones are taken out in the same
    // way.
    if (poolMapTiles.empty())
        poolMapTiles.emplace_back(&SceneObject::Create("TileSprite", &DataManager::Instance().SpriteParent()));
    SceneObject& tile = *poolMapTiles.front();
    poolMapTiles.pop_front();
    const Vector2 size = sprite->Size();
    tile.GetOrAdd<SpriteRenderer>().sprite = sprite;
    tile.SetActive(true);
    tile.SetScale({scale, scale});
    tile.SetPosition(MapManage::GetSpritePosition(static_cast<float>(cell.x), static_cast<float>(row), size.x, size.y));
    ZCommonFunction::SetSpriteLayerSize(tile, floorHeight, 0);
    return tile;
}

void TilePictures::TimingClearMapTile(Vector2 centre)
{
    const auto isBeyond = [centre](const MapCurrData& entry, float squared)
    { return !entry.spriteObj || std::pow((entry.spriteObj->WorldPosition().Flat() - centre).Length(), 2) > squared; };
    // An entry whose object no longer exists counts as beyond, so that it leaves the list too.
    const auto isFar = [&](const MapCurrData& entry) { return isBeyond(entry, GetCamClearSize()); };
    // As the load time was set back by up to 10 seconds, a far tile may go some 10 to 20 seconds
    // after it was made.
    const auto isFarAndOld = [&](const MapCurrData& entry)
    { return isFar(entry) && Time::RealSeconds() - entry.loadTime > 20; };
    // Distance plays no part for open doors; they stay until their cell asks for it or is no
    // longer found.
    const auto isClosed = [](const MapCurrData& entry) { return !CellOf(entry) || CellOf(entry)->isRecycleDoor; };

    // Closed doors all go, however many, but use up the allowance: 12 leave 28 for the others, and
    // 55 leave 0. Without the inner minimum the unsigned subtraction would wrap round to a huge
    // number.
    size_t left = mostRemoved - std::min(mostRemoved, Remove(OpenDoor, SIZE_MAX, isClosed));
    for (const Kind kind : {Animated, DoorMarker}) left -= Remove(kind, left, isFar);
    for (const Kind kind : {Ground, SmallTile, Still}) left -= Remove(kind, left, isFarAndOld);
    // Outside the allowance, and by the shorter distance.
    Remove(SafeArea, SIZE_MAX, [&](const MapCurrData& entry) { return isBeyond(entry, GetCamClearEffectSize()); });
}

size_t TilePictures::Remove(Kind kind, size_t most, const std::function<bool(const MapCurrData&)>& isToGo)
{
    size_t removed = 0;
    return std::erase_if(shown[kind],
                         [&](const MapCurrData& entry)
                         {
                             // The count is checked first, so with `most` at 0 nothing goes and
                             // the list stays as it is.
                             if (removed == most || !isToGo(entry)) return false;
                             ++removed;
                             if (CellInfo* cell = CellOf(entry)) MarkAsGone(kind, *cell);
                             if (entry.spriteObj) GiveBack(kind, *entry.spriteObj);
                             return true;
                         });
}

void TilePictures::GiveBack(Kind kind, SceneObject& object)
{
    // PlaceTile enlarges tiles slightly, and a pooled object must not carry a scale into its next
    // use.
    object.SetScale({1, 1});
    if (kind == Animated || kind == SafeArea) return LentEffect(&object).Release();
    if (kind == DoorMarker) return PoolManager::Instance().ReleasePool(&object);
    // An idle tile lets go of its picture, so it does not hold on to it while it waits in the
    // pool.
    object.Get<SpriteRenderer>()->sprite = nullptr;
    object.SetActive(false);
    poolMapTiles.emplace_back(&object);
}

void TilePictures::Clear()
{
    queues = {};
    // Each list is emptied before its objects are given back, so no entry is left that points to a
    // returned object.
    for (int32_t kind = 0; kind < kindCount; ++kind)
        for (const MapCurrData& entry : std::exchange(shown[kind], {}))
            if (entry.spriteObj) GiveBack(static_cast<Kind>(kind), *entry.spriteObj);
}

/*
 * Finds the door that belongs to a cell and puts the border effects of safe areas on the ground.
 * MainPlayerAndDoorDistance is shared by all doors and starts far above the 1.2 within which
 * MapMain::ScanDoor opens one, so doors stay shut until a distance is written. ShowSafeAreaBorder
 * reads the row of the cell's effect type, either as a fence made of pieces or as one placed
 * effect, and both end in PlayOnGround.
 */
#include "battle/tiles/MapMarkers.h"

#include "battle/effects/CarryEffectData.h"
#include "battle/effects/EffectManage.h"
#include "battle/maps/MapManage.h"
#include "common/Sprites.h"
#include "config/DataManager.h"
#include "config/tables/ClientTables.h"
#include "config/tables/MapTables.h"
#include "records/TileMap.h"

COMPONENT(MapDoorCheck)
COMPONENT(MapAraeItem)
COMPONENT(ItemUnit)

float MapDoorCheck::MainPlayerAndDoorDistance = 10000;
Vector2 MapDoorCheck::lastPos;

void MapDoorCheck::SetInfo(int32_t x, int32_t y)
{
    // The door is sought on the map that DataManager names at this moment.
    const DB_MAPDBAsset& maps = DB_MAPDBAsset::Instance();
    door = maps.GetDoor(maps.GetProperty(DataManager::Instance().mapName).S64_MAP_CODE, x, y);
}

namespace
{
/// A piece of a fence that runs around the area.
struct BorderPiece
{
    size_t text;   // names its effect, in the kind's row
    Vector2 shift; // cells; y is up
};

/// By the sides on which the border goes on. Beyond the map it doesn't.
std::optional<BorderPiece> GetSafeAreaData(const CellInfo& cell)
{
    const auto goesOn = [&](int32_t east, int32_t south)
    {
        const CellInfo* next = DataManager::Instance().mMap->Find(cell.x + east, cell.y + south);
        // A neighbouring area with another effect type doesn't continue this fence.
        return next && next->isSafeArea && next->safeAreaEffectType == cell.safeAreaEffectType;
    };
    // The first pair that fits wins, so a cell with neighbours above, below and to the right gets
    // the upright piece 0. With only those below and to the right it is a corner, piece 1, moved
    // one cell right and down. A single neighbour gives no piece.
    const bool isTop = goesOn(0, -1), isDown = goesOn(0, 1), isLeft = goesOn(-1, 0), isRight = goesOn(1, 0);
    if (isTop && isDown) return BorderPiece{0, {-1, 0}};
    if (isDown && isRight) return BorderPiece{1, {1, -1}};
    if (isLeft && isRight) return BorderPiece{2, {0, -1}};
    if (isDown && isLeft) return BorderPiece{3, {-1, -1}};
    if (isTop && isLeft) return BorderPiece{4, {-1, 1}};
    if (isTop && isRight) return BorderPiece{5, {1, 1}};
    return std::nullopt;
}

SceneObject* PlayOnGround(std::string_view type, const std::string& number, Vector2 place, float scale)
{
    SceneObject* effect = EffectManage::LoadEffect(type, ReadText(number, 0), TypePlayModel::SCENE, -1, 0);
    if (!effect) return nullptr;
    // Particles take the scale; an effect made of frames keeps its own size.
    if (auto* particles = effect->Get<CarryEffectData>())
    {
        particles->SetPos(place);
        effect->SetScale({scale, scale});
    }
    else
    {
        effect->Get<FrameAnimatorModes>()->UseFrameSpeed(0.1f);
        effect->Get<FrameAnimatorModes>()->SetSortingOrder(0);
        effect->SetWorldPosition(place);
    }
    ZCommonFunction::SetSpriteLayerSize(*effect, 98, 0);
    return effect;
}
} // namespace

SceneObject* ShowSafeAreaBorder(const CellInfo& cell)
{
    const std::vector<std::string>& texts = DB_UISETUPAsset::Instance().GetEffect(cell.safeAreaEffectType).Contents;
    const Vector2 middle = MapManage::CellToWorld(cell.x, cell.y);
    if (cell.safeAreaEffectType == 1)
    {
        const std::optional<BorderPiece> piece = GetSafeAreaData(cell);
        // A row may name fewer than six pieces; the missing ones stay unseen.
        if (!piece || piece->text >= texts.size()) return nullptr;
        return PlayOnGround(EffectManage::frames, texts[piece->text], middle + piece->shift * MapManage::sizex, 1);
    }
    if (texts.size() < 5) return nullptr; // kind, scale, x, y, number
    // In world units, unlike a fence's shift, which counts cells.
    const Vector2 offset{ReadText(texts[2], 0.0f), ReadText(texts[3], 0.0f)};
    return PlayOnGround(texts[0], texts[4], middle + offset, ReadText(texts[1], 1.0f));
}

/*
 * Keeps the map covered with tile sprites around the camera's view. After each change of view
 * UpdateMap loads the cells missing from shown, and TimingClearMapTile drops those that have
 * fallen well outside. Sprites are not destroyed but switched off and kept in spare, from which
 * Put takes them again; the sites of WorldSites are destroyed with their cell. Clearing uses a
 * wider margin than loading, so a small move back and forth does not rebuild the edge.
 */
#include "world/scene/WorldTiles.h"

#include "common/Sprites.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "records/online/CityManage.h"
#include "world/scene/WorldSites.h"

COMPONENT(WorldTiles)

namespace
{
// The territory lies over the ground but under the scenery.
constexpr int32_t groundOrder = -3, territoryOrder = -2, sceneryOrder = -1;
constexpr int32_t lastFlatIcon = 65, plainLand = 10;

Rectangle WithMargin(const Rectangle& view, float margin)
{
    // A margin of 1.5 makes a view of 10 by 6 into 13 by 9, with the same middle.
    return {view.x - margin, view.y - margin, view.width + 2 * margin, view.height + 2 * margin};
}

std::string TilePicture(int32_t number) { return "Texture/Tile/" + std::to_string(number); }
} // namespace

void WorldTiles::OnLateUpdate()
{
    const Camera* camera = Camera::Main();
    // Returns before lastView is touched, so the first view after the data is ready still counts
    // as a change.
    if (!camera || !WorldManage::Instance().isreadmapfile || !CityManage::isInitSceneFinish) return;
    const Rectangle view = camera->View();
    // Nothing of the old view is left in the new one, so its tiles are cleared at once instead of
    // after ten seconds.
    const bool hasJumped = !view.Touches(lastView);
    if ((timengClearTime += Time::DeltaSeconds()) > 10 || hasJumped) TimingClearMapTile(WithMargin(view, 3.5f));
    if (std::exchange(lastView, view) != view) UpdateMap(view);
}

void WorldTiles::UpdateMap(const Rectangle& view)
{
    const Rectangle seen = WithMargin(view, 1.5f); // pictures can be larger than their cell
    // Rows are counted from the top down, so the first cell comes from the upper left corner and
    // the last from the lower right.
    const Vector2Int first = WorldManage::GetMapWorldToTile({seen.x, seen.Max().y});
    const Vector2Int last = WorldManage::GetMapWorldToTile({seen.Max().x, seen.y});
    for (int32_t x = first.x; x <= last.x + 1; ++x)
        for (int32_t y = first.y; y <= last.y + 1; ++y)
            if (!shown.contains({x, y})) LoadMapData({x, y});
}

void WorldTiles::LoadMapData(Vector2Int cell)
{
    const auto data = WorldManage::Instance().GetCellData(cell.x, cell.y);
    // Such a cell is not entered in shown, so it is asked for again at the next change of view and
    // appears once it has data.
    if (!data || data->land.icon == 0) return;
    Shown& made = shown[{cell.x, cell.y}];
    const int32_t icon = data->land.icon;
    // Icon 30 is itself the ground. Icon 70 is above lastFlatIcon, so picture 10 is laid as ground
    // and picture 70 stands on it as scenery.
    made.sprites.emplace_back(&Put(cell, TilePicture(icon > lastFlatIcon ? plainLand : icon), groundOrder));
    if (icon > lastFlatIcon) made.sprites.emplace_back(&Put(cell, TilePicture(icon), sceneryOrder));
    if (data->land.objectIcon != 0)
        made.sprites.emplace_back(&Put(cell, TilePicture(data->land.objectIcon), sceneryOrder));
    // The cell now owns this site and must destroy it when it is cleared.
    if (data->cityIcon >= 1) made.site = &WorldSites::Instance().ShowSite(data->cityIcon);
    if (isShowTerritory && CityManage::Instance().IsOwnTerritory(cell.x, cell.y))
        made.territory = &Put(cell, "Texture/Territory", territoryOrder);
}

SceneObject& WorldTiles::Put(Vector2Int cell, const std::string& picture, int32_t order)
{
    // A spare sprite still has everything from its last use, so picture, order, position, scale
    // and activity must all be set anew below.
    SceneObject& tile = spare.empty() ? SceneObject::Create("TileSprite", &Object()) : *spare.back();
    if (!spare.empty()) spare.pop_back();
    auto& sprite = tile.GetOrAdd<SpriteRenderer>();
    sprite.sprite = Sprite::find(picture);
    sprite.sortingOrder = order;
    const Vector2 place = WorldManage::GetMapTileToWorld(cell);
    tile.SetPosition({place, ZCommonFunction::GetPositionLayerSize(place, 0, 0)});
    // Undoes the stretching that a territory sprite may have left.
    tile.SetScale({1, 1});
    // Stretches the picture to 2 * mapx by 2 * mapy whatever its own size: if that width is 2 and
    // the picture is 4 wide, the scale is 0.5. Without a picture there is no area to divide by.
    if (order == territoryOrder && sprite.sprite)
        tile.SetScale({2 * WorldManage::mapx / sprite.Area().width, 2 * WorldManage::mapy / sprite.Area().height});
    tile.SetActive(true);
    return tile;
}

void WorldTiles::GiveBack(Handle<SceneObject>& sprite)
{
    // Lets callers pass a territory that was never laid.
    if (!sprite) return;
    sprite->SetActive(false);
    // Empties the caller's handle too, so the same sprite cannot land in spare twice and be handed
    // to two cells.
    spare.push_back(std::exchange(sprite, {}));
}

void WorldTiles::TimingClearMapTile(const Rectangle& view)
{
    // A jump restarts the ten seconds as well.
    timengClearTime = 0;
    for (auto each = shown.begin(); each != shown.end();)
    {
        auto& [cell, made] = *each;
        // Only the cell's own point is tested; the margin in the caller allows for pictures that
        // reach beyond it.
        if (view.Contains(WorldManage::CellToWorld(cell.first, cell.second)))
        {
            ++each;
            continue;
        }
        for (auto& sprite : made.sprites) GiveBack(sprite);
        GiveBack(made.territory);
        if (made.site) made.site->Destroy();
        // Erasing yields the next entry, so the loop must not step on by itself here.
        each = shown.erase(each);
    }
}

void WorldTiles::SettingShowTerritory(bool isShown)
{
    isShowTerritory = isShown;
    for (auto& [cell, made] : shown)
    {
        // Taken back even when it is to be shown, so a second call does not lay two over each
        // other, and cells that have changed hands are put right. Cells loaded later look at
        // isShowTerritory themselves.
        GiveBack(made.territory);
        if (isShown && CityManage::Instance().IsOwnTerritory(cell.first, cell.second))
            made.territory = &Put({cell.first, cell.second}, "Texture/Territory", territoryOrder);
    }
}

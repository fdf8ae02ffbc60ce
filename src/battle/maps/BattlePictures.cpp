/*
 * Clones a model under a parent for the ground and for the items on it, and gives each clone its
 * place and a picture from Texture/Map/. ShowGround lays map.row pieces from west to east and
 * map.column pieces from north to south, all with the same picture.
 */
#include "battle/maps/BattlePictures.h"

#include "common/Sprites.h"
#include "config/tables/MapTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

namespace
{
SceneObject& ShowCopy(const SceneObject& model, SceneObject& parent, const std::string& picture, Vector2 place)
{
    SceneObject& copy = model.Clone(&parent);
    ZCommonFunction::SwitchSprite(*copy.Get<SpriteRenderer>(), "Texture/Map/" + picture);
    copy.SetPosition(place);
    copy.SetActive(true);
    return copy;
}
} // namespace

void BattlePictures::ShowGround(const SceneObject& model, SceneObject& parent, const Map_DataProperty& map, float top)
{
    const Vector2 size = Vector2{static_cast<float>(map.width), static_cast<float>(map.height)} / 100;
    if (map.row == 1 && map.column == 1) top = 0;
    for (int32_t i = 0; i < map.row; ++i)
        for (int32_t j = 0; j < map.column; ++j)
        {
            // 100 pixels make one world unit: with a width of 1024 the piece i = 1 has its middle
            // at x = 1.5 * 10.24 = 15.36.
            const Vector2 middle{(static_cast<float>(i) + 0.5f) * size.x,
                                 top - (static_cast<float>(j) + 0.5f) * size.y};
            SceneObject& piece = ShowCopy(model, parent, map.image, middle);
            const Rectangle drawn = piece.Get<SpriteRenderer>()->Area(); // a coarser picture is stretched
            // A piece without a drawn width keeps its scale, as there is nothing to divide by.
            if (drawn.width > 0) piece.SetScale({size.x / drawn.width, size.y / drawn.height});
            ZCommonFunction::SetSpriteLayerSize(piece, 100, 0);
        }
}

SceneObject& BattlePictures::ShowItem(const SceneObject& model, SceneObject& parent, uint8_t item, Vector2 place)
{
    SceneObject& copy = ShowCopy(model, parent, std::to_string(item), place);
    ZCommonFunction::SetSpriteLayerSize(copy, 0, 0);
    return copy;
}

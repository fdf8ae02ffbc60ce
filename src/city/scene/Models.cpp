/*
 * Builds an object for a table row: MakePicture creates it with a sprite, an offset and a drawing
 * order, and Equip then runs the registered outfits over it. Outfit constructors fill one of two
 * lists for building rows, or the single one for landscape rows. An outfit has to be registered
 * before a row is made, because objects that exist already are not equipped again. Make takes both
 * steps, while MakeTile stops after the picture.
 */
#include "city/scene/Models.h"

#include "common/map/MapCommonMethod.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "records/tables/World.h"

#include <fmt/format.h>

namespace
{
template <class Row, Outfit::Objects objects = Outfit::All>
auto& Outfits()
{
    // Each pair of row type and group has its own list. As a local static it is built on first
    // use, so Outfit globals in other .cpp files can register in any order of initialisation.
    static std::vector<void (*)(SceneObject&, const Row&)> outfits;
    return outfits;
}

int32_t OrderOf(int32_t type, int32_t child_type)
{
    using enum TileUseState;
    const TileUseState layer = GetTileUseState(type, child_type);
    if (layer == Grass || layer == Land || layer == Loessland) return Models::Soil;
    if (layer == Rivers || layer == Waterway) return Models::Water;
    if (layer == Way || layer == Raceline) return Models::Paving;
    const bool isBazaar =
        type == BuildingType::Building && child_type == BuildingKind::Bazaar; // its stores stand on it
    return isBazaar ? Models::Yard : Models::Standing;
}

/// From an object's position to the middle of its picture.
Vector2 Offset(int32_t size_x, int32_t size_y)
{
    // An even number of cells has its middle half a cell before the object's own.
    const float i = size_x % 2 == 0 ? -0.5f : 0, j = size_y % 2 == 0 ? -0.5f : 0;
    // A 2 by 1 footprint gives i = -0.5 and j = 0, so the picture moves by -width / 4 and -height
    // / 4; 2 by 2 gives 0 and -height / 2.
    return {(i - j) * MapCommonMethod::width / 2, (i + j) * MapCommonMethod::height / 2};
}

template <class Row>
SpritePtr PictureOf(const Row& row, bool isNew)
{
    SpritePtr picture;
    if (isNew && CityManage::isusenewtile)
        picture = Sprite::find(fmt::format("ChagenTexture/{}_{}", row.type, row.model));
    return picture ? picture : Sprite::find(fmt::format("UI2/Scene/{}/{}", row.type, row.model));
}

template <class Row>
SceneObject& MakePicture(const Row& row, bool hasNewPicture, SceneObject* parent)
{
    SceneObject& object = SceneObject::Create(fmt::format("Scene/Model/{}/{}", row.type, row.model), parent);
    const Vector2 offset = Offset(row.size_x, row.size_y);
    // With an offset the sprite goes on a child, so that the object's own position is free of it.
    // Turn tells the two layouts apart by where the renderer sits.
    SceneObject& holder = offset == Vector2() ? object : SceneObject::Create("Picture", &object);
    holder.SetPosition(offset);
    auto& renderer = holder.Add<SpriteRenderer>();
    renderer.sprite = PictureOf(row, hasNewPicture);
    renderer.sortingOrder = OrderOf(row.type, row.child_type);
    return object;
}

template <class Row>
CityObject& Equip(SceneObject& object, const Row& row)
{
    for (const auto equip : Outfits<Row>()) equip(object, row);
    // This has to follow the first list, whose outfits may have added the class already.
    if (!object.Get<CityObject>())
        for (const auto equip : Outfits<Row, Outfit::Others>()) equip(object, row);
    CityObject& made = object.GetOrAdd<CityObject>();
    made.buildId = row.ID32();
    return made;
}
} // namespace

Outfit::Outfit(void (*equip)(SceneObject&, const buildingProperty&), Objects objects)
{
    (objects == All ? Outfits<buildingProperty>() : Outfits<buildingProperty, Others>()).push_back(equip);
}
Outfit::Outfit(void (*equip)(SceneObject&, const landscapeProperty&)) { Outfits<landscapeProperty>().push_back(equip); }

CityObject& Models::Make(const buildingProperty& row, SceneObject* parent)
{
    return Equip(MakePicture(row, row.is_newimg == 1, parent), row);
}

CityObject& Models::Make(const landscapeProperty& row, SceneObject* parent)
{
    return Equip(MakePicture(row, false, parent), row);
}

void Models::Turn(const CityObject& object, const buildingProperty& row)
{
    SpriteRenderer* renderer = object.spriteRenderer();
    if (!renderer) return;
    renderer->sprite = PictureOf(row, row.is_newimg == 1);
    // When the renderer sits on the object itself, moving it would take the object off its place
    // on the map.
    if (&renderer->Object() != &object.Object()) renderer->Object().SetPosition(Offset(row.size_x, row.size_y));
}

SceneObject& Models::MakeTile(const landscapeProperty& row, SceneObject* parent)
{
    return MakePicture(row, true, parent);
}

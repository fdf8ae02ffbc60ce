#pragma once

#include "city/scene/CityObject.h"

/// Makes the objects that show the map's rows: the row's picture, "UI2/Scene/TYPE/MODEL", with its middle on the middle
/// of the footprint, and the components that an Outfit gives it.
namespace Models
{
/// Not yet placed or started.
CityObject& Make(const buildingProperty& row, SceneObject* parent);
CityObject& Make(const landscapeProperty& row, SceneObject* parent);
/// A picture and nothing else.
SceneObject& MakeTile(const landscapeProperty& row, SceneObject* parent);
/// Gives an object the picture of another row of its kind: the preview of what turns towards the water.
void Turn(const CityObject& object, const buildingProperty& row);

/// What lies flat is drawn before all that stands, in these orders.
enum Order : int32_t
{
    Meadow = -100, // and above, one for each of its pictures: what shares a picture is drawn in one go
    Soil = -4,
    Water,
    Paving,
    Yard,
    Standing,
};
} // namespace Models

/// Gives the objects of some rows their classes: one derived from CityObject, a rule for placing (Tiles), more
/// pictures. All outfits see every new object, those for Others only one that has no class by then; what none gave a
/// class gets the plain one. It stands in the classes' own .cpp:
///
///     const Outfit kHouses([](SceneObject& object, const buildingProperty& row)
///                          { if (row.Is(BuildingKind::House)) object.Add<SceneHouse>(); });
struct Outfit
{
    enum Objects
    {
        All,
        Others // without a class of their own
    };
    explicit Outfit(void (*equip)(SceneObject&, const buildingProperty&), Objects objects = All);
    explicit Outfit(void (*equip)(SceneObject&, const landscapeProperty&));
};

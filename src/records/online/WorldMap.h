#pragma once

#include "engine/scene/Component.h"
#include "protocol/FacilityData.h"
#include "protocol/WorldBuildins.h"
#include "protocol/WorldTempleData.h"

// What the server has shown of the world map and of the land around the city. `go` shows it in the scene, or is none.

struct MapCity : ZModel::WorldBuildins
{
    Handle<SceneObject> go{};

    /// A castle has its lord's uid, a barracks its own id.
    int64_t Key() const { return barracksId != 0 ? barracksId : uid; }
};

struct MapTempleData : ZModel::WorldTempleData
{
    Handle<SceneObject> go{};
};

/// The seat of a union.
struct WorldUnions
{
    int32_t FlagId = 0, YiangsiId = 0, WeiZhangId = 0, QiGangId = 0, YuangSheGangId = 0; // the parts of its flag
    int32_t NationId = 0;
    std::string UnionName{};
    std::string CityShape{};
    int32_t X = 0, Y = 0;
    int32_t Lv = 0;
    Handle<SceneObject> go{};
};

/// What a facility's record tells the thing that shows it.
class FacilityView : public Component
{
public:
    /// The record has changed.
    virtual void SetData() = 0;
    /// The player begins or ceases to choose where the provisions of that facility go.
    virtual void SetTransport(int64_t source, bool on) = 0;
};

/// A facility outside the player's city.
struct MapFacility : ZModel::FacilityData
{
    Handle<FacilityView> go{};
};

/// Provisions on their way from one facility to another that the player has yet to choose.
struct TransportItem
{
    int64_t id = 0; // the facility that sends them
    int32_t food = 0;
    std::vector<int64_t> herolist; // the escort
};

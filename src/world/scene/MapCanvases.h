#pragma once

#include "engine/Args.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "framework/events/MsgMesh.h"

struct MapCity;
struct MapTempleData;
struct MonsterProperty;
struct WorldUnions;

/// The label over a town, a post house, a miracle, a temple, a nest or the boss.
class BuildHUDCanvas final : public Component
{
public:
    /// In the player's language.
    void SetName(std::string key, Args values = {});
    void SetTradingInfo(int32_t proId);
    /// With the flag of the union that holds it.
    void SetMiracleInfo(int32_t proId);
    /// With a mark while a bishop serves it.
    void SetTempleInfo(std::shared_ptr<const MapTempleData> temple);
    /// With a mark while one of the player's heroes besieges it.
    void SetNestInfo(const MonsterProperty& nest);

private:
    Routine UpdateMiracleFlag(int32_t proId);
    Routine CheckTempleInfo(std::shared_ptr<const MapTempleData> temple);
    Routine CheckHeroInfo(int32_t x, int32_t y);

    MsgMesh events{this};
};

/// The label over a player's city.
class CityHUDCanvas final : public Component
{
public:
    void SetInfo(const MapCity& city);
    void LoadOwnFlag(const WorldUnions& seat);
};

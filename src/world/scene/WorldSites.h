#pragma once

#include "engine/Geometry.h"
#include "framework/managers/ZBaseController.h"

#include <deque>

struct MapCity;
struct MapTempleData;

enum class CityType : int32_t
{
    Castle, // a player's
    City,   // a row of the table of sites
    Union,
    Boss,
    Nest // a row of the monsters' table, as the boss
};

/// Tells a finger what it has touched.
class MapCityUnit final : public Component
{
public:
    CityType mCityType = CityType::Union; // which opens nothing
    std::string UnionName;
    int64_t Key = 0;    // of a lord's city
    int32_t CityId = 0; // the row of a site, the boss or a nest
    Vector2Int cell;

    void SetCity(int32_t cityId) { Become(CityType::City, CityId, cityId); }
    void SetCastle(int64_t key) { Become(CityType::Castle, Key, key); }
    void SetUnion(std::string name) { Become(CityType::Union, UnionName, std::move(name)); }
    void SetBoss(int32_t monsterId) { Become(CityType::Boss, CityId, monsterId); }
    void SetNest(int32_t monsterId) { Become(CityType::Nest, CityId, monsterId); }

private:
    template <class T>
    void Become(CityType type, T& name, T value)
    {
        mCityType = type;
        name = std::move(value);
    }
};

/// Shows what stands on the world map, with its label: the tables' sites, and what the server tells of.
class WorldSites final : public ZBaseController<WorldSites>
{
public:
    static constexpr int32_t maxLoadCount = 50; // cities in a frame, and as many temples

    /// The caller destroys it.
    SceneObject& ShowSite(int32_t proId);
    /// Instead of those that still wait to be shown.
    void AddPlayerCityQueue(std::deque<int64_t> keys) { CityBuildinsQueue = std::move(keys); }
    void AddPlayerTempleQueue(std::deque<int64_t> ids) { CityTempleQueue = std::move(ids); }
    /// (0, 0) takes him away.
    void LoadMapBoss(Vector2Int cell);

    /// Of a player's city, below Texture/Tile/City.
    static std::string PictureOf(const MapCity& city);
    static std::string PictureOf(const MapTempleData& temple);
    /// Of a union's seat, below Texture/Tile/Gang.
    static const char* GetMapUnionImage(int32_t nationId);

    void OnStart() override { ShowNests(); }
    void OnUpdate() override;

private:
    SceneObject& Put(Vector2Int cell, const std::string& picture);
    void ShowNests();
    void Show(const std::shared_ptr<MapCity>& city);
    void Show(const std::shared_ptr<MapTempleData>& temple);

    std::deque<int64_t> CityBuildinsQueue, CityTempleQueue;
    Handle<MapCityUnit> ArBossGo;
};

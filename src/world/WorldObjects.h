#pragma once

#include "protocol/F2C_InformWorldBuildins.h"
#include "records/online/WorldMap.h"

/// What stands on the world map: asks the server for it, keeps it in CityManage and marks its cells. What is removed
/// takes its scene object along.
namespace WorldObjects
{
/// Asks for what is around the camera. Only while the world map stands.
void SendInformWorldItems();
/// Takes the answer in the place of all that was there.
void Replace(const F2C_InformWorldBuildins& around);

/// Cities and unions are kept only while the world map stands, each in the place of an earlier one.
void AddMapCity(const MapCity& city);
/// Keeps a city in any scene, and marks no cell.
void AddMapCityInfo(const MapCity& city);
void RemoveMapCity();
std::vector<std::shared_ptr<MapCity>> GetMapCityList();
void AddWorldUnionInfo(const WorldUnions& seat);
void RemoveWorldUnion();

/// Whoever plays alone sees only his own.
void AddMapTemple(const ZModel::WorldTempleData& temple);
void RemoveMapTemple();
} // namespace WorldObjects

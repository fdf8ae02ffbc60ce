#pragma once

#include "records/saves/Map.h"

/// The work on an object of the map, or none.
inline const DataTileInfo::TileInfo* GetInfo(const DataTileInfo& works, int64_t id)
{
    for (const DataTileInfo::TileInfo& work : works.mTileInfos)
        if (work.point && work.point->id == id) return &work;
    return nullptr;
}

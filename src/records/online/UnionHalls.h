#pragma once

#include "protocol/UnionBuildData.h"

/// What the server has last told of one of the six buildings of the player's union; none for another type.
ZModel::UnionBuildData* UnionHall(int32_t type);

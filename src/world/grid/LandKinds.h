#pragma once

#include <cstdint>

/// What is said of a cell's land, by WorldLand::Kind. Each gives a text's key, or an empty one.
namespace LandKinds
{
const char* Description(int32_t kind); ///< of an empty cell
const char* GetLangDes(int32_t kind);  ///< of the land on which a temple stands
} // namespace LandKinds

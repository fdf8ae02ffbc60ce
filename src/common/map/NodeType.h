#pragma once

#include <cstdint>

/// The ground of a cell as path finders see it, and the kind of walker that goes by that name. The values are bits.
enum class NodeType : int32_t
{
    Open = 1,
    Blocked = 2,
    Placeholder = 4, // a unit stands there
    Way = 8,
    Water = 16,
    Bridge = 32,
    Ferry = 64,
    River = 128,
    Farm = 256,
    FireWall = 512,
    Grassland = 1024,
    Crop = 2048,
    Animal = 4096, // and trees
    Stone = 8192,
    Copper = 16384,
    Iron = 32768,
    Waterway = 65536,
    Barracks = 131072
};

constexpr NodeType operator|(NodeType a, NodeType b)
{
    return static_cast<NodeType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
/// Whether they have a bit in common.
constexpr bool HasAny(NodeType a, NodeType b) { return (static_cast<int32_t>(a) & static_cast<int32_t>(b)) != 0; }

#pragma once

#include <memory>

struct buildingProperty;
struct GridPoint;

/// What ConstructionStatePanel is opened with: one of the two.
struct ConstructionStateData
{
    const buildingProperty* buildPro = nullptr; ///< the road or river to draw
    std::shared_ptr<GridPoint> gridPoint{};     ///< the object that was lifted to be moved
};

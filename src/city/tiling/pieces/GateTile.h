#pragma once

#include "city/tiling/pieces/PlacingRule.h"

class ZPathPoint;

/// For what is built across a road: its passage must be road, and all its other cells bare.
class PassageRule : public PlacingRule
{
protected:
    bool TestPassage(const buildingProperty& row, Vector2Int passage);
};

/// A gate in the city's wall.
class GateTile final : public PassageRule
{
public:
    /// Where its soldiers stand, from the gate: at its first end, in its middle, at its other end.
    Vector2 soldiertrans1, soldiertrans2, soldiertrans3;

    MEMBERS(soldiertrans1, soldiertrans2, soldiertrans3)

    /// Builds the soldiers' walk on the gate's object: point 0 is its middle, and from each end it leads along the wall
    /// for some cells. PeopleManager gets it, too. None outside the city.
    ZPathPoint* LoadSoldierMovePath(int64_t id);

private:
    bool Test(const buildingProperty& row) override;
};

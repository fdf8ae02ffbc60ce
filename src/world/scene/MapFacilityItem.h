#pragma once

#include "records/online/WorldMap.h"

/// A facility in the suburb, with its name, its soldiers and bars for its state.
class MapFacilityItem final : public FacilityView
{
public:
    /// Gives each of the player's facilities one, unless it has one.
    static void ShowAll();

    void SetData() override;
    void SetTransport(int64_t source, bool on) override;
    /// A finger comes down on it, and leaves it: a tap, if it was short and didn't move.
    void Press(Vector2 pixel);
    void Release(Vector2 pixel);

private:
    /// Opens its window, or takes it as the goal of the transport that is being chosen.
    void Tap();

    std::shared_ptr<MapFacility> mFacility;
    Vector2 pos;      // of the last press
    double time = -1; // and when, in real seconds
};

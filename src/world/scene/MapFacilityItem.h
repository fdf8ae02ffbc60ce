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
    /// Opens its window, or takes it as the goal of the transport that is being chosen.
    void Tap();

private:
    std::shared_ptr<MapFacility> mFacility;
};

#pragma once

#include "engine/Geometry.h"

#include <string>
#include <vector>

class Driver;

/// The driver's fingers on the city's map. Cells are those of MapCommonMethod. One that is out of view, or behind a
/// control, is first brought to the middle of the screen.
class CityDriver
{
public:
    explicit CityDriver(Driver& driver) : driver(driver) {}

    /// Puts the camera over it.
    void Look(Vector2Int cell);
    void Tap(Vector2Int cell);
    void Hold(Vector2Int cell, float seconds);
    void Drag(Vector2Int from, Vector2Int to);
    /// Pinches until the view is about twice that high, and lets it come to rest.
    void Zoom(float size);

    /// Puts a building there, untested and unpaid. Gives its id.
    static int64_t Place(int32_t row, Vector2Int cell);
    /// The rows of what stands there.
    static std::vector<int32_t> Rows(Vector2Int cell);
    /// The same as JSON: [{"row":6001,"name":"草棚","id":2301}]
    static std::string Tell(Vector2Int cell);

private:
    Vector2 Reach(Vector2Int cell);

    Driver& driver;
};

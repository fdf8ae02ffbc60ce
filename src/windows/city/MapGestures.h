#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

/// A rectangle that the player drags open over the map. Stepped in every frame.
class AreaDrag
{
public:
    ~AreaDrag() { Cancel(); }

    /// In the frame in which he lets go: the centres of its cells, column by column.
    std::vector<Vector2> Step();
    void Cancel();

private:
    bool isdown = false;
    Vector2 startPixel;
    Vector2 startPosition; // in the world
    Handle<SceneObject> frame;
};

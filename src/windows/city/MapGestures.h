#pragma once

#include "engine/scene/SceneObject.h"

#include <vector>

// What the windows of building read from the pointer over the map. Both are stepped in every frame.

/// A tap on the map calls the ghost there.
class GhostTap
{
public:
    void Step();

private:
    static constexpr Vector2 nowhere{-1, -1};
    Vector2 startPos = nowhere; // on the screen
};

/// A rectangle that the player drags open.
class AreaDrag
{
public:
    ~AreaDrag() { Cancel(); }

    /// In the frame in which he lets go: the centres of its cells, column by column.
    std::vector<Vector2> Step();
    void Cancel();

private:
    bool isdown = false;
    Vector2 startPosition; // in the world
    double selectTime = 0;
    Handle<SceneObject> frame;
};

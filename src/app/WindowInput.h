#pragma once

#include "engine/Geometry.h"
#include "engine/input/Input.h"

#include <cstdint>
#include <optional>
#include <vector>

union SDL_Event;

/// The game's key for SDL's; none when the game doesn't know it.
Key KeyOf(int32_t code);

/// Hands the window's mouse, fingers, keys and text on to the game.
class WindowInput
{
public:
    WindowInput();
    /// `window` is its size as the display counts, `pixels` the size of its picture.
    void Take(const SDL_Event& event, Vector2Int window, Vector2Int pixels);
    /// Once a frame, after its events: shows the input method where text is written.
    void Step(Vector2Int window, Vector2Int pixels);

private:
    void Drag(Vector2 to);
    void EndDrag();
    void DragByKeys(Vector2Int pixels);
    void Pinch(float steps);
    Vector2 PinchPlace(int32_t finger) const;
    int32_t FingerOf(int64_t device);

    std::vector<int64_t> fingers; // the device's number of each finger, -1 for one that has risen

    std::optional<Vector2> dragFrom; // where the right or the middle button went down over the scene
    bool isDragging = false;
    std::optional<Vector2> keyed; // where the arrow keys have dragged the scene to

    // The wheel over the scene pinches with two fingers of its own, which rise when it has stood still for a while.
    float pinch = 0; // pixels between them, 0 when there is none
    Vector2 pinchCentre;
    double pinchEnd = 0; // real seconds
    bool takesText = false;
};

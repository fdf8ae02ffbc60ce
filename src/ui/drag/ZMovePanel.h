#pragma once

#include "ui/controls/ZCommonBt.h"

/// Lets the player move a window, or a part of one, by a button on it.
class ZMovePanel final : public Component
{
public:
    Handle<ZCommonBt> zbt; // its parent is moved
    MEMBERS(zbt)

    void OnStart() override;

private:
    void Follow(bool isDragged);

    bool isdown = false;
    Vector2 mousePos; // where the finger was, beside what is moved
};

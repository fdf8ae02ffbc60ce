#pragma once

#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "framework/managers/ZManagerTemplate.h"

/// Whether the mouse is down on the scene, for who calls HandleMouse in each frame.
class InputOperationHandler final : public ZManagerTemplate<InputOperationHandler>
{
public:
    void HandleMouse()
    {
        mouseDown = (mouseDown || Input::PointerDown()) && !Input::PointerUp() && !PointerInput::IsOverControl();
    }

    bool mouseDown = false;
};

#pragma once

#include "engine/input/PointerEvent.h"

/// Turns fingers, the wheel and keys into events of the controls they are meant for. Tests and the driver press a
/// control with Input::Press at its place, so that one that is covered can't be pressed.
namespace PointerInput
{
/// Once a frame, after Input::NextFrame.
void Step();
/// Nothing is pressed, hovered or has the focus.
void Reset();

/// Whether a click is being handled: not what follows by itself, such as the first steps of a window that it opens.
inline bool isClicking = false;

/// The topmost control under the finger, or none; finger 0 also as a mouse that isn't pressed.
SceneObject* Over(int32_t finger = 0);
inline bool IsOverControl(int32_t finger = 0) { return Over(finger) != nullptr; }
/// Whether the finger came down on a control. The second press of a double click counts as the first, which may have
/// closed its window.
bool IsMeantForControl(int32_t finger);

/// The object that takes the keys, or none.
SceneObject* Focus();
void SetFocus(SceneObject* object);
/// Whether Escape has ended something in this frame, such as typing, and so means nothing else.
bool HasCancelled();

/// The object or the nearest one above with a component that takes events of that interface; none without one.
template <class Handler>
SceneObject* Taker(SceneObject* object)
{
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (component->IsEnabled() && component->template As<Handler>()) return object;
    return nullptr;
}

/// Calls all components of the object that take it. A failure is logged.
template <class Handler, class... Expected, class... Given>
void Deliver(SceneObject* object, void (Handler::*hook)(Expected...), Given&... event)
{
    for (size_t i = 0; object && i < object->Components().size(); ++i)
    {
        Component& component = *object->Components()[i];
        auto* handler = component.IsEnabled() ? component.As<Handler>() : nullptr;
        if (!handler) continue;
        try
        {
            (handler->*hook)(event...);
        }
        catch (const std::exception& failure)
        {
            component.LogFailure(failure);
        }
    }
}
} // namespace PointerInput

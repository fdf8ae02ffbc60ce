#pragma once

#include "engine/Geometry.h"
#include "engine/scene/SceneObject.h"

/// What a finger does to a control. An event goes to the object that the finger touches or, when none of its components
/// takes that kind, to the nearest object above with one that does. A component takes a kind by deriving from its
/// interface:
///
///     class Doorbell final : public Component, public ClickHandler { … };
struct PointerEvent
{
    int32_t finger = 0;
    Vector2 position, delta; // screen pixels
    Vector2 pressPosition;
    int32_t clickCount = 0;      // 2: a double click
    float wheel = 0;             // steps, up is positive
    Handle<SceneObject> over;    // the topmost object at that place
    Handle<SceneObject> pressed; // what took the press
    Handle<SceneObject> dragged; // what takes the drag
    bool isDragging = false;
};

struct PressHandler
{
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
    virtual void OnPointerUp(PointerEvent& event) = 0; ///< wherever the finger is by then
};

/// Pressed and released on the same control, without a drag of another one.
struct ClickHandler
{
    virtual ~ClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

/// Told to every object that the finger or the mouse is over, and to those above it.
struct HoverHandler
{
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};

struct DragHandler
{
    virtual ~DragHandler() = default;
    virtual void OnPotentialDrag(PointerEvent&) {} ///< pressed; it may become a drag
    virtual void OnBeginDrag(PointerEvent& event) = 0;
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};

/// Something that was dragged is let go here; comes before the drag's end.
struct DropHandler
{
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};

struct ScrollHandler
{
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};

/// One object at a time has the focus: the one pressed last that takes it.
struct FocusHandler
{
    virtual ~FocusHandler() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
    virtual void OnUpdateSelected() {} ///< each frame with the focus
};

/// Keys for the object with the focus.
struct MoveHandler
{
    virtual ~MoveHandler() = default;
    virtual void OnMove(Vector2 direction) = 0; ///< an arrow key: (-1, 0), (0, 1), …
};
struct SubmitHandler
{
    virtual ~SubmitHandler() = default;
    virtual void OnSubmit() = 0; ///< Enter
    virtual void OnCancel() {}   ///< Escape
};

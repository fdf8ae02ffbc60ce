#pragma once

#include "engine/controls/Layout.h"
#include "engine/controls/ZCSlider.h"
#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"

enum class ScrollMovement : int32_t
{
    Unrestricted,
    Elastic, // gives way at the ends and comes back
    Clamped
};

/// A window on content that may be larger: a finger drags it, the wheel turns it. Its object or the one above the
/// content carries the Mask.
class ZCScrollView final : public Component, public DragHandler, public ScrollHandler
{
public:
    bool horizontal = false, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    bool inertia = true;         // goes on after it is let go
    float deceleration = 0.135f; // the share of its speed that is left after a second
    float elasticity = 0.1f;     // seconds to come back
    float wheelStep = 100;       // units

    /// With the position in shares: (0, 1) shows the upper left corner.
    Listeners<Vector2> scrolled{this};

    SceneObject* Content() const { return content.Get(); }
    void SetContent(SceneObject* next) { content = next; }
    Vector2 Position() const;
    void SetPosition(Vector2 shares);
    Vector2 Velocity() const { return velocity; } ///< units per second
    void SetVelocity(Vector2 next) { velocity = next; }
    bool IsDragged() const { return isDragged; }

    MEMBERS(content, horizontal, vertical, movement, inertia, deceleration, elasticity, wheelStep, horizontalBar,
            verticalBar)

    void OnCreate() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnPotentialDrag(PointerEvent&) override { velocity = {}; }
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override { isDragged = isDragged && event.finger != finger; }
    void OnScroll(PointerEvent& event) override;

private:
    const SceneObject& View() const;
    Rectangle ContentInView() const;
    /// How far content moved by `step` must go to cover the view again.
    Vector2 Gap(Vector2 step) const;
    void MoveContent(Vector2 step);
    void ShowBars();

    Handle<SceneObject> content;
    Handle<ZCScrollBar> horizontalBar, verticalBar;
    Vector2 velocity, before;
    Vector2 dragStart, contentStart; // in the view
    bool isDragged = false;
    int32_t finger = 0; // the one that drags
    bool isShowingBars = false;
    Vector2 reported{-1, -1};
};

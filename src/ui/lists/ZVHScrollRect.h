#pragma once

#include "engine/controls/ZCScrollView.h"
#include "engine/input/PointerEvent.h"

/// For a scroll view within one of the other direction: drags across go on to the outer one.
class ZVHScrollRect final : public Component, public DragHandler
{
public:
    Handle<ZCScrollView> ParentScroll;
    MEMBERS(ParentScroll)

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { PassOn(&DragHandler::OnDrag, event); }
    void OnEndDrag(PointerEvent& event) override { PassOn(&DragHandler::OnEndDrag, event); }

private:
    void PassOn(void (DragHandler::*hook)(PointerEvent&), PointerEvent& event);
    bool isSelf = true; // the drag is its own
};

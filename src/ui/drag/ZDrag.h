#pragma once

#include "engine/input/PointerEvent.h"

#include <functional>

/// Tells a click from a drag, which may be refused while it goes on.
class ZDrag final : public Component, public PressHandler, public DragHandler
{
public:
    enum DragType
    {
        DT_First,
        DT_Normal,
        DT_End
    };

    std::function<void(PointerEvent& event)> CallEvent; // a click
    /// Whether the drag may go on; without it none does.
    std::function<bool(PointerEvent& event, DragType type)> DragEvent;

    bool GetIsDrag() const { return mIsDrag; }

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

private:
    bool SentDrag(PointerEvent& event, DragType type);

    bool mIsDrag = false, mIsCanDrag = false, mIsFirst = true;
};

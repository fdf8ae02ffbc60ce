#pragma once

#include "engine/Args.h"
#include "engine/controls/ZCScrollView.h"
#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"

/// Can be dragged away, as a copy under the finger, and let go over a ZDropUI. In a list a swipe along it scrolls; only
/// one across takes the item.
class ZDragUI final : public Component, public DragHandler
{
public:
    Handle<ZCScrollView> ParentScroll; // none: the list it stands in, if any
    MEMBERS(ParentScroll)

    Arg mObject; // what the target gets

    bool IsDragged() const { return static_cast<bool>(copy); }

    void OnDisable() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;

private:
    Handle<SceneObject> copy;
    Handle<ZCScrollView> scrolled; // the list, while it takes the drag
};

/// Where such an item can be let go.
class ZDropUI final : public Component, public DropHandler, public HoverHandler
{
public:
    Listeners<Arg> mAction{this};    // with the item's object
    Listeners<bool> mCallBack{this}; // a finger comes or leaves

    void OnDrop(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent&) override { mCallBack(true); }
    void OnPointerExit(PointerEvent&) override { mCallBack(false); }
};

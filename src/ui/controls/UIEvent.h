/*
 * Turns the engine's handler calls for one object into lists that other code can subscribe to.
 * Press, click, drag, drop and scroll can also travel on to another object through Relay, while
 * hover, focus, move, submit and cancel stay here. Whether they travel depends on swallow, which
 * is on from the start, so passing on has to be asked for with SetSwallowTouches(false).
 */
#pragma once

#include "engine/input/PointerEvent.h"
#include "engine/Listeners.h"

/// Hands all that happens to its object to listeners and, unless it swallows them, pointer events on to the control
/// below it.
class UIEvent final : public Component,
                      public HoverHandler,
                      public PressHandler,
                      public ClickHandler,
                      public DragHandler,
                      public DropHandler,
                      public ScrollHandler,
                      public FocusHandler,
                      public MoveHandler,
                      public SubmitHandler
{
public:
    using PointerEvents = Listeners<SceneObject&, PointerEvent&>;
    using PointerEventDelegate = PointerEvents::Action;
    using BaseEvents = Listeners<SceneObject&>;
    using AxisEvents = Listeners<SceneObject&, Vector2>;

    /// That of the object, added when it has none.
    static UIEvent& GetListener(SceneObject& object) { return object.GetOrAdd<UIEvent>(); }

    // Listeners get the event by reference, the same one that Relay then passes on, so what they
    // change in it is seen below.
    PointerEvents onPointerEnter{this}, onPointerExit{this}, onPointerDown{this}, onPointerUp{this},
        onPointerClick{this}, onInitializePotentialDrag{this}, onBeginDrag{this}, onDrag{this}, onEndDrag{this},
        onDrop{this}, onScroll{this};
    BaseEvents onUpdateSelected{this}, onSelect{this}, onDeselect{this}, onSubmit{this}, onCancel{this};
    AxisEvents onMove{this};

    // Only Write reads it; hover and focus events aren't logged either way.
    bool showLog = true;
    // Shared by all instances, so a press on one object also clears what a drag on another has
    // left.
    inline static bool onDraging = false; ///< a drag is going on; the click that follows it doesn't count

    void SetSwallowTouches(bool next) { swallow = next; }
    void ClearAllEvents();

    MEMBERS(showLog, swallow)

    void OnCreate() override;
    void OnPointerEnter(PointerEvent& event) override { onPointerEnter(Object(), event); }
    void OnPointerExit(PointerEvent& event) override { onPointerExit(Object(), event); }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnDrop(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void OnUpdateSelected() override { onUpdateSelected(Object()); }
    void OnSelect() override { onSelect(Object()); }
    void OnDeselect() override { onDeselect(Object()); }
    void OnMove(Vector2 direction) override;
    void OnSubmit() override;
    void OnCancel() override;

private:
    void Write(const char* event) const;
    // Defined in the .cpp, which is enough as only the methods there call it.
    template <class Handler>
    void Relay(const char* name, PointerEvents& listeners, void (Handler::*hook)(PointerEvent&), PointerEvent& event);

    bool swallow = true;
    // Kept per object, so an event may run down through several of these, each passing it once.
    bool hasPassedEvent = false; // while it hands one on
};

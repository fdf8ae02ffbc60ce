/*
 * Moves content inside its parent, the view, by dragging, wheel, scroll bars or its own momentum.
 * The handlers work out a step, Gap tells how far it would leave the view uncovered, and
 * MoveContent carries it out. OnLateUpdate then measures the speed of a drag, or lets the content
 * run on and return to its edge, and afterwards brings the bars and the listeners of `scrolled` up
 * to date. Positions are shares of the hidden part, counted from the lower left.
 */
#include "engine/controls/ZCScrollView.h"

#include "engine/controls/Canvas.h"
#include "engine/Smooth.h"
#include "engine/time/Time.h"

#include <cmath>

COMPONENT(ZCScrollView)

namespace
{
constexpr Axis bothAxes[] = {Axis::X, Axis::Y};

/// The further it is pulled, the less it gives way.
float Yield(float distance, float length)
{
    // The result approaches the length but never reaches it: 100 units too far in a view of 400
    // give 55 * 400 / 455, about 48.
    const float pulled = std::fabs(distance) * 0.55f;
    return std::copysign(pulled * length / (pulled + std::max(1.0f, length)), distance);
}
} // namespace

void ZCScrollView::OnCreate()
{
    const auto listen = [this](const Handle<ZCScrollBar>& bar, Axis axis)
    {
        if (bar)
            bar->changed.Add(this,
                             [this, axis](float value)
                             {
                                 // ShowBars sets the bars itself; without this check their answer
                                 // would come back as a new position and stop the momentum.
                                 if (isShowingBars) return;
                                 Vector2 position = Position();
                                 // The vertical bar begins at the top, while shares count from the
                                 // bottom.
                                 Along(axis, position) = axis == Axis::X ? value : 1 - value;
                                 SetPosition(position);
                             });
    };
    listen(horizontalBar, Axis::X);
    listen(verticalBar, Axis::Y);
}

void ZCScrollView::OnDisable()
{
    velocity = {};
    // A drag still marked as running would make OnBeginDrag refuse the next one.
    isDragged = false;
}

const SceneObject& ZCScrollView::View() const { return *content->Parent(); }

Rectangle ZCScrollView::ContentInView() const
{
    // The content's own area is scaled and moved into its parent's coordinates, so it can be
    // compared with the view's.
    const Rectangle area = content->Area();
    const Vector2 place = content->Position().Flat(), scale = content->Scale();
    return {place.x + area.x * scale.x, place.y + area.y * scale.y, area.width * scale.x, area.height * scale.y};
}

Vector2 ZCScrollView::Gap(Vector2 step) const
{
    const Rectangle view = View().Area(), inner = ContentInView();
    const Vector2 pivot = content->Rect() ? content->Rect()->pivot : Vector2{0, 1};
    Vector2 gap;
    for (const Axis axis : bothAxes)
    {
        float low = Along(axis, inner.Min()) + Along(axis, step), high = Along(axis, inner.Max()) + Along(axis, step);
        // What is smaller than the view rests at its pivot's side.
        if (const float spare = Along(axis, view.Size()) - (high - low); spare > 0)
        {
            // Small content is widened to the view's size before the comparison. At height 40 in a
            // view of 100 with pivot 1, the spare 60 goes below it, so it rests at the top.
            low -= spare * Along(axis, pivot);
            high = low + Along(axis, view.Size());
        }
        // Content from 10 to 210 in a view from 0 to 100 leaves 10 free at the low end, and the
        // gap is -10.
        if (low > Along(axis, view.Min()))
            Along(axis, gap) = Along(axis, view.Min()) - low;
        else if (high < Along(axis, view.Max()))
            Along(axis, gap) = Along(axis, view.Max()) - high;
    }
    return gap;
}

void ZCScrollView::MoveContent(Vector2 step)
{
    // Locked directions are dropped here, so the callers need not look at them.
    if (!horizontal) step.x = 0;
    if (!vertical) step.y = 0;
    if (!(step == Vector2())) content->SetPosition(content->Position() + Vector3(step));
}

Vector2 ZCScrollView::Position() const
{
    Vector2 shares{0, 1};
    if (!content) return shares;
    const Rectangle view = View().Area(), inner = ContentInView();
    for (const Axis axis : bothAxes)
        if (const float hidden = Along(axis, inner.Size()) - Along(axis, view.Size()); hidden > 0)
            Along(axis, shares) = (Along(axis, view.Min()) - Along(axis, inner.Min())) / hidden;
    return shares;
}

void ZCScrollView::SetPosition(Vector2 shares)
{
    if (!content) return;
    const Vector2 hidden = ContentInView().Size() - View().Area().Size(), now = Position();
    // Content moves against the shares: from 0.25 to 0.75 with 200 hidden is a step of -100.
    MoveContent({std::max(0.0f, hidden.x) * (now.x - shares.x), std::max(0.0f, hidden.y) * (now.y - shares.y)});
    velocity = {};
}

void ZCScrollView::OnBeginDrag(PointerEvent& event)
{
    // A second finger can't take over a running drag.
    if (!content || isDragged) return;
    isDragged = true;
    finger = event.finger;
    velocity = {};
    dragStart = Canvas::ToLocal(View(), event.position);
    contentStart = before = content->Position().Flat();
}

void ZCScrollView::OnDrag(PointerEvent& event)
{
    if (!content || !isDragged || event.finger != finger) return;
    // Measured from where the drag began, not from the last event, so that what the edge held back
    // isn't lost when the finger returns.
    Vector2 step = contentStart + (Canvas::ToLocal(View(), event.position) - dragStart) - content->Position().Flat();
    if (movement != ScrollMovement::Unrestricted)
    {
        const Vector2 gap = Gap(step);
        // This puts the content at the edge; if elastic, a lessened part of the overshoot is then
        // given back.
        step += gap;
        if (movement == ScrollMovement::Elastic)
            step = step - Vector2{Yield(gap.x, View().Area().width), Yield(gap.y, View().Area().height)};
    }
    MoveContent(step);
}

void ZCScrollView::OnScroll(PointerEvent& event)
{
    if (!content) return;
    // The wheel moves sideways only where vertical scrolling is off.
    Vector2 step = vertical ? Vector2{0, -event.wheel * wheelStep} : Vector2{event.wheel * wheelStep, 0};
    if (movement != ScrollMovement::Unrestricted) step += Gap(step);
    velocity = {};
    MoveContent(step);
}

void ZCScrollView::OnLateUpdate()
{
    if (!content || !content->Parent()) return;
    // Unscaled, so scrolling goes on while the game's time stands still. The check below also
    // guards the division by delta.
    const float delta = Time::UnscaledDeltaSeconds();
    if (delta <= 0) return;
    if (isDragged)
    {
        if (inertia)
        {
            const Vector2 now = (content->Position().Flat() - before) / delta;
            // Takes over only a part of the new speed, a sixth at 60 frames a second, so one jerky
            // frame doesn't decide the throw. The limit of 1 keeps long frames from overshooting.
            velocity += (now - velocity) * std::min(1.0f, delta * 10);
        }
    }
    else
    {
        const Vector2 gap = movement == ScrollMovement::Unrestricted ? Vector2() : Gap({});
        Vector2 step;
        for (const Axis axis : bothAxes)
        {
            float& speed = Along(axis, velocity);
            if (Along(axis, gap) != 0 && movement == ScrollMovement::Elastic)
            {
                Along(axis, step) = SmoothDamp(0, Along(axis, gap), speed, elasticity, delta);
                // Below one unit per second the rest is done at once instead of creeping towards
                // the edge.
                if (std::fabs(speed) < 1)
                {
                    speed = 0;
                    Along(axis, step) = Along(axis, gap);
                }
            }
            else if (inertia)
            {
                // The power makes the slowing independent of the frame rate: 0.135 is left after
                // one second, about 0.37 after half of one.
                speed *= std::pow(deceleration, delta);
                if (std::fabs(speed) < 1) speed = 0;
                Along(axis, step) = speed * delta;
            }
            else
                speed = 0;
        }
        if (movement == ScrollMovement::Clamped) step += Gap(step);
        MoveContent(step);
    }
    // Stored after the content's own movement, so the next frame's speed counts only what came
    // later.
    before = content->Position().Flat();
    ShowBars();
    if (const Vector2 position = Position(); !(position == reported))
    {
        reported = position;
        scrolled(position);
    }
}

void ZCScrollView::ShowBars()
{
    const Vector2 view = View().Area().Size(), inner = ContentInView().Size(), position = Position();
    const auto show = [&](const Handle<ZCScrollBar>& bar, Axis axis, float value)
    {
        if (!bar) return;
        constexpr float shortest = 0.08f; // a finger must still find it
        const float share =
            Along(axis, inner) > 0 ? std::clamp(Along(axis, view) / Along(axis, inner), shortest, 1.0f) : 1;
        bar->Object().SetActive(share < 1);
        bar->SetSize(share);
        bar->SetValue(value);
    };
    isShowingBars = true;
    show(horizontalBar, Axis::X, position.x);
    show(verticalBar, Axis::Y, 1 - position.y);
    isShowingBars = false;
}

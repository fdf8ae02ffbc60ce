#pragma once

#include "engine/controls/Layout.h"
#include "engine/controls/Pressable.h"
#include "engine/Listeners.h"

/// A control with a handle that is dragged along a line. Shares count from the left or from the bottom.
class HandleControl : public Pressable, public DragHandler
{
public:
    void OnPointerDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

    MEMBERS_AND(Pressable, handle, vertical, reversed)

protected:
    /// Where the handle begins, and how much of the line it covers.
    virtual float Start() const = 0;
    virtual float Length() const = 0;
    virtual void MoveTo(float start) = 0;

    Axis Direction() const { return vertical ? Axis::Y : Axis::X; }
    /// Stretches an object over a part of the line.
    void Cover(const Handle<SceneObject>& object, float from, float to) const;

    Handle<SceneObject> handle;
    bool vertical = false, reversed = false;

private:
    float ShareAt(const PointerEvent& event) const;
    float grip = 0; // where the finger holds the handle, from its start
};

/// A number between two others.
class ZCSlider final : public HandleControl
{
public:
    Listeners<float> changed{this};

    float Value() const { return value; }
    void SetValue(float next);
    void SetRange(float least, float most);
    /// Between 0 and 1.
    float Share() const;

    MEMBERS_AND(HandleControl, fill, minValue, maxValue, wholeNumbers, value)

    void OnCreate() override { Show(); }

protected:
    float Start() const override { return Share(); }
    float Length() const override { return 0; }
    void MoveTo(float start) override;

private:
    float Fitting(float number) const;
    void Show();

    Handle<SceneObject> fill; // covers the line up to the value; an image of the type Filled is filled
    float minValue = 0, maxValue = 1;
    bool wholeNumbers = false;
    float value = 0;
};

/// Shows which part of something large is in view.
class ZCScrollBar final : public HandleControl
{
public:
    Listeners<float> changed{this};

    /// 0: the beginning is in view, 1: the end.
    float Value() const { return value; }
    void SetValue(float next);
    /// The share that is in view.
    float Size() const { return size; }
    void SetSize(float next);

    MEMBERS_AND(HandleControl, value, size)

    void OnCreate() override { Show(); }

protected:
    float Start() const override { return value * (1 - size); }
    float Length() const override { return size; }
    void MoveTo(float start) override;

private:
    void Show();

    float value = 0, size = 1;
};

#pragma once

#include "engine/controls/ZCSlider.h"
#include "engine/time/Time.h"
#include "framework/window/HotfixComponent.h"

/// A bar that fills, and then sends a request and closes.
class WorkBar : public HotfixComponent
{
protected:
    /// In seconds.
    WorkBar(float fullAt, float sendAt) : fullAt(fullAt), sendAt(sendAt) {}
    virtual void Send() = 0;

    bool AddAction() override
    {
        StartCoroutine(Wait());
        EachFrame(&WorkBar::Update);
        return true;
    }

private:
    void Update()
    {
        if (t >= sendAt) return;
        t += Time::DeltaSeconds();
        F_Slider->SetValue(t / fullAt);
        if (t < sendAt) return;
        Send();
        CloseMySelf();
    }
    /// It has no button, so it must not stay whatever happens.
    Routine Wait()
    {
        co_await Seconds(20);
        CloseMySelf();
    }

    Control<ZCSlider> F_Slider{this, "F_Slider"};
    const float fullAt, sendAt;
    float t = 0;
};

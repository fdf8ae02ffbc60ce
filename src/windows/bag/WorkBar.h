#pragma once

#include "common/DialogManager.h"
#include "engine/controls/ZCSlider.h"
#include "engine/time/Time.h"
#include "framework/window/HotfixComponent.h"
#include "save/HotManage.h"

/// A bar that fills, and then sends a request and closes.
class WorkBar : public HotfixComponent
{
protected:
    /// In seconds.
    WorkBar(float fullAt, float sendAt) : fullAt(fullAt), sendAt(sendAt) {}
    virtual int32_t Send() = 0;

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
        if (Send() == 0) DialogManager::ShowTips(HotManage::closed);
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

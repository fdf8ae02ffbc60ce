#pragma once

#include "framework/window/ZBasePlane.h"

struct noviceProperty;

/// The guide's window. It shows one step at a time: a large text, or a hole in a dark screen through which a tap
/// reaches the control below.
class NovicePlane final : public ZBasePlane
{
public:
    void Init(const Args& args) override;

    /// Gives the following step; none, and the window closes, at the chain's end.
    const noviceProperty* Next();
    const noviceProperty* GetCurNovice() const { return mNovice; }
    /// A step that waits ends when it no longer does.
    void SetIsWait(bool isWait) { mIsWait = isWait; }

private:
    const noviceProperty* SetInfo(int32_t id);
    Routine PlayFun(float seconds);
    Routine Playdelay();
    void SetBtInfo();
    /// What it points at, if that can be pressed.
    SceneObject* Target() const;
    /// The next step builds on what its button does, so it waits for as long as the player could press that.
    bool WaitsForTarget() const;
    void ClickRayButon();
    SceneObject& Part(std::string_view name) const;

    const noviceProperty* mNovice = nullptr;
    int32_t misses = 0; // taps on the hole that reached nothing
    bool mIsWait = false;
};

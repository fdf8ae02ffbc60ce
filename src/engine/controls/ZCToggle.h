#pragma once

#include "engine/controls/Pressable.h"
#include "engine/Listeners.h"

class ZCToggle;

/// Lets at most one of its toggles be on. The one going off reports before the one going on.
class ZCToggleGroup final : public Component
{
public:
    bool allowsNone = false; // a press turns the one that is on off again
    MEMBERS(allowsNone)

    ZCToggle* On() const;

private:
    friend class ZCToggle;
    std::vector<ZCToggle*> toggles; // those that take part in frames
};

/// On or off.
class ZCToggle final : public Pressable, public ClickHandler, public SubmitHandler
{
public:
    Listeners<bool> changed{this};

    bool IsOn() const { return isOn; }
    void SetOn(bool next);
    ZCToggleGroup* Group() const { return group.Get(); }
    void SetGroup(ZCToggleGroup* next);

    MEMBERS_AND(Pressable, isOn, mark, offMark, group)

    void OnCreate() override { ShowMarks(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnPointerClick(PointerEvent&) override { OnSubmit(); }
    void OnSubmit() override
    {
        if (IsInteractable()) SetOn(!isOn);
    }

private:
    void ShowMarks();
    void TurnOthersOff();

    bool isOn = false;
    Handle<SceneObject> mark, offMark; // shown while it is on, and while it is off
    Handle<ZCToggleGroup> group;
};

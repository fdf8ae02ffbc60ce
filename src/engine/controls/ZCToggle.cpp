/*
 * Switches toggles on and off and lets a group have at most one on. A toggle is in its group's
 * list only while it takes part: OnEnable and SetGroup enter it, OnDisable takes it out. SetOn
 * changes the state and the marks, then has TurnOthersOff report for the others before it reports
 * for itself.
 */
#include "engine/controls/ZCToggle.h"

#include <algorithm>

COMPONENT(ZCToggle)
COMPONENT(ZCToggleGroup)

ZCToggle* ZCToggleGroup::On() const
{
    const auto on = std::find_if(toggles.begin(), toggles.end(), [](const ZCToggle* toggle) { return toggle->IsOn(); });
    return on == toggles.end() ? nullptr : *on;
}

void ZCToggle::OnEnable()
{
    Pressable::OnEnable();
    if (!group) return;
    group->toggles.push_back(this);
    if (isOn) TurnOthersOff();
}

void ZCToggle::OnDisable()
{
    Pressable::OnDisable();
    if (group) std::erase(group->toggles, this);
}

void ZCToggle::SetGroup(ZCToggleGroup* next)
{
    if (group) std::erase(group->toggles, this);
    group = next;
    if (!group || !Object().IsActive() || !IsEnabled()) return;
    group->toggles.push_back(this);
    if (isOn) TurnOthersOff();
}

void ZCToggle::SetOn(bool next)
{
    if (isOn == next) return;
    const bool takesPart = group && Object().IsActive() && IsEnabled();
    // The one that is on can then only go off through another going on.
    if (takesPart && !next && !group->allowsNone) return;
    isOn = next;
    ShowMarks();
    if (takesPart && isOn) TurnOthersOff();
    // A listener called by TurnOthersOff may have switched this one back, and that call has
    // reported already.
    if (isOn == next) changed(next);
}

void ZCToggle::TurnOthersOff()
{
    // Goes through a copy made of handles, as a listener may change the group's list or destroy a
    // toggle on the way.
    for (const Handle<ZCToggle>& other : std::vector<Handle<ZCToggle>>(group->toggles.begin(), group->toggles.end()))
    {
        if (!other || other.Get() == this || !other->isOn) continue;
        other->isOn = false;
        other->ShowMarks();
        other->changed(false);
    }
}

void ZCToggle::ShowMarks()
{
    if (mark) mark->SetActive(isOn);
    if (offMark) offMark->SetActive(!isOn);
}

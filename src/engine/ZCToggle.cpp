/*
 * Keeps a toggle's state, its marks and its group in step. A toggle is in its group's list only
 * while enabled, and one that is on there turns the others off. `changed` is called after state
 * and marks are set.
 */
#include "engine/ZCToggle.h"

#include <algorithm>

COMPONENT(ZCToggle)
COMPONENT(ZCToggleGroup)

ZCToggle* ZCToggleGroup::On() const
{
    const auto on = std::find_if(toggles.begin(), toggles.end(), [](const ZCToggle* toggle) { return toggle->IsOn(); });
    return on == toggles.end() ? nullptr : *on;
}

void ZCToggle::OnCreate()
{
    if (group) joined = group->Get<ZCToggleGroup>();
    ShowMarks();
}

void ZCToggle::OnEnable()
{
    Pressable::OnEnable();
    if (!joined) return;
    joined->toggles.push_back(this);
    if (isOn) TurnOthersOff();
}

void ZCToggle::OnDisable()
{
    Pressable::OnDisable();
    if (joined) std::erase(joined->toggles, this);
}

void ZCToggle::SetGroup(ZCToggleGroup* next)
{
    if (joined) std::erase(joined->toggles, this);
    joined = next;
    if (!joined || !Object().IsActive() || !IsEnabled()) return;
    joined->toggles.push_back(this);
    if (isOn) TurnOthersOff();
}

void ZCToggle::SetOn(bool next)
{
    if (isOn == next) return;
    const bool takesPart = joined && Object().IsActive() && IsEnabled();
    // Here a toggle goes off only when another goes on: TurnOthersOff() sets the field directly
    // and so isn't held up.
    if (takesPart && !next && !joined->allowsNone) return;
    isOn = next;
    ShowMarks();
    if (takesPart && isOn) TurnOthersOff();
    // If a listener of another toggle has switched this one back meanwhile, the news would be
    // outdated.
    if (isOn == next) changed(next);
}

void ZCToggle::TurnOthersOff()
{
    // Handles in a copy, because listeners may destroy toggles or change the list.
    for (const Handle<ZCToggle>& other : std::vector<Handle<ZCToggle>>(joined->toggles.begin(), joined->toggles.end()))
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

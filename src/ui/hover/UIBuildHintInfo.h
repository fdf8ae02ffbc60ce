#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/ZUnitObject.h"

#include <string>

/// A tooltip beside the pointer. It opens towards the middle of the screen, never reaches below it, and goes when the
/// pointer leaves the controls. Its template has a background F_PosBg that is as large as what stands on it.
class UIBuildHintInfo final : public ZUnitObject
{
public:
    bool IsWorld = false; // the other way round: for what lies on the map
    MEMBERS(IsWorld)

    void ShowText(std::string text);

    // ---- For tooltips side by side: the backgrounds of the others. Those that are next to the pointer, which this one
    // stands beyond; and those beyond this one. The first of each kind counts until the tooltip is hidden.
    void SetOffsetValue(SceneObject* background) { otherRect = background; }
    void SetOffsetValue1(SceneObject* background) { otherRect1 = background; }
    void SetNextOffsetValue(SceneObject* background) { nextRect = background; }
    void SetNextOffsetValue1(SceneObject* background) { nextRect1 = background; }

    void OnCreate() override { BgRect = Object().Find("F_PosBg"); }
    void OnDisable() override { otherRect = nextRect = nullptr; }
    void OnLateUpdate() override;

private:
    Handle<SceneObject> BgRect, otherRect, otherRect1, nextRect, nextRect1;
};

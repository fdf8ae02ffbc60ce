#pragma once

#include "engine/scene/Routine.h"
#include "framework/ZUnitObject.h"
#include "records/saves/Map.h"

/// Something on the windows' canvas that stays over an object of the scene, and goes when that goes or is hidden.
class UIFollow : public ZUnitObject
{
public:
    void Init(SceneObject& followed);
    void Remove();

    void OnLateUpdate() override;

protected:
    /// Whether there is still something to tell.
    virtual bool IsNeeded() const { return true; }

private:
    void World2UI();

    Handle<SceneObject> mFollowObj;
};

/// The bar of a work that takes time: `Animation/Effect/ProgressBar`.
class UISlider final : public UIFollow
{
public:
    /// In seconds of the server's clock. It goes when the time is over.
    void UpdateTime(int64_t start, int64_t end) { StartRoutine(CountDown(start, end)); }

private:
    Routine CountDown(int64_t start, int64_t end);
};

/// Says that an object's yield is ready: `Animation/Effect/HarvestIcon`. It goes when that has been taken.
class UIHarvestIcon final : public UIFollow
{
public:
    using Yield = DataResourceYieldInfo::YieldInfo;

    /// Shows what the object's row yields.
    void ButtonEvent(std::shared_ptr<const Yield> yield);

private:
    bool IsNeeded() const override;

    std::shared_ptr<const Yield> mInfo;
};

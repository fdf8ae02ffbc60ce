#pragma once

#include "city/view/CameraManager.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "records/saves/Buildings.h"
#include "records/saves/CityLife.h"

/// The sign over a building that has something to collect. A tap raises the event of its kind.
class MountObject final : public ZUnitObject, public SceneEventReceiver
{
public:
    using Kinds = DataHaveBuildingInfo;

    Handle<SpriteRenderer> Icon;
    float timeCd = 0.25f; // seconds after a tap in which no sign takes another
    MEMBERS(Icon, timeCd)

    int64_t building = 0; // that it hangs over

    void SetPosition(const Vector3& place);
    /// Grey while the player lacks what the house uses up.
    void InitTaxes(const std::shared_ptr<Kinds::House>& house);
    /// `buildId` is the row of the crop's fields.
    void InitCrops(int64_t id, int32_t buildId);
    void InitProduct(const std::shared_ptr<Kinds::Building>& workshop);
    void InitSoldier(const std::shared_ptr<Kinds::Building>& camp);

    void OnClick();
    void OnSceneEvent(std::string_view name, const Arg&) override;
    void OnLateUpdate() override;
    void Clear() override { mAction = nullptr; }

private:
    /// From there to where no panel of the main screen covers it.
    static Vector2 WayOut(Vector2 pixel);
    void Show(const std::string& picture, std::function<void()> action);

    std::function<void()> mAction;
    Vector3 home;        // over its building
    Vector2 seenAt;      // that place, in pixels
    double nextLook = 0; // in seconds of real time
};

/// Counts down over a wonder until its stage is built.
class BuildingTime final : public ZUnitObject
{
public:
    Handle<TextRenderer> Num;
    MEMBERS(Num)

    void SetPosition(const Vector3& place) { Object().SetWorldPosition({place.x, place.y, place.z - 10}); }
    void SetTime(std::shared_ptr<const DataWonders::Wonders> wonder);
    void Clear() override { Timer.Stop(); }

private:
    Routine CountDown(std::shared_ptr<const DataWonders::Wonders> wonder);

    RunningRoutine Timer;
};

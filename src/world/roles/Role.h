#pragma once

#include "engine/scene/Component.h"
#include "world/roles/RoleData.h"

class FrameAnimatorModes;

/// Shows a hero, merchant or bishop on the world map: he stands or works there, or walks straight to his target, by
/// boat where there is water.
class Role final : public Component
{
public:
    void Load(RoleData data);
    const RoleData& Data() const { return mRole; }

    void OnUpdate() override;

private:
    enum Action : int32_t
    {
        Stand = 0,
        Walk = 1,
        Work = 4
    };

    void Play(Action next, int32_t facing);
    void WorldWaterModel();
    void SetPos(Vector2 pos);
    void ShowCard() const;

    RoleData mRole;
    Action action = Stand;
    int32_t orientation = 0;
    bool isOnWater = false;
    float animtime = 0; // seconds since he last looked at the ground
    Handle<FrameAnimatorModes> figure;
};

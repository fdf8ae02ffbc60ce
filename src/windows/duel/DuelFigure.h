#pragma once

#include "assets/frames/FrameAnimatorModes.h"
#include "battle/effects/LentEffect.h"
#include "engine/scene/StateAnimator.h"
#include "ui/blocks/PanelPage.h"

/// A hero on the duel's stage. His states "wo1" to "wo10" move his body, whose frames show a fitting action.
class DuelFigure final : public PanelPage
{
public:
    enum Pose : int32_t
    {
        Idle = 1,
        Ready,
        Walk,
        Victory,
        Thrust,
        Slash,
        WindUp,
        Parry,
        Hit,
        Fall
    };

    /// Begins to fetch the frames of all his poses.
    void Appear(int32_t appearance, int32_t facing);
    void StandAt(Vector2 place) { Object().SetPosition(Vector3{place.x, place.y, 0}); }
    /// A pose that he doesn't know changes nothing.
    void Play(int32_t pose, float speed = 1);
    /// Of the pose that he is in, in seconds.
    float Length() const;
    /// Over him: 2 for MP, any other for HP.
    void UseHpMpEffect(int32_t type);
    void ReleaseEffect() { moveFObj.Release(); }

private:
    /// Whether all frames of that action are here.
    bool Fetch(UnitAnimationEnum action) const;

    Control<StateAnimator> F_Poses{this, "F_Poses"};
    Control<FrameAnimatorModes> F_Frames{this, "F_Frames"};
    int32_t look = 0, direction = 0;
    LentEffect moveFObj;
};

/// An effect of the duel.
void PlayDuelSound(const char* path, float pitch = 1);

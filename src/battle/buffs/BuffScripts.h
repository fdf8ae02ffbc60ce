#pragma once

#include "battle/buffs/Buff.h"
#include "battle/effects/LentEffect.h"

/// A bubble around the unit. Whoever gives the buff brings its animator, with the clips "start", "course" and "hit".
class MagicShieldBuff final : public BuffBranch
{
public:
    using BuffBranch::BuffBranch;

    void Start() override;
    void Overlay() override;
    /// The first is a Handle of the animator.
    void SetObjects(const Args& objects) override;
    void Clear() override { AnimModes.Release(); }
    /// It has caught a blow.
    void Hit();

private:
    bool Plays(const std::string& clip) const;
    void PlayOnce(const std::string& clip);

    LentEffect AnimModes;
};

/// One effect that plays on the unit for as long as the buff lasts.
class LastingEffectBuff : public BuffBranch
{
public:
    using BuffBranch::BuffBranch;

    void Start() override { Overlay(); }
    void Overlay() override;
    void Reset() override { AnimModes.Release(); }
    void Clear() override { AnimModes.Release(); }

private:
    /// Under that node; none when there is nothing to show.
    virtual SceneObject* Load(SceneObject& node) const = 0;

    LentEffect AnimModes;
};

/// Ice around it.
class FrozenBuff final : public LastingEffectBuff
{
public:
    using LastingEffectBuff::LastingEffectBuff;

private:
    SceneObject* Load(SceneObject& node) const override;
};

/// A net over it.
class SilkFishingNetBuff final : public LastingEffectBuff
{
public:
    using LastingEffectBuff::LastingEffectBuff;

private:
    SceneObject* Load(SceneObject& node) const override;
};

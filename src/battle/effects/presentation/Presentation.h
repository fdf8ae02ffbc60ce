#pragma once

#include "battle/effects/SkillEffects.h"
#include "battle/units/Commands.h"
#include "battle/units/skills/SkillData.h"

// A new skill needs no code: its row in DB_MAGICDB.csv names up to three effects, which begin at frames of the caster's
// motion. Only for another order of things it gets a recipe in Recipes.cpp. A new effect is painted in
// content/cast/Spells.cpp.

/// One use of a skill while it is shown, and the stages that recipes are made of. It lives as long as one of its stages
/// waits, so what they are given to call may hold it by reference. Caster and target may go meanwhile.
class Presentation final : public std::enable_shared_from_this<Presentation>
{
public:
    using Then = std::function<void()>;
    using Stage = std::optional<EffectModer>; // none: it couldn't be made, and nothing hangs on it

    enum SoundSlot
    {
        CastSound,
        FlightSound,
        HitSound,
    };

    /// An effect that plays once at a point.
    struct PointStage
    {
        size_t entry = 1;
        Vector2 at = {};
        int facing = 0;
        const char* name = "skill2";
        float speed = 0;
        bool isInitPos = false;
        EAffect affect = EffectAttribute::touchesNobody;
    };
    /// One that flies from the caster.
    struct CourseStage
    {
        size_t entry = 1;
        Vector2 to = {}; // zero: until it touches its target
        EAffect affect = EAffect::None;
        float reach = 10;
    };

    Presentation(const USCommand& command, const SkillData& skillData, Unit* caster);

    /// Whether the skill has so many effects at its level.
    bool Has(size_t entries) const { return effects && effects->size() >= entries; }
    bool HasLevel() const { return effects != nullptr; }
    /// Of that effect, for whoever needs more than the stages below.
    SkillEffect Wanted(size_t entry) const;
    UnitAnimationEnum Motion() const;
    float MotionTime() const;

    // ---- Stages. One without its entry isn't made, and has no sound.
    /// The first effect, on the caster.
    Stage Cast(int life = 20, EAffect affect = EffectAttribute::touchesNobody) const;
    Stage Point(const PointStage& point) const;
    Stage Course(const CourseStage& course, bool sounds = true) const;
    /// Where a missile has come down.
    Stage Hit(size_t entry, Vector2 at, SceneObject* on = nullptr) const;

    // ---- What follows them
    /// When it has played, it is put away and `then` is called.
    void AtEnd(const Stage& stage, Then then = {});
    void AtHalf(const Stage& stage, Then then);
    /// A missile has ended, wherever that is.
    void AtFinish(const Stage& stage, std::function<void(Vector2 at)> then);
    void AtCollide(const Stage& stage, std::function<void(Vector2 at, Unit* touched)> then);
    void After(float seconds, Then then, int times = 1);
    /// For a motion: it has ended.
    AnimatorModePtr AtMotionEnd(Then then);

    void PlayMotion(AnimatorModePtr attached = nullptr) const;
    void Sound(SoundSlot slot) const;
    void ShowResults() const;
    /// When the motion is over.
    void TimeResults();

    const USCommand command;
    const int Id;
    const SkillData mSkillData; // at the level whose effects are shown
    const Handle<Unit> Owner, Target;
    const Vector2 tempMousePosition; // that was aimed at
    Vector2 CenterPos;               // of the caster, when he began
    int orientation;

private:
    /// Keeps it alive for as long as the callback is kept.
    template <class Call>
    auto Keeping(Call call)
    {
        return [self = shared_from_this(), call = std::move(call)](auto&&... args) { call(args...); };
    }

    const std::vector<S255_EFFECT_Data>* effects = nullptr;
};

// How each skill is shown: a chain of stages, one of which shows the server's results. A skill that isn't listed at
// the end of this file is played as its row says (TablePlayer.cpp).

#include "assets/frames/AnimatorUtility.h"
#include "assets/remote/SpriteMsg.h"
#include "audio/ZTAudio.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/presentation/Presentation.h"
#include "battle/effects/presentation/TempleSkills.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/units/Unit.h"
#include "config/tables/EffectTables.h"
#include "engine/Random.h"

namespace
{
using Show = Presentation;
using TempleSkills::IsInTemple;
constexpr int untilItEnds = 0; // an effect's life

// ---- Pieces

/// The usual shape: an effect on the caster during his motion, and `then` when it has played.
void CastThen(Show& show, Show::Then then, int life = 20)
{
    // `then` waits for the effect, not for the motion. A skill without a first effect still makes
    // its motion, but `then` is never called, nor any results shown from it.
    show.AtEnd(show.Cast(life), std::move(then));
    show.PlayMotion();
}

/// Only the player's own character is heard at every blow.
void SoundOwnBlow(const Show& show, Show::SoundSlot sometimes)
{
    if (!show.Owner || show.Owner->Camp != EBattleCamp::F) return;
    show.Sound(Show::CastSound);
    if (show.Target && Random::Range(0, 4) == 0) show.Sound(sometimes);
}

// The temple is asked about when the stage fires, not when the skill begins. `strike` is a plain
// function pointer, so a lambda passed here can't capture anything.
void ResultsOrInTemple(Show& show, void (*strike)(const Show&))
{
    if (IsInTemple())
        strike(show);
    else
        show.ShowResults();
}

// Uses the default entry 1, the skill's second effect, at the place where the caster began.
Show::Stage AtCaster(const Show& show) { return show.Point({.at = show.CenterPos, .facing = show.orientation}); }

void ShowsResults(Show& show, const Show::Stage& stage)
{
    // Results come as the stage begins, and the effect is put away when it ends. Without a stage
    // there are no results.
    if (stage) show.ShowResults();
    show.AtEnd(stage);
}

Show::Stage WhereItLands(const Show& show, EAffect affect)
{
    // Also entry 1: for thrown things entry 0 is the missile itself, and the second effect is its
    // landing.
    return show.Point({.at = show.tempMousePosition, .facing = show.orientation, .name = "skill1", .affect = affect});
}

/// A missile at the target, and an effect on whomever it touches.
void StickingMissile(Show& show, std::function<void(const Show::Stage& hit)> then)
{
    // Holds `then` by value, because it is called long after this function has returned. `show`
    // may be held by reference, as the stage's callback keeps it alive.
    const auto strike = [&show, then](Vector2 at, const Unit* touched)
    {
        // If the touched unit can't be found, the caster carries the effect; if he is gone too, it
        // stands free at the point of contact.
        const Unit* carrier = touched ? touched : show.Owner.Get();
        // Without a third effect `then` isn't called, and so neither results nor a freeze follow.
        if (show.Has(3)) then(show.Hit(2, at, carrier ? carrier->F_Effect.Get() : nullptr));
    };
    CastThen(show, [&show, strike]
             { show.AtCollide(show.Course({.to = EffectManage::GetTargetPoint(show.Target.Get())}), strike); });
}

// ---- Blows

void PlainBlow(Show& show)
{
    // Before the check of the caster, so that the results show even if he is gone.
    show.TimeResults();
    if (!show.Owner) return;
    SoundOwnBlow(show, Show::HitSound);
    ZTAudio* audio = ZTAudio::FindInstance();
    // A cry or clash on top of the usual sound, for some of the basic attacks and only for these
    // kinds of unit.
    if (show.Id == BasicAttack::reported && Random::Range(0, 2) == 0 && audio)
    {
        const EActorType kind = show.Owner->ActorType;
        if (kind == EActorType::HERO || kind == EActorType::SOLDIER) audio->PlayEffectAudio("Music/Sword");
        if (kind == EActorType::SLGMon) audio->PlayEffectAudio("Music/AnimalAttack");
    }
    show.PlayMotion();
}

void ChargedBlow(Show& show)
{
    show.AtEnd(show.Cast(untilItEnds, EAffect::None));
    // Timed by the motion and not by the effect, unlike in CastThen, so the results come even if
    // the skill has no effect.
    show.TimeResults();
    show.PlayMotion();
}

/// Its effect goes frame by frame with the motion.
void TrailingBlow(Show& show)
{
    // The effect travels inside the mode given to PlayMotion instead of being a stage of its own.
    // If the skill has none, the mode stays empty and the motion plays alone.
    const auto attached = std::make_shared<AnimatorMode>();
    if (show.Has(1))
    {
        show.Sound(Show::CastSound);
        const int style = show.Wanted(0).effect_data.id, motion = static_cast<int>(show.Motion());
        attached->animEffectData = {
            .root = {},
            .animation = SpriteMsg::Instance().GetEffectAnimationData(4, style, motion, show.MotionTime()),
            .otherEffectData = {.effectId = style, .playCount = 1, .animType = 1},
            .effectPro = &DB_EFFECT_STYLEAsset::Instance().GetProperty(style)};
        // These act at once, while the results below wait for the motion.
        if (IsInTemple() && (show.Id == 52 || show.Id == 55)) TempleSkills::StrikeLine(show, 5);
        if (IsInTemple() && show.Id == 39) TempleSkills::Paralyse(show);
    }
    show.TimeResults();
    show.PlayMotion(attached);
}

void Dash(Show& show)
{
    show.Sound(Show::CastSound);
    // A fixed delay, because no motion is played whose length could be waited for.
    show.After(0.1f, [&show] { show.ShowResults(); });
    if (show.Owner) show.Owner->SendStateMessage(FSM_IDLE);
}

// ---- An effect on the caster, and no other

void Gesture(Show& show) { CastThen(show, {}); }

void GestureWithEcho(Show& show)
{
    // The end of the effect brings a sound but no results.
    CastThen(show, [&show] { show.Sound(Show::HitSound); });
}

void Spell(Show& show)
{
    CastThen(show, [&show] { show.ShowResults(); });
}

void LongSpell(Show& show)
{
    // The same as Spell but for the effect's life, which is 0 here instead of 20.
    CastThen(show, [&show] { show.ShowResults(); }, untilItEnds);
}

/// Its three effects are the looks of the shield, if the caster has that buff at the end of his motion.
void Shield(Show& show)
{
    const auto raise = [&show]
    {
        // Looked up when the motion is over, so caster and buff are checked then and not when the
        // skill begins.
        Buff* buff = show.Owner ? show.Owner->mActorBuff->FindBuff(ATT_PLAYTIMESTAMP_BUBBLEDEFENCE) : nullptr;
        if (!buff || !show.Has(3)) return;
        FrameAnimatorModes& bubble = EffectManage::CreateEffect(show.Owner->F_Effect.Get(), TypePlayModel::SCENE);
        // Counts along with the clips: "start" takes effect 0, "course" 1 and "hit" 2, which is
        // why all three must exist.
        size_t entry = 0;
        for (const char* clip : {"start", "course", "hit"})
            bubble.AddAnimator(
                AnimatorUtility::CreateAnimatorMode(clip, show.Wanted(entry++).effect_data, show.MotionTime()));
        // The buff gets the bubble before Overlay is called on it.
        buff->SetObjects({Handle(&bubble)});
        buff->Overlay();
    };
    show.Sound(Show::CastSound);
    show.After(show.MotionTime(), raise);
    show.PlayMotion();
}

void Repel(Show& show)
{
    const Show::Stage cast = show.Cast(untilItEnds);
    show.AtEnd(cast);
    // Pushes back as the effect begins, not when it ends, and not at all if the effect couldn't be
    // made.
    if (cast && IsInTemple()) TempleSkills::KnockBack(show);
    show.PlayMotion();
}

void Beam(Show& show)
{
    // The lambda fixes the length 8, as ResultsOrInTemple passes nothing but the show.
    CastThen(show, [&show] { ResultsOrInTemple(show, [](const Show& beam) { TempleSkills::StrikeLine(beam, 8); }); });
}

void Nova(Show& show)
{
    CastThen(show, [&show] { ResultsOrInTemple(show, TempleSkills::StrikeWide); }, untilItEnds);
}

void Roar(Show& show)
{
    // Outside the temple nothing follows the effect, not even results.
    const auto paralyse = [&show]
    {
        if (IsInTemple()) TempleSkills::ParalyseField(show);
    };
    CastThen(show, paralyse, untilItEnds);
}

void Blink(Show& show)
{
    show.AtEnd(show.Cast(untilItEnds, EAffect::None),
               [&show]
               {
                   show.ShowResults();
                   // The caster may have gone while the effect played. If he is there, his walk is
                   // stopped before he is put at the point aimed at.
                   if (!show.Owner) return;
                   show.Owner->StopMove();
                   show.Owner->SetPos(show.tempMousePosition);
               });
    show.PlayMotion();
}

// ---- A second effect follows the first

void Strike(Show& show)
{
    CastThen(show,
             [&show]
             {
                 // The results don't depend on this second effect: without it AtEnd does nothing
                 // and they are still shown.
                 show.AtEnd(AtCaster(show));
                 show.ShowResults();
             });
}

/// Without its second effect it shows no results.
void Smite(Show& show)
{
    CastThen(show,
             [&show]
             {
                 if (show.Has(2)) show.ShowResults();
                 show.AtEnd(AtCaster(show));
             });
}

void Pull(Show& show)
{
    // Runs at the end of the second effect, so both units are checked again by then. The target is
    // stopped and made idle before it is placed in front of the caster, one step in the direction
    // of the skill. Without a second effect nobody is pulled.
    const auto pull = [&show]
    {
        if (!show.Owner || !show.Target) return;
        show.Target->StopMove();
        show.Target->SendStateMessage(FSM_IDLE);
        show.Target->SetPos(MapManage::GetDirDictPosition(show.Owner->Pos(), show.orientation, 1));
    };
    CastThen(show,
             [&show, pull]
             {
                 if (show.Has(2)) show.ShowResults();
                 show.AtEnd(AtCaster(show), pull);
             });
}

void Drain(Show& show)
{
    CastThen(show,
             [&show]
             {
                 // The third effect needs a target, while the second and the results come without
                 // one as well. Both effects start at the caster's place.
                 if (show.Target)
                     show.AtEnd(
                         show.Point({.entry = 2, .at = show.CenterPos, .facing = show.orientation, .isInitPos = true}));
                 show.AtEnd(AtCaster(show));
                 ResultsOrInTemple(show, TempleSkills::StealLife);
             });
}

void Quake(Show& show)
{
    CastThen(show,
             [&show]
             {
                 // Lands at the point aimed at; the results show in the same moment, with or
                 // without this effect.
                 show.AtEnd(show.Point({.at = show.tempMousePosition, .speed = 2.5f}));
                 show.ShowResults();
             });
}

/// Its results show in the middle of its second effect.
void Shower(Show& show)
{
    CastThen(show,
             [&show]
             {
                 const Show::Stage shower = show.Point({.at = show.tempMousePosition});
                 // Hung on the stage, so there are no results if the second effect is missing.
                 show.AtHalf(shower, [&show] { show.ShowResults(); });
                 show.AtEnd(shower);
             });
}

/// And these at its end.
void Storm(Show& show)
{
    // Copied into the callbacks below, since this function returns long before the second effect
    // has ended.
    const auto strike = [&show] { ResultsOrInTemple(show, TempleSkills::StrikeNear); };
    CastThen(show, [&show, strike] { show.AtEnd(show.Point({.at = show.tempMousePosition, .speed = 1}), strike); });
}

/// The server says which way its second effect points.
void TurnedStrike(Show& show)
{
    // A negative style counts as 0: -1 points to 0, and 3 stays 3.
    const Show::PointStage point{.at = show.tempMousePosition, .facing = std::max(show.command.style, 0)};
    CastThen(show, [&show, point] { ShowsResults(show, show.Point(point)); });
}

void Marking(Show& show)
{
    CastThen(show,
             [&show]
             {
                 // Acts only in the temple and only with a second effect; elsewhere the skill ends
                 // with its first effect.
                 if (IsInTemple() && show.Has(2)) TempleSkills::StrikeAndMark(show);
             });
}

void FireWall(Show& show)
{
    CastThen(show,
             [&show]
             {
                 if (!IsInTemple() || !show.Has(2)) return;
                 // Sounded once for the whole wall, before it is laid.
                 show.Sound(Show::FlightSound);
                 TempleSkills::LayFireWall(show);
             });
}

/// Nothing is seen of the caster.
void Ambush(Show& show)
{
    if (!show.Has(1)) return;
    show.After(0.2f,
               [&show]
               {
                   // A target that has gone in these 0.2 seconds leaves just the sound, with no
                   // effect and no results.
                   if (!show.Target) return show.Sound(Show::HitSound);
                   show.AtEnd(show.Point({.entry = 0, .at = show.Target->CenterPos(), .facing = show.orientation}),
                              [&show] { show.ShowResults(); });
               });
}

// ---- Missiles

void Missile(Show& show)
{
    // The third effect marks the landing, and the results come with it, or not at all if it is
    // missing.
    const auto land = [&show](Vector2 at) { ShowsResults(show, show.Hit(2, at)); };
    CastThen(show,
             [&show, land]
             {
                 const Show::Stage missile = show.Course({});
                 // Without a target at this moment the missile still flies, but nothing happens
                 // where it ends.
                 if (show.Target) show.AtFinish(missile, land);
             });
}

/// It bursts with or without a target.
void BurstingMissile(Show& show)
{
    const auto land = [&show](Vector2 at)
    {
        // Asked separately, though Hit checks the same: the results are shown just before the
        // effect is made.
        if (show.Has(3)) show.ShowResults();
        show.AtEnd(show.Hit(2, at));
    };
    CastThen(show, [&show, land] { show.AtFinish(show.Course({}), land); });
}

void FrostMissile(Show& show)
{
    StickingMissile(show,
                    [&show](const Show::Stage& hit)
                    {
                        show.AtEnd(hit);
                        // Follows as soon as the effect on the touched unit has begun, without
                        // waiting for its end.
                        ResultsOrInTemple(show, TempleSkills::Freeze);
                    });
}

void SlowMissile(Show& show)
{
    // Here the results wait until the effect on the touched unit has played.
    StickingMissile(show, [&show](const Show::Stage& hit) { show.AtEnd(hit, [&show] { show.ShowResults(); }); });
}

void Volley(Show& show)
{
    // Each missile shows the results at its own end, so a volley can show them several times. The
    // missiles are silent, as the flight sound is played once below.
    const auto shoot = [&show]
    { show.AtFinish(show.Course({.reach = 2.5f}, false), [&show](Vector2) { show.ShowResults(); }); };
    const Show::Stage cast = show.Cast();
    show.AtHalf(cast,
                [&show, shoot]
                {
                    if (!show.Has(2)) return;
                    show.Sound(Show::FlightSound);
                    // Wanted lets the missiles start from CenterPos. The caster may have moved
                    // during the first half of the effect, so it is brought up to date.
                    if (show.Owner) show.CenterPos = show.Owner->CenterPos();
                    // Four missiles, one every 0.04 seconds, so the last leaves about 0.16 seconds
                    // after the middle of the effect.
                    show.After(0.04f, shoot, 4);
                });
    show.AtEnd(cast);
    show.PlayMotion();
}

/// It leaves when the motion is over.
void Throw(Show& show)
{
    // This skill has no effect on the caster, so the missile is entry 0 and its landing entry 1,
    // not 2.
    const auto land = [&show](Vector2 at) { ShowsResults(show, show.Hit(1, at)); };
    // The missile hangs on the motion: without a caster no motion is played, and nothing is
    // thrown.
    show.PlayMotion(show.AtMotionEnd([&show, land] { show.AtFinish(show.Course({.entry = 0}), land); }));
}

void ThrowAtPoint(Show& show)
{
    // Leaves together with the motion. It touches nobody, so it ends at the point aimed at and not
    // at a unit on the way.
    show.AtFinish(show.Course({.entry = 0, .to = show.tempMousePosition, .affect = EffectAttribute::touchesNobody}),
                  [&show](Vector2) { ShowsResults(show, WhereItLands(show, EAffect::None)); });
    show.PlayMotion();
}

void HarmlessThrow(Show& show)
{
    // Takes the place of the flight sound, which is switched off for the missile below. The
    // landing brings no results.
    if (show.Has(1)) show.Sound(Show::CastSound);
    const Show::CourseStage course{.entry = 0, .to = show.tempMousePosition, .affect = EffectAttribute::touchesNobody};
    show.AtFinish(show.Course(course, false), [&show](Vector2) { show.AtEnd(WhereItLands(show, EAffect::None)); });
    show.PlayMotion();
}

/// Only people make its motion.
void LateThrow(Show& show)
{
    constexpr int person = 1;
    const auto land = [&show](Vector2) { ShowsResults(show, WhereItLands(show, EffectAttribute::touchesNobody)); };
    // The missile starts after a fixed 0.4 seconds, whether or not there is a caster to make the
    // motion.
    show.After(
        0.4f, [&show, land]
        { show.AtFinish(show.Course({.entry = 0, .to = show.tempMousePosition, .affect = EAffect::Enem}), land); });
    if (const Unit* caster = show.Owner.Get())
        caster->mUnitAnimation->Play(person, caster->haveClothingId, show.Motion(), 1, nullptr, show.MotionTime(), {});
}

// ---- Which skill has which

void WithoutRecipe(Show& show)
{
    // A skill with effects at its level is left entirely to its row. What remains is a skill that
    // only gives a buff, which shows its results at once and makes no motion, and one without
    // effects, whose results wait for the end of the motion.
    const bool isOnlyBuff = show.mSkillData.launch_mode == LaunchMode::OnlyBuff;
    if (!isOnlyBuff && show.HasLevel())
        return EffectManage::PlayEffect(show.command, show.mSkillData, show.CenterPos, show.tempMousePosition,
                                        show.orientation, show.Owner.Get());
    if (isOnlyBuff)
        show.ShowResults();
    else
        show.TimeResults();
    SoundOwnBlow(show, Show::FlightSound);
    if (!isOnlyBuff) show.PlayMotion();
}

struct Recipe
{
    void (*play)(Show&);
    std::vector<int> skills;
};

// Searched from the top, and the first recipe that lists the skill wins. No skill stands here
// twice; a second entry would have no effect.
const Recipe recipes[] = {
    {PlainBlow, {1, 67, 68, 69, 70, 71, 72, 73, 74, 75, 76, 77}},
    {Missile, {2, 6}},
    {Strike, {3, 7, 12, 21, 33, 34, 35, 44, 47, 50, 54}},
    {ChargedBlow, {4, 5, 48}},
    {TrailingBlow, {8, 13, 26, 27, 39, 41, 42, 52, 55}},
    {Repel, {9, 46}},
    {Volley, {10}},
    {Beam, {11}},
    {Throw, {14}},
    {ThrowAtPoint, {15, 16, 37}},
    {GestureWithEcho, {17}},
    {Gesture, {18, 31, 51, 62, 64, 66}},
    {Spell, {19}},
    {LateThrow, {20}},
    {LongSpell, {22}},
    {FireWall, {23}},
    {Quake, {24}},
    {Nova, {25}},
    {Dash, {28}},
    {Shower, {29, 30}},
    {Shield, {32, 61}},
    {Marking, {36}},
    {Storm, {38}},
    {Roar, {40}},
    {FrostMissile, {43}},
    {HarmlessThrow, {49}},
    {Drain, {53}},
    {Pull, {59}},
    {Blink, {60}},
    {Smite, {65, 78, 79, 80, 82, 83}},
    {SlowMissile, {81}},
    {BurstingMissile, {1001, 1002}},
    {Ambush, {5907}},
    {TurnedStrike, {6037}},
};
} // namespace

void EffectManage::PlaySkill(USCommand& command, const SkillData& skillData, Unit* Owner)
{
    // Changed before the show is made, since that copies the command and the id. The command is
    // the caller's own, so he sees the new id as well.
    if (command.skillId == BasicAttack::ofCharacter) command.skillId = BasicAttack::reported;
    // Must be a shared pointer, because the callbacks take their share from it. This one ends with
    // the function; from then on the show lives by its waiting stages and timers, and goes at once
    // if a recipe has hung up none.
    const auto show = std::make_shared<Presentation>(command, skillData, Owner);
    for (const Recipe& recipe : recipes)
        if (std::ranges::count(recipe.skills, show->Id) > 0) return recipe.play(*show);
    WithoutRecipe(*show);
}

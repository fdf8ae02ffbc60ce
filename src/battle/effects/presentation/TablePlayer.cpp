/*
 * Plays a skill command from its table row. PlayEffect builds a shared TablePlayer, whose
 * constructor picks the effects and the target point and whose Play hangs one event per effect on
 * the caster's motion. Each event calls Begin, which passes the effect to Fly, Land or Stay by its
 * type, and the effect that is last in the list shows the results from its closing callback.
 * Nothing else holds the player, so the events, timers and animation callbacks keep it alive by
 * capturing it.
 */
#include "battle/effects/SkillEffects.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"
#include "engine/Listeners.h"
#include "framework/Debuge.h"

#include <fmt/format.h>
#include <span>

namespace
{
/// Shows a skill as its row says: up to three effects, each from a frame of the caster's motion on. The results show
/// when the last has ended.
class TablePlayer final : public std::enable_shared_from_this<TablePlayer>
{
public:
    TablePlayer(const USCommand& command, const SkillData& skill, Vector2 centre, Vector2 aim, int orientation,
                Unit* caster);
    void Play();

private:
    // The values 0, 1 and 2 are compared with the type number in the table's rows, so their order
    // must not change. An effect of another type starts nothing in Begin.
    enum EntryType
    {
        OnCaster,
        Flying,
        AtTarget,
    };

    void PlayEvents(const AnimatorModePtr& mode);
    void Begin(size_t entry);
    void Stay(size_t entry, const SkillEffect& wanted);
    void Fly(size_t entry);
    void Land(size_t entry);
    SkillEffect Wanted(size_t entry) const;
    void Sound(int index, bool mayBeLocal = true) const;
    bool IsLast(size_t entry) const { return entry + 1 == effects.size(); }
    void ShowResults() const { EffectManage::ShowDamage(command.tag, &skill, caster.Get(), target.Get()); }

    USCommand command;
    SkillData skill;
    Vector2 centre, aim, targetPoint;
    int orientation;
    Handle<Unit> caster, target;
    // A view into the table's row, not a copy, so the row must outlive this player.
    std::span<const S255_EFFECT_Data> effects;
    std::optional<size_t> waiting; // for a missile to arrive
};

TablePlayer::TablePlayer(const USCommand& command, const SkillData& skill, Vector2 centre, Vector2 aim, int orientation,
                         Unit* caster)
    : command(command), skill(skill), centre(centre), aim(aim), orientation(orientation), caster(caster),
      target(command.targetId != 0 ? ZTInput::FindUnit(command.targetId) : nullptr)
{
    // One positive coordinate is enough: cell (0, 7) counts, while (0, 0) sets no point.
    if (command.centerPosX > 0 || command.centerPosY > 0)
        targetPoint = MapManage::CellToWorld(command.centerPosX, command.centerPosY);
    // A target that was found wins over the command's cell, provided there is a caster too.
    if (target && caster) targetPoint = target->Pos();

    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(command.skillId);
    if (row && row->EFFECTDict.contains(skill.lv))
        effects = row->EFFECTDict.at(skill.lv).S255_EFFECT;
    else
        Debuge::LogError(fmt::format("技能{}没有等级{}的特效", command.skillId, skill.lv));
    // A row or level that wasn't found leaves the list empty. first() may not ask for more than
    // the span holds, hence the min: 5 effects become 3, and 2 stay 2.
    effects = effects.first(std::min<size_t>(effects.size(), 3));
}

void TablePlayer::Play()
{
    const auto self = shared_from_this();
    if (caster && caster->ActorType != EActorType::PLAYER && command.animDir >= 0)
        caster->SetOrientation(command.animDir);
    // With no effect there is no closing callback to show the results, so a timer does it after
    // half the action's time.
    if (effects.empty())
        ZTTimer::Instance().Register(
            EffectManage::AnimatorEffectCD(skill.action, caster.Get()) / 2, [self] { self->ShowResults(); }, 1);

    const auto mode = std::make_shared<AnimatorMode>();
    for (size_t i = 0; i < effects.size(); ++i)
        mode->AddEvent(effects[i].delayframCount, [self, i](AnimatorMode*) { self->Begin(i); });
    if (effects.size() == 3) Sound(2);
    PlayEvents(mode);
}

// Runs the events in one of three ways: at once and in order without a caster, by the frames of
// the motion, or by timers when the command wants no motion. The callbacks may get a null mode, so
// they must not use their argument.
void TablePlayer::PlayEvents(const AnimatorModePtr& mode)
{
    if (!caster)
    {
        for (const AnimatorMode::AnimatorEvent& event : mode->events) event.CallBack(nullptr);
        return;
    }
    // Comes after the branch for a missing caster: there the effects still start, here neither
    // motion nor effects do.
    if (skill.launch_mode == LaunchMode::OnlyBuff) return;
    const float motionTime = EffectManage::AnimatorEffectCD(skill.action, caster.Get());
    if (!command.isNoPlay)
    {
        caster->mUnitAnimation->Reset();
        return caster->mUnitAnimation->Play(EffectManage::GetSkillMotion(skill.action, command.action, caster.Get()), 1,
                                            motionTime, mode);
    }
    for (const AnimatorMode::AnimatorEvent& event : mode->events)
    {
        // A frame counts 0.08 seconds and frame 0 becomes 0.5, but no event waits longer than the
        // motion: frame 10 gives 0.8, cut to 0.6 if the motion takes 0.6.
        const float delay = event.frameCont > 0 ? static_cast<float>(event.frameCont) * 0.08f : 0.5f;
        ZTTimer::Instance().Register(std::min(motionTime, delay), std::bind(event.CallBack, nullptr), 1);
    }
}

// An effect at the target lands at once unless the one before it flies; then it is noted in
// `waiting` for the missile's end. With OnCaster, Flying, AtTarget, Begin(2) sets `waiting` to 2
// and the OnFinish set in Fly(1) calls Land(2).
void TablePlayer::Begin(size_t entry)
{
    const int type = effects[entry].type;
    if (type == Flying) Fly(entry);
    if (type == AtTarget && entry > 0) waiting = entry;
    if (type == AtTarget && (entry == 0 || effects[entry - 1].type != Flying)) Land(entry);
    if (type != OnCaster) return;

    // The first effect's sound is never played as a local one, whatever IsLocalPlayMusic says.
    Sound(0, entry > 0);
    SkillEffect cast = Wanted(entry);
    cast.orientation = orientation;
    cast.parent = caster ? caster->F_Effect.Get() : nullptr;
    Stay(entry, cast);
}

void TablePlayer::Fly(size_t entry)
{
    Sound(1);
    SkillEffect missile = Wanted(entry);
    missile.attr = {
        .fly = EFlyType::LINE, .fly_speed = EffectManage::GetFlySpeed(), .fly_dis = 10, .affect = EAffect::None};
    missile.orientation = missile.playCount = -1;
    const auto made = EffectManage::SetCourseEffect(missile);
    if (!made) return;
    made->animMode->OnFinish = [self = shared_from_this(), entry](AnimatorMode*)
    {
        if (self->IsLast(entry))
            self->ShowResults();
        else if (self->waiting)
            self->Land(*self->waiting);
    };
}

void TablePlayer::Land(size_t entry)
{
    Sound(2);
    SkillEffect hit = Wanted(entry);
    hit.attr = {.fly_speed = 1, .fly_dis = 2.5f, .last_time = 0};
    // Wanted puts an effect at `centre`, so a hit has to be moved to the point that the
    // constructor found.
    hit.birthPos = targetPoint;
    Stay(entry, hit);
}

void TablePlayer::Stay(size_t entry, const SkillEffect& wanted)
{
    const auto made = EffectManage::SetSelfOrTargetEffect(wanted);
    if (!made) return;
    const bool isCasterAlone = entry == 0 && effects[0].type == OnCaster;
    made->animMode->OnEnd = [self = shared_from_this(), entry, isCasterAlone, effect = made->effectBase](AnimatorMode*)
    {
        // Applies to a skill whose one effect is on the caster: its results go out without a
        // target, so the target must be cleared before ShowResults reads it.
        if (isCasterAlone && self->IsLast(entry)) self->target = nullptr;
        if (self->IsLast(entry)) self->ShowResults();
        effect->SwitchState(EEffectState::Dead);
    };
}

// The values that all three kinds of effect share; the callers then change their own copy. Caster
// and target are read from their handles at each call, since an effect may begin well after the
// command.
SkillEffect TablePlayer::Wanted(size_t entry) const
{
    return {.skillId = command.skillId,
            .skillData = skill,
            .effect_data = effects[entry],
            .Owner = caster.Get(),
            .Target = target.Get(),
            .birthPos = centre,
            .tempMousePosition = aim};
}

void TablePlayer::Sound(int index, bool mayBeLocal) const
{
    MusicMsg::Instance().PlaySkillSound(EffectManage::MusicName(command.skillId, index, nullptr),
                                        mayBeLocal && EffectManage::IsLocalPlayMusic(command.skillId, index));
}
} // namespace

void EffectManage::PlayEffect(const USCommand& command, const SkillData& mSkillData, Vector2 CenterPos,
                              Vector2 tempMousePosition, int orientation, Unit* Owner)
{
    // shared_from_this in Play needs a shared owner, so the player can't be a plain local object.
    std::make_shared<TablePlayer>(command, mSkillData, CenterPos, tempMousePosition, orientation, Owner)->Play();
}

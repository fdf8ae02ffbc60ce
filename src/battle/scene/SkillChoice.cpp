/*
 * Decides which skill the player's character casts next and keeps the list of those switched on.
 * UpdateAutoAttackSkill handles one thing at a time: a queued skill goes before automatic casting,
 * and that before a move put off by StopAutoAttackSkill. Automatic casting in turn prefers skills
 * from on_off_skillID, whose order SortByCooldown sets.
 */
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/skills/UnitSkill.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "config/tables/SkillTables.h"
#include "framework/Debuge.h"

namespace
{
UnitSkill* SkillsOf(const Unit* unit) { return unit ? unit->GetActorSkill() : nullptr; }

/// The longest cooldown first. Those that he doesn't have drop out, if he has at least two.
void SortByCooldown(std::vector<int32_t>& ids, const UnitSkill& skills)
{
    std::vector<int32_t> known = ids;
    // Must precede the sort, which follows the pointer from GetSkill without a check.
    std::erase_if(known, [&](int32_t id) { return !skills.GetSkill(id); });
    // Equal cooldowns are ordered by the higher id: ids 3, 7 and 9 with cooldowns 5, 12 and 12
    // become 9, 7, 3.
    std::ranges::sort(known, std::greater(), [&](int32_t id) { return std::pair(skills.GetSkill(id)->CD(), id); });
    if (known.size() >= 2) ids = known;
}
} // namespace

ECommandReply ZTInput::OnCastSkill(int32_t skillId)
{
    return character ? character->Command(USCommand{.skillId = skillId}) : ECommandReply::N;
}

ECommandReply ZTInput::OnCastSkill(ESkillPos slot)
{
    return character ? character->Command(USCommand{.Pos = slot}) : ECommandReply::N;
}

void ZTInput::AutoAttackSkill()
{
    if (autoAttackSkillID >= 1) OnCastSkill(autoAttackSkillID);
}

void ZTInput::StopAutoAttackSkill(Vector2 to, bool isRun, UnitMoveType moveType)
{
    // The repeated move passes false for the effect, since the first call shows the marker itself.
    if (std::exchange(autoAttackSkillID, 0) >= 1) WaitMoveAction = [=, this] { Move(to, isRun, moveType, false); };
}

void ZTInput::UpdateAutoAttackSkill()
{
    MainUint* me = mainUint();
    if (!SkillsOf(me)) return;
    if (changetSkillID >= 1) return CastQueuedSkill(*me);
    if (autoAttackSkillID >= 1) return CastAutomatically(*me);
    // The move waits until no cast is in progress, or one is merely being readied, which is then
    // stopped.
    if (!WaitMoveAction || (me->skillStatus != SkillStatus::None && me->skillStatus != SkillStatus::ReadySkill)) return;
    // Emptied before the call, so that the move runs once and may itself store another.
    const auto move = std::exchange(WaitMoveAction, nullptr);
    me->StopUseSKill();
    move();
}

void ZTInput::CastQueuedSkill(MainUint& me)
{
    // Taken off the queue first and put back only if the cast was refused while another skill is
    // in use. If it is unknown, cooling down or refused for some other reason, it is dropped.
    const int32_t skillId = std::exchange(changetSkillID, 0);
    const USkillTree* skill = me.GetActorSkill()->GetSkill(skillId);
    if (!skill || skill->GetSkillCD() > 0)
        Debuge::Log(fmt::format("使用选中技能取消{}", skillId));
    else if (OnCastSkill(skillId) == ECommandReply::Y)
        Debuge::Log(fmt::format("使用选中技能{}", skillId));
    else if (me.skillStatus == SkillStatus::UseSkill)
        changetSkillID = skillId;
}

void ZTInput::CastAutomatically(MainUint& me)
{
    if (me.FSM() == FSM_RUN || me.skillStatus == SkillStatus::UseSkill) return;
    // Skills that are switched on go before the chosen one. Mind the name: here and below, a true
    // IsCantUseSkill is what leads to the cast.
    if (const int32_t switchedOn = GetCantUseOnOffSkill())
    {
        Debuge::Log(fmt::format("autoAttackSkillID使用开关型技能{}", switchedOn));
        OnCastSkill(switchedOn);
    }
    else if (me.GetActorSkill()->IsCantUseSkill(autoAttackSkillID))
        OnCastSkill(autoAttackSkillID);
}

void ZTInput::OnOffSkill(int32_t skillId)
{
    // Nothing erased means that it wasn't listed, so this call switches it on; otherwise the
    // erasing has already switched it off.
    const bool isOn = std::erase(on_off_skillID, skillId) == 0;
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(skillId);
    if (row && DataManager::Instance().usePlatform == PlatformEnum::MOBILE)
        DialogManager::ShowTips(isOn ? "开启{0}" : "关闭{0}", {ZCommonFunction::TranslationString(row->S16_MAGNAME)});
    if (!isOn) return;
    on_off_skillID.push_back(skillId);
    // May drop the id just added, if the character lacks that skill but has two others of the
    // list.
    if (const UnitSkill* skills = SkillsOf(character.Get())) SortByCooldown(on_off_skillID, *skills);
}

bool ZTInput::GetOnOffSkillStatue(int32_t skillId) const { return std::ranges::count(on_off_skillID, skillId) > 0; }

int32_t ZTInput::GetCantUseOnOffSkill() const
{
    const UnitSkill* skills = SkillsOf(character.Get());
    // The first match wins, which in a sorted list is the usable skill with the longest cooldown;
    // 0 stands for none.
    for (const int32_t skillId : on_off_skillID)
        if (skills && skills->IsCantUseSkill(skillId)) return skillId;
    return 0;
}

void ZTInput::AddSkillItem(int32_t index, int32_t skillId)
{
    if (UnitSkill* skills = SkillsOf(character.Get()))
        skills->AddSkill(NewSkillData(skillId, index, 0));
    else
        Debuge::LogError("mainUint.GetActorSkill()空");
}

void ZTInput::SetClickSelectUnit()
{
    selectGroupHeroSkillID = selectHeroSkillID = 0;
    clickSelectUnitId = 0;
}

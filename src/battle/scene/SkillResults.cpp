/*
 * Keeps the results of skills until their effect is seen, then shows them together. The
 * AddSkillFlyData overloads file each record under the tag of its cast, in the entry that
 * ResultsOf finds or makes. ShowDamage takes that entry out and plays it, so a tag's results are
 * shown once. CheckPlayerSkillAttack and PingAttack start the casts themselves and pass the tag on
 * to the unit.
 */
#include "battle/effects/SkillDamageData.h"
#include "battle/effects/SkillEffects.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/scene/ForcedMove.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"
#include "protocol/M2C_UseMagicSkill.h"

namespace
{
/// Whether it can be seen.
bool PlayImpact(int32_t skillId, const S255_EFFECT_Data& look, Vector2 point)
{
    // Sounds even if no effect can be made. The sex passed is 0, so only sounds meant for everyone
    // are found.
    MusicMsg::Instance().PlaySkillSound(ZTInput::MusicName(skillId, 0, 0), false);
    const SkillData skill = ZTInput::GetOtherSkillData(skillId, 0);
    const auto effect = EffectManage::SetSelfOrTargetEffect({.skillId = skillId,
                                                             .skillData = skill,
                                                             .effect_data = look,
                                                             .birthPos = point,
                                                             .tempMousePosition = point,
                                                             .playCount = 2});
    if (!effect || !effect->animMode) return false;
    effect->modes->SettingHidePlayTime(0.5f);
    // Holds the effect weakly: the callback doesn't keep it alive, and does nothing if it has
    // already gone.
    effect->animMode->OnEnd = [playing = std::weak_ptr(effect->effectBase)](AnimatorMode*)
    {
        if (const auto ended = playing.lock()) ended->SwitchState(EEffectState::Dead);
    };
    return true;
}
} // namespace

bool ZTInput::IsListedTag(int64_t tag) const { return tag > 0 && std::ranges::count(skillDamageDataList, tag) > 0; }

bool ZTInput::TakeListedTag(int64_t tag)
{
    // Removes one entry, so a tag listed twice can be taken twice. The size is checked only after
    // a find; beyond 300 the tags that are left are all forgotten.
    const auto listed = std::ranges::find(skillDamageDataList, tag);
    if (listed == skillDamageDataList.end()) return false;
    skillDamageDataList.erase(listed);
    if (skillDamageDataList.size() > 300) skillDamageDataList.clear(); // of casts that never landed
    return true;
}

void ZTInput::CheckPlayerSkillAttack(const M2C_UseMagicSkill& message)
{
    Unit* caster = GetUnit(message.entityId);
    if (!caster) return;
    const int32_t dir = CheckedDirection(message.dir);
    if (UnitCard* card = caster->GetUnitCard()) card->FlySkillUITxt(message.itemId);
    caster->SetOrientation(dir);
    // The value comes from the caster's mUser, not from this message, so mUser must be up to date
    // by now.
    caster->UpdateAttr(EAttr::Mp, caster->mUser->mp);
    caster->UnitUseSkill({.LastTime = caster->mUnitData.magic_cd,
                          .skillId = message.magicId,
                          .targetId = message.targetId,
                          .centerPosX = message.centerPosX,
                          .centerPosY = message.centerPosY,
                          .casterPosX = message.monPosX,
                          .casterPosY = message.monPosY,
                          .lv = message.skillLv,
                          .tag = message.tag,
                          .animDir = dir,
                          .isNoPlay = !message.isPlay});
}

void ZTInput::PingAttack(int64_t entityId, int32_t orien, int64_t tag)
{
    Unit* unit = GetUnit(entityId);
    if (!unit) return;
    const int32_t dir = CheckedDirection(orien);
    // An attack is made standing: the walk ends before the unit turns and strikes, or it would go
    // on along its path.
    unit->StopPathFinding();
    unit->SetOrientation(dir);
    unit->UnitUseSkill(
        {.LastTime = unit->mUnitData.attack_cd, .skillId = BasicAttack::reported, .tag = tag, .animDir = dir});
}

void ZTInput::UnitUseSkillEffects(int32_t nMagicId, std::vector<Vector2> listMapPoint, int64_t tag)
{
    // Runs after this method has returned, so the points are moved into the closure and it owns
    // them.
    const auto play = [this, nMagicId, points = std::move(listMapPoint), tag]
    {
        const MAGIC_EFFECT_DATA* looks = DB_MAGICDBAsset::Instance().GetSkillImage(nMagicId, 0);
        if (!looks || looks->S255_EFFECT.empty()) return;
        // Each point gets its effect, but the first visible one already takes the results out; for
        // later points ShowDamage finds nothing under the tag. No caster is known here, so hits
        // are reported with 0 as their source.
        for (const Vector2 point : points)
            if (PlayImpact(nMagicId, looks->S255_EFFECT.front(), point)) ShowDamage(tag, nullptr, nullptr, nullptr);
    };
    ZTTimer::Instance().Register(0.2, play, 1, this);
}

SkillDamageData& ZTInput::ResultsOf(int64_t tag)
{
    // The index makes an empty pointer for a new tag, which the next line fills. Records of one
    // cast can thus arrive in any order and number.
    std::shared_ptr<SkillDamageData>& results = skillDamageDataDict[tag];
    if (!results) results = std::make_shared<SkillDamageData>();
    results->tag = tag;
    return *results;
}

void ZTInput::AddSkillFlyData(const M2C_MagicSkillByDamage& record)
{
    ResultsOf(record.tag).damageNewPros.push_back(record);
}

void ZTInput::AddSkillFlyData(const M2C_UnitRecoverHp& record) { ResultsOf(record.tag).hpPros.push_back(record); }
void ZTInput::AddSkillFlyData(const M2C_UnitRecoverMp& record) { ResultsOf(record.tag).mpPros.push_back(record); }
void ZTInput::AddSkillFlyData(const DamageFlyData& record) { ResultsOf(record.tag).flyDatas.push_back(record); }

void ZTInput::AddSkillFlyData(const Prot11009& record)
{
    ResultsOf(record.tag).movePros.push_back(record);
    if (Unit* unit = GetUnit(record.entityId)) unit->SetCheckPos(false); // it isn't there before it is seen to go
}

SkillDamageData* ZTInput::GetSkillDamageData(int64_t tag) const
{
    // The pointer is borrowed: it ends with RemoveSkillDamageData or ShowDamage for the same tag.
    // Null means that nothing has been recorded.
    return skillDamageDataDict.contains(tag) ? skillDamageDataDict.at(tag).get() : nullptr;
}

void ZTInput::RemoveSkillDamageData(int64_t tag) { skillDamageDataDict.erase(tag); }

void ZTInput::ShowDamage(int64_t tag, const SkillData* skillData, Unit* owner, Unit* target)
{
    TakeListedTag(tag);
    // Removes the entry before showing anything, so a further call for the tag, even one made
    // meanwhile, can't repeat it. The node owns the results until the method ends.
    const auto taken = skillDamageDataDict.extract(tag);
    if (!taken) return;
    const SkillDamageData& results = *taken.mapped();
    // What happens to the caster himself is put down to his target, anything else to him. If 7
    // strikes 9, a change on 9 is caused by 7 and one on 7 by 9. Without an owner there is no
    // cause.
    const auto causeOf = [&](int64_t entityId) { return owner && owner->GUID == entityId ? target : owner; };

    // Of these records only dodges are shown here; other kinds are passed over.
    for (const DamageFlyData& word : results.flyDatas)
        if (word.flyEnum == FlyStatueEnum::dodge) UnitDodge(word.entityId);
    for (const auto& change : results.mpPros) UnitFlyAddMp(change.entityId, change.varMp, causeOf(change.entityId));
    for (const auto& change : results.hpPros) UnitFlyAddHp(change.entityId, change.varHp, causeOf(change.entityId));
    // Moves are started before the damage below is applied. Without skillData the id is 0, which
    // is neither leap nor rush, so the unit slides at the slower speed.
    for (const Prot11009& move : results.movePros)
        if (Unit* unit = GetUnit(move.entityId))
            ShowForcedMove(*unit, move, skillData ? skillData->skill_id : 0, unit == owner);
    for (const auto& hit : results.damageNewPros)
        UnitDamage(hit.entityId, hit.dmgType, hit.dmgValue, hit.resultValue, owner ? owner->GUID : 0, tag);
}

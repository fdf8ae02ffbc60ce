/*
 * Builds the SkillData that units cast with, and looks up the sounds of skills. FromRow fills in
 * what comes from the table. NewSkillData adds the character's own values from Users, while
 * GetOtherSkillData does without them. Where the table has no row, both fall back on the plain
 * blow of AddStormSkill.
 */
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/SkillData.h"
#include "config/DataManager.h"
#include "config/tables/SkillTables.h"
#include "framework/Debuge.h"

namespace
{
// The cast precedes the division, so 1500 gives 1.5 and not 1.
float SecondsOf(int32_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }

/// What every kind of unit takes from the table. `reach` is in cells.
SkillData FromRow(const DB_MAGICDBProperty& row, int32_t lv, int32_t reach)
{
    const bool isDesktop = DataManager::Instance().usePlatform == PlatformEnum::PC;
    SkillData skill;
    skill.skill_id = row.ID32();
    skill.lv = lv;
    skill.is_onoff = row.N1_IS_ONOFF;
    skill.action = row.N1_ACTION;
    skill.ack_target = row.N1_ACK_TARGET;
    skill.best_pos = row.N1_BEST_POS;
    skill.auto_min_dis = row.N1_AUTO_MIN_DIS;
    skill.min_dis = row.N1_MIN_DIS;
    // With N1_CENTER_POS at 0 the smaller value counts: a reach of 8 and an N1_ACTRANGE of 5 give
    // 5. Otherwise the reach holds alone.
    skill.cast_distance = static_cast<float>(row.N1_CENTER_POS == 0 ? std::min(reach, row.N1_ACTRANGE) : reach);
    skill.is_meet_use = row.N1_NOTSHOW_WHENEXCEPT;
    skill.launch_mode = isDesktop ? row.N1_LAUNCH_MODE_PC : row.N1_LAUNCH_MODE;
    skill.common_cd = SecondsOf(row.N1_DELAY);
    skill.addition = row.N1_ADDITION;
    skill.job = row.N1_JOB;
    return skill;
}

std::span<const S255_MUSIC_Item_Data> SoundsOf(int32_t id, int32_t index)
{
    // The result is a view into the table's own list, not a copy. A missing row or index gives an
    // empty one, so callers can loop over it without a check.
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(id);
    if (!row || !row->MusicDict.contains(index)) return {};
    return row->MusicDict.at(index);
}
} // namespace

SkillData ZTInput::NewSkillData(int32_t skillId, int32_t pos, int32_t lv)
{
    Debuge::Log(fmt::format("技能={}  pos{}", skillId, pos));
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(skillId);
    if (!row)
    {
        Debuge::LogError("技能表找不到");
        // Replaces the unknown skill by the basic attack, in place 100 whatever pos was asked for.
        SkillData blow = AddStormSkill(BasicAttack::ofCharacter);
        blow.skill_pos = 100;
        return blow;
    }
    const ZModel::SkillInfo* info = Users::Instance().GetSkillInfo(skillId);
    // The character's own range goes before the table's, and 0 or less is raised to 1 before
    // FromRow may cap it.
    SkillData skill = FromRow(*row, lv, std::max(info ? info->maxDis : row->N1_MAX_DIS, 1));
    skill.type = row->N1_TYPE;
    skill.skill_pos = pos;
    // Without a record of his own, cooldown, cost and delay keep the defaults of SkillData.
    if (!info) return skill;
    skill.cd = SecondsOf(info->skillcd);
    skill.cost_num = info->needMp;
    skill.delay = SecondsOf(info->delay);
    return skill;
}

SkillData ZTInput::GetOtherSkillData(int32_t skillId, int32_t lv)
{
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(skillId);
    SkillData skill = row ? FromRow(*row, lv, row->N1_MAX_DIS) : AddStormSkill(skillId);
    if (row) skill.name = row->S16_MAGNAME;
    // Marks a skill that has no slot, unlike those of NewSkillData. Cooldown and cost aren't
    // filled in here, and the fallback has neither name nor level.
    skill.skill_pos = -1;
    return skill;
}

SkillData ZTInput::GetHeroSkillData(int32_t skillId, int32_t lv) { return GetOtherSkillData(skillId, lv); }

SkillData ZTInput::AddStormSkill(int32_t skillId)
{
    SkillData skill;
    skill.skill_id = skillId;
    skill.cast_distance = 1;
    skill.launch_mode = LaunchMode::Unaimed;
    skill.job = 1;
    return skill;
}

std::string ZTInput::MusicName(int32_t id, int32_t index, int32_t sex)
{
    // Takes the first fit in table order, and a sound with sex 0 fits anyone. Asking for 2 among
    // 1, 2, 0 gives the second; asking for 0 finds only entries with 0.
    for (const S255_MUSIC_Item_Data& sound : SoundsOf(id, index))
        if (sound.sex == 0 || sound.sex == sex) return sound.name;
    return {};
}

bool ZTInput::IsLocalPlayMusic(int32_t id, int32_t index)
{
    const auto sounds = SoundsOf(id, index);
    // The first sound speaks for the whole list; with no sound the answer is false.
    return !sounds.empty() && sounds.front().islocal;
}

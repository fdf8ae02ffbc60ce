/*
 * Keeps the parts of a unit's record in step with each other: cell with position, value with
 * maximum, and one list entry for each id. Most of it changes the record alone, but SetFSMState
 * also reaches the map's grid and the Unit on show.
 */
#include "battle/scene/User.h"

#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "common/map/MapCommonMethod.h"
#include "framework/Debuge.h"

namespace
{
// With 500 and a maximum of 300 it stores 300 of 300. With 500 and 0 it stores 500 and keeps the
// old maximum. A negative value becomes 0.
void SetCapped(int64_t& value, int32_t& maximum, int64_t next, int64_t nextMaximum)
{
    value = std::max<int64_t>(next, 0);
    if (nextMaximum < 1) return;
    maximum = static_cast<int32_t>(std::min<int64_t>(nextMaximum, INT32_MAX));
    value = std::min(value, nextMaximum);
}
} // namespace

void User::Pos(Vector2 place)
{
    cell = place;
    pos = MapManage::CellToWorld(place);
}

void User::CityPos(float x, float y)
{
    pos = {x, y};
    // The reverse of Pos: here the point is given and the cell worked out from it.
    const auto place = MapCommonMethod::WroldToCell(pos.Flat());
    cell = {static_cast<float>(place.x), static_cast<float>(place.y)};
}

void User::SetHp(int64_t value, int64_t maxhp) { SetCapped(hp, maxHp, value, maxhp); }
void User::SetMp(int64_t value, int64_t maxmp) { SetCapped(mp, maxMp, value, maxmp); }

void User::SetMaxHp(int32_t maxhp)
{
    maxHp = maxhp;
    // Lowers health to the new maximum but never raises it. A negative maximum counts as 0 here.
    hp = std::min<int64_t>(hp, std::max(maxHp, 0));
}

void User::SetAttValue(int32_t attType, int64_t attValue)
{
    // An entry of this type is overwritten, otherwise one is appended, so a type appears once.
    const auto known = std::ranges::find(listAttCell, attType, &ZModel::AttCell::attType);
    (known == listAttCell.end() ? listAttCell.emplace_back() : *known) = {attType, attValue};
}

void User::SetFSMState(E_MON_STATE state)
{
    monState = state;
    if (state == E_MON_STATE_DEAD || state == E_MON_STATE_DEAD2) Users::SetGridBlocked(*this, -1);
    if (state != E_MON_STATE_DEAD2) return;
    if (Unit* unit = ZTInput::FindUnit(entityId)) unit->RemoveCutMeatEffect();
}

const ZModel::SkillInfo* User::GetSkill(int32_t skillId) const
{
    // The result points into the list. SetSkillValue may append and move the entries, so don't
    // keep it across that call.
    const auto found = std::ranges::find(listSkillInfo, skillId, &ZModel::SkillInfo::skillId);
    return found == listSkillInfo.end() ? nullptr : &*found;
}

void User::SetSkillValue(const ZModel::SkillInfo& skill)
{
    const auto known = std::ranges::find(listSkillInfo, skill.skillId, &ZModel::SkillInfo::skillId);
    (known == listSkillInfo.end() ? listSkillInfo.emplace_back() : *known) = skill;
}

bool User::IsCantUseSkillId(int32_t skillId) const
{
    const bool isBanned = std::ranges::count(disableUseSkill, skillId) > 0;
    if (isDisableSkill)
        Debuge::Log("全禁技能");
    else if (isBanned)
        Debuge::Log(fmt::format("部分禁用技能={}", skillId));
    return !isDisableSkill && !isBanned;
}

/*
 * Fills a unit's property set from its record. Values are written through Update, which keeps
 * health and mana within their maximum by moving the other side of the pair. So the order of
 * writes decides which value survives.
 */
#include "battle/units/UnitAttr.h"

#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "config/tables/UnitTables.h"

int64_t UnitAttr::GetAttr(EAttr attr) const
{
    const auto found = AttDict.find(attr);
    return found == AttDict.end() ? 0 : found->second;
}

void UnitAttr::Update(EAttr attr, int64_t value)
{
    AttDict[attr] = value;
    for (const auto& [current, maximum] : {std::pair{EAttr::Hp, EAttr::Maxhp}, std::pair{EAttr::Mp, EAttr::Maxmp}})
    {
        // With a maximum of 100, writing a health of 120 raises the maximum to 120; writing a
        // maximum of 80 after that lowers the health to 80.
        if (attr == current && GetAttr(maximum) < value) AttDict[maximum] = value;
        if (attr == maximum && GetAttr(current) > value) AttDict[current] = value;
    }
}

void UnitAttr::CopyCells(const Unit& unit)
{
    for (const auto& cell : unit.mUser->listAttCell) Update(static_cast<EAttr>(cell.attType), cell.attValue);
}

void UnitAttr::CopyFrom(Unit& unit)
{
    User& record = *unit.mUser;
    // A maximum that an earlier copy only took from the health isn't a known one.
    AttDict.erase(EAttr::Maxhp);
    AttDict.erase(EAttr::Maxmp);
    CopyCells(unit);
    Update(EAttr::Lv, record.lv);
    // The record is lowered too: 150 with a known maximum of 100 becomes 100. Otherwise the write
    // of the health below would raise the maximum to 150.
    if (const int64_t most = GetAttr(EAttr::Maxhp); most > 0) record.hp = std::min(record.hp, most);
    if (const int64_t most = GetAttr(EAttr::Maxmp); most > 0) record.mp = std::min(record.mp, most);
    Update(EAttr::Hp, record.hp);
    Update(EAttr::Mp, record.mp);
}

void UnitAttr::CopyFrom(int32_t monId, Unit& unit)
{
    const User& record = *unit.mUser;
    const DB_MONSTERDBProperty* row = DB_MONSTERDBAsset::Instance().Find(monId);
    CopyCells(unit);
    // Health goes first, so that a pet's maximum, written after it, has the last word.
    Update(EAttr::Hp, record.hp);
    if (unit.ActorType == EActorType::PET)
    {
        if (record.maxHp > 0) Update(EAttr::Maxhp, record.maxHp);
        Update(EAttr::Lv, record.lv);
    }
    else if (row)
        Update(EAttr::Lv, row->N2_LVL);
    if (row) Update(EAttr::Speed, row->N1_SPEED);
}

#pragma once

#include "config/tables/UnitTables.h"
#include "records/saves/Army.h"
#include "ui/blocks/ItemCell.h"

/// A stack of the city's soldiers, to be pressed.
inline void ShowStack(ItemCell& cell, const soldier_list_resp::userSoldier& stack)
{
    const horeProperty* row = horeAsset::Instance().Find(stack.soldierId);
    if (!row) return void(cell.Clear());
    cell.ShowPicture(fmt::format("UI2/Item/soldier/{}", row->icon)).SetCount(std::to_string(stack.numble));
}

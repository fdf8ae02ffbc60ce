#pragma once

#include "common/Values.h"
#include "items/Bag.h"
#include "ui/blocks/ItemCell.h"
#include "ui/lists/List.h"

/// Items of the bag in a scrolling grid of whole lines, of which the last cells are empty.
class BagCells
{
public:
    /// The list stays where it is scrolled to, unless it is to `restart`.
    void Set(ZCScrollRect& list, Bag::Items next, int32_t leastCells, bool restart = false)
    {
        items = std::move(next);
        const int32_t cells =
            ZCommonFunction::GetBagNeedMax(leastCells, static_cast<int32_t>(items.size()), list.m_GroupNum);
        if (restart) list.SetCount(cells);
        list.Renew(cells);
    }

    /// None for an empty cell.
    const BagItem* At(int32_t index) const
    {
        return index < std::ssize(items) ? items[static_cast<size_t>(index)].get() : nullptr;
    }
    void Fill(int32_t index, ItemCell& cell, int64_t chosenId = 0) const
    {
        const BagItem* item = At(index);
        item ? cell.Show(*item).SetChosen(item->id == chosenId) : cell.Clear();
    }

private:
    Bag::Items items;
};

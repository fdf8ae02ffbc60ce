#pragma once

#include "records/Amounts.h"
#include "ui/blocks/ItemCell.h"

/// Rewards, or any few items, in cells. `:CommonControl/ItemGrid` grows downwards, `:CommonControl/ItemLine` to the
/// right.
///
///     Control<ItemGrid> F_Rewards{this, "F_Rewards"};
///     F_Rewards->Show(row.task_awarde);
class ItemGrid final : public Component
{
public:
    int32_t least = 0; // cells that show, filled or not
    MEMBERS(least)

    void Show(const Amounts& items);
    /// So many cells, or `least`, all empty, for the caller to fill.
    void SetCount(size_t count);
    ItemCell& Cell(size_t index) const;

    Listeners<int32_t> clicked{this}; // the cell's index
};

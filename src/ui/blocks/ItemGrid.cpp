/*
 * Shows a list of amounts in a row of cells, emptied and wired before they are filled; a press is
 * passed on with the cell's index.
 */
#include "ui/blocks/ItemGrid.h"

#include "ui/blocks/Copies.h"

COMPONENT(ItemGrid)

void ItemGrid::Show(const Amounts& items)
{
    SetCount(items.size());
    for (size_t i = 0; i < items.size(); ++i) Cell(i).Show(items[i].itemId, items[i].num);
}

void ItemGrid::SetCount(size_t count)
{
    // With least = 4 and two items, four cells show and the last two stay empty.
    count = std::max(count, static_cast<size_t>(least));
    ShowCopies(Object(), count);
    for (size_t i = 0; i < count; ++i)
        Cell(i).Clear().clicked.Set(this, [this, i] { clicked(static_cast<int32_t>(i)); });
}

ItemCell& ItemGrid::Cell(size_t index) const { return *Object().Child(index).Get<ItemCell>(); }

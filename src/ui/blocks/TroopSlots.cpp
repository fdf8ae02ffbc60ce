/*
 * Spreads stacks over eight cells by the position that each one carries, not by its order in the
 * list. The overload for a hero hands its stacks to the one that empties and wires the cells
 * before it fills them.
 */
#include "ui/blocks/TroopSlots.h"

#include "records/online/Heroes.h"
#include "ui/blocks/Copies.h"

COMPONENT(TroopSlots)

void TroopSlots::Show(const HeroInfo& hero, bool isOther)
{
    std::vector<ZModel::HeroSoldier> troops;
    for (const auto& stack : hero.Soldiers) troops.push_back(*stack);
    Show(troops, hero.id, isOther);
}

void TroopSlots::Show(const std::vector<ZModel::HeroSoldier>& troops, int64_t heroId, bool isOther)
{
    ShowCopies(Object(), places);
    for (int32_t pos = 1; pos <= places; ++pos)
        Cell(pos).Clear().TakePresses().clicked.Set(this, [this, pos] { clicked(pos); });
    // Cell takes 1 from the position to get a child's index, so a 0 let through here would wrap to
    // a huge one.
    for (const ZModel::HeroSoldier& stack : troops)
        if (stack.soldierId != 0 && stack.numble > 0 && stack.pos >= 1 && stack.pos <= places)
            Cell(stack.pos).ShowSoldiers(stack.soldierId, stack.numble, heroId, isOther);
}

ItemCell& TroopSlots::Cell(int32_t pos) const { return *Object().Child(static_cast<size_t>(pos - 1)).Get<ItemCell>(); }

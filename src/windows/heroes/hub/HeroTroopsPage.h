/*
 * Shows the soldiers of a hero and the equipment of his troops, and passes presses on to the
 * windows that change them. Show must come first, as the presses use the hero that it keeps.
 */
#pragma once

#include "ui/blocks/TroopSlots.h"
#include "windows/heroes/HeroKit.h"
#include "windows/heroes/HeroWindows.h"

/// The soldiers whom a hero leads, and their equipment.
class HeroTroopsPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        hero = shown;
        F_TroopsContent->Show(*hero);
        Outfitting::ShowWorn(*F_EquipContent, *hero, HeroKit::troopPlaces);
    }

private:
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<ItemGrid> F_EquipContent{this, "F_EquipContent", &HeroTroopsPage::Press};
    Control<ZCommonBt> F_FengPeiButton{this, "F_FengPeiButton", &HeroTroopsPage::Assign};

    void Assign() { OpenOver("UIPanel/QPH/AssignedSoldierPanel", {hero}); }
    // The index counts along HeroKit::troopPlaces, the same list by which Show fills the grid. A
    // place without a piece does nothing.
    void Press(int32_t index)
    {
        if (const auto piece = hero->GetPosEquip(HeroKit::troopPlaces.at(static_cast<size_t>(index))))
            Outfitting::OfferWorn(this, *piece, 0);
    }

    std::shared_ptr<HeroInfo> hero;
};

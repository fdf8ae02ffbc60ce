#pragma once

#include "protocol/HeroData.h"
#include "ui/blocks/ItemCell.h"

struct HeroInfo;

/// The eight places of a hero's troops. `:CommonControl/TroopSlots`, in one line or with `GridLayout columns=4` in two.
///
///     Control<TroopSlots> F_Troops{this, "F_Troops", &ArmyPanel::ChoosePlace};
///     F_Troops->Show(*hero);
class TroopSlots final : public Component
{
public:
    static constexpr int32_t places = 8;

    /// With `isOther` he is another player's.
    void Show(const HeroInfo& hero, bool isOther = false);
    void Show(const ZModel::HeroData& hero, bool isOther = false) { Show(hero.soldierList, hero.id, isOther); }
    void Show(const std::vector<ZModel::HeroSoldier>& troops, int64_t heroId = 0, bool isOther = false);
    ItemCell& Cell(int32_t pos) const; ///< 1 to 8

    Listeners<int32_t> clicked{this}; // the place, 1 to 8, also an empty one

    void OnCreate() override { Show(std::vector<ZModel::HeroSoldier>()); }
};

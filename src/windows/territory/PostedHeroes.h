#pragma once

#include "common/Colours.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/ItemCell.h"

/// Heroes who guard the city or work outside it, the player's own and his allies'.
namespace PostedHeroes
{
template <class Entry>
void Show(const Entry& who, ItemCell& portrait, ZCText& name, ZCText& lord)
{
    portrait.ShowPicture(HeroRow::PortraitOf(who.proId), who.quality);
    name.SetText(ZCommonFunction::HeroQualityColor(who.heroName, who.quality));
    lord.SetText(who.userName);
}

void View(int64_t heroId);
/// To look at him or release him.
void OpenMenu(int64_t uid, int64_t heroId);
/// One more place: `state` 1 at the post, 2 for building, 3 for training.
void OfferPlace(Owner owner, int32_t state);
} // namespace PostedHeroes

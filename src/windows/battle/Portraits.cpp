/*
 * Looks up a fighter's row by its id and switches the image to the picture that the row names;
 * heroes, beasts and soldiers each have their own table and folder.
 */
#include "windows/battle/Portraits.h"

#include "common/Sprites.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"

bool Portraits::ShowHero(ZCImage& image, int32_t proId)
{
    const TavernProperty* row = TavernAsset::Instance().Find(proId);
    if (row) ZCommonFunction::SwitchSprite(image, "UI2/Hero/" + row->image);
    // Speaks of the row alone: it doesn't tell whether the picture could be loaded.
    return row != nullptr;
}

void Portraits::ShowBeast(ZCImage& image, int32_t proId)
{
    if (const Battle_BeastProperty* row = Battle_BeastAsset::Instance().Find(proId))
        ZCommonFunction::SwitchSprite(image, fmt::format("UI2/Item/{}", row->icon));
}

void Portraits::ShowSoldier(ZCImage& image, int32_t proId)
{
    if (const DB_MONSTERDBProperty* row = DB_MONSTERDBAsset::Instance().Find(proId))
        ZCommonFunction::SwitchSprite(image, "UI2/Image/" + row->icon);
}

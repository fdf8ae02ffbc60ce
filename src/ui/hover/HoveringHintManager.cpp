/*
 * Shows and hides the tooltips, one window per name, created on first use and kept for later. Each
 * OnHovering method passes its flag to LoadHoveringObj; with true it gets the window back and
 * fills it, with false it gets null and the filling is skipped. OnHoveringAllItem sends an item to
 * the right method by its class, and OnHoveringCompared can put two pieces of equipment next to
 * each other. Because the window is picked anew on hiding, the call with false needs the same kind
 * of item as the call with true.
 */
#include "ui/hover/HoveringHintManager.h"

#include "config/tables/ItemTables.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "protocol/BagItem.h"
#include "ui/hover/UIBuildHintInfo.h"

namespace
{
// Each name is both the last part of the path to create from and the key in tooltips. Methods that
// share a name therefore share one window.
constexpr const char *items = "UIItemHintInfo", *recipes = "UICookbookHintInfo", *buildings = "UIBuildHintInfo",
                     *heroEquip = "UIEquipHintInfo", *beastEquip = "UIWarBeastEquipHintInfo";
constexpr int clothesUse = 24; // use_type of plain items that heroes wear

bool IsForBeasts(const ZModel::BagItem& item)
{
    // An item without a row counts as not for beasts, so OnHoveringCompared shows it in the
    // heroes' window.
    const DB_ITEMDBProperty* row = DB_ITEMDBAsset::Instance().Find(item.itemId);
    return row && row->N2_WEIGHT == ItemClass::BeastEquip;
}
} // namespace

UIBuildHintInfo* HoveringHintManager::LoadHoveringObj(bool b, const std::string& name, bool second)
{
    // The second window of a comparison is made from the same source but kept under its own key.
    // The lookup adds an empty entry if there is none, even on hiding, so whoever walks over
    // tooltips must check each handle.
    Handle<UIBuildHintInfo>& tooltip = tooltips[second ? name + " 2" : name];
    // Hiding creates nothing. If the creation fails, the handle stays empty and the next call with
    // true tries again.
    if (b && !tooltip)
        if (SceneObject* made =
                ZEngineManager::Create("UIPanel/UI/" + name, ZCMainCanvas::Instance().GetLayer(LT_Up_1)))
            tooltip = &made->GetOrAdd<UIBuildHintInfo>();
    // The window is switched on before the caller fills it.
    if (tooltip) tooltip->Object().SetActive(b);
    return b ? tooltip.Get() : nullptr;
}

void HoveringHintManager::HidePrefab()
{
    // The windows are switched off but stay in the map, so the next hover reuses them.
    for (const auto& [name, tooltip] : tooltips)
        if (tooltip) tooltip->Object().SetActive(false);
}

// ---- Items

void HoveringHintManager::OnHoveringAllItem(bool b, int32_t itemId, int32_t num)
{
    const DB_ITEMDBProperty& item = DB_ITEMDBAsset::Instance().GetProperty(itemId);
    // Equipment, skill books and clothes drop num on the way. A class that isn't listed is shown
    // like a plain item.
    switch (item.N2_WEIGHT)
    {
    case ItemClass::HeroEquip:
        return OnHoveringHeroEquip(b, itemId);
    case ItemClass::BeastEquip:
        return OnHoveringWarBeastEquip(b, itemId);
    case ItemClass::Plain:
        return item.use_type == clothesUse ? OnHoveringHeroClothes(b, itemId) : OnHoveringItem(b, itemId, num);
    case ItemClass::SkillBook:
        return OnHoveringSkill(b, itemId, 0);
    case ItemClass::SoldierEquip:
        return OnHoveringSoldierEquip(b, itemId);
    case ItemClass::Food:
        return OnHoveringFoodItem(b, itemId, num);
    case ItemClass::Recipe:
        return OnHoveringCookbook(b, itemId, num);
    case ItemClass::ForgingManual:
        return OnHoveringForging(b, itemId, num);
    default:
        return OnHoveringItem(b, itemId, num);
    }
}

void HoveringHintManager::OnHoveringHeroEquip(bool b, int32_t itemId)
{
    // Stands for a piece nobody has yet, such as one known just by its id. Fields left out take
    // their defaults, and currDura is what the tooltip writes in front of the maximum.
    OnHoveringHeroEquip(b, ZModel::BagItem{.itemId = itemId, .currDura = 100});
}

void HoveringHintManager::OnHoveringWarBeastEquip(bool b, int32_t itemId)
{
    // Goes straight to the single window for beasts' pieces, not through OnHoveringCompared as the
    // heroes' pieces do.
    OnHoveringWarBeastEquip(b, ZModel::BagItem{.itemId = itemId, .currDura = 500});
}

void HoveringHintManager::OnHoveringSoldierEquip(bool b, int32_t itemId)
{
    // Designated initialisers must follow the order in which BagItem declares its fields.
    OnHoveringSoldierEquip(b, ZModel::BagItem{.itemId = itemId, .currDura = 100, .num = 1, .bagType = 1});
}

void HoveringHintManager::OnHoveringHeroEquip(bool b, const ZModel::BagItem& item)
{
    // Without a worn piece this also hides a second window left from an earlier comparison.
    OnHoveringCompared(b, item, nullptr);
}

void HoveringHintManager::OnHoveringCompared(bool b, const ZModel::BagItem& item, const ZModel::BagItem* worn)
{
    // Handles one side of the comparison. Of the two windows for that side it switches on the
    // fitting one and switches off the other, so changing from a hero's piece to a beast's leaves
    // no old window behind. A null piece switches off both. A window comes back only if piece
    // isn't null, which is why it can be dereferenced below.
    const auto show = [this](const ZModel::BagItem* piece, bool second)
    {
        UIBuildHintInfo* ofBeast = LoadHoveringObj(piece && IsForBeasts(*piece), beastEquip, second);
        UIBuildHintInfo* ofHero = LoadHoveringObj(piece && !IsForBeasts(*piece), heroEquip, second);
        if (ofBeast) ofBeast->HoveringWarBeastEquip(*piece);
        if (ofHero) ofHero->HoveringEquip(*piece);
        return ofBeast ? ofBeast : ofHero;
    };
    // With b false both sides get null, and up to four windows are hidden in one go.
    UIBuildHintInfo *first = show(b ? &item : nullptr, false), *second = show(b ? worn : nullptr, true);
    // The offsets need both windows. With one alone they aren't touched here.
    if (!first || !second) return;
    // Each window gets the background of the other, after both have been switched on and filled.
    first->SetNextOffsetValue(&second->Background());
    second->SetOffsetValue(&first->Background());
}

void HoveringHintManager::OnHoveringItem(bool b, int32_t itemId, int32_t num)
{
    // The same window serves items, flags and skill books; the last call decides what it shows.
    if (auto* tooltip = LoadHoveringObj(b, items)) tooltip->HoveringItem(itemId, num);
}

void HoveringHintManager::OnHoveringFlag(bool b, int32_t flagId)
{
    if (auto* tooltip = LoadHoveringObj(b, items)) tooltip->HoveringFlag(flagId);
}

void HoveringHintManager::OnHoveringSkill(bool b, int32_t itemId, int32_t num)
{
    // OnHoveringAllItem passes 0 as num, whatever amount it was given.
    if (auto* tooltip = LoadHoveringObj(b, items)) tooltip->HoveringSkill(itemId, num);
}

void HoveringHintManager::OnHoveringFoodItem(bool b, int32_t itemId, int32_t num)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIFoodItemHintInfo")) tooltip->HoveringFoodItem(itemId, num);
}

void HoveringHintManager::OnHoveringCookbook(bool b, int32_t itemId, int32_t num)
{
    if (auto* tooltip = LoadHoveringObj(b, recipes)) tooltip->HoveringCookbook(itemId, num);
}

void HoveringHintManager::OnHoveringForging(bool b, int32_t itemId, int32_t num)
{
    if (auto* tooltip = LoadHoveringObj(b, recipes)) tooltip->HoveringForging(itemId, num);
}

void HoveringHintManager::OnHoveringHeroClothes(bool b, int32_t itemId)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIHeroClothesHintInfo")) tooltip->OnHoveringHeroClothesHint(itemId);
}

void HoveringHintManager::OnHoveringWarBeast(bool b, const WarBeast& beast)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIWarBeastHintInfo")) tooltip->HoveringWarBeast(beast);
}

void HoveringHintManager::OnHoveringWarBeastEquip(bool b, const ZModel::BagItem& item)
{
    // Touches the first window for beasts' pieces and no other: a second one from a comparison, or
    // one for heroes, stays as it is.
    if (auto* tooltip = LoadHoveringObj(b, beastEquip)) tooltip->HoveringWarBeastEquip(item);
}

void HoveringHintManager::OnHoveringSoldierEquip(bool b, const ZModel::BagItem& item)
{
    if (auto* tooltip = LoadHoveringObj(b, "UISoldierEquipHintInfo")) tooltip->HoveringSoldierEquip(item);
}

// ---- What is built, studied and trained; the map; texts

void HoveringHintManager::OnHoveringBuildins(bool b, int32_t buildId, int32_t lv)
{
    // This window is shared by everything from here down to OnHoveringMonster. Hiding through any
    // of these methods closes it, whoever filled it last, so when the pointer moves from one thing
    // to the next, the call with false has to come before the call with true.
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringBuildins(buildId, lv);
}

void HoveringHintManager::OnHoveringBuildinsInfo(bool b, int32_t buildId, bool isUnlocked)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringBuildinsInfo(buildId, isUnlocked);
}

void HoveringHintManager::OnHoveringTechnology(bool b, int32_t id, int32_t lv)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringTechnology(id, lv);
}

void HoveringHintManager::OnHoveringUnionBuildins(bool b, int32_t id)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringUnionBuildins(id);
}

void HoveringHintManager::OnHoveringUnionTechnology(bool b, int32_t id)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringUnionTechnology(id);
}

void HoveringHintManager::OnHoveringUnionTechnologyStudy(bool b, const ZModel::UnionTechnologyData& studied)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringUnionTechnologyStudy(studied);
}

void HoveringHintManager::OnHoveringDrillSoldier(bool b, int32_t drillId)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringDrillSoldier(drillId);
}

void HoveringHintManager::OnHoveringSoldier(bool b, int32_t soldierId, bool isOther, int64_t heroId, int32_t num)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringSoldier(soldierId, isOther, heroId, num);
}

void HoveringHintManager::OnHoveringMonster(bool b, int32_t monsterId)
{
    if (auto* tooltip = LoadHoveringObj(b, buildings)) tooltip->HoveringMonster(monsterId);
}

void HoveringHintManager::OnHoveringTalent(bool b, const Talent_DataProperty& talent)
{
    if (auto* tooltip = LoadHoveringObj(b, "UITalentHintInfo")) tooltip->OnHoveringTalentHint(talent);
}

void HoveringHintManager::OnHoveringMapCity(bool b, const City_TradeProperty& city, int32_t nation)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIMapCityHintInfo")) tooltip->HoveringMiracle(city, nation);
}

void HoveringHintManager::OnHoveringMapArae(bool b, const City_MapsProperty& area, int32_t nation)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIMapAraeHintInfo")) tooltip->HoveringMapArae(area, nation);
}

void HoveringHintManager::OnHoveringHintText(bool b, const std::string& text)
{
    // This text and the one below have windows of their own, so both can be visible at once and
    // each must be hidden through its own method.
    if (auto* tooltip = LoadHoveringObj(b, "UIDataHintInfo")) tooltip->OnHoveringHintText(text);
}

void HoveringHintManager::OnHoveringHintTextble(bool b, const std::string& text)
{
    if (auto* tooltip = LoadHoveringObj(b, "UIDataHintInfoble")) tooltip->OnHoveringHintbleText(text);
}

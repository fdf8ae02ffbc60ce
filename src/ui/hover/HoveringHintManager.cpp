#include "ui/hover/HoveringHintManager.h"

#include "config/tables/BuildingTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnionTables.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "protocol/UnionTechnologyData.h"

namespace
{
constexpr const char *items = "UIItemHintInfo", *recipes = "UICookbookHintInfo", *buildings = "UIBuildHintInfo",
                     *heroEquip = "UIEquipHintInfo", *warBeastEquip = "UIWarBeastEquipHintInfo";

/// Classes of items, N2_WEIGHT.
enum ItemClass
{
    HeroEquip = 1001,
    WarBeastEquip = 1004,
    Usable = 1006,
    SkillBook = 1007,
    SoldierEquip = 1011,
    Food = 1012,
    Recipe = 1013,
    ForgingManual = 1014
};
constexpr int clothesUse = 24; // use_type of usable items that heroes wear

const std::string& NameOf(const DB_ITEMDBProperty& row) { return row.S16_NAME; }
template <class Row>
const std::string& NameOf(const Row& row)
{
    return row.name;
}
} // namespace

UIBuildHintInfo* HoveringHintManager::LoadHoveringObj(bool b, const std::string& name)
{
    Handle<UIBuildHintInfo>& tooltip = tooltips[name];
    if (b && !tooltip)
        if (SceneObject* made =
                ZEngineManager::Create("UIPanel/UI/" + name, ZCMainCanvas::Instance().GetLayer(LT_Up_1)))
            tooltip = &made->GetOrAdd<UIBuildHintInfo>();
    if (tooltip) tooltip->Object().SetActive(b);
    return b ? tooltip.Get() : nullptr;
}

void HoveringHintManager::ShowName(bool b, const char* name, const std::string& key)
{
    if (UIBuildHintInfo* tooltip = LoadHoveringObj(b, name)) tooltip->ShowText(ZCText::translate(key));
}

template <class Table>
void HoveringHintManager::ShowRow(bool b, const char* name, int32_t id)
{
    ShowName(b, name, b ? NameOf(Table::Instance().GetProperty(id)) : "");
}

void HoveringHintManager::HidePrefab()
{
    for (const auto& [name, tooltip] : tooltips)
        if (tooltip) tooltip->Object().SetActive(false);
}

// ---- Items

void HoveringHintManager::OnHoveringAllItem(bool b, int32_t itemId, int32_t num)
{
    const DB_ITEMDBProperty& item = DB_ITEMDBAsset::Instance().GetProperty(itemId);
    switch (item.N2_WEIGHT)
    {
    case HeroEquip:
        return OnHoveringHeroEquip(b, itemId);
    case WarBeastEquip:
        return OnHoveringWarBeastEquip(b, itemId);
    case Usable:
        return item.use_type == clothesUse ? OnHoveringHeroClothes(b, itemId) : OnHoveringItem(b, itemId, num);
    case SkillBook:
        return OnHoveringSkill(b, itemId, 0);
    case SoldierEquip:
        return OnHoveringSoldierEquip(b, itemId);
    case Food:
        return OnHoveringFoodItem(b, itemId, num);
    case Recipe:
        return OnHoveringCookbook(b, itemId, num);
    case ForgingManual:
        return OnHoveringForging(b, itemId, num);
    default:
        return OnHoveringItem(b, itemId, num);
    }
}

void HoveringHintManager::OnHoveringItem(bool b, int32_t itemId, int32_t) { ShowRow<DB_ITEMDBAsset>(b, items, itemId); }
void HoveringHintManager::OnHoveringFlag(bool b, int32_t flagId) { ShowRow<Kingdom_FlagAsset>(b, items, flagId); }
void HoveringHintManager::OnHoveringSkill(bool b, int32_t itemId, int32_t)
{
    ShowRow<DB_ITEMDBAsset>(b, items, itemId);
}

void HoveringHintManager::OnHoveringFoodItem(bool b, int32_t itemId, int32_t)
{
    ShowRow<DB_ITEMDBAsset>(b, "UIFoodItemHintInfo", itemId);
}

void HoveringHintManager::OnHoveringCookbook(bool b, int32_t itemId, int32_t)
{
    ShowRow<DB_ITEMDBAsset>(b, recipes, itemId);
}

void HoveringHintManager::OnHoveringForging(bool b, int32_t itemId, int32_t)
{
    ShowRow<DB_ITEMDBAsset>(b, recipes, itemId);
}

void HoveringHintManager::OnHoveringHeroEquip(bool b, int32_t itemId)
{
    const bool isForWarBeasts = b && DB_ITEMDBAsset::Instance().GetProperty(itemId).N2_WEIGHT == WarBeastEquip;
    ShowRow<DB_ITEMDBAsset>(isForWarBeasts, warBeastEquip, itemId);
    ShowRow<DB_ITEMDBAsset>(b && !isForWarBeasts, heroEquip, itemId);
}

void HoveringHintManager::OnHoveringWarBeastEquip(bool b, int32_t itemId)
{
    ShowRow<DB_ITEMDBAsset>(b, warBeastEquip, itemId);
}

void HoveringHintManager::OnHoveringSoldierEquip(bool b, int32_t itemId)
{
    ShowRow<DB_ITEMDBAsset>(b, "UISoldierEquipHintInfo", itemId);
}

void HoveringHintManager::OnHoveringHeroClothes(bool b, int32_t itemId)
{
    ShowRow<DB_ITEMDBAsset>(b, "UIHeroClothesHintInfo", itemId);
}

// ---- What is built, studied and trained

void HoveringHintManager::OnHoveringBuildins(bool b, int32_t buildId, int32_t)
{
    ShowRow<BuildingDataAsset>(b, buildings, buildId);
}

void HoveringHintManager::OnHoveringBuildinsInfo(bool b, int32_t buildId, bool)
{
    ShowRow<BuildingDataAsset>(b, buildings, buildId);
}

void HoveringHintManager::OnHoveringTechnology(bool b, int32_t id, int32_t)
{
    ShowRow<TechnologyAsset>(b, buildings, id);
}
void HoveringHintManager::OnHoveringUnionBuildins(bool b, int32_t id)
{
    ShowRow<Union_BuildinsAsset>(b, buildings, id);
}

void HoveringHintManager::OnHoveringUnionTechnology(bool b, int32_t id)
{
    ShowRow<uniontechnologyAsset>(b, buildings, id);
}

void HoveringHintManager::OnHoveringUnionTechnologyStudy(bool b, const ZModel::UnionTechnologyData& studied)
{
    const auto* row = uniontechnologyAsset::Instance().GetLvPro(studied.state, studied.stype, studied.lv);
    ShowName(b, buildings, row ? row->name : "");
}

void HoveringHintManager::OnHoveringDrillSoldier(bool b, int32_t drillId)
{
    ShowRow<Soldier_DrillAsset>(b, buildings, drillId);
}

void HoveringHintManager::OnHoveringSoldier(bool b, int32_t soldierId, bool, int64_t, int32_t)
{
    const Soldier_DrillProperty* soldier = Soldier_DrillAsset::Instance().GetPro(soldierId);
    ShowName(b, buildings, soldier ? soldier->name : "");
}

void HoveringHintManager::OnHoveringTalent(bool b, const Talent_DataProperty& talent)
{
    ShowName(b, "UITalentHintInfo", talent.name);
}

// ---- The map, and texts

void HoveringHintManager::OnHoveringMapCity(bool b, const City_TradeProperty& city, int32_t)
{
    ShowName(b, "UIMapCityHintInfo", city.name);
}

void HoveringHintManager::OnHoveringMapArae(bool b, const City_MapsProperty& area, int32_t)
{
    ShowName(b, "UIMapAraeHintInfo", area.name);
}

void HoveringHintManager::OnHoveringHintText(bool b, const std::string& text)
{
    if (UIBuildHintInfo* tooltip = LoadHoveringObj(b, "UIDataHintInfo")) tooltip->ShowText(text);
}

void HoveringHintManager::OnHoveringHintTextble(bool b, const std::string& text)
{
    if (UIBuildHintInfo* tooltip = LoadHoveringObj(b, "UIDataHintInfoble")) tooltip->ShowText(text);
}

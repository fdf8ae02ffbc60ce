#pragma once

#include "engine/scene/SceneObject.h"
#include "framework/ZUnitObject.h"

#include <string>

struct City_MapsProperty;
struct City_TradeProperty;
struct Talent_DataProperty;
struct WarBeast;
class ZCText;
namespace ZModel
{
struct BagItem;
struct UnionTechnologyData;
} // namespace ZModel

/// A tooltip beside the pointer. It opens towards the middle of the screen, never reaches below it, and goes when the
/// pointer leaves the controls. Its template has a background F_PosBg that is as large as what stands on it, and the
/// labels that its fillers name. HoveringHintManager knows which template goes with which filler.
class UIBuildHintInfo final : public ZUnitObject
{
public:
    bool IsWorld = false; // the other way round, for what lies on the map, until the pointer first meets a control
    MEMBERS(IsWorld)

    // ---- ItemHints.cpp
    void HoveringItem(int32_t itemId, int32_t numble);
    void HoveringSkill(int32_t itemId, int32_t num);
    void HoveringFoodItem(int32_t itemId, int32_t numble);
    void HoveringCookbook(int32_t itemId, int32_t numble);
    void HoveringForging(int32_t itemId, int32_t numble);
    void HoveringFlag(int32_t proId);
    void HoveringWarBeast(const WarBeast& beast);
    void OnHoveringHeroClothesHint(int32_t itemId);

    // ---- EquipHints.cpp
    void HoveringEquip(const ZModel::BagItem& item);
    void HoveringWarBeastEquip(const ZModel::BagItem& item);
    void HoveringSoldierEquip(const ZModel::BagItem& item);

    // ---- CityHints.cpp
    void HoveringBuildins(int32_t buildId, int32_t lv);
    void HoveringBuildinsInfo(int32_t buildId, bool isUnlocked);
    void HoveringUnionBuildins(int32_t id);
    void HoveringUnionTechnology(int32_t id);
    void HoveringUnionTechnologyStudy(const ZModel::UnionTechnologyData& tech);
    void HoveringTechnology(int32_t id, int32_t lv);
    void HoveringDrillSoldier(int32_t drillId);
    void HoveringSoldier(int32_t proId, bool isOther, int64_t heroId, int32_t num);
    void HoveringMonster(int32_t proId);
    void HoveringMiracle(const City_TradeProperty& city, int32_t nation);
    void HoveringMapArae(const City_MapsProperty& area, int32_t nation);
    void OnHoveringTalentHint(const Talent_DataProperty& talent);

    void OnHoveringHintText(const std::string& text);
    void OnHoveringHintbleText(const std::string& text); ///< in short lines

    // ---- For tooltips side by side: the backgrounds of the others. Those that are next to the pointer, which this one
    // stands beyond; and those beyond this one. The first of each kind counts until the tooltip is hidden.
    SceneObject& Background() const { return *BgRect; }
    void SetOffsetValue(SceneObject* background) { otherRect = background; }
    void SetOffsetValue1(SceneObject* background) { otherRect1 = background; }
    void SetNextOffsetValue(SceneObject* background) { nextRect = background; }
    void SetNextOffsetValue1(SceneObject* background) { nextRect1 = background; }

    void OnCreate() override { BgRect = Object().Find("F_PosBg"); }
    void OnDisable() override { otherRect = nextRect = nullptr; }
    void OnLateUpdate() override;

    /// Texts by the names of their labels.
    using Labels = std::vector<std::pair<const char*, std::string>>;

private:
    /// Shows these and no others; a label without a text takes no room.
    void Write(const Labels& labels);
    /// One text, in a frame as wide as it or, when that is more than `widest`, as `width`.
    void WriteText(const std::string& text, float widest, float width);
    void HoveringRecipe(int32_t itemId, int32_t numble, const char* about, const std::string& gives);

    Handle<SceneObject> BgRect, otherRect, otherRect1, nextRect, nextRect1;
};

#pragma once

#include "engine/scene/Handle.h"
#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <map>
#include <string>

class UIBuildHintInfo;
struct City_MapsProperty;
struct City_TradeProperty;
struct Talent_DataProperty;
struct WarBeast;
namespace ZModel
{
struct BagItem;
struct UnionTechnologyData;
} // namespace ZModel

/// The tooltips that show while the pointer rests on something. Each function shows one, or hides it with `b` false:
///
///     button->onHovering.Set(this, [](bool isOver) { HoveringHintManager::Instance().OnHoveringFlag(isOver, 3); });
///
/// What they say is put together in the *Hints.cpp beside this.
class HoveringHintManager final : public ZManagerTemplate<HoveringHintManager>
{
public:
    /// An item of whatever kind.
    void OnHoveringAllItem(bool b, int32_t itemId, int32_t num);

    void OnHoveringItem(bool b, int32_t itemId, int32_t num);
    void OnHoveringFlag(bool b, int32_t flagId);
    void OnHoveringSkill(bool b, int32_t itemId, int32_t num);
    void OnHoveringFoodItem(bool b, int32_t itemId, int32_t num);
    void OnHoveringCookbook(bool b, int32_t itemId, int32_t num);
    void OnHoveringForging(bool b, int32_t itemId, int32_t num);
    void OnHoveringHeroEquip(bool b, int32_t itemId);
    void OnHoveringWarBeastEquip(bool b, int32_t itemId);
    void OnHoveringSoldierEquip(bool b, int32_t itemId);
    void OnHoveringHeroEquip(bool b, const ZModel::BagItem& item); ///< also a war beast's
    void OnHoveringWarBeastEquip(bool b, const ZModel::BagItem& item);
    void OnHoveringSoldierEquip(bool b, const ZModel::BagItem& item);
    /// A hero's or a beast's piece and beside it, if there is one, the piece that he wears in its place.
    void OnHoveringCompared(bool b, const ZModel::BagItem& item, const ZModel::BagItem* worn);
    void OnHoveringWarBeast(bool b, const WarBeast& beast);
    void OnHoveringHeroClothes(bool b, int32_t itemId);

    void OnHoveringBuildins(bool b, int32_t buildId, int32_t lv);
    void OnHoveringBuildinsInfo(bool b, int32_t buildId, bool isUnlocked);
    void OnHoveringTechnology(bool b, int32_t id, int32_t lv);
    void OnHoveringUnionBuildins(bool b, int32_t id);
    void OnHoveringUnionTechnology(bool b, int32_t id);
    void OnHoveringUnionTechnologyStudy(bool b, const ZModel::UnionTechnologyData& studied);
    void OnHoveringDrillSoldier(bool b, int32_t drillId);
    void OnHoveringSoldier(bool b, int32_t soldierId, bool isOther, int64_t heroId, int32_t num);
    void OnHoveringMonster(bool b, int32_t monsterId);
    void OnHoveringTalent(bool b, const Talent_DataProperty& talent);

    void OnHoveringMapCity(bool b, const City_TradeProperty& city, int32_t nation);
    void OnHoveringMapArae(bool b, const City_MapsProperty& area, int32_t nation);

    void OnHoveringHintText(bool b, const std::string& text);
    void OnHoveringHintTextble(bool b, const std::string& text);

    void HidePrefab(); ///< all of them

private:
    /// The tooltip of that template below UIPanel/UI, made when it is first needed; none when it is hidden. The
    /// `second` is another one of the same template.
    UIBuildHintInfo* LoadHoveringObj(bool b, const std::string& name, bool second = false);

    std::map<std::string, Handle<UIBuildHintInfo>> tooltips;
};

#pragma once

#include "engine/Listeners.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

class ZCImage;
class ZCText;
namespace ZModel
{
struct BagItem;
}

/// A thing in its frame of quality, with its count and its tooltip. `:CommonControl/ItemCell`
///
///     ScrollList<ItemCell> F_Bag{this, "F_Bag", &BagPanel::ShowItem, &BagPanel::Choose};
///     void ShowItem(int32_t index, ItemCell& cell) { cell.Show(*items[index]).SetChosen(index == chosen); }
///
/// Each Show begins afresh; the Set calls behind it change a detail.
class ItemCell final : public Component
{
public:
    /// Shows or hides a tooltip.
    using Tooltip = std::function<void(bool isOver)>;

    /// By its row in the table; without a count for 0. Item 0 is the same as Clear.
    ItemCell& Show(int32_t itemId, int32_t num = 0);
    /// One that the player has: equipment shows its enhancement, a count from 2 on, and is red once it is broken.
    ItemCell& Show(const ZModel::BagItem& item);
    /// Soldiers under that hero or, for 0, in the city; with `isOther` somebody else's.
    ItemCell& ShowSoldiers(int32_t soldierId, int32_t num, int64_t heroId = 0, bool isOther = false);
    /// Anything else: a skill, a card, a beast.
    ItemCell& ShowPicture(const std::string& path, int32_t quality = 1);
    /// A place to fill: the item or, for 0, a plus that can be pressed, with a hint by its key as the tooltip.
    ItemCell& Offer(int32_t itemId = 0, const std::string& hint = "");
    /// Empty; it reports no presses.
    ItemCell& Clear();

    ItemCell& SetCount(std::string text);
    ItemCell& SetCorner(std::string text); ///< in the upper left
    ItemCell& SetChosen(bool isChosen);
    ItemCell& SetGrey(bool isGrey);
    ItemCell& SetTooltip(Tooltip next);
    /// Grey for as long as there is a reason why it can't be chosen: a text, or its key. A press says it, and the
    /// pointer shows it on a cell without a tooltip.
    ItemCell& Refuse(const std::string& reason);
    /// Also while it is empty.
    ItemCell& TakePresses()
    {
        isPressable = true;
        return *this;
    }

    Listeners<> clicked{this};

    MEMBERS(icon, count, corner, chosen, plus, pointed)

    void OnCreate() override;

private:
    ItemCell& Begin(const char* frame, bool hasIcon);
    void Hover(bool isOver);

    Handle<ZCImage> icon;
    Handle<ZCText> count, corner;
    Handle<SceneObject> chosen, plus, pointed;
    Tooltip tooltip;
    std::string refusal;
    bool isPressable = false, isHovered = false;
};

/*
 * Fills a cell with an item, a piece of equipment, soldiers or an empty slot, and handles its
 * presses and hints. The ways of filling it lead through Begin(), which wipes what the cell showed
 * before; count, corner, colour, refusal and tooltip must therefore be set afterwards. The setters
 * return the cell so that they can be chained. Whether the pointer is over it outlasts a refill,
 * and SetTooltip() uses that to swap an open hint.
 */
#include "ui/blocks/ItemCell.h"

#include "common/DialogManager.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/Unheard.h"
#include "protocol/BagItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"

#include <fmt/format.h>

COMPONENT(ItemCell)

namespace
{
const Colour brokenColour{1, 0, 0, 1};

HoveringHintManager& Hints() { return HoveringHintManager::Instance(); }
// Tells cells whose `clicked` nobody listens to; their buttons have a handler from OnCreate() all
// the same.
const Unheard unheardCells(
    [](const SceneObject& control)
    {
        const auto* cell = control.Get<ItemCell>();
        return cell && !cell->clicked.HasAny();
    });

// 99999 is still written out; from 100000 on the short form is used.
std::string CountText(int32_t num) { return num < 100000 ? std::to_string(num) : ZCommonFunction::ToFormatShort(num); }
} // namespace

void ItemCell::OnCreate()
{
    auto& button = *Object().Get<ZCommonBt>();
    button.nBtEvent.Add(this,
                        [this](ZCommonBt*)
                        {
                            // A refusal comes before everything else: the player gets the reason
                            // and `clicked` isn't called.
                            if (!refusal.empty())
                                DialogManager::ShowTips(refusal);
                            else if (isPressable)
                                clicked();
                        });
    button.onHovering.Set(this, [this](bool isOver) { Hover(isOver); });
}

ItemCell& ItemCell::Begin(const char* frame, bool hasIcon)
{
    Object().Get<ZCImage>()->SetSprite(Sprite::find(frame));
    icon->Object().SetActive(hasIcon);
    // Takes back the red that a broken item may have left.
    icon->SetColour({});
    plus->SetActive(false);
    // A cell with content can be pressed, an empty one can't until Offer() allows it.
    isPressable = hasIcon;
    return SetCount("").SetCorner("").SetChosen(false).Refuse("").SetTooltip({});
}

ItemCell& ItemCell::Clear() { return Begin("frame/slot", false); }

ItemCell& ItemCell::ShowPicture(const std::string& path, int32_t quality)
{
    // The formatted name lasts only until the end of this statement, so Begin() may use the
    // pointer but not keep it.
    Begin(fmt::format("frame/quality-{}", std::clamp(quality, 1, 6)).c_str(), true);
    ZCommonFunction::SwitchSprite(*icon, path);
    return *this;
}

ItemCell& ItemCell::Show(int32_t itemId, int32_t num)
{
    if (itemId == 0) return Clear();
    const DB_ITEMDBProperty& row = DB_ITEMDBAsset::Instance().GetProperty(itemId);
    // The tooltip has to come after ShowPicture(), which clears it. A number of 0 leaves the count
    // blank.
    return ShowPicture("UI2/Item/" + row.N4_LOOKS, row.N2_SOURCE)
        .SetCount(num ? CountText(num) : "")
        .SetTooltip([=](bool isOver) { Hints().OnHoveringAllItem(isOver, itemId, num); });
}

ItemCell& ItemCell::Show(const ZModel::BagItem& item)
{
    const DB_ITEMDBProperty& row = DB_ITEMDBAsset::Instance().GetProperty(item.itemId);
    if (!row.IsEquipment()) return Show(item.itemId, item.num);
    // Comes first because it wipes corner and colour. A single piece shows no count, and the plain
    // item's tooltip is replaced below.
    Show(item.itemId, item.num > 1 ? item.num : 0);
    // Beast equipment has its level in the table's row, other equipment in the item itself.
    const int32_t level = row.N2_WEIGHT == ItemClass::BeastEquip ? row.N2_RESERVED : item.lv;
    if (level > 0) SetCorner(fmt::format("+{}", level));
    if (item.currDura < 1) icon->SetColour(brokenColour);
    // The tooltips hold a copy of the item, because the reference may be gone when the pointer
    // arrives.
    if (row.N2_WEIGHT == ItemClass::SoldierEquip)
        return SetTooltip([item](bool isOver) { Hints().OnHoveringSoldierEquip(isOver, item); });
    return SetTooltip([item](bool isOver) { Hints().OnHoveringHeroEquip(isOver, item); });
}

ItemCell& ItemCell::ShowSoldiers(int32_t soldierId, int32_t num, int64_t heroId, bool isOther)
{
    return ShowPicture("UI2/Image/" + DB_MONSTERDBAsset::Instance().GetProperty(soldierId).icon)
        .SetCount(num ? CountText(num) : "")
        .SetTooltip([=](bool isOver) { Hints().OnHoveringSoldier(isOver, soldierId, isOther, heroId, 0); });
}

ItemCell& ItemCell::Offer(int32_t itemId, const std::string& hint)
{
    if (itemId != 0) return Show(itemId);
    // In this order, since Clear() switches presses off.
    Clear().TakePresses();
    plus->SetActive(true);
    if (hint.empty()) return *this;
    return SetTooltip([hint](bool isOver) { Hints().OnHoveringHintTextble(isOver, ZCText::translate(hint)); });
}

ItemCell& ItemCell::SetCount(std::string text)
{
    count->SetText(std::move(text));
    return *this;
}
ItemCell& ItemCell::SetCorner(std::string text)
{
    corner->SetText(std::move(text));
    return *this;
}
ItemCell& ItemCell::SetChosen(bool isChosen)
{
    chosen->SetActive(isChosen);
    return *this;
}

ItemCell& ItemCell::SetGrey(bool isGrey)
{
    icon->SetGrey(isGrey);
    Object().Get<ZCImage>()->SetGrey(isGrey);
    return *this;
}

ItemCell& ItemCell::Refuse(const std::string& reason)
{
    refusal = reason;
    SetGrey(!reason.empty());
    // A tooltip that is already set stays, and the reason then shows only on a press. Otherwise
    // the reason becomes the hint as well.
    if (reason.empty() || tooltip) return *this;
    return SetTooltip([reason](bool isOver) { Hints().OnHoveringHintTextble(isOver, ZCText::translate(reason)); });
}

/// A cell is often filled anew under the pointer.
ItemCell& ItemCell::SetTooltip(Tooltip next)
{
    // The old hint must be closed before its function is overwritten, as nothing else could close
    // it afterwards. If the pointer is still there, the new one opens at once, without waiting for
    // it to leave and return.
    if (isHovered && tooltip) tooltip(false);
    tooltip = std::move(next);
    if (isHovered && tooltip) tooltip(true);
    pointed->SetActive(isHovered && tooltip);
    return *this;
}

void ItemCell::Hover(bool isOver)
{
    // A repeated report of the same state ends here, so a hint isn't opened or closed twice. The
    // new state is stored either way.
    if (std::exchange(isHovered, isOver) == isOver) return;
    if (pointed) pointed->SetActive(isOver && tooltip);
    CallIfSet(tooltip, isOver);
}

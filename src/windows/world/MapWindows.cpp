/*
 * Helpers that the map's windows share: moving the view to a cell, filling pictures, hover hints,
 * and lists or menus of actions. An ActionList keeps only the actions that are shown and fills one
 * button for each, with caption, handler, grey look and hint. ShowMenu takes the same actions but
 * puts them all in a pop-up menu.
 */
#include "windows/world/MapWindows.h"

#include "records/online/CityManage.h"
#include "ui/blocks/HeroRow.h"
#include "ui/controls/GreyItem.h"
#include "ui/hover/HoveringHintManager.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"

namespace MapWindows
{
void GoToCell(int32_t x, int32_t y)
{
    // Cells off the map are drawn to its edge, so x = -5 becomes 0 and x = columns becomes columns
    // - 1.
    const Vector2 place =
        WorldManage::CellToWorld(std::clamp(x, 0, WorldManage::columns - 1), std::clamp(y, 0, WorldManage::rows - 1));
    Journeys::LoadWorldScenen(place.x, place.y);
}

void ShowSnapshot(ZCRawImage& image, Vector2 centre)
{
    const WorldManage* world = WorldManage::FindInstance();
    // Taken before the image may be hidden, and cut to whole numbers below, so the snapshot
    // matches the size at which it is shown.
    const Vector2 size = image.Object().Area().Size();
    image.Object().SetActive(world != nullptr);
    if (world)
        image.SetTexture(
            world->Snapshot(centre + Vector2{0, 0.15f}, {static_cast<int32_t>(size.x), static_cast<int32_t>(size.y)}));
}

void ShowPortrait(ZCImage& image, int32_t proId)
{
    image.Object().SetActive(proId != 0);
    if (proId != 0) ZCommonFunction::SwitchSprite(image, HeroRow::PortraitOf(proId));
}

void SetHint(Owner owner, ZCommonBt& button, std::function<std::string()> text)
{
    button.onHovering.Set(std::move(owner),
                          [text](bool isOver)
                          {
                              // The text is made anew at each hover, so it can follow changing
                              // data. An empty one counts as not hovering, which hides the hint.
                              const std::string hint = text();
                              HoveringHintManager::Instance().OnHoveringHintTextble(isOver && !hint.empty(), hint);
                          });
    // A button may already be under the pointer when its hint changes; this lets the new text take
    // effect there.
    button.HoverAgain();
}

void ActionList::Offer(std::vector<Action> next)
{
    // Hidden actions are dropped before they are stored, so a button's index matches its place in
    // actions.
    std::erase_if(next, [](const Action& action) { return !action.isShown; });
    actions = std::move(next);
    group.Refurbish(static_cast<int32_t>(actions.size()));
}

void ActionList::Fill(const Action& action, ZCommonBt& button) const
{
    button.setName(Say(action.text));
    // The button holds its own copy of the function, so it doesn't depend on actions, which the
    // next Offer replaces.
    button.nBtEvent.Set(panel, [run = action.run](ZCommonBt*) { run(); });
    ZCommonFunction::Refuse(button.Object(), action.refusal);
    // A refusal takes the place of the ordinary hint. With neither, the text is empty and no hint
    // appears.
    const std::string hint = !action.refusal.empty() ? action.refusal : *action.hint ? Say(action.hint) : "";
    SetHint(panel, button, [hint] { return hint; });
}

void ShowMenu(Owner owner, std::vector<Action> actions)
{
    // Both callbacks hold their own copy of the actions, since the menu outlives this call. Rows
    // are matched by index, so TextList has to keep the same order.
    BarItemBtn menu{.mAction = [actions](int32_t row, ZCommonBt&) { actions.at(row).run(); },
                    .mRefurbishAction = [actions](int32_t row, ZCommonBt& button)
                    { ZCommonFunction::Refuse(button.Object(), actions.at(row).refusal); }};
    for (const Action& action : actions) menu.TextList.push_back(Say(action.text));
    BarItemBtn::Ask(std::move(owner), std::move(menu));
}
} // namespace MapWindows

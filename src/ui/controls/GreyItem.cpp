/*
 * Gives an object and what is below it a locked look, undoes that again, and says why a control is
 * off. GreyItem collects the things once, stores each one's own colour or switch as it covers
 * them, and puts these back in Clear. The ZCommonFunction calls add the component when needed and
 * choose between covering and clearing. Refuse also puts a LockReason on the pressables, which
 * shows its text at a press or under the pointer.
 */
#include "ui/controls/GreyItem.h"

#include "common/DialogManager.h"
#include "engine/controls/Pressable.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HoveringHintManager.h"

COMPONENT(GreyItem)

namespace
{
constexpr Colour grey{0.5f, 0.5f, 0.5f, 1};
}

void GreyItem::PlayGray(GreyType next) { Play(State::Grey, next, {}); }
void GreyItem::PlayDrak(const Colour& colour, GreyType next) { Play(State::Dark, next, colour); }

void GreyItem::Collect(GreyType next)
{
    if (isCollected && type == next) return;
    // Must come before the lists are emptied, as they hold the only copy of the looks to give
    // back.
    Clear();
    graphics.clear();
    sprites.clear();
    buttons.clear();
    isCollected = true;
    type = next;
    // With this flag the graphics and buttons stay uncollected, so GT_ForbidButton does nothing
    // beside it.
    if (type & GT_Sprite)
    {
        for (SpriteRenderer* sprite : Object().GetAll<SpriteRenderer>()) sprites.push_back({sprite});
        return;
    }
    for (Graphic* graphic : Object().GetAll<Graphic>()) graphics.push_back({graphic});
    if (type & GT_ForbidButton)
        for (Pressable* button : Object().GetAll<Pressable>()) buttons.push_back({button});
}

void GreyItem::Play(State next, GreyType wanted, const Colour& colour)
{
    Collect(wanted);
    // Covering twice would store the grey look as the thing's own. For the same reason a second
    // dark colour is ignored until Clear.
    if (state == next) return;
    // From Dark to Grey the way leads through the own look, so that the loops below store the
    // original colours.
    Clear();
    state = next;
    const bool isGrey = next == State::Grey;
    for (auto& [graphic, own] : graphics)
    {
        if (!graphic) continue;
        own = graphic->GetColour();
        if (!isGrey)
            graphic->SetColour(colour.WithAlpha(own.a));
        else if (graphic->As<ZCText>())
            graphic->SetColour(grey);
        else
            graphic->SetGrey(true);
    }
    for (auto& [sprite, own] : sprites)
    {
        if (!sprite) continue;
        own = sprite->colour;
        sprite->material = Greyed(sprite->material, isGrey);
        if (!isGrey) sprite->colour = colour.WithAlpha(own.a);
    }
    for (auto& [button, own] : buttons)
    {
        if (!button) continue;
        // A button that was off before is thus still off after Clear.
        own = button->IsSwitchedOn();
        button->SetInteractable(false);
    }
}

void GreyItem::Clear()
{
    if (state == State::None) return;
    state = State::None;
    for (auto& [graphic, own] : graphics)
    {
        if (!graphic) continue;
        graphic->SetColour(own);
        graphic->SetGrey(false);
    }
    for (auto& [sprite, own] : sprites)
    {
        if (!sprite) continue;
        sprite->colour = own;
        sprite->material = Greyed(sprite->material, false);
    }
    for (auto& [button, own] : buttons)
        if (button) button->SetInteractable(own);
}

void ZCommonFunction::ChangeGreyR(SceneObject& object, bool isChange, GreyType type)
{
    auto& item = object.GetOrAdd<GreyItem>();
    isChange ? item.PlayGray(type) : item.Clear();
}

void ZCommonFunction::ChangeDColor(SceneObject& object, bool isChange, const Colour& colour, GreyType type)
{
    // It shares its GreyItem with ChangeGreyR, so passing false here ends a grey state as well.
    auto& item = object.GetOrAdd<GreyItem>();
    isChange ? item.PlayDrak(colour, type) : item.Clear();
}

void ZCommonFunction::ChangeDrak(SceneObject& object, bool isChange, GreyType type)
{
    ChangeDColor(object, isChange, grey, type);
}

void ZCommonFunction::Refuse(SceneObject& control, const std::string& reason, decltype(&ChangeGreyR) changeLook)
{
    changeLook(control, !reason.empty(), GT_ForbidButton);
    // An empty reason goes only to those that already have a LockReason, to wipe the old text; the
    // others aren't given one for nothing.
    for (const Pressable* pressable : control.GetAll<Pressable>())
        if (SceneObject& object = pressable->Object(); !reason.empty() || object.Get<LockReason>())
            object.GetOrAdd<LockReason>().SetReason(reason);
}

void LockReason::SetReason(const std::string& next)
{
    auto* button = Object().Get<ZCommonBt>();
    if (button && !button->onHovering.HasAny())
        button->onHovering.Set(this, [this](bool isOver) { OnHovering(isOver); });
    // If the pointer is already there, the tooltip changes at once, and an empty reason hides it.
    if (std::exchange(reason, next) != next && isPointed) ShowTooltip();
}

void LockReason::OnPointerClick(PointerEvent&)
{
    // It has to be off at the press and still have a reason at the click.
    if (wasOff && !reason.empty()) DialogManager::ShowTips(reason);
}

void LockReason::OnHovering(bool isOver)
{
    // Both the button's onHovering and the TrackedButton interface lead here, so a repeated report
    // is ignored.
    if (std::exchange(isPointed, isOver) != isOver) ShowTooltip();
}

void LockReason::ShowTooltip()
{
    HoveringHintManager::Instance().OnHoveringHintTextble(isPointed && !reason.empty(), ZCText::translate(reason));
}

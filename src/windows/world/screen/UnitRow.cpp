/*
 * Fills one list row for whichever unit it is given. Each Show first sets the common parts through
 * Begin, directly or by way of ShowPerson, and then turns on what its kind has besides: bars,
 * effects, the troop button. Begin hides the bars and that button, so it has to come before them.
 * The click handler comes last and builds the unit's menu through UnitOrders at the time of the
 * click. Status texts and effects come from UnitStatus.
 */
#include "windows/world/screen/UnitRow.h"

#include "common/CodeNames.h"
#include "config/tables/UnitTables.h"
#include "framework/ZEngine.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/world/screen/UnitOrders.h"

namespace MapWindows
{
namespace
{
/// Some menus stay shut for him.
bool IsLoneNovice() { return ZEngine::Instance().gameOperation == GameOperation::Alone && Me().lv < 10; }

/// The menu is made when it is asked for, by what the unit does then.
void OfferOrders(UnitRow& row, HeroRow& button, const auto& unit, bool isShut = false)
{
    // The owner is the window around the row, so questions asked from the menu hang on that window
    // and not on a single row.
    const Owner owner = row.Object().GetInParents<ZBasePlane>();
    // Whether the menu is shut is settled when the row is shown, unlike the menu itself. A player
    // who reaches level 10 gets it once the row is shown again.
    button.clicked.Set(&row,
                       [=] { isShut ? Tip("等级不足，10级后解锁") : ShowMenu(owner, UnitOrders::For(owner, unit)); });
}
} // namespace

// Puts the row back to its plain form, so that nothing of an earlier unit's bars or troop button
// stays. A level of 0 hides the level label, which the city row makes use of.
void UnitRow::Begin(const std::string& picture, const std::string& name, int32_t quality, int32_t lv)
{
    S_Button->Show(picture, name, quality, lv);
    S_Button.Object().Find("Level")->SetActive(lv > 0);
    S_HpImage.SetActive(false);
    S_MpImage.SetActive(false);
    S_PeiBingButton.SetActive(false);
}

void UnitRow::ShowPerson(const auto& who)
{
    // The note has room for what he does but not for the time: from "返回\n剩余时间：…" it keeps "返回".
    // Without a line break find gives npos, and substr takes the whole text. The hint asks for the
    // status anew, so its time is current.
    const std::string status = UnitStatus::Of(*who);
    Begin(HeroRow::PortraitOf(who->proId), who->name, who->quality, who->lv);
    S_Button->SetNote(status.substr(0, status.find('\n')));
    SetHint(this, Button(), [who] { return Say("状态：") + UnitStatus::Of(*who); });
}

void UnitRow::ShowBars(const auto& who)
{
    // A whole of 0 or less gives an empty bar instead of a division by zero; 30 of 120 gives 0.25.
    const auto share = [](auto part, auto whole)
    { return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0; };
    S_HpImage.SetActive(true);
    S_MpImage.SetActive(true);
    S_HpSliderImage->SetFillAmount(share(who.curHp, who.totalHp));
    S_MpSliderImage->SetFillAmount(share(who.curMp, who.totalMp));
}

void UnitRow::Show(const std::shared_ptr<HeroInfo>& hero)
{
    constexpr int32_t plainStore = 2;
    ShowPerson(hero);
    ShowBars(*hero);
    ShowEffects(UnitStatus::MedicinesOf(hero->id));
    S_PeiBingButton.SetActive(true);
    S_PeiBingButton->nBtEvent.Set(this, [hero](ZCommonBt*) { UnitOrders::ShowTroops(hero); });
    // It takes both the novice check and this platform to shut a hero's menu. For a city the
    // novice check is enough.
    OfferOrders(*this, *S_Button, hero,
                IsLoneNovice() && static_cast<int32_t>(ZEngine::Instance().gamePlatform) == plainStore);
}

void UnitRow::Show(const std::shared_ptr<ZModel::BishopData>& bishop)
{
    ShowPerson(bishop);
    ShowEffects(UnitStatus::EffectsOn(*bishop));
    OfferOrders(*this, *S_Button, bishop);
}

void UnitRow::Show(const std::shared_ptr<ZModel::MerchantData>& merchant)
{
    ShowPerson(merchant);
    ShowEffects(UnitStatus::EffectsOn(*merchant));
    OfferOrders(*this, *S_Button, merchant);
}

void UnitRow::Show(const std::shared_ptr<WarBeast>& beast)
{
    const auto& kind = Battle_BeastAsset::Instance().GetProperty(beast->proId);
    // Beasts don't go through ShowPerson: they have no status line, and a window of their own
    // takes the place of the text hint.
    Begin("UI2/Item/" + Number(kind.icon), ZCommonFunction::GetBeastName(beast->proId, beast->name), beast->quality,
          beast->lv);
    ShowBars(*beast);
    ShowEffects(UnitStatus::MedicinesOf(beast->id));
    Button().onHovering.Set(this, [beast](bool isOver)
                            { HoveringHintManager::Instance().OnHoveringWarBeast(isOver, *beast); });
    OfferOrders(*this, *S_Button, beast);
}

void UnitRow::Show(const ZModel::BarracksCity& city)
{
    Begin(city.id != 0 ? "building/camp-infantry" : "town/3", city.cityName, 1, 0);
    S_Button->SetNote(CellText(city.x, city.y));
    ShowEffects({});
    // Begin leaves the hover handler alone, so without this the hint of a unit shown here before
    // would stay on the city's row.
    Button().onHovering.Clear();
    OfferOrders(*this, *S_Button, city, IsLoneNovice());
}

void UnitRow::ShowEffects(std::vector<UnitStatus::Effect> next)
{
    // Stored before the list is redrawn, because ShowEffect looks its icon and hint up here by
    // index.
    effects = std::move(next);
    S_BuffBtn->Refurbish(static_cast<int32_t>(effects.size()));
}

void UnitRow::ShowEffect(int32_t index, ZCommonBt& icon)
{
    icon.setSpriteName(effects[index].picture);
    SetHint(this, icon, effects[index].hint);
}
} // namespace MapWindows

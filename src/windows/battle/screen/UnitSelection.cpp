/*
 * Lists the standing units under orders and decides which of them is selected. LoadTroopsItem
 * rebuilds the rows when the set changes, while UpdateTroops only refreshes their bars and marks.
 * Each change of selection runs through CheckSecletUnit, which stores it in ZTInput, moves the
 * camera and tells the listeners. The rows hold handles, so a unit may vanish between two
 * rebuilds.
 */
#include "windows/battle/screen/UnitSelection.h"

#include "battle/maps/BattleMapManage.h"
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "windows/battle/Portraits.h"

namespace BattleScreen
{
namespace
{
bool IsTroop(const Unit& unit) { return unit.ActorType == EActorType::SOLDIER || unit.ActorType == EActorType::SLGMon; }

void ShowHead(ZCImage& image, const Unit& unit)
{
    if (unit.ActorType == EActorType::HERO)
        Portraits::ShowHero(image, unit.mUser->heroId);
    else if (unit.ActorType == EActorType::WarBeast)
        Portraits::ShowBeast(image, unit.mUser->heroId);
    else
        Portraits::ShowSoldier(image, unit.mUser->monsterId);
}

/// Those under orders who still stand.
std::vector<Unit*> Standing()
{
    std::vector<Unit*> units;
    // The handle is tested first, as a unit may be gone altogether and not merely without hit
    // points.
    for (const Handle<Unit>& unit : Orders().SecletUnits)
        if (unit && unit->mUser->hp > 0) units.push_back(unit.Get());
    return units;
}
} // namespace

void UnitSelection::LoadTroopsItem()
{
    // Settles the selection first, so that UpdateTroops at the end marks the right row.
    CheckSecletUnit(0);
    std::vector<Unit*> units = Standing();
    std::ranges::stable_sort(units, {}, &Unit::ActorType);
    // Filled before Refurbish, since ShowTroop finds its unit here by row index.
    TroopsDataList.assign(units.begin(), units.end());
    F_ToopsImage->Refurbish(static_cast<int32_t>(units.size()));
    UpdateTroops();
}

void UnitSelection::ShowTroop(int32_t index, TroopsData& row)
{
    const Unit& unit = *TroopsDataList[index];
    ShowHead(*row.S_Image, unit);
    row.S_MpBg.SetActive(!IsTroop(unit));
}

void UnitSelection::UpdateTroops()
{
    for (int32_t index = 0; index < F_ToopsImage->Count(); ++index)
    {
        const Unit* unit = TroopsDataList[index].Get();
        // The row of a vanished unit keeps its last look until the list is rebuilt.
        if (!unit) continue;
        const User& user = *unit->mUser;
        TroopsData& row = *F_ToopsImage->GetValue(index);
        // Troops are measured by their number and others by hit points: 30 of 120 soldiers fill a
        // quarter.
        row.S_HpImage->SetFillAmount(IsTroop(*unit) ? Share(user.soldier, user.maxsoldier)
                                                    : Share(user.hp, user.maxHp));
        row.S_MpImage->SetFillAmount(Share(user.mp, user.maxMp));
        row.S_Chosen.SetActive(unit == SelectedHero());
    }
}

void UnitSelection::Choose(int32_t index)
{
    if (const Unit* unit = TroopsDataList[index].Get()) CheckSecletUnit(unit->GUID);
}

void UnitSelection::CheckSecletUnit(int64_t guid)
{
    Unit* const before = SelectedHero();
    const bool isFit = before && before->mUser->hp > 0;
    const std::vector<Unit*> units = Standing();
    // A standing selection stays unless a certain unit is asked for, and also when nobody stands
    // under orders.
    if (isFit && (guid == 0 || units.empty())) return;

    const auto isMeant = [guid](const Unit* unit)
    { return guid != 0 ? unit->GUID == guid : unit->ActorType == EActorType::HERO; };
    const auto meant = std::ranges::find_if(units, isMeant);
    // A guid picks that unit and 0 the first hero; failing that, the first standing unit is taken,
    // or none.
    Unit* const next = meant != units.end() ? *meant : units.empty() ? nullptr : units.front();
    ZTInput::Instance().selectHero = next;
    BattleMapManage::Instance().SettingFollowCamera();
    UpdateUnitInfo();
    const bool hasFallen = before && !isFit && before->ActorType == EActorType::HERO;
    if (hasFallen) DialogManager::ShowTips("{0}退出了战斗！", {before->actorName});
    // Only a fallen hero replaced by a unit of another type delays the listeners. Otherwise they
    // hear at once of a change, and of an empty selection even if it was empty before, so that the
    // bars hide.
    if (hasFallen && next && next->ActorType != EActorType::HERO)
        StartRoutine(LeaveBarsOfFallen());
    else if (next != before || !next)
        selected(next);
}

/// A tap that was meant for his medicine would send the troops there.
Routine UnitSelection::LeaveBarsOfFallen()
{
    co_await Seconds(2);
    // Read after the wait, so a choice made in those two seconds is the one announced.
    selected(SelectedHero());
}

void UnitSelection::LoadUnitData(int64_t guid)
{
    Unit* unit = ZTInput::FindUnit(guid);
    if (!unit || unit->Camp != EBattleCamp::E) return;
    // Added before the reload, because the list is built from the units under orders.
    Orders().AddSelect(unit);
    LoadTroopsItem();
}

void UnitSelection::UpdateUnitInfo()
{
    const Unit* unit = SelectedHero();
    F_SelectObj.SetActive(unit != nullptr);
    if (!unit) return;
    const auto line = [unit](EAttr now, EAttr most, const char* colour)
    { return fmt::format("{}/<color={}>{}</color>", unit->GetAttr(now), colour, unit->GetAttr(most)); };
    F_SNameText->SetText(unit->actorName);
    ShowHead(*F_SelectlHeadImage, *unit);
    F_SHpText->SetText(IsTroop(*unit) ? std::to_string(unit->mUser->soldier) : line(EAttr::Hp, EAttr::Maxhp, "red"));
    F_SMpText->SetText(IsTroop(*unit) ? "" : line(EAttr::Mp, EAttr::Maxmp, "#10A6FF"));
}

void UnitSelection::ShowAllToggle(bool isShown)
{
    F_AllToggle->SetOn(Orders().IsSelectAll);
    F_AllToggle.SetActive(isShown);
    // Box selection takes the toggle's place when the joystick is away.
    F_SelectUnitButton.SetActive(!isShown);
}

void UnitSelection::LoadAllOwnUnit(bool isall)
{
    Orders().IsSelectAll = isall;
    // Switching off only clears the flag; the units already added stay under orders.
    if (!isall) return;
    for (Unit* unit : ZTInput::Instance().GetUnitList(EBattleCamp::E)) Orders().AddSelect(unit);
    LoadTroopsItem();
}

void UnitSelection::SwitchBoxSelection()
{
    // The state being switched to, so the label offers to cancel once box selection is on.
    const bool isOn = !BattleMapManage::Instance().IsSelectUnit();
    F_SelectUnitButton->setName(TranslationString(isOn ? "取消框选" : "框选单位"));
    F_SelectUnitButton.Object().Get<ZCImage>()->SetColour(ZCommonFunction::HexToColor(isOn ? "#66FF00" : "#FFFFFF"));
    BattleMapManage::Instance().UpdateCamFollowFactor(isOn);
}
} // namespace BattleScreen

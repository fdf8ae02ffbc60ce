/*
 * Fills the left side that the windows of single buildings share: name, level, description,
 * picture and upgrade. SetInfo draws it all from the table row and the player's own building, when
 * the window opens and on each event about works. A derived window that overrides OnWorksChanged
 * has to call SetInfo itself to keep this side up to date.
 */
#include "windows/territory/HallPanel.h"

#include "audio/ZTAudio.h"
#include "city/territory/BuildingUpgrade.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "records/online/CityManage.h"
#include "ui/hover/HoveringHintManager.h"

bool HallPanel::OnInit(const Args& args)
{
    proId = args.Get<int32_t>(0);
    return true;
}

bool HallPanel::AddResEvent()
{
    for (const char* event : {"UpdateBuildingUpLVEvent", "S2C_InformFiefBuildFinish", "F2C_SpeedUpImmediatelyFinish"})
        On(event, &HallPanel::OnWorksChanged);
    return true;
}

bool HallPanel::AddAction()
{
    // The level is read when the pointer comes or goes, so the hint follows an upgrade made while
    // the window is open.
    F_UpLvButton->onHovering.Set(
        this,
        [this](bool isOver) { HoveringHintManager::Instance().OnHoveringBuildins(isOver, proId, Building().level); });
    SetInfo();
    return true;
}

ZModel::Building HallPanel::Building() const
{
    // Hands out a copy, so callers needn't care whether the player has the building; without one
    // only buildId is filled in.
    const auto own = CityManage::Instance().GetSceneBuilding(proId);
    return own ? *own : ZModel::Building{.buildId = proId};
}

void HallPanel::SetInfo()
{
    constexpr int32_t lastPainted = 29; // the later kinds have only an icon
    const BuildingDataProperty& row = BuildingDataAsset::Instance().GetProperty(proId);
    const ZModel::Building building = Building();
    const bool isRising = BuildingUpgrade::IsRunning(building);
    // Has to come before the countdown is set below: a rising building whose countdown isn't
    // running yet has just begun for this window. Later calls find it running and stay silent.
    if (isRising && isUpgradeHeard && !F_BuildTime->IsRunning())
        ZTAudio::Instance().PlayEffectAudio("Music/BuildBuilding");
    F_NameLvText->SetText(fmt::format("{} Lv{}", ZCText::translate(row.name), building.level));
    F_DescText->SetKey(row.decs);
    ZCommonFunction::SwitchSprite(*F_Image, row.build_type > lastPainted
                                                ? fmt::format("UI2/Ico/{}/{}", row.child_type, row.ico)
                                                : "UI2/Image/" + row.icon);
    F_UpLvButton->setName(ZCText::translate(isRising ? "加速" : "升级"));
    isRising ? F_BuildTime->Until(building.endTime) : F_BuildTime->Clear();
    // Last, so that a hint already open is shown anew with the new level.
    F_UpLvButton->HoverAgain();
}

void HallPanel::Upgrade() { BuildingUpgrade::Ask(Building()); }

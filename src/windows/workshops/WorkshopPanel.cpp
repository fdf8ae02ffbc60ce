#include "windows/workshops/WorkshopPanel.h"

#include "city/territory/BuildingUpgrade.h"
#include "common/Sprites.h"
#include "config/tables/BuildingTables.h"
#include "records/online/CityManage.h"
#include "ui/hover/HoveringHintManager.h"

bool WorkshopPanel::OnInit(const Args& args)
{
    proId = args.Get<int32_t>(0);
    return true;
}

bool WorkshopPanel::AddResEvent()
{
    On("UpdateBuildingUpLVEvent", &WorkshopPanel::OnBuildingChanged);
    On("S2C_InformFiefBuildFinish", &WorkshopPanel::OnBuildingChanged);
    for (const char* event :
         {"W2C_InformForgingCooking", " M2C_InformFiefBagItemData", " G2C_DeleteFeifBag", " G2C_FiefChangeBag"})
        On(event, &WorkshopPanel::LoadTypeBtn);
    return true;
}

bool WorkshopPanel::AddAction()
{
    F_UpLvButton->onHovering.Set(
        this,
        [this](bool isOver) { HoveringHintManager::Instance().OnHoveringBuildins(isOver, proId, Building().level); });
    SetInfo();
    LoadTypeBtn();
    return true;
}

void WorkshopPanel::LoadTypeBtn()
{
    const int32_t tab = F_MainBtnType->Index();
    tab == 0 ? F_DangZaoObj->Show(craft) : tab == 1 ? F_HuoChengObj->Show(merging) : ShowPage(tab);
}

ZModel::Building WorkshopPanel::Building() const
{
    const auto own = CityManage::Instance().GetSceneBuilding(proId);
    return own ? *own : ZModel::Building{.buildId = proId};
}

void WorkshopPanel::SetInfo()
{
    const BuildingDataProperty& row = BuildingDataAsset::Instance().GetProperty(proId);
    const ZModel::Building building = Building();
    const bool isRising = BuildingUpgrade::IsRunning(building);
    F_NameLvText->SetText(fmt::format("{} Lv{}", ZCText::translate(row.name), building.level));
    F_DescText->SetKey(row.decs);
    ZCommonFunction::SwitchSprite(*F_Image, "UI2/Image/" + row.icon);
    F_UpLvButton->setName(ZCText::translate(isRising ? "加速" : "升级"));
    isRising ? F_BuildTime->Until(building.endTime) : F_BuildTime->Clear();
}

void WorkshopPanel::OnBuildingChanged(const Args& args)
{
    if (args.Get<int32_t>(0) == proId) SetInfo();
}

void WorkshopPanel::Upgrade() { BuildingUpgrade::Ask(Building()); }

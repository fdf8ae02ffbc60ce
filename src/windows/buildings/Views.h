#pragma once

#include "engine/controls/ZCText.h"
#include "records/saves/Buildings.h"
#include "ui/blocks/CostLine.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/buildings/BuildingView.h"

/// A house: its people, what they need, and their taxes.
class HouseView final : public BuildingView
{
    void Fill() override;
    int32_t Stage() const override;
    void ShowResidents(const DataHaveBuildingInfo::House& house);
    void Collect();
    void Upgrade();

    Control<ZCText> F_ConsumeNo{this, "F_ConsumeNo"};
    Control<ZCText> F_ShiCaiText{this, "F_ShiCaiText"}; // they are short
    Control<CostLine> F_ResItem{this, "F_ResItem"};
    Control<ZCommonBt> F_TaxesBtn{this, "F_TaxesBtn", &HouseView::Collect};
    Control<ZCommonBt> F_UpLvBtn{this, "F_UpLvBtn", &HouseView::Upgrade};
};

/// What yields nothing: a service, an ornament, a warehouse, a wall.
class PlainView final : public BuildingView
{
    enum PanelType : int32_t
    {
        Service = 2,
        Warehouse = 5,
        Wall = 8
    };

    void Fill() override;
    /// Of a farm: the seconds until its last crop is ripe.
    int32_t Stage() const override;
    void ServerTypeBuild();
    void BeautifyBuild();
    void WarehouseTypeBuild();
    void CityWallBuild();
    /// Its workers, and what it lacks.
    void AddStaff();
    void AddRange();
    void AddStock();
    /// Those around a farm; none around anything else.
    std::vector<const buildingProperty*> Crops() const;
    std::string HarvestTimes() const;
    void OpenBag();
    void Sacrifice();

    Control<ZCommonBt> F_BagBtn{this, "F_BagBtn", &PlainView::OpenBag};
    Control<ZCommonBt> F_SacrificeBtn{this, "F_SacrificeBtn", &PlainView::Sacrifice};
    Control<ZCText> F_SacrificeText{this, "F_SacrificeText"};
};

/// A workshop or a camp.
class IndustryView final : public BuildingView
{
    void Fill() override;
    /// Of one cycle, without technologies. Tells of the ground that it depends on.
    int32_t AddGround();
    void Start();
    void Stop();
    void Collect();
    void Abandon();
    void GoOutside();

    Control<SceneObject> F_NeedYiedRes{this, "F_NeedYiedRes"};
    Control<CostLine> F_NeedItem{this, "F_NeedItem"};
    Control<ZCommonBt> F_ProductionBtn{this, "F_ProductionBtn", &IndustryView::Start};
    Control<ZCommonBt> F_StopBtn{this, "F_StopBtn", &IndustryView::Stop};
    Control<ZCommonBt> F_IndustrialHarvestBtn{this, "F_IndustrialHarvestBtn", &IndustryView::Collect};
    Control<ZCommonBt> F_AbandonBtn{this, "F_AbandonBtn", &IndustryView::Abandon};
    Control<ZCommonBt> F_DefenseBtn{this, "F_DefenseBtn", &IndustryView::GoOutside};
};

/// A field.
class CropView final : public BuildingView
{
    void Fill() override;
    int32_t Stage() const override;
    void Harvest();

    Control<ZCommonBt> F_HarvestBtn{this, "F_HarvestBtn", &CropView::Harvest};
};

/// A wonder and its stages.
class WonderView final : public BuildingView
{
    void Fill() override;
    int32_t Stage() const override;
    void Raise();

    Control<ZCommonBt> F_BuildBtn{this, "F_BuildBtn", &WonderView::Raise};
};

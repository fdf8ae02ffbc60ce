#pragma once

#include "city/grid/GridPoint.h"
#include "city/works/Expedite.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "records/saves/Buildings.h"
#include "records/tables/Buildings.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// What BuildCommonPanel shows of one kind of building. Its layout is a `:UIPanel/Halls/View` with buttons of its own.
///
/// Its buttons call city/works: Collecting, Upgrades, Expedite for crystals. Views.h has them all. A building that the
/// server keeps has a window of its own instead: territory/HallPanel.h.
class BuildingView : public PanelPage
{
public:
    /// Fills it anew.
    void Show(const GridPointPtr& shown);
    /// Lets its time run.
    void Tick();

    static std::string PictureOf(int32_t itemId); ///< of the city's goods
    /// That residents who lack those goods pay no taxes, and which building makes them.
    static std::string Unpaid(int32_t itemId);
    /// All that keeps a building from its work, or people from a house; empty for nothing.
    static std::string WhyIdle(DataHaveBuildingInfo::Building& building);

protected:
    virtual void Fill() = 0;
    /// It is filled anew when this changes.
    virtual int32_t Stage() const { return 0; }
    void SetValue() { Show(point); }

    void AddFact(const char* key, std::string value);
    void AddWorkers(int32_t has, int32_t needs) { AddFact("17", fmt::format("{}/{}", has, needs)); }
    void AddBeauty();
    /// The first protection that it lacks, or the road, without which nothing works; in red, empty for none.
    std::string Lack(bool needsProtection = true) const;
    /// That or what else keeps it from its work, or else the row's description.
    void ShowNeed();
    /// The box with the reel. While there is a `wait` its time runs there, and it can be sped up.
    void ShowWork(const std::string& picture, std::string amount, const std::string& state, const char* timeKey);

    GridPointPtr point;
    const buildingProperty* row = nullptr;
    std::shared_ptr<DataHaveBuildingInfo::Building> building; // none for what has no record
    Expedite wait;

    Control<ZCText> F_NeedDes{this, "F_NeedDes"};
    Control<ZCText> F_Hint{this, "F_Hint"};

private:
    struct FactRow final : Row
    {
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCText> S_Val{this, "S_Val"};
    };
    void ShowFact(int32_t index, FactRow& fact);
    void ShowTime();
    void SpeedUp() { wait.Offer(this, "1168"); }

    List<FactRow> F_Fact{this, "F_Fact", &BuildingView::ShowFact};
    Control<SceneObject> F_CropProduction{this, "F_CropProduction"};
    Control<SceneObject> F_Reel{this, "F_Reel"};
    Control<ZCImage> F_PIcon{this, "F_PIcon"};
    Control<ZCText> F_PNum{this, "F_PNum"};
    Control<ZCText> F_PDes{this, "F_PDes"};
    Control<ZCText> F_PTimeText{this, "F_PTimeText"};
    Control<ZCommonBt> F_ExpediteBtn{this, "F_ExpediteBtn", &BuildingView::SpeedUp};
    Control<ZCText> F_CrText{this, "F_CrText"};

    std::vector<std::pair<const char*, std::string>> facts;
    bool isWaiting = false;
    int32_t stage = 0;
};

/*
 * Two panels that show the price of a next level and raise it on confirmation. Each finds its
 * subject in OnInit and closes if there is nothing to raise; AddAction then relies on what OnInit
 * stored. Confirming leaves the payment and the change to Upgrades: on failure the panel stays
 * open and a tip says what is lacking or that the service is closed, on success it closes. The
 * house panel also foretells what the grown house will ask for.
 */
#include "audio/ZTAudio.h"
#include "city/buildings/Coverage.h"
#include "city/grid/GridPoint.h"
#include "city/kinds/HouseRules.h"
#include "city/works/Upgrades.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "records/saves/Buildings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/blocks/CostLine.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/buildings/BuildingView.h"

using ZCommonFunction::TranslationString;

/// What a house's next level costs and brings. Takes its GridPointPtr.
class HouseUpLevelPanel final : public HotfixComponent
{
    Control<ZCText> F_LvName{this, "F_LvName"};
    Control<ZCText> F_PeopleNum{this, "F_PeopleNum"};
    Control<ZCText> F_TaxesNum{this, "F_TaxesNum"};
    Control<ZCText> F_TimeNum{this, "F_TimeNum"};
    Control<CostLine> F_UsedItem{this, "F_UsedItem"}; // by its people, at each tax
    Control<ZCText> F_UsedNo{this, "F_UsedNo"};
    Control<ZCText> F_Hint{this, "F_Hint"};
    Control<CostLine> F_NeedItem{this, "F_NeedItem"};
    Control<ZCommonBt> F_LvButton{this, "F_LvButton", &HouseUpLevelPanel::ConfirmUpLevel};

    bool OnInit(const Args& args) override
    {
        const GridPointPtr point = args.Get<GridPointPtr>(0);
        house = RoleManager::Instance().mHaveHouserInfo.mHouses->Get(point->id);
        build = BuildingRow(*point);
        // NextOf needs a house, so nextPro stays null without one.
        if (house) nextPro = Upgrades::NextOf(*house);
        // The tip is for a house already at its top level. A missing house closes the panel
        // without a word.
        if (house && !nextPro) DialogManager::ShowTips("1175");
        if (!house || !nextPro) CloseMySelf();
        return house && nextPro;
    }
    bool AddAction() override
    {
        // Looks up the needs of the next level when full, by its child_type and number of people.
        // There may be no such row; tax and time are then shown as 0, and the goods and the hint
        // stay empty.
        const auto* full = house_needAsset::Instance().GetNeedHouse(nextPro->child_type, nextPro->get_people);
        F_LvName->SetText(TranslationString(build->name) + " → " + TranslationString(nextPro->name));
        F_PeopleNum->SetText(std::to_string(nextPro->get_people));
        F_TaxesNum->SetText(std::to_string(full ? full->taxes : 0));
        F_TimeNum->SetText(ZCommonFunction::GetTimeString(int64_t{full ? full->need_time : 0}, 4));
        const Amounts used = full ? Amounts(full->need_res) : Amounts();
        F_UsedItem->Show(used);
        F_UsedNo.SetActive(used.empty());
        F_Hint->SetText(full ? Wants(*full) : "");
        // The price stands in the row of the present level, unlike the other figures, which come
        // from the next.
        F_NeedItem->Show(build->up_lv_res);
        return true;
    }
    /// What must be there before new people come, and before they pay.
    std::string Wants(const house_needProperty& full) const
    {
        std::vector<std::string> wants;
        // Asked for the next level, not the present one, so the player learns of new demands
        // before paying.
        if (const std::string guards = HouseRules(*house).LacksOnceGrown(*nextPro); !guards.empty())
            wants.push_back(TranslationString("没有{0}，它不安全，也不交税。", {guards}));
        if (!HouseRules::AreNeedsWaived() && !Coverage::OfCity().IsMeet(house->id, house->build_id, full.need_build))
            wants.push_back(TranslationString(full.lack_des));
        // Each kind of goods gets its own line, whether or not the city has it now.
        for (const IdNum& goods : full.need_res) wants.push_back(BuildingView::Unpaid(goods.id));
        // Joined by line breaks, so two wants give two lines and none gives an empty text.
        return fmt::format("{}", fmt::join(wants, "\n"));
    }
    void ConfirmUpLevel()
    {
        // Compares the objects, not just the id: if the house is gone or another record now has
        // its id, the pointers differ and nothing is charged.
        if (RoleManager::Instance().mHaveHouserInfo.GetBuilding(house->id) != house)
        {
            DialogManager::ShowTips("这所房子已经不在了"); // on the union's land its leader may tear it down
            return CloseMySelf();
        }
        // RaiseHouse both tries and acts, so what follows runs only after a real upgrade. When it
        // fails, the closed notice takes precedence over the list of lacking goods.
        if (!Upgrades::RaiseHouse(*house, true))
            return void(DialogManager::ShowTips(
                HotManage::IsOpen() ? TranslationString("194") + " " + F_NeedItem->Lack() : HotManage::closed));
        ZTAudio::Instance().PlayEffectAudio("4/itemupgrade");
        DialogManager::ShowTips("195");
        CloseMySelf();
    }

    // Held by shared pointer, so the comparison in ConfirmUpLevel still has a valid object after
    // the city has dropped the house.
    std::shared_ptr<DataHaveBuildingInfo::House> house;
    // Both point to table rows that the panel does not own. After a successful OnInit, nextPro is
    // not null.
    const buildingProperty *build = nullptr, *nextPro = nullptr;
};
PANEL(HouseUpLevelPanel)

/// What a wonder's next stage costs and how long it takes. Takes its GridPointPtr.
class WonderUpLevelPanel final : public HotfixComponent
{
    Control<ZCText> F_LvName{this, "F_LvName"};
    Control<ZCText> F_TimeNum{this, "F_TimeNum"};
    Control<CostLine> F_NeedItem{this, "F_NeedItem"};
    Control<ZCommonBt> F_LvButton{this, "F_LvButton", &WonderUpLevelPanel::ConfirmUpLevel};

    bool OnInit(const Args& args) override
    {
        if (args.Is<GridPointPtr>(0)) gridPoint = args.Get<GridPointPtr>(0);
        // A missing point or an id outside the wonder table leaves wonderPro null, and the panel
        // closes.
        if (gridPoint) wonderPro = marvellousSpectacleAsset::Instance().Find(gridPoint->buidlId);
        if (!wonderPro) CloseMySelf();
        return wonderPro != nullptr;
    }
    bool AddAction() override
    {
        const auto wonder = Upgrades::WonderOf(gridPoint->id);
        // A wonder without a record has not been begun, so its first stage is shown.
        const int32_t index = wonder ? wonder->index : 0;
        // Stages count from 0 in the record and from 1 for the player: index 2 is shown as 3.
        F_LvName->SetText(TranslationString("249", {index + 1}));
        // need_time has one entry per stage; past its end the time text is left alone instead of
        // reading beyond the list.
        if (index < std::ssize(wonderPro->need_time))
            F_TimeNum->SetText(ZCommonFunction::GetTimeString(int64_t{wonderPro->need_time[index]}, 4));
        // The function tells the line how much of each item is at hand for this wonder. It
        // captures a copy of the point, not the panel, so it does not depend on the panel's
        // members.
        F_NeedItem->Show(Upgrades::CostsOf(gridPoint->buidlId, index),
                         [point = gridPoint](int32_t id) { return Upgrades::MeansFor(*point, id); });
        return true;
    }
    void ConfirmUpLevel()
    {
        // As with houses, a failed attempt keeps the panel open, so the player can still read the
        // costs.
        if (!Upgrades::RaiseWonder(*gridPoint))
            return void(DialogManager::ShowTips(
                HotManage::IsOpen() ? TranslationString("250") + " " + F_NeedItem->Lack() : HotManage::closed));
        DialogManager::ShowTips("195");
        CloseMySelf();
    }

    // Null until OnInit has taken a point of the right type; the later methods use it unchecked.
    GridPointPtr gridPoint;
    const marvellousSpectacleProperty* wonderPro = nullptr;
};
PANEL(WonderUpLevelPanel)

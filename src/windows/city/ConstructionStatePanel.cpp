/*
 * Serves two jobs, told apart by Data.gridPoint: with it an existing building is moved, without it
 * a road or river is drawn, as mCreatePattern says. OnInit finds the building's row, AddAction
 * sets up the bar and starts Update, and Clear restores the city view. A move ends either at once
 * in Confirm or later in OnMovedByServer, and the two leave different marks for Clear to read.
 */
#include "activities/tasks/TaskManager.h"
#include "city/buildings/Placement.h"
#include "city/buildings/Price.h"
#include "city/buildings/Site.h"
#include "city/construction/Construction.h"
#include "city/grid/GridPoint.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCToggle.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "save/RoleManager.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"

/// The bar that shows while the player draws roads, digs rivers or moves a building. Takes a ConstructionStateData;
/// whoever opens it has set the patterns.
class ConstructionStatePanel final : public HotfixComponent
{
    Control<ZCText> F_MoveTxt{this, "F_MoveTxt"};
    Control<ZCToggle> F_WayToggle{this, "F_WayToggle", &ConstructionStatePanel::Beautify};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &ConstructionStatePanel::Close};
    Control<ZCommonBt> F_ConfirmButton{this, "F_ConfirmButton", &ConstructionStatePanel::Confirm};

    bool OnInit(const Args& args) override
    {
        Data = args.Get(0, ConstructionStateData{});
        // For a move the row comes from the building itself and replaces any that was passed in.
        // Update, Dig and Confirm use buildPro unchecked, so the panel doesn't open without it.
        if (Data.gridPoint) Data.buildPro = buildingAsset::Instance().Find(Data.gridPoint->buidlId);
        if (!Data.buildPro) Close();
        return Data.buildPro;
    }
    bool AddResEvent() override
    {
        On("F2C_MoveUnionBuild", &ConstructionStatePanel::OnMovedByServer);
        On("RiverCreateEvent", &ConstructionStatePanel::Dig);
        return true;
    }
    bool AddAction() override
    {
        // A move counts as None, whatever mCreatePattern still holds.
        const CreatePattern drawn = Data.gridPoint ? CreatePattern::None : RoleManager::Instance().mCreatePattern;
        const bool isRiver = drawn == CreatePattern::Rivers;
        F_WayToggle.SetActive(drawn == CreatePattern::Way && !Site::IsUnionFarm());
        // The setting lives in Placement and outlasts the panel, so the switch takes its state
        // from there.
        F_WayToggle->SetOn(Placement::IsBeautify);
        F_ConfirmButton.SetActive(!isRiver); // rivers are dug by taps alone
        F_MoveTxt->SetText(Data.gridPoint ? ZCommonFunction::TranslationString("1152")
                           : isRiver      ? WithPrice("1313", Price::river)
                                          : WithPrice("1151", Price::road));

        Construction::ShowHarvestIcons(false);
        Construction::ShowGridLines(true);
        PlayerManager::Send("GamePatternEvent");
        if (!Data.gridPoint) Construction::Begin(*Data.buildPro);
        EachFrame(&ConstructionStatePanel::Update);
        return true;
    }
    void Clear() override
    {
        Construction::End();
        // If he leaves without a confirmed move, isbuild is still false and PutDown is told so.
        // After the server's reply gridPoint is null and this step is skipped.
        if (Data.gridPoint) Construction::PutDown(Data.gridPoint, isbuild);
        Construction::ShowHarvestIcons(true);
        RoleManager::Instance().SetGamePattern(GamePattern::CityPattern);
    }

    void Update()
    {
        ZCommonFunction::Refuse(F_ConfirmButton.Object(), Construction::Refusal(*Data.buildPro));
        // Only a move and roads with a visible switch get new text here. Rivers keep what
        // AddAction has set.
        if (Data.gridPoint)
            F_MoveTxt->SetText(Construction::Advice(*Data.buildPro, ZCommonFunction::TranslationString("1152")));
        else if (F_WayToggle.Object().IsActiveSelf())
            CountRoads();
    }
    void CountRoads()
    {
        const auto& tasks = RoleManager::Instance().mDataTask->finishTask;
        // Without this task the text stays as it is.
        if (const auto task = tasks.find("BuildingWayTask"); task != tasks.end())
            F_MoveTxt->SetText(WithPrice("1151", Price::road) + "\n" + TaskManager::Titled(task->second));
    }
    // The price is the key of a row in the gold table, not an amount. That row's gold is filled
    // into the text.
    static std::string WithPrice(const char* help, int32_t price)
    {
        return ZCommonFunction::TranslationString(help, {use_goldAsset::Instance().GetProperty(price).gold});
    }
    void Beautify(bool isOn)
    {
        // Stores the new value and compares the old one, so the tip appears on a real change and
        // not when AddAction sets the switch to what already holds.
        if (std::exchange(Placement::IsBeautify, isOn) == isOn) return;
        DialogManager::ShowTips(isOn ? "新路口和路面一样。" : "风景好的地方，新路口会铺成小广场。");
    }
    void Dig() { Construction::DigRiver(*Data.buildPro); }
    void Confirm()
    {
        // For a road the button has two uses: it lays the run, and once that is laid it closes the
        // bar.
        if (!Data.gridPoint)
            return Construction::IsRunLaid(*Data.buildPro) ? Close() : Construction::LayRoad(*Data.buildPro);
        // Set before ConfirmMove, so that a reply finds it. If the move isn't done at once, the
        // panel stays open and waits for OnMovedByServer.
        isAsked = true;
        isbuild = Construction::ConfirmMove(*Data.gridPoint);
        if (isbuild) Close();
    }
    /// The reply has placed one of the farm, which may be another that was moved before.
    void OnMovedByServer()
    {
        // A reply that arrives before he has confirmed belongs to some other move.
        if (!isAsked) return;
        // Keeps Clear from calling PutDown with isbuild false for a building that the reply has
        // already placed.
        Data.gridPoint = nullptr;
        Close();
    }
    void Close() { CloseMySelf(); }

    ConstructionStateData Data;
    bool isAsked = false, isbuild = false; // he has confirmed the move; it is done
};
PANEL(ConstructionStatePanel)

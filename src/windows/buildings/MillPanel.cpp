/*
 * Lets the player order meals from a fixed table and manage the mill's queue. OnInit finds the
 * mill by the id of the given point, and the rest of the panel relies on having it. The recipes
 * are drawn once, while FoodYieldQueue redraws staff, places and batches at each mill event. The
 * buttons only pass the mill and an index or meal to MillOrders, so the queue is read again when
 * an event comes, not after the press.
 */
#include "city/grid/GridPoint.h"
#include "city/kinds/StorageRules.h"
#include "city/works/MillOrders.h"
#include "common/Colours.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "records/saves/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/Words.h"

using ZCommonFunction::TranslationString;

/// A mill's recipes and its queue. Takes its GridPointPtr.
class MillPanel final : public HotfixComponent
{
    // One line of the fixed menu. Zero seconds marks a meal that is shown but cannot be ordered.
    struct Meal
    {
        int32_t id, seconds;
        const char *name, *goods;
    };
    // A recipe row's index is a position in this table, both when it is drawn and when it is
    // ordered.
    static constexpr Meal meals[] = {{10009, 300, "203", "需要1种食物合成。每种x200"},
                                     {10010, 500, "205", "需要2种食物合成，需要盐或香料。每种x200"},
                                     {10011, 700, "207", "需要3种食物合成。每种x200"},
                                     {10012, 1000, "209", "需要4种食物合成。每种x300"},
                                     {10013, 1200, "211", "需要5种食物合成，需要盐或香料。每种x400"},
                                     {MillRules::armyFood, 0, "1464", "1465"}}; // can't be ordered

    struct Recipe final : Row
    {
        Control<ItemCell> S_Icon{this, "S_Icon"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCText> S_DesText{this, "S_DesText"};
        Control<ZCommonBt> S_RecruitButton{this, "S_RecruitButton", &MillPanel::Order};
    };
    struct Batch final : Row
    {
        Control<SceneObject> S_Obj{this, "S_Obj"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<Countdown> S_TimeText{this, "S_TimeText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &MillPanel::Cancel};
        Control<ZCommonBt> S_SpeedButton{this, "S_SpeedButton", &MillPanel::SpeedUp};
        Control<ZCommonBt> S_AddButton{this, "S_AddButton", &MillPanel::BuyPlace};
    };

    Control<ZCText> F_PeopleNum{this, "F_PeopleNum"};
    Control<ZCText> F_CountText{this, "F_CountText"};
    List<Recipe> F_Recipe{this, "F_Recipe", &MillPanel::ShowRecipe};
    List<Batch> F_DrillItem{this, "F_DrillItem", &MillPanel::ShowBatch};

    bool OnInit(const Args& args) override
    {
        // The type is checked before the value is read, and a null point is passed over; in either
        // case mill stays null.
        if (args.Is<GridPointPtr>(0) && args.Get<GridPointPtr>(0))
            mill = RoleManager::Instance().mHaveHouserInfo.mMills->Get(args.Get<GridPointPtr>(0)->id);
        // Without a mill the panel closes and OnInit reports failure, since the methods below
        // dereference mill unchecked.
        if (!mill) CloseMySelf();
        return mill != nullptr;
    }
    bool AddResEvent() override
    {
        // All three events can change what the queue shows, so they share one handler. The recipes
        // need no redrawing, as their table is constant.
        for (const char* event : {"PutInMill", "MillYeildFood", "MillYeildFoodQueue"})
            On(event, &MillPanel::FoodYieldQueue);
        return true;
    }
    bool AddAction() override
    {
        F_Recipe->Refurbish(std::size(meals));
        FoodYieldQueue();
        return true;
    }

    void ShowRecipe(int32_t index, Recipe& row)
    {
        const Meal& meal = meals[index];
        row.S_Icon->Show(meal.id);
        const std::string name = TranslationString(meal.name);
        // Batch size and time are added only for meals that can be ordered; the army's food shows
        // its bare name.
        row.S_NameText->SetText(meal.seconds > 0 ? fmt::format("{} x{}  ({})", name, MillOrders::batchSize,
                                                               ZCommonFunction::GetTimeString(int64_t{meal.seconds}, 4))
                                                 : name);
        row.S_DesText->SetText(TranslationString(meal.goods));
        // The reason is empty for each meal with a time, and filled only for the one without.
        ZCommonFunction::Refuse(row.S_RecruitButton.Object(),
                                meal.seconds == 0 ? "军粮不用加工，可在城外的粮仓里买。" : "");
    }
    void FoodYieldQueue()
    {
        constexpr int32_t mostPlaces = 5;
        const int32_t needed = MillRules(*mill).Row().need_worker, places = mill->millListcount,
                      length = static_cast<int32_t>(mill->ItemInfos.size());
        const std::string staff = fmt::format("{}/{}", mill->workers, needed);
        // Staff is red whenever it differs from the need, as with 3/5.
        F_PeopleNum->SetText(mill->workers == needed ? staff : ZCommonFunction::ToColor(staff, "red"));
        F_CountText->SetText(fmt::format("{}/{}", length, places));
        // Places to buy appear only when the queue is full. With 3 batches in 3 places there are 5
        // rows, the last two offering a place; with 2 in 3 there are just 2 rows; with 5 in 5 no
        // offer is left.
        F_DrillItem->Refurbish(length == places ? std::max(length, mostPlaces) : length);
    }
    void ShowBatch(int32_t index, Batch& row)
    {
        // Rows past the end of the queue stand for places still to be bought.
        const bool isTaken = index < std::ssize(mill->ItemInfos);
        row.S_Obj.SetActive(isTaken);
        row.S_AddButton.SetActive(!isTaken);
        // Such a row has no batch behind it, so reading on would go past the end of ItemInfos.
        if (!isTaken) return;
        const auto& batch = mill->ItemInfos[index];
        row.S_NameText->SetText(Words::Labelled(itemAsset::Instance().GetProperty(batch.id).name, batch.num));
        row.S_Text->SetKey(index == 0 ? "213" : "215");
        // Only the batch at the front counts down. The others are cleared, because a row may still
        // hold the time of a batch it showed before.
        index == 0 ? row.S_TimeText->Until(batch.startTime) : row.S_TimeText->Clear();
        row.S_SpeedButton.SetActive(index == 0);
    }

    // This index is into meals, while the one in Cancel is into the mill's queue.
    void Order(int32_t index) { MillOrders::ManufactureMeal(*mill, meals[index].id, meals[index].seconds); }
    void Cancel(int32_t index) { MillOrders::OfferCancel(this, mill, index); }
    // The row number is not needed: the button is active only on the first batch.
    void SpeedUp(int32_t) { MillOrders::OfferSpeedUp(this, mill); }
    void BuyPlace(int32_t) { MillOrders::OfferPlace(this, mill); }

    // Set once in OnInit. Shared, so the record lives at least as long as the panel holds it.
    std::shared_ptr<DataHaveBuildingInfo::Mill> mill;
};
PANEL(MillPanel)

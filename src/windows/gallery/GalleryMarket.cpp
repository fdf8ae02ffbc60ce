/*
 * Fills a long scrolling list by repeating a filtered set of item records, and collects picked
 * ones in a cart. ChooseKind builds `things`, ThingAt turns a shelf index into a record, and
 * `chosen` decides what the details show and what Add loads. Add, Unload and Empty change `loads`
 * and the list control together and then have the sum worked out again. Both vectors point into
 * the item table, so its records must stay where they are while the panel lives.
 */
#include "common/Questions.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "ui/controls/ZSwitchPage.h"
#include "ui/lists/List.h"

using namespace ZCommonFunction;

/// The gallery's lists: ten thousand things to scroll through, and a cart that takes what is picked.
class GalleryMarket final : public HotfixComponent
{
    struct Thing final : Row
    {
        Control<ZCommonBt> S_Frame{this, "S_Frame", &GalleryMarket::Choose};
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCText> S_Number{this, "S_Number"};
        Control<SceneObject> S_Chosen{this, "S_Chosen"};
    };
    struct Load final : Row
    {
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCText> S_Price{this, "S_Price"};
        Control<ZCommonBt> S_Remove{this, "S_Remove", &GalleryMarket::Unload};
    };

    Children<ZCommonBt> F_Kinds{this, "F_Kinds", &GalleryMarket::ShowKind, &GalleryMarket::ChooseKind};
    ScrollList<Thing> F_Things{this, "F_Things", &GalleryMarket::ShowThing};
    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCText> F_About{this, "F_About"};
    Control<ZCImage> F_Icon{this, "F_Icon"};
    Control<ZSwitchPage> F_Count{this, "F_Count", &GalleryMarket::ShowPrice};
    Control<ZCommonBt> F_Load{this, "F_Load", &GalleryMarket::LoadChosen};
    Control<ZCommonBt> F_More{this, "F_More", &GalleryMarket::OpenMenu};
    List<Load> F_Loads{this, "F_Loads", &GalleryMarket::ShowLoad};
    Control<ZCText> F_Sum{this, "F_Sum"};

    // The stock is the number of places on the shelves, not of different records.
    static constexpr int32_t stock = 10'000, mostPerLoad = 99;
    // It points to the table's record, not into `things`, so a change of kind leaves the cart
    // intact.
    struct Cargo
    {
        const DB_ITEMDBProperty* item;
        int32_t count;
    };

    bool AddAction() override
    {
        // Has to come first: it fills `things`, by whose size ThingAt divides.
        ChooseKind(0);
        ShowSum();
        return true;
    }

    // ---- The shelves

    void ShowKind(int32_t index, ZCommonBt& tab)
    {
        tab.setSpriteName(index == kind ? "ui/button-red" : "ui/button-brown");
    }
    void ChooseKind(int32_t index)
    {
        static constexpr auto isOf = [](const DB_ITEMDBProperty& item, int32_t kind)
        { return kind == 0 || (kind == 1) == (item.N2_WEIGHT == 1006); };
        kind = index;
        things.clear();
        for (const DB_ITEMDBProperty& item : DB_ITEMDBAsset::Instance().ProList)
            if (isOf(item, kind)) things.push_back(&item);
        // One entry is the least ThingAt can work with, since a remainder by zero is undefined.
        if (things.empty()) things.push_back(&DB_ITEMDBAsset::Instance().GetProperty(0)); // no tables yet
        F_Kinds->ReplaceAll();
        // Reset before the list is filled, as ShowThing marks the chosen place.
        chosen = 0;
        F_Things->SetGroup(6).SetCount(stock);
        ShowChosen();
    }

    const DB_ITEMDBProperty& ThingAt(int32_t index) const
    {
        // The records repeat: with 300 of them, place 650 shows record 50.
        return *things[static_cast<size_t>(index) % things.size()];
    }
    void ShowThing(int32_t index, Thing& row)
    {
        const DB_ITEMDBProperty& item = ThingAt(index);
        // The clamp keeps the name within six frames: 0 takes frame 1 and 9 takes frame 6.
        row.S_Frame->setSpriteName("frame/quality-" + std::to_string(std::clamp(item.N2_SOURCE, 1, 6)));
        row.S_Icon->SetSprite(Sprite::find("UI2/Item/" + item.N4_LOOKS));
        row.S_Number->SetText(std::to_string(index + 1));
        row.S_Chosen.SetActive(index == chosen);
    }
    void Choose(int32_t index)
    {
        chosen = index;
        // All visible rows are redrawn, so that the mark leaves the old one too.
        F_Things->ReplaceAll();
        ShowChosen();
    }

    // ---- What is chosen

    void ShowChosen()
    {
        const DB_ITEMDBProperty& item = ThingAt(chosen);
        F_Icon->SetSprite(Sprite::find("UI2/Item/" + item.N4_LOOKS));
        F_Name->SetText(TranslationString(item.S16_NAME));
        // The counter is set before ShowPrice, which multiplies by its value.
        F_Count->SetInfo(1, mostPerLoad, 1);
        ShowPrice();
    }
    void ShowPrice()
    {
        const DB_ITEMDBProperty& item = ThingAt(chosen);
        // Widened before multiplying: 30,000,000 × 99 is 2,970,000,000, more than 32 bits with a
        // sign can hold.
        F_About->SetText(TranslationString(item.S16_DESC) + "\n" +
                         TranslationString("共{0}枚铜钱", {ToCommaNumber(int64_t{item.price} * F_Count->GetValue())}));
    }

    void LoadChosen() { Add(F_Count->GetValue()); }
    void OpenMenu()
    {
        // The branches go by the place in the menu, so they must match the order of the texts
        // below. Add looks up `chosen` when the amount is confirmed, not when the menu opens.
        const auto choose = [this](int32_t index, ZCommonBt&)
        {
            if (index == 0)
                BarTool::Ask(this, {.hint = TranslationString("装车"),
                                    .dect = TranslationString(ThingAt(chosen).S16_NAME),
                                    .maxnum = mostPerLoad,
                                    .curnum = 10,
                                    .mAction = [this](int32_t count) { Add(count); }});
            else if (index == 1)
                UseItemBarData::Ask(this, {.numble = mostPerLoad, .mAction = [this](int32_t count) { Add(count); }});
            else
                Empty();
        };
        std::vector<std::string> texts;
        for (const char* text : {"装多少…", "用多少…", "卸空"}) texts.push_back(TranslationString(text));
        BarItemBtn::Ask(this, {.mAction = choose, .TextList = std::move(texts)});
    }

    // ---- The cart

    void ShowLoad(int32_t index, Load& row)
    {
        const auto& [item, count] = loads[static_cast<size_t>(index)];
        row.S_Icon->SetSprite(Sprite::find("UI2/Item/" + item->N4_LOOKS));
        row.S_Name->SetText(fmt::format("{} ×{}", TranslationString(item->S16_NAME), count));
        row.S_Price->SetText(ToCommaNumber(int64_t{item->price} * count));
    }
    void Add(int32_t count)
    {
        // The newest load goes to the front, and the control is told of one new row at 0 to match.
        // The vector changes first, because ShowLoad reads it by row index. The same item added
        // twice makes two rows.
        loads.insert(loads.begin(), {&ThingAt(chosen), count});
        F_Loads->Add(1, 0);
        ShowSum();
    }
    void Unload(int32_t index)
    {
        // The index has to be the row's present place, and both removals must use the same one, or
        // rows and loads drift apart.
        loads.erase(loads.begin() + index);
        F_Loads->Remove(1, index);
        ShowSum();
    }
    void Empty()
    {
        loads.clear();
        F_Loads->Clear();
        ShowSum();
    }
    void ShowSum()
    {
        // Summed afresh each time, so an emptied cart gives 0.
        int64_t sum = 0;
        for (const auto& [item, count] : loads) sum += int64_t{item->price} * count;
        F_Sum->SetText(ToCommaNumber(sum));
    }

    int32_t kind = 0, chosen = 0;
    std::vector<const DB_ITEMDBProperty*> things;
    std::vector<Cargo> loads;
};
PANEL(GalleryMarket)

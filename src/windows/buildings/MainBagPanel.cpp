/*
 * Lists the goods in the bag and sets the total against the room in the warehouses. SetValue does
 * all the work, on opening and at each mill event: it copies the bag, drops spent entries, writes
 * the texts and renews the list, which then calls ShowGoods for its rows. The rows read goods by
 * index, so the copy has to be complete before the list is renewed.
 */
#include "common/Colours.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/HotfixComponent.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/lists/List.h"
#include "windows/Words.h"

using ZCommonFunction::TranslationString;

/// The goods that the city has, and how much room there is for them.
class MainBagPanel final : public HotfixComponent
{
    struct GoodsRow final : Row
    {
        Control<ItemCell> S_Image{this, "S_Image"};
        Control<ZCText> S_Name{this, "S_Name"};
    };
    ScrollList<GoodsRow> F_ScrollView{this, "F_ScrollView", &MainBagPanel::ShowGoods};
    Control<ZCText> F_SpaceText{this, "F_SpaceText"};
    Control<ZCText> F_NoText{this, "F_NoText"};
    Control<SceneObject> F_HintMaxText{this, "F_HintMaxText"};

    bool AddResEvent() override
    {
        On("MillYeildFood", &MainBagPanel::SetValue);
        return true;
    }
    bool AddAction() override
    {
        SetValue();
        return true;
    }
    void SetValue()
    {
        RoleManager& role = RoleManager::Instance();
        // Copied, so that the filter below does not touch the saved bag.
        goods = role.mDataBag->Bags;
        // A kind whose number has fallen to zero or less may still have an entry; it should get no
        // cell.
        std::erase_if(goods, [](const DataBag::BagItem& some) { return some.num <= 0; });
        // The total is taken from the bag itself, not from the filtered copy.
        const int32_t used = role.mDataBag.GetAllItemNumble(), room = role.mHaveHouserInfo.GetWarehouseWorkingCount();
        const std::string space = fmt::format("{}/{}", used, room);
        // Only a real excess is marked: 80/80 keeps its colour, while 81/80 turns red and also
        // brings up F_HintMaxText.
        F_SpaceText->SetText(Words::Labelled("196", used > room ? ZCommonFunction::ToColor(space, "red") : space));
        F_HintMaxText.SetActive(used > room);
        F_NoText.SetActive(goods.empty());
        // Chosen by whether the city has any warehouse; it is seen only when goods is empty.
        F_NoText->SetKey(role.mHaveHouserInfo.mWarehouses->empty() ? "197" : "198");
        F_ScrollView->SetGroup(7).Renew(static_cast<int32_t>(goods.size()));
    }
    void ShowGoods(int32_t index, GoodsRow& row)
    {
        row.S_Image->Show(goods[index].id, goods[index].num);
        row.S_Name->SetKey(itemAsset::Instance().GetProperty(goods[index].id).name);
    }

    // What the rows show. Its size must match the count last given to the list.
    std::vector<DataBag::BagItem> goods;
};
PANEL(MainBagPanel)

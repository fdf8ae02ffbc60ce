#include "common/Colours.h"
#include "common/Questions.h"
#include "items/Bag.h"
#include "records/GetItem.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// What the player has just got. Takes a shared_ptr<const GetItem>; Bag::ShowReceived opens it.
class TempGetItemPanel final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCText> F_Text{this, "F_Text"};
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj"};

    bool OnInit(const Args& args) override
    {
        if (args.Is<std::shared_ptr<const struct GetItem>>(0))
            mGetItem = args.Get<std::shared_ptr<const struct GetItem>>(0);
        else
            CloseMySelf();
        return mGetItem != nullptr;
    }
    bool AddAction() override
    {
        F_NameText->SetKey(mGetItem->hint.empty() ? "获得物品" : mGetItem->hint);
        F_Text->SetKey(mGetItem->shint.empty() ? "您获得了以下物品" : mGetItem->shint);
        F_ItemObj->Show(mGetItem->itemlist);
        return true;
    }

    std::shared_ptr<const struct GetItem> mGetItem;
};
PANEL(TempGetItemPanel)

/// Which of several things under one tap is meant. Takes the BarItemBtn.
class ShowFunItemPanel final : public HotfixComponent
{
    List<ZCommonBt> F_TroopsItem{this, "F_TroopsItem", &ShowFunItemPanel::ShowName, &ShowFunItemPanel::Choose};

    bool OnInit(const Args& args) override
    {
        mBarItemBtn = args.Get<std::shared_ptr<const BarItemBtn>>(0);
        return true;
    }
    bool AddAction() override
    {
        F_TroopsItem->Refurbish(static_cast<int32_t>(mBarItemBtn->TextList.size()));
        return true;
    }

    void ShowName(int32_t index, ZCommonBt& button)
    {
        button.setName(mBarItemBtn->TextList[static_cast<size_t>(index)]);
    }
    void Choose(int32_t index, ZCommonBt* button)
    {
        const auto menu = mBarItemBtn;
        if (menu->mAction) menu->mAction(index, *button);
        CloseMySelf();
    }

    std::shared_ptr<const BarItemBtn> mBarItemBtn;
};
PANEL(ShowFunItemPanel)

/// Describes an item in a box that stays until the next tap. Takes the item's row and, optionally, a Vector3 in the
/// world to stand at and a Vector2 to add to it.
class ItemDescribeDialog final : public HotfixComponent
{
    Control<SceneObject> F_DialogBg{this, "F_DialogBg"};
    Control<ItemCell> F_Item{this, "F_Item"};
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCText> F_DescText{this, "F_DescText"};

    bool AddAction() override
    {
        const Args& args = mUiPlane->mArgs;
        const DB_ITEMDBProperty& row = Bag::RowOf(args.Get<int32_t>(0));
        F_Item->Show(row.ID32());
        F_NameText->SetText(ZCommonFunction::HeroQualityColor(ZCText::translate(row.S16_NAME), row.N2_SOURCE));
        F_DescText->SetKey(row.S16_DESC);

        SceneObject& box = *F_DialogBg;
        const Vector3 now = box.WorldPosition();
        box.SetWorldPosition({args.Get<Vector3>(1, now).Flat() + args.Get<Vector2>(2, {}), now.z});
        const float most = (box.Parent()->Area().width - box.Area().width) / 2;
        box.SetPosition({std::min(std::max(box.Position().x, -most), most), box.Position().y});
        return true;
    }
};
PANEL(ItemDescribeDialog)

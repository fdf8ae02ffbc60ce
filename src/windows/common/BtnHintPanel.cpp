/*
 * Shows the texts of a BarItemBtn as a column of buttons beside the pointer and reports the index
 * of the one he taps. AddAction fills the list and then places the frame, as its place depends on
 * its size. The owner of the menu can adjust each button as it is filled, and gets the button
 * again when it is chosen.
 */
#include "common/Questions.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/Layout.h"
#include "engine/input/Input.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// A small menu. Takes the BarItemBtn.
class BtnHintPanel final : public HotfixComponent
{
    struct Item final : Row
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &BtnHintPanel::Choose};
        Control<SceneObject> S_Image{this, "S_Image"}; // between two buttons
    };
    List<Item> F_ItemBtnType{this, "F_ItemBtnType", &BtnHintPanel::ShowButton};
    Control<SceneObject> F_Obj{this, "F_Obj"}; // the menu's frame
    Control<ZCommonBt> F_Back{this, "F_Back", &BtnHintPanel::Close};
    Control<ZCommonBt> F_CloseButton{this, "F_CloseButton", &BtnHintPanel::Close};

    bool OnInit(const Args& args) override
    {
        using Menu = std::shared_ptr<const BarItemBtn>;
        if (args.Is<Menu>(0)) mBarItemBtn = args.Get<Menu>(0);
        if (!mBarItemBtn) Close();
        return mBarItemBtn != nullptr;
    }
    bool AddAction() override
    {
        F_ItemBtnType->Refurbish(static_cast<int32_t>(mBarItemBtn->TextList.size()));
        // A menu without entries has nothing to choose, so it closes at once.
        if (mBarItemBtn->TextList.empty()) Close();
        PutAtPointer();
        return true;
    }
    /// Above what was tapped, and within the screen.
    void PutAtPointer()
    {
        // The rows have just been filled. Without this the areas read below could still be those
        // of the old layout.
        Layout::UpdateAll();
        const Rectangle screen = F_Obj->Parent()->Area(), own = F_Obj->Area();
        const Vector2 tap = Canvas::ToLocal(*F_Obj->Parent(), Input::PointerPosition());
        // Each limit is the screen's edge less the frame's own. With a screen from -500 to 500 and
        // a frame from -100 to 100, x stays within -400 and 400, so a tap at 480 gives 400.
        F_Obj->SetPosition(
            {std::clamp(tap.x, screen.Min().x - own.Min().x, screen.Max().x - own.Max().x),
             std::clamp(tap.y + own.height, screen.Min().y - own.Min().y, screen.Max().y - own.Max().y)});
    }

    void ShowButton(int32_t index, Item& item)
    {
        item.S_Button->setName(mBarItemBtn->TextList[static_cast<size_t>(index)]);
        // Hidden after the last button: of three, index 2 gives 3 < 3.
        item.S_Image.SetActive(index + 1 < static_cast<int32_t>(mBarItemBtn->TextList.size()));
        // Runs after the name is set, so it can replace that too.
        if (mBarItemBtn->mRefurbishAction) mBarItemBtn->mRefurbishAction(index, *item.S_Button);
    }
    void Choose(int32_t index)
    {
        // This copy keeps the menu alive while its own action runs.
        const auto menu = mBarItemBtn;
        if (menu->mAction) menu->mAction(index, *F_ItemBtnType->GetValue(index)->S_Button);
        Close();
    }
    void Close() { CloseMySelf(); }

    std::shared_ptr<const BarItemBtn> mBarItemBtn;
};
PANEL(BtnHintPanel)

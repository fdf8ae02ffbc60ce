/*
 * Declares the page that puts a mail together: the address, texts and days on one side, the
 * offered and the attached items on the other. The rows of both lists hold no data of their own.
 * They are filled from offered and giveItemList by index, and their buttons hand the same index
 * back, so the vectors and the rows must be kept in step.
 */
#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCToggle.h"
#include "windows/consoles/Console.h"

/// The operator's tool that mails items to one player or to all.
class OperatorMail final : public PanelPage
{
    struct giveitem
    {
        int32_t id, num;
    };
    // What both kinds of row show of an item: picture, name and id. The derived rows add only
    // their controls.
    struct ItemRow : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCText> S_IDText{this, "S_IDText"};

        void Show(int32_t id);
    };
    struct Offered final : ItemRow
    {
        Control<ZCommonBt> S_Button{this, "S_Button", &OperatorMail::AttachOffered};
    };
    struct Attached final : ItemRow
    {
        // Its handler gets the index of the row and the new text, and writes the count straight
        // into giveItemList without a redraw.
        Control<ZCInputField> S_InputField{this, "S_InputField", &OperatorMail::SetCount};
        Control<ZCommonBt> S_Button{this, "S_Button", &OperatorMail::Detach};
    };

    Control<ZCToggle> S_AllToggle{this, "S_AllToggle"};
    Control<ZCInputField> S_UidInputField{this, "S_UidInputField"};
    Control<ZCInputField> S_DayInputField{this, "S_DayInputField"};
    Control<ZCInputField> S_ZiTiInputField{this, "S_ZiTiInputField"};
    Control<ZCInputField> S_DectInputField{this, "S_DectInputField"};
    Control<ZCInputField> S_InItemInputField{this, "S_InItemInputField"};
    Control<ZCommonBt> S_AddButton{this, "S_AddButton", &OperatorMail::AttachTyped};
    Control<ZCommonBt> S_XiOLIButton{this, "S_XiOLIButton", &OperatorMail::LoadFontItemList};
    Control<ZCommonBt> S_FindOLIButton{this, "S_FindOLIButton", &OperatorMail::AskToSend};
    ScrollList<Offered> F_ItemListImage{this, "F_ItemListImage", &OperatorMail::ShowOffered};
    List<Attached> F_GiveItemImage{this, "F_GiveItemImage", &OperatorMail::ShowAttached};

    void LoadFontItemList();
    void ShowOffered(int32_t index, Offered& row) { row.Show(offered[index]); }
    void AttachOffered(int32_t index) { Attach(offered[index]); }
    // An empty or unreadable field becomes 0, which Attach ignores.
    void AttachTyped() { Attach(Console::Typed(S_InItemInputField).value_or(0)); }
    void Attach(int32_t id);
    void Detach(int32_t index);
    // To be called after each insertion or removal, or the rows' indexes no longer match the
    // vector.
    void LoadGiveItem() { F_GiveItemImage->Refurbish(static_cast<int32_t>(giveItemList.size())); }
    void ShowAttached(int32_t index, Attached& row);
    void SetCount(int32_t index, const std::string& text);
    void AskToSend();
    void Send();

    // Ids from the item table; the position here is the row's index in F_ItemListImage.
    std::vector<int32_t> offered;
    std::vector<giveitem> giveItemList;
};

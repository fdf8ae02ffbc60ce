/*
 * Asks the server for the player's accounts, draws them in three slots, and sends the request to
 * change to one or to create another. AddAction sends the first request; the reply comes to
 * SetData, which keeps it in Temp and has the slots drawn from there. The window closes once the
 * server has agreed to a change or a new account.
 */
#include "common/CodeNames.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "framework/window/HotfixComponent.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"
#include "windows/Words.h"

/// The accounts of this device, to change between them or to add one.
class AccountListPanel final : public HotfixComponent
{
    struct Slot final : Row
    {
        Control<SceneObject> S_HaveObj{this, "S_HaveObj"};
        Control<ZCText> S_AccName{this, "S_AccName"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCText> S_Leve{this, "S_Leve"};
        Control<ZCText> S_Camp{this, "S_Camp"};
        Control<ZCText> S_Era{this, "S_Era"};
        Control<ZCommonBt> S_Button{this, "S_Button", &AccountListPanel::Use};
        Control<ZCommonBt> S_NewButton{this, "S_NewButton", &AccountListPanel::AskForNew};
    };
    List<Slot> F_MItem{this, "F_MItem", &AccountListPanel::Show};
    Control<ZCommonBt> F_Back{this, "F_Back", &AccountListPanel::Close};
    Control<ZCommonBt> F_BackBtn{this, "F_BackBtn", &AccountListPanel::Close};
    Control<ZCommonBt> F_CloButton{this, "F_CloButton", &AccountListPanel::Close};

    bool AddResEvent() override
    {
        // No event name is given: the parameter of SetData tells which message is meant.
        On(&AccountListPanel::SetData);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_NewAccounList{});
        return true;
    }

    void SetData(const F2C_NewAccounList& reply)
    {
        // Three slots are drawn however many accounts came. With two accounts, the indexes 0 and 1
        // are filled and 2 offers a new one.
        constexpr int32_t slots = 3;
        Temp = reply;
        F_MItem->Refurbish(slots);
    }
    void Show(int32_t index, Slot& slot)
    {
        const bool isUsed = static_cast<size_t>(index) < Temp.accounItemList.size();
        // Both parts are set on each drawing, since a slot may have shown the other one before.
        slot.S_NewButton.SetActive(!isUsed);
        slot.S_HaveObj.SetActive(isUsed);
        if (!isUsed) return;
        const auto& account = Temp.accounItemList[static_cast<size_t>(index)];
        const auto word = [](const char* key) { return ZCommonFunction::TranslationString(key); };
        slot.S_AccName->SetText(ZCommonFunction::TranslationString("账号{0}", {index + 1}));
        // Camp 0 has no nation to name and shows as dashes.
        slot.S_Camp->SetText(word("国家:") + (account.camp == 0 ? "--" : ZCommonFunction::GetNationName(account.camp)));
        slot.S_Leve->SetText(word("等级:") + std::to_string(account.lv));
        slot.S_Era->SetText(word("时代:") + ZCommonFunction::GetEraName(account.era));
        slot.S_Name->SetText(word("领主:") + account.userName);
    }

    // The slot's index is also the account's place in Temp. For a slot without an account, at()
    // throws instead of reading past the end.
    void Use(int32_t index)
    {
        const C2F_UseCreateAccoun request{.uid = Temp.accounItemList.at(static_cast<size_t>(index)).uid};
        CloseOnceAgreed(ZCommonFunction::Send(request, {}, Words::TipOnceAgreed("切换账号成功")));
    }
    void AskForNew(int32_t)
    {
        // Runs when the player confirms; until then nothing is sent.
        const auto create = [this]
        { CloseOnceAgreed(ZCommonFunction::Send(C2F_NewCreateAccoun{}, {}, Words::TipOnceAgreed("创建成功"))); };
        HintData::Ask(this, {.hint = ZCommonFunction::TranslationString("新建账号"),
                             .describe = ZCommonFunction::TranslationString("新建账号需要花费30点数，确定吗?"),
                             .mConfirm = create});
    }
    void Close() { CloseMySelf(); }

    // The last reply, kept because slots are drawn and pressed after SetData has returned.
    F2C_NewAccounList Temp;
};
PANEL(AccountListPanel)

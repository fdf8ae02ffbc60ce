/*
 * Holds two small dialogs about the union's settings. The first edits one of two notices and sends
 * the text with the type it was opened for, so one request serves both. The second asks for four
 * numbers on opening and fills its fields when they arrive.
 */
#include "engine/controls/ZCInputField.h"
#include "protocol/C2F_AmendUnionNotice.h"
#include "protocol/C2F_UnionlimitsOfAuthority.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// Edits a notice. Takes its text, the player's office, and 0 for the members' notice or 1 for the recruiting one.
class UnionNoticePanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    Control<ZCInputField> F_HintInputField{this, "F_HintInputField"};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &UnionNoticePanel::Save};

    bool OnInit(const Args& args) override
    {
        // Each argument has a default: without them, it is an empty members' notice, edited by
        // someone of office 0.
        dect = args.Get(0, std::string());
        Officer = args.Get(1, 0);
        type = args.Get(2, 0);
        return true;
    }
    bool AddAction() override
    {
        F_TypeText->SetKey(type == 1 ? "2082" : "2081");
        F_HintInputField->SetText(dect);
        return true;
    }

    void Save()
    {
        constexpr int32_t widest = 400;
        // The office is the one passed in at opening; a change made since then isn't seen here.
        if (!IsOfficer(Officer)) return Tip("1926");
        // The limit itself is allowed: a count of 400 is sent, and 401 is refused with the limit
        // named in the message.
        if (ZCommonFunction::GetTxtCount(F_HintInputField->Text()) > widest) return Tip(Say("1927", {widest}));
        CloseOnceAgreed(ZCommonFunction::Send(C2F_AmendUnionNotice{.str = F_HintInputField->Text(), .type = type}));
    }

    std::string dect;
    int32_t Officer = 0, type = 0;
};
PANEL(UnionNoticePanel)

/// Shows the offices of a union by how many hold each: leader, deputies, elite, members. They can't be changed here.
class UnionlimitsOfAuthorityPanel final : public HotfixComponent
{
    Control<ZCInputField> F_HintInputField1{this, "F_HintInputField1"}, F_HintInputField2{this, "F_HintInputField2"};
    Control<ZCInputField> F_HintInputField3{this, "F_HintInputField3"}, F_HintInputField4{this, "F_HintInputField4"};

    bool AddResEvent() override
    {
        // No event is named: the handler's parameter tells which reply it wants. It is registered
        // before AddAction sends the request, so the answer finds it waiting.
        On(&UnionlimitsOfAuthorityPanel::ShowLimits);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_UnionlimitsOfAuthority{});
        return true;
    }

    void ShowLimits(const F2C_UnionlimitsOfAuthority& limits)
    {
        F_HintInputField1->SetText(Number(limits.ava1));
        F_HintInputField2->SetText(Number(limits.ava2));
        F_HintInputField3->SetText(Number(limits.ava3));
        F_HintInputField4->SetText(Number(limits.ava4));
    }
};
PANEL(UnionlimitsOfAuthorityPanel)
} // namespace UnionWindows

/*
 * Holds the dialogs that act on a single member of the union. The first lists the actions for the
 * member it was given, checks rank locally and sends the request; handing out points closes it and
 * opens the second dialog with the same member. The third stands apart: it takes a typed id and
 * passes the leadership on. The local checks only choose which message the player sees before
 * anything is sent, and the changes themselves wait for the server.
 */
#include "city/economy/CityAffairs.h"
#include "engine/controls/ZCInputField.h"
#include "protocol/C2F_ChangeHuiZang.h"
#include "protocol/C2F_DiangNumDeal.h"
#include "protocol/C2F_MovePlayerOutCity.h"
#include "protocol/C2F_RemoveUnionMember.h"
#include "protocol/C2F_SettingOfficialPost.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/UnionMember.h"
#include "windows/shops/Offers.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// What the player can do with a member. Takes his own office, and the UnionMember.
class UnionMemberBtnPanel final : public HotfixComponent
{
    Control<ZCText> F_TypeText{this, "F_TypeText"};
    // The position of a button is also its place in the actions array of Act, so the layout,
    // ShowButton and that array must keep the same order.
    Children<ZCommonBt> F_BtnType{this, "F_BtnType", &UnionMemberBtnPanel::ShowButton, &UnionMemberBtnPanel::Act};

    bool OnInit(const Args& args) override
    {
        mofficer = args.Get<int32_t>(0);
        mem = args.Get<ZModel::UnionMember>(1);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_SettingOfficialPost", &UnionMemberBtnPanel::OnOffice);
        return true;
    }
    bool AddAction() override
    {
        F_TypeText->SetText(mem.name);
        // The seventh button, GivePoints, is last in the array so that a count of 6 leaves it out
        // for all but the leader.
        F_BtnType->Refurbish(IsLeader(mofficer) ? 7 : 6);
        return true;
    }

    void ShowButton(int32_t index, ZCommonBt& button) // the layout has the others' texts
    {
        // Offices 2 and 3 are deputy and elite. The same button appoints or dismisses, so its text
        // follows the member's present office.
        if (index == 2) button.setName(Say(mem.officer == 2 ? "免去副会长" : "任命副会长"));
        if (index == 3) button.setName(Say(mem.officer == 3 ? "免去精英" : "任命精英"));
    }
    void OnOffice()
    {
        // mem is this dialog's own copy, so the new office has to be fetched from the shared list
        // by uid. A member no longer listed keeps the office he had.
        if (const auto& all = CityManage::Instance().mMember)
            if (const auto now = std::ranges::find(all->members, mem.uid, &ZModel::UnionMember::uid);
                now != all->members.end())
                mem.officer = now->officer;
        // Runs the opening step again to redraw the button texts from the new office.
        AddAction();
    }
    void Act(int32_t index)
    {
        using Self = UnionMemberBtnPanel;
        // at() throws on an index beyond the seven entries instead of calling through a stray
        // pointer.
        constexpr std::array actions{&Self::Befriend,   &Self::Expel,     &Self::MakeDeputy, &Self::MakeElite,
                                     &Self::GoToCastle, &Self::VisitCity, &Self::GivePoints};
        (this->*actions.at(index))();
    }

    bool IsSelf() const { return mem.uid == Me().uid; }
    void Befriend() { Open("UIPanel/QPH/AddFriendCallPanel", {mem.uid}); }

    void Expel()
    {
        // Only the leader gets as far as the question. Another officer is first told if he picked
        // himself or the leader, and is refused after that.
        if (!IsOfficer(mofficer)) return Tip("权限不足");
        if (IsSelf()) return Tip("1922");
        if (IsLeader(mem.officer)) return Tip("1923");
        if (!IsLeader(mofficer)) return Tip("权限不足");
        const auto expel = [this] { CloseOnceAgreed(ZCommonFunction::Send(C2F_RemoveUnionMember{.memId = mem.uid})); };
        // A member without a name is asked about by his id.
        HintData::Ask(
            this, {.describe = mem.name.empty() ? Say("2079", {mem.uid}) : Say("2080", {mem.name}), .mConfirm = expel});
    }

    void MakeDeputy() { SetPost(1); }
    void MakeElite() { SetPost(2); }
    // The state is not the office: 1 is sent for the deputy, whose office is 2, and 2 for the
    // elite, whose office is 3. Appointing and dismissing send the same state.
    void SetPost(int32_t state) const
    {
        if (IsSelf()) return Tip("1924");
        if (IsLeader(mem.officer)) return Tip("1925");
        if (!IsLeader(mofficer)) return Tip("权限不足");
        ZCommonFunction::Send(C2F_SettingOfficialPost{.state = state, .uid = mem.uid});
    }

    void GoToCastle()
    {
        // The player's own position is at hand; another's has to be asked for, and the map moves
        // only if the reply has error 0.
        if (IsSelf()) return ShowOnMap(Me().x, Me().y);
        const auto go = [](const F2C_MovePlayerOutCity& reply)
        {
            Debuge::Log("前往玩家城外城堡");
            if (reply.error == 0) ShowOnMap(reply.x, reply.y);
        };
        ZCommonFunction::Send(C2F_MovePlayerOutCity{.uid = mem.uid}, this, go);
    }
    static void ShowOnMap(int32_t x, int32_t y)
    {
        MapWindows::CloseAll();
        MapWindows::GoToCell(x, y);
    }

    void VisitCity() { IsSelf() ? Tip("不能拜访自己") : CityAffairs::DownloadedSceneFile(mem.uid); }
    void GivePoints()
    {
        CloseMySelf();
        Open("UIPanel/QPH/UseDealPanel", {mem});
    }

    int32_t mofficer = 0;
    ZModel::UnionMember mem;
};
PANEL(UnionMemberBtnPanel)

/// Hands out points of the union. Takes the UnionMember who gets them.
class UseDealPanel final : public HotfixComponent
{
    Control<ZCText> F_DesText{this, "F_DesText"};
    Control<ZCInputField> F_InputField{this, "F_InputField"};
    Control<ZCommonBt> F_SafariBtn{this, "F_SafariBtn", &UseDealPanel::Give};

    bool OnInit(const Args& args) override
    {
        mem = args.Get<ZModel::UnionMember>(0);
        return true;
    }
    bool AddAction() override
    {
        F_DesText->SetText(Say("正在给{0}放发公会点数中", {ZCommonFunction::ToColor(mem.name, "#099BFF")}));
        return true;
    }

    void Give()
    {
        // Text that gives no number counts as 0 and is refused with the amounts below 1. With 50
        // points in the union, 50 can be given and 51 can't.
        const int32_t amount = NumberIn(F_InputField->Text()).value_or(0);
        if (amount < 1) return Tip("234");
        if (Union().diangNun < amount) return Tip("公会点数不足");
        CloseOnceAgreed(ZCommonFunction::Send(C2F_DiangNumDeal{.uid = mem.uid, .num = amount}));
    }

    ZModel::UnionMember mem;
};
PANEL(UseDealPanel)

/// The leader names his successor, by the player's id.
class ChangeHuiZangPanel final : public HotfixComponent
{
    Control<ZCInputField> F_SouInputField{this, "F_SouInputField"};
    Control<ZCommonBt> F_YesButton{this, "F_YesButton", &ChangeHuiZangPanel::HandOver};

    void HandOver()
    {
        // Ids are 64 bits wide, so the number is read at that width. If none can be read, the
        // message tells an empty field from a wrong entry.
        const std::optional<int64_t> uid = NumberIn<int64_t>(F_SouInputField->Text());
        if (!uid) return Tip(F_SouInputField->Text().empty() ? "输入不能为空" : "输入ID不确定");
        CloseOnceAgreed(ZCommonFunction::Send(C2F_ChangeHuiZang{.uid = *uid}, {}, OnHandedOver));
    }
    // Static, so that the reply is handled without touching the panel. The members are asked for
    // again because the offices have changed.
    static void OnHandedOver(const F2C_ChangeHuiZang& reply)
    {
        if (reply.error != 0) return;
        ZCommonFunction::Send(C2F_UnionMember{});
        Tip("更改成功");
    }
};
PANEL(ChangeHuiZangPanel)
} // namespace UnionWindows

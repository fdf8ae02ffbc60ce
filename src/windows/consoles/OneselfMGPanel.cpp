/*
 * Authorises agents by their QQ numbers, withdraws that again, and shows recharges and
 * registrations a day at a time. The list of agents comes with the panel's arguments, and the
 * agent picked on F_PlayerImage goes into each query for a day. The two lists keep separate days,
 * monthtime and daytime. A button only asks for another day; the stored day moves when the reply
 * brings it, together with the lines to show. The other actions are answered by messages
 * registered by name, with one tip for them all.
 */
#include "common/Colours.h"
#include "config/tables/ClientTables.h"
#include "protocol/C2F_FeifTasks.h"
#include "protocol/C2F_FindRegisterList.h"
#include "protocol/C2F_FindUserPayDayList.h"
#include "protocol/C2F_FirstCompensationPay.h"
#include "protocol/C2F_ImpowerUserPay.h"
#include "protocol/C2F_RemoveImpowerUserPay.h"
#include "protocol/F2C_OneseUserPayQQList.h"
#include "social/ChatLinks.h"
#include "windows/consoles/Console.h"

/// For who manages the agents: authorises them, and follows their recharges and the new players day by day.
/// Takes the reply that lists the agents.
class OneselfMGPanel final : public HotfixComponent
{
public:
    void Send() { ZCommonFunction::Send(C2F_FeifTasks{}); }

private:
    Control<ZCText> F_SeverNameText{this, "F_SeverNameText"};
    Control<ZCInputField> F_InputField1{this, "F_InputField1"}; // the player
    Control<ZCInputField> F_InputField2{this, "F_InputField2"}; // his QQ number as an agent
    Control<ZCInputField> F_InputField3{this, "F_InputField3"}; // of one who is to be none any more
    Control<ZCommonBt> F_Button1{this, "F_Button1", &OneselfMGPanel::Authorise};
    Control<ZCommonBt> F_Button2{this, "F_Button2", &OneselfMGPanel::Withdraw};
    Control<ZCommonBt> F_BuChangButton{this, "F_BuChangButton", &OneselfMGPanel::Compensate};
    Control<ZCommonBt> F_XXLDButton{this, "F_XXLDButton", &OneselfMGPanel::Signal};
    PageOf<Console::Agents> F_PlayerImage{this, "F_PlayerImage"};

    Children<ZCommonBt> F_MTButton{this, "F_MTButton", &OneselfMGPanel::Leave, &OneselfMGPanel::TurnRecharges};
    Control<ZCText> F_MYText{this, "F_MYText"};
    Control<ZCText> F_DMonthText{this, "F_DMonthText"};
    PageOf<Console::Lines> F_WZJlContent1{this, "F_WZJlContent1"};

    Children<ZCommonBt> F_MTButton1{this, "F_MTButton1", &OneselfMGPanel::Leave, &OneselfMGPanel::TurnRegistrations};
    Control<ZCText> F_MYText1{this, "F_MYText1"};
    Control<ZCText> F_DMonthText1{this, "F_DMonthText1"};
    PageOf<Console::Lines> F_WZJlContent2{this, "F_WZJlContent2"};

    bool OnInit(const Args& args) override
    {
        // Argument 0 must hold this message. The list is copied into the panel because AddAction
        // needs it later to fill the page of agents.
        qqlist = args.Get<SharedMessage>(0).Get<F2C_OneseUserPayQQList>()->qqlist;
        return true;
    }
    bool AddResEvent() override
    {
        // One handler without a parameter serves the three replies. The first of them answers both
        // Compensate and Signal, as these send the same request with different states.
        On("F2C_FirstCompensationPay", &OneselfMGPanel::Succeed);
        On("F2C_ImpowerUserPay", &OneselfMGPanel::Succeed);
        On("F2C_RemoveImpowerUserPay", &OneselfMGPanel::Succeed);
        return true;
    }
    bool AddAction() override
    {
        // Both lists start from the server's present time, but no day is asked for here: the lists
        // stay unfilled until a button is pressed.
        monthtime = daytime = ZCommonFunction::GetNetworkTime();
        // Three buttons in each row, with the indexes 0 to 2 that Console::Stepped takes for
        // before, after and now.
        F_MTButton->Refurbish(3);
        F_MTButton1->Refurbish(3);
        F_PlayerImage->Show(qqlist);
        F_SeverNameText->SetText(Console::ServerLine());
        return true;
    }

    // The buttons of both rows stay as they are laid out, so filling them has nothing to do.
    void Leave(int32_t, ZCommonBt&) {}
    void Succeed() { DialogManager::ShowTips("成功"); }

    void Authorise()
    {
        // Only emptiness is tested before the question. Whether the player's id is a number shows
        // on confirmation, and if it isn't, nothing is sent. The QQ number goes out as the text
        // typed.
        if (F_InputField1->Text().empty() || F_InputField2->Text().empty()) return;
        AskWhether(this, Words::Say("确定授权吗？"),
                   [this]
                   {
                       if (const auto uid = Console::Typed<int64_t>(F_InputField1))
                           ZCommonFunction::Send(C2F_ImpowerUserPay{.uid = *uid, .qQ = F_InputField2->Text()});
                   });
    }
    void Withdraw()
    {
        // No player's id is needed here, as the QQ number alone names the agent.
        if (F_InputField3->Text().empty()) return;
        AskWhether(this, Words::Say("确定解除授权吗？"),
                   [this] { ZCommonFunction::Send(C2F_RemoveImpowerUserPay{.qQ = F_InputField3->Text()}); });
    }
    void Compensate()
    {
        if (F_InputField1->Text().empty()) return;
        AskWhether(this, Words::Say("确定补偿168吗？"),
                   [this]
                   {
                       // The field is read after the confirmation, so an id changed while the
                       // question is open is the one that is sent.
                       if (const auto uid = Console::Typed<int64_t>(F_InputField1))
                           ZCommonFunction::Send(C2F_FirstCompensationPay{.uid = *uid, .state = 1});
                   });
    }
    /// What it means is the server's affair.
    void Signal() { ZCommonFunction::Send(C2F_FirstCompensationPay{.uid = 1, .state = 10}); }

    void TurnRecharges(int32_t button)
    {
        // Steps by tm_mday, so by a day, though the request's field is called monthTime. monthtime
        // itself isn't touched: a second press before the reply arrives asks for the same day
        // again, not for the one after it.
        ZCommonFunction::Send(
            C2F_FindUserPayDayList{.monthTime = Console::Stepped(monthtime, button, &std::tm::tm_mday),
                                   .qQ = F_PlayerImage->secletqq},
            this, &OneselfMGPanel::LoadMonthList);
    }
    void TurnRegistrations(int32_t button)
    {
        // Here the chosen agent goes through QQDataAsset first, while the query for recharges
        // sends secletqq as it is. The two aren't interchangeable.
        ZCommonFunction::Send(C2F_FindRegisterList{.monthTime = Console::Stepped(daytime, button, &std::tm::tm_mday),
                                                   .qQ = QQDataAsset::Instance().GetQQ(F_PlayerImage->secletqq)},
                              this, &OneselfMGPanel::LoadRegisterList);
    }

    static std::string Who(int64_t time, const std::string& name, int64_t uid)
    {
        // Begins a line in both lists. The name loses its tags before it is coloured, so the
        // stripping can't touch the colour. The no-break spaces keep the line from being split at
        // those places.
        return Console::When(time) +
               Words::Say("玩家名称:{0}\u00a0ID：{1}\u00a0",
                          {ZCommonFunction::ToColor(ChatLinks::WithoutTags(name), "#FFCC40"), uid});
    }
    static std::string Green(int32_t number) { return ZCommonFunction::ToColor(std::to_string(number), "#59FF40"); }

    void LoadMonthList(const F2C_FindUserPayDayList& reply)
    {
        using Words::Say;
        // The day in the reply is the one shown and the one the next step starts from, whatever
        // was asked for.
        monthtime = reply.monthTime;
        F_DMonthText->SetText(fmt::format("{}{} {}{}", Say("当月总收益:"), reply.month, Say("当天总收益:"), reply.day));
        F_MYText->SetText(Console::Dated("每汉收益记录：{0}年{1}月{2}日", monthtime));
        // Sorted by payTime, the latest first; recharges of the same second keep the order they
        // have in the reply.
        F_WZJlContent1->ShowNewestFirst(
            reply.pays, &ZModel::UserPayInfo::payTime,
            [](const auto& pay)
            {
                return fmt::format("{}{}{}\u00a0{}{}\u00a0MG:{}", Who(pay.payTime, pay.userName, pay.uid), Say("充值"),
                                   Green(pay.money), Say("代理:"), ChatLinks::WithoutTags(pay.qQ), pay.mGUid);
            });
    }
    void LoadRegisterList(const F2C_FindRegisterList& reply)
    {
        daytime = reply.monthTime;
        // The reply carries no total, so the number of entries is the day's count. In this reply
        // pays holds registrations, not payments.
        F_DMonthText1->SetText(Words::Say("当天注册数量:") + std::to_string(reply.pays.size()));
        F_MYText1->SetText(Console::Dated("每天注册记录：{0}年{1}月{2}日", daytime));
        F_WZJlContent2->ShowNewestFirst(
            reply.pays, &ZModel::UserRegister::time,
            [](const auto& one) { return Who(one.time, one.name, one.uid) + Words::Say("代理QQ") + Green(one.qQ); });
    }

    std::vector<std::string> qqlist;
    int64_t monthtime = 0, daytime = 0; // the days that the recharges and the registrations are shown for
};
PANEL(OneselfMGPanel)

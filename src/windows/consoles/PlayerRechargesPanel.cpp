/*
 * Credits points to players and unions, opens offers and VIP levels, and shows the payments and
 * earnings that result. A credit is checked, put as a question with its cost, and sent as a copy
 * of what the question described. When the server answers, the figures are asked for again instead
 * of being worked out here. The earnings arrive first with the panel's arguments and later by
 * request, and LoadSouYi shows them either way. The agent picked on F_PlayerImage also narrows the
 * query for a month, whose position is kept in monthtime.
 */
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_FindDayUserPayList.h"
#include "protocol/C2F_FindUnionInfo.h"
#include "protocol/C2F_FindUserPayInfo.h"
#include "protocol/C2F_FirstCompensationPay.h"
#include "protocol/C2F_GiveUnionPay.h"
#include "protocol/C2F_GiveUserPay.h"
#include "protocol/C2F_MonthEarningsData.h"
#include "protocol/C2F_OpenHighestGradePay.h"
#include "protocol/C2F_OpenVipLVPay.h"
#include "records/online/CityManage.h"
#include "social/ChatLinks.h"
#include "ui/blocks/TabRow.h"
#include "windows/consoles/Console.h"

/// For an agent: credits points to players and unions, and follows what that earns. Takes the reply with the earnings.
class PlayerRechargesPanel final : public HotfixComponent
{
    // The state is what the server gets; the fee is only shown in the question. State 0 marks the
    // VIP entry, whose fee depends on the level and is worked out in GrantVip.
    struct Offer
    {
        const char* caption;
        int32_t state, fee;
    };
    // A button's index in F_Offer is the index here, so the order of the entries is the order of
    // the buttons.
    static constexpr Offer offers[] = {{"无限 金币", 2, 30},  {"无限 水晶", 3, 30},   {"无限 点券", 4, 50},
                                       {"无限 贝壳", 5, 300}, {"无限 点数", 6, 1000}, {"开通VIP等级", 0, 0}};

    Control<ZCText> F_SeverNameText{this, "F_SeverNameText"};
    Control<TabRow> F_InfoBtn{this, "F_InfoBtn"};

    Control<ZCInputField> F_InputField1{this, "F_InputField1"}; // the player
    Control<ZCInputField> F_InputField2{this, "F_InputField2"}; // an amount, a level or an offer's id
    Control<ZCommonBt> F_Button1{this, "F_Button1", &PlayerRechargesPanel::RechargePlayer};
    Control<ZCommonBt> F_Button2{this, "F_Button2", &PlayerRechargesPanel::Send};
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCText> F_MoneyText{this, "F_MoneyText"};
    PageOf<Console::Lines> F_WZJlContent{this, "F_WZJlContent"};
    List<ZCommonBt> F_Offer{this, "F_Offer", &PlayerRechargesPanel::ShowOffer, &PlayerRechargesPanel::GrantOffer};

    Control<ZCInputField> F_UInputField1{this, "F_UInputField1"};
    Control<ZCInputField> F_UInputField2{this, "F_UInputField2"};
    Control<ZCommonBt> F_UButton1{this, "F_UButton1", &PlayerRechargesPanel::RechargeUnion};
    Control<ZCommonBt> F_UButton2{this, "F_UButton2", &PlayerRechargesPanel::FindUnionInfo};
    Control<ZCText> F_UNameText{this, "F_UNameText"};
    Control<ZCText> F_UMoneyText{this, "F_UMoneyText"};
    PageOf<Console::Lines> F_UWZJlContent{this, "F_UWZJlContent"};

    Children<ZCommonBt> F_MTButton{this, "F_MTButton", &PlayerRechargesPanel::Leave, &PlayerRechargesPanel::Turn};
    Control<ZCText> F_MYText{this, "F_MYText"};
    Control<ZCText> F_DMonthText{this, "F_DMonthText"};
    PageOf<Console::Lines> F_WZJlContent1{this, "F_WZJlContent1"};
    Control<ZCText> F_LastText{this, "F_LastText"};
    PageOf<Console::Lines> F_WZJlContent2{this, "F_WZJlContent2"};
    Control<ZCText> F_CurrText{this, "F_CurrText"};
    PageOf<Console::Lines> F_WZJlContent3{this, "F_WZJlContent3"};
    PageOf<Console::Agents> F_PlayerImage{this, "F_PlayerImage"};

    bool OnInit(const Args& args) override
    {
        // Without the message with the earnings the panel closes and reports failure, because
        // AddAction reads argument 0.
        if (args.Count() == 0) CloseMySelf();
        return args.Count() > 0;
    }
    bool AddResEvent() override
    {
        // A credit to a player and an opened offer refresh both the earnings and the player. A VIP
        // level brings only the tip, and a credit to a union looks that union up again.
        On("F2C_GiveUserPay", &PlayerRechargesPanel::OnCredited);
        On("F2C_FirstCompensationPay", &PlayerRechargesPanel::OnCredited);
        On("F2C_OpenVipLVPay", &PlayerRechargesPanel::Succeed);
        On("F2C_GiveUnionPay", &PlayerRechargesPanel::FindUnionInfo);
        return true;
    }
    bool AddAction() override
    {
        // For those whose mEGM isn't Ultra the list gets no rows, so GrantOffer and the VIP entry
        // can't be reached from it.
        const bool mayGrant = CityManage::Instance().mUserData.mEGM == EGM::Ultra;
        F_Offer->Refurbish(mayGrant ? std::size(offers) : 0);
        monthtime = ZCommonFunction::GetNetworkTime();
        // Buttons 0 to 2 move through the months; the fourth, index 3, buys equipment. Turn tells
        // them apart.
        F_MTButton->Refurbish(4);
        F_SeverNameText->SetText(Console::ServerLine());
        // Picking an agent asks for his earnings, and the reply runs through LoadSouYi, which
        // fills the list of agents anew as well.
        F_PlayerImage->picked.Set(this,
                                  [this]
                                  {
                                      ZCommonFunction::Send(C2F_MonthEarningsData{.qQ = F_PlayerImage->secletqq}, this,
                                                            &PlayerRechargesPanel::LoadSouYi);
                                  });
        // The first figures are in the message the panel was opened with, so they show without a
        // request.
        LoadSouYi(*mUiPlane->mArgs.Get<SharedMessage>(0).Get<F2C_MonthEarningsData>());
        return true;
    }

    void Leave(int32_t, ZCommonBt&) {}
    void Succeed() { DialogManager::ShowTips("成功"); }
    std::optional<int64_t> Player() const { return Console::Typed<int64_t>(F_InputField1); }

    // ---- Crediting. What is sent is what the agent has confirmed.

    template <class Request>
    void Ask(std::string_view question, const Args& values, Request request)
    {
        // The lambda holds its own copy of the request, so typing while the question is open
        // changes nothing. Callers must build the values and the request from the same reading of
        // the fields, or the question would describe something else.
        AskWhether(this, Words::Say(question, values), [request] { ZCommonFunction::Send(request); });
    }
    template <class Request>
    void Recharge(std::string_view question, const Control<ZCInputField>& who, const Control<ZCInputField>& amount)
    {
        const auto uid = Console::Typed<int64_t>(who);
        const int32_t money = Console::Typed(amount).value_or(0);
        // Amounts from 1 to 100000 go through, both ends included. With 0, 100001, no number or no
        // id, no question appears and there is no tip.
        if (uid && money >= 1 && money <= 100'000) Ask(question, {*uid, money}, Request{.uid = *uid, .money = money});
    }
    void RechargePlayer()
    {
        Recharge<C2F_GiveUserPay>("正在为{0}充值，金额为{1}，确定吗？", F_InputField1, F_InputField2);
    }
    void RechargeUnion()
    {
        Recharge<C2F_GiveUnionPay>("正在为{0}充值公会点数，金额为{1}，确定吗？", F_UInputField1, F_UInputField2);
    }
    void OnCredited()
    {
        // Asked for without an agent's number, unlike after a pick. The reply comes later, so the
        // tip and the player's lookup don't wait for it.
        ZCommonFunction::Send(C2F_MonthEarningsData{}, this, &PlayerRechargesPanel::LoadSouYi);
        Succeed();
        // Looks up the id that stands in F_InputField1 now, which brings the new amount and
        // payments. With an empty or unreadable field nothing is sent.
        Send();
    }

    void ShowOffer(int32_t index, ZCommonBt& button) { button.setName(Words::Say(offers[index].caption)); }
    void GrantOffer(int32_t index)
    {
        const Offer& offer = offers[index];
        const auto uid = Player();
        if (!uid) return;
        // The VIP entry leaves here, before its caption and its fee of 0 could get into the
        // question.
        if (offer.state == 0) return GrantVip(*uid);
        Ask("正在为{0}开通{1}，费用为{2}，确定吗？", {*uid, Words::Say(offer.caption), offer.fee},
            C2F_FirstCompensationPay{.uid = *uid, .state = offer.state});
    }
    void GrantVip(int64_t uid)
    {
        // The order of the tests matters. An empty field gets its own tip, then levels above 7 are
        // refused, then levels up to 4 for all but Ultra. A missing value compares as less than 7
        // and fails the later tests, so text that isn't a number ends without question or tip. The
        // fee is 1000 for each level above 4: level 7 costs (7 - 4) * 1000 = 3000, level 5 costs
        // 1000, and level 4 or lower costs 0.
        const auto level = Console::Typed(F_InputField2);
        if (F_InputField2->Text().empty())
            DialogManager::ShowTips("没写入VIP等级，在充值金额那输入数字");
        else if (level > 7)
            DialogManager::ShowTips("写入VIP等级过高");
        else if (level && *level <= 4 && CityManage::Instance().mUserData.mEGM != EGM::Ultra)
            DialogManager::ShowTips("只能大于=5，小于联系研发方");
        else if (level)
            Ask("正在为{0}开通VIP等级{1}，费用为{2}，确定吗？", {uid, *level, std::max(*level - 4, 0) * 1000},
                C2F_OpenVipLVPay{.uid = uid, .lv = *level});
    }
    // Reached through the fourth button of F_MTButton. F_InputField2, otherwise an amount or a
    // level, is here the id of a row in LimitActivityDataAsset, which gives the name and price for
    // the question. Only the id is sent, not the price.
    void BuyEquipment()
    {
        const auto uid = Player();
        const int32_t id = Console::Typed(F_InputField2).value_or(0);
        if (!uid || id < 1) return;
        const auto& row = LimitActivityDataAsset::Instance().GetProperty(id);
        Ask("正在为{0}购买极品装备{1}，费用为{2}，确定吗？", {*uid, Words::Say(row.name), row.money},
            C2F_OpenHighestGradePay{.uid = *uid, .proid = id});
    }

    // ---- Looking up

    static void ShowPays(const PageOf<Console::Lines>& list, const std::vector<ZModel::UserPayData>& pays)
    {
        // Used for players and unions alike, as both replies carry the same kind of payment.
        // Payments with the same time keep the reply's order.
        list->ShowNewestFirst(pays, &ZModel::UserPayData::payTime, [](const auto& pay)
                              { return Console::When(pay.payTime) + Words::Say("充值") + std::to_string(pay.money); });
    }
    void Send()
    {
        if (const auto uid = Player())
            ZCommonFunction::Send(C2F_FindUserPayInfo{.uid = *uid}, this, &PlayerRechargesPanel::LoadUserInfo);
    }
    void LoadUserInfo(const F2C_FindUserPayInfo& reply)
    {
        F_NameText->SetText(Words::Say("玩家名称：") + ChatLinks::WithoutTags(reply.userName));
        F_MoneyText->SetText(Words::Say("玩家金额(点数)：{0}", {reply.money}));
        ShowPays(F_WZJlContent, reply.pays);
    }
    void FindUnionInfo()
    {
        // Also runs as the handler of F2C_GiveUnionPay, so after a credit it takes the id that is
        // in the field at that time.
        if (const auto uid = Console::Typed<int64_t>(F_UInputField1))
            ZCommonFunction::Send(C2F_FindUnionInfo{.uid = *uid}, this, &PlayerRechargesPanel::UnionInfo);
    }
    void UnionInfo(const F2C_FindUnionInfo& reply)
    {
        F_UNameText->SetText(Words::Say("公会名称:") + ChatLinks::WithoutTags(reply.unionName));
        F_UMoneyText->SetText(Words::Say("公会点数:") + std::to_string(reply.dangNum));
        ShowPays(F_UWZJlContent, reply.pays);
    }

    // ---- Earnings

    void Turn(int32_t button)
    {
        // Must come before the request, since Console::Stepped is meant for the indexes of before,
        // after and now only.
        if (button > 2) return BuyEquipment();
        // The step is a month, through tm_mon. monthtime stays as it is until the reply sets it,
        // so pressing twice quickly asks for the same month twice.
        ZCommonFunction::Send(C2F_FindDayUserPayList{.monthTime = Console::Stepped(monthtime, button, &std::tm::tm_mon),
                                                     .qQ = F_PlayerImage->secletqq},
                              this, &PlayerRechargesPanel::LoadMonthList);
    }
    void LoadMonthList(const F2C_FindDayUserPayList& reply)
    {
        monthtime = reply.monthTime;
        F_DMonthText->SetText(Words::Say("当月总收益:") + std::to_string(reply.month));
        F_MYText->SetText(Console::Dated("每月收益记录：{0}年{1}月", monthtime));
        // One line for each day, the latest first. The day's earnings are the number behind the
        // date: 120 earned on 5 March 2024 gives 2024年3月5日收益120.
        F_WZJlContent1->ShowNewestFirst(
            reply.pays, &ZModel::MonthPayData::payTime,
            [](const auto& day) { return Console::Dated("{0}年{1}月{2}日收益{3}", day.payTime, day.dayMoney); });
    }
    // The negated number turns the descending sort round: weeks 1, 2 and 3 get the keys -1, -2 and
    // -3, of which -1 is the greatest, so week 1 leads. The key's text takes the week's number,
    // and the earnings follow it.
    static void ShowWeeks(const PageOf<Console::Lines>& list, const char* key,
                          const std::vector<ZModel::MonthPayData>& weeks)
    {
        // Here the time is the number of the week, and the first comes first.
        list->ShowNewestFirst(
            weeks, [](const auto& week) { return -week.payTime; },
            [key](const auto& week) { return Words::Say(key, {week.payTime}) + std::to_string(week.dayMoney); });
    }
    // Serves the opening message, a picked agent and the refresh after a credit. It replaces both
    // months' totals and weeks together, so the two lists always come from the same reply.
    void LoadSouYi(const F2C_MonthEarningsData& earnings)
    {
        F_LastText->SetText(Words::Say("上月总收益：{0}", {earnings.lastMonth}));
        ShowWeeks(F_WZJlContent2, "当月第{0}周收益", earnings.lastPays);
        F_CurrText->SetText(Words::Say("本月总收益：{0}", {earnings.currMonth}));
        ShowWeeks(F_WZJlContent3, "本月第{0}周收益", earnings.currPays);
        // The agents come with each set of earnings; with an empty list the page hides itself.
        F_PlayerImage->Show(earnings.userQQList);
    }

    int64_t monthtime = 0; // within the month whose days are shown
};
PANEL(PlayerRechargesPanel)

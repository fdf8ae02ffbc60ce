/*
 * Holds the pages for recharging, listing who is online, announcing, statistics, gift codes and
 * bans. Each reads its own fields and sends one kind of request, except that recharging takes the
 * player's id from the console's field through a pointer. The pages with tables copy the reply
 * into a vector first and then refresh the list, whose rows are filled from that vector by index.
 * Some replies come back to the page itself; those for statistics and codes are passed in through
 * the public methods.
 */
#pragma once

#include "engine/input/Input.h"
#include "protocol/C2F_GMAdCountUser.h"
#include "protocol/C2F_GMBanAccount.h"
#include "protocol/C2F_GMFindOnLineUser.h"
#include "protocol/C2F_GMSendSysRunNoticeMsg.h"
#include "protocol/C2F_PlayerTopUp.h"
#include "protocol/C2M_ActivationCode.h"
#include "social/ChatLinks.h"
#include "windows/consoles/Console.h"

// The small tools of the operator's console, each a page of it.

class RechargeTool final : public PanelPage
{
public:
    const Control<ZCInputField>* player = nullptr; // the console's field

private:
    Control<ZCInputField> S_ItemIdInputField{this, "S_ItemIdInputField"};
    Control<ZCommonBt> S_AddItemButton{this, "S_AddItemButton", &RechargeTool::Ask};

    void Ask()
    {
        AskWhether(this, Words::Say("你确定要开始充值吗"), [this] { Recharge(); });
    }
    void Recharge()
    {
        // The player is read only after the confirmation, from the field that player points to.
        // The pointer must have been set by then.
        const auto uid = Console::TypedPlayer(*player);
        if (!uid) return;
        // An optional without a value compares as less than any number, so this one test rejects
        // missing, zero and negative amounts, and the dereference below is reached only with a
        // value.
        if (const auto amount = Console::Typed(S_ItemIdInputField); amount > 0)
            ZCommonFunction::Send(C2F_PlayerTopUp{.uid = *uid, .rmb = *amount});
        else
            DialogManager::ShowTips("数量=0");
    }
};

/// A row of a table of players or days.
struct OperatorRow : Row
{
    Control<ZCText> S_NameText{this, "S_NameText"};
    Control<ZCText> S_UidText{this, "S_UidText"};
    Control<ZCText> S_LvText{this, "S_LvText"};
    Control<ZCText> S_NationText{this, "S_NationText"};

    // Static, with the label as an argument, so that rows with further labels can use it too, as
    // StatisticsTool does for S_LoginText.
    static void Show(const Control<ZCText>& label, std::string_view key, int64_t value)
    {
        label->SetText(Words::Say(key) + std::to_string(value));
    }
};

class OnlineTool final : public PanelPage
{
public:
    void LoadOLPlayer(const F2C_GMFindOnLineUser& reply)
    {
        // Must come before the refresh, as ShowUser reads this vector. The copy is needed because
        // rows are filled from it by index and the reply is only a reference.
        users = reply.users;
        F_OlItemImage->Refurbish(static_cast<int32_t>(users.size()));
    }

private:
    Control<ZCommonBt> S_FindOLIButton{this, "S_FindOLIButton", &OnlineTool::Ask};
    List<OperatorRow> F_OlItemImage{this, "F_OlItemImage", &OnlineTool::ShowUser};

    void Ask()
    {
        // The list is replaced only by a reply whose error is 0; after a failure the former
        // players stay on show.
        Console::Ask(C2F_GMFindOnLineUser{}, this, "在线玩家", [this](const auto& reply) { LoadOLPlayer(reply); });
    }
    void ShowUser(int32_t index, OperatorRow& row)
    {
        row.S_NameText->SetText(ChatLinks::WithoutTags(users[index].name));
        row.Show(row.S_UidText, "UID:", users[index].uid);
        row.Show(row.S_LvText, "等级：", users[index].lv);
        row.Show(row.S_NationText, "国家：", users[index].natId);
    }

    std::vector<ZModel::GMOLUser> users;
};

class NoticeTool final : public PanelPage
{
    Control<ZCInputField> S_ItemIdInputField{this, "S_ItemIdInputField"};
    Control<ZCommonBt> S_AddItemButton{this, "S_AddItemButton", &NoticeTool::Announce};

    void Announce()
    {
        // Only an empty text is held back. There is no question before sending: one press
        // announces to the server what stands in the field.
        if (S_ItemIdInputField->Text().empty())
            DialogManager::ShowTips("空");
        else
            ZCommonFunction::Send(C2F_GMSendSysRunNoticeMsg{.content = S_ItemIdInputField->Text()});
    }
};

class StatisticsTool final : public PanelPage
{
public:
    void LoadAdCount(const F2C_GMAdCountUser& reply)
    {
        // The three totals come ready from the server and aren't added up from the days below.
        F_AdText->SetText(
            Words::Say("总广告：{0} 总充值：{1} 总注册：{2}", {reply.adCount, reply.payCount, reply.userCount}));
        days = reply.items;
        F_AdCountItem->Refurbish(static_cast<int32_t>(days.size()));
    }

private:
    // The four labels of OperatorRow and a fifth for the logins.
    struct Day final : OperatorRow
    {
        Control<ZCText> S_LoginText{this, "S_LoginText"};
    };
    Control<ZCommonBt> S_FindOLIButton{this, "S_FindOLIButton", &StatisticsTool::Ask};
    Control<ZCText> F_AdText{this, "F_AdText"};
    List<Day> F_AdCountItem{this, "F_AdCountItem", &StatisticsTool::ShowDay};

    // Sent without a handler. The reply reaches LoadAdCount through the console, which is
    // registered for it.
    void Ask() { ZCommonFunction::Send(C2F_GMAdCountUser{}); }
    void ShowDay(int32_t index, Day& row)
    {
        row.S_NameText->SetText(ZCommonFunction::StampToTimesFormats(days[index].time));
        row.Show(row.S_UidText, "注册数：", days[index].registerCount);
        row.Show(row.S_LvText, "广告数：", days[index].adCount);
        row.Show(row.S_NationText, "充值数：", days[index].payCount);
        row.Show(row.S_LoginText, "上线数：", days[index].loginCount);
    }

    std::vector<ZModel::GMAdCountItem> days;
};

/// Makes gift codes.
class CodeTool final : public PanelPage
{
public:
    void Receive(const std::string& code)
    {
        // Codes gather for as long as the page lives, one to a line. The clipboard gets just the
        // new code here; S_FuZuButton copies the whole collection.
        fuzilist += code + "\n";
        F_JiHeText->SetText(fuzilist);
        Copy("1798", code);
    }

private:
    Control<ZCInputField> S_ItemIdInputField{this, "S_ItemIdInputField"};   // days
    Control<ZCInputField> S_ItemIdInputField1{this, "S_ItemIdInputField1"}; // which gift
    Control<ZCommonBt> S_AddItemButton{this, "S_AddItemButton", &CodeTool::Ask};
    Control<ZCommonBt> S_FuZuButton{this, "S_FuZuButton", &CodeTool::CopyAll};
    Control<ZCText> F_JiHeText{this, "F_JiHeText"};

    void Ask()
    {
        // Without a gift's number, or with 0, nothing is sent. The days may be missing and then go
        // out as 0.
        if (const int32_t code = Console::Typed(S_ItemIdInputField1).value_or(0))
            ZCommonFunction::Send(
                C2M_ActivationCode{.code = code, .day = Console::Typed(S_ItemIdInputField).value_or(0)});
    }
    void CopyAll() { Copy("复制All激活码：", fuzilist); }
    // Replaces what the clipboard held, and shows the same text as a tip under the heading.
    static void Copy(std::string_view heading, const std::string& codes)
    {
        Input::clipboard.write(codes);
        DialogManager::ShowTipsAndColor(Words::Say(heading) + codes, ""); // ShowTips would log them
    }

    std::string fuzilist; // a line for each
};

class BanTool final : public PanelPage
{
    // These numbers go to the server as the request's state: Ban is 1, Unban 2, Mute 3 and Unmute
    // 4. A new entry in the middle would shift the meaning of those after it.
    enum State : int32_t
    {
        Ban = 1,
        Unban,
        Mute,
        Unmute
    };
    Control<ZCInputField> S_ItemIdInputField{this, "S_ItemIdInputField"};   // the player
    Control<ZCInputField> S_ItemIdInputField1{this, "S_ItemIdInputField1"}; // days
    Control<ZCommonBt> S_AddItemButton{this, "S_AddItemButton", &BanTool::SetFengHao<Ban>};
    Control<ZCommonBt> S_AddItemButton1{this, "S_AddItemButton1", &BanTool::SetFengHao<Unban>};
    Control<ZCommonBt> S_AddItemButton2{this, "S_AddItemButton2", &BanTool::SetFengHao<Mute>};
    Control<ZCommonBt> S_AddItemButton3{this, "S_AddItemButton3", &BanTool::SetFengHao<Unmute>};

    // The four buttons share this code, each with its own state fixed at compile time.
    template <State state>
    void SetFengHao()
    {
        const int64_t uid = Console::Typed<int64_t>(S_ItemIdInputField).value_or(0);
        const int32_t day = Console::Typed(S_ItemIdInputField1).value_or(0);
        // Ban and Mute need a number of days, Unban and Unmute don't. With a player's id and 0
        // days, Mute sends nothing while Unmute is sent with day 0.
        if (uid != 0 && (day != 0 || state == Unban || state == Unmute))
            Console::Ask(C2F_GMBanAccount{.uid = uid, .state = state, .day = day}, {}, "封号 禁言",
                         [](const auto&) { DialogManager::ShowTips("成功"); });
    }
};

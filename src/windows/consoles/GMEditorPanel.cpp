/*
 * Looks a player up by the id in F_UserIdInputField, sends changed values back and grants cards or
 * a suit, asking the operator to confirm before a change or a grant goes out. That one id field is
 * shared: the lookup, the change, the grants and the recharge page read it when they act. The
 * lookup's reply fills the same fields that the change sends, so a lookup belongs before a change
 * if the other values are to stay as they are. Replies to the statistics and code pages arrive at
 * the panel, which hands them on to the page concerned.
 */
#include "config/tables/ItemTables.h"
#include "protocol/C2F_GMChangeUserData.h"
#include "protocol/C2F_MGMaxLvCard.h"
#include "protocol/C2F_MGMonthCard.h"
#include "protocol/C2F_MGMonthHaoHuaCard.h"
#include "protocol/C2F_MGPlayerInfo.h"
#include "protocol/C2F_MGShengJiEquip.h"
#include "protocol/C2F_NoAdMonthCard.h"
#include "protocol/C2G_GetPlayerOnLineNumble.h"
#include "protocol/C2G_ResetCsvDataManager.h"
#include "protocol/F2C_GMAdCountUser.h"
#include "protocol/M2C_ActivationCode.h"
#include "social/ChatLinks.h"
#include "windows/consoles/OperatorMail.h"
#include "windows/consoles/OperatorTools.h"

/// The operator's console: looks a player up, changes what he has, grants him privileges. Its other tabs are tools.
class GMEditorPanel final : public HotfixComponent
{
    Control<ZCText> F_OnLineText{this, "F_OnLineText"};
    Control<ZCInputField> F_UserIdInputField{this, "F_UserIdInputField"};
    Control<ZCommonBt> F_RoleButton{this, "F_RoleButton", &GMEditorPanel::LookUp};
    Control<ZCText> F_Name{this, "F_Name"};
    Control<ZCText> F_Pay{this, "F_Pay"};
    Control<ZCText> F_Inge{this, "F_Inge"};

    Control<ZCInputField> F_ItemIdInputField{this, "F_ItemIdInputField"};   // crystal
    Control<ZCInputField> F_ItemNumInputField{this, "F_ItemNumInputField"}; // gold
    // Filled from the record's inge and sent back as ava. F_Inge shows the same number as a label.
    Control<ZCInputField> F_AvaNumInputField{this, "F_AvaNumInputField"};
    Control<ZCInputField> F_LvNumInputField{this, "F_LvNumInputField"};
    Control<ZCInputField> F_MoneyNumInputField{this, "F_MoneyNumInputField"};
    Control<ZCInputField> F_BeikeInputField{this, "F_BeikeInputField"};
    Control<ZCommonBt> F_AddItemButton{this, "F_AddItemButton", &GMEditorPanel::AskToChange};

    Control<ZCInputField> F_AddTimeItemIdInputField{this, "F_AddTimeItemIdInputField"}; // how many cards, or which suit
    Control<ZCommonBt> F_EquipButton1{this, "F_EquipButton1", &GMEditorPanel::GrantSuit};
    Control<ZCommonBt> F_NoAdButton{this, "F_NoAdButton", &GMEditorPanel::GrantNoAdverts};
    Control<ZCommonBt> F_MonthButton{this, "F_MonthButton", &GMEditorPanel::GrantMonth};
    Control<ZCommonBt> F_MonAvaButton{this, "F_MonAvaButton", &GMEditorPanel::GrantLuxury};
    Control<ZCommonBt> F_MaxLvButton{this, "F_MaxLvButton", &GMEditorPanel::GrantLevel};
    Control<ZCommonBt> F_TableItemButton{this, "F_TableItemButton", &GMEditorPanel::ResetTables};

    PageOf<RechargeTool> F_Recharge{this, "F_Recharge"};
    PageOf<OnlineTool> F_Online{this, "F_Online"};
    PageOf<OperatorMail> F_Mail{this, "F_Mail"};
    PageOf<NoticeTool> F_Notice{this, "F_Notice"};
    PageOf<StatisticsTool> F_Statistics{this, "F_Statistics"};
    PageOf<CodeTool> F_Codes{this, "F_Codes"};
    PageOf<BanTool> F_Bans{this, "F_Bans"};

    bool AddResEvent() override
    {
        // The requests behind these three replies are sent without a handler, so the replies are
        // taken here by their type. ShowOnLine answers the request that AddAction sends; the other
        // two answer requests from the pages.
        On(&GMEditorPanel::ShowStatistics);
        On(&GMEditorPanel::ShowCode);
        On(&GMEditorPanel::ShowOnLine);
        return true;
    }
    bool AddAction() override
    {
        ZCommonFunction::Send(C2G_GetPlayerOnLineNumble{});
        // RechargeTool::Recharge dereferences this pointer, so it has to be set before the page's
        // button can be used. It points at a member of this panel and is good only as long as the
        // panel is.
        F_Recharge->player = &F_UserIdInputField;
        return true;
    }

    void ShowStatistics(const F2C_GMAdCountUser& reply) { F_Statistics->LoadAdCount(reply); }
    void ShowCode(const M2C_ActivationCode& reply) { F_Codes->Receive(reply.key); }
    void ShowOnLine(const G2C_GetPlayerOnLineNumble& reply)
    {
        const int32_t count = reply.count;
        F_OnLineText->SetText(Words::Say("当前玩家在线数为：{0}", {count}));
    }

    // ---- The player's record

    void LookUp()
    {
        // TypedPlayer gives the tip for a bad id itself, so there is no else branch.
        if (const auto uid = Console::TypedPlayer(F_UserIdInputField))
            ZCommonFunction::Send(C2F_MGPlayerInfo{.uid = *uid}, this, &GMEditorPanel::SetRoleInfo);
    }
    void SetRoleInfo(const F2C_MGPlayerInfo& info)
    {
        F_Name->SetText(Words::Say("名字:") + ChatLinks::WithoutTags(info.pName));
        F_Pay->SetText(Words::Say("累计充值:") + std::to_string(info.pay));
        F_Inge->SetText(Words::Say("点券:") + std::to_string(info.inge));
        // From here on the editable fields take the present values. What the operator leaves alone
        // then goes back unchanged when Change sends all six.
        F_ItemIdInputField->SetText(std::to_string(info.crystal));
        F_ItemNumInputField->SetText(std::to_string(info.gold));
        F_AvaNumInputField->SetText(std::to_string(info.inge));
        F_LvNumInputField->SetText(std::to_string(info.lv));
        F_MoneyNumInputField->SetText(std::to_string(info.money));
        F_BeikeInputField->SetText(std::to_string(info.beiKe));
    }
    void AskToChange()
    {
        HintData::Ask(this, {.hint = Words::Say("1224"),
                             .describe = Words::Say("你确定要更改玩家数据吗"),
                             .mConfirm = [this] { Change(); }});
    }
    void Change()
    {
        // Stops without a tip when the id, the crystal or the gold is empty. The other four fields
        // may be empty.
        for (const auto* field : {&F_UserIdInputField, &F_ItemIdInputField, &F_ItemNumInputField})
            if ((*field)->Text().empty()) return;
        // A field that gives no number counts as 0, and the 0 is sent like any other value.
        const auto number = [](const auto& field) { return Console::Typed(field).value_or(0); };
        ZCommonFunction::Send(C2F_GMChangeUserData{.uid = Console::Typed<int64_t>(F_UserIdInputField).value_or(0),
                                                   .criy = number(F_ItemIdInputField),
                                                   .gold = number(F_ItemNumInputField),
                                                   .ava = number(F_AvaNumInputField),
                                                   .lv = number(F_LvNumInputField),
                                                   .money = number(F_MoneyNumInputField),
                                                   .beike = number(F_BeikeInputField)});
    }

    // ---- Privileges

    int32_t Count() const { return Console::Typed(F_AddTimeItemIdInputField).value_or(0); }

    // The common path of the grants: ask, then on confirmation read the id and count, send, and
    // give the tip once the reply is good. A caller may pass a request with some fields already
    // set, as GrantSuit does with state; uid is always written here.
    template <class Request>
    void Grant(std::string question, const char* log, Request request = {})
    {
        // True for requests that have a count member. The test depends on the template's type, so
        // for the others it yields false instead of failing to compile.
        static constexpr bool isCounted = requires { request.count; };
        const auto granted = [this](const auto&)
        {
            // After a counted grant the field goes back to 1, so the next grant doesn't repeat a
            // larger number by accident.
            if (isCounted) F_AddTimeItemIdInputField->SetText("1");
            DialogManager::ShowTips("成功");
        };
        AskWhether(this, std::move(question),
                   [=, this]() mutable
                   {
                       // Read on confirmation, not when the question is put, so the id that counts
                       // is the one in the field at that moment. The lambda is mutable because it
                       // writes into its own copy of the request.
                       const auto uid = Console::TypedPlayer(F_UserIdInputField);
                       if (!uid) return;
                       request.uid = *uid;
                       // This must stay if constexpr: a plain if would still compile the
                       // assignment for requests that have no count.
                       if constexpr (isCounted) request.count = Count();
                       Console::Ask(request, this, log, granted);
                   });
    }
    void GrantNoAdverts() { Grant<C2F_NoAdMonthCard>(Words::Say("免广告确定吗"), "免广告"); }
    void GrantMonth() { Grant<C2F_MGMonthCard>(Words::Say("月卡 确定吗"), "月卡"); }
    void GrantLuxury() { Grant<C2F_MGMonthHaoHuaCard>(Words::Say("满月豪华月卡 确定吗"), "领取豪华月卡"); }
    void GrantLevel() { Grant<C2F_MGMaxLvCard>(Words::Say("直升45级确定吗"), "直升45级"); }
    void GrantSuit()
    {
        // Checked before the question, so a bad id is reported at once. Grant reads the id again
        // later.
        if (!Console::TypedPlayer(F_UserIdInputField)) return;
        // The card count field is read here as the id of a suit. Below 1 nothing is looked up and
        // the tip is proid=0; an id without a row gets the other tip. The suit is fixed before the
        // question, which names it, so later typing changes the player but not the suit.
        if (const auto* suit = Count() < 1 ? nullptr : deitysuitdataAsset::Instance().Find(Count()))
            Grant(Words::Say("购买神装 {0} 确定吗", {Words::Say(suit->name)}), "购买神装",
                  C2F_MGShengJiEquip{.state = Count()});
        else
            DialogManager::ShowTips(Count() < 1 ? "proid=0" : "proid找不到");
    }
    void ResetTables()
    {
        AskWhether(this, Words::Say("确定吗"), [] { ZCommonFunction::Send(C2G_ResetCsvDataManager{}); });
    }
};
PANEL(GMEditorPanel)

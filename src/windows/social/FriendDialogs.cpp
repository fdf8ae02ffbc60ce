/*
 * Three small windows that send something to one player: a request for friendship, a gift or a few
 * words. Each takes its target from the arguments, checks on the spot what is to be sent and gives
 * a tip if it won't do. The request and the words leave closing to CloseOnceAgreed, while the
 * gift's window closes in OnGiven, when the reply has come.
 */
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/feedback/EffectManager.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/Words.h"

/// Asks somebody for his friendship. Takes his id, and may take a name with 1 to look for that instead.
class AddFriendCallPanel final : public HotfixComponent
{
    Control<ZCInputField> F_HintInputField{this, "F_HintInputField"};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &AddFriendCallPanel::Apply};

    bool OnInit(const Args& args) override
    {
        request = {
            .uid = args.Get<int64_t>(0, 0), .strName = args.Get<std::string>(1, {}), .type = args.Get<int32_t>(2, 0)};
        return true;
    }

    void Apply()
    {
        request.str = F_HintInputField->Text();
        // A count of 80 is still accepted, 81 is not; an empty text may go.
        if (ZCommonFunction::GetTxtCount(request.str) > 80) return Offers::Tip("1764");
        CloseOnceAgreed(ZCommonFunction::Send(request));
    }

    C2F_ApplyFriend request;
};
PANEL(AddFriendCallPanel)

/// Goods or gold for a friend, whose id it takes.
class GiveFriendGiftPanel final : public HotfixComponent
{
    struct Gift final : Row
    {
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCText> S_Text{this, "S_Text"};
        Control<ZCommonBt> S_GoodsBtn{this, "S_GoodsBtn", &GiveFriendGiftPanel::Give};
    };
    List<Gift> mHaveGroups{this, "F_item", &GiveFriendGiftPanel::ShowGift};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ZCText> F_TitleText{this, "F_TitleText"};

    bool OnInit(const Args& args) override
    {
        uid = args.Get<int64_t>(0);
        return true;
    }
    bool AddAction() override
    {
        // Another one may have taken his place in the list of friends as the player pressed.
        const auto to = CityManage::Instance().FriendDataList.Find(uid);
        // A friend who is no longer in the list gives an empty name instead of a null access.
        F_TitleText->SetText(Words::Labelled("1369", to ? to->name : ""));
        // Gold is judged by the lord's own amount, goods by HasEnough. The rows must keep this
        // order, as ShowGift and Give find them by index, and the list isn't rebuilt while the
        // window is open.
        for (const itemProperty* row : itemAsset::Instance().GetGiveItemList())
            if (row->ID32() == GoldItem ? Hud::Lord().gold >= 1000 : HasEnough(row->ID32())) offered.push_back(row);
        F_NoText.SetActive(offered.empty());
        mHaveGroups->Refurbish(static_cast<int32_t>(offered.size()));
        return true;
    }

    // The exact amount will do: for a gift of 10, 10 free ones are enough and 9 are not.
    static bool HasEnough(int32_t itemId) { return Holdings::Free(itemId) >= Gifts::AmountOf(itemId); }

    void ShowGift(int32_t index, Gift& cell)
    {
        const itemProperty& row = *offered[static_cast<size_t>(index)];
        ZCommonFunction::SwitchSprite(*cell.S_Icon, Offers::PictureOfGoods(row.ID32()));
        cell.S_GoodsBtn->setName(Offers::Say(row.name));
        // The amount is fixed for each item, so the request carries none.
        cell.S_Text->SetText(std::to_string(Gifts::AmountOf(row.ID32())));
    }

    void Give(int32_t index)
    {
        // Checked again at the press, since the goods may have been spent after the list was made.
        const itemProperty& row = *offered.at(static_cast<size_t>(index));
        const bool isGold = row.ID32() == GoldItem;
        const int64_t gold = HotManage::Instance().GoldLeft(0);
        // Gold is limited here only if use_gold has row 10010. Then a gift of 500 with 300 left
        // gives tip 142; with 500 left the request goes out.
        if (isGold && use_goldAsset::Instance().Find(10010) && gold < Gifts::AmountOf(GoldItem))
            Offers::Tip("142");
        else if (!isGold && !HasEnough(row.ID32()))
            DialogManager::ShowTips("276", {Offers::Say(row.name)});
        else
            ZCommonFunction::Ask(C2F_SendFriendsResources{.uid = uid, .itemid = row.ID32()}, this,
                                 &GiveFriendGiftPanel::OnGiven);
    }

    void OnGiven(const F2C_SendFriendsResources& reply)
    {
        // The item comes from the reply, not from the button pressed, and its amount from Gifts,
        // as on the row.
        const int32_t itemId = reply.itemid;
        EffectManager::Instance().AddUIFlyQueue(itemId, Gifts::AmountOf(itemId), true);
        Offers::Tip(itemId == GoldItem ? "礼已送到。" : "1368");
        CloseMySelf();
    }

    int64_t uid = 0;
    std::vector<const itemProperty*> offered;
};
PANEL(GiveFriendGiftPanel)

/// A few words for a player, whose id and name it takes. They reach him as a private line of the chat.
class SendMessagePanel final : public HotfixComponent
{
    Control<ZCText> F_BenameText{this, "F_BenameText"};
    Control<ZCInputField> F_BenameInputField{this, "F_BenameInputField"};
    Control<ZCommonBt> F_BenameYesButton{this, "F_BenameYesButton", &SendMessagePanel::Confirm};

    bool OnInit(const Args& args) override
    {
        userId = args.Get<int32_t>(0, 0);
        userName = args.Get<std::string>(1, {});
        return true;
    }
    bool AddAction() override
    {
        F_BenameText->SetText(Offers::Say("1334", {userName}));
        return true;
    }

    void Confirm()
    {
        const std::string& text = F_BenameInputField->Text();
        // 50 is the limit itself and passes, 51 doesn't.
        if (ZCommonFunction::GetTxtCount(text) > 50) return Offers::Tip("1340");
        if (text.empty()) return Offers::Tip("1793");
        // type 1 is ChatView::Private, so the text counts as a line of a private talk. The window
        // closes only once the request is agreed to, so the words stay for another try if it
        // isn't.
        CloseOnceAgreed(ZCommonFunction::Send(C2F_SendChatMessage{.targetUid = userId, .type = 1, .msg = text}, {},
                                              Words::TipOnceAgreed("已发送。回信在聊天里。")));
    }

    int32_t userId = 0;
    std::string userName;
};
PANEL(SendMessagePanel)

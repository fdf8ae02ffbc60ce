/*
 * Shows a merchant's record, either another player's with his gifts masked, or the player's own
 * with the means to train, rename, recall and dismiss him. MerchantCard draws what both have in
 * common and listens for the server's replies, on which it calls the LoadData of the panel at
 * hand. In the player's own panel, points are first shared out locally in `pending` and sent
 * together; a reload discards what was not sent.
 */
#include "config/tables/UnionTables.h"
#include "config/tables/WorldTables.h"
#include "engine/controls/ZCInputField.h"
#include "protocol/C2F_DismissalMerchant.h"
#include "protocol/C2F_MerchantAddAttPoint.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantWashAttPoint.h"
#include "protocol/F2C_OtherMerchantInfo.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/NumberIn.h"
#include "windows/trade/MerchantDesk.h"

using namespace MapWindows;

namespace
{
/// What is shown of any merchant. Its layout is a `:UIPanel/Trade/Merchant`.
class MerchantCard : public HotfixComponent
{
protected:
    /// Load, speed, eloquence and charm.
    static constexpr int32_t giftCount = 4;

    // Fills the whole panel from its record. It runs on opening and again after each event below,
    // so it must be fit to be repeated.
    virtual void LoadData() = 0;

    bool AddResEvent() override
    {
        On("F2C_BRoleAddExpball", &MerchantCard::HasLearned);
        for (const char* event : {"F2C_MerchantWashAttPoint", "F2C_RenameName", "F2C_MerchantAddAttPoint",
                                  "F2C_MerchantDepart", "W2C_InformMerchantData"})
            On(event, &MerchantCard::LoadData);
        return true;
    }

    // A template because the two panels hold different record types with the same field names. The
    // sum of the gifts is passed in, as each panel gets it in its own way.
    void ShowMerchant(const auto& merchant, int32_t allGifts)
    {
        const auto& level = MerchantLvDataAsset::Instance().GetProperty(merchant.lv);
        ShowPortrait(*F_Icon, merchant.proId);
        F_LvText->SetText(Number(merchant.lv));
        F_NameText->SetText(ZCommonFunction::HeroQualityColor(merchant.name, merchant.quality));
        // Experience gained against what the table gives for his level, such as "120/500".
        F_ExpText->SetText(Number(merchant.exp) + "/" + Number(level.exp));
        F_HuangJingText->SetText(ZCommonFunction::ToCommaNumber(merchant.gold));
        F_AttText5->SetText(Number(allGifts));
        ShowTradeGoods(*F_ItemObj, merchant.itemList);
    }

    Control<ZCText> F_AttText[giftCount] = {
        {this, "F_AttText1"}, {this, "F_AttText2"}, {this, "F_AttText3"}, {this, "F_AttText4"}};

private:
    void HasLearned()
    {
        Tip("加经验成功");
        LoadData();
    }

    Control<ZCImage> F_Icon{this, "F_Icon"};
    Control<ZCText> F_LvText{this, "F_LvText"}, F_NameText{this, "F_NameText"}, F_ExpText{this, "F_ExpText"};
    Control<ZCText> F_HuangJingText{this, "F_HuangJingText"}, F_AttText5{this, "F_AttText5"};
    Control<ItemGrid> F_ItemObj{this, "F_ItemObj"};
};
} // namespace

/// Another player's merchant. Takes the server's reply.
class OtherMerchantInfoPanel final : public MerchantCard
{
    Control<ZCText> F_RoleText{this, "F_RoleText"};

    bool OnInit(const Args& args) override
    {
        // The reply is shared, so it stays alive as long as the panel. LoadData dereferences it,
        // so it must not be null.
        mMerchantInfo = args.Get<std::shared_ptr<F2C_OtherMerchantInfo>>(0);
        return true;
    }
    bool AddAction() override
    {
        LoadData();
        return true;
    }
    void LoadData() override
    {
        ShowMerchant(*mMerchantInfo, mMerchantInfo->pingfengcount);
        // The gifts of another player's merchant are masked, while their sum is still shown.
        for (const auto& gift : F_AttText) gift->SetText("?????");
        F_RoleText->SetText(mMerchantInfo->userName);
    }

    std::shared_ptr<F2C_OtherMerchantInfo> mMerchantInfo;
};
PANEL(OtherMerchantInfoPanel)

/// One of the player's merchants, who is trained, renamed, recalled or dismissed here. Takes his record.
class MerchantInfoPanel final : public MerchantCard
{
    struct Points final : Row
    {
        Control<ZCInputField> S_InputField{this, "S_InputField", &MerchantInfoPanel::Typed};
        Control<ZCommonBt> S_Button{this, "S_Button", &MerchantInfoPanel::AddOne};
    };
    Control<ZCText> F_FuZengText{this, "F_FuZengText"}, F_TargetNameText{this, "F_TargetNameText"};
    Control<ZCText> F_AttText6{this, "F_AttText6"};
    Control<ZCommonBt> F_AttButton[giftCount] = {
        {this, "F_AttButton1"}, {this, "F_AttButton2"}, {this, "F_AttButton3"}, {this, "F_AttButton4"}};
    List<Points> F_AddPointNumber{this, "F_AddPointNumber", &MerchantInfoPanel::ShowPoints};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &MerchantInfoPanel::SendPoints};
    Control<ZCommonBt> F_XiDianButton{this, "F_XiDianButton", &MerchantInfoPanel::ResetPoints};
    Control<ZCommonBt> F_GaiMingButton{this, "F_GaiMingButton", &MerchantInfoPanel::Rename};
    Control<ZCommonBt> F_JeiGuButton{this, "F_JeiGuButton", &MerchantInfoPanel::Dismiss};
    ActionList F_MainTypeBtn{this, "F_MainTypeBtn"};

    bool OnInit(const Args& args) override
    {
        mMerchantInfo = args.Get<MerchantPtr>(0);
        return true;
    }
    bool AddAction() override
    {
        // In the order of the gifts. The same index also serves the texts, the buttons, `pending`
        // and the list in LoadData, so a change of order must be made in all of them.
        static constexpr const char* hints[giftCount] = {
            "影响商人运载货物时的负重。载重越高，商人的负重越高,能装载的货物越多。",
            "影响商人在大地图上的移动速度。速度越高，移动所需的时间越少。",
            "影响商人在卖出商品时赚取的额外黄金。口才越高，额外赚取的黄金越多。",
            "影响商人在村庄和名城中单次可购买的货物数量，魅力越高可购买的货物越多。"};
        for (int32_t i = 0; i < giftCount; ++i) TellOnHover(*F_AttButton[i], this, hints[i]);
        LoadData();
        F_MainTypeBtn.Offer({{"召回商人", [this] { ZCommonFunction::Send(C2F_MerchantDepart{.mid = Id()}); }},
                             {"加经验", [this] { Teach(); }},
                             {"关闭", [this] { CloseMySelf(); }}});
        return true;
    }

    int64_t Id() const { return mMerchantInfo->id; }

    void LoadData() override
    {
        const ZModel::MerchantData& merchant = *mMerchantInfo;
        // Load, speed, eloquence and charm are kept in these four attributes, and SendPoints names
        // them in the same order.
        constexpr int32_t gifts[giftCount] = {Strength, Command, Corporeity, Intelligence};
        int32_t allGifts = 0;
        for (int32_t i = 0; i < giftCount; ++i)
        {
            F_AttText[i]->SetText(Number(GetNeedAtt(merchant, gifts[i])));
            allGifts += GetNeedAtt(merchant, gifts[i]);
        }
        ShowMerchant(merchant, allGifts);
        F_FuZengText->SetText(Number(ItemRules::GetItemsWeight(merchant)) + "/" + Number(merchant.bearLoad));
        // Without a target he is taken to be at home, and the player's own city is named.
        F_TargetNameText->SetText(merchant.targetProId < 1
                                      ? Me().cityName
                                      : Say(City_TradeAsset::Instance().GetProperty(merchant.targetProId).name));
        F_AddButton.SetActive(Unspent() > 0);
        // Points shared out but not sent are dropped, since the record may now have fewer to give.
        // The empty Allot then changes nothing and just redraws the remainder and the rows.
        pending = {};
        Allot(0, 0);
    }

    // ---- His points

    int32_t Unspent() const { return std::max(0, GetNoUseAttCount(*mMerchantInfo)); }
    // What is still free after the points shared out so far.
    int32_t Left() const { return Unspent() - pending[0] - pending[1] - pending[2] - pending[3]; }
    void Allot(int32_t gift, int32_t points)
    {
        // A gift may take the free points and those it already has. With 10 unspent and 3 and 2
        // given, 5 are free; typing 9 for the first gives min(9, 5 + 3) = 8 and leaves 0. Negative
        // input becomes 0.
        pending[gift] = std::max(0, std::min(points, Left() + pending[gift]));
        F_AttText6->SetText(Number(Left()));
        // The rows vanish when there is nothing to share out; otherwise they are redrawn to show
        // the number after it was limited.
        F_AddPointNumber->Refurbish(Unspent() > 0 ? giftCount : 0);
    }
    void ShowPoints(int32_t gift, Points& row) { row.S_InputField->SetText(Number(pending[gift])); }
    void AddOne(int32_t gift) { Allot(gift, pending[gift] + 1); }
    void Typed(int32_t gift, std::string text)
    {
        // ShowPoints writes this same number into the field, so equal text is ignored and the
        // redrawing can't start another round. Text that is no number counts as 0.
        if (text != Number(pending[gift])) Allot(gift, NumberIn(text).value_or(0));
    }
    void SendPoints()
    {
        // Equal means that no point has been given to a gift. After sending, `pending` stays as it
        // is until the reply makes LoadData clear it.
        if (Left() == Unspent()) return Tip("请先分配属性点。");
        ZCommonFunction::Send(C2F_MerchantAddAttPoint{.mId = Id(),
                                                      .addStrength = pending[0],
                                                      .addCommand = pending[1],
                                                      .addCorporeity = pending[2],
                                                      .addIntelligence = pending[3]});
    }
    void ResetPoints() { AskForItem(this, ItemKind::PointWash, C2F_MerchantWashAttPoint{.mId = Id()}); }

    void Teach() { AskForExperience(this, Taught::Merchant, Id()); }
    void Rename() { AskForName(this, ItemKind::HeroName, Renamed::Merchant, Id()); }
    void Dismiss()
    {
        // Quality 3 can still be dismissed, 4 and above can't.
        if (mMerchantInfo->quality > 3) return Tip("紫色商人不可解雇");
        // Runs on confirmation, and the panel closes through CloseOnceAgreed because its merchant
        // would be gone.
        const auto dismiss = [this] { CloseOnceAgreed(ZCommonFunction::Send(C2F_DismissalMerchant{.mid = Id()})); };
        HintData::Ask(
            this, {.describe = Say("解雇商人的同时会失去携带的货物，您确定要解雇商人“{0}”吗？", {mMerchantInfo->name}),
                   .mConfirm = dismiss});
    }

    MerchantPtr mMerchantInfo;
    // Points given to each gift here but not yet sent; Allot keeps their sum within Unspent.
    std::array<int32_t, giftCount> pending{};
};
PANEL(MerchantInfoPanel)

/*
 * Four dialogs about heroes and the tavern, independent of each other. Three gather a choice,
 * check it on the client and send a request: a new name, a number of recruitment orders, a look to
 * use or buy. The fourth sends nothing and draws another player's hero from the message in its
 * arguments. Their shared pattern is that OnInit reads the arguments into fields and AddAction,
 * which relies on them, registers handlers and draws.
 */
#include "common/Colours.h"
#include "common/DialogManager.h"
#include "common/FilterWord.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/HeroTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_BuyHeroChangeAppearance.h"
#include "protocol/C2F_HeroChangeAppearance.h"
#include "protocol/C2F_RefreshTavern.h"
#include "protocol/C2F_RenameName.h"
#include "protocol/F2C_HeroChangeAppearance.h"
#include "protocol/F2C_RecruitPlayerHero.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/heroes/Asking.h"
#include "windows/heroes/FactList.h"
#include "windows/heroes/HeroFigure.h"
#include "windows/heroes/HeroKit.h"
#include "windows/heroes/Outfitting.h"
#include <fmt/format.h>

/// Asks for a new name. Arguments: 1 a hero, 2 a bishop, 3 a merchant, 4 the player, 5 a city, 6 a beast; and its id.
class HeroRenamePanel final : public HotfixComponent
{
    Control<ZCInputField> F_BenameInputField{this, "F_BenameInputField"};
    Control<ZCommonBt> F_BenameYesButton{this, "F_BenameYesButton", &HeroRenamePanel::Rename};

    bool OnInit(const Args& args) override
    {
        // The comma expression stores both arguments and yields true. A missing id becomes 0,
        // while the kind has no default.
        return state = args.Get<int32_t>(0), heroId = args.Get<int64_t>(1, 0), true;
    }
    void Rename()
    {
        std::string name = F_BenameInputField->Text();
        // Drops spaces and control characters anywhere in the name, so "A b" becomes "Ab". The
        // parameter has to be unsigned: where char is signed, the bytes of Chinese letters in
        // UTF-8 are negative and would be erased as well.
        std::erase_if(name, [](unsigned char letter) { return letter <= ' '; });
        // The tests run in order and the first that fails gives the tip. The emptiness test
        // follows the erasing, so a name of nothing but spaces is refused as empty. A refusal
        // leaves the window open with the text still in the field.
        if (const char* refusal = name.empty()                  ? "1293"
                                  : name.size() > 22            ? "名字长度不能大于6个汉字"
                                  : SystemUtil::IsInvaild(name) ? "有非法字符"
                                                                : nullptr)
            return void(DialogManager::ShowTips(refusal));
        ZCommonFunction::Send(C2F_RenameName{.mid = heroId, .state = state, .name = name});
        CloseMySelf();
    }

    int32_t state = 0;
    int64_t heroId = 0;
};
PANEL(HeroRenamePanel)

/// How many recruitment orders to spend on new guests in the tavern.
class TavernRefreshPanel final : public HotfixComponent
{
    static constexpr int32_t order = 16055;

    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCText> F_NumText{this, "F_NumText"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &TavernRefreshPanel::Invite};
    Control<ZCommonBt> F_ShopBtn{this, "F_ShopBtn", &TavernRefreshPanel::Shop};

    bool AddAction() override
    {
        // Using an item may change how many orders are left, so the range is set anew.
        On("S2C_SLGUseBagItem", &TavernRefreshPanel::SetRange);
        // The text is refreshed every frame and so follows the switch without a handler for its
        // changes.
        EachFrame(&TavernRefreshPanel::ShowCount);
        return SetRange(), true;
    }
    // The upper end is what the bag holds now; with 3 orders the player can choose from 0 to 3.
    void SetRange() { F_SwitchPage->SetInfo(0, Holdings::InBag(order), -1); }
    void ShowCount() { F_NumText->SetText(fmt::format("{}/{}", F_SwitchPage->GetValue(), Holdings::InBag(order))); }
    void Shop() { OpenOver("UIPanel/QPH/RechargeShopPanel", {4}); }
    void Invite()
    {
        // Zero is within the range, so it is caught here. The window then stays open for another
        // choice.
        if (F_SwitchPage->GetValue() < 1) return void(DialogManager::ShowTips("设置招贤令数量不足"));
        ZCommonFunction::Send(C2F_RefreshTavern{.num = F_SwitchPage->GetValue()});
        CloseMySelf();
    }
};
PANEL(TavernRefreshPanel)

/// The looks that a hero can be given. Arguments: his id and his sex.
class HeroChangeAppearancePanel final : public HotfixComponent
{
    struct Look final : Row
    {
        Control<FrameAnimatorModes> S_HeroImagej{this, "S_HeroImagej"};
        Control<ZCText> S_SText{this, "S_SText"};
        Control<ZCommonBt> S_AdsButton{this, "S_AdsButton", &HeroChangeAppearancePanel::Buy};
        Control<ZCommonBt> S_UseButton{this, "S_UseButton", &HeroChangeAppearancePanel::Use};
    };
    List<Look> F_Item{this, "F_Item", &HeroChangeAppearancePanel::ShowLook};

    bool OnInit(const Args& args) override
    {
        return heroid = args.Get<int64_t>(0), looks = HeroRules::Looks(args.Get<int32_t>(1)), true;
    }
    bool AddAction() override
    {
        // Registered before the request below is sent, so that its reply is heard.
        On("F2C_HeroChangeAppearance", &HeroChangeAppearancePanel::TakeOwned);
        On("C2F_BuyHeroChangeAppearance", &HeroChangeAppearancePanel::TellChanged);
        return ZCommonFunction::Send(C2F_HeroChangeAppearance{}), true;
    }
    void TakeOwned(const Args& args)
    {
        // Unwraps the message as the type that the event in AddAction is named after; the two have
        // to be changed together. The ids are copied, so the rows don't depend on the message
        // afterwards.
        haveeffects = args.Get<SharedMessage>(0).Get<F2C_HeroChangeAppearance>()->effects;
        F_Item->Refurbish(static_cast<int32_t>(looks.size()));
    }
    // Fetches the owned looks anew, and the reply redraws the rows through TakeOwned.
    void TellChanged() { ZCommonFunction::Send(C2F_HeroChangeAppearance{}), DialogManager::ShowTips("购买或使用成功"); }
    void ShowLook(int32_t index, Look& row)
    {
        const auto [id, ava] = looks[static_cast<size_t>(index)];
        // The count converts to true for one match or more, so a repeated id does no harm. Exactly
        // one of the two buttons is active in each row.
        const bool isOwned = std::ranges::count(haveeffects, id);
        ShowFigure(*row.S_HeroImagej, id);
        row.S_SText->SetText(ZCommonFunction::TranslationString("{0}点券", {ava}));
        row.S_UseButton.SetActive(isOwned);
        row.S_AdsButton.SetActive(!isOwned);
    }
    C2F_BuyHeroChangeAppearance Request(int32_t index) const
    {
        return {.effectId = looks[static_cast<size_t>(index)].effectid, .heroId = heroid};
    }
    // The request is built now and copied into the question, so agreeing sends the look that was
    // pressed.
    void Use(int32_t index) { Confirm(this, "确定要为选中英雄使用此模型吗？", Request(index)); }
    void Buy(int32_t index)
    {
        const int32_t ava = looks[static_cast<size_t>(index)].ava;
        HintData::Ask(
            this,
            {.describe = ZCommonFunction::TranslationString(
                 "确定要花费{0}点券购买并为选中英雄使用此模型吗？购买成功后永久拥有此模型,所有同性英雄可用。", {ava}),
             .mConfirm = [=, this]
             {
                 // The price was copied when the question was asked, but the balance is read on
                 // agreement. Equal amounts are enough: 300 against a price of 300 sends the
                 // request. The casts give both branches the same type.
                 CityManage::Instance().mUserData.ava < ava ? void(DialogManager::ShowTips("1295"))
                                                            : void(ZCommonFunction::Send(Request(index)));
             }});
    }

    int64_t heroid = 0;
    std::vector<HeroRules::EffectIdData> looks;
    std::vector<int32_t> haveeffects;
};
PANEL(HeroChangeAppearancePanel)

/// Another player's hero, to look at. Argument: the F2C_RecruitPlayerHero.
class HeroInfoPanel final : public HotfixComponent
{
    PageOf<HeroKit> F_Kit{this, "F_Kit"};
    PageOf<FactList> F_TypeAtt{this, "F_TypeAtt"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<ItemGrid> F_EquipContent{this, "F_EquipContent"};

    bool OnInit(const Args& args) override { return told = args.Get<F2C_RecruitPlayerHero>(0), true; }
    bool AddAction() override
    {
        // A new record for each opening, shared with CityManage, so the local pointer and
        // OtherHeroInfo name the same hero.
        const auto hero = CityManage::Instance().OtherHeroInfo = std::make_shared<HeroInfo>();
        hero->Take({.id = told.heroId,
                    .proId = told.proId,
                    .name = told.name,
                    .totalHp = told.totalHp,
                    .totalMp = told.totalMp,
                    .quality = told.quality,
                    .curHp = told.currHp,
                    .curMp = told.currMp,
                    .lv = told.lv,
                    .soldierList = told.soldierList,
                    .inEffect = told.inEffect,
                    .equipItemList = told.equipItemList,
                    .consItemList = told.consItemList,
                    .skillIds = told.skillIds,
                    .score = told.score,
                    .cardList = told.cardList});
        // Null both when the hero has no soul and when the table has no row for its nation, arms
        // and level, so each use below tests it.
        const adamwarProperty* soul =
            told.warData ? adamwarAsset::Instance().GetItem(told.warData->nation, told.warData->arms, told.warData->lv)
                         : nullptr;
        // The soul's line stays even without a soul: its value is then empty, and its empty hint
        // gives no tooltip. A nameless owner appears by his number, so uid 42 reads "ID:42".
        F_TypeAtt->Show(
            {{"名字", ZCommonFunction::HeroQualityColor(told.name, told.quality)},
             {"城主", told.userName.empty() ? fmt::format("ID:{}", told.uid) : told.userName},
             {"83", std::to_string(told.lv)},
             {"生命", fmt::format("{}/{}", told.currHp, told.totalHp)},
             {"精力", fmt::format("{}/{}", told.currMp, told.totalMp)},
             {"评分", std::to_string(told.score)},
             {.name = "2046",
              .value = soul ? fmt::format("{}Lv.{}", ZCommonFunction::TranslationString(soul->name), soul->lv) : "",
              .hint = soul ? soul->describe : ""}});
        F_Kit->Show(hero, false);
        F_TroopsContent->Show(*hero, true);
        // The kit above leaves out the troop places, so they get a grid of their own here.
        Outfitting::ShowWorn(*F_EquipContent, *hero, HeroKit::troopPlaces);
        return true;
    }

    F2C_RecruitPlayerHero told;
};
PANEL(HeroInfoPanel)

// The pages that both welfare windows have.

#pragma once

#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "engine/controls/ZCToggle.h"
#include "framework/events/MsgMesh.h"
#include "records/Amounts.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"

/// What the reply to a claim says that the card has brought.
Amounts GainOfMonthCard(const Args& reply);
Amounts GainOfSeasonCard(const Args& reply);

/// Redeems a gift code, and binds the account to the device. `:UIPanel/Welfare/GiftCode`
class GiftCodePage final : public PanelPage
{
public:
    void SetUp(bool trims, MsgMesh& events);

private:
    void Paste();
    void Redeem();
    void Bind();
    void Restore();

    Control<ZCInputField> F_BenameInputField{this, "F_BenameInputField"};
    Control<ZCommonBt> F_ZangTieButton{this, "F_ZangTieButton", &GiftCodePage::Paste};
    Control<ZCommonBt> F_DeiHangButton{this, "F_DeiHangButton", &GiftCodePage::Redeem};
    Control<ZCommonBt> F_BDButton{this, "F_BDButton", &GiftCodePage::Bind};
    Control<ZCommonBt> F_JBButton{this, "F_JBButton", &GiftCodePage::Restore};
    bool trimsCode = false;
};

/// Sells the direct level-up, and has the switch of the free layout that comes with it. `:UIPanel/Welfare/FullLevel`
class FullLevelPage final : public PanelPage
{
public:
    void SetUp(std::string description, std::string price, std::function<void()> buy, MsgMesh& events);
    void Show();

private:
    void Press();
    void SwitchLayout(bool isFree);

    Control<ZCText> F_FullDesText{this, "F_FullDesText"}, F_BuyFullText{this, "F_BuyFullText"};
    Control<ZCommonBt> F_BuyFullButton{this, "F_BuyFullButton", &FullLevelPage::Press};
    Control<ZCToggle> F_FullToggle{this, "F_FullToggle", &FullLevelPage::SwitchLayout};
    std::string priceText;
    std::function<void()> purchase;
};

/*
 * Turns card replies into amounts, and runs the gift code page and the level-up page for the
 * windows that hold them. Each page has to be set up by its window, which passes in the event mesh
 * and whatever differs between windows. Account changes are confirmed by a question first, while
 * the level-up page redraws itself from the player's record whenever one of its events arrives.
 */
#include "windows/welfare/SharedPages.h"

#include "activities/shops/Welfare.h"
#include "activities/tasks/Chapters.h"
#include "common/Questions.h"
#include "engine/input/Input.h"
#include "protocol/F2C_month_card_get.h"
#include "protocol/F2C_Season_card_get.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

Amounts GainOfMonthCard(const Args& reply) { return {{AvaItem, Offers::MessageIn<F2C_month_card_get>(reply).ava}}; }

Amounts GainOfSeasonCard(const Args& reply)
{
    const auto gift = Offers::MessageIn<F2C_Season_card_get>(reply);
    return {{CrystalItem, gift.crystal}, {GoldItem, gift.gold}};
}

void GiftCodePage::SetUp(bool trims, MsgMesh& events)
{
    trimsCode = trims;
    events.RegEvent("F2C_RestoreBindingAccount", [](const Args&) { Offers::Tip("还原成功,需要重新登录"); });
    events.RegEvent("F2C_BindingAccount", [](const Args&) { Offers::Tip("绑定成功"); });
}

void GiftCodePage::Paste()
{
    const std::string copied = Input::clipboard.read();
    copied.empty() ? Offers::Tip("剪贴板是空的。") : F_BenameInputField->SetText(copied);
}

void GiftCodePage::Redeem()
{
    std::string code = F_BenameInputField->Text();
    if (code.empty()) return Offers::Tip("1763");
    if (trimsCode)
    {
        constexpr const char* blanks = " \t\r\n";
        // Cuts the end first, then the start: " AB " becomes " AB" and then "AB". For blanks alone
        // the search gives npos, and npos + 1 wraps to 0, so the whole string is erased.
        code.erase(code.find_last_not_of(blanks) + 1);
        code.erase(0, code.find_first_not_of(blanks));
    }
    Welfare::RedeemGiftCode(code);
}

void GiftCodePage::Bind()
{
    // The price stands in the question and again as the number for WithWayToPay; the two must be
    // changed together.
    HintData::Ask(this, {.describe = Offers::WithWayToPay(Offers::Say("你确定要花费30点数进行绑定账号吗？"), 30),
                         .mConfirm = Welfare::BindAccount});
}

void GiftCodePage::Restore()
{
    HintData::Ask(this, {.describe = Offers::WithWayToPay(Offers::Say("你确定要花费10点数进行原来账号吗？"), 10),
                         .mConfirm = Welfare::RestoreAccount});
}

void FullLevelPage::SetUp(std::string description, std::string price, std::function<void()> buy, MsgMesh& events)
{
    // The texts and the purchase are stored before Show, which reads priceText. The handlers keep
    // a pointer to this page, so it has to live as long as they can be called.
    F_FullDesText->SetText(std::move(description));
    priceText = std::move(price);
    purchase = std::move(buy);
    for (const char* event : {"F2C_max_Level", "F2C_MaxDengJi"}) // the main screen has heard the first before
        events.RegEvent(event, [this](const Args&) { Show(); });
    Show();
}

void FullLevelPage::Show()
{
    const bool isOwned = Hud::Lord().libertybuild != 0;
    F_BuyFullText->SetText(isOwned ? Offers::Say("1951") : priceText);
    F_BuyFullButton->setName(Offers::Say(isOwned ? "1952" : "231"));
    // Stricter than isOwned: any value but 0 counts as owned, but only 1 brings up the switch.
    F_FullToggle.SetActive(Hud::Lord().libertybuild == 1);
    F_FullToggle->SetOn(Welfare::BuildsFreely());
}

void FullLevelPage::Press()
{
    // The button buys while nothing is owned, and afterwards raises the level. Above the last
    // level with tasks a press does nothing.
    if (Hud::Lord().libertybuild == 0)
        purchase();
    else if (Hud::Lord().lv <= Chapters::lastWithTasks)
        Welfare::RiseToTop();
}

void FullLevelPage::SwitchLayout(bool isFree)
{
    // Sends only a real change, so the state that Show sets on the switch causes no request if it
    // comes back here.
    if (isFree != Welfare::BuildsFreely()) Welfare::SetBuildsFreely(isFree);
}

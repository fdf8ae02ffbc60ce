/*
 * Draws three kinds of welfare page and handles their buttons. A membership page keeps the last
 * status it was given and lets it decide which buttons are there and whether a claim goes out. The
 * mall lists a table of packs against the ids already bought, and after a purchase asks the server
 * for those ids again. The suits page redraws itself from its table for the chosen tab.
 */
#include "windows/welfare/ActivityPages.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "protocol/C2F_activity_mall.h"
#include "protocol/C2F_activity_mall_status_resp.h"
#include "windows/main/Hud.h"

void MembershipPage::SetUp(std::string description, std::string price, std::function<void()> claim)
{
    S_DesText->SetText(std::move(description));
    S_BuyText->SetText(std::move(price));
    sendClaim = std::move(claim);
    // An empty status draws the card as not running until the server's answer is shown.
    Show({});
}

void MembershipPage::Show(const Status& next)
{
    status = next;
    const bool runs = status.state == 1;
    S_BuyText.SetActive(Hud::HasOffers());
    // A running card can't be bought again from here, but its claim button appears even where
    // nothing is offered for money.
    S_BuyButton.SetActive(!runs && Hud::HasOffers());
    S_GetButton.SetActive(runs);
    S_GetButton->setName(Offers::Say(status.isGet == 1 ? "1322" : "1239"));
    S_EndTimeText->SetText(runs ? Offers::Period(status.start, status.end) : "");
    S_CountText->SetText(runs ? Offers::Say("1388", {status.count}) : "");
}

void MembershipPage::Claim()
{
    // The claim button stays in place after a claim and only changes its label, so this check is
    // what stops a second request.
    if (status.state != 1 || status.isGet != 0) return Offers::Tip("1384");
    sendClaim();
}

void ResourceMallPage::SendPro() { ZCommonFunction::Send(C2F_activity_mall_status_resp{}); }

void ResourceMallPage::Show(std::vector<int32_t> bought)
{
    // ShowPack looks into mList, so the new ids are stored before the lines are redrawn.
    mList = std::move(bought);
    mTaskGroups->Refurbish(static_cast<int32_t>(activityAsset::Instance().ProList.size()));
}

void ResourceMallPage::ShowPack(int32_t index, Pack& line)
{
    const activityProperty& row = activityAsset::Instance().ProList[static_cast<size_t>(index)];
    // Bought packs are known by their row id, not by their position in the list.
    const bool isBought = std::ranges::count(mList, row.ID32()) > 0;
    line.S_Items->Show({{GoldItem, row.gold}, {CrystalItem, row.crystal}});
    line.S_Describe->SetText(Offers::Say("1233", {row.coupon, row.crystal, row.gold}));
    line.S_SText->SetText(std::to_string(row.coupon) + Offers::Say("1230"));
    line.S_Finish.SetActive(isBought);
    line.S_AdsButton.SetActive(!isBought);
}

void ResourceMallPage::Buy(int32_t index)
{
    const activityProperty& row = activityAsset::Instance().ProList.at(static_cast<size_t>(index));
    // A balance equal to the price is enough: 60 coupons buy a pack for 60.
    if (Hud::Lord().ava < row.coupon) return Offers::Tip("1295");
    // Captures nothing of the page, so the reply can still be handled after the page has gone. It
    // doesn't mark the pack itself: SendPro fetches the list that does.
    const auto onReply = [](const F2C_activity_mall& reply)
    {
        PlayerManager::Log("购买活动资源", reply.Type.opcode);
        if (reply.error != 0) return;
        Hud::PlayEffect("4/itemupgrade");
        Offers::Tip("1296");
        SendPro();
    };
    // Copies the id, so the request doesn't depend on the row when the player confirms later.
    const auto send = [onReply, id = row.ID32()]
    { ZCommonFunction::Send(C2F_activity_mall{.itemid = id}, {}, onReply); };
    HintData::Ask(this, {.hint = Offers::Say("1224"), .describe = Offers::Say("1298", {row.coupon}), .mConfirm = send});
}

void SuitsPage::SetUp()
{
    std::vector<std::string> names;
    for (const deitysuitdataProperty& suit : deitysuitdataAsset::Instance().ProList) names.push_back(suit.name);
    F_EquipBtnType->SetNames(std::move(names));
    LoadEquipItem();
}

void SuitsPage::LoadEquipItem()
{
    // Tabs count from 0 and row ids from 1, so the first tab shows row 1. The names were added in
    // list order, so the ids must follow that order without gaps.
    const deitysuitdataProperty& suit = deitysuitdataAsset::Instance().GetProperty(F_EquipBtnType->Index() + 1);
    F_EqScrollView.SetActive(!suit.heroequips.empty());
    F_ItemScrollView.SetActive(!suit.soldierequips.empty());
    F_EquipItem->Show(suit.heroequips);
    F_SEquipItem->Show(suit.soldierequips);
    F_GetsseButton->setSpriteName("UI2/Com/" + suit.btnname);
    F_EquipSuitName->SetKey(suit.namestr);
    F_EqiptPrieText->SetText(Offers::Say("价格：") + std::to_string(suit.money));
}

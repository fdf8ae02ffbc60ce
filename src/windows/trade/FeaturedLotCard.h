/*
 * Shows the lot now open for bids, or counts down to the start of the next one. Take stores the
 * server's news and draws the card, while ShowTimes refreshes the clocks and calls Take again once
 * the wait is over.
 */
#pragma once

#include "protocol/F2C_AuctionInfo.h"
#include "windows/trade/LotCard.h"

/// The one lot of the auction house for which players bid.
class FeaturedLotCard final : public LotCard
{
public:
    void Take(F2C_AuctionInfo next)
    {
        using namespace MapWindows;
        info = std::move(next);
        const ZModel::AuctionData lot{
            .itemId = info.proId, .endTime = info.endTime, .number = info.num, .price = info.price};
        // Waiting means that there is a lot, nobody has bid and its start lies ahead. The lot
        // itself stays hidden until then.
        isWaiting = info.proId >= 1 && info.uid == 0 && UntilStart() > 0;
        Show(info.proId >= 1 && !isWaiting ? &lot : nullptr, "点数");
        S_UserText->SetText(Words::Labelled("1963", Bidder()));
        S_BuyButton->nBtEvent.Set(this, [this](ZCommonBt*) { Bid(); });
        ShowTimes();
    }

    void ShowTimes()
    {
        using MapWindows::Say;
        // Take gets a copy of `info` and works out `isWaiting` afresh, which reveals the lot.
        if (isWaiting && UntilStart() <= 0) return Take(info);
        if (isWaiting)
            return S_UserText->SetText(Words::Labelled("1962", ZCommonFunction::GetTimeString(UntilStart(), 4)));
        ShowTimeLeft();
        // Written after ShowTimeLeft so that it replaces the base card's text when the time ran
        // out without a bidder.
        if (info.proId >= 1 && info.uid == 0 && info.endTime <= ZCommonFunction::GetNetworkTime())
            S_XianJiaText->SetKey("竞拍已结束");
    }

private:
    Control<ZCText> S_UserText{this, "S_UserText"};

    int64_t UntilStart() const { return info.nextStartTime - ZCommonFunction::GetNetworkTime(); }
    std::string Bidder() const
    {
        if (info.proId < 1 || info.uid == 0) return "";
        return info.name.empty() ? "ID " + MapWindows::Number(info.uid) : info.name;
    }
    void Bid()
    {
        if (MapWindows::Me().uid == info.uid) return MapWindows::Tip("1772");
        MapWindows::Open("UIPanel/QPH/MyAuctionPanel", {info.price});
    }

    F2C_AuctionInfo info;
    bool isWaiting = false; // for the bidding to begin
};

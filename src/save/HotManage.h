#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "protocol/Message.h"
#include "records/Amounts.h"
#include "records/Purpose.h"
#include "records/saves/Player.h"
#include "save/Deed.h"
#include "save/Record.h"

#include <cstdint>

/// The player's purse, which the server keeps. A payment is done when the server has agreed; then its deed is done,
/// once. By then the window that asked may have closed, and the game been started again.
///
/// A payment without a deed is for what stands already. When the server refuses it, it is owed: a debt counts as spent,
/// and is paid as soon as there is money.
class HotManage final : public ZManagerTemplate<HotManage>
{
public:
    /// Whether the server is there to take and give. What is paid or earned while it isn't would be lost, so whoever
    /// builds or collects asks first, and says `closed` to the player.
    static bool IsOpen();
    static constexpr const char* closed = "无网络";

    /// From the player or, with an id, from that barracks city. When there isn't enough, or no connection, or it is
    /// paid already and the answer on its way, the player is told, nothing else happens, and it says false. Who trades
    /// names the goods, here and below.
    bool ConsumeGold(int64_t barrid, int32_t neednum, Purpose::Gold state, const Deed& then = {}, Amount goods = {});
    bool ConsumeCrystal(int32_t neednum, Purpose::Crystals state, const Deed& then = {});
    /// Gold that the server doesn't take is offered again after each login, unless a deed of its own hears of that.
    /// False without a connection.
    bool AddGold(int64_t barrid, int32_t num, Purpose::Gold state, const Deed& then = {}, Amount goods = {});
    /// What the city yields. An older one first earns what the player has been paid already.
    void Collect(int64_t barrid, int32_t num);
    /// Gold for a new level, which the server pays once, however often an older city rises to it.
    void AddReward(int32_t level, int32_t num);
    void OfferDues();

    /// What the server hasn't taken, for the next login, or what is owed to it.
    void KeepDue(const GoldDue::Income& income);
    void OweCrystals(int32_t num);
    /// Whenever money has come in.
    void PayDebts();

    /// The server has agreed to this: see ArchiveDataList.
    void Count(const UnansweredRequests::Request& asked, const SharedMessage& reply);
    /// Gold that the city has earned and the server hasn't taken yet. Below 0: it owes more.
    int64_t Due();

    /// What is there once the payments on their way have arrived.
    int64_t GoldLeft(int64_t barrid);
    /// The tip for who hasn't enough of it: he may see more, as a debt is paid first.
    const char* LackOfGold(int64_t barrid = 0);
    int64_t CrystalLeft();

    /// The server that the player chose last, or the one to begin with: its id in the table of servers, 0 for none.
    static int32_t GetCurrServerId();

    Record<FriendTop> mFriendTop; ///< the friends and unions that the player ranks first

private:
    Record<GoldDue> mGoldDue;
};

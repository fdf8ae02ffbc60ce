// Chat, friends, mail, and deals between two players.

#include "audio/ZTAudio.h"
#include "config/DataManager.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_BeginPlayerDeal.h"
#include "protocol/C2F_FriendsResources.h"
#include "protocol/C2F_HavePlayerDeal.h"
#include "protocol/C2F_SendConfirmPlayerDeal.h"
#include "protocol/C2F_SendPlayerCloseDeal.h"
#include "protocol/C2F_SendPlayerDealItem.h"
#include "protocol/F2C_AddFriendDatable.h"
#include "protocol/F2C_ApplyFriend.h"
#include "protocol/F2C_DelFriend.h"
#include "protocol/F2C_DelFriendDatable.h"
#include "protocol/F2C_FriendAppleDataList.h"
#include "protocol/F2C_FriendDataList.h"
#include "protocol/F2C_GetSlgMailItem.h"
#include "protocol/F2C_InformApplyFriendRedPoint.h"
#include "protocol/F2C_PlayerCloseDeal.h"
#include "protocol/F2C_PlayerDealItem.h"
#include "protocol/F2C_PlayerDelDealItem.h"
#include "protocol/F2C_PlayerUseDeal.h"
#include "protocol/F2C_SendFriendsResources.h"
#include "protocol/F2C_SendMail.h"
#include "protocol/F2C_SLGMailRedPoint.h"
#include "protocol/G2C_ChatData.h"
#include "records/FriendGifts.h"
#include "records/online/CityManage.h"
#include "records/online/OpenDeal.h"
#include "records/saves/Gifts.h"
#include "save/archives/CloudStore.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
// A line whose targetUid is neither 0 nor the player's own uid plays the sound, if there is audio
// at all. With the own uid 7, a target of 9 sounds, while 0 and 7 stay silent. The line is stored
// in every case.
void OnChatLine(CityManage& city, const G2C_ChatData& line)
{
    const bool isPrivate = line.targetUid != 0 && line.targetUid != city.mUserData.uid;
    if (ZTAudio* audio = ZTAudio::FindInstance(); audio && isPrivate) audio->PlaySound("4/chat", 1);
    RoleManager::Instance().chatPlayerData.SetChat(line);
}

/// The talk with him goes by the name that he has now.
void Befriend(CityManage& city, const ZModel::FriendData& data)
{
    city.AddFriend(data);
    // The stored talk keeps its own copy of the name, so it has to be renamed along with the
    // friend. Without such a talk there is nothing to do.
    if (const auto partner = RoleManager::Instance().chatPlayerData.GetUser(data.uid)) partner->name = data.name;
}

// Takes over the red dot and passes each friend through Befriend, so the names of open talks are
// refreshed too. Friends whom the message leaves out aren't removed here; that is OnLostFriend's
// part.
void OnFriends(CityManage& city, const F2C_FriendDataList& msg)
{
    city.isFriendRedPoint = msg.isRed;
    for (const ZModel::FriendData& data : msg.friendDatas) Befriend(city, data);
}

void OnNewFriend(CityManage& city, const F2C_AddFriendDatable& msg)
{
    // The friend is optional in the message, and without one nothing changes.
    if (msg.friend_) Befriend(city, *msg.friend_);
}

void OnLostFriend(CityManage& city, const F2C_DelFriendDatable& msg) { city.DelFriend(msg.uid); }

// Serves both the notice of a new application and the list of applications, as only the red dot is
// kept from either.
template <class Message>
void OnApplications(CityManage& city, const Message& msg)
{
    city.isFriendRedPoint = msg.isRed;
}

// The goods of a gift move here, as the window that tells of it may be closed.
void OnGiftSent(const F2C_SendFriendsResources& gift)
{
    // Gold doesn't pass through the bag here, neither for a gift sent nor for one received.
    if (gift.itemid == GoldItem) return;
    // The amount comes from Gifts::AmountOf for the item, not from the message. OnGiftReceived
    // uses the same function, so both sides reckon alike.
    RoleManager::Instance().MinusResToBag(gift.itemid, Gifts::AmountOf(gift.itemid));
    RoleManager::Instance().mArchiveDataList.Give(gift.itemid, Gifts::AmountOf(gift.itemid));
}

// Gives false for a gift of goods that was already taken or whose item is not in the table, and
// then nothing changes. Gold is only queued in Untold; goods are queued, marked as taken and put
// into the bag.
bool OnGiftReceived(const C2F_FriendsResources& gift)
{
    // The record is kept for each world apart. A world met for the first time starts from the
    // record's general last value, while try_emplace leaves an existing entry as it is. The
    // reference points into the map, so that assigning to it below changes the record itself.
    static Record<GiftsInBag> known;
    // Another world's clock may be ahead.
    int64_t& last = known->byWorld.try_emplace(FolderStore::world, known->last).first->second;
    // With a last of 100, goods numbered 90 or 100 are refused and 101 is taken. Gold and gifts
    // with the number 0 are never held to be known.
    const bool isKnown = gift.itemid != GoldItem && gift.actorId != 0 && gift.actorId <= last;
    if (isKnown || !itemAsset::Instance().Find(gift.itemid)) return false;
    Gifts::Untold().push_back(gift);
    if (gift.itemid == GoldItem) return true;
    // The mark is moved and handed over for saving before the goods enter the bag, so a repeat of
    // this gift is refused from here on.
    last = gift.actorId;
    known.AddSaves();
    RoleManager::Instance().SetResToBag(gift.itemid, Gifts::AmountOf(gift.itemid));
    return true;
}

// Keeps one request for each player, the newest last: requests from 5, 8 and 5 again leave 8, 5.
void OnDealAsked(OpenDeal& deal, const C2F_HavePlayerDeal& msg)
{
    std::erase_if(deal.asked, [&](const C2F_HavePlayerDeal& other) { return other.uid == msg.uid; });
    deal.asked.push_back(msg);
}
// The whole record is replaced, so earlier requests and both offers of a former deal are gone once
// a new one begins.
void OnDealBegun(OpenDeal& deal, const C2F_BeginPlayerDeal& msg) { deal = {.begun = msg}; }
void OnHisOffer(OpenDeal& deal, const C2F_SendPlayerDealItem& msg) { deal.his = msg; }
// Putting an item in and taking one out are both answered with datas, which replaces the own offer
// rather than being added to it.
template <class Message>
void OnOwnOffer(OpenDeal& deal, const Message& msg)
{
    deal.own = msg.datas;
}
// However the deal ends, closed by either message or confirmed, the record is emptied, and waiting
// requests go with it.
template <class Message>
void OnDealOver(OpenDeal& deal, const Message&)
{
    deal = {};
}

void OnMailDot(const F2C_SLGMailRedPoint& msg) { DataManager::Instance().SLGMailRedPointIsAllRead = msg.isAllRead; }

const MessageTable kChatMessages = {
    Row<G2C_ChatData>(OnChatLine),
};

// A lost friend is told under the name F2C_DelFriend, not under that of its own message, so
// listeners must use that name.
const MessageTable kFriendMessages = {
    Row<F2C_FriendDataList>(OnFriends),
    Row<F2C_AddFriendDatable>(OnNewFriend),
    Row<F2C_DelFriendDatable>(OnLostFriend).Raises("F2C_DelFriend"),
    Row<F2C_ApplyFriend>().Tip("1862"),
    Row<F2C_InformApplyFriendRedPoint>(OnApplications<F2C_InformApplyFriendRedPoint>),
    Row<F2C_FriendAppleDataList>(OnApplications<F2C_FriendAppleDataList>),
    Row<F2C_SendFriendsResources>(OnGiftSent),
    Row<C2F_FriendsResources>(OnGiftReceived),
};

const MessageTable kMailMessages = {
    Row<F2C_GetSlgMailItem>().Tip("1888"),
    Row<F2C_SendMail>().Tip("1890"),
    Row<F2C_SLGMailRedPoint>(OnMailDot),
};

// C2F_SendPlayerDealItem fills his side of the deal, and the two F2C item replies fill the own
// side. Three different messages end in OnDealOver.
const MessageTable kDealMessages = {
    Row<C2F_HavePlayerDeal>(OnDealAsked),
    Row<C2F_BeginPlayerDeal>(OnDealBegun),
    Row<C2F_SendPlayerDealItem>(OnHisOffer),
    Row<C2F_SendPlayerCloseDeal>(OnDealOver<C2F_SendPlayerCloseDeal>),
    Row<C2F_SendConfirmPlayerDeal>(OnDealOver<C2F_SendConfirmPlayerDeal>),
    Row<F2C_PlayerUseDeal>().Tip("已邀请对方交易"),
    Row<F2C_PlayerDealItem>(OnOwnOffer<F2C_PlayerDealItem>),
    Row<F2C_PlayerDelDealItem>(OnOwnOffer<F2C_PlayerDelDealItem>),
    Row<F2C_PlayerCloseDeal>(OnDealOver<F2C_PlayerCloseDeal>),
};
} // namespace

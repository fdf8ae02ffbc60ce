// Friends, and their gifts. The computer's lords accept everybody.

#include "server/rules/social/Friends.h"

#include "config/tables/ItemTables.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_DelFriend.h"
#include "protocol/C2F_FriendAppleDataList.h"
#include "protocol/C2F_FriendsResources.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/F2C_AddFriendDatable.h"
#include "protocol/F2C_DelFriendDatable.h"
#include "protocol/F2C_FriendDataList.h"
#include "protocol/F2C_InformApplyFriendRedPoint.h"
#include "records/FriendGifts.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/social/Mail.h"

namespace Server
{
namespace
{
// One side of a friendship. The other player holds a matching one, and `Give` keeps the intimacy
// of both equal.
struct Friendship
{
    int64_t uid = 0;
    int32_t intimacy = 0;
    MEMBERS(uid, intimacy)
};
struct Friends
{
    // Kept in pairs: `Join` adds to both players' lists and `Part` removes from both, so a look
    // into one of them tells whether two are friends.
    std::vector<Friendship> list;
    std::vector<ZModel::FriendAppleData> applications; // to him
    std::vector<ZModel::SLGGiftItem> gifts;            // to him
    std::vector<C2F_FriendsResources> goods;           // of them, as his device hears of it
    std::vector<int64_t> givenToday;                   // to whom, also if they have parted since
    MEMBERS(list, applications, gifts, goods, givenToday)
};
// The first number limits the friends, the applications waiting and the goods kept for the next
// login.
constexpr size_t mostFriends = 100, keptGifts = 20;

// Null when they aren't friends. The pointer leads into the list itself, so it must not be used
// after something is added to or removed from that list.
Friendship* FriendshipOf(Player& player, int64_t uid)
{
    return FindIn(player.Get<Friends>().list, &Friendship::uid, uid);
}

// The friend as this player's list shows him: name, rank and presence are the friend's, the
// intimacy comes from the player's own entry.
ZModel::FriendData Described(Player& player, const Friendship& with)
{
    const Player& other = Subject(player, with.uid);
    const Profile& his = *other.profile;
    return {.headIcon = his.head,
            .name = his.userName,
            .unionName = his.unionName,
            .friendValue = with.intimacy,
            .uid = with.uid,
            .nationId = his.nation,
            .lv = his.lv,
            .country = his.nationId,
            .isOnline = other.IsOnline()};
}

/// Whether he is online is part of it.
template <class LoggedInOrOut>
void TellHisFriends(Player& player, const LoggedInOrOut&)
{
    // Each friend is sent the entry from his own list, not the player's. Friends who can't be
    // found are passed over.
    for (const Friendship& with : player.Get<Friends>().list)
        if (Player* other = player.realm.Find(with.uid))
            if (const Friendship* his = FriendshipOf(*other, player.id))
                other->Tell(F2C_AddFriendDatable{.friend_ = Described(*other, *his)});
}

/// What his friends' lists show of a player.
void TellHisNews(Player& player, const Changed<Profile>& change)
{
    // These are the profile fields that `Described` sends. One added there belongs here too, or
    // friends would see its old value until something else changed.
    const auto shown = [](const Profile& of)
    { return std::tie(of.userName, of.unionName, of.lv, of.head, of.nation, of.nationId); };
    if (shown(*player.profile) != shown(change.before)) TellHisFriends(player, change);
}

// True when there was one. `Apply` uses this to tell a repeated application from a new one,
// `Answer` to insist that somebody has applied.
bool DropApplication(Player& to, int64_t from)
{
    return std::erase_if(to.Get<Friends>().applications, [=](const auto& one) { return one.uid == from; }) > 0;
}

// Does the same for both players in turn, so each needs room in his list. An application between
// them is dropped in either direction, which also settles the case where each had applied to the
// other.
void Join(Player& one, Player& other)
{
    for (const auto& [player, his] : {std::pair{&one, &other}, {&other, &one}})
    {
        auto& list = player->Get<Friends>().list;
        Require(player->IsComputer() || list.size() < mostFriends, "好友已满"); // they have room for everybody
        DropApplication(*player, his->id);
        player->Tell(F2C_AddFriendDatable{.friend_ = Described(*player, list.emplace_back(Friendship{his->id}))});
        // Told after the drop, so the red point goes out when this was the last application.
        player->Tell(F2C_InformApplyFriendRedPoint{.isRed = !player->Get<Friends>().applications.empty()});
    }
}

void Apply(Player& player, const C2F_ApplyFriend& request, F2C_ApplyFriend&)
{
    Player& other = request.type == 1 ? Named(player, request.strName) : Subject(player, request.uid);
    Require(&other != &player, "不能加自己为好友");
    Require(request.str.size() <= 200);
    Require(!AreFriends(player, other.id), "1468");
    // No application is filed; they are friends at once.
    if (other.IsComputer()) return Join(player, other);

    const Profile& own = *player.profile;
    // A repeated application replaces the earlier one, with its new words and time. It is dropped
    // before the room is checked: with 100 waiting, one of them his, 99 remain and he may apply
    // again.
    const bool isKnown = DropApplication(other, player.id);
    Require(other.Get<Friends>().applications.size() < mostFriends, "好友已满");
    other.Get<Friends>().applications.push_back({.name = own.userName,
                                                 .time = Now(),
                                                 .lv = own.lv,
                                                 .uid = player.id,
                                                 .nationId = own.nationId,
                                                 .headIcon = own.head,
                                                 .desc = request.str});
    // A repeated application doesn't light the red point a second time.
    if (!isKnown) other.Tell(F2C_InformApplyFriendRedPoint{.isRed = true});
}

void ShowApplications(Player& player, const C2F_FriendAppleDataList&, F2C_FriendAppleDataList& reply)
{
    reply.friendDatas = player.Get<Friends>().applications;
    reply.isRed = !reply.friendDatas.empty();
}

void Answer(Player& player, const C2F_ApplyFriendState& request, F2C_ApplyFriendState&)
{
    // `Join` has then removed the application already, so the check below would refuse an answer
    // that has nothing left to do.
    if (request.state == 1 && AreFriends(player, request.uid)) return; // the other was quicker
    // Nobody can be made a friend who hasn't applied. A refusal ends after this, and the asker
    // isn't told.
    Require(DropApplication(player, request.uid));
    if (request.state != 1) return;
    Player& asker = Subject(player, request.uid);
    Join(player, asker);
    Inform(asker, "1953", Filled("{0}接受了你的好友申请。", {player.profile->userName}));
}

void Part(Player& player, const C2F_DelFriend& request, F2C_DelFriend&)
{
    Require(AreFriends(player, request.uid));
    Player& other = Subject(player, request.uid);
    for (const auto& [one, uid] : {std::pair{&player, other.id}, {&other, player.id}})
    {
        // The intimacy goes with the entry, so if they become friends again it starts from 0.
        // `givenToday` is left alone, so parting doesn't allow a second gift on the same day.
        std::erase_if(one->Get<Friends>().list, [uid](const Friendship& with) { return with.uid == uid; });
        one->Tell(F2C_DelFriendDatable{.uid = uid});
    }
}

/// The friend's line may be dead already, so his next login tells of them again. The device knows by the number, which
/// also grows from one world to the next, what it has heard.
void NumberGoods(Player& to, C2F_FriendsResources& news)
{
    auto& goods = to.Get<Friends>().goods;
    // The number always exceeds the last one kept, even for two gifts within a millisecond or
    // after the clock was set back: if the last was 5000 and the clock says 4990, this gives 5001.
    news.actorId = std::max(NowMilliseconds(), goods.empty() ? 0 : goods.back().actorId + 1);
    goods.push_back(news);
    if (goods.size() > mostFriends) goods.erase(goods.begin()); // each gives once a day
}

/// Goods go from one device to the other, so the friend must be there.
void Give(Player& player, const C2F_SendFriendsResources& request, F2C_SendFriendsResources& reply)
{
    Friendship& own = Need(FriendshipOf(player, request.uid));
    Player& other = Subject(player, request.uid);
    RequireReader(other);
    Require(RowOf<itemAsset>(request.itemid).give_item > 0);
    auto& givenToday = player.Get<Friends>().givenToday;
    Require(!std::ranges::count(givenToday, request.uid), "一个好友一天只能送一次，一次只能送资源500个");
    givenToday.push_back(request.uid);
    const int32_t num = Gifts::AmountOf(request.itemid);
    C2F_FriendsResources news{.itemid = request.itemid, .uid = player.id, .name = player.profile->userName};
    // Gold is booked here on both sides, so the friend may be away. It is not kept in `goods`, so
    // his next login doesn't repeat it.
    if (request.itemid == kGold)
    {
        Charge(player, kGold, num);
        Grant(other, kGold, num);
        TellAbsent(other, "好友的礼物", Filled("{0}送给你10000金币。", {player.profile->userName}));
    }
    else
    {
        Require(other.IsOnline(), "对方不在线，现在只能送金币。");
        CountGiven(player, request.itemid, num);
        // Writes the number into the news, so it has to come before the news is told below.
        NumberGoods(other, news);
    }
    auto& gifts = other.Get<Friends>().gifts;
    gifts.insert(gifts.begin(),
                 {.proId = request.itemid, .giveName = player.profile->userName, .giveTime = Now(), .num = num});
    // The newest stands first, so the oldest fall off the end. Without the min, a shorter list
    // would be filled up with empty gifts.
    gifts.resize(std::min(gifts.size(), keptGifts));
    Friendship& his = Need(FriendshipOf(other, player.id));
    // Both entries take the giver's new value: from 30, each becomes 40.
    his.intimacy = own.intimacy += 10;
    player.Tell(F2C_AddFriendDatable{.friend_ = Described(player, own)});
    other.Tell(F2C_AddFriendDatable{.friend_ = Described(other, his)});
    other.Tell(news);
    reply.itemid = request.itemid;
}

/// The closest first: those who give each other most.
void TellFriends(Player& player, const LoggedIn&)
{
    F2C_FriendDataList all{.isRed = !player.Get<Friends>().applications.empty()};
    // `Described` needs the other player, so entries whose player can't be found are left out of
    // the message but stay in the list.
    for (const Friendship& with : player.Get<Friends>().list)
        if (player.realm.Find(with.uid)) all.friendDatas.push_back(Described(player, with));
    // Friends of equal intimacy keep the order in which they joined.
    std::ranges::stable_sort(all.friendDatas, std::greater(), &ZModel::FriendData::friendValue);
    player.Tell(all);
    // The goods aren't cleared after this; each login sends all that are kept.
    for (const C2F_FriendsResources& news : player.Get<Friends>().goods) player.Tell(news);
    if (all.isRed) player.Tell(F2C_InformApplyFriendRedPoint{.isRed = true}); // his open window asks for them anew
}

void AllowGifts(Player& player, const NewDay&) { player.Get<Friends>().givenToday.clear(); }

// `TellHisFriends` stands here twice, since coming and going both change what friends see.
const Rules kFriendRules = {Apply,
                            Lasting(ShowApplications),
                            Answer,
                            Part,
                            Give,
                            TellFriends,
                            AllowGifts,
                            TellHisFriends<LoggedIn>,
                            TellHisFriends<LoggedOut>,
                            TellHisNews};
} // namespace

// Looks only in the first player's list, which is enough as friendships are kept on both sides.
bool AreFriends(Player& one, int64_t other) { return FriendshipOf(one, other); }
// The newest first, at most 20. This is the list itself, so it changes with the next gift.
const std::vector<ZModel::SLGGiftItem>& GiftsTo(Player& player) { return player.Get<Friends>().gifts; }
} // namespace Server

// The chat's channels. Faces, places and shared items become links here.

#include "config/tables/ClientTables.h"
#include "protocol/C2F_GMSendSysRunNoticeMsg.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_ShowPlayerItem.h"
#include "protocol/G2C_ChatData.h"
#include "protocol/G2C_SendShowTips.h"
#include "server/Rules.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/social/Friends.h"
#include "server/rules/social/Mail.h"

#include <regex>

namespace Server
{
namespace
{
// These numbers travel in the messages, and `Say` accepts what lies from World up to but not
// including System. A channel for players must therefore stand before System.
enum Channel
{
    World,
    Private,
    AmongFriends,
    InUnion,
    InNation,
    System
};

/// Others may look at these.
struct SharedItems
{
    // An id stays here after the item has left the bag, so `ShowItem` looks in the bag as well.
    std::vector<int64_t> ids;
    MEMBERS(ids)
};

std::string Linked(const std::string& name, const std::string& text)
{
    return fmt::format("<a href={}>{}</a>", name, text);
}

// Faces come first, then places, then the one item in square brackets. The item is linked only if
// the speaker has it in his bag, and is from then on open to others through `ShowItem`.
std::string WithLinks(Player& speaker, std::string text, int64_t itemId)
{
    for (const ChatsDataProperty& face : ChatsDataAsset::Instance().ProList)
        for (size_t at = 0; !face.name.empty() && (at = text.find(face.name, at)) != text.npos;)
        {
            const std::string link = Linked(fmt::format("2#{}", face.ID32()), ":-)");
            text.replace(at, face.name.size(), link);
            // Goes on behind the new link, so the search never reads its own replacement. An empty
            // name would match everywhere, hence the test for it above.
            at += link.size();
        }
    // "(12,345)" becomes a link to 1#12#345 that still reads "(12,345)".
    static const std::regex place(R"(\((\d{1,4}),(\d{1,4})\))");
    text = std::regex_replace(text, place, Linked("1#$1#$2", "$&"));

    const size_t open = text.find('['), close = text.find(']', open);
    // Without a '[' the search for ']' starts at npos and finds nothing, so this one test covers
    // both brackets.
    if (close == text.npos || !FindIn(speaker.Get<Inventory>().items, &ZModel::BagItem::id, itemId)) return text;
    if (auto& shared = speaker.Get<SharedItems>().ids; std::ranges::count(shared, itemId) == 0)
        shared.push_back(itemId);
    const size_t length = close - open + 1;
    // The link carries the item's id and its owner's, the pair by which `ShowItem` finds it. The
    // brackets stay part of the text shown.
    return text.replace(open, length, Linked(fmt::format("3#{}#{}", itemId, speaker.id), text.substr(open, length)));
}

/// To be filed under that player.
G2C_ChatData LineUnder(const Player& player, int32_t channel, const std::string& text, int64_t targetUid)
{
    const Profile& his = *player.profile;
    // The uid names whose conversation the line belongs to, which need not be the one who wrote
    // it: in a private chat the writer's own copy is filed under his partner.
    return {.uid = player.id,
            .type = channel,
            .msg = text,
            .head = his.head,
            .name = his.userName,
            .targetUid = targetUid,
            .time = Now(),
            .nationIcon = his.nation,
            .union_ = his.unionName,
            .lv = his.lv,
            .country = his.nationId};
}

bool Hears(const Player& listener, Player& speaker, int32_t channel)
{
    if (channel == AmongFriends) return AreFriends(speaker, listener.id);
    // Two players without a union would match here; `Say` has already turned away a speaker who
    // has none.
    if (channel == InUnion) return listener.profile->unionName == speaker.profile->unionName;
    return channel == World || listener.profile->nationId == speaker.profile->nationId;
}

/// He finds it in his mail when he is back.
void LeaveWord(Player& player, Player& absent, const std::string& words)
{
    const std::string title = Filled("{0}在聊天中留言", {player.profile->userName});
    SendMail(absent, {.title = title, .content = words, .from = &player, .days = 30});
    player.Tell(G2C_SendShowTips{.content = "对方不在线，回来时会在邮件里读到。"});
}

/// Whoever hears a line with his own `targetUid` has written it; one with another's makes a sound.
void Say(Player& player, const C2F_SendChatMessage& request, F2C_SendChatMessage&)
{
    Require(request.type >= World && request.type < System && !request.msg.empty());
    // This counts bytes, and a Chinese character takes three in UTF-8, so about 100 of them fit.
    Require(request.msg.size() <= 300, "1340");
    Require(request.type != InUnion || !player.profile->unionName.empty(), "1795");
    RequireVoice(player);
    RequirePause(player, "chat", 1); // everybody is sent it; his window leaves four seconds between two
    const std::string text = WithLinks(player, request.msg, request.itemLongId);
    if (request.type == Private)
    {
        Player& partner = Subject(player, request.targetUid);
        Require(&partner != &player);
        // The mail gets the words as typed, without the links.
        if (!partner.IsOnline() && !partner.IsComputer()) LeaveWord(player, partner, request.msg);
        partner.Tell(LineUnder(player, Private, text, player.id));
        return player.Tell(LineUnder(partner, Private, text, player.id));
    }
    for (Player* listener : player.realm.Players())
        if (listener == &player || Hears(*listener, player, request.type))
            listener->Tell(LineUnder(player, request.type, text, listener == &player ? player.id : 0));
}

void ShowItem(Player& player, const C2F_ShowPlayerItem& request, F2C_ShowPlayerItem& reply)
{
    Player& owner = Subject(player, request.uid);
    // Having shared it once is not enough: the item must still be in the owner's bag, and is shown
    // as it is now.
    Require(std::ranges::count(owner.Get<SharedItems>().ids, request.itemLongId) > 0);
    reply.item =
        Need(FindIn(owner.Get<Inventory>().items, &ZModel::BagItem::id, request.itemLongId), "他已经没有这件物品了。");
}

void Announce(Player& asking, const C2F_GMSendSysRunNoticeMsg& request, F2C_GMSendSysRunNoticeMsg&)
{
    Require(!request.content.empty() && request.content.size() <= 600);
    asking.realm.TellAll(G2C_ChatData{.type = System, .msg = request.content, .time = Now()});
}

const Rules kChatRules = {Say, ShowItem, ForOperators<Announce>};
} // namespace
} // namespace Server

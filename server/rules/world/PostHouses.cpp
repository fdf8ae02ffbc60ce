/*
 * Opens a nation's post houses for two hours in exchange for an item, and shows which of them are
 * open. A post is open as long as the time in its Stronghold lies ahead, so it closes without
 * anything being changed.
 */
#include "protocol/C2F_OpenPostHouse.h"
#include "protocol/C2F_PostHouse.h"
#include "protocol/C2F_PostHouseStates.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/world/Strongholds.h"
#include "world/MarchType.h"

// Post houses, which a lord opens to his nation for some hours.

namespace Server
{
namespace
{
void ShowPost(Player& player, const C2F_PostHouse& request, F2C_PostHouse& reply)
{
    const Stronghold& post = StrongholdOf(player.realm, request.proId);
    reply.proId = request.proId;
    // For a closed post the reply keeps its default time and name.
    if (post.time <= Now()) return;
    reply.endTime = post.time;
    reply.name = post.holder;
}

struct PostCloses
{
    int32_t post = 0;
    MEMBERS(post)
};

/// The first request learns that it takes an item.
void OpenPost(Player& player, const C2F_OpenPostHouse& request, F2C_OpenPostHouse& reply)
{
    Require(SiteRow(request.proId).type == kPostHouse && SiteRow(request.proId).nation == player.profile->nationId,
            "请选择本国占领的奇迹或本国已开启的驿站!");
    Stronghold& post = StrongholdOf(player.realm, request.proId);
    // A request with state 0 for a closed post gets true and costs nothing; one with another state
    // opens it.
    reply.state = post.time <= Now() && request.state == 0;
    // If it is open already, no second item is taken.
    if (post.time > Now() || request.state == 0) return;
    ChargeAnyOfKind(player, ItemKind::PostOrder);
    const Profile& opener = *player.profile;
    post = {.holder = opener.unionName.empty() ? opener.userName : opener.unionName, .time = Now() + 2 * 3600};
    Schedule(player, post.time, PostCloses{request.proId});
}
// Just tells the opener, as the time has run out by itself.
void ClosePost(Player& opener, const PostCloses& due)
{
    Inform(opener, "驿站", Filled("{0}关闭了。", {Translated(SiteRow(due.post).name)}));
}

/// Those of his nation.
void ListPosts(Player& player, const C2F_PostHouseStates&, F2C_PostHouseStates& reply)
{
    for (const auto& [site, post] : SitesOf(player.realm))
        if (site.type == kPostHouse && site.nation == player.profile->nationId && post.time > Now())
            reply.proIds.push_back(site.ID32());
}

const Rules kRules = {Lasting(ShowPost), OpenPost, ClosePost, Lasting(ListPosts)};
} // namespace
} // namespace Server

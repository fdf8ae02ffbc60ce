#include "protocol/F2C_DeleteUnionBuildins.h"
#include "protocol/F2C_GetUnionBuildList.h"
#include "server/rules/unions/Unions.h"

// What one member does shows at once on the devices of the others, in the messages by which they ask for it.

namespace Server
{
namespace
{
template <class Thing>
struct Difference
{
    std::vector<Thing> gone, news;
};

template <class Thing>
Difference<Thing> Compare(const std::vector<Thing>& before, const std::vector<Thing>& now)
{
    Difference<Thing> found;
    std::map<int64_t, const Thing*> left;
    for (const Thing& old : before) left[old.id] = &old;
    for (const Thing& one : now)
        if (const auto old = left.extract(one.id); !old || *old.mapped() != one) found.news.push_back(one);
    for (const auto& [id, old] : left) found.gone.push_back(*old);
    return found;
}

void TellOfMap(Realm& realm, const Union& before, const Union& now)
{
    const auto buildings = Compare(before.buildings, now.buildings);
    const auto plots = Compare(before.plots, now.plots);
    for (const auto& gone : buildings.gone) realm.TellUnion(now.info.name, F2C_DeleteUnionBuildins{.id = gone.id});
    F2C_GetUnionBuildList news{.points = buildings.news, .langDataList = plots.news};
    for (const auto& free : plots.gone) news.langDataList.push_back({.x = free.x, .y = free.y});
    if (!news.points.empty() || !news.langDataList.empty()) realm.TellUnion(now.info.name, news);
}

void TellMembers(Realm& realm, const Changed<Unions>& change)
{
    realm.ReplyFirst(); // else a new building of one's own is known when its reply comes, and doesn't count as new
    const auto figures = [](const Union& of)
    { return std::tie(of.info, of.members, of.applications, of.technologies); };
    for (const auto& [name, now] : std::as_const(realm).Get<Unions>().all)
    {
        const auto found = change.before.all.find(name);
        if (found == change.before.all.end() || IsSame(found->second, now)) continue;
        const Union& before = found->second;
        TellOfMap(realm, before, now);
        for (Player* player : realm.Players())
        {
            if (!player->IsOnline() || FindUnion(*player) != &now) continue;
            if (now.halls != before.halls) player->Tell(LandFor(*player));
            if (figures(now) != figures(before)) player->Tell(InfoFor(*player));
        }
    }
}

/// Who is there stands in the union's window.
template <class ComesOrGoes>
void TellFellows(Player& player, const ComesOrGoes&)
{
    if (const Union* own = FindUnion(player))
        for (const auto& [uid, office] : own->members)
            if (Player* fellow = player.realm.Find(uid); fellow && fellow != &player && fellow->IsOnline())
                fellow->Tell(InfoFor(*fellow));
}

const Rules kSharingRules = {TellMembers, TellFellows<LoggedIn>, TellFellows<LoggedOut>};
} // namespace
} // namespace Server

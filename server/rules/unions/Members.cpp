/*
 * Takes players into unions and out of them, and passes offices between members. A membership is
 * kept twice, in the union's members with the office and in the player's profile as unionName;
 * Admit and Dismiss change both and then raise JoinedUnion or LeftUnion for other rules. An
 * application waits in the union until an officer answers it or, where a computer's lord leads,
 * until the scheduled Accepted reaches Enter. Both ways lead through Welcome to Admit, which
 * checks for room and for another membership. When the realm opens, StrikeOffLost brings members
 * and profiles back into line.
 */
#include "engine/text/TextMarkup.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMembers.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_ChangeHuiZang.h"
#include "protocol/C2F_DiangNumDeal.h"
#include "protocol/C2F_MovePlayerOutCity.h"
#include "protocol/C2F_QuatUnion.h"
#include "protocol/C2F_RemoveUnionMember.h"
#include "protocol/C2F_SettingOfficialPost.h"
#include "protocol/C2F_UnionlimitsOfAuthority.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/F2C_InfRemoveUnionMember.h"
#include "protocol/F2C_PlayerAddUnion.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/shops/Points.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"

// Who comes into a union and who leaves it, and what office he holds there.

namespace Server
{
namespace
{
/// Another member of the same union.
Player& Fellow(Player& asking, int64_t uid)
{
    // Refuses the asking player himself too, so a leader cannot expel himself or hand the union
    // over to himself.
    Require(uid != asking.id && UnionOf(asking).members.contains(uid), "对方不是公会成员");
    return Need(asking.realm.Find(uid));
}

void Welcome(Union& to, Player& player)
{
    // Comes first, as it refuses a player who has a union, or a union that is full, and the
    // messages below are only true once he is in.
    Admit(to, player);
    player.Tell(F2C_PlayerAddUnion{.unionName = to.info.name, .x = player.profile->x, .y = player.profile->y});
    TellAbsent(player, "已入公会", "1859");
}

/// A lord of the computer's has said yes.
struct Accepted
{
    // The union is kept by name and looked up again in Enter, as it may be gone when this comes
    // due.
    std::string unionName;
    MEMBERS(unionName)
};

/// Such a lord takes everybody, after a moment's thought.
void Apply(Player& player, const C2F_ApplyUnion& request, F2C_ApplyUnion&)
{
    auto& all = player.realm.Get<Unions>().all;
    Require(!FindUnion(player), "已经加入了公会");
    // Devices show the tags of an old name as plain text, and ask for it so.
    const auto named = std::ranges::find_if(
        all, [&](const auto& one) { return one.first == request.name || WithoutTags(one.first) == request.name; });
    Require(named != all.end(), "没有这个公会");
    Union& wanted = named->second;
    // An earlier application is left as it is, with its time, so asking again does not change his
    // place in the list.
    Require(wanted.applications.try_emplace(player.id, Now()).second, "已经申请过了");
    if (Need(player.realm.Find(wanted.Leader())).IsComputer()) ScheduleIn(player, 2, Accepted{wanted.info.name});
}

/// With what it allows, which only the leader can look up.
void GiveOffice(Player& member, int32_t& office, UnionOfficer next)
{
    // Writes straight into the union's members through the reference. Any office but the two named
    // below is described as that of an ordinary member.
    office = static_cast<int32_t>(next);
    const auto [name, duties] = next == UnionOfficer::SecondGrandMaster
                                    ? std::pair{"1975", "公告、招募、群发邮件、建筑、科技、围城和宣战。"}
                                : next == UnionOfficer::Elite ? std::pair{"1976", "向奇迹宣战。"}
                                                              : std::pair{"1973", "捐献、学习和作战。"};
    Inform(member, "公会", Filled("你在公会的职务变为：{0}。{1}", {name, duties}));
}

/// The computer's lords raise no halls and call no bandits by themselves, so with them every player is a deputy.
void BecomeDeputy(Player& player, const LoggedIn& = {})
{
    Union* own = FindUnion(player);
    if (!own || player.IsComputer() || !Player::IsComputerId(own->Leader())) return;
    int32_t& office = own->members.at(player.id);
    // This runs at each login; without the check he would get the notice every time.
    if (UnionOfficer{office} != UnionOfficer::SecondGrandMaster)
        GiveOffice(player, office, UnionOfficer::SecondGrandMaster);
}

void Enter(Player& player, const Accepted& by)
{
    auto& all = player.realm.Get<Unions>().all;
    const auto wanted = all.find(by.unionName);
    // Since he applied, the union may have been dissolved or he may have joined another. Then
    // nothing is left to do.
    if (wanted == all.end() || FindUnion(player)) return;
    Union& joined = wanted->second;
    joined.applications.erase(player.id); // where it is full, he may ask again
    // He becomes a deputy only if he got in, as BecomeDeputy looks for the office in his union.
    if (Attempt(player, "公会", [&] { Welcome(joined, player); })) BecomeDeputy(player);
}

void ListApplicants(Player& player, const C2F_ApplyUnionMembers&, F2C_ApplyUnionMembers& reply)
{
    for (const auto& [uid, time] : RequireOfficer(player).applications)
    {
        const Player* one = player.realm.FindInReach(uid);
        // An applicant out of reach is left out of the list, but his application stays.
        if (!one) continue;
        const Profile& who = *one->profile;
        reply.members.push_back(
            {.name = who.userName, .lv = who.lv, .nationIcon = who.nation, .time = time, .uid = uid});
    }
    // So that nobody who comes takes the place of him whom the officer is about to accept.
    std::ranges::stable_sort(reply.members, {}, &ZModel::ApplyUnionMemberData::time);
}

void AnswerApplicant(Player& player, const C2F_ApplyUnionMemberState& request, F2C_ApplyUnionMemberState& reply)
{
    constexpr int32_t accepted = 1;
    Union& own = RequireOfficer(player);
    // Nothing is erased if another officer was quicker, or if he has joined a union meanwhile,
    // since Admit removes his applications everywhere.
    Require(own.applications.erase(request.uid) > 0, "申请已经失效");
    Player& applicant = Need(player.realm.Find(request.uid));
    // Any state other than 1 counts as a refusal.
    if (request.state == accepted)
        Welcome(own, applicant);
    else
        Inform(applicant, "公会", Filled("{0}拒绝了你的加入申请。", {own.info.name}));
    reply.isAppleMember = !own.applications.empty();
}

void ListMembers(Player& player, const C2F_UnionMember&, F2C_UnionMember& reply)
{
    for (const auto& [uid, office] : UnionOf(player).members)
    {
        const Player* member = player.realm.FindInReach(uid);
        if (!member) continue;
        const Profile& who = *member->profile;
        // In the reply, onLine is 0 for a member who is online and 1 for one who is not.
        reply.members.push_back({.uid = uid,
                                 .name = who.userName,
                                 .officer = office,
                                 .lv = who.lv,
                                 .onLine = member->IsOnline() ? 0 : 1,
                                 .contribution = member->Get<Membership>().contribution,
                                 .nationIcon = who.nation,
                                 .head = who.head,
                                 .time = member->Get<Membership>().lastSeen});
    }
}

void Quit(Player& player, const C2F_QuatUnion&, F2C_QuatUnion&)
{
    // He must first pass his office on with HandOver, so that the union keeps a leader.
    Require(UnionOf(player).Leader() != player.id, "会长不能退出公会");
    Dismiss(UnionOf(player), player);
}

void Expel(Player& player, const C2F_RemoveUnionMember& request, F2C_RemoveUnionMember& reply)
{
    Union& own = RequireLeader(player);
    Player& member = Fellow(player, request.memId);
    Dismiss(own, member);
    member.Tell(F2C_InfRemoveUnionMember{});
    TellAbsent(member, "已离公会", "1863");
    reply.memId = member.id;
}

/// State 1 makes him a deputy, 2 one of the elite; who has that office loses it.
void Appoint(Player& player, const C2F_SettingOfficialPost& request, F2C_SettingOfficialPost& reply)
{
    Union& own = RequireLeader(player);
    Require(request.state == 1 || request.state == 2);
    Player& member = Fellow(player, request.uid);
    int32_t& office = own.members.at(member.id);
    // The office is the state plus 1. Someone in office 2 falls back to 0 on state 1, and changes
    // to 3 on state 2.
    GiveOffice(member, office, UnionOfficer{office == request.state + 1 ? 0 : request.state + 1});
    reply = {.officer = office, .uid = request.uid};
}

void CountOffices(Player& player, const C2F_UnionlimitsOfAuthority&, F2C_UnionlimitsOfAuthority& reply)
{
    // The office is the index: 0 is counted in ava4, and 1 to 3 in ava1 to ava3.
    const std::array counts{&reply.ava4, &reply.ava1, &reply.ava2, &reply.ava3}; // by office
    for (const auto& [uid, office] : UnionOf(player).members) ++*counts.at(office);
}

void HandOver(Player& player, const C2F_ChangeHuiZang& request, F2C_ChangeHuiZang&)
{
    Union& own = RequireLeader(player);
    Player& heir = Fellow(player, request.uid);
    // The leader's office goes to the heir and 0 to the old leader in one step, so there is one
    // leader before and after. The office the heir had is lost.
    own.members.at(heir.id) = std::exchange(own.members.at(player.id), 0);
    own.Note("更换会长", Verbatim(heir.profile->userName));
    Inform(heir, "公会", "你现在是公会的会长");
}

void HandOutPoints(Player& player, const C2F_DiangNumDeal& request, F2C_DiangNumDeal& reply)
{
    Union& own = RequireLeader(player);
    // The leader may give points to himself, which Fellow would refuse.
    Player& member = request.uid == player.id ? player : Fellow(player, request.uid);
    // A negative number would pass the next check and add to the union's points at the end.
    Require(request.num >= 1);
    Require(request.num <= own.info.diangNun, "公会点数不足");
    GrantPoints(member, request.num);
    if (&member != &player) Inform(member, "公会", Filled("会长分给你{0}点数。", {request.num}));
    reply.num = own.info.diangNun -= request.num;
}

void FindCastle(Player& player, const C2F_MovePlayerOutCity& request, F2C_MovePlayerOutCity& reply)
{
    const Profile& member = *Fellow(player, request.uid).profile;
    reply = {.x = member.x, .y = member.y};
}

void NoteLastSeen(Player& player, const LoggedOut&) { player.Get<Membership>().lastSeen = Now(); }

/// So that a lone player has one to join.
void GatherLords(Realm& realm, const Founded&)
{
    if (FindUnion(Need(realm.Find(9012)))) return; // the world's own file was lost, not they
    Union& lords = FoundUnion(Need(realm.Find(9012)), LocalText{"镇岳盟", "Zhenyue"}.Here(),
                              LocalText{"来者不拒，共建家园。", "All are welcome here."}.Here());
    lords.info.lv = 5;
    lords.info.gold = lords.MostOre() / 2;
    // Called directly, as Unlock would charge the leader coupons for it.
    UnlockLand(realm, lords);
    Admit(lords, Need(realm.Find(9009)), UnionOfficer::SecondGrandMaster);
    Admit(lords, Need(realm.Find(9005)), UnionOfficer::Elite);
    Admit(lords, Need(realm.Find(9002)));
}

/// Those whose files were lost while the server was down. Of the others the highest leads then.
void StrikeOffLost(Realm& realm, const Opened&)
{
    // Only the names are gathered in the loop, because erasing a union while the map is being
    // walked would break the walk.
    std::vector<std::string> deserted;
    for (auto& [name, one] : realm.Get<Unions>().all)
    {
        // Applications go only when the player no longer exists; one who is merely out of reach
        // keeps his.
        std::erase_if(one.applications, [&](const auto& entry) { return !realm.Find(entry.first); });
        // A member stays if he exists but is out of reach, or if his profile still names this
        // union. Others are struck off, since both records must agree.
        std::erase_if(one.members,
                      [&](const auto& entry)
                      {
                          const Player* member = realm.Find(entry.first);
                          if (member && !member->IsInReach()) return false;     // he comes back
                          return !member || member->profile->unionName != name; // a damaged profile began anew
                      });
        // The lowest rank wins, so ordinary members are put last with INT32_MAX: of the offices 0,
        // 3 and 2, the one with 2 is chosen.
        const auto rank = [](const auto& entry) // a deputy, one of the elite, anybody
        { return UnionOfficer{entry.second} == UnionOfficer::None ? INT32_MAX : entry.second; };
        if (one.members.empty())
            deserted.push_back(name);
        else if (one.Leader() == 0)
        {
            auto& [heir, office] = *std::ranges::min_element(one.members, {}, rank);
            office = static_cast<int32_t>(UnionOfficer::GrandMaster);
            // The heir is sure to be found, as members unknown to the realm were removed above.
            Inform(*realm.Find(heir), "公会", "你现在是公会的会长");
        }
    }
    for (const std::string& name : deserted)
    {
        realm.Get<Unions>().all.erase(name);
        // The union is already gone when this is raised, so the event carries its name.
        Raise(realm, Dissolved{name});
    }
}

const Rules kMemberRules = {
    Apply,        BecomeDeputy, Enter,    Lasting(ListApplicants), AnswerApplicant, Lasting(ListMembers), Quit,
    Expel,        Appoint,      HandOver, HandOutPoints,           FindCastle,      NoteLastSeen,         GatherLords,
    CountOffices, StrikeOffLost};
} // namespace

void Admit(Union& to, Player& player, UnionOfficer office)
{
    Require(!FindUnion(player), "已经加入了公会");
    Require(std::ssize(to.members) < to.MostMembers(), "公会人数已满");
    // His applications go from all unions, this one included, so no officer can later accept
    // someone who already has a union.
    for (auto& [name, other] : player.realm.Get<Unions>().all) other.applications.erase(player.id);
    to.members[player.id] = static_cast<int32_t>(office);
    player.profile->unionName = to.info.name;
    to.Note("新成员", Verbatim(player.profile->userName));
    // Raised last, so that the rules which answer it, such as ClearPlotsNow, already find him
    // among the members.
    Raise(player, JoinedUnion{});
}

void Dismiss(Union& from, Player& player)
{
    from.members.erase(player.id);
    player.profile->unionName.clear();
    // Contribution counts for the present union only. His coins and studies stay with him, and the
    // union's own contribution is not lowered.
    player.Get<Membership>().contribution = 0;
    from.Note("离开公会", Verbatim(player.profile->userName));
    // The name goes along because his profile no longer holds it.
    Raise(player, LeftUnion{from.info.name});
}
} // namespace Server

/*
 * Founds, lists, ranks, adorns, raises and dissolves unions, which are kept in one map of the
 * realm by name. A player's union is found through the name in his profile and confirmed by the
 * union's own member list. Requests that change a union get it through RequireOfficer or
 * RequireLeader, which refuse those without the office, and then alter it in place. InfoFor and
 * Summary build what is shown from the stored figures and the members within reach.
 */
#include "server/rules/unions/Unions.h"

#include "common/FilterWord.h"
#include "common/Texts.h"
#include "config/tables/UnionTables.h"
#include "protocol/C2F_AmendUnionNotice.h"
#include "protocol/C2F_ChangeUinonFlag.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_UnionEventStrList.h"
#include "protocol/C2F_UnionInfo.h"
#include "protocol/C2F_UnionList.h"
#include "protocol/C2F_UnionMapPoss.h"
#include "protocol/C2F_UnionRankingList.h"
#include "protocol/C2F_UnionUpLv.h"
#include "protocol/F2C_InformDissolveUnion.h"
#include "protocol/F2C_UnionData.h"
#include "protocol/UnionData.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/social/Mail.h"

// A union from its founding to its end, and what it shows of itself.

namespace Server
{
namespace
{
constexpr const char* kLacksOffice = "1926";

void RequireWidth(const std::string& text, int32_t most)
{
    Require(ZCommonFunction::GetTxtCount(text) <= most, "内容太长了");
}

// Checks here what concerns the player and the wording; whether the name is taken is left to
// FoundUnion.
void Found(Player& player, const C2F_CreateUnion& request, F2C_CreateUnion& reply)
{
    constexpr int32_t leastLevel = 10, coupons = 100;
    Require(player.profile->lv >= leastLevel, "等级达到10级后才可创建公会");
    // Refuses an empty name as well as one of spaces alone, since neither has a character other
    // than a space.
    Require(request.name.find_first_not_of(' ') != std::string::npos, "1780");
    RequireName(request.name);
    RequireWidth(request.name, 30);
    RequireWidth(request.hint, 160);
    Charge(player, kCoupon, coupons);
    FoundUnion(player, request.name, request.hint);
    reply = {.name = request.name, .x = player.profile->x, .y = player.profile->y};
}

void Dissolve(Player& player, const C2F_DissolveUnion&, F2C_DissolveUnion&)
{
    Union& own = RequireLeader(player);
    // A copy, because erasing the union destroys its own string, while Dissolved still refers to
    // the name afterwards.
    const std::string name = own.info.name;
    // Starts again from the first member each time rather than iterating, as Dismiss may change
    // the map. The loop ends only when no member is left.
    while (!own.members.empty())
    {
        Player& member = Need(player.realm.Find(own.members.begin()->first));
        if (member.id != player.id) member.Tell(F2C_InformDissolveUnion{});
        Dismiss(own, member);
        TellAbsent(member, "1860", "1861");
    }
    player.realm.Get<Unions>().all.erase(name);
    Raise(player.realm, Dissolved{name});
}

void TellUnionInfo(Player& player, const C2F_UnionInfo&, F2C_UnionInfo& reply) { reply = InfoFor(player); }

ZModel::UnionData Summary(Realm& realm, const Union& of)
{
    const F2C_UnionInfo& info = of.info;
    // May be null, in which case the name of the leader stays blank and the notice is treated like
    // a player's.
    const Player* leader = realm.FindInReach(of.Leader());
    return {.name = info.name,
            .unionMasterName = leader ? leader->profile->userName : "",
            .lv = info.lv,
            .tolatPeople = static_cast<int32_t>(of.members.size()),
            .recruitNotice = leader && leader->IsComputer() ? info.recruitNotice : Verbatim(info.recruitNotice),
            .nation = info.nation,
            .localNation = info.localNation,
            .contribution = info.contribution,
            .flagId = info.flagId,
            .yiangsiId = info.yiangsiId,
            .weiZhangId = info.weiZhangId,
            .qiGangId = info.qiGangId,
            .yuangSheGangId = info.yuangSheGangId,
            .currExp = info.exp,
            .maxpeople = of.MostMembers()};
}

/// The best fifty whose names have that in them.
std::vector<ZModel::UnionData> Ranked(Realm& realm, const std::string& partOfName)
{
    std::vector<ZModel::UnionData> ranked;
    for (const auto& [name, one] : realm.Get<Unions>().all)
        if (Folded(name).find(Folded(partOfName)) != std::u16string::npos) ranked.push_back(Summary(realm, one));
    // Level counts first and contribution second: level 5 with 10 stands above level 4 with 900.
    // Full ties keep the map's order, by name.
    std::ranges::stable_sort(ranked, std::greater(),
                             [](const auto& one) { return std::pair(one.lv, one.contribution); });
    // Without the minimum, a shorter list would be padded with blank unions up to fifty.
    ranked.resize(std::min<size_t>(ranked.size(), 50));
    // Places count within this result, so the best hit of a search is 1 whatever its rank among
    // all unions.
    for (int32_t place = 0; auto& one : ranked) one.index = ++place;
    return ranked;
}

void ListUnions(Player& player, const C2F_UnionList& request, F2C_UnionList& reply)
{
    reply.unions = Ranked(player.realm, request.name);
}

void RankUnions(Player& player, const C2F_UnionRankingList& request, F2C_UnionRankingList& reply)
{
    reply.state = request.state;
    reply.unions = Ranked(player.realm, "");
    // Has to come before the list is cleared, for it points into it. Later pages thus still bring
    // his own union, provided it is among the best fifty.
    if (const auto* own = FindIn(reply.unions, &ZModel::UnionData::name, player.profile->unionName)) reply.own = *own;
    if (request.state > 0) reply.unions.clear(); // there is one page
}

/// A union lies where its leader's castle does.
void LocateUnions(Player& player, const C2F_UnionMapPoss&, F2C_UnionMapPoss& reply)
{
    for (const auto& [name, one] : player.realm.Get<Unions>().all)
        if (const Player* leader = player.realm.FindInReach(one.Leader()))
            reply.posList.push_back({.x = leader->profile->x, .y = leader->profile->y, .name = name});
}

void TellLog(Player& player, const C2F_UnionEventStrList&, F2C_UnionEventStrList& reply)
{
    reply.dataList = UnionOf(player).events;
}

void AmendNotice(Player& player, const C2F_AmendUnionNotice& request, F2C_AmendUnionNotice& reply)
{
    F2C_UnionInfo& info = RequireOfficer(player).info;
    // The choice below takes anything but 0 for the recruiting notice, so other types have to be
    // refused here.
    Require(request.type == 0 || request.type == 1);
    RequireWidth(request.str, 400);
    (request.type == 0 ? info.notice : info.recruitNotice) = request.str;
    reply = {.str = request.str, .type = request.type};
}

/// Of a part for that slot of a composed flag; nothing for none.
int32_t PriceOfPart(int32_t id, int32_t slot)
{
    if (id == 0) return 0;
    const Kingdom_FlagProperty& row = RowOf<Kingdom_FlagAsset>(id);
    // Type 3 marks parts of a flag, and the slot must fit, so that a pole can't be sent in place
    // of a pattern.
    Require(row.type == 3 && row.itemtype == slot);
    return row.cost;
}

// Takes either a ready flag or a composed one, whose first three parts are required and whose
// fourth may be 0. All five ids are overwritten, so nothing of the former flag remains.
void ChangeFlag(Player& player, const C2F_ChangeUinonFlag& flag, F2C_ChangeUinonFlag&)
{
    F2C_UnionInfo& info = RequireLeader(player).info;
    if (flag.flagId != 0)
    {
        const Kingdom_FlagProperty& whole = RowOf<Kingdom_FlagAsset>(flag.flagId);
        Require(whole.type != 3 && flag.yiangsiId == 0);
        Charge(player, kCoupon, whole.cost);
    }
    else
        Require(flag.yiangsiId != 0 && flag.weiZhangId != 0 && flag.qiGangId != 0, "旗帜需要样式、纹章和旗杆");
    // Runs for ready flags too: parts sent along with one are checked and paid for, and those with
    // id 0 add nothing.
    Charge(player, kCoupon,
           PriceOfPart(flag.yiangsiId, 1) + PriceOfPart(flag.weiZhangId, 2) + PriceOfPart(flag.qiGangId, 3) +
               PriceOfPart(flag.yuangSheGangId, 4));
    info.flagId = flag.flagId;
    info.yiangsiId = flag.yiangsiId;
    info.weiZhangId = flag.weiZhangId;
    info.qiGangId = flag.qiGangId;
    info.yuangSheGangId = flag.yuangSheGangId;
}

// The caller has made sure that the points suffice and that a next level exists; `level` is the
// row of the present one. Points left over are kept: 1200 at a cost of 1000 leaves 200.
void Rise(Union& own, const Union_DataProperty& level)
{
    own.info.exp -= level.exp;
    own.Note("公会升级", "Lv" + std::to_string(++own.info.lv));
}

void RaiseUnion(Player& player, const C2F_UnionUpLv&, F2C_UnionUpLv&)
{
    Union& own = RequireLeader(player);
    // The row of the present level holds the price of leaving it, and the last row in the table is
    // the highest level. The points are the union's, but the gold is the leader's own.
    const Union_DataProperty& level = RowOf<Union_DataAsset>(own.info.lv);
    Require(Union_DataAsset::Instance().Find(own.info.lv + 1), "1930");
    Require(own.info.exp >= level.exp, "1931");
    Charge(player, kGold, level.gold);
    Rise(own, level);
}

/// What the computer's lords lead rises over night, when its members have given enough.
void RaiseLordsUnions(Realm& realm, const NewDay&)
{
    const Union_DataAsset& levels = Union_DataAsset::Instance();
    for (auto& [name, own] : realm.Get<Unions>().all)
    {
        const Player* leader = realm.Find(own.Leader());
        const Union_DataProperty* level = levels.Find(own.info.lv);
        // One level a night at most, even if the points would do for two, and without a charge of
        // gold. The row is tested before its points are read.
        if (leader && leader->IsComputer() && level && own.info.exp >= level->exp && levels.Find(own.info.lv + 1))
            Rise(own, *level);
    }
}

const Rules kUnionRules = {Found,       Dissolve,   TellUnionInfo, ListUnions,   RankUnions,      TellLog,
                           AmendNotice, ChangeFlag, RaiseUnion,    LocateUnions, RaiseLordsUnions};
} // namespace

// Gives 0 when nobody holds the office.
int64_t Union::Leader() const
{
    for (const auto& [uid, office] : members)
        if (UnionOfficer{office} == UnionOfficer::GrandMaster) return uid;
    return 0;
}

void Union::Note(const char* kind, const std::string& text)
{
    // The newest goes in front, so the cut to 100 below drops the oldest.
    events.insert(events.begin(), {.typeStr = kind, .str = text, .time = Now()});
    events.resize(std::min<size_t>(events.size(), 100));
}

const Union* FindUnion(const Player& player)
{
    const auto& all = std::as_const(player.realm).Get<Unions>().all;
    const auto own = all.find(player.profile->unionName);
    // The name in the profile isn't enough: a union that doesn't count him among its members is
    // not his.
    return own != all.end() && own->second.members.contains(player.id) ? &own->second : nullptr;
}

Union* FindUnion(Player& player)
{
    // The const view picks the other overload; without it this function would call itself without
    // end.
    return FindUnion(std::as_const(player)) ? &player.realm.Get<Unions>().all.at(player.profile->unionName) : nullptr;
}

Union& UnionOf(Player& player) { return Need(FindUnion(player), "你还没有加入公会"); }

Union& RequireOfficer(Player& player)
{
    Union& own = UnionOf(player);
    // The entry exists, since UnionOf gives a union only to those in its member list.
    const UnionOfficer office{own.members.at(player.id)};
    Require(office == UnionOfficer::GrandMaster || office == UnionOfficer::SecondGrandMaster, kLacksOffice);
    return own;
}

Union& RequireLeader(Player& player)
{
    Union& own = UnionOf(player);
    Require(own.Leader() == player.id, kLacksOffice);
    return own;
}

F2C_UnionInfo InfoFor(Player& member)
{
    const Union& own = UnionOf(member);
    // A copy, so that one member's coins and office don't get into what the union stores.
    F2C_UnionInfo info = own.info;
    info.tolatPeople = static_cast<int32_t>(own.members.size());
    for (const auto& [uid, office] : own.members)
    {
        const Player* one = member.realm.FindInReach(uid);
        // When the leader is out of reach, the name stays as it was in the stored info.
        if (one && uid == own.Leader()) info.unionMasterName = one->profile->userName;
        info.onLingPeople += one && one->IsOnline();
    }
    info.officer = own.members.at(member.id);
    info.isAppleMember = !own.applications.empty();
    info.ownMoney = member.Get<Membership>().coins;
    info.ownContribution = member.Get<Membership>().contribution;
    info.maxGold = own.MostOre();
    return info;
}

Union& FoundUnion(Player& leader, const std::string& name, const std::string& motto)
{
    constexpr int32_t firstFlag = 1010, firstOre = 1000;
    auto& all = leader.realm.Get<Unions>().all;
    const auto folded = [](const auto& entry) { return Folded(entry.first); };
    // Compares folded names, so spellings that fold alike count as the same. It also ensures that
    // the entry made below is new.
    Require(!std::ranges::count(all, Folded(name), folded), "公会名称已被使用");
    Union& founded = all[name];
    founded.info = {.name = name,
                    .lv = 1,
                    .flagId = firstFlag,
                    .gold = firstOre,
                    .nation = leader.profile->nationId,
                    .recruitNotice = motto};
    Admit(founded, leader, UnionOfficer::GrandMaster);
    return founded;
}

void ChargeUnion(Player& player, int64_t ore, int64_t coins)
{
    F2C_UnionInfo& info = UnionOf(player).info;
    Membership& own = player.Get<Membership>();
    // Both amounts are checked before either is taken. A negative one would add instead of charge,
    // and the upper bounds make the narrowing casts below lossless.
    Require(ore >= 0 && ore <= info.gold, "公会矿石不足");
    Require(coins >= 0 && coins <= own.coins, "您的公会币不足");
    info.gold -= static_cast<int32_t>(ore);
    own.coins -= static_cast<int32_t>(coins);
    player.Tell(F2C_UnionData{.ore = info.gold, .ownMemey = own.coins, .ownContribution = own.contribution});
}
} // namespace Server

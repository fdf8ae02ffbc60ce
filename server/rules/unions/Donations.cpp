/*
 * Turns members' gifts into ore, experience and levels for the union, and into coins for the
 * donors. Halls and technologies go through the same cycle: an officer begins an upgrade, which
 * sets isLving and costs the union ore; members give items through Fund until the progress reaches
 * the exp of the next row; then RaiseFunded puts a record of the next level in place. Study is
 * apart from this: a member buys levels for himself, up to the union's own, and PercentOf and
 * Improved turn them into bonuses.
 */
#include "city/farm/UnionLand.h"
#include "common/Studies.h"
#include "config/tables/UnionTables.h"
#include "items/ItemRanges.h"
#include "protocol/C2F_CUpLevelUnionBuildins.h"
#include "protocol/C2F_StudyUnionTechnology.h"
#include "protocol/C2F_UnionAddEio.h"
#include "protocol/C2F_UnionDonateRes.h"
#include "protocol/C2F_UnionTechnologyDonateRes.h"
#include "protocol/C2F_UnionTechnologys.h"
#include "protocol/C2F_UnionTechnologyUpLv.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/UnionBuildData.h"
#include "protocol/UnionTechnologyData.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"

// What members give, and what comes of it: ore, higher buildings, technologies.

namespace Server
{
namespace
{
using Technology = ZModel::UnionTechnologyData;

void AddUpTo(int32_t& figure, int32_t amount, int32_t most = 2'000'000'000)
{
    // The sum is made in 64 bits, so it cannot overflow before it is capped: 1,999,999,000 and
    // 5,000 give 2,000,000,000.
    figure = static_cast<int32_t>(std::min<int64_t>(int64_t{figure} + amount, most));
}

void ThankForGift(Player& donor, int32_t coins)
{
    // Multiplied before it is divided, and rounded down: 30 coins at 115 percent give 34.
    Thank(donor, coins * UnionLand::PercentWithAltar(UnionOf(donor).LevelOf(UnionHallKind::Altar)) / 100);
}

/// Takes no more than he may still give today.
void DonateTokens(Player& player, const C2F_UnionAddEio& request, F2C_UnionAddEio& reply)
{
    const int32_t oreForOne = ItemRow(request.itemid).temp_bag_type == ItemKind::UnionToken ? 250 : 100;
    Union& own = UnionOf(player);
    Membership& donor = player.Get<Membership>();
    // Only whole items count. With 600 ore left for today and tokens worth 250, a request for 5
    // takes 2, and 100 stay open.
    const int32_t num = std::min(request.num, (Membership::orePerDay - donor.oreToday) / oreForOne);
    // Checked apart from num, so that a request for nothing is not answered with the message about
    // the daily limit.
    Require(request.num >= 1);
    Require(num >= 1, "超过了今天的捐献上限");
    ChargeKind(player, request.itemid, {ItemKind::UnionBadge, ItemKind::UnionToken}, num);
    if (num < request.num)
        player.Tell(G2C_SendShowTips{.content = Filled("今天只能再捐{0}个，其余的还在背包里。", {num})});

    const int32_t ore = num * oreForOne;
    donor.oreToday += ore;
    // Ore above MostOre is not stored, but the full amount still counts for the experience, the
    // daily allowance and the donor's coins.
    AddUpTo(own.info.gold, ore, own.MostOre());
    AddUpTo(own.info.exp, ore);
    ThankForGift(player, ore);
    // Filled in after ThankForGift, so that coins and contribution already include this gift.
    reply = {.num = own.info.gold,
             .gengXianVal = donor.contribution,
             .momey = donor.coins,
             .contribution = own.info.contribution,
             .exp = own.info.exp,
             .donateNum = Membership::orePerDay - donor.oreToday};
}

void RenewAllowance(Player& player, const NewDay&) { player.Get<Membership>().oreToday = 0; }
void GiveCoins(Player& player, const Enriched&) { AddUpTo(player.Get<Membership>().coins, 100'000); }

/// Takes no more of the ore than is still needed. Gives the progress after it.
int32_t Fund(Player& player, int32_t itemId, int32_t num, int32_t progress, int32_t needed)
{
    constexpr int32_t coinsForOne = 10;
    Require(ItemRanges::unionOres.Has(itemId) && num >= 1);
    // The check above keeps num at 1 or more, so the bounds of the clamp are in order. With 90 of
    // 100 given and 30 offered, 10 are taken; if the progress is already past what is needed, none
    // are.
    num = std::clamp(needed - progress, 0, num);
    Charge(player, itemId, num);
    ThankForGift(player, num * coinsForOne);
    return progress + num;
}

void RequireHalls(const Union& own, const std::vector<Params>& levels)
{
    for (const auto [type, level] : levels)
        if (own.LevelOf(type) < level)
            Refuse(Filled("{0}等级不够。先升到{1}级。",
                          {Translated(Need(Union_BuildinsAsset::Instance().Getpro(type, level)).name), level}));
}

// ---- Buildings

ZModel::UnionBuildData& HallOf(Union& own, int32_t type)
{
    // A union whose land is still locked has no halls, so it is refused here for any type.
    Require(own.halls.contains(type));
    return own.halls.at(type);
}

const Union_BuildinsProperty& NextLevel(Union& own, int32_t type)
{
    return Need(Union_BuildinsAsset::Instance().Getpro(type, HallOf(own, type).buildLv + 1), "已经满级。");
}

void BeginHall(Player& player, const C2F_CUpLevelUnionBuildins& request, F2C_CUpLevelUnionBuildins&)
{
    Union& own = RequireOfficer(player);
    const Union_BuildinsProperty& next = NextLevel(own, request.type);
    // Reads the flag and sets it in one step. FundHall takes gifts only while it is 1.
    Require(std::exchange(HallOf(own, request.type).isLving, 1) == 0, "正在升级中");
    RequireHalls(own, next.need_build); // first, as the tooltips name them, and of the union's level only the council's
    Require(own.info.lv >= next.needvalue, "公会等级不足");
    // The row's gold is paid in ore: ChargeUnion takes ore first and coins second.
    ChargeUnion(player, next.gold, 0);
}

/// Once enough is given for it.
void RaiseFunded(Union& own, int32_t type, ZModel::UnionBuildData& hall)
{
    const auto* next = Union_BuildinsAsset::Instance().Getpro(type, hall.buildLv + 1);
    // Does nothing unless the upgrade was begun, a next level exists and enough was given, so it
    // may be called at any time.
    if (hall.isLving != 1 || !next || hall.gold < next->exp) return;
    // The new record also resets isLving and the progress to their defaults, so an officer must
    // begin the next level anew and nothing is carried over to it.
    hall = {.buildLv = next->lv};
    own.Note("建筑升级", next->name);
}

void FundHall(Player& player, const C2F_UnionDonateRes& request, F2C_UnionDonateRes& reply)
{
    Union& own = UnionOf(player);
    ZModel::UnionBuildData& hall = HallOf(own, request.type);
    Require(hall.isLving == 1, "升级已经完成");
    const Union_BuildinsProperty& next = NextLevel(own, request.type);
    // The reply takes the progress before RaiseFunded can reset it, so the device sees the full
    // amount.
    reply.num = hall.gold = Fund(player, request.itemId, request.num, hall.gold, next.exp);
    RaiseFunded(own, request.type, hall);
}

// ---- Technologies

/// At level 0 unless the list has it.
Technology& Entry(std::vector<Technology>& list, int32_t type, int32_t stype)
{
    // Gives a reference into the list. A later call on the same list may add an entry and move the
    // others, so do not keep the reference across one.
    for (Technology& one : list)
        if (one.state == type && one.stype == stype) return one;
    return list.emplace_back(Technology{.state = type, .stype = stype});
}

const uniontechnologyProperty& LevelRow(const Technology& of, int32_t lv)
{
    return Need(uniontechnologyAsset::Instance().GetLvPro(of.state, of.stype, lv), "已经满级。");
}

void ListTechnologies(Player& player, const C2F_UnionTechnologys&, F2C_UnionTechnologys& reply)
{
    reply.datas = UnionOf(player).technologies;
    // The list sent is the union's, with the member's own level filled into each entry. What he
    // has not studied yet is added to his studies at level 0 on the way.
    for (Technology& one : reply.datas) one.ownLv = Entry(player.Get<Membership>().studied, one.state, one.stype).ownLv;
}

void BeginTechnology(Player& player, const C2F_UnionTechnologyUpLv& request, F2C_UnionTechnologyUpLv& reply)
{
    Union& own = RequireOfficer(player);
    const uniontechnologyProperty& row = RowOf<uniontechnologyAsset>(request.proId);
    // The row sent only tells which technology is meant. The level to begin follows from the
    // union's own record, whatever level that row has.
    Technology& technology = Entry(own.technologies, row.type, row.stype);
    const uniontechnologyProperty& next = LevelRow(technology, technology.lv + 1);
    Require(std::exchange(technology.isLving, 1) == 0, "正在升级中");
    RequireHalls(own, next.need_build);
    ChargeUnion(player, next.ore, 0);
    reply.gold = own.info.gold;
}

void RaiseFunded(Union& own, Technology& technology)
{
    const auto* next = uniontechnologyAsset::Instance().GetLvPro(technology.state, technology.stype, technology.lv + 1);
    if (technology.isLving != 1 || !next || technology.exp < next->exp) return;
    // As with halls, a fresh record ends the upgrade and clears the progress.
    technology = {.state = next->type, .lv = next->lv, .stype = next->stype};
    own.Note("科技升级", next->name);
}

void FundTechnology(Player& player, const C2F_UnionTechnologyDonateRes& request, F2C_UnionTechnologyDonateRes& reply)
{
    Union& own = UnionOf(player);
    Technology& technology = Entry(own.technologies, request.type, request.sType);
    Require(technology.isLving == 1, "升级已经完成");
    const uniontechnologyProperty& next = LevelRow(technology, technology.lv + 1);
    reply.num = technology.exp = Fund(player, request.itemId, request.num, technology.exp, next.exp);
    RaiseFunded(own, technology);
}

/// The tables may ask for less than when it was given.
void RaiseAllFunded(Player& player, const LoggedIn&)
{
    // An upgrade that now needs no more than was already given would otherwise wait for another
    // gift.
    Union* own = FindUnion(player);
    if (!own) return;
    for (auto& [type, hall] : own->halls) RaiseFunded(*own, type, hall);
    for (Technology& technology : own->technologies) RaiseFunded(*own, technology);
}

void Study(Player& player, const C2F_StudyUnionTechnology& request, F2C_StudyUnionTechnology&)
{
    // The two calls of Entry work on different lists, the member's and the union's, so this
    // reference stays valid through the second.
    Technology& studied = Entry(player.Get<Membership>().studied, request.type, request.sType);
    Require(studied.ownLv < Entry(UnionOf(player).technologies, request.type, request.sType).lv, "公会科技等级不足");
    // The level goes up first, and its new row sets the price: going from 2 to 3 costs the gold of
    // row 3, paid in the member's coins.
    ChargeUnion(player, 0, LevelRow(studied, ++studied.ownLv).gold);
}

const Rules kDonationRules = {DonateTokens,     RenewAllowance,  GiveCoins,      BeginHall, FundHall,
                              ListTechnologies, BeginTechnology, FundTechnology, Study,     RaiseAllFunded};
} // namespace

int32_t PercentOf(Player& member, UnionSkill skill)
{
    // Skills run through the types in groups of three: skill 0 is type 1, stype 1, and skill 4 is
    // type 2, stype 2.
    const int32_t type = static_cast<int32_t>(skill) / 3 + 1, stype = static_cast<int32_t>(skill) % 3 + 1;
    // The result is 0 when he has not studied it, or when the tables have no row for his level.
    for (const Technology& one : member.Get<Membership>().studied)
        if (const auto* row = uniontechnologyAsset::Instance().GetLvPro(type, stype, one.ownLv);
            row && one.state == type && one.stype == stype)
            return row->num;
    return 0;
}

int32_t Improved(Player& member, UnionSkill skill, int32_t figure)
{
    // Defence is raised together with Studies::bareSkin, which is then taken off again, so the
    // percentage also works on the base that the figure leaves out.
    const int32_t below = skill == UnionSkill::Defence ? Studies::bareSkin : 0;
    return Studies::Raised(below + figure, PercentOf(member, skill)) - below;
}

void Thank(Player& member, int32_t coins)
{
    // Coins and both contributions grow by the same amount. The member must be in a union, which
    // is why EndWave asks FindUnion first.
    AddUpTo(member.Get<Membership>().coins, coins);
    AddUpTo(member.Get<Membership>().contribution, coins);
    AddUpTo(UnionOf(member).info.contribution, coins);
    ChargeUnion(member, 0, 0);
}
} // namespace Server

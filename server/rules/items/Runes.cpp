/*
 * Turns powder into runes, merges three runes into one of a higher grade, and binds runes to
 * equipment for a limited time. Smelting singly, in batches and merging all end in GiveRune, which
 * picks at random among the table's runes of a grade and attribute. A rune set into a piece stays
 * recorded there after its time has passed, so RenewRunes can start it again. Each start schedules
 * a RuneRunsOut, on which the player is told.
 */
#include "config/tables/ItemTables.h"
#include "engine/Random.h"
#include "items/Bag.h"
#include "items/Workshops.h"
#include "protocol/C2F_AutoBeginArtifice.h"
#include "protocol/C2F_BeginArtifice.h"
#include "protocol/C2F_BeginCuiHuo.h"
#include "protocol/C2F_BeginFuWengHeCheng.h"
#include "protocol/C2F_RepairFuWeng.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"

// Runes are smelted, merged, and set into equipment. A rune's row has its grade in use_s_type, and in N4_SHAPE the
// number by which the forge asks for its attribute.

namespace Server
{
namespace
{
constexpr int32_t lowestGrade = 4, anyAttribute = 0, firstChoice = 33;

// Only the first attribute in the list counts; a row with an empty list makes at() throw.
int32_t AttributeOf(const DB_ITEMDBProperty& rune) { return rune.S255_ATTLIST.at(0).type; }

std::vector<int32_t> RunesOf(int32_t grade, int32_t attribute)
{
    std::vector<int32_t> runes;
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
        if (row.temp_bag_type == ItemKind::Rune && row.use_s_type == grade &&
            (attribute == anyAttribute || AttributeOf(row) == attribute))
            runes.push_back(row.ID32());
    return runes;
}

/// The attribute by the number that the forge has for it.
int32_t ChosenAttribute(int32_t choice)
{
    // The first rune with that number settles the attribute, whatever its grade.
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
        if (row.temp_bag_type == ItemKind::Rune && row.N4_SHAPE == choice) return AttributeOf(row);
    Refuse();
}

/// Of that grade or, with so many percent, of the next.
int32_t GiveRune(Player& player, int32_t grade, int32_t percent, int32_t attribute)
{
    // The comparison adds 0 or 1 to the grade. With 10 percent, rolls 0 to 9 out of 0 to 99 give
    // the next one; with 0 percent none does.
    std::vector<int32_t> runes = RunesOf(grade + (Random::Range(0, 100) < percent), attribute);
    // If the next grade has no fitting rune, the lucky roll falls back to the grade itself.
    if (runes.empty()) runes = RunesOf(grade, attribute);
    Require(!runes.empty(), "已经是最高品质了");
    const int32_t rune = runes[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(runes.size())))];
    Grant(player, rune, 1);
    RequireRoom(player);
    return rune;
}

// An id of 0 means that the stone isn't used. A strength stone lifts the chance of the next grade
// from 10 to 50 percent; `choice` matters only with a fixing stone.
int32_t SmeltOne(Player& player, int32_t powder, int32_t strength, int32_t fixing, int32_t choice)
{
    ChargeKind(player, powder, {ItemKind::Powder});
    if (strength) ChargeKind(player, strength, {ItemKind::StrengthStone});
    if (fixing) ChargeKind(player, fixing, {ItemKind::FixingStone});
    return GiveRune(player, lowestGrade, strength ? 50 : 10, fixing ? ChosenAttribute(choice) : anyAttribute);
}

void Smelt(Player& player, const C2F_BeginArtifice& request, F2C_BeginArtifice& reply)
{
    reply.fuwengitemid =
        SmeltOne(player, request.fengmoitemid, request.qianghashiitemid, request.sixingshiitemid, firstChoice);
}

/// One of a batch. The stones are used while some are allowed; the batch ends with the powder.
void SmeltNext(Player& player, const C2F_AutoBeginArtifice& request, F2C_AutoBeginArtifice& reply)
{
    // The server keeps no batch between requests: the counters come from the client, and the reply
    // holds those for the next one. They only steer the batch; each item is still charged from the
    // bag.
    Require(request.needNum > 0 && request.fengmoitemidNum > 0, "请先选择粉末的数量");
    const int32_t strengths = std::max(0, request.qianghashiitemidNum),
                  fixings = std::max(0, request.sixingshiitemidNum);
    reply.fuwengitemid = SmeltOne(player, request.fengmoitemid, strengths ? request.qianghashiitemid : 0,
                                  fixings ? request.sixingshiitemid : 0, request.fengmotoggleType);
    reply.fengmoitemidNum = request.fengmoitemidNum - 1;
    reply.qianghashiitemidNum = std::max(0, strengths - 1);
    reply.sixingshiitemidNum = std::max(0, fixings - 1);
    // Without powder the batch is over, however many were wanted. With 5 wanted and 3 powder, the
    // replies say 4, 3 and then 0.
    reply.needNum = reply.fengmoitemidNum > 0 ? request.needNum - 1 : 0;
}

void Merge(Player& player, const C2F_BeginFuWengHeCheng& request, F2C_BeginFuWengHeCheng& reply)
{
    const std::array runes{request.fengmoitemid1, request.fengmoitemid2, request.fengmoitemid3};
    const int32_t strength = request.qianghashiitemid, fixing = request.sixingshiitemid;
    // Charged one by one, so the same id given three times needs three of that rune.
    for (const int32_t rune : runes) ChargeKind(player, rune, {ItemKind::Rune});
    if (strength) ChargeKind(player, strength, {ItemKind::StrengthStone});
    if (fixing) Charge(player, fixing, 1);
    if (const char* reason = Workshops::WhyNoMerging(runes, fixing)) Refuse(reason);
    const DB_ITEMDBProperty& first = ItemRow(runes[0]);
    // The first rune decides: grade 4 gives 5, or 6 in 20 percent of cases with a strength stone.
    // With a fixing item its attribute is kept too.
    reply.fuwengitemid =
        GiveRune(player, first.use_s_type + 1, strength ? 20 : 0, fixing ? AttributeOf(first) : anyAttribute);
}

// The time starts over from now; what was left of the old run isn't added.
void Renew(Player& player, ZModel::BagItem& piece)
{
    piece.fuWengEndTime = Now() + ItemRow(piece.fuWengItemId).cd;
    Schedule(player, piece.fuWengEndTime, RuneRunsOut{piece.id});
}

void Quench(Player& player, const C2F_BeginCuiHuo& request, F2C_BeginCuiHuo&)
{
    const DB_ITEMDBProperty& row = ItemRow(InBag(player, request.equipId).itemId);
    Require(row.IsEquipment());
    ChargeKind(player, request.itemId, {Workshops::RuneKindFor(row)});
    // Looked up only after the charge, which may have moved the records. A rune set earlier is
    // overwritten.
    ZModel::BagItem& piece = InBag(player, request.equipId);
    piece.fuWengItemId = request.itemId;
    Renew(player, piece);
}

/// With `state` 1, all that are worn and have run out. Each takes a stone.
void RenewRunes(Player& player, const C2F_RepairFuWeng& request, F2C_RepairFuWeng&)
{
    const bool isAll = request.state == 1;
    int32_t renewed = 0;
    for (ZModel::BagItem& piece : player.Get<Inventory>().items)
    {
        // A single piece is renewed wherever it is, even if its rune still has time left.
        const bool isMeant =
            isAll ? piece.bagType == kWorn && piece.fuWengEndTime <= Now() : piece.id == request.equipId;
        if (!isMeant || piece.fuWengItemId == 0) continue;
        Renew(player, piece);
        ++renewed;
    }
    Require(renewed > 0, isAll ? "不需要修复" : "这件装备没有符文");
    // Charged after the loop, since a charge may erase a record from the list being walked. All
    // stones must come from one stack: three pieces need a stack of at least 3.
    ChargeAnyOfKind(player, ItemKind::RuneRepair, renewed);
}

/// Else he would only find his heroes weaker. Of those that were renewed together he hears once.
void TellOfSpentRune(Player& player, const RuneRunsOut& due)
{
    const auto& items = std::as_const(player).Get<Inventory>().items;
    // Demands an end time of exactly now, so a due whose rune has been renewed since finds a later
    // time and stays silent. If pieces 7 and 9 end together and 7 is first in the list, both dues
    // find 7, and only its own sends the message.
    const auto spent = std::ranges::find_if(
        items, [](const ZModel::BagItem& piece)
        { return piece.bagType == kWorn && piece.fuWengItemId != 0 && piece.fuWengEndTime == Now(); });
    if (spent != items.end() && spent->id == due.piece)
        Inform(player, "符文", "有符文的力量用完了，可以用补符石续上。");
}

const Rules kRules = {Smelt, SmeltNext, Merge, Quench, RenewRunes, TellOfSpentRune};
} // namespace
} // namespace Server

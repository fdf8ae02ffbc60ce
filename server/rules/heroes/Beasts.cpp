/*
 * Keeps a player's war beasts from the egg to the release: a used item becomes beasts, and
 * requests then feed, drill and improve them or put them beside a hero. Request handlers just
 * change the stored beasts; TellChanges compares the list with its earlier state and tells the
 * client what differs. Beast and hero name each other by id, and Part clears that link. Some
 * handlers change a value before a check or charge that may refuse, so they depend on a refusal
 * undoing the whole request.
 */
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_DillWarBeast.h"
#include "protocol/C2F_HeroAddWarBeast.h"
#include "protocol/C2F_WarBeastEquipUpLv.h"
#include "protocol/C2F_WarBeastFangSeng.h"
#include "protocol/C2F_WarBeastFeed.h"
#include "protocol/C2F_WarBeastPlay.h"
#include "protocol/C2F_WarBeastSkillCell.h"
#include "protocol/C2F_WarBeastUpStar.h"
#include "protocol/F2C_InformWarBeastData.h"
#include "protocol/F2C_PlayerWarBeastDatas.h"
#include "protocol/G2C_SendShowTips.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"

// War beasts: they hatch, are cared for and drilled, and go with a hero.

namespace Server
{
namespace
{
using ZModel::WarBeastData;

constexpr int32_t kFull = 100; // of satiation and fidelity

void TellBeasts(Player& player, const LoggedIn&)
{
    if (const auto& beasts = player.Get<Beasts>().beasts; !beasts.empty())
        player.Tell(F2C_PlayerWarBeastDatas{.warBeasts = beasts});
}

void TellChanges(Player& player, const Changed<Beasts>& changed)
{
    for (WarBeastData& beast : player.Get<Beasts>().beasts)
    {
        // Reckoned before the comparison, so that whatever this alters is told as well. A beast
        // that is gone does not come up in this loop; the reply to Release names it.
        Reckon(player, beast);
        const auto* before = FindIn(changed.before.beasts, &WarBeastData::id, beast.id);
        if (!before || *before != beast) player.Tell(F2C_InformWarBeastData{.warBeast = beast});
    }
}

/// A beast has its egg as its icon.
void Hatch(Player& player, const ItemUsed& used)
{
    const auto* row = FindIn(Battle_BeastAsset::Instance().ProList, &Battle_BeastProperty::icon, used.row.ID32());
    if (!row) return;
    auto& beasts = player.Get<Beasts>().beasts;
    // Rolled anew at every call, so base values and aptitudes can differ. Quality 3 with a roll of
    // 12 gives 42, or 57 for the attribute that matches the row's job.
    const auto gift = [&](int32_t job)
    { return 10 * row->quality + Random::Range(5, 20) + (row->job == job ? 15 : 0); };
    for (int32_t i = 0; i < used.num; ++i)
    {
        beasts.push_back({.id = player.realm.NewId(),
                          .proId = row->ID32(),
                          .name = row->name,
                          .baseStrength = gift(1),
                          .baseCommand = gift(2),
                          .baseCorporeity = gift(3),
                          .baseIntelligence = gift(4),
                          .quality = row->quality,
                          .curHp = INT32_MAX,
                          .curMp = INT32_MAX,
                          .lv = 1,
                          .morale = 100,
                          .skillNum = 2,
                          .strengthAptitude = gift(1),
                          .commandAptitude = gift(2),
                          .corporeityAptitude = gift(3),
                          .intelligenceAptitude = gift(4),
                          .star = 1,
                          .fidelity = 60,
                          .satiation = 50,
                          .growUp = 3 + row->quality});
    }
    player.Tell(G2C_SendShowTips{.content = "战兽孵化了，在部下的战兽一栏里。"});
    used.isDone = true;
}

/// It eats no more than it can.
void Feed(Player& player, const C2F_WarBeastFeed& request, F2C_WarBeastFeed&)
{
    constexpr int32_t perMeal = 10, perAptitude = 130;
    WarBeastData& beast = BeastOf(player, request.heroId);
    // Rounds up, so the last meal may count in part: at satiation 85 this allows (15 + 9) / 10 = 2
    // meals, at 100 it allows 0. Only the meals eaten are charged.
    const int32_t num = std::min(request.num, (kFull - beast.satiation + perMeal - 1) / perMeal);
    Require(request.num > 0);
    Require(num > 0, "战兽吃不下这么多。");
    ChargeKind(player, InBag(player, request.id).itemId, {ItemKind::Feeding}, num);
    beast.satiation = std::min(kFull, beast.satiation + perMeal * num);
    // One roll per aptitude counts for all meals, and what exceeds whole steps of 130 is kept.
    // With 100 stored, a roll of 50 and 2 meals make 200: the aptitude rises by 1 and 70 remain.
    for (const auto& [aptitude, exp] : {std::pair{&beast.strengthAptitude, &beast.strengthAptitudeExp},
                                        {&beast.commandAptitude, &beast.commandAptitudeExp},
                                        {&beast.corporeityAptitude, &beast.corporeityAptitudeExp},
                                        {&beast.intelligenceAptitude, &beast.intelligenceAptitudeExp}})
    {
        *exp += Random::Range(30, 70) * num;
        *aptitude += *exp / perAptitude;
        *exp %= perAptitude;
    }
}

void Play(Player& player, const C2F_WarBeastPlay& request, F2C_WarBeastPlay&)
{
    WarBeastData& beast = BeastOf(player, request.heroId);
    Require(request.num > 0 && request.num <= 9999);
    ChargeKind(player, InBag(player, request.id).itemId, {ItemKind::Playing}, request.num);
    beast.fidelity = std::min(kFull, beast.fidelity + 5 * request.num);
    // Every toy has one chance to add 1 while growth is below its limit; a beast of star 1 gains
    // nothing more from 8 on.
    for (int32_t i = 0; i < request.num; ++i)
        beast.growUp += beast.growUp < 6 + 2 * beast.star && Random::Range(0, 10) == 0;
}

void GrowHungry(Player& player, const NewDay&)
{
    for (WarBeastData& beast : player.Get<Beasts>().beasts) beast.satiation = std::max(0, beast.satiation - 50);
}

void RaiseStar(Player& player, const C2F_WarBeastUpStar& request, F2C_WarBeastUpStar&)
{
    // Indexed by the current star: going from 1 to 2 takes a score of 806, and star 5 lies past
    // the end and is refused.
    constexpr int32_t scores[] = {0, 806, 1052, 1654, 2253};
    WarBeastData& beast = BeastOf(player, request.heroId);
    Require(beast.star >= 0 && beast.star < std::ssize(scores), "已达最高级");
    Require(beast.score >= scores[beast.star++], "评分不足。");
    ChargeAnyOfKind(player, ItemKind::Star);
}

void AddSkillCell(Player& player, const C2F_WarBeastSkillCell& request, F2C_WarBeastSkillCell&)
{
    Require(++BeastOf(player, request.heroId).skillNum <= 8, "已达最高级");
    ChargeAnyOfKind(player, ItemKind::SkillCell);
}

// The id may be a hero's or a beast's: whichever side still names it is set to 0.
void Part(Player& player, const Departed& gone)
{
    if (auto* beast = FindIn(player.Get<Beasts>().beasts, &WarBeastData::heroId, gone.id)) beast->heroId = 0;
    if (auto* hero = FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::warBeastId, gone.id)) hero->warBeastId = 0;
}

void Release(Player& player, const C2F_WarBeastFangSeng& request, F2C_WarBeastFangSeng& reply)
{
    Require(BeastOf(player, request.heroId).quality < 5, "该品质无法放生");
    // Departed leads to Part, which clears the link from the hero who had this beast.
    Raise(player, Departed{reply.heroId = request.heroId});
    std::erase_if(player.Get<Beasts>().beasts, [&](const auto& each) { return each.id == request.heroId; });
}

/// `state` 1 takes it from the hero.
void Accompany(Player& player, const C2F_HeroAddWarBeast& request, F2C_HeroAddWarBeast& reply)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    WarBeastData& beast = BeastOf(player, request.id);
    // To be taken, the beast must be with this very hero; to be given, it must be with none.
    Require(beast.heroId == (request.state == 1 ? hero.id : 0));
    Require(request.state == 1 || hero.lv >= RowOf<Battle_BeastAsset>(beast.proId).needlv, "等级不足。");
    // Frees the beast that the hero had until now. If hero 7 has beast 20 and gets 21, beast 20
    // goes back to heroId 0 before hero 7 and beast 21 are linked.
    Part(player, {hero.id});
    hero.warBeastId = request.state == 1 ? 0 : beast.id;
    if (hero.warBeastId) beast.heroId = hero.id;
    reply.state = request.state;
}

void Drill(Player& player, const C2F_DillWarBeast& request, F2C_DillWarBeast&)
{
    const bool isAll = request.state == 1, isAdvanced = request.dillType == 1;
    bool hasDrilled = false;
    for (WarBeastData& beast : player.Get<Beasts>().beasts)
    {
        if ((!isAll && beast.id != request.heroId) || beast.isEndDrillTime >= Now()) continue;
        // Charged per beast: the advanced drill of all costs 50 for 5 points, that of a single one
        // 500 for 50.
        if (isAdvanced) Charge(player, kCoupon, isAll ? 50 : 500);
        beast.awakening += !isAdvanced ? 1 : isAll ? 5 : 50;
        // The last second of today, so the check above holds the beast back until the day is over.
        beast.isEndDrillTime = StartOfDay(DayOf(Now()) + 1) - 1;
        hasDrilled = true;
    }
    Require(hasDrilled, "今天已经训练");
}

void RaiseGrade(Player& player, const C2F_WarBeastEquipUpLv& request, F2C_WarBeastEquipUpLv&)
{
    const DB_ITEMDBProperty& row = ItemRow(InBag(player, request.id).itemId);
    Require(row.N2_WEIGHT == ItemClass::BeastEquip);
    const auto& next = Need(DB_ITEMDBAsset::Instance().GetWarBeastNextPro(row.ID32()), "已达最高级");
    const Amount stones = HeroRules::GradeStones(row.N2_RESERVED);
    Require(stones.num > 0, "已达最高级");
    Charge(player, stones.itemId, stones.num);
    // Looked up again after the charge, so no reference into the bag is held across it.
    InBag(player, request.id).itemId = next.ID32();
}

const Rules kRules = {TellBeasts,   TellChanges, Hatch,   Feed,      Play,  GrowHungry, RaiseStar,
                      AddSkillCell, Part,        Release, Accompany, Drill, RaiseGrade};
} // namespace
} // namespace Server

/*
 * Works out the figures of heroes and war beasts from level, worn pieces, runes, suits, medicines
 * and cards, and what these add to soldiers. `Reckon` gathers gifts by attribute in one map,
 * `Dress` adds what is worn, and `ReckonCommon` turns the sums into totals that replace the former
 * ones. `TroopGifts` and `WardsOf` read the `equipItemList` that `Dress` rebuilds, so a hero must
 * be reckoned after his pieces change and before they are called. Medicines are kept per player
 * until a scheduled event removes them.
 */
#include "server/rules/heroes/Figures.h"
#include "common/Studies.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/W2C_AddSLGMedicine.h"
#include "protocol/W2C_InformSLGMedicineList.h"
#include "protocol/W2C_InformSoldierAtt.h"
#include "protocol/W2C_RemoveSLGMedicine.h"
#include "records/online/Heroes.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/unions/Unions.h"

namespace Server
{
namespace
{
struct Medicines
{
    std::vector<ZModel::SLGMedicineData> list;

    MEMBERS(list)
};
struct MedicineWearsOff
{
    int64_t id = 0;

    MEMBERS(id)
};

using Gifts = std::map<int32_t, int32_t>; // by EAttr
// These are keys in `Gifts` beside the `EAttr` values: the first adds to `totalMp`, the second to
// `troopsNumble`.
constexpr int32_t kMaxMp = 4, kMaxTroops = 512;

/// While it lasts.
void AddRune(Gifts& gifts, const ZModel::BagItem& piece)
{
    if (const auto* rune = DB_ITEMDBAsset::Instance().Find(piece.fuWengItemId); rune && piece.fuWengEndTime > Now())
        for (const auto& gift : rune->S255_ATTLIST) gifts[gift.type] += gift.num;
}

/// What the piece gives as it is enhanced.
void AddGifts(Gifts& gifts, const ZModel::BagItem& piece, const DB_ITEMDBProperty& row)
{
    const auto* step = EquipIntensifyDataAsset::Instance().Find(piece.lv);
    // The enhancement is a share on top, and fractions are cut off: with an `att` of 0.5 a gift of
    // 15 becomes 22. A level without a row leaves the gift as it is.
    for (const auto& gift : row.S255_ATTLIST)
        gifts[gift.type] += static_cast<int32_t>(static_cast<float>(gift.num) * (1 + (step ? step->att : 0)));
}

/// The best step that so many pieces of the suit reach.
void AddSuit(Gifts& gifts, int32_t suit, int32_t pieces)
{
    const SlgSuit_DataProperty* best = nullptr;
    // Steps don't add up: with rows for 2, 4 and 6 pieces, five worn pieces get the row for 4
    // alone.
    for (const SlgSuit_DataProperty& step : SlgSuit_DataAsset::Instance().ProList)
        if (step.type == suit && step.suit_num <= pieces && (!best || step.suit_num > best->suit_num)) best = &step;
    if (!best) return;
    for (const auto& gift : best->suit_atts) gifts[gift.type] += gift.num;
}

/// Broken pieces give nothing. What his troops wear is theirs, but its runes are his.
template <class Who>
void Dress(Player& player, Who& who, Gifts& gifts)
{
    std::map<int32_t, int32_t> piecesOfSuit;
    // The inventory decides what is worn. This list is a copy, built anew so that nothing stays in
    // it that was taken off.
    who.equipItemList.clear();
    for (const ZModel::BagItem& piece : player.Get<Inventory>().items)
    {
        if (piece.bagType != kWorn || piece.heroId != who.id) continue;
        // Broken pieces are listed too, so whoever reads the list has to look at `currDura`, as
        // `TroopGifts` and `WardsOf` do.
        who.equipItemList.push_back({piece.itemId, piece.pos, static_cast<uint32_t>(piece.currDura), piece.id, who.id,
                                     piece.lv, kWorn, piece.fuWengItemId, piece.fuWengEndTime});
        const auto* row = DB_ITEMDBAsset::Instance().Find(piece.itemId);
        if (!row || piece.currDura < 1) continue;
        AddRune(gifts, piece);
        if (row->N2_WEIGHT == ItemClass::SoldierEquip) continue;
        AddGifts(gifts, piece, *row);
        ++piecesOfSuit[row->N2_SUIT];
    }
    for (const auto& [suit, pieces] : piecesOfSuit) AddSuit(gifts, suit, pieces);
}

struct Abilities
{
    int32_t strength, command, corporeity, intelligence;
};

template <class Who>
Abilities ReckonCommon(Who& who, Gifts& gifts)
{
    const auto& levels = HeroLvDataAsset::Instance();
    // `exp` counts within the level. With 250 at level 3 and rows asking 100, 120 and 150 from
    // there, he reaches level 5 and keeps 30. Where no next level exists, the experience stays and
    // piles up.
    for (const HeroLvDataProperty* row; (row = levels.Find(who.lv)) && who.exp >= row->exp && levels.Find(who.lv + 1);
         ++who.lv)
        who.exp -= row->exp;
    const Abilities all{GetNeedAtt(who, Strength) + (who.othStrength = gifts[Strength]),
                        GetNeedAtt(who, Command) + (who.othCommand = gifts[Command]),
                        GetNeedAtt(who, Corporeity) + (who.othCorporeity = gifts[Corporeity]),
                        GetNeedAtt(who, Intelligence) + (who.othIntelligence = gifts[Intelligence])};
    who.totalHp = 10 * all.corporeity + gifts[Maxhp];
    who.totalMp = 4 * all.intelligence + gifts[kMaxMp];
    // Only lowered here: when a medicine or piece that raised the total goes, the surplus goes
    // too. Filling up is left to the callers.
    who.curHp = std::min(who.curHp, who.totalHp);
    who.curMp = std::min(who.curMp, who.totalMp);
    who.score = 5 * (all.strength + all.command + all.corporeity + all.intelligence) + gifts[Maxdc] + gifts[Maxac] +
                50 * static_cast<int32_t>(who.skillIds.size());
    return all;
}

void ReckonHeroes(Player& player, const Learned&)
{
    for (auto& hero : player.Get<Heroes>().heroes) Reckon(player, hero);
}

void EndMedicine(Player& player, const MedicineWearsOff& due)
{
    auto& list = player.Get<Medicines>().list;
    // The tip needs the item's id, so it is made before the entry is erased.
    if (const auto* spent = FindIn(list, &ZModel::SLGMedicineData::id, due.id))
        player.Tell(G2C_SendShowTips{.content = Filled("{0}已到期。", {Translated(ItemRow(spent->itemId).S16_NAME)})});
    std::erase_if(list, [&](const auto& each) { return each.id == due.id; });
    player.Tell(W2C_RemoveSLGMedicine{.id = due.id});
    ReckonHeroes(player, {});
}

void TellMedicines(Player& player, const LoggedIn&)
{
    if (const auto& list = player.Get<Medicines>().list; !list.empty())
        player.Tell(W2C_InformSLGMedicineList{.datas = list});
}

void ReckonAll(Player& player, const RuneRunsOut&)
{
    // No piece has to be changed, since `AddRune` compares the end time itself; a new reckoning is
    // enough.
    ReckonHeroes(player, {});
    for (auto& beast : player.Get<Beasts>().beasts) Reckon(player, beast);
}

const Rules kRules = {ReckonHeroes, EndMedicine, TellMedicines, ReckonAll};
} // namespace

void Reckon(Player& player, ZModel::HeroData& hero)
{
    Gifts gifts;
    for (const auto& medicine : player.Get<Medicines>().list)
        if (const auto* row = DB_ITEMDBAsset::Instance().Find(medicine.itemId); row && medicine.heroId == hero.id)
            for (const auto& gift : row->attr_data) gifts[gift.type] += gift.num;
    for (const auto& card : hero.cardList)
    {
        // Each card is divided by itself: two with a force of 19 give 1 each, 2 together and not
        // 3.
        gifts[Strength] += card.force / 10;
        gifts[Command] += card.command / 10;
        gifts[Corporeity] += card.politics / 10;
        gifts[Intelligence] += card.intelligence / 10;
    }
    Dress(player, hero, gifts);
    // Must follow medicines, cards and `Dress`, since the talent's share is taken of the ability
    // with all of these, and must precede `ReckonCommon`, which reads the sums.
    for (const EAttr ability : {Strength, Command, Corporeity, Intelligence})
        gifts[ability] += Studies::Share(GetNeedAtt(hero, ability) + gifts[ability], TalentPercent(player, ability));
    const Abilities all = ReckonCommon(hero, gifts);
    hero.attack = 2 * all.strength + gifts[Maxdc];
    hero.defense = all.corporeity + gifts[Maxac];
    // At level 10 with 60 command and no such gift that is 500 + 300 = 800, before the studies.
    hero.troopsNumble = Studied(player, Studies::Gain::Troops, 50 * hero.lv + 5 * all.command + gifts[kMaxTroops]);
    hero.internalAffairs = all.intelligence;
}

void Reckon(Player& player, ZModel::WarBeastData& beast)
{
    Gifts gifts;
    Dress(player, beast, gifts);
    const Abilities all = ReckonCommon(beast, gifts);
    beast.attack = static_cast<float>(2 * all.strength + gifts[Maxdc] + beast.awakening);
    beast.defense = static_cast<float>(all.command + gifts[Maxac] + beast.awakening);
    // Adding works because `ReckonCommon` has just set the score afresh; otherwise it would grow
    // at each call.
    beast.score += 10 * beast.growUp + beast.strengthAptitude + beast.commandAptitude + beast.corporeityAptitude +
                   beast.intelligenceAptitude;
}

std::map<int32_t, int32_t> TroopGifts(Player& player, const ZModel::HeroData& hero, int32_t type)
{
    constexpr int32_t allTypes = 7;
    Gifts gifts;
    for (const auto& piece : hero.equipItemList)
    {
        const auto* row = DB_ITEMDBAsset::Instance().Find(piece.itemId);
        if (!row || piece.currDura < 1) continue;
        // Soldiers' equipment gives its main list, the hero's own pieces their `attr_data`. Job 7
        // counts for each type, job 2 for type 2 alone.
        for (const auto& gift : row->N2_WEIGHT == ItemClass::SoldierEquip ? row->S255_ATTLIST : row->attr_data)
            if (gift.job == allTypes || gift.job == type) gifts[gift.type] += gift.num;
    }
    const auto* soul = FindIn(player.Get<Souls>().souls, &ZModel::WarAdamData::heroId, hero.id);
    // A soul without energy stays worn but gives nothing, nor does one of other arms.
    if (!soul || soul->arms != type || soul->energy < 1) return gifts;
    gifts[Maxhp] += soul->hp;
    gifts[Maxdc] += soul->att;
    gifts[Maxac] += soul->def;
    gifts[EAttr::Hitspd] += soul->attspd;
    gifts[EAttr::Walkspd] += soul->movespd;
    gifts[EAttr::AttDist] += static_cast<int32_t>(std::lround(soul->attdist));
    return gifts;
}

void TellTroopGifts(Player& player)
{
    constexpr int32_t types = 6;
    W2C_InformSoldierAtt told;
    for (const auto& hero : player.Get<Heroes>().heroes)
        for (int32_t type = 1; type <= types; ++type)
            for (const auto [attribute, num] : TroopGifts(player, hero, type))
                if (num != 0) told.datas.push_back({attribute, num, type, hero.id});
    // What the union gives is in percent and belongs to no hero, so `allInPercent` stands where
    // the type would.
    for (const auto& [skill, attribute] :
         {std::pair{UnionSkill::Life, Maxhp}, {UnionSkill::Attack, Maxdc}, {UnionSkill::Defence, Maxac}})
        if (const int32_t percent = PercentOf(player, skill))
            told.datas.push_back({attribute, percent, Studies::allInPercent});
    player.Tell(told);
}

std::map<int32_t, int32_t> WardsOf(const ZModel::HeroData& hero)
{
    // Against blades, spears, horse and bows
    static const std::map<int32_t, int32_t> typeOfGift = {{541, 1}, {542, 2}, {543, 4}, {544, 3}};
    std::map<int32_t, int32_t> wards;
    // The time of the rune is compared again, as it may have run out since the list was built.
    for (const auto& piece : hero.equipItemList)
        if (const auto* rune = DB_ITEMDBAsset::Instance().Find(piece.fuWengItemId);
            rune && piece.fuWengEndTime > Now() && piece.currDura >= 1)
            for (const auto& gift : rune->S255_ATTLIST)
                if (typeOfGift.contains(gift.type)) wards[typeOfGift.at(gift.type)] += gift.num;
    return wards;
}

void BeginEffect(Player& player, int64_t heroId, Effect effect, const DB_ITEMDBProperty& item)
{
    constexpr int32_t usualSeconds = 3600;
    auto& list = player.Get<Medicines>().list;
    // A second one of the same kind takes over the entry and its id: item and times are replaced,
    // and what was left of the time is not added.
    auto at = std::ranges::find_if(list, [&](const auto& each)
                                   { return each.heroId == heroId && Effect{each.type} == effect; });
    if (at == list.end())
        at = list.insert(at, {.heroId = heroId, .id = player.realm.NewId(), .type = static_cast<int32_t>(effect)});
    const int32_t seconds = item.cd > 0 ? item.cd : usualSeconds;
    at->itemId = item.ID32();
    at->startTime = NowMilliseconds();
    // Widened first, as 32 bits would overflow beyond some 24 days. A `cd` of 600 ends 600000
    // after the start.
    at->endTime = at->startTime + int64_t{1000} * seconds;
    ScheduleIn(player, seconds, MedicineWearsOff{at->id});
    // The hero isn't reckoned here; `Eat` does that itself afterwards.
    player.Tell(W2C_AddSLGMedicine{.data = *at});
}

bool HasEffect(Player& player, int64_t heroId, Effect effect)
{
    // Goes by presence alone, so an effect lasts until `EndMedicine` has removed it.
    return std::ranges::any_of(player.Get<Medicines>().list,
                               [&](const auto& each) { return each.heroId == heroId && Effect{each.type} == effect; });
}
} // namespace Server

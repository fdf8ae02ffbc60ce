/*
 * Works out figures for heroes, soldiers, beasts' pieces, souls and cards from the configuration
 * tables and the records passed in, changing no state. Only WhyNobodyIsFree reads the player's
 * live hero list in CityManage. The room that troops take is built up in steps: a stack from its
 * table row, a hero as the sum of his stacks, and MostToMove from both.
 */
#include "heroes/HeroRules.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"
#include "world/HeroOrders.h"

const char* HeroRules::WhyNobodyIsFree()
{
    const auto& heroes = CityManage::Instance().mHeroInfoList;
    const auto oneTakes = [&](HeroOrder order)
    { return std::ranges::any_of(heroes, [=](const auto& hero) { return Takes(HeroState{hero->state}, order); }); };
    // The first reason that fits wins, so the order matters: heroes waiting outside are named
    // before those on guard, and the last text is left for when none of these orders is taken.
    if (heroes.empty()) return "没有可以出发的英雄";
    if (oneTakes(HeroOrder::ComeHome) || oneTakes(HeroOrder::LeaveBarracks))
        return "有英雄在城外待命。在部下里点他，再点召回英雄。";
    if (oneTakes(HeroOrder::EndGuard)) return "有英雄在驻防。在部下里点他，再点解除驻防。";
    return "英雄们都在忙。看看部下里他们在做什么。";
}

int64_t HeroRules::PeopleOf(const SoldierInfo& stack)
{
    // Widened before the multiplication, so that a large stack does not overflow 32 bits.
    return int64_t{stack.numble} * DB_MONSTERDBAsset::Instance().GetProperty(stack.soldierId).people;
}

int64_t HeroRules::PeopleOf(const HeroInfo& hero)
{
    int64_t people = 0;
    for (const auto& stack : hero.Soldiers) people += PeopleOf(*stack);
    return people;
}

int64_t HeroRules::LoadOf(int32_t soldierId, int32_t count)
{
    constexpr int carries = 27;
    const DB_MONSTERDBProperty* kind = DB_MONSTERDBAsset::Instance().Find(soldierId);
    if (!kind) return 0;
    const auto load = std::ranges::find(kind->S64_ATTRIBUTE, carries, &S64_ATTRIBUTE_Data::id);
    return load == kind->S64_ATTRIBUTE.end() ? 0 : int64_t{count} * load->num;
}

int32_t HeroRules::MostToMove(const SoldierInfo& stack, const HeroInfo* joining)
{
    const int32_t most = std::clamp(stack.numble, 0, 1000);
    const int64_t each = PeopleOf(SoldierInfo{.soldierId = stack.soldierId, .numble = 1});
    if (!joining || each == 0) return most;
    // With room for 500, 380 of it filled and 3 taken by each soldier, 120 / 3 lets 40 move. A
    // hero who is already over his limit gives a negative number, which becomes 0. The test above
    // keeps a kind that takes no room from dividing by zero.
    return static_cast<int32_t>(std::clamp<int64_t>((joining->troopsNumble - PeopleOf(*joining)) / each, 0, most));
}

std::vector<HeroRules::EffectIdData> HeroRules::Looks(int32_t sex)
{
    static const struct
    {
        int32_t sex, ava;
        std::vector<int32_t> ids;
    } groups[] = {{1, 1500, {51001, 51009, 51011, 51022, 51023, 51033, 51042, 51044, 51045, 51046, 51048}},
                  {1, 1550, {51020, 51031}},
                  {1, 1600, {51016, 51047}},
                  {1, 1700, {51005}},
                  {1, 1800, {51012, 51034}},
                  {0, 1500, {51002, 51017, 51018, 51019, 51021, 51028, 51029, 51032, 51043, 51050}},
                  {0, 1550, {51030, 51049}},
                  {0, 1600, {51004, 51015, 51041, 51051, 51052}},
                  {0, 1700, {51007, 51008, 51010, 51024, 51025, 51035, 51036, 51037, 51040}},
                  {0, 1800, {51003, 51006, 51014}}};
    std::vector<EffectIdData> looks;
    for (const auto& group : groups)
        if (group.sex == sex)
            for (const int32_t id : group.ids) looks.push_back({id, group.ava});
    // The groups stand by price, so the list has to be put in order of id here.
    std::ranges::sort(looks, {}, &EffectIdData::effectid);
    return looks;
}

int32_t HeroRules::FirstLook(int32_t proId)
{
    return TavernAsset::Instance().GetProperty(proId).sex == 1 ? 51001 : 51002;
}

Amount HeroRules::GradeStones(int32_t grade)
{
    constexpr int32_t reslist[] = {3, 5, 8, 12, 5, 9, 12, 5, 10};
    if (grade < 0 || grade >= std::ssize(reslist)) return {};
    // Grades 0 to 3 use item 16454, 4 to 6 use 16455, and 7 and 8 use 16456: grade 5 costs 9 of
    // 16455.
    return {16454 + (grade > 3) + (grade > 6), reslist[grade]};
}

Amounts HeroRules::SoulCosts(const adamwarProperty& row)
{
    return {{16170, row.attres},    {16171, row.defres},     {16172, row.hpres},
            {16173, row.attspdres}, {16174, row.attdistres}, {16175, row.movespdres}};
}

CardItem HeroRules::Merged(CardItem card)
{
    constexpr int32_t best = 6;
    // Must look at the quality before it is raised: a card of quality 5 and level 0 becomes
    // quality 6, still level 0, and only the next merge brings level 1.
    if (card.lv > 0 || card.quality == best) ++card.lv;
    card.quality = std::min(card.quality + 1, best);
    return card;
}

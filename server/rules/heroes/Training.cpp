/*
 * Handles the requests by which heroes are recruited, dismissed, renamed, trained, fed and
 * dressed. Many serve war beasts too: `WithOwner` picks hero or beast by the request's `state` and
 * runs the same lambda on either. Derived figures come from `Reckon`, which is called here only
 * where the next step needs them. Renaming, experience and used items arrive as events, whose
 * `isDone` is set by the rule that took them up.
 */
#include "config/tables/HeroTables.h"
#include "engine/Random.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_BuyHeroChangeAppearance.h"
#include "protocol/C2F_DismissalHero.h"
#include "protocol/C2F_HeroAddAttCount.h"
#include "protocol/C2F_HeroChangeAppearance.h"
#include "protocol/C2F_HeroEatMedicine.h"
#include "protocol/C2F_HeroForgetSkill.h"
#include "protocol/C2F_HeroStudySkill.h"
#include "protocol/C2F_HeroWashAttCount.h"
#include "protocol/C2F_RecruitHero.h"
#include "protocol/C2F_RecruitPlayerHero.h"
#include "protocol/C2F_ResetHeroAttCount.h"
#include "protocol/C2F_RoleAddExpball.h"
#include "protocol/C2F_ShelterReelHero.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/Heroes.h"
#include "records/online/States.h"
#include "server/rules/city/Tavern.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"

// Heroes come and go; they and the beasts get experience, points and skills.

namespace Server
{
namespace
{
// Looks belong to the player and not to a hero: once one is paid for, each of his heroes for whose
// sex it is offered may wear it.
struct Wardrobe
{
    std::vector<int32_t> looks{51001, 51002}; // those that heroes come with are the player's
    bool hasFirstKit = false;

    MEMBERS(looks, hasFirstKit)
};

/// The first hero brings enough to try everything once.
void GiveFirstKit(Player& player)
{
    static const std::vector<IdNum> kits[] = {
        {{16010, 1}, {16012, 1}, {16067, 1}, {16025, 10}, {16017, 1}, {16541, 1}, {16055, 3}},
        {{16501, 1}, {16047, 10}, {16048, 10}, {16049, 1}, {16050, 1}, {16024, 1}, {16521, 1}, {16454, 3}},
        {{16170, 30}, {16171, 30}, {16172, 30}, {16173, 10}, {16174, 10}, {16175, 10}, {16035, 1}}};
    // Sets the flag and returns the former one, so the kit comes with the first recruit and not
    // with later ones.
    if (std::exchange(player.Get<Wardrobe>().hasFirstKit, true)) return;
    for (const auto& kit : kits) Grant(player, kit);
}

void Recruit(Player& player, const C2F_RecruitHero& request, F2C_RecruitHero& reply)
{
    const ZModel::Tavern guest = TakeCandidate(player, request.id, Calling::Hero);
    // The reference holds until the list of heroes grows again, so nothing below may add one while
    // it is in use.
    ZModel::HeroData& hero = player.Get<Heroes>().heroes.emplace_back(NewRecruit<ZModel::HeroData>(player, guest));
    hero.curHp = guest.hp;
    hero.curMp = guest.mp;
    hero.morale = 100;
    hero.inEffect = HeroRules::FirstLook(guest.proId);
    hero.lockcardcount = 1;
    // After life and energy are set, because it caps them at the totals, and before the reply,
    // which copies the hero.
    Reckon(player, hero);
    reply.hero = hero;
    reply.id = request.id;
    GiveFirstKit(player);
}

void Dismiss(Player& player, const C2F_DismissalHero& request, F2C_DismissalHero& reply)
{
    const ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(hero.quality < 4, "1799");
    Require(HeroState{hero.state} == HeroState::InCityIdle, "1800");
    Require(std::ranges::none_of(hero.soldierList, [](const auto& stack) { return stack.numble > 0; }), "1801");
    Require(hero.consItemList.empty(), "1802");
    Require(hero.cardList.empty(), "请先卸下英雄的将卡。");
    // Raised while he is still in the list, so that rules like `Leave` can free what was his. The
    // reply takes the id here, as `hero` must not be used once he is erased.
    Raise(player, Departed{reply.heroId = hero.id});
    std::erase_if(player.Get<Heroes>().heroes, [&](const auto& each) { return each.id == request.heroId; });
}

void TakeName(Player& player, const Rename& rename)
{
    const bool isHero =
        rename.kind == Renamed::Hero && FindIn(player.Get<Heroes>().heroes, &ZModel::HeroData::id, rename.id);
    // Other kinds of names, and heroes that aren't his, are left with `isDone` unset.
    if (!isHero && rename.kind != Renamed::WarBeast) return;
    WithOwner(player, rename.id, rename.kind == Renamed::WarBeast, [&](auto& who) { who.name = rename.name; });
    ChargeAnyOfKind(player, rename.kind == Renamed::Hero ? ItemKind::HeroName : ItemKind::LordName);
    rename.isDone = true;
}

void GiveExperience(Player& player, const C2F_RoleAddExpball& request, F2C_BRoleAddExpball&)
{
    constexpr int64_t perBall = 500;
    Require(request.num > 0);
    ChargeKind(player, request.itemId, {ItemKind::Experience, ItemKind::Scripture}, request.num);
    // Three balls make 1500. The rule that keeps owners of this type adds it, `TakeExperience` for
    // heroes and beasts; when none does, `isDone` stays false and the request is refused.
    const ExperienceGiven given{static_cast<Taught::Kind>(request.type), request.roleId, perBall * request.num};
    Raise(player, given);
    Require(given.isDone);
}

void TakeExperience(Player& player, const ExperienceGiven& given)
{
    const bool isBeast = given.who == Taught::WarBeast;
    if (!isBeast && given.who != Taught::Hero) return;
    // What a hero gets goes through his lord's studies, a beast's share doesn't. Levels follow
    // later, in `ReckonCommon`.
    if (isBeast)
        BeastOf(player, given.id).exp += given.exp;
    else
        HeroOf(player, given.id).exp += Studied(player, Studies::Gain::Experience, given.exp);
    given.isDone = true;
}

void SpendPoints(Player& player, const C2F_HeroAddAttCount& request, F2C_HeroAddAttCount&)
{
    const std::array points{request.addStrength, request.addCommand, request.addCorporeity, request.addIntelligence};
    // Without this, -5 in one and 5 in another would pass the sum below and move points already
    // spent.
    Require(std::ranges::min(points) >= 0);
    WithOwner(player, request.heroId, request.state,
              [&](auto& who)
              {
                  // Added in 64 bits: two counts of 2000000000 would wrap round in 32 and slip
                  // under the limit.
                  Require(int64_t{points[0]} + points[1] + points[2] + points[3] <= HeroRules::UnspentPoints(who),
                          "属性点不足。");
                  who.addStrength += points[0];
                  who.addCommand += points[1];
                  who.addCorporeity += points[2];
                  who.addIntelligence += points[3];
              });
}

void FreePoints(Player& player, const C2F_HeroWashAttCount& request, F2C_HeroWashAttCount&)
{
    ChargeAnyOfKind(player, ItemKind::PointWash);
    WithOwner(player, request.heroId, request.state, [](auto& who) { ForgetPoints(who); });
}

void Rebear(Player& player, const C2F_ResetHeroAttCount& request, F2C_ResetHeroAttCount&)
{
    ChargeAnyOfKind(player, ItemKind::MarrowWash);
    WithOwner(player, request.heroId, request.state,
              [](auto& who)
              {
                  // Each ability is rolled by itself: with quality 3 it is 30 plus a number from 5
                  // to 25. Points he has spent stay.
                  for (int32_t* base :
                       {&who.baseStrength, &who.baseCommand, &who.baseCorporeity, &who.baseIntelligence})
                      *base = 10 * who.quality + Random::Range(5, 25);
              });
}

/// A gold piece for each point.
void Restore(Player& player, const C2S_SLGAddHeroHpMp& request, S2C_SLGAddHeroHpMp& reply)
{
    Require(request.type == 1 || request.type == 2);
    reply = {.heroId = request.heroId, .type = request.type, .state = request.state};
    WithOwner(player, request.heroId, request.state,
              [&](auto& who)
              {
                  int32_t& left = request.type == 1 ? who.curHp : who.curMp;
                  reply.num = request.type == 1 ? who.totalHp : who.totalMp;
                  Require(left < reply.num, "不需要恢复。");
                  // With 120 of 500 it costs 380, while the reply holds the new value, 500.
                  Charge(player, kGold, reply.num - std::exchange(left, reply.num));
              });
}

void Learn(Player& player, const C2F_HeroStudySkill& request, F2C_HeroStudySkill& reply)
{
    constexpr int32_t heroSkills = 10;
    const bool isBeast = request.state == 1;
    // Looked up before the book leaves the bag, as `request.id` finds it there.
    const DB_ITEMDBProperty& book = ItemRow(InBag(player, request.id).itemId);
    Require(book.N2_WEIGHT == (isBeast ? ItemClass::BeastSkill : ItemClass::SkillBook));
    TakeFromBag(player, request.id, 1);
    // A beast brings its own number of places, a hero has 10.
    const int32_t room = isBeast ? BeastOf(player, request.heroId).skillNum : heroSkills;
    reply = {.heroId = request.heroId, .state = request.state};
    WithOwner(player, request.heroId, request.state,
              [&](auto& who)
              {
                  if (const char* lack = HeroRules::WhyTooWeak(who, book)) Refuse(lack);
                  Require(!std::ranges::count(who.skillIds, book.ID32()), "已经学会了这个技能。");
                  Require(std::ssize(who.skillIds) < room, "技能格已满。");
                  who.skillIds.push_back(book.ID32());
                  reply.skillIds = who.skillIds;
              });
}

void Forget(Player& player, const C2F_HeroForgetSkill& request, F2C_HeroForgetSkill& reply)
{
    reply = {.heroId = request.heroId, .state = request.state};
    WithOwner(player, request.heroId, request.state,
              [&](auto& who)
              {
                  // Refused if the skill isn't known. No book comes back.
                  Require(std::erase(who.skillIds, request.itemId) > 0);
                  reply.skillIds = who.skillIds;
              });
}

/// A dish that raises what he can have of life or energy also fills that.
void Eat(Player& player, const C2F_HeroEatMedicine& request, F2C_HeroEatMedicine&)
{
    const DB_ITEMDBProperty& dish = ItemRow(request.itemId);
    Require(dish.N2_WEIGHT == ItemClass::Food);
    Charge(player, request.itemId, 1);
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    // Kept from before the dish, to see by how much it raises the totals.
    const int32_t hp = hero.totalHp, mp = hero.totalMp;
    BeginEffect(player, hero.id, Effect::Dish, dish);
    // `BeginEffect` leaves the figures alone, so without this the totals would still be the old
    // ones.
    Reckon(player, hero);
    // With 300 of 500 and a new total of 600 he gets 400. A weaker dish than the last lowers the
    // total; then nothing is added, and `Reckon` has capped him.
    hero.curHp += std::max(0, hero.totalHp - hp);
    hero.curMp += std::max(0, hero.totalMp - mp);
}

void Shelter(Player& player, const C2F_ShelterReelHero& request, F2C_ShelterReelHero&)
{
    BeginEffect(player, HeroOf(player, request.heroId).id, Effect::Shelter, ChargeAnyOfKind(player, ItemKind::Shelter));
}

/// An outfit lists its look for each nation.
void PutOnOutfit(Player& player, const ItemUsed& used)
{
    constexpr int32_t outfit = 24; // use_type
    // `isDone` stays false for items that aren't outfits or have no target.
    if (used.row.use_type != outfit || used.targetId == 0) return;
    // Nations count from 1. A 0 becomes a huge `size_t` here and fails the comparison with the
    // size below.
    const auto nation = static_cast<size_t>(player.profile->nationId - 1);
    Require(used.num == 1 && nation < used.row.S255_ATTLIST.size());
    const int32_t look = used.row.S255_ATTLIST[nation].type;
    Require(std::exchange(HeroOf(player, used.targetId).inEffect, look) != look, "已经穿着了。");
    used.isDone = true;
}

void ListLooks(Player& player, const C2F_HeroChangeAppearance&, F2C_HeroChangeAppearance& reply)
{
    reply.effects = player.Get<Wardrobe>().looks;
}

void TakeLook(Player& player, const C2F_BuyHeroChangeAppearance& request, F2C_BuyHeroChangeAppearance&)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    // Kept in a variable because `look` refers into it until the end.
    const auto offered = HeroRules::Looks(RowOf<TavernAsset>(hero.proId).sex);
    const auto& look = Need(FindIn(offered, &HeroRules::EffectIdData::effectid, request.effectId));
    // Paid once; a look in the wardrobe costs nothing for the next hero.
    if (auto& owned = player.Get<Wardrobe>().looks; !std::ranges::count(owned, look.effectid))
    {
        Charge(player, kCoupon, look.ava);
        owned.push_back(look.effectid);
    }
    hero.inEffect = look.effectid;
}

void ShowHero(Player& player, const C2F_RecruitPlayerHero& request, F2C_RecruitPlayerHero& reply)
{
    Player& lord = Need(player.realm.Find(request.uid));
    const ZModel::HeroData& hero = HeroOf(lord, request.heroId);
    // Replaces the whole reply, which is why `rpcId` is carried over from the old one.
    reply = {.uid = lord.id,
             .heroId = hero.id,
             .proId = hero.proId,
             .name = hero.name,
             .totalHp = hero.totalHp,
             .totalMp = hero.totalMp,
             .currHp = hero.curHp,
             .currMp = hero.curMp,
             .quality = hero.quality,
             .lv = hero.lv,
             .soldierList = hero.soldierList,
             .inEffect = hero.inEffect,
             .score = hero.score,
             .userName = lord.profile->userName,
             .equipItemList = hero.equipItemList,
             .consItemList = hero.consItemList,
             .skillIds = hero.skillIds,
             .cardList = hero.cardList,
             .rpcId = reply.rpcId};
    if (const auto* soul = FindIn(lord.Get<Souls>().souls, &ZModel::WarAdamData::heroId, hero.id))
        reply.warData = ZModel::PlayerWarAdamData{.lv = soul->lv, .arms = soul->arms, .nation = soul->nation};
}

const Rules kRules = {Recruit,    Dismiss,     TakeName,  GiveExperience, TakeExperience, SpendPoints,
                      FreePoints, Rebear,      Restore,   Learn,          Forget,         Eat,
                      Shelter,    PutOnOutfit, ListLooks, TakeLook,       ShowHero};
} // namespace
} // namespace Server

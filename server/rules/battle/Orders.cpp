#include "battle/units/Nearest.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2M_AIMove.h"
#include "protocol/C2M_UseSkill.h"
#include "protocol/C2W_AttackUnit.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "protocol/W2C_InformHeroUseHpMpEffect.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/heroes/Heroes.h"

// What a lord asks of his fighters. A step or a blow that comes too late is an everyday matter: the reply says no
// without a text, and names the unit, which waits for it.

namespace Server
{
namespace
{
constexpr int32_t tooLate = ErrorCode::ERR_MyErrorCode;

/// None unless it is his, stands, and the fight is on.
Fighter* Commanded(Player& player, int64_t id)
{
    Combat* combat = WatchedBy(player);
    Fighter* fighter = combat && combat->IsOn() ? combat->Find(id) : nullptr;
    return fighter && fighter->IsUp() && combat->CommanderOf(*fighter) == player.id ? fighter : nullptr;
}

bool IsDirection(int32_t direction) { return direction >= 0 && direction < 8; }

void Move(Player& player, const C2M_AIMove& request, M2C_AIMove& reply)
{
    reply = {.entityId = request.entityId, .error = tooLate};
    Fighter* fighter = Commanded(player, request.entityId);
    if (!fighter || !IsDirection(request.orientation)) return;
    Combat& combat = *WatchedBy(player);
    constexpr int32_t mostAhead = 2; // a line delivers steps in a bunch
    const bool isRested = combat.clock >= fighter->restedAt - mostAhead * fighter->stepTime;
    if (!isRested || !combat.IsFree(StepFrom(fighter->cell, request.orientation))) return;
    fighter->restedAt = std::max(fighter->restedAt, combat.clock) + fighter->stepTime;
    combat.Step(*fighter, request.orientation, player.id);
    reply = {.entityId = fighter->id, .x = fighter->cell.x, .y = fighter->cell.y, .orientation = fighter->direction};
}

/// The device asks as soon as it may, be the line fast or slow.
void Order(Combat& combat, Fighter& fighter, const Fighter& foe)
{
    fighter.ordered = foe.id;
    combat.StrikeAsOrdered(fighter);
}

/// The request names only a direction: the foe who is most nearly in it is meant, and of those the nearest.
void Attack(Player& player, const C2W_AttackUnit& request, W2C_AttackUnit& reply)
{
    reply = {.entityId = request.entityId, .error = tooLate};
    Fighter* fighter = Commanded(player, request.entityId);
    if (!fighter || !IsDirection(request.orientation)) return;
    Combat& combat = *WatchedBy(player);
    const auto offAim = [&](const Fighter& foe)
    {
        const int32_t turn = (DirectionTo(fighter->cell, foe.cell) - request.orientation + 8) % 8;
        return MayStrike(*fighter, foe) ? 100 * std::min(turn, 8 - turn) + StepsBetween(fighter->cell, foe.cell) : -1;
    };
    const auto meant = Nearest(combat.fighters, offAim);
    if (meant == combat.fighters.end()) return;
    Order(combat, *fighter, *meant);
    reply = {.entityId = fighter->id, .orientation = DirectionTo(fighter->cell, meant->cell)};
}

void UseSkill(Player& player, const C2M_UseSkill& request, M2C_UseSkill& reply)
{
    constexpr int32_t early = 500; // the client's cooldown begins before the request is here
    Fighter* fighter = Commanded(player, request.entityId);
    if (!fighter) Refuse("");
    Combat& combat = *WatchedBy(player);
    Fighter* target = combat.Find(request.targetId);
    if (fighter->kind == Fighter::Troop)
    {
        if (request.magicId == fighter->shot && target && MayStrike(*fighter, *target))
            Order(combat, *fighter, *target);
        else
            reply.error = tooLate;
        return;
    }
    const auto skill =
        std::ranges::find(fighter->skills, request.magicId, [](auto& each) { return each.info.skillId; });
    Require(skill != fighter->skills.end());
    Require(combat.clock >= skill->readyAt - early, "技能还没有冷却。");
    Require(fighter->mp >= skill->info.needMp, "精力不足");
    if (IsHealing(*skill)) return combat.Cast(*fighter, *skill, fighter->cell, nullptr);
    if (target && (!target->IsUp() || target->camp == fighter->camp)) target = nullptr;
    const MapCell aim =
        target ? target->cell : MapCell{std::clamp(request.targetX, 0, 255), std::clamp(request.targetY, 0, 255)};
    // The client measures the reach of aimed skills in world units.
    Require(StepsBetween(fighter->cell, aim) <= skill->info.maxDis * 5 / 3 + Combat::leeway, "1943");
    combat.Cast(*fighter, *skill, aim, target);
}

void TakeMedicine(Player& player, const C2W_WarUseMedicament& request, W2C_WarUseMedicament& reply)
{
    if (IsAnsweredElsewhere(player, request, reply)) return;
    constexpr int32_t escape = 5, life = 2, mana = 4; // a use_type, and two attributes
    Fighter& fighter = Need(Commanded(player, request.entityId), "现在不能使用。");
    Require(fighter.kind == Fighter::Hero && fighter.source == request.heroId);
    Combat& combat = *WatchedBy(player);
    auto& carried = HeroOf(player, request.heroId).consItemList;
    ZModel::ConsItem& stack = Need(FindIn(carried, &ZModel::ConsItem::id, request.id), "已经用完了。");
    const DB_ITEMDBProperty& row = RowOf<DB_ITEMDBAsset>(stack.itemId);
    int64_t& readyAt = combat.medicineReadyAt[{request.heroId, row.use_type, row.use_s_type}];
    Require(Now() >= readyAt, "现在不能使用。");
    const int32_t gainedLife = GiftOf(row, life), gainedMana = GiftOf(row, mana);
    Require(row.use_type == escape || (gainedLife > 0 && fighter.hp < fighter.maxHp) ||
                (gainedMana > 0 && fighter.mp < fighter.maxMp),
            "不需要恢复。");

    readyAt = Now() + row.cd;
    reply = {.heroId = request.heroId, .id = request.id, .num = --stack.num, .endTime = readyAt};
    std::erase_if(carried, [](const ZModel::ConsItem& each) { return each.num <= 0; });
    if (row.use_type == escape) return combat.Withdraw(fighter.army);
    combat.Heal(fighter, gainedLife, gainedMana);
    combat.Tell(W2C_InformHeroUseHpMpEffect{.entityId = fighter.id, .state = gainedLife > 0 ? 1 : 2});
}

const Rules kOrderRules = {Move, Attack, UseSkill, TakeMedicine};
} // namespace

int32_t GiftOf(const DB_ITEMDBProperty& medicine, int32_t attribute)
{
    const auto* gift = FindIn(medicine.attr_data, &S255_ATTLISTBLE_DATA::type, attribute);
    return gift ? gift->num : 0;
}
} // namespace Server

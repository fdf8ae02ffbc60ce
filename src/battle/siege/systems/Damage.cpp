/*
 * Turns a hit into lost health. Deal rolls the damage once and passes it on by the kind of target:
 * flag and wall have their health in BattleManager, a soldier has his in his Unit. What has fallen
 * is refused before anything is subtracted, so each fall is reported once.
 */
#include "battle/siege/systems/Damage.h"

#include "assets/PoolManager.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/scene/GateWallUpdate.h"
#include "city/entities/ECSAnimation.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"

namespace Ecs::Damage
{
namespace
{
// `share` is what is added: 100 damage with a share of 0.5 becomes 150. Fractions are cut off.
int32_t Raised(int32_t damage, float share) { return static_cast<int32_t>((share + 1) * float(damage)); }

void HurtFlag(EntityManager& entities, int32_t damage, CampEnum camp)
{
    BattleManager& battle = BattleManager::Instance();
    if (battle.StrongholdFlagHealth < 1) return;
    PlayerManager::Send("StrongholdFlagHaemalStrand");
    if (battle.SetFlagHealth(damage) > 0) return;
    PlayerManager::Send("CombatResultEvent", {int32_t{GateWallUpdate::FlagFell}, camp});
    entities.Each<>(With<CStrongholdFlag>(), [&](Entity flag) { entities.Add<Dead>(flag); });
}

void HurtWall(int32_t damage)
{
    BattleManager& battle = BattleManager::Instance();
    if (battle.cityWallHealth < 1) return;
    PlayerManager::Send("WallGateHaemalStrand");
    if (battle.SetCityWallHealth(damage) < 1) BattleManager::WallFalls();
}

// A fallen man keeps his Unit while he lies there, and an entity may be gone altogether, so all
// three are asked.
bool IsAlive(EntityManager& entities, Entity soldier)
{
    const Unit* unit = entities.Find<Unit>(soldier);
    return unit && unit->HP > 0 && !entities.Has<Dead>(soldier);
}

void HurtSoldier(EntityManager& entities, int32_t damage, const Hit& hit, Entity soldier)
{
    if (!IsAlive(entities, soldier)) return;
    if (PoolManager* pool = PoolManager::FindInstance())
        if (SceneObject* blood = pool->GetPool("Scene/Model/Effect/Liuxie"))
            blood->SetWorldPosition(entities.Get<Position>(soldier) + Vector3{0.2f, 0.6f, hit.bloodDepth});
    if ((entities.Get<Unit>(soldier).HP -= float(damage)) <= 0) Kill(entities, soldier);
    // Asked only now, because a shot can land after its shooter has died.
    if (!IsAlive(entities, hit.striker)) return;
    Unit& striker = entities.Get<Unit>(hit.striker);
    // Suck is a percentage of the rolled damage, even where the victim had less health left. With
    // 15 and 50 damage the striker gains 7, as 7.5 is cut off.
    striker.HP += std::trunc(striker.Suck / 100 * float(damage));
}
} // namespace

// Atk 200 with an `attact` of 150 gives 300, less Def 100 leaves 200. If the last Frac is 0.2, the
// factor is 0.896 and the result 179. A critical hit with CritDamage 50 would first raise 200 to
// 300. When Baf wins its roll, Def doesn't count.
int32_t Roll(Xorshift& dice, const CombatValues& attacker, int32_t attact, const CombatValues& target)
{
    if (target.Dodge >= dice.IntRoll()) return 0;
    float base = attacker.Atk * (float(attact) / 100) - (attacker.Baf >= dice.IntRoll() ? 0 : target.Def);
    // Armour that swallows the whole blow still lets a little through: 3 plus up to 4.
    if (base <= 0) base = dice.Frac() * 4 + 3;
    if (dice.Frac() < attacker.Crit * 0.01f) base *= attacker.CritDamage * 0.01f + 1;
    return static_cast<int32_t>(base * (dice.Frac() * 0.23000002f + 0.85f));
}

void Deal(EntityManager& entities, Xorshift& dice, const Hit& hit, Entity target)
{
    const Unit* unit = entities.Find<Unit>(target);
    if (!unit) return;
    const int32_t damage = Roll(dice, hit.values, hit.attact, *unit);
    const QuadrantEntity& who = entities.Get<QuadrantEntity>(target);
    if (who.objectKindEnum == ObjectKindEnum::StrongholdFlag)
        HurtFlag(entities, Raised(damage, float(hit.attWall) / 10000), who.typeEnum);
    else if (who.objectKindEnum == ObjectKindEnum::CityWall)
        HurtWall(Raised(damage, float(hit.attWall) / 100));
    else
        HurtSoldier(entities, damage, hit, target);
}

// Doesn't ask whether he is already dead, so the caller must, or the messages go out twice. Dead
// is what makes the other systems pass him over while he lies there.
void Kill(EntityManager& entities, Entity soldier)
{
    constexpr float lying = 10; // seconds
    const QuadrantEntity& who = entities.Get<QuadrantEntity>(soldier);
    PlayerManager::Send("DieBattleSoundEvent", {who.soldierTypeEnum});
    PlayerManager::Send("CombatUpdateSolierCountEvent",
                        {who.city, who.typeEnum, who.soldierTypeEnum, who.startPos, who.marchId});
    PlayerManager::Send("CombatResultEvent", {int32_t{GateWallUpdate::SoldierFell}, who.typeEnum});
    entities.Add(soldier, Dead{lying});
    ECSAnimation::PlayAnimForced(soldier, AnimatoinStatueEnum::DIE, AnimatoinDirEnum::Up);
}
} // namespace Ecs::Damage

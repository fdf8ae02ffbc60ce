/*
 * Builds the entities of a siege: soldiers, walls and the stronghold's flag. A soldier starts as
 * an ordinary figure, then gets values and skills from the tables, raised by his city's
 * technologies, along with empty buffers for his path, shots and blows. TakeSide comes last for
 * all three and stamps them with a side. GetRankOrderList stands apart and only works out places
 * in a formation.
 */
#include "city/entities/AddEntityManager.h"
#include "city/entities/SiegeComponents.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "save/RoleManager.h"

namespace Ecs
{
namespace
{
/// What a city's technologies give its soldiers, in percent.
struct SoldierBonus
{
    int64_t city;
    float Of(int32_t property) const { return RoleManager::Instance().GetSoldierBuff(city, property); }
    // Looked up once, when the bonus is built. Members are initialised in the order of their
    // declaration, so city has to stay above these: Of reads it.
    float LHP = Of(1), ATK = Of(2), DEF = Of(3), DOG = Of(9), BAF = Of(10), SPE = Of(21), ATS = Of(22);
};

// Health, attack, defence and speed grow by a share, while dodge and Baf gain plain points: a
// bonus of 20 turns 500 health into 600, but a dodge of 10 into 30. Health starts full.
Unit UnitOf(const horeProperty& row, const SoldierBonus& bonus)
{
    const float health = (1 + bonus.LHP / 100) * float(row.health);
    return {{.Atk = (1 + bonus.ATK / 100) * float(row.attack),
             .Def = (1 + bonus.DEF / 100) * float(row.defence),
             .Crit = float(row.crit),
             .CritDamage = float(row.crit_damage),
             .Speed = row.speed * (1 + bonus.SPE / 100),
             .Suck = float(row.suck_blood),
             .Dodge = float(row.dodge) + bonus.DOG,
             .Baf = float(row.baf) + bonus.BAF,
             .Hit = float(row.hit),
             .Absorb = float(row.absorb),
             .Reflex = float(row.reflex),
             .ChaseDis = row.cast_distance + bonus.ATS},
            health,
            health};
}

DynamicBuffer<SkillData> SkillsOf(const horeProperty& row, const SoldierBonus& bonus)
{
    DynamicBuffer<SkillData> skills;
    for (const skillProperty* skill : skillAsset::Instance().GetList(row.ID32()))
        skills.push_back({skill->ID32(), skill->hero_id, skill->skill_animation,
                          (1 - bonus.ATS / 100) * float(skill->skill_cd), 0, skill->dis_min, skill->dis_max,
                          skill->att_count, skill->effect, skill->effect_speed, skill->effect_delay_time, skill->attact,
                          skill->att_wall, skill->att_range});
    return skills;
}

/// One of neither side is nobody.
Entity TakeSide(Entity entity, int32_t state, QuadrantEntity who)
{
    EntityManager& entities = AddEntityManager::entityManager;
    who.positionType = FortressPositionType::FortressOut;
    who.typeEnum = state == 2 ? CampEnum::Enemy : CampEnum::Owner;
    if (state == 1) entities.Add<Owner>(entity);
    if (state == 2) entities.Add<Enemy>(entity);
    // State 1 is the player's side and 2 the enemy's. With any other, the entity still gets a
    // QuadrantEntity, but a blank one with city 0, and neither tag.
    entities.Add(entity, state == 1 || state == 2 ? who : QuadrantEntity());
    return entity;
}

/// The enemy's trained soldiers look like his others of the same arm, in red; an ally's like the player's own, in blue.
AnimatoinEnum LooksOf(AnimatoinEnum soldier, bool isEnemy)
{
    using enum AnimatoinEnum;
    // The place among the trained soldiers, counted from 0. They repeat the four arms in turn, so
    // rank 5 gives 5 % 4 = 1, the second look from SOLDIER20007 on. For kinds outside the range
    // the rank goes unused.
    const int32_t rank = static_cast<int32_t>(soldier) - static_cast<int32_t>(SOLDIER20011);
    if (!isEnemy) return InOwnColours(soldier);
    if (soldier < SOLDIER20011 || soldier > SOLDIER20022) return soldier;
    return AnimatoinEnum{static_cast<int32_t>(SOLDIER20007) + rank % 4}; // foot, bows, horse, engines
}

// Queries pick out an arm by these tags. Kinds not listed, such as Chariot, get none and are known
// only by their objectKindEnum.
void AddKindTag(EntityManager& entities, Entity entity, ObjectKindEnum kind)
{
    if (kind == ObjectKindEnum::Mauler) entities.Add<CInfantry>(entity);
    if (kind == ObjectKindEnum::Archer) entities.Add<CArcher>(entity);
    if (kind == ObjectKindEnum::Cavalry) entities.Add<CCavalryman>(entity);
    if (kind == ObjectKindEnum::Catapult) entities.Add<CCatapult>(entity);
    if (kind == ObjectKindEnum::WallSoldier) entities.Add<CWallSoldier>(entity);
}
} // namespace
} // namespace Ecs

Entity AddEntityManager::LoadSoldierEntity(Ecs::ObjectKindEnum objectKindEnum, AnimatoinEnum nameEnum, Vector3 pos,
                                           AnimatoinDirEnum dir, int32_t state, int32_t camp, int64_t city,
                                           int32_t marchId)
{
    using namespace Ecs;
    if (city == 0) Debuge::LogError(fmt::format("{}=城市加载了0=={}", state, NameOf(nameEnum)));
    // A soldier without a city is logged and not made, since his bonuses hang on it. LooksOf
    // changes the picture alone: the table row below and soldierTypeEnum still go by nameEnum.
    const Entity entity = city == 0 ? Entity() : LoadFigure(LooksOf(nameEnum, state == 2), pos, dir, nullptr);
    if (!entity) return entity;

    const horeProperty& row = horeAsset::Instance().GetProType(static_cast<int32_t>(nameEnum));
    const SoldierBonus bonus{city};
    // Add hands back the stored Unit, so the walking pace starts from the speed that already
    // includes the bonus.
    entityManager.Add(entity, MoveSpeed{entityManager.Add(entity, UnitOf(row, bonus)).Speed});
    entityManager.Get<CAnimationData>(entity).skillSpeed = bonus.ATS;
    entityManager.Add<PathFollow>(entity);
    entityManager.Add<InitiativeActtcter>(entity);
    // FollowCells asks for this buffer, so it has to exist from the start. While it is empty the
    // soldier stays where he is.
    entityManager.Add<DynamicBuffer<PathPosition>>(entity);
    entityManager.Add<DynamicBuffer<SkillRelease>>(entity);
    entityManager.Add<DynamicBuffer<CloseCombat>>(entity);
    // Without skills he gets no buffer at all rather than an empty one, so a query for SkillData
    // does not find him.
    if (auto skills = SkillsOf(row, bonus); !skills.empty()) entityManager.Add(entity, std::move(skills));
    AddKindTag(entityManager, entity, objectKindEnum);
    if (BattleType{camp} == BattleType::Defense)
        entityManager.Add<Defenders>(entity);
    else
        entityManager.Add<Offensive>(entity);
    return TakeSide(entity, state,
                    {.city = city,
                     .marchId = marchId,
                     .battleType = BattleType{camp},
                     .objectKindEnum = objectKindEnum,
                     .soldierTypeEnum = nameEnum,
                     .chaseMinDis = row.cast_mindistance,
                     .chaseDis = row.cast_distance,
                     .attactDis = row.act_distance,
                     .startPos = pos.Flat()});
}

Entity AddEntityManager::LoadCityWall(Vector3 pos, int32_t state, int32_t point)
{
    using namespace Ecs;
    // A wall is a target only: it gets PassivityActtcter, no path and no skills. Its Unit is all
    // zero at this point, health included.
    return TakeSide(entityManager.CreateEntity(Position{pos}, PassivityActtcter(), Ecs::Unit(), CCityWall{point}),
                    state, {.objectKindEnum = ObjectKindEnum::CityWall});
}

Entity AddEntityManager::LoadStrongholdFlag(Vector3 pos, int32_t state)
{
    using namespace Ecs;
    return TakeSide(entityManager.CreateEntity(Position{pos}, PassivityActtcter(), Ecs::Unit(), CStrongholdFlag()),
                    state, {.objectKindEnum = ObjectKindEnum::StrongholdFlag});
}

std::vector<Vector3> AddEntityManager::GetRankOrderList(Vector3 own, float direction, int32_t row, int32_t colum,
                                                        float w, float h)
{
    // Turns the whole block about own, by degrees against the clock.
    const Matrix turned = Matrix::Of({}, direction, {1, 1});
    std::vector<Vector3> slots;
    for (int32_t i = 0; i < row; ++i)
        for (int32_t j = 0; j < colum; ++j)
            slots.push_back(own + turned * Vector2{float(i) * w - float(row) * w / 2, -float(j) * h});
    // Nearest first, so that a troop too small for the block fills the places around own. In the
    // example, with one colum and no turn, the order is 0, -1, 1, -2: equal distances keep the
    // order in which they were made.
    std::ranges::stable_sort(slots, {}, [&](const Vector3& slot) { return (slot - own).Length(); });
    return slots;
}

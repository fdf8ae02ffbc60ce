/*
 * Runs the field of a siege: it brings soldiers in and counts them, mans the wall, picks places
 * for catapults and lets the wall fall. LoadInvadeSoldier and MinusWarSoldierNumble change the
 * counts through AddToCount, which also tells the display. The wall is manned apart from that:
 * LoadWallSoldier and NewLoadWallSoldier settle number, side and city, and ManPosts moves soldiers
 * from the reserve to the free posts. The catapult places and their taken flags are two lists that
 * share one index.
 */
#include "battle/siege/BattleManager.h"

#include "battle/siege/SiegeRecord.h"
#include "city/economy/SoldierRolls.h"
#include "city/entities/AddEntityManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/neighbours/Neighbour.h"
#include "city/paths/ZPathPoint.h"
#include "config/tables/UnitTables.h"
#include "config/tables/WorldTables.h"
#include "engine/scene/Scene.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"

// Values outside 1 to 10 are pulled to the nearer end: 0 gives GP_GreatWall1, and 12 gives the
// same as 10. The ten enumerators have to follow one another without a gap.
GameProgress BattleManager::GameProgressDict(int32_t outerCityScene)
{
    return static_cast<GameProgress>(GP_GreatWall1 + std::clamp(outerCityScene, 1, 10) - 1);
}

// For example 20003 gives 22003, while 20007 is out of range and gives 0.
int32_t BattleManager::SoldierIdToBuildId(int32_t soldierId)
{
    return soldierId >= 20001 && soldierId <= 20006 ? soldierId + 2000 : 0;
}

int32_t BattleManager::GetSoldierId(AnimatoinEnum animEnum)
{
    return horeAsset::Instance().GetProType(static_cast<int32_t>(animEnum)).ID32();
}

// The table's number is cast as it is, so the values of ObjectKindEnum have to agree with the kind
// column.
BattleManager::Kind BattleManager::GetSoldierKind(AnimatoinEnum animEnum)
{
    return Kind{horeAsset::Instance().GetProType(static_cast<int32_t>(animEnum)).kind};
}

void BattleManager::OnClear()
{
    catapultMoveUsePositions.clear();
    catapultMovePositions.clear();
    fortressPositionRanges.clear();
    BornAtPoints.clear();
    cityWallOutPosList.clear();
    strongholdEditor = StrongholdEditor::None;
}

void BattleManager::WallDead()
{
    AddEntityManager::entityManager.Each<>(With<Ecs::CCityWall>(), [](Entity) { Debuge::LogError("找到了"); });
    WallFalls();
}

// Only defenders who have both components and are not wall soldiers are set to FortressOut.
void BattleManager::WallFalls()
{
    EntityManager& entities = AddEntityManager::entityManager;
    entities.Each<>(With<Ecs::CCityWall>(), [&](Entity piece) { entities.Add<Ecs::Dead>(piece); });
    entities.Each<Ecs::QuadrantEntity>(With<Ecs::Defenders, Ecs::InitiativeActtcter>() | Without<Ecs::CWallSoldier>(),
                                       [](Entity, Ecs::QuadrantEntity& who)
                                       { who.positionType = Ecs::FortressPositionType::FortressOut; });
}

// With equal distances the earlier place wins: free places at 5, 3 and 3 give index 1. The flags
// must be at least as many as the places.
std::optional<size_t> BattleManager::NearestCatapultPlace(Vector2 pos, bool isTaken) const
{
    const auto distance = [&](size_t place) { return (catapultMovePositions[place] - pos).Length(); };
    std::optional<size_t> nearest;
    for (size_t place = 0; place < catapultMovePositions.size(); ++place)
        if (catapultMoveUsePositions[place] == isTaken && (!nearest || distance(place) < distance(*nearest)))
            nearest = place;
    return nearest;
}

std::optional<Vector3> BattleManager::GetCatapultMovePositions()
{
    if (catapultMovePositions.empty())
    {
        Debuge::LogError("the scene has no CatapultMovePosition");
        return std::nullopt;
    }
    const Vector2 place = catapultMovePositions[dice.places.Below(catapultMovePositions.size())];
    const float right = dice.places.Between(-2, 2);
    return place + Vector2{right, dice.places.Between(-2, 2)};
}

ZPathPoint* BattleManager::PathPoint()
{
    const std::vector<ZPathPoint*> found = Scene::Active().GetAll<ZPathPoint>();
    return found.empty() ? nullptr : found.front();
}

// A soldier is counted only once his entity exists, so a failed load leaves the number as it was.
void BattleManager::LoadInvadeSoldier(Kind kindEnum, AnimatoinEnum aEnum, Vector3 pos, AnimatoinDirEnum dir,
                                      int32_t state, int32_t camp, int64_t city, int32_t matchId)
{
    const Entity soldier = AddEntityManager::LoadSoldierEntity(kindEnum, aEnum, pos, dir, state, camp, city, matchId);
    if (!soldier) return;
    AddToCount(kindEnum, state, 1);
    ECSAnimation::PlayAnimForced(soldier, AnimatoinStatueEnum::IDLE, dir);
}

// The count never drops below 0 here, and at 0 no event is sent.
void BattleManager::MinusWarSoldierNumble(Kind kindEnum, int32_t state)
{
    if (GetWarSoldierNumble(kindEnum, state) > 0) AddToCount(kindEnum, state, -1);
}

// Any state but OwnSide counts as the enemy's. AddToCount makes the same test to choose its event,
// so the two have to change together.
OrderedMap<BattleManager::Kind, int32_t>& BattleManager::CountsOf(int32_t state)
{
    return state == OwnSide ? OwnWarSoldierNumbleDict : EnemyWarSoldierNumbleDict;
}

// The event follows the change, so that listeners read the new number.
void BattleManager::AddToCount(Kind kindEnum, int32_t state, int32_t change)
{
    CountsOf(state)[kindEnum] += change;
    if (state == OwnSide)
        PlayerManager::Send("CombatUpdateSolierCountToPlaneEvent");
    else
        PlayerManager::Send("CombatUpdateEnemySolierCountToPlaneEvent");
}

void BattleManager::LoadWallSoldier(Reserve& Soldiers)
{
    constexpr auto guard = AnimatoinEnum::CITYWALLSOLDIER;
    const StrongholdInfo& info = SiegeRecord::Info();
    Debuge::Log(fmt::format("城防位置={}", WallSoldierPositions.size()));
    // When the player defends, the number is what SoldierRolls gives for the guard's soldier id.
    if (!SiegeRecord::PlayerAttacks())
        return ManPosts(Soldiers, SoldierRolls::GetUserSoldier(GetSoldierId(guard), SoldierRolls::OutCity), guard,
                        OwnSide, SiegeRecord::ownCity);
    if (info.playerType != 0)
    {
        Debuge::Log(fmt::format("{}---城市", info.cityId));
        return NewLoadWallSoldier(Soldiers); // the reserve holds as many as he has
    }
    // For playerType 0 the neighbour's row names the look of the guards and its data their number.
    // Without such a city, or with an empty list in the row, nobody is posted.
    if (const auto city = Neighbour::Find(info.cityId); city && !city->row.wallsoldier.empty())
        ManPosts(Soldiers, city->data.wallsoldier, AnimatoinEnum{city->row.wallsoldier[0]}, EnemySide, info.cityId);
}

// The count is in effect unlimited, so free posts and the wall soldiers in the reserve set the
// number.
void BattleManager::NewLoadWallSoldier(Reserve& Soldiers)
{
    const StrongholdInfo& info = SiegeRecord::Info();
    ManPosts(Soldiers, INT32_MAX, AnimatoinEnum::CITYWALLSOLDIER, SiegeRecord::PlayerAttacks() ? EnemySide : OwnSide,
             info.playerType == 1 ? info.playerUseId : info.cityId);
}

// Taken posts are passed over before the count is touched. With a count of 2, three free posts and
// five wall soldiers in reserve, two posts are manned and the third ends the loop.
void BattleManager::ManPosts(Reserve& reserve, int32_t count, AnimatoinEnum nameEnum, int32_t state, int64_t city)
{
    const bool facesRight = ZLoadSceneManager::Instance().mCurGameProgress == GP_GreatWall2;
    const AnimatoinDirEnum dir = facesRight ? AnimatoinDirEnum::DownRight : AnimatoinDirEnum::DownLeft;
    const auto kindOf = [](const CombatSoldierInfo& soldier) { return GetSoldierKind(soldier.animEnum); };
    for (WallPosInfo& post : WallSoldierPositions)
    {
        if (post.isHave) continue;
        // The reserve may hold other kinds as well, so the first wall soldier in it is looked for.
        const auto next = std::ranges::find(reserve, Kind::WallSoldier, kindOf);
        if (count-- < 1 || next == reserve.end()) return;
        reserve.erase(next);
        const Entity soldier = AddEntityManager::LoadSoldierEntity(Kind::WallSoldier, nameEnum, post.pos, dir, state,
                                                                   static_cast<int32_t>(BattleType::Defense), city, 0);
        // A post whose soldier could not be made stays free for a later call.
        post.isHave = static_cast<bool>(soldier);
        ECSAnimation::PlayAnimForced(soldier, AnimatoinStatueEnum::IDLE, dir);
    }
}

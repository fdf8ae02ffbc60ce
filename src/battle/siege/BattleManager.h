#pragma once

#include "battle/siege/Xorshift.h"
#include "city/entities/SiegeComponents.h"
#include "framework/managers/ZManagerTemplate.h"
#include "framework/scene/GameProgress.h"

#include <optional>

class SceneObject;
class ZPathPoint;

/// What the player's next tap on a siege does.
enum class StrongholdEditor : int32_t
{
    None,      // selects one soldier
    PlaceIn,   // is passed on as "PlaceInSoldierEditoEvent"
    Move,      // nothing
    Selecting, // a drag selects all in its rectangle
    Order,     // sends those
    OneOrder,  // sends the one
    Skill1,    // drops a strike
    Skill2
};

/// A post on the wall, or the place of a defender's catapult.
struct WallPosInfo
{
    Vector2 pos;
    bool isHave = false; // somebody stands there
};

/// A soldier who waits for his turn.
struct CombatSoldierInfo
{
    int64_t cityId = 0;
    AnimatoinEnum animEnum{};
    int32_t marchId = 0;
};

/// The field of the siege that is being fought: the health of wall and flag, the places that the scene's markers have
/// named, and how many stand there. Who takes part stands in SiegeRecord.h.
class BattleManager final : public ZManagerTemplate<BattleManager>
{
public:
    using Kind = Ecs::ObjectKindEnum;
    using Reserve = std::vector<CombatSoldierInfo>;
    /// Whose a soldier is: the `state` of many calls.
    enum Side : int32_t
    {
        OwnSide = 1,
        EnemySide
    };

    /// For a city's `outer_city_scene`, 1 to 10.
    static GameProgress GameProgressDict(int32_t outerCityScene);
    /// The row of the camp that trains him; 0 for none.
    static int32_t SoldierIdToBuildId(int32_t soldierId);
    static int32_t GetSoldierId(AnimatoinEnum animEnum);
    static int32_t GetSoldierId(int32_t type) { return GetSoldierId(AnimatoinEnum{type}); }
    static Kind GetSoldierKind(AnimatoinEnum animEnum);

    StrongholdEditor strongholdEditor = StrongholdEditor::None;
    bool isGivenUp = false; // the player leaves it as soon as he is let in elsewhere
    // ---- The first waves
    int32_t soldierCount = 200, catapultCount = 10;
    int32_t defSoldierCount = 200, defCatapultCount = 10;

    /// They decide a siege. What else goes on meanwhile draws from the engine's Random.
    struct Generators
    {
        Xorshift closeCombat, harm, offensive, release, places;
    } dice;
    void Seed(uint32_t seed) { dice = {{seed}, {seed}, {seed}, {seed}, {seed}}; }

    // ---- Wall and flag. They stand while their health is 1 or more.
    int32_t StrongholdFlagMaxHealth = 0, StrongholdFlagHealth = 0;
    int32_t cityWallMaxHealth = 0, cityWallHealth = 0;
    Vector3 StrongholdFlagPosition, cityWallGatePosition;

    /// These take `hp` away and give what is left; 0 for what has fallen before.
    int32_t SetFlagHealth(int32_t hp) { return StrongholdFlagHealth < 1 ? 0 : StrongholdFlagHealth -= hp; }
    int32_t SetCityWallHealth(int32_t hp) { return cityWallHealth < 1 ? 0 : cityWallHealth -= hp; }
    /// Its pieces die, and it shelters the defenders no more.
    static void WallFalls();
    /// The same, brought down by the player's skill.
    static void WallDead();

    // ---- Places
    std::vector<Handle<SceneObject>> BornAtPoints; // of the attackers
    std::vector<Vector2> cityWallOutPosList;       // where they march while the wall stands
    std::vector<Vector2> catapultMovePositions;    // of their catapults
    std::vector<bool> catapultMoveUsePositions;    // which of those are taken
    Vector2 mDefendBornPoint;
    Vector3 mDefendMovePoint; // where the defenders gather
    std::vector<WallPosInfo> DefCatapultPutInPosList, WallSoldierPositions;
    std::vector<Vector2> fortressPositionRanges; // the corners of what the wall shelters
    Vector3 SoldierPointDir;

    /// Of the attackers' places that are taken, or of those that are free; none when there is no such.
    std::optional<size_t> NearestCatapultPlace(Vector2 pos, bool isTaken) const;
    /// Near the place of any attacking catapult; none when the scene has no such.
    std::optional<Vector3> GetCatapultMovePositions();
    /// The scene's way points; none without.
    static ZPathPoint* PathPoint();

    // ---- Soldiers. `camp` is a BattleType.
    void LoadInvadeSoldier(Kind kindEnum, AnimatoinEnum aEnum, Vector3 pos, AnimatoinDirEnum dir, int32_t state,
                           int32_t camp, int64_t city, int32_t matchId);
    /// Mans the wall from the defenders' reserve, with no more than they have.
    void LoadWallSoldier(Reserve& Soldiers);
    /// Mans the posts that have become free.
    void NewLoadWallSoldier(Reserve& Soldiers);

    /// On the field, without those on the wall.
    int32_t GetWarSoldierNumble(Kind kindEnum, int32_t state) { return CountsOf(state)[kindEnum]; }
    void MinusWarSoldierNumble(Kind kindEnum, int32_t state);
    OrderedMap<Kind, int32_t> OwnWarSoldierNumbleDict, EnemyWarSoldierNumbleDict;

private:
    void OnClear() override;
    OrderedMap<Kind, int32_t>& CountsOf(int32_t state);
    void AddToCount(Kind kindEnum, int32_t state, int32_t change);
    void ManPosts(Reserve& reserve, int32_t count, AnimatoinEnum nameEnum, int32_t state, int64_t city);
};

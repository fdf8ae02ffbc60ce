#pragma once

#include "battle/effects/LentEffect.h"
#include "battle/units/UnitTypes.h"
#include "engine/OrderedMap.h"
#include "framework/managers/ZBaseController.h"

#include <deque>
#include <functional>
#include <optional>
#include <unordered_map>

class MainUint;
class MapPointer;
class Unit;
class UnitSpawner;
class User;
enum class EAffect : int32_t;
enum class ECommandReply : uint8_t;
struct DamageFlyData;
struct Prot11009;
struct SkillDamageData;
struct SkillData;
struct M2C_MagicSkillByDamage;
struct M2C_UnitRecoverHp;
struct M2C_UnitRecoverMp;
struct M2C_UseMagicSkill;

/// Whose pictures a unit is drawn with.
namespace UnitFamily
{
inline constexpr int32_t person = 1, monster = 2, npc = 3;
}

/// Has the units of a scene, steps their world once a frame, and is the door through which the server and the player
/// reach them. What is done to an id without a unit does nothing.
class ZTInput final : public ZBaseController<ZTInput>
{
public:
    ZTInput();
    ~ZTInput() override;
    void End() override;
    void OnUpdate() override;

    // ---- The units (ZTInput.cpp)
    OrderedMap<int64_t, std::shared_ptr<Unit>> UIDUnitDict;
    std::vector<Handle<Unit>> OwnerUnitList; // camps A, E and F
    std::vector<Handle<Unit>> EnemyUnitList; // camp B

    Unit* GetUnit(int64_t entityId) const;
    /// The same, and none in a scene without units.
    static Unit* FindUnit(int64_t entityId);
    /// Without the player's character.
    std::vector<Unit*> GetUnitList(EBattleCamp camp) const;
    /// The player's own character, on a tile map; none in a battle.
    MainUint* mainUint() const;

    /// Ids and tags for what the client makes up itself.
    static int64_t GetGUID();
    static int64_t GetGameTag();

    /// `type` is a UnitFamily. None for a kind that has no class, or without a scene object.
    Unit* AddUint(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType,
                  const ZTransform& placement);
    // From their records.
    void LoadMainUnit();
    void LoadHeroUnit(int64_t entityId);
    void LoadWarBeastUnit(int64_t entityId);
    Unit* LoadSoldierUnit(int64_t entityId); ///< none when it is there already
    void LoadMonUnit(int64_t entityId);
    void LoadBaseCampUnit(int64_t entityId);

    void DestoryUnit(Unit& unit);
    void DeleteUnit(Unit* unit);
    void HandDeleteAllUnit();
    /// For the unit itself, when it goes. Its memory stays until the frame's end.
    void DeleteUnitDict(int64_t entityId);

    // ---- What the server reports (UnitReports.cpp)
    void UnitDamage(int64_t entityId, int32_t dmgType, int64_t dmgValue, int64_t resultValue, int64_t attackId,
                    int64_t tag);
    void UnitDodge(int64_t entityId);
    void UnitFlyAddHp(int64_t entityId, int32_t value, Unit* attacker);
    void UnitFlyAddMp(int64_t entityId, int32_t value, Unit* attacker);

    // To where its record is.
    void UintWalkToTargetPoint(const User& user);
    void UintRunToTargetPoint(const User& user);
    void PlayerMovePositionSucceed();
    void PlayerMovePositionLose();
    void UnitMoveSucceed(int64_t entityId);
    void UnitMoveLose(int64_t entityId);

    void ChangeUnitDir(int64_t entityId, int32_t dir); ///< and it may attack again
    void OnUnitTurn(int64_t entityId, int32_t dir);
    void UnitOnReborn(int64_t entityId);
    void ChagentMonsterState(int64_t entityId, int32_t state);

    /// A direction from the server; one that is none is logged and taken as 0.
    static int32_t CheckedDirection(int32_t dir);
    static EAffect GetMainPlayerCampState(EBattleCamp camp);

    // ---- Casts, and their results that wait for the impact (SkillResults.cpp)
    std::vector<int64_t> skillDamageDataList; // tags
    bool IsListedTag(int64_t tag) const;
    /// Takes the tag off that list; false when it wasn't there.
    bool TakeListedTag(int64_t tag);

    void CheckPlayerSkillAttack(const M2C_UseMagicSkill& message);
    void PingAttack(int64_t entityId, int32_t orien, int64_t tag);
    void AddSkillFlyData(const M2C_MagicSkillByDamage& record);
    void AddSkillFlyData(const M2C_UnitRecoverHp& record);
    void AddSkillFlyData(const M2C_UnitRecoverMp& record);
    /// Plays and forgets all that waits under the tag.
    void ShowDamage(int64_t tag, const SkillData* skillData, Unit* owner, Unit* target);

    // ---- The skills that the player has chosen (SkillChoice.cpp). 0 is none.
    int32_t selectSkillID = 0;     // for the next click
    int32_t autoAttackSkillID = 0; // again and again
    int32_t changetSkillID = 0;    // once, as soon as it can be
    std::vector<int32_t> on_off_skillID;
    Vector2 mousePosition;                // the middle of the cell that was clicked last
    std::function<void()> WaitMoveAction; // a move that waits for the end of a skill

    Handle<Unit> selectHero; // in a battle
    int32_t selectHeroSkillID = 0, selectGroupHeroSkillID = 0;
    int64_t clickSelectUnitId = 0;

    ECommandReply OnCastSkill(int32_t skillId);
    void UpdateAutoAttackSkill();
    int32_t GetCantUseOnOffSkill() const;
    void SetClickSelectUnit();
    void PlayerDeadGrayed() { selectSkillID = 0; }

    // ---- Skills and their sounds from the table (SkillRecords.cpp)
    static SkillData NewSkillData(int32_t skillId, int32_t pos, int32_t lv); ///< of the player's character
    /// Of all others. One without a row is a plain blow of that id.
    static SkillData GetOtherSkillData(int32_t skillId, int32_t lv);
    static SkillData GetHeroSkillData(int32_t skillId, int32_t lv);
    static SkillData AddStormSkill(int32_t skillId);
    static std::string MusicName(int32_t id, int32_t index, int32_t sex);
    static bool IsLocalPlayMusic(int32_t id, int32_t index);

    // ---- Moving the character, and where to (CharacterOrders.cpp). Points are the world's.
    void Move(Vector2 to, bool isRun, UnitMoveType moveType, bool isEffect);
    /// The same along a path that is found first.
    void HandMove(Vector2 to, bool isRun, UnitMoveType moveType);
    /// Whether the character may take an item from his cell now.
    bool CheckItemFall() const;
    /// A free cell up to `count` cells away in that direction or, for three or more, in one beside it.
    static std::optional<Vector2> MovePosition(Vector2 from, int32_t count, int32_t orien);
    /// In that direction only, and before its first obstacle.
    static std::optional<Vector2> NextMovePosition(Vector2 from, int32_t count, int32_t orien);
    /// Of the free cells that lie closest around `end`, the one nearest to `start`.
    static std::optional<Vector2> FindPathFindMinPos(Vector2 start, Vector2 end);

    /// The ring under the character's target.
    void SelectUnitEffect(SceneObject& effectNode, EActorType unitType);
    void CancelSelectUnitEffect();

private:
    Unit* LoadUnit(int64_t entityId, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);
    void LoadOrRevive(int64_t entityId, EActorType actorType);
    Unit* LoadTroop(int64_t entityId, EActorType actorType);
    void UpdateUnits();
    SkillDamageData& ResultsOf(int64_t tag);
    void StopAutoAttackSkill(Vector2 to, bool isRun, UnitMoveType moveType);
    void CastQueuedSkill(MainUint& me);
    void CastAutomatically(MainUint& me);
    bool IsAiming(UnitMoveType moveType) const;
    void LoadMovePosClickEffect(UnitMoveType moveType);

    Handle<Unit> character;
    std::unique_ptr<UnitSpawner> spawner; // makes the units of a tile map as they come into view
    std::unique_ptr<MapPointer> pointer;
    std::unordered_map<int64_t, std::shared_ptr<SkillDamageData>> skillDamageDataDict;
    LentEffect selectUnitObje, ClickMapEffectObj;

public:
    bool IsExistsMe() const { return mainUint() != nullptr; }
    static int32_t GetRandomGUID();
    Unit* LoadCityNpcUnit(int64_t entityId, int32_t proId);
    /// A soldier of the city, who sets out for the fifth of the way points, in the world, after four seconds.
    Unit* LoadSolider(int32_t modid, EBattleCamp camp, EJobType job, Vector2 place, const std::vector<Vector2>& path);
    /// It goes in one of the next frames.
    void UnitLeaveSight(int64_t entityId);
    void UnitAddHp(int64_t entityId);
    void UnitAddMp(int64_t entityId);
    void UnitOtherHp(int64_t entityId);
    void UnitOtherMp(int64_t entityId);
    void UnitUnderAttack(int64_t entityId);
    void ChagenPlyaerAttValue(int64_t entityId, int32_t attId, int64_t value);
    void AddUnitBuff(int64_t entityId, int32_t attType);
    void RemoveUnitBuff(int64_t entityId);
    void InformUnitFrenzy(int64_t entityId);
    void InformUnitMorphEntity(int64_t entityId, uint32_t maxHp);
    void SceneRandomMove(int64_t entityId, float x, float y);
    void ChagenPetUnitPos(int64_t entityId);
    void UnitMomentAttack(int32_t nMagicId, int64_t entityId, int64_t targetId, Vector2 targetPos, Vector2 movePos,
                          int32_t attackDir);
    void PlayDeadAnim(int64_t entityId);
    void UnitAttackChagenColor(int64_t entityId);
    void ChangeNpcDirAction(int64_t entityId, int32_t dir, int32_t action);
    void ChagenUnitColor(int64_t entityId);
    void ChangeNpcName(int64_t entityId) { ChagenUnitColor(entityId); }
    void ChagenPlayerTitle(int64_t entityId);
    void ChagenMonUnitAndMonBaby(int64_t entityId, EActorType type);
    void ChagenPetUnitLv(int64_t entityId);
    /// Has the character carve a dead monster.
    bool UnitCutMeat(int64_t entityId);
    void MiningResult(int64_t entityId, int32_t isSucceed);
    static EAffect GetCampState(EBattleCamp own, EBattleCamp other);
    /// The skill's effect at those points of the world, a moment later.
    void UnitUseSkillEffects(int32_t nMagicId, std::vector<Vector2> listMapPoint, int64_t tag);
    void AddSkillFlyData(const DamageFlyData& record);
    void AddSkillFlyData(const Prot11009& record);
    SkillDamageData* GetSkillDamageData(int64_t tag) const;
    void RemoveSkillDamageData(int64_t tag);
    ECommandReply OnCastSkill(ESkillPos slot);
    void AutoAttackSkill();
    void OnOffSkill(int32_t skillId);
    bool GetOnOffSkillStatue(int32_t skillId) const;
    void AddSkillItem(int32_t index, int32_t skillId);
    /// Turns and steps towards the pointer.
    void RoleAngleDelta(bool isRun);
    bool GetPlayerCurOrientation() const;
};

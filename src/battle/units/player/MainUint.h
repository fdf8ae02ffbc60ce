#pragma once

#include "battle/units/player/PlayerUint.h"

/// The player's own character. It walks a path step by step, and the server confirms each. Cells are Vector2Int here,
/// points of the world Vector2.
class MainUint final : public PlayerUint
{
public:
    using PlayerUint::PlayerUint;
    void Update() override;

    // ---- Setting out and stopping (MainUintPaths.cpp)
    using Path = std::vector<Vector2Int>; // from the cell where it stands
    void OnPursue(const RTCommand& command) override;
    void SetDestPosition(Path path, UnitCallback callback);
    void SetOnFinished(UnitCallback callback) { mOnFinished = std::move(callback); }
    /// In the place of the rest of its path, when this step ends.
    void ChagenFindWay(UnitCallback action);
    /// When this step ends.
    void StopPathFinding() override { isStop = true; }
    void StopFindingPath() override;
    void SceneRandomMove(const Vector3& pos) override;
    /// True when a new path MAY be sought.
    bool IsCantFingPath(bool isRun) const;
    /// The furthest place that can be stood on, up to so many cells from a point in one direction.
    static Vector2 MovePosition(int32_t steps, int32_t direction, Vector2 from);

    // While a direction is held, by the pointer or the joystick.
    void FindHandMouseMoveAction() { MoveByHand(UnitMoveType::Press); }
    void SetHandUIMoveAction() { MoveByHand(UnitMoveType::UiPress); }

    // ---- Its steps (MainUintSteps.cpp)
    /// The server's answer to one.
    void MovementState(bool ok);
    /// The same for an answer that names no cell: its record goes where the step leads.
    void MovementState1(bool ok);
    /// Gives up, and is where its record says.
    void MoveLose();
    bool isBeginWaitMove = false; // a step has no answer yet

    // ---- Fighting, and the rest (MainUint.cpp)
    void OnUseSkill(const USCommand& command) override;
    using Unit::UseSkillAction;
    /// The one that has waited for the end of a step.
    void UseSkillAction();
    void StopUseSKill();
    /// With each call the next of those nearby, from the nearest on.
    void RandomSelectEnemyTarget(EActorType type);
    float WarDistance() const override { return AttackDistance(nullptr); }
    float AttackDistance(const Unit*) const override { return 1000; } ///< its skills have their own
    bool IsMining() const override { return isMining; }
    /// With `wait`, at the end of its path.
    void Mining(bool wait, Vector2 rock);

    void OnIdle() override;
    void OnWar(const PFWCommand& command) override;
    void OnDead(const DECommand& command) override;
    void OnReborn(const RBCommand& command) override;
    void Clear() override;
    using Unit::AddHp, Unit::AddMp;
    void AddHp() override;
    void AddMp() override;
    void PlayerUpgrade(int32_t level) override;
    void SetSafeArea(Vector2) override {}

    void UpdateSprite(UnitLayer layer, const SpritePtr& sprite, Vector2 pos, float scale) override;
    void SetLayer() override;
    void EquipWeapon(int32_t id, int32_t effectId) override;
    /// Wears what its record says, and nothing else.
    void ResetModelClothes();
    float SettingAnimMoveSpeed() const override { return moveScale; }
    float SettingAnimMagicSpeed() const override { return magicScale; }
    float SettingAnimAttackSpeed() const override { return attackScale; }
    float moveScale = 1, attackScale = 1, magicScale = 1;

protected:
    void Init() override;
    void InitUnitData() override;
    void InitSkill() override;

private:
    Vector2Int RecordCell() const;
    void FollowAfterStep(const RTCommand& command);
    std::optional<Vector2> GoalOf(const RTCommand& command) const;
    void Seek(Vector2 goal, const RTCommand& command);
    void MoveByHand(UnitMoveType type);
    /// In the held direction; empty when that is blocked.
    Path HandPath() const;
    bool BeginMove(UnitMoveType type);
    void AddHandMovementPoint();

    void Walk();
    void MoveState();
    bool MayRunOn() const;
    void MoveTargetPosition(size_t index, bool isRun);
    void SendMovePro(bool isRun);
    void AdvanceRecord() const;
    float StepSeconds(bool isRun) const { return isRun ? mUnitData.run_cd : mUnitData.walk_cd; }
    double SecondsSinceAnswer() const;
    void EndStep();
    void GoOn();
    void FinishPath();
    void FindWayFinish();
    void MoveFinished();
    void ForgetPath();

    void InitFallWaitTime();
    void CheckItemFall();

    Path paths;
    size_t nextIndex = 0;               // the cell of this step or the next
    std::optional<Vector2> Destination; // of the last step on this path
    int32_t mOrientation = 0;
    bool currIsRun = false;
    double moveSucceedTime = -1000; // when the step was asked for, then when it was granted
    SentRequest moveRequest;
    bool isStop = false;
    bool isWait = false; // a move or a skill waits for the end of the step
    UnitCallback mOnFinished, mFindWayAction, WaitUseSkillAction, MiningCallBack;
    int32_t npcIndex = 0; // steps until the screen is told again
    UnitMoveType mTempMoveType = UnitMoveType::None;
    Vector2 findPathTarget;    // of a long way
    double fandPathTimer = -1; // when it last took that up again

    bool isMining = false; // it holds a pick
    size_t findTargetIndex = 0;
    float fallWaitTime = 0, useFallWaitTime = 0.5f, fallMaxWaitTime = 0.5f; // seconds between looks for dropped items
};

#pragma once

#include "battle/control/CombatAIState.h"
#include "framework/managers/ZManagerTemplate.h"
#include "records/online/States.h"

#include <memory>
#include <string>

struct Touch;
struct W2C_StartReadyBattle;

/// The battle that the player enters, or was in last.
struct StartReadyBattle
{
    int32_t ProId = 0;    // its row in Map_Data
    int32_t X = 0, Y = 0; // the cell that is shown first

    int64_t key = 0;
    int64_t Start = 0, End = 0; // the server's seconds
    WarState State = WarState::None;
    std::string OwnName, OtnName, OwnUserName, OtnUserName;
    int32_t OwnNum = 0, OtnNum = 0, OwnIcon = 0, OtnIcon = 0, OwnQuality = 0, OtnQuality = 0;
    int32_t Camp1 = 0, Camp2 = 0, MyCamp = 0, MonId = 0, WinLose = 0;

    /// One that has begun already goes on by itself.
    void Init(const W2C_StartReadyBattle& message);
};

/// The player's side of a battle: what it is, its control, and the box with which he selects units.
class BattleManage final : public ZManagerTemplate<BattleManage>
{
public:
    StartReadyBattle mStartReadyBattle;
    std::shared_ptr<CombatAIState> mCombatAIState; // none outside a battle
    bool IsShowHp = true;
    double mUseSkillTime = 0; // real seconds until which the joystick waits

    /// Whether there is a battle, and it has started.
    static bool IsStartCombat();
    void InitScene(bool show) { IsShowHp = show; }
    /// The joystick's step, or the box's.
    void Update();
    /// Without `follow` the box goes.
    void CancelCamFollowFactor(bool follow);

private:
    void OnClear() override { mCombatAIState.reset(); }
    void DrawBox(const Touch& finger);
    void SelectBox(Vector2 endPoint);

    Vector2 startPosition; // of the box, in the world
    double selectTime = 0;
};

#pragma once

#include "battle/effects/LentEffect.h"
#include "battle/units/UnitTypes.h"
#include "engine/scene/Handle.h"

#include <vector>

class Unit;

/// How one battle stands for the player: whether it runs, which of his units he has selected, and his orders to them.
class CombatAIState
{
public:
    bool IsReadyCombat = true; // it is being prepared
    bool IsStartCombat = false, IsEndCombat = false;
    EAIMode AIMode = EAIMode::Hand;
    bool IsSelectAll = true; // the selected units follow the hero whom the joystick steers

    bool IsStart() const { return IsStartCombat; }

    // ---- The selection. Only units of camp E get into it.
    std::vector<Handle<Unit>> SecletUnits;
    bool IsHaveSeclet() const { return !SecletUnits.empty(); }
    void Add(Unit* unit);
    /// In the place of those that were selected; not under the joystick.
    void AddSelect(const std::vector<Unit*>& units);
    void AddSelect(Unit* unit) { Add(unit); }
    /// One more, only under the joystick.
    void AddJoySelect(Unit* unit);
    void RemoveSelect(int64_t guid);

    // ---- Orders to the selection
    void SelectEnemy(Unit& enemy);
    /// Unless it comes from a button, the place under the pointer is marked.
    void Move(Vector2 cell, bool isButton);
    void AllAwaitOrders();
    void SettingHandState(EAIMode mode);

    /// Once a frame under the joystick (JoystickSteps.cpp).
    void Update();

private:
    /// A list of their own, without those that are gone.
    std::vector<Unit*> Selected() const;
    void LoadMovePosClickEffect();

    LentEffect selectUnitObje;
};

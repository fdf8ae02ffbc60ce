#pragma once

#include "battle/units/UnitTypes.h"

#include <string>

class Driver;

/// The driver's fingers on a battlefield or a tile map. Cells are those of MapManage. On a battlefield, what is out of
/// view or behind a control is first brought to the middle of the screen.
class BattleDriver
{
public:
    explicit BattleDriver(Driver& driver) : driver(driver) {}

    /// The ids of those whom SetUpTileMap puts there.
    static constexpr int64_t character = 9001, villager = 9002, monster = 9003;
    /// Leaves the city for the village, with the player's character in its safe area, an NPC and a monster. In the
    /// temple the client works out the blows itself.
    void SetUpTileMap(bool isTemple);
    /// The record of one more, who appears when he is in view. `row` is in the table of his kind.
    static void Add(int64_t entityId, EActorType kind, int32_t row, Vector2Int cell);

    void TapCell(Vector2Int cell);
    void Drag(Vector2Int from, Vector2Int to);
    /// Where its card takes the finger.
    void TapUnit(int64_t entityId);
    /// As JSON: [{"id":5,"kind":"HERO","camp":"E","cell":[7,12],"hp":900,"state":"FSM_IDLE"}]
    static std::string TellUnits();

private:
    Vector2 Reach(Vector2 point);

    Driver& driver;
};

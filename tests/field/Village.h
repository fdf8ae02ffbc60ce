/*
 * Puts a test into a running city and lets it steer the player's character by taps on cells. The
 * constructor starts the driver, enters the city and only then sets up the tile map; afterwards
 * TearDown fails a test that has left collected failures behind.
 */
#pragma once

#include "app/BattleDriver.h"
#include "app/Driver.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/tiles/MapMain.h"
#include "battle/units/player/MainUint.h"
#include "config/DataManager.h"
#include "engine/Failures.h"

#include <gmock/gmock.h>

class VillageTest : public testing::Test
{
protected:
    VillageTest()
    {
        driver.Begin();
        driver.EnterCity();
        fingers.SetUpTileMap(false);
    }
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    static MainUint& Me() { return *Handle(ZTInput::Instance().mainUint()); }
    static size_t Shown(TilePictures::Kind kind) { return MapMain::Instance().pictures.Count(kind); }
    void WalkTo(Vector2Int cell)
    {
        fingers.TapCell(cell);
        driver.Step(4);
    }

    Driver driver;
    BattleDriver fingers{driver};
};

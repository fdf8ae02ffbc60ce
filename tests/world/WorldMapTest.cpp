#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "common/Requests.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/F2C_HeroInSituRemain.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/F2C_RecallHero.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "server/Guest.h"
#include "world/Journeys.h"
#include "world/roles/ZRInput.h"
#include "world/scene/WorldSites.h"
#include "world/scene/WorldTiles.h"

#include <gtest/gtest.h>

class WorldMapTest : public testing::Test
{
protected:
    WorldMapTest() { Play({"enter", "rich", "world 100 100"}); }

    void Play(std::initializer_list<const char*> lines)
    {
        for (const char* line : lines) DriverCommands::Run(driver, line);
    }
    HeroState State() const { return HeroState{city.mHeroInfoList[0]->state}; }

    Driver driver;
    CityManage& city = CityManage::Instance();
};

TEST_F(WorldMapTest, IsDraggedCrossedLeftAndEnteredAgain)
{
    driver.Move({700, 400}, {400, 400});
    EXPECT_GT(Camera::Main()->Object().WorldPosition().x, WorldManage::CellToWorld(102, 100).x);
    const size_t sprites = WorldTiles::Instance().SpriteCount();
    for (int32_t x = 200; x <= 4000; x += 200)
    {
        const Vector2 place = WorldManage::CellToWorld(x, x / 2);
        Journeys::LoadWorldScenen(place.x, place.y);
        driver.Step(0.05f);
    }
    EXPECT_LT(WorldTiles::Instance().SpriteCount(), 2 * sprites);

    PlayerManager::MoveToScene(GP_City);
    driver.Step(3);
    EXPECT_FALSE(WorldManage::FindInstance());
    Play({"world 100 100"});
    EXPECT_TRUE(city.GetMapCity(city.mUserData.uid)->go);
    EXPECT_EQ(WorldSites::PictureOf(MapCity{{.eraId = 3, .cityShape = "../secret"}}), "World/city_13");
}

TEST_F(WorldMapTest, AMarchIsSeenHaltedAndRecalled)
{
    Play({"tapworld 103 101", "show LandInfoPanel", "press LandInfoPanel/F_TypeBtn[0]", "show MarchPanel",
          "press MarchPanel/F_SafariBtn", "step 1"});
    driver.SkipHours(25.0 / 3600);
    EXPECT_EQ(driver.Other("王安").Ask(C2F_InformWorldBuildins{.x = 100, .y = 100}).heros.size(), 1u);
    EXPECT_TRUE(ZRInput::Instance().GetRole(city.mHeroInfoList[0]->id));

    ZCommonFunction::Send(C2F_HeroInSituRemain{.heroId = city.mHeroInfoList[0]->id});
    Play({"step 0.5", "skip 1", "step 0.5"});
    EXPECT_EQ(State(), HeroState::OutCityIdle);
    EXPECT_LT(city.mHeroInfoList[0]->x, 103);
    ZCommonFunction::Send(C2F_RecallHero{.heroId = city.mHeroInfoList[0]->id});
    Play({"step 0.5", "skip 1", "step 0.5"});
    EXPECT_EQ(State(), HeroState::InCityIdle);
    EXPECT_FALSE(ZRInput::Instance().GetRole(city.mHeroInfoList[0]->id));
}

TEST_F(WorldMapTest, HuntingAndGatheringBringGoodsAndReports)
{
    for (const auto& [type, row] : {std::pair{MarchType::WorldAttMon, 1}, {MarchType::ResGather, 61}})
    {
        const int32_t gold = city.mUserData.gold;
        ZCommonFunction::Send(C2F_HeroMoveTargetPos{
            .heroId = city.mHeroInfoList[0]->id, .inputFood = 700, .type = static_cast<int32_t>(type), .cityId = row});
        Play({"step 0.5", "skip 0.2", "step 0.5"});
        EXPECT_EQ(State(), HeroState::InCityIdle);
        EXPECT_GT(city.mUserData.gold, gold);
    }
    Play({"server refuse C2S_DelectSLGEvent", "open SlgEventInfoPanel", "show SlgEventInfoPanel",
          "press SlgEventInfoPanel/F_AllBtn", "step 0.5", "press SlgEventInfoPanel/F_DeleteBtn", "step 0.5"});
    EXPECT_EQ(city.eventDataList.size(), 2u);
    Play({"server refuse C2S_DelectSLGEvent 0", "press SlgEventInfoPanel/F_DeleteBtn", "step 0.5"});
    EXPECT_TRUE(city.eventDataList.empty());
}

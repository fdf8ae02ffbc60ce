/*
 * Checks how the client turns cells into world positions and back, when it asks for the map's
 * contents, and how cities, unions and temples are added and removed. These live in dictionaries
 * of the CityManage singleton and also mark cells of the WorldManage component, so the tests look
 * at both.
 */
#include "world/WorldObjects.h"

#include "app/Driver.h"
#include "engine/scene/SceneObject.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"
#include "world/Journeys.h"
#include "world/WorldManage.h"

#include <gmock/gmock.h>

using namespace WorldObjects;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

TEST(WorldManageTest, APointLiesInItsCell)
{
    EXPECT_EQ(WorldManage::GetMapTileToWorld({0, 1}), (Vector2{0.74f, -0.81f}));
    EXPECT_EQ(WorldManage::GetMapWorldToTile({0, 0}), (Vector2Int{0, -1}));
    EXPECT_EQ(WorldManage::GetMapWorldToTile({-1, -1}), (Vector2Int{0, 2}));
    // A point up to 0.3 sideways or 0.15 up or down from the centre still belongs to the cell,
    // also far out, where float rounding is coarser.
    for (const Vector2Int cell : {Vector2Int{0, 0}, {3, 1}, {10, 4}, {1777, 1001}, {4000, 2000}})
        for (const Vector2 aside : {Vector2{}, {0.3f, 0}, {-0.3f, 0}, {0, 0.15f}, {0, -0.15f}})
            EXPECT_EQ(WorldManage::GetMapWorldToTile(WorldManage::GetMapTileToWorld(cell) + aside), cell);
}

class WorldObjectsTest : public testing::Test
{
protected:
    static WorldManage& MakeWorld() { return SceneObject::Create("World").Add<WorldManage>(); }

    Driver driver;
    CityManage& city = CityManage::Instance();
};

TEST_F(WorldObjectsTest, AreAskedForWhereTheWorldMapIsShown)
{
    driver.EnterCity();
    ZLoadSceneManager::Instance().mCurGameProgress = GP_World;
    const Vector2 place = WorldManage::GetMapTileToWorld({10, 3});
    // Without a WorldManage this may not ask for the map's contents. With one, the same call sends
    // a single request, its position turned back into cell 10, 3.
    Journeys::LoadWorldScenen(place.x, place.y);
    EXPECT_THAT(driver.TakeRequests(), Not(Contains(HasSubstr("C2F_InformWorldBuildins"))));
    MakeWorld();
    Journeys::LoadWorldScenen(place.x, place.y);
    EXPECT_THAT(driver.TakeRequests(), testing::ElementsAre(HasSubstr(R"("x":10,"y":3)")));
}

TEST_F(WorldObjectsTest, CitiesAndUnionsComeAndGoWithTheMap)
{
    AddMapCity({{.uid = 7}});
    AddWorldUnionInfo({.UnionName = "桃园"});
    EXPECT_TRUE(city.mapCityDict.empty() && city.worldUnionDict.empty());

    WorldManage& world = MakeWorld();
    const Handle<SceneObject> walls = &SceneObject::Create("Walls"), hall = &SceneObject::Create("Hall");
    // Lord 7's second castle replaces his first and clears the mark at 1, 2. Barracks 70 has the
    // same uid but an entry of its own, so with lord 8 there are three.
    AddMapCity({{.x = 1, .y = 2, .uid = 7}});
    AddMapCity({{.x = 3, .y = 4, .uid = 7}, walls});
    AddMapCity({{.x = -1, .y = 4, .uid = 8}});
    AddWorldUnionInfo({.UnionName = "桃园", .go = hall});
    AddMapCity({{.x = 5, .y = 4, .uid = 7, .barracksId = 70}});
    EXPECT_EQ(city.mapCityDict.size(), 3u);
    EXPECT_EQ(city.GetMapCity(7)->x, 3);
    EXPECT_EQ(world.Marks(3, 4)->cityUid, 7);
    EXPECT_TRUE(city.GetUnionCity("桃园"));

    RemoveMapCity();
    RemoveWorldUnion();
    EXPECT_FALSE(walls || hall || city.GetMapCity(7) || city.GetUnionCity("桃园"));
    EXPECT_EQ(world.Marks(3, 4)->cityUid, 0);
    EXPECT_EQ(world.Marks(1, 2)->cityUid, 0) << "where the replaced one stood";

    // The dictionary belongs to the singleton and outlasts the world, so destroying the world has
    // to empty it.
    AddMapCity({{.uid = 7}});
    world.Object().Destroy();
    EXPECT_TRUE(city.mapCityDict.empty());
}

TEST_F(WorldObjectsTest, TemplesTakeTheirCells)
{
    WorldManage& world = MakeWorld();
    const WorldCellMarks& cell = *world.Marks(5, 6);
    // Marked by hand, so RemoveMapTemple must leave it alone while it clears the temple's own
    // cell.
    world.Marks(9, 9)->isCity = true; // a trading city
    AddMapTemple({.x = 5, .y = 6, .uid = 8, .templeId = 40});
    EXPECT_TRUE(cell.isCity && cell.templeId == 40 && city.GetMapTemple(40));
    RemoveMapTemple();
    EXPECT_FALSE(cell.isCity || cell.templeId != 0 || city.GetMapTemple(40));
    EXPECT_TRUE(world.Marks(9, 9)->isCity);

    // In this mode only the user's own temple is kept: 40 belongs to uid 8 and is dropped, 41
    // stays.
    ZEngine::Instance().gameOperation = GameOperation::Alone;
    AddMapTemple({.uid = 8, .templeId = 40});
    AddMapTemple({.uid = city.mUserData.uid, .templeId = 41});
    EXPECT_FALSE(city.GetMapTemple(40));
    EXPECT_TRUE(city.GetMapTemple(41));
}

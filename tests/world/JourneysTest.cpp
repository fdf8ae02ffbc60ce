/*
 * Checks that a journey to the world or to a battle counts as finished on return when that scene
 * already stands, and that the world's camera moves to the given x and y at a depth of -1000.
 */
#include "world/Journeys.h"

#include "engine/drawing/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"

#include <gtest/gtest.h>

TEST(JourneysTest, WithinTheSceneThatStands)
{
    auto& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.isMain = true;
    GameProgress& present = ZLoadSceneManager::Instance().mCurGameProgress;

    present = GP_World;
    Journeys::LoadWorldScenen(3, 4);
    EXPECT_TRUE(CityManage::isInitSceneFinish);
    EXPECT_EQ(camera.Object().WorldPosition(), (Vector3{3, 4, -1000}));

    present = GP_Battle;
    Journeys::LoadBattleScenen();
    EXPECT_TRUE(CityManage::isInitSceneFinish);
    Scene::Clear();
}

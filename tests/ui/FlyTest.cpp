#include "app/Driver.h"
#include "assets/PoolManager.h"
#include "engine/Scene.h"
#include "framework/window/ZCMainCanvas.h"
#include "ui/feedback/EffectManager.h"
#include "ui/feedback/FlyObject.h"

#include <gtest/gtest.h>

TEST(EffectManagerTest, IconsFlyOneAfterTheOther)
{
    Driver driver;
    SceneObject::Create("Pool").Add<PoolManager>();
    for (int32_t num = 1; num <= 3; ++num) EffectManager::Instance().AddUIFlyQueue(10001, num, num == 2);
    const auto shown = []
    {
        std::string texts;
        for (const SceneObject* icon : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Children())
            texts += icon->Get<FlyUIObj>()->F_Num->Text() + " ";
        return texts;
    };
    driver.Step(0.15f);
    EXPECT_EQ(shown(), "<color=#FFFFFF>+1</color> ");
    driver.Step(0.2f);
    EXPECT_EQ(shown(), "<color=#FFFFFF>+1</color> <color=#FF0000>-2</color> ");
    driver.Step(1.9f);
    EXPECT_EQ(shown(), "<color=#FF0000>-2</color> <color=#FFFFFF>+3</color> ");
    driver.Step(0.5f);
    EXPECT_EQ(shown(), "") << "back in the pool";
    EffectManager::Instance().AddUIFlyQueue(10001, 4, false);
    driver.Step(0.15f);
    EXPECT_EQ(shown(), "<color=#FFFFFF>+4</color> ");
}

TEST(FlyObjectTest, RisesInTheSceneAndIsUsedAgain)
{
    Driver driver;
    auto& pool = SceneObject::Create("Pool").Add<PoolManager>();
    const auto fly = [&]
    {
        auto* flying = pool.GetPool(FlyObject::path)->Get<FlyObject>();
        flying->SetPosition({3, 1, 5});
        flying->InitPeople(5);
        return flying;
    };
    FlyObject* first = fly();
    driver.Step(1);
    EXPECT_NEAR(first->Object().WorldPosition().y, 2, 0.1f);
    EXPECT_EQ(first->Object().WorldPosition().z, -15);
    pool.ReleasePool(); // the scene takes it back on its way
    EXPECT_EQ(fly(), first);
    driver.Step(1.5f);
    EXPECT_TRUE(first->Object().IsActive()) << "the first rise doesn't end the second";
    driver.Step(1);
    EXPECT_FALSE(first->Object().IsActive());
}

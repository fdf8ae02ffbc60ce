/*
 * Checks what flies up as feedback: icons with sums, an object rising in the scene and a damage
 * text over a place. Driver moves the clock, and the tests read what shows from the canvas layer
 * or from the object itself. The icons and the rising object go back to a PoolManager, so the
 * tests also check that one used again carries nothing over from its last flight.
 */
#include "app/Driver.h"
#include "assets/PoolManager.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Scene.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "ui/feedback/EffectManager.h"
#include "ui/feedback/FlyObject.h"
#include "ui/feedback/FlyTextView.h"

#include <gtest/gtest.h>

TEST(EffectManagerTest, OneSumOfEachThingFliesAfterTheOther)
{
    Driver driver;
    SceneObject::Create("Pool").Add<PoolManager>();
    // Amounts with the same id and direction join while they wait: 1 and 4 of 10001 make +5, and
    // the 2 spent stay a sum of their own.
    for (const auto& [id, num, isSpent] :
         {std::tuple{10001, 1, false}, {10001, 2, true}, {10002, 3, false}, {10001, 4, false}})
        EffectManager::Instance().AddUIFlyQueue(id, num, isSpent);
    const auto shown = []
    {
        std::string texts;
        for (const SceneObject* icon : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Children())
            texts += icon->Get<FlyUIObj>()->F_Num->Text() + " ";
        return texts;
    };
    driver.Step(0.15f);
    EXPECT_EQ(shown(), "<color=#FFFFFF>+5</color> ");
    driver.Step(0.2f);
    EXPECT_EQ(shown(), "<color=#FFFFFF>+5</color> <color=#FF0000>-2</color> ");
    // At 2.25 seconds in all, the first has gone and the third has come.
    driver.Step(1.9f);
    EXPECT_EQ(shown(), "<color=#FF0000>-2</color> <color=#FFFFFF>+3</color> ");
    driver.Step(0.5f);
    EXPECT_EQ(shown(), "") << "back in the pool";
    // Starts a new sum: +4, not +9.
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
    // This is 2.5 seconds after the first start, by when a rise is over, but only 1.5 after the
    // second.
    driver.Step(1.5f);
    EXPECT_TRUE(first->Object().IsActive()) << "the first rise doesn't end the second";
    driver.Step(1);
    EXPECT_FALSE(first->Object().IsActive());
}

TEST(FlyTextViewTest, StandsOverItsPlaceInTheViewsOwnStyle)
{
    Driver driver;
    SceneObject::Create("Camera").Add<Camera>().isMain = true; // sees 10 units from bottom to top
    SceneObject& made =
        *ZEngineManager::Create("UIPanel/UI/FlyDamageHUD", ZCMainCanvas::Instance().GetLayer(LT_Down_1));
    auto& view = *made.Get<FlyTextView>();
    driver.Step(0.1f);
    // Read before any Set, as the base that extraSize is added to.
    const float size = view.uiText->Style().size;

    // A scene unit comes to 72 on the canvas: x is 1 * 72, and y is (0 + 2) * 72 = 144, so the
    // offset is in scene units too.
    view.Set({.text = "-5", .extraSize = 10, .outlineSize = 4, .position = {1, 0}, .offset = {0, 2}});
    EXPECT_NEAR(made.Position().x, 72, 0.1f);
    EXPECT_NEAR(made.Position().y, 144, 0.1f);
    view.Set({.text = "-5", .extraSize = 2});
    EXPECT_EQ(view.uiText->Style().size, size + 2) << "not larger and larger";
    EXPECT_EQ(view.uiText->OutlineWidth(), 4) << "as it was";
    view.Set({});
    EXPECT_FALSE(view.IsActive());

    const auto shown = [&view]
    {
        std::string names;
        for (const SceneObject* item : view.F_FlyImage->Parent()->Children())
            if (item->IsActiveSelf()) names += item->Get<ZCImage>()->GetSprite()->name + " ";
        return names;
    };
    const SpritePtr one = Sprite::find("UI2/Com/1"), two = Sprite::find("UI2/Com/2");
    view.SetImages({one, two, one});
    EXPECT_EQ(shown(), "UI2/Com/1 UI2/Com/2 UI2/Com/1 ");
    // The null leaves its image with the sprite of the call before, two, and the third image is
    // hidden.
    view.SetImages({two, nullptr});
    EXPECT_EQ(shown(), "UI2/Com/2 UI2/Com/2 ");
}

/*
 * Plays short scenes in the city through taps, buttons and pointer moves and compares where units
 * end up and which pictures are shown. Input and changed records take effect while the driver
 * steps, so each action is followed by some seconds of stepping before anything is expected. The
 * tests add the unit with id 77 themselves; villager and monster come from BattleDriver.
 */
#include "tests/field/Village.h"
#include "assets/PoolManager.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/tiles/TileMapScene.h"

TEST_F(VillageTest, TheCharacterWalksWhereHeIsSentAndDoorsOpenForHim)
{
    using enum TilePictures::Kind;
    for (const auto kind : {Ground, SmallTile, Still, Animated, SafeArea, DoorMarker})
        EXPECT_GT(Shown(kind), 0u) << kind;
    EXPECT_EQ(Shown(OpenDoor), 0u);
    WalkTo({20, 16});
    EXPECT_EQ(Me().Cell(), (Vector2{20, 16}));
    EXPECT_EQ(Shown(OpenDoor), 1u);

    Input::Press(0, {640, 60});
    driver.Step(2);
    Input::Release(0);
    driver.Step(2);
    EXPECT_EQ(Me().Cell().x, 20);
    // He comes from y = 16, so two seconds of holding make three to five cells; the exact number
    // is left open.
    EXPECT_THAT(Me().Cell().y, testing::AllOf(testing::Ge(19), testing::Le(21))) << "while the button was held";
    EXPECT_EQ(Shown(OpenDoor), 0u);
}

TEST_F(VillageTest, TheCharacterWalksUpToAMonsterAndSlaysIt)
{
    // The reference is kept through the fight, so the unit must still exist after its death for
    // IsDead to be read.
    const Unit& monster = *Handle(ZTInput::FindUnit(BattleDriver::monster));
    WalkTo({24, 21});
    WalkTo({25, 21}); // he strikes where he faces
    Me().RandomSelectEnemyTarget(EActorType::MONSTER);
    EXPECT_EQ(Me().GetTarget(), &monster);
    ZTInput::Instance().autoAttackSkillID = BasicAttack::ofCharacter;
    driver.Step(4);
    EXPECT_TRUE(monster.IsDead()) << BattleDriver::TellUnits();
    // Nothing in the test sets the skill back: it returns to 0 by itself once the fight is over.
    EXPECT_EQ(ZTInput::Instance().autoAttackSkillID, 0);

    WalkTo({26, 21});
    EXPECT_EQ(Me().Cell(), (Vector2{26, 21})) << "its cell is free";
    EXPECT_EQ(Me().FSM(), FSM_IDLE);
}

TEST_F(VillageTest, OnlyWhatIsNearHasUnitsAndPictures)
{
    // Far from the character, so there is a record but no unit yet. From {42, 35}, where he is put
    // below, it is only two columns and one row away.
    BattleDriver::Add(77, EActorType::MONSTER, 20007, {44, 36});
    driver.Step(1.5f);
    EXPECT_FALSE(ZTInput::FindUnit(77));
    EXPECT_TRUE(ZTInput::FindUnit(BattleDriver::villager));

    const CellInfo& farBehind = DataManager::Instance().mMap->GetCellInfo(6, 14);
    EXPECT_TRUE(farBehind.bjLoad);
    // The record is moved first and the unit then put on it, so he gets there without walking.
    Users::Instance().SetUserPos(*Me().mUser, {42, 35});
    Me().SnapToRecord();
    driver.Step(25);
    EXPECT_TRUE(ZTInput::FindUnit(77));
    // The villager's record outlasts his unit and can still be looked up; its flag has to fall
    // together with the unit.
    EXPECT_FALSE(ZTInput::FindUnit(BattleDriver::villager) ||
                 Users::Instance().GetUser(BattleDriver::villager)->isLoad);
    EXPECT_FALSE(farBehind.bjLoad);
    EXPECT_EQ(Shown(TilePictures::SafeArea), 0u);

    Pathfinder& finder = Pathfinder::Instance();
    EXPECT_TRUE(MapMain::RandomMoveMapPosition());
    // With every cell set to 1 no goal is left, and the search has to return false instead of
    // trying on.
    for (int32_t x = 0; x < finder.Width(); ++x)
        for (int32_t y = 0; y < finder.Height(); ++y) finder.SetGridObj(x, y, 1);
    EXPECT_FALSE(MapMain::RandomMoveMapPosition()) << "it gives up";
}

TEST_F(VillageTest, TheRightButtonRunsAndAClickOfItIsOneStep)
{
    const auto hold = [&](float seconds)
    {
        Input::KeyDown(Key::RightMouseButton);
        driver.Step(seconds);
        Input::KeyUp(Key::RightMouseButton);
        driver.Step(2);
    };
    Input::Move(0, {640, 60});
    hold(0.1f);
    EXPECT_EQ(Me().Cell(), (Vector2{20, 22})) << "two cells, at a run";
    // Starts from y = 22, so at least four more cells are due.
    hold(1.5f);
    EXPECT_GE(Me().Cell().y, 26);
    EXPECT_EQ(Me().FSM(), FSM_IDLE);
}

TEST_F(VillageTest, ThePointerNamesADroppedItemAndLightsUpAUnit)
{
    DataManager::Instance().unitCheckMode = 1;
    BattleDriver::Add(77, EActorType::MONSTER, 20007, {17, 21});
    const auto item = std::make_shared<ItemEntity>(ItemEntity{.entityId = 5, .itemId = 16213});
    item->Pos({22, 22, 0});
    Users::Instance().itemEntitys[5] = item;
    driver.Step(1.5f);
    const Unit& monster = *Handle(ZTInput::FindUnit(77));
    const auto pointAt = [&](Vector2 place)
    {
        Input::Move(0, PixelOf(place));
        driver.Step(0.1f);
    };

    pointAt(item->pos.Flat());
    // The hint is found as the last child of the pool's object, so it is taken right after the
    // pointer first reaches the item. The handle serves for the later checks, since the hint is
    // only switched off and not destroyed.
    const Handle<SceneObject> hint = PoolManager::Instance().Object().Children().back();
    EXPECT_THAT(hint->Name(), testing::EndsWith("MapItemInfoHint"));
    EXPECT_TRUE(hint->IsActive());
    pointAt(monster.Pos() + Vector2{0, 0.3f});
    EXPECT_FALSE(hint->IsActive());
    EXPECT_EQ(monster.AnimationSprite->material, DataManager::UnitHighlightMat);
    pointAt(item->pos.Flat());
    EXPECT_EQ(monster.AnimationSprite->material, DataManager::DefaultMat);
}

TEST_F(VillageTest, AFenceHasAPieceOnEachCellOfItsBorder)
{
    TileMapScene::Instance().Install(1, {{.centre = {20, 20}, .radius = 2, .effectType = 1}});
    driver.Step(2);
    // Radius 2 around {20, 20} covers x and y from 18 to 22, 25 cells; without the inner 3 x 3 the
    // border has 16.
    EXPECT_EQ(Shown(TilePictures::SafeArea), 16u);
}

#include "tests/field/Village.h"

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
    EXPECT_THAT(Me().Cell().y, testing::AllOf(testing::Ge(19), testing::Le(21))) << "while the button was held";
    EXPECT_EQ(Shown(OpenDoor), 0u);
}

TEST_F(VillageTest, TheCharacterWalksUpToAMonsterAndSlaysIt)
{
    const Unit& monster = *Handle(ZTInput::FindUnit(BattleDriver::monster));
    WalkTo({24, 21});
    WalkTo({25, 21}); // he strikes where he faces
    Me().RandomSelectEnemyTarget(EActorType::MONSTER);
    EXPECT_EQ(Me().GetTarget(), &monster);
    ZTInput::Instance().autoAttackSkillID = BasicAttack::ofCharacter;
    driver.Step(4);
    EXPECT_TRUE(monster.IsDead()) << BattleDriver::TellUnits();
    EXPECT_EQ(ZTInput::Instance().autoAttackSkillID, 0);

    WalkTo({26, 21});
    EXPECT_EQ(Me().Cell(), (Vector2{26, 21})) << "its cell is free";
    EXPECT_EQ(Me().FSM(), FSM_IDLE);
}

TEST_F(VillageTest, OnlyWhatIsNearHasUnitsAndPictures)
{
    BattleDriver::Add(77, EActorType::MONSTER, 20007, {44, 36});
    driver.Step(1.5f);
    EXPECT_FALSE(ZTInput::FindUnit(77));
    EXPECT_TRUE(ZTInput::FindUnit(BattleDriver::villager));

    const CellInfo& farBehind = DataManager::Instance().mMap->GetCellInfo(6, 14);
    EXPECT_TRUE(farBehind.bjLoad);
    Users::Instance().SetUserPos(*Me().mUser, {42, 35});
    Me().SnapToRecord();
    driver.Step(25);
    EXPECT_TRUE(ZTInput::FindUnit(77));
    EXPECT_FALSE(ZTInput::FindUnit(BattleDriver::villager) ||
                 Users::Instance().GetUser(BattleDriver::villager)->isLoad);
    EXPECT_FALSE(farBehind.bjLoad);
    EXPECT_EQ(Shown(TilePictures::SafeArea), 0u);

    Pathfinder& finder = Pathfinder::Instance();
    EXPECT_TRUE(MapMain::RandomMoveMapPosition());
    for (int32_t x = 0; x < finder.Width(); ++x)
        for (int32_t y = 0; y < finder.Height(); ++y) finder.SetGridObj(x, y, 1);
    EXPECT_FALSE(MapMain::RandomMoveMapPosition()) << "it gives up";
}

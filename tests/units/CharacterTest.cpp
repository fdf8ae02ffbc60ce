#include "battle/units/skills/UnitSkill.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2M_Move.h"
#include "tests/field/Village.h"

class CharacterTest : public VillageTest
{
protected:
    static void Send(Vector2Int cell, bool isRun = false, UnitMoveType type = UnitMoveType::ClickWalk)
    {
        ZTInput::Instance().Move(MapManage::CellToWorld(cell.x, cell.y), isRun, type, false);
    }
    /// The requests since it was last asked that hold the text.
    int Asked(std::string_view text)
    {
        return static_cast<int>(std::ranges::count_if(driver.TakeRequests(), [&](const std::string& request)
                                                      { return request.find(text) != request.npos; }));
    }
    Unit& Appear(int64_t id, EActorType kind, int32_t row, Vector2Int cell)
    {
        BattleDriver::Add(id, kind, row, cell);
        driver.Step(1.5f);
        return *Handle(ZTInput::FindUnit(id));
    }
};

TEST_F(CharacterTest, HeRunsWhereTheWayIsStraightAndTurnsAfterHisStep)
{
    driver.Server().SetDelay(0.15f);
    Me().mUnitData.SetRunCD(300); // a walking step must then wait for its time
    Send({25, 20}, true, UnitMoveType::FingPath);
    driver.Step(3);
    EXPECT_EQ(Me().Cell(), (Vector2{25, 20}));
    EXPECT_EQ(Me().mUser->cell.Flat(), Me().Cell());
    EXPECT_EQ(Me().FSM(), FSM_IDLE);

    Asked("");
    Send({20, 20});
    driver.Step(0.2f);
    Send({24, 19});
    driver.Step(3);
    EXPECT_EQ(Me().Cell(), (Vector2{24, 19}));
    EXPECT_EQ(Asked("C2M_Move"), 2);
}

TEST_F(CharacterTest, AStepThatIsRefusedLateOrLostEndsWhereTheServerSays)
{
    driver.Server().SetDelay(0.7f);
    Send({17, 20});
    driver.Step(3);
    EXPECT_EQ(Me().Cell(), (Vector2{19, 20})) << "granted too late to go on";

    driver.Server().SetDelay(2);
    Send({17, 20});
    driver.Step(0.3f);
    ASSERT_TRUE(Me().isBeginWaitMove);
    driver.Server().SetDelay(0);
    driver.Server().Cut();
    driver.Step(8);
    EXPECT_FALSE(Me().isBeginWaitMove);
    EXPECT_EQ(Me().Cell(), (Vector2{19, 20}));

    driver.Server().Refuse(C2M_Move::Type, 1);
    Send({17, 20});
    driver.Step(1);
    EXPECT_EQ(std::pair(Me().Cell(), Me().FSM()), std::pair(Vector2{19, 20}, FSM_IDLE));
}

TEST_F(CharacterTest, HeDiesAtTheEndOfAStepHoweverItEnds)
{
    const std::function<void()> endings[] = {[] {}, [] { Me().StopPathFinding(); }, [] { Send({20, 22}); },
                                             [] { Me().MoveLose(); }};
    for (const auto& end : endings)
    {
        Send({14, 20});
        driver.Step(0.2f);
        Me().Command(DECommand{});
        EXPECT_FALSE(Me().IsDead());
        end();
        driver.Step(0.6f);
        EXPECT_TRUE(Me().IsDead());
        Me().Command(RBCommand{});
    }
}

TEST_F(CharacterTest, HeWalksToWhereHisLineSkillHitsAndCastsItAlongADiagonal)
{
    DB_MAGICDBAsset::ResetTables(
        "\"\"\nid,N1_LAUNCH_MODE,N1_ACTION,N1_MAX_DIS,N1_ACTRANGE,N1_ACK_TARGET,N1_NOTSHOW_WHENEXCEPT\n"
        "11,5,1,4,4,2,1\n");
    const AtEnd restore([] { DB_MAGICDBAsset::ResetTable(); });
    Me().GetActorSkill()->AddSkill(ZTInput::NewSkillData(11, 1, 0));
    Unit& diagonal = Appear(77, EActorType::MONSTER, 20007, {17, 23});
    Me().SetTarget(&diagonal);
    ZTInput::Instance().OnCastSkill(11);
    driver.Step(0.5f);
    EXPECT_EQ(Asked(R"("targetId":77,"targetX":17,"targetY":23)"), 1);
    EXPECT_EQ(Me().Cell(), (Vector2{20, 20}));

    driver.Step(3);
    EXPECT_EQ(Me().FSM(), FSM_IDLE) << "the server has refused it";
    Me().SetTarget(&Appear(78, EActorType::MONSTER, 20007, {17, 21}));
    ZTInput::Instance().OnCastSkill(11);
    driver.Step(2);
    EXPECT_EQ(Asked(R"("targetId":78)"), 1);
    EXPECT_EQ(Me().Cell(), (Vector2{20, 21}));

    for (const int64_t next : {78, 77, 78})
    {
        Me().RandomSelectEnemyTarget(EActorType::MONSTER);
        EXPECT_EQ(Me().GetTarget()->GUID, next);
        if (next == 77) ZTInput::FindUnit(BattleDriver::monster)->mUser->monState = E_MON_STATE_NOVISION;
    }
}

TEST_F(CharacterTest, InTheTempleHeWalksAndSlaysWithoutTheServer)
{
    fingers.SetUpTileMap(true);
    Users::Instance().GetUser(BattleDriver::monster)->SetHp(2, 0);
    const Handle<Unit> monster = ZTInput::FindUnit(BattleDriver::monster);
    monster->BeHp();
    Asked("");
    Send({25, 21});
    driver.Step(4);
    EXPECT_EQ(Me().Cell(), (Vector2{25, 21}));

    Me().SetTarget(monster.Get());
    ZTInput::Instance().autoAttackSkillID = BasicAttack::ofCharacter;
    for (int seconds = 0; seconds < 30 && !monster->IsDead(); ++seconds) driver.Step(1);
    driver.Step(5);
    EXPECT_FALSE(monster || Users::Instance().players.contains(BattleDriver::monster));
    EXPECT_EQ(Asked("C2M_"), 0);
}

TEST_F(CharacterTest, PlayersMonstersAndNpcsAreWhatTheirRecordsAndRowsSay)
{
    const auto record = [](int64_t id) { return Users::Instance().AddUser(id); };
    record(70)->sex = 1;
    record(70)->stallName = "茶";
    auto& woman = static_cast<PlayerUint&>(Appear(70, EActorType::PLAYER, 0, {18, 18}));
    EXPECT_EQ(std::tuple(woman.haveClothingId, woman.haveEffectClothingId, woman.haveEffectHairId),
              std::tuple(-1, 2301, 2311));
    EXPECT_EQ(woman.Command(RTCommand{.isEstimate = true}), ECommandReply::N) << "she minds her stall";
    for (const auto& [cap, hair] : {std::pair(1, 0), std::pair(0, 2311)})
    {
        woman.SetPlayerShape(PlayerUint::Cap, 0, cap);
        EXPECT_EQ(woman.haveEffectHairId, hair);
    }
    woman.SetSafeArea({20, 20});
    EXPECT_EQ(woman.Camp, EBattleCamp::A);

    record(71)->strAppr = "17#2003#0#0.8";
    EXPECT_EQ(Handle(ZTInput::Instance().LoadCityNpcUnit(71, 1))->F_AnimRootNode->Scale().x, 0.8f);

    DB_MONSTERDBAsset::ResetTables(
        "\"\"\nid,S16_NAME,S64_APPR,N2_RACE,N2_ATTACK_SPD\n1,狼12,17#4000,2,1000\n2,卫,17#4001,150,1000\n");
    const AtEnd restore([] { DB_MONSTERDBAsset::ResetTable(); });
    record(72)->crazySpeedPct = 20;
    Unit& wolf = Appear(72, EActorType::MONSTER, 1, {21, 22});
    EXPECT_EQ(std::tuple(wolf.actorName, wolf.isBronAnim, wolf.mUnitData.attack_cd), std::tuple("狼", true, 0.8f));
    record(72)->monsterId = 2;
    wolf.InformUnitMorphEntity(500);
    EXPECT_EQ(std::pair(wolf.ActorType, wolf.GetAttr(EAttr::Maxhp)), std::pair(EActorType::GUARD, int64_t{500}));
    record(72)->SetFSMState(E_MON_STATE_DEAD);
    driver.Step(3.2f);
    EXPECT_TRUE(wolf.IsDead()) << "although no blow has told it";
}

TEST_F(CharacterTest, HeIsMovedAtOnceWithHisEffectsAndMinesTheRockBesideHim)
{
    const Pathfinder& finder = Pathfinder::Instance();
    Vector2 place{20, 20};
    while (finder.GetNodeType(int(place.x) + 1, int(place.y)) != NodeType::Blocked)
        ++place.x; // the map's edge at the latest
    const size_t effects = Me().F_Effect->ChildCount();
    Users::Instance().SetUserPos(*Me().mUser, place);
    Me().SceneRandomMove(Me().mUser->pos);
    Me().PlayerUpgrade(2);
    Me().PlayCutMeatEffect();
    Me().PlayCutMeatEffect();
    driver.Step(0.15f);
    EXPECT_EQ(Me().F_Effect->ChildCount(), effects + 3);
    Me().RemoveCutMeatEffect();

    Unit& leftBehind = Appear(77, EActorType::MONSTER, 20007, {int(place.x) - 1, int(place.y)});
    leftBehind.SetPos({-9, 0});
    leftBehind.IsInMapViewDistance();
    EXPECT_FALSE(leftBehind.F_Anim->IsActive());

    Me().Command(MINCommand{.SelectVet = MapManage::CellToWorld(place + Vector2{1, 0})});
    EXPECT_EQ(ZTInput::Instance().autoAttackSkillID, BasicAttack::ofCharacter);
    EXPECT_EQ(Asked(R"("C2M_Cut":{"orientation":2)"), 1);
}

/*
 * Drives the player's character through a village with moves, commands and skills, then checks
 * both where he ends up and what was asked of the server. A test gives an order through ZTInput or
 * straight to the unit, lets time pass with driver.Step, and reads the unit or the requests.
 * Taking the requests also empties them, so the order of those calls matters: what was sent
 * earlier has to be thrown away before a count means something. Delays, refusals and cuts of the
 * server are set before the order they are to meet.
 */
#include "assets/frames/FrameAnimatorModes.h"
#include "audio/ZTAudio.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/skills/UnitSkill.h"
#include "config/tables/EffectTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "engine/files/WebRequest.h"
#include "engine/scene/Scene.h"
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
        // An empty text is found in every request, so Asked("") serves to discard all that was
        // sent so far.
        return static_cast<int>(std::ranges::count_if(driver.TakeRequests(), [&](const std::string& request)
                                                      { return request.find(text) != request.npos; }));
    }
    void AwaitDownloads()
    {
        // Five looks in a row must find no download, and one that is under way sets the count back
        // to 0. A single quiet look would not do, since a finished download may lead to another.
        for (int quiet = 0; quiet < 5; driver.Step(0.02f)) quiet = WebRequest::AnyUnderWay() ? 0 : quiet + 1;
    }
    Unit& Appear(int64_t id, EActorType kind, int32_t row, Vector2Int cell)
    {
        // What shapes the unit has to be on its record before this call; the 1.5 seconds give the
        // scene time to build the unit before it is looked up.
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
    // The cell is held twice, by the unit and by its record, and the two must agree once he
    // stands.
    EXPECT_EQ(Me().mUser->cell.Flat(), Me().Cell());
    EXPECT_EQ(Me().FSM(), FSM_IDLE);

    // Throws away the requests of the run, so that the count at the end covers the two walking
    // steps alone.
    Asked("");
    Send({20, 20});
    driver.Step(0.2f);
    // After 0.2 seconds the step from 25 to 24 is still under way, so the new order has to wait
    // for its end. He then turns from 24, 20 to 24, 19, which makes two steps and two requests.
    Send({24, 19});
    driver.Step(3);
    EXPECT_EQ(Me().Cell(), (Vector2{24, 19}));
    EXPECT_EQ(Asked("C2M_Move"), 2);
}

TEST_F(CharacterTest, AStepThatIsRefusedLateOrLostEndsWhereTheServerSays)
{
    driver.Server().SetDelay(0.7f);
    // The way is three cells long, but the answer takes 0.7 seconds. The one step from 20 to 19
    // still counts, and the rest of the way is dropped.
    Send({17, 20});
    driver.Step(3);
    EXPECT_EQ(Me().Cell(), (Vector2{19, 20})) << "granted too late to go on";

    // The answer is still out after 0.3 seconds when the connection is cut, so it can't arrive any
    // more. Within the 8 seconds he must give up waiting by himself and stand where he stood
    // before the step.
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
    // The state is compared as well as the cell, because a refused step could leave him in the
    // right place but still walking.
    EXPECT_EQ(std::pair(Me().Cell(), Me().FSM()), std::pair(Vector2{19, 20}, FSM_IDLE));
}

TEST_F(CharacterTest, HeDiesAtTheEndOfAStepHoweverItEnds)
{
    // A step may run to its end, have its path stopped, be followed by another order or be lost.
    // The death that was put off must come through in all four cases.
    const std::function<void()> endings[] = {[] {}, [] { Me().StopPathFinding(); }, [] { Send({20, 22}); },
                                             [] { Me().MoveLose(); }};
    for (const auto& end : endings)
    {
        Send({14, 20});
        driver.Step(0.2f);
        Me().Command(DECommand{});
        // A death command in the middle of a step is kept back until the step is over.
        EXPECT_FALSE(Me().IsDead());
        end();
        driver.Step(0.6f);
        EXPECT_TRUE(Me().IsDead());
        // Raises him for the next round, which begins by expecting that he is alive.
        Me().Command(RBCommand{});
    }
}

TEST_F(CharacterTest, HeWalksToWhereHisLineSkillHitsAndCastsItAlongADiagonal)
{
    // The table below fills N1_LAUNCH_MODE, whereas the tests with a mouse fill N1_LAUNCH_MODE_PC.
    DataManager::Instance().usePlatform = PlatformEnum::MOBILE;
    DB_MAGICDBAsset::ResetTables(
        "\"\"\nid,N1_LAUNCH_MODE,N1_ACTION,N1_MAX_DIS,N1_ACTRANGE,N1_ACK_TARGET,N1_NOTSHOW_WHENEXCEPT\n"
        "11,5,1,4,4,2,1\n");
    // The table is shared by the whole program, so it is put back when the scope ends, however the
    // test leaves it.
    const AtEnd restore([] { DB_MAGICDBAsset::ResetTable(); });
    Me().GetActorSkill()->AddSkill(ZTInput::NewSkillData(11, 1, 0));
    // From 20, 20 this is three cells along both axes, an exact diagonal within the reach of 4. He
    // can cast without taking a step.
    Unit& diagonal = Appear(77, EActorType::MONSTER, 20007, {17, 23});
    Me().SetTarget(&diagonal);
    ZTInput::Instance().OnCastSkill(11);
    driver.Step(0.5f);
    EXPECT_EQ(Asked(R"("targetId":77,"targetX":17,"targetY":23)"), 1);
    EXPECT_EQ(Me().Cell(), (Vector2{20, 20}));

    driver.Step(3);
    EXPECT_EQ(Me().FSM(), FSM_IDLE) << "the server has refused it";
    // The offset of 3 and 1 lies on no straight line or diagonal. One step to 20, 21 puts the
    // monster in his own row, three cells away, and the skill is cast from there.
    Me().SetTarget(&Appear(78, EActorType::MONSTER, 20007, {17, 21}));
    ZTInput::Instance().OnCastSkill(11);
    driver.Step(2);
    EXPECT_EQ(Asked(R"("targetId":78)"), 1);
    EXPECT_EQ(Me().Cell(), (Vector2{20, 21}));

    // Repeated calls move on among the monsters instead of keeping to one. The village's own
    // monster gets E_MON_STATE_NOVISION after the second call, and the third comes back to 78.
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
    // The unit is destroyed later in the test. The handle then turns empty, where a plain
    // reference would dangle.
    const Handle<Unit> monster = ZTInput::FindUnit(BattleDriver::monster);
    monster->BeHp();
    Asked("");
    Send({25, 21});
    driver.Step(4);
    EXPECT_EQ(Me().Cell(), (Vector2{25, 21}));

    Me().SetTarget(monster.Get());
    ZTInput::Instance().autoAttackSkillID = BasicAttack::ofCharacter;
    // Ends as soon as the monster is dead, after 30 seconds at the latest. The five seconds that
    // follow are for the body and its record to be removed.
    for (int seconds = 0; seconds < 30 && !monster->IsDead(); ++seconds) driver.Step(1);
    driver.Step(5);
    EXPECT_FALSE(monster || Users::Instance().players.contains(BattleDriver::monster));
    // Covers the walk as well as the fight, since the requests were last emptied before he set
    // out.
    EXPECT_EQ(Asked("C2M_"), 0);
}

TEST_F(CharacterTest, PlayersMonstersAndNpcsAreWhatTheirRecordsAndRowsSay)
{
    // Asking again for the same id gives the record that is already there, so the lines below can
    // fill one record bit by bit.
    const auto record = [](int64_t id) { return Users::Instance().AddUser(id); };
    record(70)->sex = 1;
    record(70)->stallName = "茶";
    auto& woman = static_cast<PlayerUint&>(Appear(70, EActorType::PLAYER, 0, {18, 18}));
    EXPECT_EQ(std::tuple(woman.haveClothingId, woman.haveEffectClothingId, woman.haveEffectHairId),
              std::tuple(-1, 2301, 2311));
    EXPECT_EQ(woman.Command(RTCommand{.isEstimate = true}), ECommandReply::N) << "she minds her stall";
    // A cap takes the hair away, which is id 0, and without the cap the hair 2311 is back.
    for (const auto& [cap, hair] : {std::pair(1, 0), std::pair(0, 2311)})
    {
        woman.SetPlayerShape(PlayerUint::Cap, 0, cap);
        EXPECT_EQ(woman.haveEffectHairId, hair);
    }
    woman.SetSafeArea({20, 20});
    EXPECT_EQ(woman.Camp, EBattleCamp::A);

    // The last part of the appearance text is the scale of the figure, here 0.8.
    record(71)->strAppr = "17#2003#0#0.8";
    EXPECT_EQ(Handle(ZTInput::Instance().LoadCityNpcUnit(71, 1))->F_AnimRootNode->Scale().x, 0.8f);

    DB_MONSTERDBAsset::ResetTables(
        "\"\"\nid,S16_NAME,S64_APPR,N2_RACE,N2_ATTACK_SPD\n1,狼12,17#4000,2,1000\n2,卫,17#4001,150,1000\n");
    const AtEnd restore([] { DB_MONSTERDBAsset::ResetTable(); });
    // The row gives 1000 milliseconds between attacks, and 20 percent off makes the 0.8 seconds
    // expected below. The digits after the name in the row must not show either: 狼12 becomes 狼.
    record(72)->crazySpeedPct = 20;
    Unit& wolf = Appear(72, EActorType::MONSTER, 1, {21, 22});
    EXPECT_EQ(std::tuple(wolf.actorName, wolf.isBronAnim, wolf.mUnitData.attack_cd), std::tuple("狼", true, 0.8f));
    // The record has to name the new row before the unit is told to change. Row 2 turns the
    // monster into a guard, and the 500 of the call becomes its greatest health.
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
    // Stops on the last free cell before a blocked one, so that the rock for the mining below is
    // directly beside him along x.
    while (finder.GetNodeType(int(place.x) + 1, int(place.y)) != NodeType::Blocked)
        ++place.x; // the map's edge at the latest
    const size_t effects = Me().F_Effect->ChildCount();
    // The record is moved first, because the unit is then sent to the position that the record
    // holds.
    Users::Instance().SetUserPos(*Me().mUser, place);
    Me().SceneRandomMove(Me().mUser->pos);
    Me().PlayerUpgrade(2);
    Me().PlayCutMeatEffect();
    Me().PlayCutMeatEffect();
    driver.Step(0.15f);
    // Four calls came before, with PlayCutMeatEffect among them twice, yet just three children may
    // have been added.
    EXPECT_EQ(Me().F_Effect->ChildCount(), effects + 3);
    Me().RemoveCutMeatEffect();

    Unit& leftBehind = Appear(77, EActorType::MONSTER, 20007, {int(place.x) - 1, int(place.y)});
    leftBehind.SetPos({-9, 0});
    // Called for its side effect: finding the unit out of view switches its figure off. The result
    // isn't needed.
    leftBehind.IsInMapViewDistance();
    EXPECT_FALSE(leftBehind.F_Anim->IsActive());

    // The rock is one cell further along x, hence the orientation 2 in the request. The command
    // also makes the plain blow his automatic attack.
    Me().Command(MINCommand{.SelectVet = MapManage::CellToWorld(place + Vector2{1, 0})});
    EXPECT_EQ(ZTInput::Instance().autoAttackSkillID, BasicAttack::ofCharacter);
    EXPECT_EQ(Asked(R"("C2M_Cut":{"orientation":2)"), 1);
}

TEST_F(CharacterTest, HeldInTheMiddleOfABlowHeWalksAgainAfterwards)
{
    fingers.SetUpTileMap(true);
    ZTInput::Instance().OnCastSkill(BasicAttack::ofCharacter);
    Me().Command(MBCommand{.LastTime = 1.5f});
    // Longer than the 1.5 seconds of the hold, so both the hold and the interrupted blow must have
    // let go of him by now.
    driver.Step(2);
    Send({19, 20});
    driver.Step(1);
    EXPECT_EQ(Me().Cell(), (Vector2{19, 20}));
}

TEST_F(CharacterTest, HeStepsByTheJoystickAndKeepsBehindHisHost)
{
    fingers.SetUpTileMap(true);
    // The direction and the two flags are global state that stands for the joystick, and they have
    // to be set before he is told to act on them.
    MapManage::SetGlobalOrientation(2);
    MapManage::SetGlobalIsMove(true);
    MapManage::SetGlobalIsHand(true);
    Me().SetHandUIMoveAction();
    EXPECT_EQ(Me().moveType, UnitMoveType::UiPress);
    driver.Step(1);
    EXPECT_EQ(Me().Cell(), (Vector2{22, 20}));
    // Two cells in direction 6, against x, lead from 22 back to 20.
    EXPECT_EQ(MainUint::MovePosition(2, 6, Me().Pos()), MapManage::CellToWorld(20, 20));

    Me().SetHost(ZTInput::FindUnit(BattleDriver::monster)); // at 26, 21; it looks south
    Me().GetActorAI()->ChangeAIState(AI_FOLLOW);
    driver.Step(4);
    // Behind one who looks south is the cell to the north, where y is smaller by one: 20 rather
    // than 21.
    EXPECT_EQ(std::pair(Me().Cell(), Me().FSM()), std::pair(Vector2{26, 20}, FSM_IDLE));
}

TEST_F(CharacterTest, WithAMouseHeAimsAtThePointerAndClosesInForHisBlows)
{
    ZTInput& scene = ZTInput::Instance();
    constexpr int32_t firePot = 15;
    scene.AddSkillItem(1, firePot);
    Input::Move(0, PixelOf(MapManage::CellToWorld(18, 22)));
    // Gives the scene a moment to take in the pointer before the skill asks where it points.
    driver.Step(0.1f);
    scene.OnCastSkill(firePot);
    EXPECT_EQ(Asked(R"("targetX":18,"targetY":22)"), 1);
    // From 20, 20 to 18, 22 x falls and y grows by the same amount, which is direction 5.
    EXPECT_EQ(Me().orientation, 5);

    driver.Step(3.5f);
    const Unit& monster = *Handle(ZTInput::FindUnit(BattleDriver::monster));
    scene.autoAttackSkillID = BasicAttack::ofCharacter;
    // The pointer is put on the monster again in each round, since either of them may have moved.
    // The loop gives up after ten seconds.
    for (int frames = 0; frames < 100 && !monster.IsDead(); ++frames)
    {
        Input::Move(0, PixelOf(monster.Pos()));
        driver.Step(0.1f);
    }
    EXPECT_TRUE(monster.IsDead()) << BattleDriver::TellUnits();
}

TEST_F(CharacterTest, WithAMouseHeThrowsToThePlaceAndShootsTheUnitUnderIt)
{
    // The two skills differ in their launch mode: 4 throws at the place under the pointer, 5
    // shoots at a unit.
    DB_MAGICDBAsset::ResetTables("\"\"\nid,N1_LAUNCH_MODE_PC,N1_ACTION,N1_MAX_DIS,N1_ACTRANGE,S255_EFFECT\n"
                                 "2,4,1,6,6,0-ic-2#6102#0\n3,5,1,6,6,0-ic-2#6103#0\n");
    const AtEnd restore([] { DB_MAGICDBAsset::ResetTable(); });
    for (const int32_t skill : {2, 3}) Me().GetActorSkill()->AddSkill(ZTInput::NewSkillData(skill, skill, 0));
    Input::Move(0, PixelOf(MapManage::CellToWorld(18, 22)));
    driver.Step(0.1f);
    ZTInput::Instance().OnCastSkill(2);
    EXPECT_EQ(Asked(R"("targetX":18,"targetY":22)"), 1);

    driver.Step(3.5f);
    // The pointer itself still rests on 18, 22. The target 9003 and the direction 2 therefore show
    // that the skill goes by the unit and not by the place.
    Me().SetMouseTarget(ZTInput::FindUnit(BattleDriver::monster));
    ZTInput::Instance().OnCastSkill(3);
    EXPECT_EQ(Asked(R"("targetId":9003)"), 1);
    EXPECT_EQ(Me().orientation, 2);
}

TEST_F(CharacterTest, ARushLeavesAfterimagesThatFade)
{
    // Afterimages lie directly under the scene and bear the name of his own root node. That node
    // sits deeper, so it isn't counted and the number can fall to 0.
    const auto afterimages = []
    {
        return std::ranges::count_if(Scene::Active().Children(), [](const SceneObject* each)
                                     { return each->Name() == Me().F_AnimRootNode->Name(); });
    };
    const SkillData rush{.skill_id = 28};
    // The flight has to be known before the damage is shown; the tag 5 is what connects the two
    // calls.
    ZTInput::Instance().AddSkillFlyData(
        Prot11009{.entityId = BattleDriver::character, .pos = {23, 0, 20}, .tag = 5, .dir = 2});
    ZTInput::Instance().ShowDamage(5, &rush, &Me(), nullptr);
    driver.Step(0.5f);
    EXPECT_EQ(std::pair(Me().Cell(), afterimages() >= 2), std::pair(Vector2{23, 20}, true));
    driver.Step(1.5f);
    EXPECT_EQ(afterimages(), 0);
}

TEST_F(CharacterTest, WhomHeMayHitGoesByAttackModesAndSafeAreas)
{
    auto& other = static_cast<PlayerUint&>(Appear(70, EActorType::PLAYER, 0, {19, 19}));
    struct Case
    {
        int32_t ownMode, otherMode;
        bool isSameNation, isSameUnion, isEnemy;
    };
    // In mode 0 he hits nobody. In mode 1 he spares one in mode 0, and a countryman in mode 1 but
    // not in mode 2. In mode 2 he spares a member of his union in mode 1 but not in mode 3. In
    // mode 3 he hits even a countryman of his union in mode 0.
    const Case cases[] = {{0, 3, false, false, false}, {1, 0, false, false, false}, {1, 1, true, false, false},
                          {1, 1, false, false, true},  {1, 2, true, false, true},   {2, 1, false, true, false},
                          {2, 3, true, true, true},    {3, 0, true, true, true}};
    Me().mUser->UniionName = "蜀";
    for (const Case& row : cases)
    {
        Me().mUser->attackModel = row.ownMode;
        other.mUser->attackModel = row.otherMode;
        other.mUser->nation = row.isSameNation ? 0 : 1;
        other.mUser->UniionName = row.isSameUnion ? "蜀" : "";
        // The size is compared with a bool, so it must be exactly 1 or 0. The village's monster
        // stands outside the radius of 2 and doesn't disturb the count.
        EXPECT_EQ(Me().GetNearestEnemys(Me().Pos(), EAffect::Enem, 2).size(), row.isEnemy) << &row - cases;
    }

    DataManager::Instance().usePlatform = PlatformEnum::MOBILE; // with a mouse he aims where it points
    // The last case left the other player open to attack, so it is the safe area alone that keeps
    // him from being chosen.
    other.SetSafeArea({19, 19});
    Me().GetActorSkill()->AddSkill({.skill_id = 2, .launch_mode = LaunchMode::AtUnitOrPointer, .cast_distance = 3});
    Asked("");
    ZTInput::Instance().OnCastSkill(2);
    EXPECT_FALSE(Me().GetTarget());
    EXPECT_EQ(Asked("C2M_UseSkill"), 0);
}

TEST_F(CharacterTest, HeWearsWhatHisRecordSaysAndHisBodyHidesTheCopyOfHisWeapon)
{
    // Samples the area every 0.01 units, beginning half a step inside so that no sample falls on
    // an edge, and counts the points that the picture covers.
    const auto pixelsOf = [](const SpriteRenderer& drawn)
    {
        int count = 0;
        const Rectangle area = drawn.Area();
        for (float x = area.x + 0.005f; x < area.Max().x; x += 0.01f)
            for (float y = area.y + 0.005f; y < area.Max().y; y += 0.01f) count += drawn.Covers({x, y});
        return count;
    };
    const SpriteRenderer& weapon = *Me().LayerOf(UnitLayer::Weapon).sprite;
    for (const int32_t direction : {2, 6})
    {
        Me().SetOrientation(direction);
        // The pictures are downloaded after the turn, and measuring earlier could count the old
        // ones or none.
        AwaitDownloads();
        driver.Step(0.5f);
        const int copied = pixelsOf(*weapon.Object().Find("TranSprite")->Get<SpriteRenderer>());
        EXPECT_GT(copied, 0);
        // In direction 6 his body hides part of the weapon, and the copy covers fewer points than
        // the weapon itself. In direction 2 it must not lose any.
        EXPECT_EQ(copied < pixelsOf(weapon), direction == 6);
    }

    // The first piece of equipment is the weapon. Without it the weapon id falls to 0, while the
    // shield keeps 2320.
    Me().mUser->listEquipInfo.erase(Me().mUser->listEquipInfo.begin());
    Me().ResetModelClothes();
    EXPECT_EQ(std::pair(Me().haveEffectWeaponId, Me().haveEffectShieldId), std::pair(0, 2320));
    EXPECT_FALSE(weapon.sprite);
}

TEST_F(CharacterTest, PetsAndNpcsChangeTheirColoursAndMonstersCryOut)
{
    Users::Instance().AddUser(70)->isColorful = 1;
    DataManager::Instance().slaveNameColorChangeSecs = 1;
    Unit& pet = Appear(70, EActorType::PET, 20007, {19, 19});
    pet.UpdateAttr(EAttr::Lv, 3);
    const UserPtr record = Users::Instance().AddUser(71);
    record->n8ChgColor = -1;
    record->u16ChgColorTime = 1;
    const Unit& npc = Appear(71, EActorType::NPC, 1, {18, 19});
    std::set<std::string> names;
    const Colour first = npc.AnimationSprite->colour;
    bool hasChanged = false;
    for (int seconds = 0; seconds < 8; ++seconds)
    {
        driver.Step(1);
        names.insert(pet.Obj->Find("F_TextName")->Get<ZCText>()->Text());
        // Once seen, a change stays noted, as the colour may be back at the first one on a later
        // look.
        hasChanged |= npc.AnimationSprite->colour != first;
    }
    // In eight seconds with a change each second, the text of the name has to go through just
    // three forms.
    EXPECT_EQ(names.size(), 3u);
    EXPECT_TRUE(hasChanged);

    DB_EFFECT_STYLEAsset::ResetTables("\"\"\nid,S255_SOUND\n20007,10#WalkStoneL#0#100|10#WalkStoneR#0#100\n");
    const AtEnd restore([] { DB_EFFECT_STYLEAsset::ResetTable(); });
    // Silences what still plays from before, so that it isn't counted among the cries.
    ZTAudio::Instance().StopAudio();
    pet.Command(DECommand{});
    std::set<const void*> heard;
    // Runs for at least 100 frames and on while something is downloading, because a sound may
    // start late. Clips are collected rather than sources, so one clip heard over many frames
    // counts once.
    for (int frames = 0; frames < 100 || WebRequest::AnyUnderWay(); ++frames, driver.Step(0.02f))
        for (const AudioSource* source : ZTAudio::Instance().Object().Find("EffectSource")->GetAll<AudioSource>())
            if (source->IsPlaying()) heard.insert(source->Clip().get());
    EXPECT_EQ(heard.size(), 2u) << "one after the other";
}

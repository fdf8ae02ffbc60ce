/*
 * Checks the rules of the battlefield one by one: damage, targets, blows, arrows, orders by tap,
 * skills, the wall and the planning of waves. A test on SiegeFieldTest starts in a running siege
 * whose field has been emptied, puts down its own figures, lets single systems or whole frames
 * pass, and reads the outcome from components, from Battle() or from the panel. Figures, wall
 * health and the siege record are shared within a test, so the loops over cases destroy or reset
 * what the case before has left. Two tests build on SiegeFixture directly, because one needs a
 * wall with zero health and the other no siege at all.
 */
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/scene/Places.h"
#include "battle/siege/SiegeSkills.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "battle/siege/WavePlanner.h"
#include "city/entities/SceneTile.h"
#include "city/view/CameraMoveController.h"
#include "common/map/IsometricUtil.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "save/Research.h"
#include "tests/LogLines.h"
#include "tests/siege/SiegeFixture.h"

/// An attack in which nobody takes part but those whom the test puts down. The player has studied all four skills.
class SiegeFieldTest : public SiegeFixture
{
protected:
    SiegeFieldTest()
    {
        for (int32_t skill = 168; skill <= 171; ++skill)
            RoleManager::Instance().mDataResearchSkills.Get(skill).layer = 1;
        // The order counts: Prepare sets up the record, LoadOwnSoldier fills it, and Begin starts
        // the siege from what it then holds.
        SiegeRecord::Prepare(BattleType::Offensive, foe);
        SiegeRecord::LoadOwnSoldier(SiegeRecord::ownCity, SiegeRecord::Carried{{1, 1}}); // so that it isn't lost
        Begin();
        // All() returns a list of its own, so destroying entities doesn't disturb the walk over
        // them. Entities without InitiativeActtcter stay on the field.
        for (const Entity first : All(With<Ecs::InitiativeActtcter>())) AddEntityManager::DestroyEntity(first);
    }

    // The kind follows from the figure, so a test names only the figure. The side goes in twice,
    // as 1 and 2 for an attacker and as 2 and 1 for a defender; 999 stands in the place of the
    // city.
    Entity Put(AnimatoinEnum figure, Vector2 at, bool attacks)
    {
        return AddEntityManager::LoadSoldierEntity(BattleManager::GetSoldierKind(figure), figure, at,
                                                   AnimatoinDirEnum::Up, attacks ? 1 : 2, attacks ? 2 : 1, 999, 0);
    }
    // Runs one system without the rest of the frame. What the system records in atEnd reaches the
    // entities only with Playback, after it has returned; without that step those changes would be
    // lost.
    void Run(Ecs::System system, float seconds = 0)
    {
        EntityCommandBuffer atEnd;
        system({entities, atEnd, seconds});
        atEnd.Playback(entities);
    }
    void Tap(Vector2 world) { driver.Tap(IsometricUtil::WorldToScreen(world)); }
    void UseSkill(int slot) { driver.Press(fmt::format("PlaceInSoldierPanel/F_SkillGameObject[{}]/S_Button", slot)); }
    // A reference, so that a test can set the health as well as read it. The million given to some
    // fighters keeps them alive for as long as the test needs them.
    float& Health(Entity soldier) { return entities.Get<Ecs::Unit>(soldier).HP; }

    // The first place lies before the wall and the second behind it: a defender on inside is
    // marked FortressIn after a short step, and a rider on meadow can't be sent there.
    static constexpr Vector2 meadow{-4, -2}, inside{5, 3};
};

TEST(SiegeDamageTest, StaysWithinItsSpread)
{
    // Three cases end in the same 85 to 107 by different ways: 150 Atk against 200 Def, 50 Atk
    // whose Baf of 100 counts in spite of 999 Def, and 25 Atk with a critical hit on each roll.
    // Full Dodge gives 0 throughout, while even 1 Atk against 999 Def still does at least 2.
    const struct
    {
        Ecs::CombatValues attacker, target;
        int32_t least, most;
    } cases[] = {
        {{.Atk = 150}, {.Def = 200}, 85, 107},
        {{.Atk = 150}, {.Dodge = 100}, 0, 0},
        {{.Atk = 50, .Baf = 100}, {.Def = 999}, 85, 107},
        {{.Atk = 1}, {.Def = 999}, 2, 7},
        {{.Atk = 25, .Crit = 100, .CritDamage = 100}, {}, 85, 107},
    };
    Xorshift dice;
    for (const auto& each : cases)
    {
        // Both ends must turn up exactly, so there have to be many rolls. From 85 to 107 there are
        // 23 values; if they are equally likely, 500 rolls miss a given end with a chance of
        // (22/23)^500, far below one in a million.
        std::vector<int32_t> rolls(500);
        for (int32_t& roll : rolls) roll = Ecs::Damage::Roll(dice, each.attacker, 200, each.target);
        EXPECT_EQ(std::ranges::min(rolls), each.least);
        EXPECT_EQ(std::ranges::max(rolls), each.most);
    }
}

TEST_F(SiegeFieldTest, SoldiersWearTheColoursOfTheirSide)
{
    const auto looksOf = [&](Entity soldier) { return entities.Get<Ecs::CAnimationData>(soldier).animatoinEnum; };
    EXPECT_EQ(looksOf(Put(AnimatoinEnum::SOLDIER20013, meadow, true)), AnimatoinEnum::SOLDIER20013);
    EXPECT_EQ(looksOf(Put(AnimatoinEnum::SOLDIER20008, meadow, true)), ARCHER) << "an ally's";
    const Entity defender = Put(AnimatoinEnum::SOLDIER20013, inside, false);
    EXPECT_EQ(looksOf(defender), AnimatoinEnum::SOLDIER20009);
    // The figure that is drawn and the type that the rules go by are kept apart: the defender
    // looks like 20009 but still counts as 20013. Code that needs the type must not read it from
    // the animation.
    EXPECT_EQ(entities.Get<Ecs::QuadrantEntity>(defender).soldierTypeEnum, AnimatoinEnum::SOLDIER20013);
}

TEST_F(SiegeFieldTest, WhomOneTakesForATargetGoesByKindAndByTheWall)
{
    // The cases come in pairs that fence in a rule. Infantry takes an archer at 4 but not at 4.1,
    // and not even at 1 if he is behind the wall. An archer outside leaves infantry at 0.5 alone,
    // while one inside takes it at 0.5 but not at 5.
    const struct
    {
        AnimatoinEnum searcher;
        bool isSearcherInside;
        AnimatoinEnum other;
        bool isOtherInside;
        float distance;
        bool isTaken;
    } cases[] = {
        {INFANTRY, false, ARCHER, false, 4, true},        {INFANTRY, false, ARCHER, false, 4.1f, false},
        {INFANTRY, false, ARCHER, true, 1, false},        {INFANTRY, false, CITYWALLSOLDIER, false, 1, false},
        {ARCHER, false, CITYWALLSOLDIER, false, 5, true}, {ARCHER, false, INFANTRY, false, 0.5f, false},
        {ARCHER, true, INFANTRY, false, 0.5f, true},      {ARCHER, true, INFANTRY, false, 5, false},
        {CATAPULT, false, INFANTRY, true, 7, true},
    };
    for (int number = 0; const auto& each : cases)
    {
        const Vector2 at{-16, -8}; // beside the border of a square
        const Entity searcher = Put(each.searcher, at, true),
                     other = Put(each.other, at + Vector2{each.distance, 0}, false);
        // The position is written by hand, since both figures really stand far out at x = -16.
        // Only two systems run afterwards, not a whole frame, which would work the position out
        // anew.
        for (const auto& [one, isInside] : {std::pair(searcher, each.isSearcherInside), {other, each.isOtherInside}})
            if (isInside) entities.Get<Ecs::QuadrantEntity>(one).positionType = Ecs::FortressPositionType::FortressIn;
        Run(Ecs::QuadrantSystem);
        Run(Ecs::FindTargetJobSystem);
        EXPECT_EQ(entities.Has<Ecs::HasTarget>(searcher), each.isTaken) << "case " << number++;
        // Both must go before the next case, or those left over could be taken as targets in place
        // of the new pair.
        for (const Entity one : {searcher, other}) AddEntityManager::DestroyEntity(one);
    }
}

TEST_F(SiegeFieldTest, OneWhoHasJustFallenLandsNoBlow)
{
    // Each has 1 health and strikes the other with Atk 100, so whoever strikes first kills. Suck
    // gives health back for damage done, which shows who has struck: the first rises from 1 to
    // above 200, while the second stays below zero because his answer no longer counts.
    const Entity first = Put(INFANTRY, meadow, true), second = Put(SOLDIER20007, meadow, false);
    for (const auto& [one, other] : {std::pair(first, second), {second, first}})
    {
        entities.Add(one, Ecs::Unit{{.Atk = 100, .Suck = 100}, 1, 1});
        entities.Add(one, Ecs::HasTarget{other});
        // The fight is set up by hand from both ends, with a target and an entry in the
        // CloseCombat buffer, so that CloseCombatSystem can run alone without anyone having to
        // walk up first.
        entities.Get<DynamicBuffer<Ecs::CloseCombat>>(one).push_back({other});
    }
    Run(Ecs::CloseCombatSystem, 1);
    EXPECT_GT(Health(first), 200);
    EXPECT_LT(Health(second), 0);
}

TEST_F(SiegeFieldTest, AFastArrowArrivesAndHits)
{
    const Entity archer = Put(ARCHER, meadow, true), mark = Put(SOLDIER20007, meadow + Vector2{3, 0}, false);
    // Neither may move, so the distance stays at 3 and only the arrow can bring them together.
    // Dodge is set to 0 below, because a lucky miss would look like an arrow that flew past.
    entities.Get<Ecs::MoveSpeed>(archer).speed = entities.Get<Ecs::MoveSpeed>(mark).speed = 0;
    entities.Get<DynamicBuffer<Ecs::SkillData>>(archer).front().effectSpeed = 37;
    entities.Get<Ecs::Unit>(mark).Dodge = 0;
    driver.Step(2);
    EXPECT_LT(Health(mark), 300);
    // The lost health shows the hit; the empty count shows that the arrow is also removed and
    // doesn't fly on past its mark.
    EXPECT_EQ(entities.Count(With<Ecs::Kunai>()), 0);
}

TEST_F(SiegeFieldTest, ASoldierGoesWhereHeIsSentButNotBehindTheWall)
{
    const Entity rider = Put(CAVALRYMAN, meadow, true);
    // With speed 0 the rider is sure to stand where the first tap looks for him. The second tap
    // must then be refused because of the place, not because nobody is selected.
    float& speed = entities.Get<Ecs::MoveSpeed>(rider).speed = 0;
    Tap(meadow);
    ASSERT_TRUE(entities.Has<Ecs::UnitSelected>(rider));
    Tap(inside);
    EXPECT_FALSE(entities.Has<Ecs::ForcedMove>(rider));

    speed = 8; // more than a cell in a frame
    entities.Get<Ecs::QuadrantEntity>(rider).aiEnum = Ecs::AIEnum::AI_IDLE;
    const Vector2 goal = meadow + Vector2{-3, 1};
    Tap(goal);
    // The way is about 3.2 long, which speed 8 covers in 0.4 seconds or some 12 frames, so 60 are
    // ample. If no order was given, the loop ends at once and the distance below fails.
    for (int frame = 0; frame < 60 && entities.Has<Ecs::ForcedMove>(rider); ++frame) driver.Step(1.0f / 30);
    EXPECT_LT((PlaceOf(rider) - goal).Length(), 0.3f);
}

TEST_F(SiegeFieldTest, ARectangleSelectsTwentySixWhoFormRings)
{
    // Demands on each call that the lit button and the stopped camera agree, so a mode that ends
    // only halfway is noticed wherever it is asked for.
    const auto isSelecting = []
    {
        const bool isLit = WindowControls::IsShown("PlaceInSoldierPanel/F_SelectBg");
        EXPECT_EQ(isLit, CameraMoveController::current()->mCamVoveMode == CameraMoveMode::Stop);
        return isLit;
    };
    for (int i = 0; i < 30; ++i) Put(INFANTRY, meadow, true);
    driver.Press("PlaceInSoldierPanel/F_SelectBtn");
    driver.Move(IsometricUtil::WorldToScreen(meadow + Vector2{2, 2}),
                IsometricUtil::WorldToScreen(meadow - Vector2{1, 1}));
    const std::vector<Entity> group = All(With<Ecs::UnitSelected>());
    ASSERT_EQ(group.size(), 26);
    driver.Step(0.2f);
    EXPECT_FALSE(isSelecting());
    Tap(meadow);
    driver.Step(6);
    // Samples the formation in the order of the selection: number 0 stands on the goal itself, and
    // numbers 1, 20 and 25 stand on rings of 0.8, 1.2 and 1.6 around it.
    for (const auto& [number, ring] : {std::pair(0, 0.0f), {1, 0.8f}, {20, 1.2f}, {25, 1.6f}})
        EXPECT_NEAR((PlaceOf(group[number]) - meadow).Length(), ring, 0.2f);
    // Pressing the button again drops the old selection and starts a new one; using a skill then
    // has to end that mode too.
    driver.Press("PlaceInSoldierPanel/F_SelectBtn");
    EXPECT_THAT(All(With<Ecs::UnitSelected>()), testing::IsEmpty());
    EXPECT_TRUE(isSelecting());
    UseSkill(0);
    driver.Step(0.2f);
    EXPECT_FALSE(isSelecting());
}

TEST_F(SiegeFieldTest, AStrikeKillsSixteenAndCoolsDown)
{
    Put(SOLDIER20010, meadow, false);
    for (int i = 0; i < 20; ++i) Put(SOLDIER20007, meadow, false);
    // The second attempt must come to nothing while the skill cools down. One strike leaves 20 -
    // 16 = 4 soldiers, whereas a second would take those as well. The catapult on the same spot
    // must be spared.
    for (int attempt = 0; attempt < 2; ++attempt)
    {
        UseSkill(0);
        Tap(meadow);
    }
    EXPECT_EQ(All(With<Ecs::Enemy, Ecs::CInfantry>()).size(), 4);
    EXPECT_EQ(All(With<Ecs::CCatapult>()).size(), 1);
    EXPECT_THAT(Read("PlaceInSoldierPanel/F_SkillGameObject[0]/S_CdText"), testing::StartsWith("5"));
}

TEST_F(SiegeFieldTest, AWallThatASkillBringsDownSheltersNobody)
{
    const Entity defender = Put(SOLDIER20007, inside, false);
    const SceneObject& bar = *Scene::Active().Find("WallRed");
    driver.Step(0.1f);
    ASSERT_EQ(entities.Get<Ecs::QuadrantEntity>(defender).positionType, Ecs::FortressPositionType::FortressIn);

    // Exactly what one breach takes off, as the next test shows with 900 and 850, so the health
    // lands on 0 and not below.
    Battle().cityWallHealth = 50;
    // Slots on the panel aren't skill numbers. The attacker's third button breaches the wall,
    // which is skill 3 in the next test; skill 2 repairs, and does nothing for him.
    UseSkill(2);
    EXPECT_THAT(All(With<Ecs::CCityWall>()), testing::IsEmpty());
    EXPECT_EQ(entities.Get<Ecs::QuadrantEntity>(defender).positionType, Ecs::FortressPositionType::FortressOut);
    EXPECT_EQ(bar.Scale().x, 0);
}

TEST_F(SiegeFieldTest, EitherSideWorksOnTheWallForItsOwnGood)
{
    constexpr size_t repairs = 2, breaches = 3;
    // Each side tries both skills. Only repairs by the defender (+50) and breaches by the attacker
    // (-50) may change the 900; the other two leave it as it is.
    const struct
    {
        BattleType side;
        size_t skill;
        int32_t health;
    } cases[] = {{BattleType::Defense, breaches, 900},
                 {BattleType::Defense, repairs, 950},
                 {BattleType::Offensive, repairs, 900},
                 {BattleType::Offensive, breaches, 850}};
    for (const auto& [side, skill, health] : cases)
    {
        SiegeRecord::Info().battleType = side;
        Battle().cityWallHealth = 900;
        SiegeSkills().Press(skill);
        EXPECT_EQ(Battle().cityWallHealth, health);
    }
    EXPECT_FALSE(WindowControls::IsShown("PlaceInSoldierPanel/F_SkillGameObject[3]")) << "three are offered";
}

TEST_F(SiegeFieldTest, AFoeWhoGoesOnIsFollowed)
{
    const Entity hunter = Put(INFANTRY, meadow, true), prey = Put(SOLDIER20007, meadow + Vector2{3, 0}, false);
    entities.Get<Ecs::MoveSpeed>(prey).speed = 0;
    Health(hunter) = Health(prey) = 1'000'000;
    const auto distance = [&] { return (PlaceOf(prey) - PlaceOf(hunter)).Length(); };
    // The prey is moved by hand in three jumps. It starts at (3, 0) from the meadow and ends at
    // (1, 0), having been at (3, 2) and (1, 2), so a hunter who keeps to an old path arrives at an
    // empty place.
    for (const Vector2 step : {Vector2{0, 2}, {-2, 0}, {0, -2}})
    {
        driver.Step(1);
        entities.Get<Ecs::Position>(prey) += step;
    }
    driver.Step(8);
    EXPECT_LT(distance(), 0.6f);
}

TEST_F(SiegeFieldTest, WhoIsCalledBackFromAFightStaysWhereHeIsSent)
{
    const Entity soldier = Put(INFANTRY, meadow, true), other = Put(SOLDIER20007, meadow + Vector2{0.4f, 0}, false);
    Health(soldier) = Health(other) = 1'000'000;
    entities.Get<Ecs::MoveSpeed>(other).speed = 0;
    driver.Step(1);
    ASSERT_EQ(entities.Get<Ecs::QuadrantEntity>(soldier).aiEnum, Ecs::AIEnum::AI_FIGHT);
    // About 5.5 from the opponent and so beyond the 4 at which infantry takes a target. Once
    // there, he has no reason to turn back to the fight.
    const Vector2 goal = meadow + Vector2{-5, 1};
    // Taps where he stands now, since he may have moved from the meadow during the fight.
    Tap(PlaceOf(soldier));
    Tap(goal);
    ASSERT_TRUE(entities.Has<Ecs::ForcedMove>(soldier));
    driver.Step(20);
    EXPECT_LT((PlaceOf(soldier) - goal).Length(), 0.3f);
}

TEST_F(SiegeFieldTest, WhoIsSentToACatapultDestroysItAmongAllWhoGuardIt)
{
    const Entity soldier = Put(INFANTRY, meadow, true);
    const Vector2 place = meadow + Vector2{-4, 1};
    std::vector<Entity> guards;
    // The guards stand about 3.6 from the soldier, within his own reach of 4, and the catapult at
    // about 4.1. Left to himself he would turn to the guards, so the order has to outweigh the
    // search for targets.
    for (int i = 0; i < 8; ++i) guards.push_back(Put(SOLDIER20007, place + Vector2{0.5f, 0}, false));
    const Entity catapult = Put(SOLDIER20010, place, false);
    Health(soldier) = 1'000'000;
    Tap(meadow);
    Tap(place);
    driver.Step(60);
    EXPECT_FALSE(entities.Exists(catapult));
    for (const Entity guard : guards) EXPECT_TRUE(entities.Exists(guard));
}

TEST_F(SiegeFixture, ASceneWithoutMarkersAndAWallWithoutHealthDoNoHarm)
{
    SiegeRecord::Prepare(BattleType::Offensive, foe);
    Begin(0, 0);
    PlayerManager::Send("WallGateHaemalStrand");
    driver.Step(0.1f);
    // A bar worked out as 0 divided by 0 would be NaN, which equals nothing, and this comparison
    // would fail.
    EXPECT_EQ(Scene::Active().Find("WallRed")->Scale().x, 0);

    Battle().BornAtPoints.clear();
    Battle().DefCatapultPutInPosList.clear();
    Battle().catapultMovePositions.clear();
    // Has to exist before the three calls, whose complaints it collects. The pattern below expects
    // them in the order of the calls.
    LogLines log;
    EXPECT_FALSE(Places::OfReplacement(true, false));
    EXPECT_FALSE(Places::OfReplacement(false, true));
    EXPECT_FALSE(Battle().GetCatapultMovePositions());
    EXPECT_THAT(log.Take(), testing::ContainsRegex("BornAtPoint.*DefCatapultPutInPos.*CatapultMovePosition"));
}

TEST_F(SiegeFieldTest, PlannedWavesKeepToTheirLimits)
{
    SiegeRecord::LoadOwnSoldier(102, SiegeRecord::Carried{{1, 500}, {5, 99}});
    // Must be set before LoadEmenySoldier, which fills the record from the neighbour's garrison.
    Neighbour::Find(foe)->data.ballista = 14;
    SiegeRecord::LoadEmenySoldier(foe);
    WavePlanner planner;
    int32_t total = 0;
    // 500 men are more than one plan may use: no group exceeds 25, or 2 for catapults, and
    // together they stay within 145. Each must come from city 102, though the constructor has also
    // loaded a man of ownCity.
    for (const auto& group : planner.BeginOffensiveSoldier())
    {
        EXPECT_LE(group.count, group.kindEnum == Kind::Catapult ? 2 : 25);
        EXPECT_EQ(group.city, 102);
        total += group.count;
    }
    EXPECT_THAT(total, testing::AllOf(testing::Gt(120), testing::Le(145)));

    std::vector<int32_t> counts;
    for (const auto& group : planner.BeginDefendSoldier()) counts.push_back(group.count);
    EXPECT_THAT(counts, testing::ElementsAre(40, 40, 40, 10));
}

TEST_F(SiegeFieldTest, ATapIsPassedOnWhileSoldiersArePlaced)
{
    for (const StrongholdEditor mode : {StrongholdEditor::None, StrongholdEditor::PlaceIn})
    {
        BattleManager::Instance().strongholdEditor = mode;
        // Throws away earlier events, so the count below covers this tap alone. Times() takes the
        // comparison as a number: none for None and exactly one for PlaceIn.
        driver.TakeEvents();
        Tap(meadow);
        driver.Step(0.1f);
        EXPECT_THAT(
            driver.TakeEvents(),
            testing::Contains(testing::HasSubstr("PlaceInSoldierEditoEvent")).Times(mode == StrongholdEditor::PlaceIn));
    }
}

TEST_F(SiegeFixture, ATileKeepsItsPictureForAnUnknownKey)
{
    SceneTile& tile = SceneTile::LoadSceneTile();
    const SpriteRenderer& picture = *tile.Object().GetAll<SpriteRenderer>().front();
    tile.SetInfo({1, 2}, 4, 0);
    // No picture belongs to this key. The one loaded for key 4 must stay rather than be cleared,
    // and only Remove() may take it away.
    tile.SetInfo({1, 3}, 987'654, 0);
    EXPECT_TRUE(picture.sprite);
    EXPECT_NEAR(tile.Object().Position().z, 2.18f, 0.01f);
    tile.Remove();
    EXPECT_FALSE(picture.sprite);
}

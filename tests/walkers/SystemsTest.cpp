/*
 * Plays short scenes with figures, soldiers, gatherers and animals on a map and checks where they
 * end up and when they vanish. A test lays out cells and entities, then lets time pass through Run
 * or RunUntil, which move the fixture's clock and the entity world on together in steps of 0.05 s.
 * Afterwards it reads components, cells or stocks. The entities live in the static manager of
 * AddEntityManager, so whatever its functions make can be looked up here directly.
 */
#include "city/entities/AddEntityManager.h"
#include "city/entities/AnimationManager.h"
#include "city/entities/ECSAnimation.h"
#include "city/entities/EntityWorld.h"
#include "city/entities/SiegeComponents.h"
#include "city/kinds/SceneResources.h"
#include "city/people/Gatherers.h"
#include "city/people/PeopleManager.h"
#include "tests/tiling/MapFixture.h"

/// Entities on an empty map, without pictures. Each kind has two frames for each of a few clips.
class SystemsTest : public MapFixture
{
protected:
    using enum AnimatoinEnum;
    using Action = AnimatoinStatueEnum;
    using MoveType = AddEntityManager::MoveType;

    SystemsTest()
    {
        // The names are numbered in pairs, so each action gets 8 directions of 2 frames: idle has
        // frames 0 to 15, walk 16 to 31, die 32 to 47. Five actions make 80 frames. The numbers
        // that the tests expect rest on this order.
        std::string text = "layer:0.5\nend\nidle:0.5\n";
        for (const char* action : {"idle", "walk", "die", "work1", "work2"})
            for (int frame = 0; frame < 16; ++frame) text += fmt::format("{}_{}_x\n\n", action, frame / 2 + 1);
        for (const AnimatoinEnum kind : {WORKER12003, WORKER12017, WORKER12020, ANIMAL13001, INFANTRY})
            AnimationManager::Load(kind, text);
    }
    void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
        {
            Step(0.05);
            world.Update(0.05f);
        }
    }
    /// The seconds until it holds; 999 for never.
    float RunUntil(const std::function<bool()>& holds)
    {
        float seconds = 0;
        // Run finishes a step that it has begun, so 0.01 s makes exactly one, which is counted
        // with its real 0.05 s. The condition comes first: if it holds already, no time passes and
        // the result is 0.
        for (; !holds() && seconds < 999; seconds += 0.05f) Run(0.01f);
        return seconds;
    }
    bool IsAt(Entity entity, Vector2 place)
    {
        return (entities.Get<Ecs::Position>(entity).Flat() - place).Length() < 0.06f;
    }

    EntityWorld& world = SceneObject::Create("World").Add<EntityWorld>();
    EntityManager& entities = AddEntityManager::entityManager;
};

TEST_F(SystemsTest, ClipsLoopOrHoldAndOnlyAForcedRequestRestartsThem)
{
    const Entity figure = AddEntityManager::LoadPeopleEntity(WORKER12003, {});
    const auto frames = [&](int count, float seconds)
    {
        std::vector<int32_t> shown;
        for (; count > 0; --count)
        {
            world.Update(seconds);
            shown.push_back(entities.Get<Ecs::CSpriteSheetAnimation>(figure).currentFrame);
        }
        return shown;
    };
    ECSAnimation::PlayAnim(figure, Action::IDLE, ECSAnimation::GetAnimDir({-1, 0}));
    // The first update after a request may not show a frame of the new clip yet, as the 31 in the
    // last check tells, so two updates without any time go by first.
    frames(2, 0);
    EXPECT_THAT(frames(3, 0.25f), testing::ElementsAre(5, 4, 5));
    // The clip is running already, as {-1, 0} was Left too, so this changes nothing, and neither
    // does forcing a clip without frames. 5 stays until the forced idle goes back to 4.
    ECSAnimation::PlayAnim(figure, Action::IDLE, AnimatoinDirEnum::Left);
    ECSAnimation::PlayAnimForced(figure, Action::SKILL1, AnimatoinDirEnum::Left); // which it lacks
    EXPECT_EQ(frames(2, 0).back(), 5);
    ECSAnimation::PlayAnimForced(figure, Action::IDLE, AnimatoinDirEnum::Left);
    EXPECT_EQ(frames(2, 0).back(), 4);
    ECSAnimation::PlayAnim(figure, Action::DIE, AnimatoinDirEnum::Up);
    // Up has the first pair of die, 32 and 33. This clip stops at its last frame, where idle went
    // round from 5 to 4.
    EXPECT_THAT(frames(3, 1), testing::ElementsAre(31, 33, 33));
}

TEST_F(SystemsTest, ABadOrEmptyTextHarmsOnlyItsOwnKind)
{
    // A length that is no number, a name without its number and a bare word: with each of them the
    // figure comes back as an empty entity.
    for (const char* text : {"walk:fast\n", "walk_x\n", "walk\n"})
    {
        AnimationManager::Load(ARCHER, text);
        EXPECT_FALSE(AddEntityManager::LoadPeopleEntity(ARCHER, {}, AnimatoinDirEnum::Up, 20002)) << text;
    }
    AnimationManager::Load(ARCHER, "idle:0.1\n");
    EXPECT_TRUE(AddEntityManager::LoadPeopleEntity(ARCHER, {}, AnimatoinDirEnum::Up, 20002));
    Run(2);
    EXPECT_EQ(AnimationManager::GetAnimatoinType(INFANTRY)->TotalCount, 80);
}

TEST_F(SystemsTest, AWalkEndsAtItsLastPointAndItsModeSaysWhatFollows)
{
    PlaceLine(2001, {0, 0}, {1, 0}, 4);
    const Vector2 home = World({0, 0}), goal = World({3, 0});
    // The number is how long he still exists after he has arrived, give or take 0.6 s. The walk
    // itself doesn't count, as the second RunUntil starts when pathIndex has gone below 0. One who
    // stayed for good would give 999.
    const std::pair<MoveType, float> cases[] = {
        {MoveType::Once, 0}, {MoveType::Return, 3}, {MoveType::Wall, 6}, {MoveType::Fisher, 33}, {MoveType::Stop1, 43}};
    for (const auto& [mode, stays] : cases)
    {
        const Entity walker = AddEntityManager::LoadPeopleEntity(WORKER12003, home);
        AddEntityManager::WorkerBeginMove(walker, {home, goal}, 0, home, mode); // he stands on the first point
        RunUntil([&] { return entities.Get<Ecs::PathFollow>(walker).pathIndex < 0; });
        EXPECT_TRUE(IsAt(walker, goal));
        EXPECT_NEAR(RunUntil([&] { return !entities.Exists(walker); }), stays, 0.6f) << static_cast<int>(mode);
    }

    const Entity thief = AddEntityManager::LoadPeopleEntity(WORKER12003, home);
    AddEntityManager::GetWayPath(thief, home, 4, MoveType::Loop);
    for (const Vector2 place : {goal, home, goal}) EXPECT_LT(RunUntil([&] { return IsAt(thief, place); }), 5);

    // He asks for a way back and is gone before the answer. The next figure may get his index, so
    // the answer has to go by the whole handle, or that one would walk home in his place.
    AddEntityManager::WorkerBeginReturn(thief, 0, goal, home, NodeType::Way, MoveType::Once);
    entities.DestroyEntity(thief);
    const Entity next = AddEntityManager::LoadPeopleEntity(WORKER12003, goal);
    Run(1);
    EXPECT_TRUE(IsAt(next, goal)) << "the answer wasn't for him";
}

TEST_F(SystemsTest, ASoldierFollowsHisCellsAndLiesDeadForAWhile)
{
    using namespace Ecs;
    EXPECT_FALSE(AddEntityManager::LoadSoldierEntity(ObjectKindEnum::Mauler, INFANTRY, {}, {}, 1, 2, 0, 0));
    const Entity soldier =
        AddEntityManager::LoadSoldierEntity(ObjectKindEnum::Mauler, INFANTRY, {0.1f, 0.1f}, {}, 2, 1, 1LL << 40, 0);
    EXPECT_EQ(entities.Count(With<CInfantry, Enemy, Defenders, DynamicBuffer<SkillData>>()), 1u);
    EXPECT_EQ(entities.Get<QuadrantEntity>(soldier).city, 1LL << 40);

    // A path is walked from its back: with two cells he starts at index 1, {100, 50}, and ends at
    // index 0, {102, 50}, which lies at {0.5, 0.1}. The lone {0, 0} must take ForcedMove from him
    // too, but without moving him.
    for (const DynamicBuffer<PathPosition>& path : {DynamicBuffer<PathPosition>{{{102, 50}}, {{100, 50}}}, {{{0, 0}}}})
    {
        entities.Add(soldier, path);
        entities.Add(soldier, PathFollow{static_cast<int32_t>(path.size()) - 1});
        entities.Add<ForcedMove>(soldier);
        EXPECT_LT(RunUntil([&] { return !entities.Has<ForcedMove>(soldier); }), 1);
        EXPECT_TRUE(IsAt(soldier, {0.5f, 0.1f}));
    }

    const Entity wall = AddEntityManager::LoadCityWall({}, 1, 0);
    AddEntityManager::EntityDead(wall);
    entities.Add(soldier, Dead{10});
    EXPECT_NEAR(RunUntil([&] { return !entities.Exists(soldier); }), 10, 0.1f);
    EXPECT_TRUE(entities.Exists(wall));
    EXPECT_EQ(AddEntityManager::GetRankOrderList({}, 0, 5, 5, 0.4f, 0.6f).back(), Vector3(-1, -2.4f));
}

TEST_F(SystemsTest, AGathererClearsOneThicketAfterTheOtherAndThenGoes)
{
    grid.Object().Add<PeopleManager>();
    PlaceLine(2001, {2, -1}, {0, 1}, 3);
    const int64_t camp = Put(6029, {0, 0})->id, near = Put(35001, {5, 0})->id, far = Put(35001, {14, 0})->id;
    // The near thicket takes two trips, 4 and then 1. He is summoned for the camp and not for a
    // thicket, so after that he has to find the far one by himself.
    roles.mDataSceneRes->mResItems[near].numble = 5; // he carries 4
    roles.mDataSceneRes->mResItems[far].numble = 1;
    std::vector<bool> answers;
    for (int twice = 0; twice < 2; ++twice)
        Gatherers::SummonWorker(camp, 6029, Ecs::SummonWorkerMoveType::MoveType::Work1, NodeType::Grassland,
                                [&](bool hasSetOut) { answers.push_back(hasSetOut); });
    EXPECT_NEAR(RunUntil([&] { return SceneResources::GetNumble(near) == 1; }), 34, 3);
    EXPECT_THAT(answers, testing::ElementsAre(true, false));
    EXPECT_LT(RunUntil([&] { return !Gatherers::IsOut(camp); }), 150);
    for (const int32_t i : {5, 14}) EXPECT_EQ(BuildingRow(*grid.FindCellData(World({i, 0})))->child_type, 3) << "ruins";
    Run(0.1f);
    EXPECT_EQ(entities.Count(), 0u);
}

TEST_F(SystemsTest, AFisherGoesOnToTheNextShoal)
{
    grid.Object().Add<PeopleManager>();
    River();
    PlaceLine(2001, {3, -1}, {0, 1}, 3);
    const int64_t port = Put(6036, {2, 0})->id, shoals[] = {Put(35098, {0, 4})->id, Put(35098, {0, -8})->id};
    for (const int64_t shoal : shoals) roles.mDataSceneRes->mResItems[shoal].numble = 1;
    // He is summoned just once, so both shoals can only become empty if he goes on by himself.
    Gatherers::SummonWorker(port, 6036, Ecs::SummonWorkerMoveType::MoveType::Work1, NodeType::Water, [](bool) {});
    const auto isEmpty = [](int64_t shoal) { return SceneResources::GetNumble(shoal) < 1; };
    EXPECT_LT(RunUntil([&] { return std::ranges::all_of(shoals, isEmpty); }), 300);
}

TEST_F(SystemsTest, WhatWasHuntedIsBackTheNextDayAndEachTakesTheNearestOfHisOwn)
{
    constexpr struct
    {
        int32_t prey, hunter, itemId, stock;
    } cases[] = {{35088, 6034, 10003, 40}, {35098, 6036, 10004, 20}};
    for (const auto& [prey, hunter, itemId, stock] : cases)
    {
        const int64_t near = Put(prey, {3, prey % 10})->id;
        Put(prey, {20, prey % 10});
        roles.mDataSceneRes->mResItems[near].itemId = 10003; // the birds of an older version gave game
        // This puts the item right. Otherwise the search for 10004 would pass over the near shoal,
        // which says 10003.
        SceneResources::TakeStock();
        // 40 in loads of 4 are 10 trips, 20 are 5, and up to the last of them the near one must be
        // found first.
        for (int trip = 0; trip < stock / 4; ++trip)
        {
            EXPECT_EQ(Gatherers::FindSceneNeedRes(itemId, {})->id, near);
            EXPECT_EQ(SceneResources::MinusNumble(near, hunter), 4);
        }
        EXPECT_NE(Gatherers::FindSceneNeedRes(itemId, {})->id, near);
        SceneResources::InitAnimalData();
        EXPECT_EQ(SceneResources::GetNumble(near), stock);
    }
}

TEST_F(SystemsTest, AnAnimalOnTheBankStaysDry)
{
    River();
    CityObject& deer = Models::Make(buildingAsset::Instance().GetProperty(35088), nullptr);
    deer.Object().SetPosition(World({2, 0}));
    deer.Init();
    deer.SetInView(true);
    int strolls = 0;
    for (int i = 0; i < 100; ++i)
    {
        Run(1);
        entities.Each<Ecs::MoveTo>(
            [&](Entity, const Ecs::MoveTo& stroll)
            {
                // A stroll that lasts over several looks is counted at each. The sum only has to
                // show that the deer moved at all, or the check for water would prove nothing.
                strolls += stroll.move;
                EXPECT_FALSE(stroll.move &&
                             grid.TileOneIsWant(TileUseState::Rivers, {stroll.position.x, stroll.position.y}));
            });
    }
    EXPECT_GT(strolls, 0);
}

TEST_F(SystemsTest, ABazaarStraddlesARoadAndEachStallTakesOneStore)
{
    EXPECT_FALSE(Allows(6021, {0, 0}));
    PlaceLine(2001, {0, -2}, {0, 1}, 5);
    ASSERT_TRUE(Place(6021, {0, 0}));
    // The first cell is on the road and the last far from the bazaar; the two between are close to
    // it and still don't fit a stall.
    for (const Vector2Int cell : {Vector2Int{0, 0}, {2, 0}, {1, 2}, {9, 9}}) EXPECT_FALSE(Allows(16001, cell));
    EXPECT_TRUE(Place(16001, {-1, 1}));
    EXPECT_FALSE(Allows(16002, {-1, 1}));
    EXPECT_FALSE(Allows(6078, {12, 0})) << "a palace without a garden";
    EXPECT_FALSE(Allows(6029, {12, 0})) << "a logging camp without a wood";
}

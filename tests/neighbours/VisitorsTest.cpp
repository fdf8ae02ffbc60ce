/*
 * Checks that visitors really walk or sail into the city. A test sets off their coming, then Await
 * runs the game fast and watches the figures until the expected kinds have passed near a cell. An
 * empty result means that all of them came.
 */
#include "city/economy/Migration.h"
#include "city/entities/AddEntityManager.h"
#include "city/neighbours/Envoys.h"
#include "common/map/MapCommonMethod.h"
#include "engine/time/Time.h"
#include "save/Marches.h"
#include "tests/neighbours/NeighbourPlay.h"

/// Those who come from the edge of the map.
class VisitorsTest : public NeighbourPlay
{
protected:
    using enum AnimatoinEnum;

    using Kinds = std::set<AnimatoinEnum>;
    static inline const Kinds soldiers = {AnimatoinEnum{7}};

    /// Waits until, of each of the groups, a figure has come near the cell. Gives those that are still missing.
    std::vector<Kinds> Await(std::vector<Kinds> groups, Vector2Int cell)
    {
        // One figure of a group is enough to strike the group off, and it stays off, so the groups
        // need not be there at the same time.
        const auto look = [&](Entity, const Ecs::CAnimationData& figure, const Ecs::Position& at)
        {
            if ((at.Flat() - MapCommonMethod::CellToWrold(cell)).Length() < 3)
                std::erase_if(groups, [&](const Kinds& kinds) { return kinds.contains(figure.animatoinEnum); });
        };
        // At most 250 steps of 0.25 seconds, 62.5 in all, are taken at 16 times the speed. The
        // scale goes back to 1 so that later steps run at normal speed.
        Time::SetScale(16);
        for (int glance = 0; glance < 250 && !groups.empty(); ++glance)
        {
            driver.Step(0.25f);
            AddEntityManager::entityManager.Each<Ecs::CAnimationData, Ecs::Position>(look);
        }
        Time::SetScale(1);
        return groups;
    }
};

TEST_F(VisitorsTest, MigrantsCaravansAndEnvoysComeByTheHighway)
{
    Build(6001, {-5, 0});
    BuildPost(luoYang);
    Envoys::ComeBack();
    Migration::InitPeopleMoveToCity();
    const Kinds migrant = {WORKER12001, WORKER12009, WORKER12010};
    EXPECT_THAT(Await({migrant, {WORKER12040}, {WORKER12041}, {WORKER12045}}, {-4, 8}), testing::IsEmpty());
}

TEST_F(VisitorsTest, BoatsComeUpTheRiver)
{
    BuildPost(yangZhou, 21002, {4, 12});
    EXPECT_THAT(Await({{WORKER12047}}, {4, 15}), testing::IsEmpty());
}

TEST_F(VisitorsTest, AnAllySendsAidWhichCampsOutsideTheWallAndGoesHome)
{
    City(luoYang).data.relation = Neighbour::Ally;
    City(luoYang).data.relationValue = 95;
    driver.Open("CityMapInfoPanel", {luoYang});
    Do("F_RequestButton");
    Run("close CityMapInfoPanel");
    driver.SkipHours(0.02);
    driver.Step(0.5f);
    EXPECT_EQ(City(luoYang).data.relationValue, 85);
    // Held across the wait below, where isArrive must turn true in the same march.
    const auto march = Roles().mDataMarch.GetMarch(luoYang);
    ASSERT_TRUE(march);
    AwaitAnswers();
    EXPECT_TRUE(march->isArrive);
    EXPECT_THAT(Await({soldiers}, MapCommonMethod::WroldToCell(march->pos)), testing::IsEmpty());

    driver.SkipHours(25);
    EXPECT_THAT(Await({soldiers}, {-4, 240}), testing::IsEmpty());
    // Asked by city and not through march, since the march should have left the records by now.
    EXPECT_FALSE(Roles().mDataMarch.IsHave(luoYang));
}

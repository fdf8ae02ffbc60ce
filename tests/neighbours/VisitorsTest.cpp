#include "city/entities/AddEntityManager.h"
#include "city/neighbours/Envoys.h"
#include "common/MapCommonMethod.h"
#include "engine/time/Time.h"
#include "save/Marches.h"
#include "tests/neighbours/NeighbourPlay.h"

/// Those who come from the edge of the map.
class VisitorsTest : public NeighbourPlay
{
protected:
    using enum AnimatoinEnum;

    /// The kinds of figure that come near the cell in so many seconds, or until so many kinds have.
    std::set<AnimatoinEnum> Passing(Vector2Int cell, int seconds, size_t enough = SIZE_MAX)
    {
        constexpr int glance = 4; // seconds between two
        std::set<AnimatoinEnum> seen;
        const auto look = [&](Entity, const Ecs::CAnimationData& figure, const Ecs::Position& at)
        {
            if ((at.Flat() - MapCommonMethod::CellToWrold(cell)).Length() < 3) seen.insert(figure.animatoinEnum);
        };
        Time::SetScale(4 * glance);
        for (; seconds > 0 && seen.size() < enough; seconds -= glance)
        {
            driver.Step(0.25f);
            AddEntityManager::entityManager.Each<Ecs::CAnimationData, Ecs::Position>(look);
        }
        Time::SetScale(1);
        return seen;
    }
};

TEST_F(VisitorsTest, MigrantsCaravansAndEnvoysComeByTheHighway)
{
    Build(6001, {-5, 0});
    BuildPost(luoYang);
    Envoys::ComeBack();
    const auto seen = Passing({-4, 8}, 600);
    EXPECT_THAT(seen, testing::Contains(testing::AnyOf(WORKER12001, WORKER12009, WORKER12010)));
    EXPECT_THAT(seen, testing::IsSupersetOf({WORKER12040, WORKER12041, WORKER12045}));
}

TEST_F(VisitorsTest, BoatsComeUpTheRiver)
{
    BuildPost(yangZhou, 21002, {4, 12});
    EXPECT_TRUE(Passing({10, 16}, 1000, 1).contains(WORKER12047));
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
    const auto march = Roles().mDataMarch.GetMarch(luoYang);
    ASSERT_TRUE(march);
    AwaitAnswers();
    EXPECT_TRUE(march->isArrive);
    EXPECT_TRUE(Passing(MapCommonMethod::WroldToCell(march->pos), 300, 3).contains(AnimatoinEnum{7}));

    driver.SkipHours(25);
    EXPECT_TRUE(Passing({-4, 240}, 300, 3).contains(AnimatoinEnum{7}));
    EXPECT_FALSE(Roles().mDataMarch.IsHave(luoYang));
}

#include "city/entities/AddEntityManager.h"
#include "city/neighbours/Envoys.h"
#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "common/MapCommonMethod.h"
#include "engine/files/Files.h"
#include "engine/time/Time.h"
#include "save/Marches.h"
#include "tests/neighbours/NeighbourPlay.h"

/// Those who come from the edge of the map.
class VisitorsTest : public NeighbourPlay
{
protected:
    using enum AnimatoinEnum;

    /// Whether a figure of one of those kinds comes near the cell, in the time that the whole way takes.
    bool Arrives(const std::vector<AnimatoinEnum>& kinds, Vector2Int cell, int seconds = 400)
    {
        constexpr int pace = 4;
        bool isNear = false;
        const auto look = [&](Entity, const Ecs::CAnimationData& figure, const Ecs::Position& at)
        {
            isNear |= std::ranges::count(kinds, figure.animatoinEnum) > 0 &&
                      (at.Flat() - MapCommonMethod::CellToWrold(cell)).Length() < 3;
        };
        Time::SetScale(pace);
        for (; seconds > 0 && !isNear; seconds -= pace)
        {
            driver.Step(1);
            AddEntityManager::entityManager.Each<Ecs::CAnimationData, Ecs::Position>(look);
        }
        Time::SetScale(1);
        return isNear;
    }
};

TEST_F(VisitorsTest, MigrantsCaravansAndEnvoysComeByTheHighway)
{
    Build(6001, {-5, -6});
    BuildPost(luoYang);
    Envoys::ComeBack();
    EXPECT_TRUE(Arrives({WORKER12040}, {-4, 6}));
    EXPECT_TRUE(Arrives({WORKER12001, WORKER12009, WORKER12010}, {-4, -6}));
    EXPECT_TRUE(Arrives({WORKER12041}, {-4, 0}));
}

TEST_F(VisitorsTest, BoatsComeUpTheRiver)
{
    BuildPost(yangZhou, 21002, {4, 12});
    EXPECT_TRUE(Arrives({WORKER12047}, {4, 15}, 800));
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
    EXPECT_TRUE(Arrives({AnimatoinEnum{7}}, MapCommonMethod::WroldToCell(march->pos), 200));

    driver.SkipHours(25);
    EXPECT_TRUE(Arrives({AnimatoinEnum{7}}, {-4, 240}, 200));
    EXPECT_FALSE(Roles().mDataMarch.IsHave(luoYang));
}

/*
 * Steps two particle systems, one steady and one a single burst, and counts the particles alive
 * after each stretch.
 */
#include "engine/drawing/ParticleSystem.h"

#include "tests/engine/Stage.h"

#include <gtest/gtest.h>

TEST(ParticleSystemTest, SendsOutWhileItPlaysAndLetsTheLastOnesFly)
{
    Stage stage("  Smoke ParticleSystem rate=50 lifetime=0.5 variety=0\n"
                "  Bang ParticleSystem rate=0 burst=7 loop=false duration=0.1 lifetime=0.5 variety=0\n");
    auto &smoke = stage.Get<ParticleSystem>("Smoke"), &bang = stage.Get<ParticleSystem>("Bang");
    stage.Step(10);
    EXPECT_FALSE(bang.IsPlaying());
    EXPECT_EQ(bang.Count(), 7u);
    stage.Step(100);
    // A rate of 50 with a lifetime of 0.5 levels off at 50 × 0.5 = 25.
    EXPECT_NEAR(smoke.Count(), 25, 1);
    EXPECT_EQ(bang.Count(), 0u);

    smoke.Stop();
    stage.Step(10);
    // Ten steps are 0.2 seconds, in which 10 of the 25 reach their end and none replace them.
    EXPECT_NEAR(smoke.Count(), 15, 1);
    smoke.Object().SetActive(false);
    smoke.Object().SetActive(true);
    EXPECT_TRUE(smoke.IsPlaying() && smoke.Count() == 0) << "taken from a pool, it begins anew";
}

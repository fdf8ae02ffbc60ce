/*
 * Checks that Args returns a value only under the exact type it was stored with, and throws for
 * other types.
 */
#include "engine/Args.h"

#include <gtest/gtest.h>
#include <memory>

TEST(ArgsTest, KeepsKindsApart)
{
    const auto object = std::make_shared<int>(7);
    const Args args{1, int64_t{2}, 1.5f, true, "text", object};

    EXPECT_EQ(args.Get<int32_t>(0), 1);
    EXPECT_EQ(args.Get<int64_t>(1), 2);
    EXPECT_EQ(args.Get<float>(2), 1.5f);
    EXPECT_EQ(args.Get<bool>(3), true);
    EXPECT_EQ(args.Get<std::string>(4), "text");
    EXPECT_EQ(args.Get<std::shared_ptr<int>>(5), object);

    EXPECT_THROW(args.Get<int64_t>(0), std::invalid_argument);
    EXPECT_THROW(args.Get<int32_t>(6), std::invalid_argument);
    EXPECT_THROW(args.Get<std::shared_ptr<long>>(5), std::invalid_argument);
    // Index 6 is past the six values, so the default given here is returned instead of a throw.
    EXPECT_EQ(args.Get<int32_t>(6, 9), 9);
}

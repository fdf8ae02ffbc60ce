/*
 * Posts work from a second thread and checks that it runs on the main thread, in order, only when
 * Update is called.
 */
#include "net/transports/OneThreadSynchronizationContext.h"

#include <gtest/gtest.h>
#include <thread>

TEST(OneThreadSynchronizationContextTest, BringsWorkToTheMainThread)
{
    auto& context = OneThreadSynchronizationContext::Instance();
    std::vector<int> done;
    const auto note = [&done](int number) { return [&done, number] { done.push_back(number); }; };

    std::thread(
        [&]
        {
            context.Post(note(1));
            context.Post([] { throw std::runtime_error("fails"); });
            // The inner post happens during Update on the main thread, so it runs at once and 2
            // comes before 3.
            context.Post([&] { context.Post(note(2)); });
            context.Post(note(3));
        })
        .join();
    EXPECT_TRUE(done.empty());
    context.Post(note(0));
    EXPECT_EQ(done, (std::vector{0})) << "at once on the main thread";

    context.Update();
    EXPECT_EQ(done, (std::vector{0, 1})) << "a failure ends the frame's work";
    context.Update();
    EXPECT_EQ(done, (std::vector{0, 1, 2, 3}));
}

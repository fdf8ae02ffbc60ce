/*
 * Checks the figures for frame rate, download time, battery and network by stepping a manual clock
 * and setting the platform's values.
 */
#include "net/ZPingNet.h"

#include "engine/Platform.h"
#include "tests/net/Stepping.h"

#include <gtest/gtest.h>

TEST(ZPingNetTest, MeasuresFramesAndDownloads)
{
    SteppedClock clock;
    for (int frame = 0; frame < 10; ++frame)
    {
        clock.Advance(0.01);
        ZPingNet::Update();
    }
    EXPECT_NEAR(ZPingNet::fps, 100, 1);

    // An end without a beginning must not count, nor the idle minute after it; the 0.3 s between
    // beginning and end give 300 ms.
    ZPingNet::Downloaded();
    clock.Advance(60);
    ZPingNet::DownloadBegins();
    clock.Advance(0.3);
    ZPingNet::Downloaded();
    EXPECT_NEAR(ZPingNet::download(), 300, 1);
    clock.Advance(2.1);
    EXPECT_EQ(ZPingNet::download(), 0) << "nothing is slow any more";
}

TEST(ZPingNetTest, TellsOfTheDevice)
{
    EXPECT_EQ(ZPingNet::batteryLevel(), 1) << "it has none";
    Platform::Get().batteryLevel = 0.4f;
    EXPECT_EQ(ZPingNet::batteryLevel(), 0.4f);
    EXPECT_EQ(ZPingNet::NetWorkType(), 0);
    // The platform's number is translated: 1 gives 3, and 0 gives -1.
    Platform::Get().network = 1;
    EXPECT_EQ(ZPingNet::NetWorkType(), 3);
    Platform::Get().network = 0;
    EXPECT_EQ(ZPingNet::NetWorkType(), -1);
    EXPECT_EQ(ZPingNet::GetLocalIp(ZPingNet::Address::IPv4).find("127."), std::string::npos);
}

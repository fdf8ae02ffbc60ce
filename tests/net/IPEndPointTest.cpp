/*
 * Turns numeric text with a port into an end point and back, and expects an exception for
 * incomplete, non-numeric or out-of-range text.
 */
#include "net/transports/IPEndPoint.h"

#include <gtest/gtest.h>

TEST(NetworkHelperTest, ReadsNumericAddresses)
{
    const IPEndPoint point = NetworkHelper::ToIPEndPoint("10.0.200.7:10102");
    // The first part is the highest byte: 10, 0, 200, 7 give 0A 00 C8 07.
    EXPECT_EQ(point, (IPEndPoint{0x0A00C807, 10102}));
    EXPECT_EQ(point.ToString(), "10.0.200.7:10102");

    for (const char* const wrong : {"", "10.0.200.7", "10.0.200.7:", "10.0.200.7:x", "10.0.200.7:1x", "localhost:80",
                                    "10.0.200.7:65536", "10.0.200.7:-1", "10.0.200:1"})
        EXPECT_THROW(NetworkHelper::ToIPEndPoint(wrong), std::invalid_argument) << wrong;
}

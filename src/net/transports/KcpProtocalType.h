#pragma once

#include <cstdint>

/// The first byte of a datagram.
namespace KcpProtocalType
{
enum : uint8_t
{
    SYN = 1,    // asks to be connected
    ACK = 2,    // is connected
    FIN = 3,    // ends the connection
    MSG = 4,    // data
    FINISH = 5, // confirms one MSG
};
}

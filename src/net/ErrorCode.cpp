/*
 * Translates errno values into the numbers the network code works with, by searching a small
 * table; an errno without a row becomes ERR_SocketError.
 */
#include "net/ErrorCode.h"

#include <cerrno>

int32_t ErrorCode::OfSocket(int systemError)
{
    // EPIPE and ECONNRESET both give 10054, so a write to a closed connection is treated like a
    // reset.
    constexpr struct
    {
        int system;
        int32_t number;
    } numbers[] = {
        {EACCES, 10013},       {EADDRINUSE, 10048},   {EADDRNOTAVAIL, 10049},
        {ENETDOWN, 10050},     {ENETUNREACH, 10051},  {ENETRESET, NetworkReset},
        {ECONNABORTED, 10053}, {EPIPE, 10054},        {ECONNRESET, ConnectionReset},
        {ETIMEDOUT, 10060},    {EHOSTUNREACH, 10065}, {ECONNREFUSED, ConnectionRefused},
    };
    for (const auto& row : numbers)
        if (row.system == systemError) return row.number;
    return ERR_SocketError;
}

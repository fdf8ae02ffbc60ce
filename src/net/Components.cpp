/*
 * Counts up two separate static counters without a lock; instance ids start at 1, which leaves 0
 * to mean disposed.
 */
#include "net/Components.h"

#include "engine/time/Time.h"

namespace IdGenerater
{
int64_t GenerateInstanceId()
{
    static int64_t last = 0;
    return ++last;
}

int64_t GenerateId()
{
    static uint16_t last = 0;
    // Second 1000 with counter 1 gives 1000 * 65536 + 1 = 65,536,001. The counter wraps to 0 after
    // 65535.
    return (Time::UnixMilliseconds() / 1000 << 16) + ++last;
}
} // namespace IdGenerater

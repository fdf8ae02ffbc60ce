#pragma once

#include <cstdint>

/// Numbers for things that live on the main thread.
namespace IdGenerater
{
/// 1, 2, 3 …
int64_t GenerateInstanceId();
/// Differs from those of earlier runs too: the second of its making, then a counter in the low 16 bits.
int64_t GenerateId();
} // namespace IdGenerater

/// Sessions, channels and services: known by a number of their own, and 0 once disposed.
class Components
{
public:
    Components() = default;
    Components(const Components&) = delete;
    Components& operator=(const Components&) = delete;

    int64_t InstanceId() const { return instanceId; }
    bool IsDisposed() const { return instanceId == 0; }

protected:
    ~Components() = default;
    /// Says whether this call did it.
    bool MarkDisposed()
    {
        const bool first = instanceId != 0;
        instanceId = 0;
        return first;
    }

private:
    int64_t instanceId = IdGenerater::GenerateInstanceId();
};

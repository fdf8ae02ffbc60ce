#pragma once

#include "common/ServerTime.h"

/// What the windows of a battleground say of its members.
namespace Teams
{
inline std::string NameOf(const std::string& userName, int64_t uid)
{
    return userName.empty() ? "ID" + std::to_string(uid) : userName;
}

/// Empty once he is up again.
inline std::string TimeToRise(int64_t time)
{
    const int64_t left = time - ZCommonFunction::GetNetworkTime();
    return left < 1 ? "" : ZCommonFunction::GetTimeString(left, 2);
}
} // namespace Teams

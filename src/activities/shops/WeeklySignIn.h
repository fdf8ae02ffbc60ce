#pragma once

#include <cstdint>

struct SignIneFile;

/// Seven gifts a week, one a day, which the device keeps count of. Its days are the server's.
namespace WeeklySignIn
{
/// The record, once a new day or week has begun in it.
const SignIneFile& Current();
/// False unless that is today's gift, and still there.
bool Claim(int32_t index);
} // namespace WeeklySignIn

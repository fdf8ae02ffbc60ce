#pragma once

#include "engine/Failures.h"

#include <exception>
#include <string>
#include <string_view>

/// Runs a callback of somebody else. Its failure is logged with `who` and goes no further; then the result is false.
template <class Call>
bool Guarded(std::string_view who, Call&& call)
{
    try
    {
        call();
        return true;
    }
    catch (const std::exception& failure)
    {
        Failures::Report(std::string(who) + ": " + failure.what());
        return false;
    }
}

#pragma once

#include <chrono>

/// How long one line is read before the others have their turn, however much it sends.
class Turn
{
public:
    bool IsOver() const { return std::chrono::steady_clock::now() - began > std::chrono::milliseconds(1); }

private:
    std::chrono::steady_clock::time_point began = std::chrono::steady_clock::now();
};

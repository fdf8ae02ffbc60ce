#pragma once

#include "engine/time/Time.h"

/// How long one line is read before the others have their turn, however much it sends. In a test, whose clock stands
/// still meanwhile, it is read to its end.
class Turn
{
public:
    bool IsOver() const { return Time::RealSeconds() - began > 0.001; }

private:
    double began = Time::RealSeconds();
};

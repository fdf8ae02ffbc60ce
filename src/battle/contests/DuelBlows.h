#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "protocol/F2C_InformPlayerAttData.h"

#include <deque>

/// The attacks of a duel that the server has told of, until its screen has played them.
class DuelBlows final : public ZManagerTemplate<DuelBlows>
{
public:
    std::deque<F2C_InformPlayerAttData> PlayerChallengeAttAnimDataList;
};

/*
 * Draws one hero at a nest, for panels that derive their own row from it and add buttons.
 */
#pragma once

#include "common/CodeNames.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCText.h"
#include "protocol/MestBossRoomInfo.h"

/// The row of a hero at a nest. `:Contests/NestHero`
struct NestHero : Row
{
    void Show(const ZModel::MestBossRoomInfo& hero)
    {
        // The remaining time is worked out once per drawing: an end at 500 seen at 440 leaves 60
        // seconds, and a time already past is shown as zeros.
        const int64_t left = hero.endCdTime - ZCommonFunction::GetNetworkTime();
        S_Text1->SetText(hero.name);
        S_Text2->SetText(hero.playerName);
        S_Text3->SetText(std::to_string(hero.level));
        S_Text4->SetText(ZCommonFunction::GetNationName(hero.nationId));
        S_Text5->SetText(left > 0 ? ZCommonFunction::GetTimeString(left, 3) : "00:00:00");
    }

    Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"},
        S_Text4{this, "S_Text4"}, S_Text5{this, "S_Text5"};
};

#pragma once

#include "battle/siege/BattleManager.h"

#include <array>

/// The four things that the player has studied to do in a siege himself, with their cooldowns in real time.
class SiegeSkills
{
public:
    enum Id : int32_t
    {
        SmallStrike = 168, // these two are armed, and dropped by a tap on the field
        LargeStrike,
        RepairWall,
        StrikeWall
    };
    struct SkillData
    {
        explicit SkillData(Id id);

        double SecondsLeft() const;
        bool IsArmed() const;

        Id skillid;
        bool isOffered = false; // the player has studied it, and it helps his side
        float cd = 0;           // seconds
        double endtime = 0;
    };
    std::array<SkillData, 4> skilllist{SkillData(SmallStrike), SkillData(LargeStrike), SkillData(RepairWall),
                                       SkillData(StrikeWall)};

    void Press(size_t slot);
    void WasDropped(StrongholdEditor strike);
};

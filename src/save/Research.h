#pragma once

#include "records/saves/Player.h"
#include "save/Record.h"

/// Technologies and their research.
class ResearchRecord final : public Record<DataResearchSkills>
{
public:
    ResearchRecord() : Record({.owner = &DataResearchSkills::userId}) {}

    /// None when it was never touched.
    const DataResearchSkills::SkillsItem* GetSkills(int32_t skillId);
    DataResearchSkills::SkillsItem& Get(int32_t skillId);
    /// Begins the research of the next level, if there is one.
    void AddTimer(int32_t skillId);
    bool IsFinish(int32_t skillId); ///< whether the time of its research is over
    void Finish(int32_t skillId);
    void UseUpSpeed(int32_t skillId); ///< ends the time of its research
};

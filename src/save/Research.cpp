/*
 * Keeps the layer each technology has reached, times the research of the next one, and turns
 * layers into values. AddTimer sets a timer, IsFinish compares it with the network time,
 * UseUpSpeed moves its end to now, and Finish removes it and raises the layer. The RoleManager
 * methods look values up in the study_skill table, for the player's own record or for the lists
 * kept by user id.
 */
#include "save/Research.h"

#include "common/ServerTime.h"
#include "config/tables/UnitTables.h"
#include "framework/PlayerManager.h"
#include "save/RoleManager.h"

#include <algorithm>
#include <fmt/format.h>

using ZCommonFunction::GetNetworkTime;

namespace
{
/// A layer above the last one of the table counts as the last.
float ValueAt(const std::vector<int>& values, int32_t layer)
{
    // Layers count from 1, so layer 0 gives 0. Of {5, 8, 12}, layer 2 gives 8 and layer 7 gives
    // 12.
    if (values.empty() || layer < 1) return 0;
    return static_cast<float>(values[std::min(static_cast<size_t>(layer), values.size()) - 1]);
}
} // namespace

const DataResearchSkills::SkillsItem* ResearchRecord::GetSkills(int32_t skillId)
{
    const auto found = (*this)->mSkillDict.find(skillId);
    if (found != (*this)->mSkillDict.end()) return &found->second;
    Debuge::Log(fmt::format("找不到了{}", skillId));
    return nullptr;
}

// Adds the technology when it is new, and only then marks the record as changed. Who alters the
// entry afterwards asks for the saving himself, as Finish does.
DataResearchSkills::SkillsItem& ResearchRecord::Get(int32_t skillId)
{
    const auto [skill, isNew] = (*this)->mSkillDict.try_emplace(skillId, skillId);
    if (isNew) AddSaves();
    return skill->second;
}

void ResearchRecord::AddTimer(int32_t skillId)
{
    const study_skillProperty* row = study_skillAsset::Instance().Find(skillId);
    if (!row || (*this)->mTimerDict.contains(skillId)) return;
    // The layer reached is also the index of the next one's time: layer 0 takes study_time[0], and
    // with three times layer 3 has nothing left to research.
    const auto layer = static_cast<size_t>(Get(skillId).layer);
    if (layer >= row->study_time.size()) return;
    const int64_t now = GetNetworkTime();
    (*this)->mTimerDict[skillId] = {skillId, now, now + row->study_time[layer]};
    SaveSoon();
}

bool ResearchRecord::IsFinish(int32_t skillId)
{
    const auto research = (*this)->mTimerDict.find(skillId);
    return research != (*this)->mTimerDict.end() && GetNetworkTime() >= research->second.endTime;
}

void ResearchRecord::Finish(int32_t skillId)
{
    ++Get(skillId).layer;
    (*this)->mTimerDict.erase(skillId);
    SaveSoon();
    PlayerManager::Send("FinishTechnologySkillEvent");
}

void ResearchRecord::UseUpSpeed(int32_t skillId)
{
    const auto research = (*this)->mTimerDict.find(skillId);
    if (research == (*this)->mTimerDict.end()) return;
    // The timer stays, with its end reached, so IsFinish holds and Finish still has the layer to
    // raise.
    research->second.endTime = GetNetworkTime();
    SaveSoon();
    PlayerManager::Send("SpeedTechnologySkillEvent");
}

float RoleManager::GetTechnologyValue(int32_t skillId)
{
    const auto* skill = mDataResearchSkills.GetSkills(skillId);
    const study_skillProperty* row = study_skillAsset::Instance().Find(skillId);
    if (!skill || !row) return 0;
    return ValueAt(row->property.empty() ? row->pro_val : row->property, skill->layer);
}

void RoleManager::AddSkillsBuffs(int64_t userId, std::vector<Kestrum::technology_info> technologies)
{
    mTechnologyDict[userId] = std::move(technologies);
}

void RoleManager::AddSkillsBuff(int64_t userId, const Kestrum::technology_info& technology)
{
    mTechnologyDict[userId].push_back(technology);
}

float RoleManager::GetSoldierBuff(int64_t userId, int32_t property)
{
    constexpr int32_t maxLayer = 10; // of a technology whose values stand in pro_val
    float buff = 0;
    for (Kestrum::technology_info& technology : mTechnologyDict[userId])
    {
        const study_skillProperty* row = study_skillAsset::Instance().Find(technology.skillId);
        if (!row || row->enum_property != property || technology.layer < 1) continue;
        if (!row->property.empty())
            buff = ValueAt(row->property, technology.layer);
        else if (!row->pro_val.empty())
        {
            // Written back into the kept list, which is why the loop takes references: a layer of
            // 12 stays 10 from then on.
            technology.layer = std::min(technology.layer, maxLayer);
            buff = ValueAt(row->pro_val, technology.layer);
        }
    }
    return buff;
}

#pragma once

#include "battle/units/Commands.h"
#include "battle/units/skills/SkillData.h"

class UBTTree;

// clang-format off
enum class ESkillCostType : int32_t { NO, MP, HP, SP, IP, XP };
enum class ESkillFireType : int32_t { None, Constraint, Cancel, ReadBarSkill, ForceUseSkill };
// clang-format on

/// One skill of one unit: its data, its cooldowns and the script that uses it. Times are seconds of real time.
class USkillTree final : public Trackable
{
public:
    USkillTree(SkillData data, Unit& owner);
    USkillTree(const USkillTree&) = delete;
    ~USkillTree();

    void Start(const USCommand& ev);
    void Break();
    /// Tells the owner that it is over.
    void Clear();

    /// Its whole cooldown.
    float CD() const;
    /// How long a use holds the unit.
    float StateTime() const;
    /// As the server has it.
    int32_t Lv() const;
    int32_t CostNum() const { return mSkillData.cost_num; }
    int32_t GetMp() const { return CostNum(); }

    // ---- What is left: of its own cooldown, of the one that all the unit's skills share, of the longer one
    float GetSkillCD() const;
    float GetCommonCd() const;
    float GetCDTime() const;
    double GetStartTime() const { return mStartTimer; }
    double GetStartDelayTime() const { return mDelayTimer; }

    Unit* Owner;
    SkillData mSkillData;
    int32_t Id;
    std::string Name, AnimName;
    ESkillCostType CostType = ESkillCostType::NO;
    ESkillFireType featureType = ESkillFireType::None;
    float CastDistance = 0;
    double mStartTimer = -10000, mDelayTimer = -10000; // when the two cooldowns began
    float delayCd = 0;                                 // the shared one
    bool mFirstToUse = true;
    USCommand usCommand; // of the last use

private:
    void LoadPro();
    void LoadScript();

    std::unique_ptr<UBTTree> currBttree;
};

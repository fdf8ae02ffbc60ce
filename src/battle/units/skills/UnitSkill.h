#pragma once

#include "battle/units/skills/USkillTree.h"

/// The skills of a unit. What looks one up gives none when there is none.
class UnitSkill
{
public:
    explicit UnitSkill(Unit& owner) : Owner(&owner) {}

    /// Replaces another skill in its slot, and keeps the list in the order of priority. A known one only moves.
    void AddSkill(SkillData data);
    /// The same, but the other skill only loses its slot, and the order stays.
    void AddHeroSkill(SkillData data);

    USkillTree* GetSkill(int32_t id) const;
    USkillTree* GetSkill(ESkillPos pos) const { return GetSkillUseKey(static_cast<int32_t>(pos)); }
    USkillTree* GetSkillUseKey(int32_t key) const;
    /// By its id, or without one by its slot.
    USkillTree* GetSkill(const USCommand& ev) const { return ev.skillId < 1 ? GetSkill(ev.Pos) : GetSkill(ev.skillId); }
    USkillTree* GetCurrSkill() const { return mCurrSkillTree.Get(); }

    // ---- The first that is ready and reaches. FindNextSkillByDist also passes over those that the unit can't use or
    // pay now; in the city every distance will do for it.
    USkillTree* FindNextSkillByDist(float dist, float targetRange) const;
    USkillTree* FindSkillByDist(float dist) const;

    bool UseSkill(int32_t id, const USCommand& ev);
    bool UseSkill(ESkillPos pos, const USCommand& ev);
    /// True when it CAN be used now.
    bool IsCantUseSkill(int32_t id) const;
    /// True when the last use is long enough ago to walk.
    bool IsCantMoveCd() const;
    float GetIsHaveCommoncd(int32_t id) const;

    void ChangeSkillLv(int32_t skillId, int32_t lv);
    void ChangeSkillKey(int32_t key, int32_t skillId);
    void SetSkillPos(int32_t skillId, int32_t pos);
    void RemoveSkillPos(int32_t pos);
    void RemoveSkillPos(ESkillPos pos) { RemoveSkillPos(static_cast<int32_t>(pos)); }
    /// From its slot; it can still be used by its id.
    void RemoveSkill(int32_t skillId) { SetSkillPos(skillId, -1); }

    // ---- The skill under way
    void Break();
    void SkillOver() { mCurrSkillTree = nullptr; }
    void Clear();
    void ClearCombo() { mComboIndex = 0; }

    Unit* Owner;
    std::vector<std::unique_ptr<USkillTree>> Skills;
    Handle<USkillTree> mCurrSkillTree;
    int32_t mComboIndex = 0;
    int32_t currSkillId = 0; // that was started last
    double startSkillTimer = 0;

private:
    USkillTree* RivalForSlot(const SkillData& data) const;
    /// Whether it is a new one.
    bool AddOrMove(SkillData data);
    void SetAllCommoncdCD(int32_t id);
};

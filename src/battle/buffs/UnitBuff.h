#pragma once

#include "battle/buffs/Buff.h"
#include "engine/OrderedMap.h"

#include <optional>

/// The buffs of a unit, one of each kind. One that is removed goes at the next Update.
class UnitBuff
{
public:
    using Buffs = OrderedMap<int, std::shared_ptr<Buff>>;

    explicit UnitBuff(Unit& unit) : mOwner(unit) {}

    /// Without `data` only one that is there takes effect again. None when the unit has no such buff afterwards.
    Buff* AddBuff(int id, std::optional<buff_data> data = std::nullopt);
    Buff* FindBuff(int id) const;
    const Buffs& GetAllBuff() const { return mBuffMap; }

    void RemeveBuff(int id);
    void RemoveAllBuff();
    void RemoveAllDebuff();
    void RemoveAllDot();
    void RemoveAllControl();
    static bool IsControlBuff(const Buff& buff);

    void Update();
    /// All end at once.
    void Clear();
    void SetAllParticleEnabled(bool enabled);

    // ---- The body shows one of frost, stone, paralysis and the poisons: the first of them that it has.
    void UpdateBodyEffectBuffType();
    /// Takes back what that kind does to the body.
    void ClearBodyEffect(E_PlayAttTimestamp eEnum);
    E_PlayAttTimestamp currEffectBuffType = ATT_PLAYTIMESTAMP_NONE;

private:
    void RemoveIf(const std::function<bool(const Buff&)>& matches);
    bool ReleaseRemoved();
    void Renew(Buff& buff);
    void TakeHold(E_PlayAttTimestamp kind, int id);
    void ChangeBodyEffectBuffType();
    void ClearBodyEffect();
    void UseBodyEffectBuffType(int type);

    Unit& mOwner;
    Buffs mBuffMap;
    std::vector<int> mDelBuffList;
    E_PlayAttTimestamp lastEffectBuffType = ATT_PLAYTIMESTAMP_NONE;
};

#pragma once

#include "battle/effects/flight/EffectBase.h"
#include "framework/managers/ZManagerTemplate.h"

/// Keeps the effects of skills going until they have ended.
class ZEffect final : public ZManagerTemplate<ZEffect>
{
public:
    /// One without an object is handed back, but never begins.
    std::shared_ptr<EffectBase> AddEffect(EffectData effect);
    std::shared_ptr<EffectBase> GetEffectBase(int guid) const;
    int GetInstanceID() { return ++mEffectInstanceID; }
    /// In the order in which they were made.
    const std::vector<std::shared_ptr<EffectBase>>& Effects() const { return mEffectList; }

    /// Once in each frame.
    void Update();

private:
    void OnClear() override;

    int mEffectInstanceID = 0;
    std::vector<std::shared_ptr<EffectBase>> mEffectList;
};

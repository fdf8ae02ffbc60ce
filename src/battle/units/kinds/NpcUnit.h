#pragma once

#include "battle/units/Unit.h"

/// Somebody on a tile map who doesn't fight. His record says how he looks.
class NpcUnit final : public Unit
{
public:
    NpcUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp);

    void Update() override;
    void InitAttr(bool) override { UpdateCurrAttr(true); }
    void OnIdle() override;
    void OnIdleAnim() override;

protected:
    void InitFeature() override;
    void FinallyInit() override;

private:
    void RandomNpcColor();

    std::string effectType;
    float mScale = 1;
    float intervalTime = 0; // seconds between two colours; 0: he keeps his
    double colorTime = 0;   // when he got this one
};

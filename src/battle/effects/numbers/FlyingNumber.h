#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"

struct DB_FLY_DAMAGEProperty;
struct S32_OWN_PARAM_Data;

/// Takes a number along the stations of its row, and then gives it back to the scene's pool.
class FlyingNumber final : public Component
{
public:
    /// From where its object stands. The row has stations.
    void Fly(const DB_FLY_DAMAGEProperty& row) { StartRoutine(Way(row)); }

private:
    Routine Way(const DB_FLY_DAMAGEProperty& row);
    Routine SetOutFor(const S32_OWN_PARAM_Data& station, float seconds);
    Routine Change(float from, float to, float seconds, void (FlyingNumber::*set)(float));
    void SetScale(float scale);
    void SetAlpha(float alpha);
};

#pragma once

#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "framework/ZUnitObject.h"

#include <cstdint>
#include <memory>
#include <vector>

class ZTweenEvent;
struct IdNum;

/// Rises for two seconds and goes back to the scene's pool.
class RisingObject : public ZUnitObject
{
protected:
    void Rise(float distance);

private:
    std::weak_ptr<ZTweenEvent> rise;
};

/// An item's icon with an amount that rises over the windows. EffectManager sends them.
class FlyUIObj final : public RisingObject
{
public:
    void InitInfo();
    void InitRes(int32_t id, int32_t num, bool isCost);

    Handle<ZCImage> F_Icon;
    Handle<ZCText> F_Num;
    MEMBERS(F_Icon, F_Num)
};

/// The same in the scene, over a building for example:
///
///     auto* flying = PoolManager::Instance().GetPool(FlyObject::path)->Get<FlyObject>();
///     flying->SetPosition(house);
///     flying->InitPeople(5);
class FlyObject final : public RisingObject
{
public:
    static constexpr const char* path = "Scene/Model/Entity/FlyObject";

    /// Lets one rise for each amount: the first after `delay` seconds, then every half second while the scene lasts.
    static void Send(const std::vector<IdNum>& amounts, Vector3 from, bool isCost, float delay = 0.01f);

    void SetPosition(const Vector3& place);
    void InitRes(int32_t id, int32_t num, bool isCost);
    void InitPeople(int32_t num);

    Handle<SpriteRenderer> Icon;
    Handle<TextRenderer> Nums;
    MEMBERS(Icon, Nums)
};

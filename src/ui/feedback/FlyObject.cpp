/*
 * Shows gained or spent amounts as an icon and a number that rise, over the windows or in the
 * scene. The objects come from PoolManager and are used again, so each use first sets the place,
 * by InitInfo or SetPosition, and then the content, by InitRes or InitPeople, which also starts
 * the rise. At its end Rise hands the object back. Send spreads several amounts over time in a
 * routine of the active scene.
 */
#include "ui/feedback/FlyObject.h"

#include "assets/PoolManager.h"
#include "config/tables/ItemTables.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "framework/window/ZCMainCanvas.h"
#include "ui/tween/ZTween.h"

#include <fmt/format.h>

COMPONENT(FlyUIObj)
COMPONENT(FlyObject)

namespace
{
SpritePtr IconOf(int32_t id)
{
    const itemProperty& item = itemAsset::Instance().GetProperty(id);
    return Sprite::find(fmt::format("UI2/Item/{}/{}", item.type, item.icon));
}

std::string Amount(int32_t num, bool isCost)
{
    return isCost ? fmt::format("<color=#FF0000>-{}</color>", num) : fmt::format("<color=#FFFFFF>+{}</color>", num);
}

// The parameters are taken by value: the routine goes on after Send has returned, when the
// caller's vector may be gone.
Routine RiseInTurn(std::vector<IdNum> amounts, Vector3 from, bool isCost, float delay)
{
    for (const IdNum amount : amounts)
    {
        // Waits `delay` once and 0.5 from then on: with 0.01, three amounts rise after about 0.01,
        // 0.51 and 1.01 seconds. An amount that gets no object still uses up its turn.
        co_await Seconds(std::exchange(delay, 0.5f));
        SceneObject* object = PoolManager::Instance().GetPool(FlyObject::path);
        if (!object) continue;
        object->Get<FlyObject>()->SetPosition(from);
        object->Get<FlyObject>()->InitRes(amount.id, amount.num, isCost);
    }
}
} // namespace

void RisingObject::Rise(float distance)
{
    // Left running, the old tween would give the object back in the middle of its new rise. The
    // weak pointer yields nothing once that tween is gone.
    if (const auto last = rise.lock()) last->StopTimer(); // it was taken back on its way
    const auto giveBack = [this](int32_t)
    {
        if (auto* pool = PoolManager::FindInstance())
            pool->ReleasePool(&Object());
        else
            Object().Destroy();
    };
    rise = ZTween::ZOMoveY(Object(), distance, true).SetDuration(2).SetOnComplete(this, giveBack).TweenNode;
}

void FlyUIObj::InitInfo()
{
    Object().SetParent(ZCMainCanvas::Instance().GetLayer(LT_Up_1));
    Object().SetPosition({0, -200});
}

void FlyUIObj::InitRes(int32_t id, int32_t num, bool isCost)
{
    F_Icon->SetSprite(IconOf(id));
    F_Num->SetText(Amount(num, isCost));
    Rise(300);
}

void FlyObject::Send(const std::vector<IdNum>& amounts, Vector3 from, bool isCost, float delay)
{
    Routines::Start(Scene::Active(), RiseInTurn(amounts, from, isCost, delay), "rising amounts");
}

void FlyObject::SetPosition(const Vector3& place) { Object().SetWorldPosition({place.x, place.y, place.z - 20}); }

void FlyObject::InitRes(int32_t id, int32_t num, bool isCost)
{
    Icon->sprite = IconOf(id);
    Nums->SetText(Amount(num, isCost));
    Rise(2);
}

void FlyObject::InitPeople(int32_t num)
{
    Icon->sprite = Sprite::find("UI2/Item/1001/China_Stor-bays_00407");
    Nums->SetText(fmt::format("<color=#03F100>+{}</color>", num));
    Rise(2);
}

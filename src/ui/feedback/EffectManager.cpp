/*
 * Queues amounts and hands them one at a time to pooled FlyUIObj objects. One timer serves the
 * queue: AddUIFlyQueue starts it when none is running, and ReleaseNext returns the seconds until
 * its next call, or -1 once the queue is empty or the pool is gone.
 */
#include "ui/feedback/EffectManager.h"

#include "assets/PoolManager.h"
#include "engine/scene/SceneObject.h"
#include "framework/timers/Timer_Logic.h"
#include "ui/feedback/FlyObject.h"

#include <algorithm>

void EffectManager::AddUIFlyQueue(int32_t id, int32_t num, bool isColor)
{
    const auto alike =
        std::ranges::find_if(FlyQueue, [&](const Item& item) { return item.id == id && item.color == isColor; });
    // Adding 10 and then 5 of the same id and colour leaves one entry of 15, unless the 10 has
    // already left the queue.
    if (alike != FlyQueue.end())
        alike->num += num;
    else
        FlyQueue.push_back({id, num, isColor});
    if (isReleasing) return;
    isReleasing = true;
    Timer_Logic::SetTimer([this](Timer_Logic&) { return ReleaseNext(); }, 0.1f, this);
}

float EffectManager::ReleaseNext()
{
    PoolManager* pool = PoolManager::FindInstance();
    isReleasing = pool && !FlyQueue.empty();
    if (!isReleasing) return -1;
    const Item item = FlyQueue.front();
    FlyQueue.pop_front();
    // If the pool gives no object, this amount is dropped and the queue goes on.
    if (SceneObject* made = pool->GetPool("Scene/Model/UIPrefab/FlyUIObj"))
    {
        auto& flying = *made->Get<FlyUIObj>();
        flying.InitInfo();
        flying.InitRes(item.id, item.num, item.color);
    }
    return 0.2f;
}

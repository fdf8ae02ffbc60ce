/*
 * Changes between the city, battle and world scenes and keeps the marks in CityManage that tell
 * which city is meant and whether the scene stands. What must be known on arrival is stored before
 * the move starts, and the rest is done by callbacks.
 */
#include "world/Journeys.h"

#include "engine/drawing/Camera.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"
#include "world/WorldObjects.h"

namespace
{
void ArriveInWorld()
{
    constexpr float distance = -1000;
    // WorldManage::ReadData waits for this before it asks for what stands on the map.
    CityManage::isInitSceneFinish = true;
    const Vector2 target = CityManage::Instance().camPos;
    if (const Camera* camera = Camera::Main()) camera->Object().SetWorldPosition({target.x, target.y, distance});
    WorldObjects::SendInformWorldItems();
}
} // namespace

void Journeys::GoToCity(int64_t barracksId)
{
    const GameProgress scene = barracksId != 0 ? GP_Barracks : GP_City;
    ZLoadSceneManager& scenes = ZLoadSceneManager::Instance();
    // The scene alone isn't enough: two barracks cities share GP_Barracks, so going from one to
    // the other must still load.
    if (scenes.mCurGameProgress == scene && CityManage::oldBarracksId == barracksId) return;
    // The current city changes when the mask begins, not at the call.
    const auto choose = [barracksId] { CityManage::currBarracksId = barracksId; };
    scenes.LoadScene(scene, {.actions = {{LoadType::LT_BeginMask, choose}}});
}

void Journeys::ReturnToCity() { GoToCity(CityManage::currBarracksId); }

void Journeys::LoadBattleScenen(bool isAfresh, std::function<void()> then)
{
    CityManage::isInitSceneFinish = false;
    const auto arrive = [then = std::move(then)]
    {
        CityManage::isInitSceneFinish = true;
        if (then) then();
    };
    if (isAfresh)
        ZLoadSceneManager::Instance().LoadScene(GP_Battle, {.actions = {{LoadType::Lt_Enter, arrive}}});
    else
        PlayerManager::MoveToScene(GP_Battle, arrive);
}

void Journeys::LoadWorldScenen(float x, float y)
{
    CityManage::Instance().camPos = {x, y};
    PlayerManager::MoveToScene(GP_World, ArriveInWorld);
}

#include "save/RoleManager.h"

#include "engine/Camera.h"
#include "engine/CameraEffects.h"
#include "engine/SceneObject.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"

RoleManager::RoleManager() = default;
RoleManager::~RoleManager() = default;

void RoleManager::OnDispose() { PlayerSlot::ClearAll(); }

void RoleManager::SetGamePattern(GamePattern pattern)
{
    mGamePattern = pattern;
    PlayerManager::Send("GamePatternEvent");
}

void RoleManager::ChangeGameQualitys(int32_t quality)
{
    constexpr int32_t highest = 3, levelOfChoice = 20;
    mGameQuality = quality < 1 ? mImageQuality->quality : quality;
    // Beginners see the game at its best until they choose for themselves.
    if (mGameQuality == 0 && CityManage::Instance().mUserData.lv < levelOfChoice) mGameQuality = highest;

    const Camera* camera = Camera::Main();
    auto* effects = camera ? camera->Object().Get<CameraEffects>() : nullptr;
    if (!effects || mGameQuality < 0 || mGameQuality > highest) return;
    effects->curves = mGameQuality >= 2;
    effects->vignette = effects->bloom = mGameQuality == 1 || mGameQuality == 2;
}

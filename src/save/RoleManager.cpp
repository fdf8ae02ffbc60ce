/*
 * Gives the player's records their rules, notes what he does on the city's screen, and switches
 * the camera's effects. Both ways of setting a quality end in ShowEffects, but only
 * ChangeGameQualitys keeps the level in mGameQuality.
 */
#include "save/RoleManager.h"

#include "common/device/FilesAndDevice.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "records/saves/Coverage.h"
#include "records/saves/Map.h"
#include "records/saves/Markers.h"
#include "records/saves/Neighbours.h"
#include "records/saves/Roads.h"
#include "records/saves/Settings.h"
#include "records/TextProtocol.h"
#include "save/Marches.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/Research.h"

namespace
{
constexpr int32_t highest = 3;

void ShowEffects(int32_t quality)
{
    const Camera* camera = Camera::Main();
    auto* effects = camera ? camera->Object().Get<CameraEffects>() : nullptr;
    if (!effects || quality < 0 || quality > highest) return;
    // Quality 0 shows none of them, 1 contrast, vignette and bloom, 2 adds the curves, and 3 has
    // contrast and curves only.
    effects->contrast = quality >= 1;
    effects->curves = quality >= 2;
    effects->vignette = effects->bloom = quality == 1 || quality == 2;
}

/// Older versions kept the device's id itself there.
void HideId(SignIneFile& file)
{
    if (file.deviceId != ZCommonFunction::GetDeviceId()) return;
    file.deviceId = ZCommonFunction::DeviceMark();
    BataManager::AddSaves(file);
}
} // namespace

template <class T>
T& RoleManager::Make()
{
    // The shared_ptr<void> remembers how to destroy a T, and a growing vector moves only the
    // pointers, so the reference stays good as long as `made` keeps its entry.
    return *static_cast<T*>(made.emplace_back(std::make_shared<T>()).get());
}

RoleManager::RoleManager()
    : common_type({.begin = [](common_type_list& figures) { figures.Init(); }}),
      signIneFile(
          {.begin = [](SignIneFile& file) { file.deviceId = ZCommonFunction::DeviceMark(); }, .resume = HideId}),
      mDataCrop({.owner = &DataCrop::uid}), mDataTrade({.owner = &DataTrade::uid})
{
}
// Stands here since the header only names the records, and destroying them needs their
// definitions.
RoleManager::~RoleManager() = default;

void RoleManager::OnDispose() { PlayerSlot::ClearAll(); }

void RoleManager::SetGamePattern(GamePattern pattern)
{
    mGamePattern = pattern;
    PlayerManager::Send("GamePatternEvent");
}

void RoleManager::ChangeGamePattern(GamePattern pattern)
{
    Debuge::LogError("模式=" + std::string(EnumName(pattern)));
    SetGamePattern(pattern);
}

void RoleManager::ChangeGameQualitys(int32_t quality)
{
    constexpr int32_t levelOfChoice = 20;
    // With 0 asked for and 0 chosen, a player of level 12 gets 3, while one of level 20 stays at
    // 0.
    mGameQuality = quality < 1 ? mImageQuality->quality : quality;
    // Beginners see the game at its best until they choose for themselves.
    if (mGameQuality == 0 && CityManage::Instance().mUserData.lv < levelOfChoice) mGameQuality = highest;
    ShowEffects(mGameQuality);
}

void RoleManager::ChangeGameQuality(int32_t type)
{
    // 150 becomes 1 and 151 becomes 2; other codes but 0 change nothing.
    if (type == 0 || type == 150 || type == 151) ShowEffects(type == 0 ? 0 : type - 149);
}

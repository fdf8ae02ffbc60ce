#pragma once

#include "config/DataManager.h"
#include "framework/scene/ZLoadSceneManager.h"

/// Where the units are. Many of their rules depend on it.
namespace Surroundings
{
inline bool Is(GameProgress scene) { return ZLoadSceneManager::Instance().mCurGameProgress == scene; }
inline bool IsCity() { return Is(GP_City); }
inline bool IsBattle() { return Is(GP_Battle); }
/// There the client plays without the server.
inline bool IsTemple() { return Is(GP_Temple); }
/// With a mouse, not with fingers.
inline bool IsDesktop() { return DataManager::Instance().usePlatform == PlatformEnum::PC; }
} // namespace Surroundings

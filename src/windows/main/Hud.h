#pragma once

#include "framework/window/WindowTypes.h"
#include "records/online/CityManage.h"

class ZCommonBt;

/// What the blocks of the main screen have in common.
namespace Hud
{
inline UserData& Lord() { return CityManage::Instance().mUserData; }

// ---- Some builds keep a beginner's screen simple.
bool IsAlone();
bool IsPlainStore();
inline bool IsBeginner() { return Lord().lv <= 9; }

/// Opens a panel by its name; of one that this version lacks, the player is told.
void Open(const std::string& panel, WinShowType type = WT_Normal, const Args& args = {});
/// The button S_Button of an entry in a row of buttons.
ZCommonBt& ButtonOf(const SceneObject& entry);
void PlayEffect(const char* sound);
} // namespace Hud

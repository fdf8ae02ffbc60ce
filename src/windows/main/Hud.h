#pragma once

#include "framework/window/WindowTypes.h"
#include "records/online/CityManage.h"

class Routine;
class UIPlaneComponent;
class ZBasePlane;
class ZCommonBt;

// A new block of the main screen is a panel here, with its line in MainUIPanel.layout. A button that leads somewhere is
// a row in MainFeatures.cpp and its entry in the layout; a tip that follows a reply, whichever window asked, a row in
// MainNews.cpp.

/// What the blocks of the main screen have in common.
namespace Hud
{
inline const UserData& Lord() { return CityManage::Instance().mUserData; }

inline bool isclosefps = false; // the frame rate has been taken away, here and in battles
/// Only developers see it.
bool ShowsFrameRate();

// ---- Some builds keep a beginner's screen simple.
bool IsAlone();
bool IsPlainStore();
/// Of money, videos and a chat group. Without them no button leads there.
bool HasOffers();
inline bool IsBeginner() { return Lord().lv <= 9; }
/// For a button that is kept from beginners.
void TellFromWhichLevel();
/// For one that sells something from then on, which he may want to save for.
void TellLevelAndPrice(int32_t crystals, const char* tip = "等级不足，10级后解锁");

/// Opens a panel by its name; of one that this version lacks, the player is told.
void Open(const std::string& panel, WinShowType type = WT_Normal, const Args& args = {});
/// The button S_Button of an entry in a row of buttons.
ZCommonBt& ButtonOf(const SceneObject& entry);

/// A button that shows some objects and hides others.
struct Fold
{
    const char* button;
    std::vector<const char*> shows, hides;
};
/// They follow each other in this order, and the device remembers which was pressed last. The names are looked for in
/// the block, then on the whole screen.
void BindFolds(ZBasePlane& block, const std::vector<Fold>& folds);
SceneObject& Part(const ZBasePlane& block, std::string_view name);

/// The panels that stand in a screen's layout.
std::vector<UIPlaneComponent*> BlocksOf(UIPlaneComponent& screen);
/// Ends a game whose clock keeps running ahead of the calendar: it has been tampered with. Setting the calendar does
/// that once.
Routine CheckSpeed();
/// Opens the link to the chat group of the build's agency; without one, the player is told the group's number.
void JoinGroup();
void PlayEffect(const char* sound);
} // namespace Hud

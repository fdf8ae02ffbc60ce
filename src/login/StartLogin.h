#pragma once

#include "engine/controls/ZCSlider.h"
#include "engine/controls/ZCText.h"
#include "framework/events/MsgMesh.h"
#include "framework/scene/ZCLoadingPlane.h"

/// How far the way from the program's start into the city has come.
enum GameType : int32_t
{
    GT_NONE = 0,       // pictures, tables and windows are brought up to date
    GT_HTTP = 1,       // never
    GT_ResoureEnd = 2, // the player is at the login windows
    GT_LOADScene = 3,  // the city loads
    GT_SceneEnd = 4,   // it stands; the bar runs to its end
    GT_OVER = 5,
};

/// The loading view of the program's start. It brings the tables up to date, hands over to the login windows, and lets
/// the city load once the player enters the game.
class StartLogin final : public ZBaseLoad
{
public:
    /// The player enters the game for the first time on this device: the city takes its starting map, and clears this.
    inline static bool isStartGame = false;
    /// He comes from an archive that was just restored: the view begins without its cover and its notice.
    inline static bool isSwitchScene = false;

    GameType mGameType = GT_NONE;

    Handle<ZCText> mDecTxt;
    Handle<ZCSlider> mSlider;
    Handle<SceneObject> mHiddlePlane, mImage1, F_JanText;
    MEMBERS(mDecTxt, mSlider, mHiddlePlane, mImage1, F_JanText)

    bool Init() override;
    Routine DownloadUrl() override;
    Routine PlayResoureOver() override;
    Routine PlayEnd() override;
    void OnUpdate() override;

    /// Moves a bar and its text on by a frame; the login window has such a pair, too.
    void ShowProgress(ZCText& text, ZCSlider& bar);
    /// Opens the opening film, once in an installation; says whether it did.
    static bool PlayVideo();

private:
    void BeginLoadScene();

    MsgMesh mMsgMesh{this};
    bool lacksTables = false;
    std::string missedUpdate; // of the windows: what the player has to know
};

#include "common/Questions.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/window/HotfixComponent.h"
#include "net/ZPingNet.h"
#include "records/saves/Markers.h"
#include "save/RoleManager.h"
#include "windows/main/Hud.h"

/// The block of the main screen that watches the device: its frame rate, its clock, and whether it has the saves.
class MainDevice final : public HotfixComponent
{
    Control<ZCommonBt> F_FpsButton{this, "F_FpsButton", &MainDevice::HideFrameRate};
    Control<ZCText> F_FPSText{this, "F_FPSText"};

    bool AddAction() override
    {
        DataManager::Instance().reconnectCountTime = Time::RealSeconds();
        if (TempSvae2 started; !started.ReadFile())
        {
            started.txt = "1";
            BataManager::SaveNow(started);
        }
        StartCoroutine(ShowFSP());
        StartCoroutine(CheckGameDestroy());
        StartCoroutine(Hud::CheckSpeed());
        return true;
    }

    Routine ShowFSP()
    {
        while (Hud::ShowsFrameRate())
        {
            F_FPSText->SetText(fmt::format("{}{:.0f}", ZCommonFunction::TranslationString("帧率"), ZPingNet::fps));
            co_await Seconds(0.5f);
        }
        F_FpsButton.SetActive(false);
    }
    void HideFrameRate() { Hud::isclosefps = true; }

    /// The city lives on the device, so one who has installed the game anew has a level and no city.
    Routine CheckGameDestroy()
    {
        constexpr int64_t lastWithoutMarker = 100'624; // a player's id
        co_await Seconds(10);
        SaveDeviceId marker;
        if (marker.ReadFile(RoleManager::GetSaveUid())) co_return;
        marker.deviceId = "123";
        if (Hud::Lord().lv < 2)
            BataManager::SaveNow(marker);
        else if (Hud::Lord().uid > lastWithoutMarker)
            HintData::Ask(this, {.hint = ZCommonFunction::TranslationString("重玩提示"),
                                 .describe = ZCommonFunction::TranslationString(
                                     "检测到您删除了游戏，请以后不要删除游戏，现在请到下角第一栏点商店按钮，进入购买重"
                                     "新玩道具，重玩就行。"),
                                 .mConfirm = [] {}});
    }
};
PANEL(MainDevice)

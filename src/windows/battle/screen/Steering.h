#pragma once

#include "battle/control/VariableJoystick.h"
#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// How the battle is played: by itself or by hand, and by hand with taps on a free map or with the joystick.
class Steering final : public PanelPage
{
public:
    /// The joystick has come or gone.
    Listeners<bool> switched{this};

    void InitSettingCameraModel();
    void InitJoy();
    void LoadTypeBtn();
    void PlayByItself();
    /// In each frame of the fight.
    void UpdateJoy();

private:
    void ShowTypeBtn(int32_t index, ZCommonBt& button);
    void ChooseType(int32_t index);
    void SetAutoBattle();
    void OfferJoystick(bool isOffered);
    void SettingCameraModel(bool isjoy);
    void OnUiPointerUp();

    Children<ZCommonBt> F_BtnList{this, "F_BtnList", &Steering::ShowTypeBtn, &Steering::ChooseType};
    Control<ZCToggle> F_CameraToggle{this, "F_CameraToggle", &Steering::SettingCameraModel};
    Control<SceneObject> F_Joy{this, "F_Joy"};
    Control<VariableJoystick> F_VariableJoystickRun{this, "F_VariableJoystickRun"};

    bool isUiDown = false;     // the joystick is pressed
    bool isRecoverKey = false; // and has been taken up
};
} // namespace BattleScreen

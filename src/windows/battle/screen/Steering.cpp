/*
 * Keeps the battle mode, its buttons and the joystick in step. Choosing a mode changes the orders
 * first, then redraws the buttons and, where the build has a joystick, shows or hides it;
 * listeners hear of that last. During the fight UpdateJoy turns the stick into a direction shared
 * through MapManage.
 */
#include "windows/battle/screen/Steering.h"

#include "battle/maps/BattleMapManage.h"
#include "battle/units/player/MainUint.h"
#include "engine/files/Settings.h"
#include "ui/controls/IgnoreUiRaycast.h"

namespace BattleScreen
{
namespace
{
enum TypeButton : int32_t
{
    kAwaitOrders,
    kByHand,
    kByItself,
    kTypeButtons
};

bool HasJoystick() { return Settings::Flag("build.editor") || Settings::Flag("build.android"); }
} // namespace

void Steering::InitSettingCameraModel() { OfferJoystick(HasJoystick()); }

void Steering::OfferJoystick(bool isOffered)
{
    F_CameraToggle.SetActive(isOffered);
    F_CameraToggle->SetOn(isOffered);
    // Called directly, so the state is applied even if the toggle already stood that way.
    SettingCameraModel(isOffered);
}

void Steering::SettingCameraModel(bool isjoy)
{
    BattleMapManage::Instance().SetJoy(isjoy);
    F_Joy.SetActive(isjoy);
    switched(isjoy);
}

void Steering::LoadTypeBtn() { F_BtnList->Refurbish(kTypeButtons); }

void Steering::PlayByItself() { ChooseType(kByItself); }

void Steering::ShowTypeBtn(int32_t index, ZCommonBt& button)
{
    const bool isAuto = Orders().AIMode == EAIMode::Auto, hasBegun = Orders().IsStartCombat;
    // Offers the mode to change to: in automatic play the button for playing by hand shows and the
    // automatic one is hidden. Before combat starts there are none.
    button.Object().SetActive(hasBegun && (index == kAwaitOrders || isAuto == (index == kByHand)));
}

void Steering::ChooseType(int32_t index)
{
    if (index == kAwaitOrders)
        Orders().AllAwaitOrders();
    else
        Orders().SettingHandState(index == kByHand ? EAIMode::Hand : EAIMode::Auto);
    LoadTypeBtn();
    SetAutoBattle();
}

void Steering::SetAutoBattle()
{
    if (HasJoystick()) OfferJoystick(Orders().AIMode == EAIMode::Hand);
}

void Steering::InitJoy()
{
    VariableJoystick& joystick = *F_VariableJoystickRun;
    joystick.Object().GetOrAdd<IgnoreUiRaycast>();
    joystick.SetJoystickType(JoystickType::Floating);
    joystick.HandleRange = 1;
    joystick.SnapX = joystick.SnapY = true;
    joystick.OnUiPointerDown = [this] { isUiDown = true; }; // it stands below this block, and goes with it
    joystick.OnUiPointerUp = [this] { OnUiPointerUp(); };
}

void Steering::OnUiPointerUp()
{
    isUiDown = false;
    // Without a ZTInput or a main unit the release sends no command.
    if (const ZTInput* units = ZTInput::FindInstance(); units && units->mainUint())
        units->mainUint()->Command(IDCommand{});
}

void Steering::UpdateJoy()
{
    if (!BattleMapManage::IsUseJoy()) return;
    VariableJoystick& joystick = *F_VariableJoystickRun;
    // The exchange lets this run once for each press, not in every frame.
    if (isUiDown && !std::exchange(isRecoverKey, true)) joystick.SetBackgroundTan(1);
    if (const Vector2 direction = joystick.Direction(); direction != Vector2())
    {
        // Brings the angle back into the circle: 30 becomes -60 and then 300.
        const float angle = MapManage::GetDeltaPointAngle(direction) - 90;
        MapManage::globalOrientation = MapManage::GetOrientation(angle < 0 ? angle + 360 : angle);
        MapManage::isHandMove = true;
    }
    else if (!isUiDown && std::exchange(isRecoverKey, false))
    {
        // Reached once, after the release. A stick centred but still held keeps isHandMove as it
        // was.
        joystick.SetBackgroundTan(0.5f);
        MapManage::isHandMove = false;
    }
}
} // namespace BattleScreen

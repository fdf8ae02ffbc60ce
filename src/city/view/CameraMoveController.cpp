/*
 * Moves and zooms the city's camera, on top of the dragging, gliding and bounds of
 * DraggableCamera. CameraManager's callbacks, hooked up in OnStart, bring presses and drags; a
 * drag goes to the EditSystem first if it began on an object. Pinching and following only change
 * mSize, the height aimed for, and Zoom brings the camera there over several frames. The place and
 * zoom are stored on destruction and restored on the next start in the same city.
 */
#include "city/view/CameraMoveController.h"

#include "city/scene/EditSystem.h"
#include "city/view/CameraManager.h"
#include "city/view/CloudOverlay.h"
#include "common/map/IsometricUtil.h"
#include "common/map/MapCommonMethod.h"
#include "engine/drawing/Camera.h"
#include "engine/files/KeyValues.h"
#include "engine/scene/FieldText.h"
#include "engine/Smooth.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/online/CityManage.h"

#include <fmt/format.h>

COMPONENT(CameraMoveController)

namespace
{
Handle<CameraMoveController> currentRig;
}

CameraMoveController* CameraMoveController::current() { return currentRig.Get(); }

void CameraMoveController::OnCreate()
{
    currentRig = this;
    // Starts at the wanted height, so that Zoom has nothing to do at first.
    mCam().size = mSize;
}

/// Of the city, which a privilege makes larger.
void CameraMoveController::FindBounds()
{
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_City) return;
    const bool isExtended = CityManage::Instance().mUserData.Isdtkd;
    // Both rectangles begin at about x = -97.73; the extended one reaches to 183.63 instead of
    // 98.71, so the city grows to the right only.
    const Vector2 centre{isExtended ? 42.94957f : 0.4884796f, 2.437206f};
    const Vector2 size{isExtended ? 281.3559f : 196.4337f, 90.01034f};
    mBounds = {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

/// To where he left his city.
void CameraMoveController::Return()
{
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_City) return;
    viewKey = fmt::format("CityView{}", CityManage::Instance().mUserData.uid);
    const Vector3 view = ReadText(KeyValues::Get(viewKey), Vector3{}); // z: half the height of what he saw
    // A height of zero or less counts as no stored view, and the camera stays where the scene put
    // it.
    if (view.z <= 0) return;
    CameraToSelectPoint(view.Flat());
    // Sets both heights, or the view would visibly zoom after the jump.
    mCam().size = mSize = std::clamp(view.z, minH, maxH);
}

void CameraMoveController::OnDestroy()
{
    if (viewKey.empty()) return;
    const Vector3 at = Object().WorldPosition();
    KeyValues::Set(viewKey, fmt::format("{},{},{}", at.x, at.y, mSize));
}

void CameraMoveController::OnStart()
{
    FindBounds();
    Return();
    CameraManager* fingers = CameraManager::FindInstance();
    if (!fingers) return;
    fingers->onNoObjDrag = WhileAlive(this, [this](Vector2 pixels) { OnGroundDrag(pixels); });
    fingers->onObjDrag = WhileAlive(this, [this](Vector2 pixels) { OnDrag(pixels); });
    fingers->onNoObjPress = fingers->onObjPress = WhileAlive(this, [this](bool isPressed) { OnPress(isPressed); });
}

// ---- Fingers

void CameraMoveController::OnPress(bool isPressed)
{
    if (isPressed)
    {
        FindBounds(); // he may have bought it since
        coroutime.Stop();
    }
    isHand = isPressed;
    // Lifting the finger reaches Press only in HandSlide, since there it may start the spring; a
    // press halts the camera in every mode.
    if (Input::Touches().size() < 2 && (isPressed || mCamVoveMode == CameraMoveMode::HandSlide)) Press(isPressed);
}

void CameraMoveController::OnGroundDrag(Vector2 pixels)
{
    if (Input::Touches().size() > 1) return;
    if (mCamVoveMode == CameraMoveMode::HandSlide || (mCamVoveMode == CameraMoveMode::Follow && isHand)) Drag(pixels);
    // What is being placed stays in view. A tap that slips must not take it, and the start of a run, to the middle.
    if (!CameraManager::Instance().MayTap()) EditSystem::Instance().Update(IsometricUtil::CameraCentrePoint());
}

void CameraMoveController::OnDrag(Vector2 pixels)
{
    if (Input::Touches().size() > 1) return;
    if (!EditSystem::Instance().Update(IsometricUtil::GetMouseWorldPosition())) OnGroundDrag(pixels);
}

void CameraMoveController::OnUpdate()
{
    // Must come before the base class moves the camera, which reads mPressed. It also covers a
    // lifted finger that OnPress didn't pass on.
    if (Input::Touches().empty()) isHand = mPressed = false;
    DraggableCamera::OnUpdate();
    // Covers a share of the remaining way: at 0.016 seconds a frame and a move_speed of 5 that is
    // 8 percent, so it slows down as it nears.
    if (mCamVoveMode == CameraMoveMode::Follow && !isHand && mFollowTarget)
        MoveTowards(mFollowTarget->WorldPosition().Flat(), Time::DeltaSeconds() * move_speed);
    Pinch();
    Zoom();
}

void CameraMoveController::Pinch()
{
    constexpr float pixelsPerUnit = 100;
    const std::vector<Touch>& touches = Input::Touches();
    // Forgetting the distance keeps the next pinch from being measured against this one.
    if (touches.size() != 2) return spread.reset();
    const float now = (touches[0].position - touches[1].position).Length();
    // Fingers that close from 300 to 200 pixels add 1 to mSize and show more of the city.
    if (spread && touches[1].phase != TouchPhase::Began) SetH((*spread - now) / pixelsPerUnit, true);
    spread = now;
}

void CameraMoveController::SetH(float h, bool isAdd)
{
    mSize = std::clamp(isAdd ? mSize + h : mSize, minH - scrollmin, maxH + scrollmax);
}

void CameraMoveController::Zoom()
{
    float& size = mCam().size;
    const auto isThere = [&] { return std::abs(mSize - size) <= 0.005f; };
    if (!isThere())
    {
        size = SmoothDamp(size, mSize, velocityH, 0.135f, Time::DeltaSeconds());
        if (!isThere()) return;
        // With the default limits a pinch may aim for 9. Once the camera is within 0.005 of that,
        // the aim drops to 8 and the following frames bring it back.
        mSize = std::clamp(mSize, minH, maxH); // a pinch that went too far springs back
        const bool isCloudy = mSize == maxH && KeyValues::Get("SettingWhiteCloud") == "1";
        if (auto* myst = mCam().Object().Get<CloudOverlay>();
            myst && std::exchange(myst->isShown, isCloudy) != isCloudy)
            Debuge::Log(fmt::format("{}maxH mSize={}", maxH, mSize));
    }
    velocityH = 0;
}

// ---- Sent by others

void CameraMoveController::MoveTowards(Vector2 world, float share)
{
    const Vector3 at = Object().WorldPosition();
    Object().SetWorldPosition(at + (world - at.Flat()) * std::clamp(share, 0.0f, 1.0f));
}

void CameraMoveController::CameraToSelectPoint(Vector2 world)
{
    // Momentum or a spring left over would carry the camera away from the place again.
    Halt();
    coroutime.Stop();
    MoveTowards(world, 1);
}

void CameraMoveController::MessageJumpPos(Vector2 game)
{
    CameraToSelectPoint(MapCommonMethod::GameVectorToWrold(game));
}

void CameraMoveController::MoveToSelectPoint(Vector2 world)
{
    coroutime.Stop();
    coroutime = StartRoutine(MoveTarget(world, nullptr));
}

void CameraMoveController::MoveTargetPoint(Vector2 world, std::function<void()> action)
{
    // The routine isn't kept in coroutime, so neither a press nor a later call stops it and the
    // action still gets its turn.
    StartRoutine(MoveTarget(world, std::move(action)));
}

// Takes its arguments by value, because the routine lives on after the call that started it.
Routine CameraMoveController::MoveTarget(Vector2 world, std::function<void()> action)
{
    for (float elapsed = 0; elapsed <= 1;)
    {
        elapsed += Time::DeltaSeconds();
        // The share applies to the way that is left, so the glide starts slowly. The last step has
        // elapsed above 1, which MoveTowards clamps to 1, and so it ends exactly at the target.
        MoveTowards(world, elapsed);
        co_await NextFrame();
    }
    if (action) action();
}

void CameraMoveController::SetFollowTarget(SceneObject& target)
{
    mCamVoveMode = CameraMoveMode::Follow;
    mFollowTarget = &target;
    mSize = 3;
}

void CameraMoveController::SetCameraFollowMode()
{
    mCamVoveMode = CameraMoveMode::HandSlide;
    mFollowTarget = nullptr;
}

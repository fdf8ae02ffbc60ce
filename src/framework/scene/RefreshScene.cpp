/*
 * Forwards the gestures of a scene to the hooks of the RefreshScene that was made last, and
 * detects long presses by polling the input in each frame. MainLoop makes that object from the
 * driver registered for its status and calls Execute from its own update.
 */
#include "framework/scene/RefreshScene.h"

#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/scene/InputOperationHandler.h"

COMPONENT(MainLoop)

SceneGestures& SceneGestures::Instance()
{
    static SceneGestures gestures;
    return gestures;
}

RefreshScene::RefreshScene()
{
    SceneGestures& gestures = SceneGestures::Instance();
    // The gestures are shared by all scenes; assigning them here takes them from the RefreshScene
    // before.
    gestures.onClickUp = WhileAlive(this, [this](Vector2 pixel) { OnClickUp(pixel); });
    gestures.onObjClickUp = WhileAlive(this, [this](Vector2 pixel) { OnObjClickUp(pixel); });
    gestures.onNoObjClick = WhileAlive(this, [this](Vector2 pixel) { OnNoObjClick(pixel); });
    gestures.onBeginDrag = WhileAlive(this, [this](Vector2 pixel) { BeginDrag(pixel); });
}

void RefreshScene::Execute()
{
    const Camera* camera = Camera::Main();
    const Vector2 view = camera ? camera->Object().WorldPosition().Flat() : Vector2();
    if (Input::PointerDown())
    {
        timer = 0;
        latePointion = view;
        isPress = true;
    }
    else if (Input::PointerUp() || Input::Touches().empty()) // a pinch may end with any finger
    {
        isPress = false;
        // Cleared before the hook runs, so one release is reported once. BeginDrag sets the flag
        // too.
        if (std::exchange(isPressble, false)) OnPressUpEvent(Input::PointerPosition());
    }
    if (!isPress) return;

    constexpr float still = 0.1f, longPress = 0.5f; // world units, seconds
    // Measured from where the press began, not from the last frame: a view that drifts 0.03 a
    // frame ends the press in the fourth.
    if (!camera || (view - latePointion).Length() >= still)
    {
        isPress = false;
        return;
    }
    timer += Time::DeltaSeconds();
    if (timer <= longPress) return;
    // Ends the timing, so one hold gives a single OnPressEvent.
    isPress = false;
    isPressble = true;
    OnPressEvent(Input::PointerPosition());
}

void MainLoop::Init()
{
    InputOperationHandler::Instance();
    const auto driver = drivers.find(mRefreshStatus);
    // Without a driver mRefresh stays empty and OnUpdate does nothing.
    if (driver == drivers.end()) return;
    mRefresh = driver->second();
    mRefresh->Init();
}

void MainLoop::OnUpdate()
{
    if (mRefresh) mRefresh->Execute();
}

#pragma once

#include "engine/Geometry.h"
#include "framework/managers/ZBaseController.h"

#include <functional>
#include <map>
#include <memory>

/// What a finger does in a scene, as its camera's control reports it. Positions are screen pixels.
struct SceneGestures
{
    std::function<void(Vector2)> onClickUp, onObjClickUp, onNoObjClick, onBeginDrag;
    static SceneGestures& Instance();
};

/// Turns the gestures of a scene into hooks, and finds out when a finger is held. One drives the scene at a time.
class RefreshScene : public Trackable
{
public:
    RefreshScene();
    virtual ~RefreshScene() = default;

    /// Once a frame.
    virtual void Execute();

    virtual void Init() {}
    virtual void BeginDrag(Vector2) { isPressble = true; }
    virtual void OnNoObjClick(Vector2) {}
    virtual void OnObjClickUp(Vector2) {}
    virtual void OnClickUp(Vector2) {}
    virtual void OnPressEvent(Vector2) {}   ///< held for half a second without moving the view
    virtual void OnPressUpEvent(Vector2) {} ///< let go after that, or after a drag

private:
    bool isPress = false;    // may become a long press
    bool isPressble = false; // letting go will be reported
    Vector2 latePointion;    // where the camera stood when the finger came down
    float timer = 0;         // seconds held
};

enum class RefreshSceneStatus : int32_t
{
    None,
    City,
    World,
    Combat,
};

/// Runs a scene's RefreshScene. Templates of scenes name it.
class MainLoop final : public ZBaseController<MainLoop>
{
public:
    RefreshSceneStatus mRefreshStatus = RefreshSceneStatus::None;
    MEMBERS(mRefreshStatus)

    /// What drives the scenes of each kind; features put theirs here.
    static inline std::map<RefreshSceneStatus, std::unique_ptr<RefreshScene> (*)()> drivers;

    void Init() override;
    void OnUpdate() override;

private:
    std::unique_ptr<RefreshScene> mRefresh;
};

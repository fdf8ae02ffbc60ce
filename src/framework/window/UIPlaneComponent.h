#pragma once

#include "framework/window/ZBasePlane.h"

/// The window component of a panel's template: makes the panel named by `mScriptName` whenever the window is set up,
/// and forwards the window's end and its frames to it.
class UIPlaneComponent : public ZBasePlane
{
public:
    std::function<void()> OnClear; // the panel's Clear
    std::function<void()> OnFrame; // each frame, when the panel wants it

    void Init(const Args& args) override;
    void Clear() override;
    void OnUpdate() override;

    /// Makes the panel named by the template or, for one that names none, this one. It takes the earlier one's place.
    void UseHotfixScript(const std::string& name);
    const std::string& Script() const { return script; } ///< the name of the panel
    class HotfixComponent* Panel() const { return panel.get(); }
    /// Adds a button that closes the window: for when its own can't be relied on.
    void ShowWayOut();

protected:
    // Steps of the host itself; the first that refuses ends the set-up.
    virtual bool OnInit(const Args&) { return true; }
    virtual bool FindObject() { return true; }
    virtual bool AddComponentEvent() { return true; }
    virtual bool AddResEvent() { return true; }
    virtual bool AddAction() { return true; }

private:
    void DropPanel();

    std::string script;
    std::shared_ptr<HotfixComponent> panel;
    Handle<SceneObject> wayOut;
};

/// The standard host: no steps of its own.
class UIBaseComponent : public UIPlaneComponent
{
};

/*
 * Ties a window to the panel that its script name selects. Init drops the earlier panel, makes and
 * sets up the new one if the host's OnInit agrees, and then runs the host's other steps. Clear and
 * OnUpdate pass the window's end and its frames on through OnClear and OnFrame.
 */
#include "framework/window/UIPlaneComponent.h"

#include "engine/controls/ZCButton.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "framework/window/HotfixComponent.h"
#include "framework/ZEngineManager.h"

COMPONENT(UIBaseComponent)

void UIPlaneComponent::Init(const Args& args)
{
    DropPanel();
    if (!mMainPlane) mMainPlane = &Object().GetOrAdd<ZUniversalPanel>();
    if (!OnInit(args)) return;
    if (!mScriptName.empty()) UseHotfixScript({});
    FindObject() && AddComponentEvent() && AddResEvent() && AddAction();
}

void UIPlaneComponent::UseHotfixScript(const std::string& name)
{
    DropPanel();
    script = mScriptName.empty() ? name : mScriptName;
    if (script.empty()) return Log::Info("----------脚本名不能传空----------");
    if (!mMainPlane) mMainPlane = &Object().GetOrAdd<ZUniversalPanel>();
    panel = Panels::Make(script);
    if (panel) panel->Init(*this);
}

void UIPlaneComponent::DropPanel()
{
    OnClear = OnFrame = nullptr;
    if (wayOut) wayOut->Destroy();
    if (!panel) return;
    panel->End();
    panel->ReleaseControls();
    Scene::FreeLater(std::exchange(panel, nullptr)); // one of its handlers may be running
}

void UIPlaneComponent::ShowWayOut()
{
    wayOut = ZEngineManager::Create("CommonControl/WayOut", &Object());
    if (auto* button = wayOut ? wayOut->Get<ZCButton>() : nullptr)
        button->clicked.Add(this, [this] { CloseMySelf(false); });
}

void UIPlaneComponent::Clear()
{
    OnFrame = nullptr;
    // The copy keeps this panel alive while its Clear runs, and makes sure that the same one is
    // ended even if the member has changed meanwhile.
    const auto ending = panel;
    if (const auto clear = std::exchange(OnClear, nullptr)) Guarded(script, clear);
    if (ending) ending->End();
}

void UIPlaneComponent::OnUpdate()
{
    if (!OnFrame) return;
    // The step may replace itself, and a copy of it would allocate: a mark holds its place while it runs.
    using Mark = decltype([] {});
    std::function<void()> step = std::exchange(OnFrame, Mark());
    const AtEnd putBack(
        [&]
        {
            // If the step has set OnFrame anew, or dropping the panel has emptied it, the mark is
            // gone and the old step isn't put back.
            if (OnFrame.target<Mark>()) OnFrame = std::move(step);
        });
    step();
}

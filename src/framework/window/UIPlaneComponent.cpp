#include "framework/window/UIPlaneComponent.h"

#include "framework/window/HotfixComponent.h"

COMPONENT(UIBaseComponent)

void UIPlaneComponent::Init(const Args& args)
{
    OnClear = OnFrame = nullptr;
    if (!mMainPlane) mMainPlane = &Object().GetOrAdd<ZUniversalPanel>();
    if (!OnInit(args)) return;
    // A panel that is replaced while one of its handlers runs must live until that ends.
    const auto replaced = std::exchange(panel, Panels::Make(mScriptName));
    if (panel) panel->Init(*this);
    FindObject() && AddComponentEvent() && AddResEvent() && AddAction();
}

void UIPlaneComponent::Clear()
{
    OnFrame = nullptr;
    if (const auto clear = std::exchange(OnClear, nullptr)) clear();
}

void UIPlaneComponent::OnUpdate()
{
    if (const auto step = OnFrame) step();
}

#include "framework/window/HotfixComponent.h"

#include "engine/Log.h"

namespace
{
std::map<std::string, Panels::Factory, std::less<>>& Factories()
{
    static std::map<std::string, Panels::Factory, std::less<>> factories;
    return factories;
}
} // namespace

void HotfixComponent::Init(UIPlaneComponent& host)
{
    mUiPlane = &host;
    host.OnClear = [this] { Clear(); };
    try
    {
        OnInit(host.mArgs) && FindObject() && AddComponentEvent() && AddResEvent() && AddAction();
    }
    catch (const std::exception& failure)
    {
        Log::Error(fmt::format("ZModel.UIPlaneComponent报空={}: {}", host.mScriptName, failure.what()));
    }
}

bool HotfixComponent::FindObject()
{
    BindControls(*mUiPlane->mMainPlane);
    return true;
}

bool HotfixComponent::AddComponentEvent()
{
    HookControls();
    return true;
}

bool Panels::Register(std::string_view name, Factory factory)
{
    Factories()[std::string(name)] = factory;
    return true;
}

std::shared_ptr<HotfixComponent> Panels::Make(std::string_view name)
{
    const auto found = Factories().find(name);
    return found == Factories().end() ? nullptr : found->second();
}

std::vector<std::string> Panels::Names()
{
    std::vector<std::string> names;
    for (const auto& [name, factory] : Factories()) names.push_back(name);
    return names;
}

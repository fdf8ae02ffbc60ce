/*
 * Takes a panel through its set-up and its end, and keeps the registry from which panels are made
 * by class name. Init stores the host, installs its clear callback and runs the steps in order;
 * End stops the routines and then ends the panel's life. After that CloseMySelf, ResetMySelf and
 * Listen do nothing, so a handler that is still running can call them.
 */
#include "framework/window/HotfixComponent.h"

#include "engine/Failures.h"
#include "engine/input/PointerInput.h"
#include "framework/window/SceneManager.h"

namespace
{
// The map is a local static because PANEL registers during the static initialisation of other
// source files, so it must exist by the first call, whatever their order.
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
    const bool wasClicking = std::exchange(PointerInput::isClicking, false);
    bool isHooked = false;
    try
    {
        // A step may close the window, or show it anew.
        const auto goesOn = [this](bool result) { return result && IsAlive(); };
        // isHooked covers the first three steps only: when AddResEvent gives false the set-up ends
        // without a way out, whereas an exception caught below clears the mark even then.
        isHooked = goesOn(OnInit(host.mArgs)) && goesOn(FindObject()) && goesOn(AddComponentEvent());
        if (isHooked && goesOn(AddResEvent())) AddAction();
    }
    catch (const std::exception& failure)
    {
        isHooked = false;
        Failures::Report(fmt::format("ZModel.UIPlaneComponent报空={}: {}", host.Script(), failure.what()));
    }
    PointerInput::isClicking = wasClicking;
    if (!isHooked && IsAlive()) host.ShowWayOut();
}

void HotfixComponent::End()
{
    Routines::StopAll(this);
    EndLife();
}

void HotfixComponent::CloseMySelf(bool clearBack)
{
    if (IsAlive()) mUiPlane->CloseMySelf(clearBack);
}

bool HotfixComponent::GiveUp()
{
    CloseMySelf();
    return false;
}

void HotfixComponent::OnceAgreed(int32_t request, bool closesAll)
{
    // For example, request 7 turns lastRequest from 0 to 7 and registers the listener; a later
    // request 9 only replaces the number, and the same listener then waits for 9.
    if (request == 0 || std::exchange(lastRequest, request) != 0) return; // it hasn't left; the listener is there
    Listen("RequestOver",
           [=, this](const Args& args)
           {
               if (args.Get<int32_t>(0) != lastRequest) return;
               closesAll ? SceneManager::Instance().CloseWindos("", true) : CloseMySelf();
           });
}

void HotfixComponent::ResetMySelf()
{
    if (IsAlive()) mUiPlane->ResetMySelf();
}

RunningRoutine HotfixComponent::StartCoroutine(Routine routine)
{
    return Routines::Start(this, std::move(routine), mUiPlane->Script());
}

void HotfixComponent::Listen(const std::string& event, AnyCallEvent listener)
{
    if (IsAlive()) mUiPlane->mMsgMesh.RegEvent(event, std::move(listener));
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

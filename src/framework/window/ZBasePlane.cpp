/*
 * Carries a window through opening, running and closing. openInit resets what belongs to one
 * opening and runs the set-up, CloseMySelf asks the window stack to close the window, and
 * CloseClear does the close work once. A close or reset asked for during the set-up waits in
 * mInitDelayAction until the set-up is over. SetDelayEvent can put the close work off until the
 * closing animation has ended.
 */
#include "framework/window/ZBasePlane.h"

#include "engine/controls/Canvas.h"
#include "engine/Guarded.h"
#include "engine/scene/StateAnimator.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ScriptsTime.h"
#include "framework/window/WindowStack.h"

COMPONENT(ZBasePlane)

void ZBasePlane::openInit(OpenType type, Args args)
{
    mMsgMesh.Clear();
    mResMesh.Clear();
    mInitOver = false;
    mInitDelayAction = nullptr;
    mMainPlane = Object().Get<ZCUniversalPanel>();
    mArgs = std::move(args);
    mIsClose = false;
    mMsgMesh.RegEvent("UpdateUILayer", [this](const Args&) { StartRoutine(UpdateUILayer()); });

    {
        const AtEnd over([this] { mInitOver = true; }); // also after a failure, or it could never be closed
        SetUp(type);
    }
    // mInitOver is true by now, so the kept close or reset goes through instead of being put off
    // again.
    if (const auto asked = std::exchange(mInitDelayAction, nullptr)) asked();
}

void ZBasePlane::SetUp(OpenType type)
{
    if (type == OT_Normal)
    {
        ScriptsTime::BeginTag("_plane");
        auto* animator = Object().Get<StateAnimator>();
        if (animator && animator->Has(StarAnimation)) animator->Play(StarAnimation);
        Init(mArgs);
        ScriptsTime::DebugTimeTag("_plane", fmt::format("{}打开消耗", Type().name));
    }
    else
        openPool(type, mArgs);
}

Routine ZBasePlane::UpdateUILayer()
{
    co_await Seconds(0.1f);
    const SceneObject* parent = Object().Parent();
    const Canvas* outer = parent ? parent->Get<Canvas>() : nullptr;
    if (Canvas* own = Object().Get<Canvas>(); own && outer)
    {
        constexpr size_t places = 50, step = 20; // room for what stands between two windows
        // Under a parent of order 5000, the child at index 3 gets 5060; from index 50 on, all get
        // 6000.
        own->SetSortingOrder(outer->SortingOrder() +
                             static_cast<int32_t>(std::min(Object().SiblingIndex(), places) * step));
    }
    ZEventManager::Instance().SendDelay("UpdateChildUILayer");
}

void ZBasePlane::CloseClear()
{
    mResMesh.Clear();
    mMsgMesh.Clear();
    // A second call still empties both meshes but stops here, so the listeners and Clear run once
    // until openInit lowers the flag again.
    if (std::exchange(mIsClose, true)) return;
    // The list is swapped for a new one first, so what a listener adds meanwhile isn't called in
    // this round.
    std::exchange(nClosePlaneEvent, Listeners<ZBasePlane&>(this))(*this);
    Guarded(HandleID, [this] { Clear(); });
}

void ZBasePlane::CloseMySelf(bool clearBack)
{
    if (!WindowStack::IsOpen(*this)) return; // its name may be another window's by now
    if (!mInitOver)
    {
        mInitDelayAction = [this, clearBack] { CloseMySelf(clearBack); };
        return;
    }
    // A copy, because ResetWindos needs the name after Close, when this window may be gone.
    const std::string handle = HandleID;
    if (clearBack) WindowStack::ClearBackWindos();
    WindowStack::Close(handle, "", IsHaveSameWinType(mWinShowType, WT_Reset) ? WT_Reset : WT_Normal);
    WindowStack::ResetWindos(handle);
}

void ZBasePlane::ResetMySelf()
{
    if (!WindowStack::IsOpen(*this)) return;
    if (!mInitOver)
    {
        mInitDelayAction = [this] { ResetMySelf(); };
        return;
    }
    const size_t place = Object().SiblingIndex();
    // Copied before the close for the same reason: the members may no longer exist when Open needs
    // them.
    const auto [name, type, args] = std::tuple(PoolName, mWinShowType, mArgs);
    CloseMySelf(false);
    if (ZBasePlane* again = WindowStack::Open(name, type, args)) again->Object().SetSiblingIndex(place);
}

void ZBasePlane::SetDelayEvent(std::function<void()> call, bool isDelayClose)
{
    if (CloseAnimation.empty() || !isDelayClose) return call();
    mCloseDelayEvent = std::move(call);
    StartRoutine(PlayAndClose());
}

Routine ZBasePlane::PlayAndClose()
{
    if (auto* animator = Object().Get<StateAnimator>(); animator && animator->Has(CloseAnimation))
    {
        animator->Play(CloseAnimation);
        co_await Until([animator] { return animator->IsOver(); });
    }
    PlayDelayCloseEvent();
}

void ZBasePlane::PlayDelayCloseEvent()
{
    // Taken out before the call, so a second call finds nothing to run.
    if (const auto close = std::exchange(mCloseDelayEvent, nullptr)) close();
}

void ZBasePlane::OnDestroy()
{
    // However it ends, nothing of it stays behind.
    WindowStack::Forget(*this);
    if (!mIsClose && !HandleID.empty()) CloseClear();
}

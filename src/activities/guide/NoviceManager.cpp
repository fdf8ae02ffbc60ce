/*
 * Starts the guide's chains and holds the actions that a step can trigger. Begin opens the window,
 * which enters itself in mNovicePlane and shows the step. For each step the window looks up its
 * `jump` in MarkFuns and runs the action before it shows anything, so an action can move the
 * camera, change the scene, hold the step or close the guide.
 */
#include "activities/guide/NoviceManager.h"

#include "activities/guide/NovicePlane.h"
#include "city/view/CameraMoveController.h"
#include "config/tables/ActivityTables.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/timers/Timer_Frequency.h"
#include "framework/timers/Timer_Logic.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
// Needs a registered plane. The actions can rely on it because the window registers itself before
// its first step.
NovicePlane& Guide() { return *NoviceManager::Instance().mNovicePlane; }

void LookAt(Vector2 world)
{
    if (CameraMoveController* camera = CameraMoveController::current()) camera->CameraToSelectPoint(world);
}

void MovePeople(const noviceProperty&) { LookAt({-91, 44.8f}); }
void MoveCentre(const noviceProperty&) { LookAt({}); }
void CloseWindos(const noviceProperty&) { SceneManager::Instance().CloseWindos(""); }
// This closes the guide in the middle of its own SetInfo, which therefore checks for it right
// after the action.
void MoveQianCheng(const noviceProperty&) { Guide().CloseMySelf(false); }
void RepireCity(const noviceProperty&) { ZLoadSceneManager::Instance().LoadScene(GP_City); }

void DiLongMove(const noviceProperty&)
{
    PlayerManager::Send("DiLongMove");
    ZLoadSceneManager::Instance().SetScene(GP_City, "City");
}

/// The step ends when its window closes.
void WaitPlane(const noviceProperty& step)
{
    // The window is looked up when the timer fires, not when the step begins. If it isn't open
    // then, nothing is held. Otherwise the flag stops Playdelay from going on until the window's
    // close event clears it. The step is captured by reference, so its table row must outlive the
    // timer.
    Timer_Frequency::SetTimer(
        [&step](Timer_Frequency&)
        {
            ZBasePlane* watched = SceneManager::Instance().GetActiveWindos(step.param);
            if (!watched) return;
            Guide().SetIsWait(true);
            watched->nClosePlaneEvent.Add(&Guide(), [](ZBasePlane&) { Guide().SetIsWait(false); });
        },
        3, &Guide());
}

/// The step ends when its window opens, or after five seconds.
void NoWaitPlane(const noviceProperty& step)
{
    Guide().SetIsWait(true);
    ZCMainCanvas::Instance().SetLayer(LT_Normal, Guide().Object());
    Timer_Logic::SetTimer(
        [&step, calls = 0](Timer_Logic&) mutable
        {
            // The first five calls that find no window ask for another in a second; the sixth
            // gives up and releases the step.
            if (!SceneManager::Instance().GetActiveWindos(step.param) && ++calls < 6) return 1.0f;
            Guide().SetIsWait(false);
            return -1.0f;
        },
        0, &Guide());
}
} // namespace

// A `jump` without an entry here, such as 1, simply has no action.
NoviceManager::NoviceManager()
    : MarkFuns{{2, MovePeople},    {3, MoveCentre},  {4, CloseWindos}, {5, DiLongMove},
               {6, MoveQianCheng}, {7, NoWaitPlane}, {8, WaitPlane},   {9, RepireCity}}
{
}

bool NoviceManager::IsGuiding() const { return mNovicePlane && !mNovicePlane->GetIsClose(); }

const noviceProperty* NoviceManager::Begin(int32_t id)
{
    if (id < 1 || IsGuiding()) return nullptr;
    SceneManager::Instance().ShowWindos(window, {id});
    // Asked again, because the first step may already have closed the guide, by its action or
    // because the table is empty.
    return IsGuiding() ? mNovicePlane->GetCurNovice() : nullptr;
}

void NoviceManager::PlayNovice()
{
    NoviceRecord& record = RoleManager::Instance().mDataNovice;
    // An unfinished chain resumes at the recorded id. For a finished one, record.Next() has to
    // succeed first, and the id is read after it.
    if (!record->mNovice.isFinish || record.Next()) Begin(record->mNovice.id);
}

const noviceProperty* NoviceManager::Next() { return IsGuiding() ? mNovicePlane->Next() : nullptr; }

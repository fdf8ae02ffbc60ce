/*
 * Starts, steps, draws and ends the game without needing a window. The constructor installs the
 * hooks through which the engine finds pictures, sounds, animations and translations, and only
 * then starts ZEngine. After that comes Begin or Refuse, then Step and Draw for each frame.
 */
#include "app/Program.h"

#include "app/FileFormats.h"
#include "app/Steps.h"
#include "assets/SamplePictures.h"
#include "assets/SampleSounds.h"
#include "common/Texts.h"
#include "engine/controls/Canvas.h"
#include "engine/controls/ZCText.h"
#include "engine/drawing/SceneRenderer.h"
#include "engine/input/Input.h"
#include "engine/input/PointerInput.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/managers/Manager.h"
#include "framework/Resources.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"

Program::Program()
{
    UseFileFormats();
    const auto pictures = std::make_shared<SamplePictures>();
    // The hook shares ownership, so the pictures live on after the constructor returns.
    Sprite::find = [pictures](std::string_view path) { return pictures->Find(path); };
    const auto sounds = std::make_shared<SampleSounds>();
    AudioClip::find = [sounds](std::string_view path) { return sounds->Find(path); };
    AnimationStates::find = Resources::States;
    ZCText::translate = [](std::string_view key) { return ZCommonFunction::TranslationString(key); };
    SetSteps();
    ZEngine::Start();
}

Program::~Program()
{
    // Quitting comes first because it saves, which has to happen before the scene and the managers
    // are gone.
    if (ZEngine* engine = ZEngine::FindInstance(); engine && !isKilled) engine->Quit();
    Scene::Clear();
    Manager::Dispose();
    Input::Reset();
    PointerInput::Reset();
}

void Program::Begin() { ZLoadSceneManager::Instance().LoadScene(GP_City, {.PlaneName = "CommonControl/StartLogin"}); }

void Program::Refuse()
{
    ZBasePlane* notice = SceneManager::Instance().ShowWindos("CommonControl/AlreadyOpen");
    notice->mMainPlane->GetFObject<ZCText>("F_Text")->SetText(ZCommonFunction::LocalString("already_open"));
    notice->nClosePlaneEvent.Add(notice, [](ZBasePlane&) { Platform::Get().quitAsked = true; });
    // The window is a parameter rather than a capture: a coroutine copies its parameters, but
    // captures would die with this lambda when Refuse returns.
    const auto close = [](ZBasePlane* window) -> Routine
    {
        co_await Seconds(10);
        window->CloseMySelf(false);
    };
    Routines::Start(notice, close(notice), "AlreadyOpen");
}

void Program::Step()
{
    // Clock and input advance before any update, so the whole frame sees the same state. Destroyed
    // objects are freed last, when no more of the frame's work can touch them.
    Time::NextFrame();
    Input::NextFrame();
    PointerInput::Step();
    Scene::Update();
    Routines::Step();
    Scene::LateUpdate();
    Scene::FreeDestroyed();
}

void Program::Draw(DrawList& list)
{
    const Vector2Int screen = Platform::Get().screen;
    list.Reset({static_cast<float>(screen.x), static_cast<float>(screen.y)});
    SceneRenderer::DrawAll(list);
    Canvas::DrawAll(list);
}

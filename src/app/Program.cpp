#include "app/Program.h"

#include "app/FileFormats.h"
#include "app/Steps.h"
#include "assets/SamplePictures.h"
#include "engine/AnimationStates.h"
#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Platform.h"
#include "engine/PointerInput.h"
#include "engine/Routine.h"
#include "engine/Scene.h"
#include "engine/SceneRenderer.h"
#include "engine/Time.h"
#include "framework/Manager.h"
#include "framework/Resources.h"
#include "framework/ZEngine.h"

#include <fmt/format.h>
#include <map>

namespace
{
std::shared_ptr<const AnimationStates> FindStates(std::string_view path)
{
    static std::map<std::string, std::shared_ptr<const AnimationStates>, std::less<>> known;
    const auto found = known.find(path);
    if (found != known.end()) return found->second;
    const auto text = Resources::Read(fmt::format("templates/{}.states", path));
    return known[std::string(path)] = text ? std::make_shared<AnimationStates>(path, *text) : nullptr;
}
} // namespace

Program::Program()
{
    UseFileFormats();
    const auto pictures = std::make_shared<SamplePictures>(Platform::Get().packagedFolder / "pictures");
    Sprite::find = [pictures](std::string_view path) { return pictures->Find(path); };
    AnimationStates::find = FindStates;
    SetSteps();
    ZEngine::Start();
    ZEngine::InitManager();
}

Program::~Program()
{
    if (ZEngine* engine = ZEngine::FindInstance(); engine && !isKilled) engine->Quit();
    Scene::Clear();
    Manager::Dispose();
    Input::Reset();
    PointerInput::Reset();
}

void Program::Step()
{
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

#include "windows/main/Hud.h"

#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "ui/controls/ZCommonBt.h"

bool Hud::IsAlone() { return ZEngine::Instance().gameOperation == GameOperation::Alone; }
bool Hud::IsPlainStore() { return ZEngine::Instance().gamePlatform == GamePlatform::Taptap; }

void Hud::Open(const std::string& panel, WinShowType type, const Args& args)
{
    const std::string path = "UIPanel/QPH/" + panel;
    if (Resources::Template(path))
        SceneManager::Instance().ShowWindos(path, type, args);
    else
        DialogManager::ShowTips("暂未开放");
}

ZCommonBt& Hud::ButtonOf(const SceneObject& entry)
{
    return *Handle<SceneObject>(entry.Find("S_Button"))->Get<ZCommonBt>();
}

void Hud::PlayEffect(const char* sound)
{
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio(sound);
}

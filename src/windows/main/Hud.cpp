#include "windows/main/Hud.h"

#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "engine/Browser.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/Resources.h"
#include "framework/window/HotfixComponent.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZBasePlane.h"
#include "framework/ZEngine.h"
#include "ui/controls/ZCommonBt.h"

bool Hud::IsAlone() { return ZEngine::Instance().gameOperation == GameOperation::Alone; }
bool Hud::HasOffers() { return Settings::Flag("platform.offers"); }
bool Hud::ShowsFrameRate() { return !isclosefps && Settings::Flag("build.editor"); }
bool Hud::IsPlainStore() { return ZEngine::Instance().gamePlatform == GamePlatform::Taptap; }
void Hud::TellFromWhichLevel() { DialogManager::ShowTips("等级不足，10级后解锁"); }
void Hud::TellLevelAndPrice(int32_t crystals, const char* tip)
{
    DialogManager::ShowTips("{0}，花{1}水晶。", {ZCommonFunction::TranslationString(tip), crystals});
}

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

SceneObject& Hud::Part(const ZBasePlane& block, std::string_view name)
{
    SceneObject* own = block.Object().Find(name);
    return *Handle<SceneObject>(own ? own : block.Object().Parent()->Find(name));
}

void Hud::BindFolds(ZBasePlane& block, const std::vector<Fold>& folds)
{
    const auto apply = [&block](const Fold& fold)
    {
        for (const char* name : fold.shows) Part(block, name).SetActive(true);
        for (const char* name : fold.hides) Part(block, name).SetActive(false);
    };
    const std::string key = std::string("Pressed") + folds.front().button;
    const auto last = std::ranges::find(folds, KeyValues::Get(key), &Fold::button);
    if (last != folds.end()) std::for_each(folds.begin(), last + 1, apply);
    for (const Fold& fold : folds)
        Part(block, fold.button)
            .Get<ZCommonBt>()
            ->nBtEvent.Set(&block,
                           [=](ZCommonBt*)
                           {
                               apply(fold);
                               KeyValues::Set(key, fold.button);
                           });
}

void Hud::PlayEffect(const char* sound)
{
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio(sound);
}

std::vector<UIPlaneComponent*> Hud::BlocksOf(UIPlaneComponent& screen)
{
    std::vector<UIPlaneComponent*> blocks = screen.Object().GetAll<UIPlaneComponent>();
    std::erase(blocks, &screen);
    return blocks;
}

Routine Hud::CheckSpeed()
{
    for (int32_t tooFast = 0; tooFast < 5;)
    {
        const int64_t begun = Time::UnixMilliseconds();
        co_await RealSeconds(3);
        tooFast = Time::UnixMilliseconds() - begun < 2000 ? tooFast + 1 : 0;
    }
    Platform::Get().quitAsked = true;
}

void Hud::JoinGroup()
{
    const int32_t agency = ZEngine::Instance().playerAgency;
    const char* setting = agency == 0 ? "links.group" : "links.agencyGroup";
    const std::string link = agency == 0 || agency == 1 ? Settings::Text(setting) : "";
    if (link.empty())
        DialogManager::ShowTips("交流群号：{0}", {Settings::Text("links.groupNumber")});
    else
        Browser::Open(link);
}

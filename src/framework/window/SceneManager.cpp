/*
 * Gives the game its calls for windows on top of WindowStack, which holds the open ones.
 * ShowWindos turns bracketed words into flags, opens the window, and answers an exception with a
 * report and a null result. OnInit installs the hook that WindowStack calls before each set-up, so
 * windows opened earlier aren't fitted to tall screens.
 */
#include "framework/window/SceneManager.h"

#include "engine/Failures.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/Resources.h"
#include "framework/window/ZCMainCanvas.h"
#include "framework/ZEngineManager.h"
#include "framework/ZUniversalFunction.h"

namespace
{
/// Cuts the words in square brackets off a window's name.
WinShowType TakeTags(std::string& name)
{
    static constexpr std::pair<std::string_view, WinShowType> known[] = {
        {"nc", WT_NoClose}, {"pool", WT_Pool}, {"back", WT_Back}, {"reset", WT_Reset}};
    const std::vector<std::string> chunks = ZUniversalFunction::GetChunk(name, "[", "]");
    name = chunks.front();
    WinShowType type = WT_Normal;
    // For a name that ends in [back][pool], both words are looked up and their flags joined; a
    // word that isn't in the table is dropped silently.
    for (size_t i = 1; i < chunks.size(); ++i)
        for (const auto& [word, flag] : known)
            if (word == chunks[i]) type = type | flag;
    return type;
}
} // namespace

void SceneManager::OnInit()
{
    WindowStack::ShowWindosCall = [this](ZBasePlane& window)
    {
        SceneObject& object = window.Object();
        const bool isFull =
            WindowStack::GetIsCloseOther(window.nUiType) || window.PoolName == "CommonControl/NovicePlane";
        // With isExtraHight at 80 the offsets become 80 at the bottom and -80 at the top; the
        // initial -1 leaves the rect alone.
        if (isExtraHight > 0 && isFull && object.Rect())
        {
            RectTransform rect = *object.Rect();
            rect.offsetMin = {0, static_cast<float>(isExtraHight)};
            rect.offsetMax = {0, -static_cast<float>(isExtraHight)};
            object.SetRect(rect);
        }
        if (window.nUiType == UI_TEMP) object.SetPosition({object.Position().Flat(), -15});
    };
}

ZBasePlane* SceneManager::ShowWindos(const std::string& name, const Args& args)
{
    std::string path = name;
    const WinShowType type = TakeTags(path);
    return ShowWindos(path, type, args);
}

ZBasePlane* SceneManager::ShowWindos(const std::string& name, WinShowType type, const Args& args)
{
    try
    {
        ZBasePlane* window = WindowStack::Open(name, type, args);
        // A null window alone doesn't mean a missing one, as it may have closed during its own
        // set-up. The event is held back only when a real name has no template.
        const bool isMissing = !window && !name.empty() && name != "null" && !Resources::Template(name);
        if (!isMissing) PlayerManager::Send("ShowWindowEvent");
        return window;
    }
    catch (const std::exception& failure)
    {
        Failures::Report(failure.what());
        return nullptr;
    }
}

void SceneManager::CloseWindos(ZBasePlane* window)
{
    if (window) WindowStack::Close(window->HandleID, "", WT_Normal);
}

void SceneManager::CloseWindos(const std::string& name, bool isAuto)
{
    WindowStack::Close(name, "", WT_Normal);
    // Only an empty name with isAuto false gets past here, to close what the call above has left
    // open, newest first.
    if (isAuto || !name.empty()) return;
    const auto left = WindowStack::All();
    for (auto window = left.rbegin(); window != left.rend(); ++window) CloseWindos(*window);
}

void SceneManager::ShowLayer(bool isShow, std::string_view name)
{
    // The window stays in the list of open ones while it is hidden; showing it puts it at the
    // origin, not where it stood before.
    if (ZBasePlane* window = GetActiveWindos(name))
        window->Object().SetPosition(isShow ? Vector3() : Vector3(9999, 9999));
}

void SceneManager::ShowSceneLayer(bool isShow)
{
    ShowLayer(isShow, "UIPanel/QPH/MainUIPanel");
    ZCMainCanvas::Instance().ShowLayer(isShow, ZCMainCanvas::N_UI);
}

std::string SceneManager::GameName() { return Settings::Text("folder.game"); }
std::string SceneManager::PersistentDataPath() { return Platform::Get().writableFolder.string(); }
std::string SceneManager::ZAssetbundlePath() { return ZEngineManager::ASSETBUNDLE(); }

std::string SceneManager::PcCacheAssetsPath()
{
    const std::filesystem::path folder = Platform::Get().writableFolder / "ZCache";
    std::filesystem::create_directories(folder);
    return folder.string();
}

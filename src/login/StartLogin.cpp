/*
 * Drives the loading view from the program's start until the city stands. DownloadUrl,
 * PlayResoureOver and PlayEnd are coroutines that wait, while OnUpdate has ShowProgress redraw
 * text and bar. They meet in mGameType: PlayResoureOver waits until StartLoginGameEvent moves it
 * on to GT_LOADScene, and PlayEnd until the full bar makes ShowProgress set GT_OVER.
 */
#include "login/StartLogin.h"

#include "audio/ZTAudio.h"
#include "common/Questions.h"
#include "common/Texts.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/hotfix/Hotfix.h"
#include "framework/window/SceneManager.h"
#include "login/TablePack.h"
#include "save/ZConfigManager.h"

COMPONENT(StartLogin)

namespace
{
/// What is shown in a phase of the loading.
struct Phase
{
    std::string_view key;
    const char* text; // of the texts that are there before any download
    enum Bar
    {
        Timed, // runs on in the time that the phase is expected to take
        Exact
    } bar;
};
// The keys are matched against the one in the load percentage. A null text makes ShowPhase build
// the line from the description that comes with the progress.
constexpr Phase phases[] = {
    {"Copy_Resources", "loading_initialization_res", Phase::Timed},
    {"Loading_down_resource", "loading_down_resource", Phase::Exact},
    {"Initialize_Resources", "loading_decompression", Phase::Exact},
    {"Examine_Update", "loading_initialization_res", Phase::Timed},
    {"Network_Resources", nullptr, Phase::Exact},
    {"LoadAssetBundles", "loading_initialization_res", Phase::Exact},
};

void ShowPhase(const Phase& phase, const LoadPercent::PerData& done, ZCText& text, ZCSlider& bar)
{
    std::string line = phase.text ? ZCommonFunction::LocalString(phase.text) : "更新服务器资源..." + done.dec;
    const bool isDownload = phase.key == "Loading_down_resource";
    if (isDownload && done.mTime > 0) line += fmt::format("  {}%  143M", static_cast<int32_t>(done.pre * 100));
    text.SetText(std::move(line));

    if (phase.bar == Phase::Exact)
    {
        // A download without a time yet leaves the bar where it is.
        if (!isDownload || done.mTime > 0) bar.SetValue(done.pre);
        return;
    }
    // A timed phase adds to what the bar shows, so this one has to be set back at its start.
    if (phase.key == "Examine_Update" && done.pre <= 0) bar.SetValue(0);
    // Here pre is the share of the bar and mTime the seconds it should take: 0.2 over 4 seconds
    // adds 0.05 a second. The check also avoids dividing by 0.
    if (done.mTime > 0) bar.SetValue(bar.Value() + done.pre * Time::DeltaSeconds() / done.mTime);
}

bool ReadsSimplifiedChinese(std::string_view language)
{
    // "zh_CN" and a bare "zh" pass, "zh_TW" doesn't.
    return language.starts_with("zh") && !language.starts_with("zh_TW") && !language.starts_with("zh_HK") &&
           !language.starts_with("zh_MO");
}
} // namespace

bool StartLogin::Init()
{
    mMsgMesh.RegEvent("DownloadCode",
                      [](const Args& code)
                      {
                          if (!code.Count()) return;
                          Log::Info("更新DLL");
                          Game::Hotfix().SyncLoadHotfixAssembly(*code.Get<std::shared_ptr<const std::string>>(0));
                          Game::Hotfix().GotoHotfix();
                      });
    // Only kept here; PlayResoureOver shows it once the login windows are open.
    mMsgMesh.RegEvent("DownloadFailed", [this](const Args& failure) { missedUpdate = failure.Get<std::string>(1); });
    mMsgMesh.RegEvent("StartLoginGameEvent", [this](const Args&) { BeginLoadScene(); });
    if (auto* audio = ZTAudio::FindInstance()) audio->PlayMusic("1/MISSION-The_Rising_Sun");

    mGameType = GT_NONE;
    F_JanText->SetActive(!isSwitchScene && ReadsSimplifiedChinese(Platform::Get().systemLanguage));
    mHiddlePlane->SetActive(!isSwitchScene);
    return false;
}

void StartLogin::BeginLoadScene()
{
    // Leaving GT_ResoureEnd is what ends the wait in PlayResoureOver.
    mGameType = GT_LOADScene;
    mSlider->SetValue(0);
    mHiddlePlane->SetActive(true);
}

Routine StartLogin::DownloadUrl()
{
    constexpr float pause = 5; // seconds between two tries
    // Without its tables the game would misread the player's city, and save it so.
    for (;;)
    {
        co_await TablePack::Update();
        // ShowProgress reads this flag, so the notice about missing tables stays up through the
        // pause and the next try.
        lacksTables = !TablePack::HasTables();
        if (!lacksTables) co_return;
        co_await RealSeconds(pause);
    }
}

bool StartLogin::PlayVideo()
{
    ZConfigManager& options = ZConfigManager::Instance();
    if (options.mConfigInfo.mPlayTimes == 1) return false;
    // Saved before the window opens, so a film that is broken off doesn't start again next time.
    options.SetPlayTimece(1);
    options.SaveConfig();
    SceneManager::Instance().ShowWindos("CommonControl/ViewScreenPlane", {std::string("cg")});
    return true;
}

Routine StartLogin::PlayResoureOver()
{
    auto& windows = SceneManager::Instance();
    windows.CloseWindos("UIPanel/QPH/GameDataPanel");
    windows.ShowWindos("UIPanel/QPH/InitScriptPanel");
    windows.ShowWindos("UIPanel/QPH/GameDataPanel");
    // The window gets this view's handle, through which it can have its own bar moved by
    // ShowProgress.
    if (!windows.ShowWindos("UIPanel/QPH/LoadLoginPanel", {Handle<StartLogin>(this)}))
    {
        // The routine stays in this loop for good, so the loading never goes on to a login that
        // can't be shown.
        mMainPlane->mLoadPercent.SetError("there is no login window");
        while (true) co_await NextFrame();
    }
    mImage1->SetActive(false);
    mHiddlePlane->SetActive(false);
    mDecTxt->SetText("");
    if (!missedUpdate.empty())
        HintData::Ask({}, {.describe = ZCommonFunction::TranslationString(missedUpdate), .mConfirm = [] {}});
    mGameType = GT_ResoureEnd;
    co_await Until([this] { return mGameType != GT_ResoureEnd; });
}

Routine StartLogin::PlayEnd()
{
    // From here ShowProgress fills the bar. The wait depends on its being called each frame, and
    // the events are dropped only afterwards.
    mGameType = GT_SceneEnd;
    co_await Until([this] { return mGameType != GT_SceneEnd; });
    mMsgMesh.Clear();
}

void StartLogin::OnUpdate() { ShowProgress(*mDecTxt, *mSlider); }

void StartLogin::ShowProgress(ZCText& text, ZCSlider& bar)
{
    // A failed load outranks missing tables, and either one stops the bar as well.
    if (mMainPlane->mLoadPercent.ErrorNum > 0) return text.SetText(ZCommonFunction::LocalString("loading_failed"));
    if (lacksTables) return text.SetText(ZCommonFunction::LocalString("loading_no_tables"));
    const LoadPercent::PerData& done = mMainPlane->mLoadPercent.GetPercent();
    const float frame = Time::DeltaSeconds();
    if (mGameType == GT_NONE)
    {
        for (const Phase& phase : phases)
            if (phase.key == done.key) ShowPhase(phase, done, text, bar);
    }
    else if (done.key == "LoadingScene")
        text.SetText(ZCommonFunction::LocalString("loading_initialization_res"));

    // The bar follows the real progress at no more than its full length in one second, so a sudden
    // jump to 0.5 takes half a second to show.
    if (mGameType == GT_LOADScene && bar.Value() < done.pre) bar.SetValue(bar.Value() + frame);
    if (mGameType == GT_SceneEnd)
    {
        // A bar at 0.4 needs another 0.6 seconds until it is full and PlayEnd may go on.
        bar.SetValue(bar.Value() + frame);
        if (bar.Value() >= 1) mGameType = GT_OVER;
    }
    // Below 0.3 the bar creeps on by 0.01 a second in every state, so it moves even while no
    // progress is reported.
    if (bar.Value() < 0.3f) bar.SetValue(bar.Value() + frame / 100);
}

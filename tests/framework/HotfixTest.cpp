/*
 * Loads packages of window code into the running program and checks which code a window runs and
 * which packages are refused. Package reads the bytes, SyncLoadHotfixAssembly checks and loads
 * them, and GotoHotfix puts them to use for windows opened from then on. The tests share the one
 * loader of Game::Hotfix().
 */
#include "framework/hotfix/Hotfix.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "framework/events/ZEventManager.h"
#include "framework/hotfix/ModulePackage.h"
#include "framework/window/HotfixComponent.h"
#include "tests/Paths.h"
#include "ui/controls/ZCommonBt.h"

#include <gtest/gtest.h>

namespace
{
std::string Package(const std::string& name)
{
    // ZHotfix lies with the program's content, the other packages were built for the tests.
    const char* folder = name == "ZHotfix" ? "/content/Builds/Code/" : "/tests/modules/";
    return Files::Read(BUILD_DIR + (folder + name) + ".dll.bytes").value();
}

/// A window of the panel DllTest without its template.
UIBaseComponent& OpenDllTest()
{
    auto& host = SceneObject::Create("Host").Add<UIBaseComponent>();
    for (const char* name : {"F_Test", "F_Coroutine"}) SceneObject::Create(name, &host.Object()).Add<ZCommonBt>();
    // Must be set before openInit, which learns from it which panel to open.
    host.mScriptName = "DllTest";
    host.openInit(ZBasePlane::OT_Normal, {7});
    return host;
}
} // namespace

TEST(HotfixTest, NewerWindowsTakeOverWhileOpenOnesGoOn)
{
    std::string heard;
    Log::Listen(
        [&](Log::Level, std::string_view text)
        {
            // Other lines are dropped: one window reports with the Chinese word for success, the
            // other with "newer".
            if (text.find("成功") != text.npos || text.find("newer") != text.npos) heard += std::string(text) + "\n";
        });
    Game::Hotfix().SyncLoadHotfixAssembly(Package("ZHotfix"));
    Game::Hotfix().GotoHotfix();
    // Opened between the two loads, so it belongs to the first package and has to go on with that
    // code.
    UIBaseComponent& old = OpenDllTest();
    Game::Hotfix().SyncLoadHotfixAssembly(Package("NewerWindows"));
    Game::Hotfix().GotoHotfix();
    UIBaseComponent& newer = OpenDllTest();

    // One event reaches both windows, and each answers with the code it was opened with.
    ZEventManager::Instance().Send("TestEvent", {"abc", 5});
    EXPECT_EQ(heard, "5=这里打印成功=值=abc\nthe newer DllTest has heard it\n");

    old.CloseClear();
    newer.CloseClear();
    // The listener writes to a local string, so it has to go before the test returns.
    Log::Listen(nullptr);
    Scene::Clear();
}

TEST(HotfixTest, RefusesWhatIsNotOurs)
{
    const std::string good = Package("ZHotfix");
    std::string changed = good;
    // One changed byte is enough to break the signature.
    changed[1000] = static_cast<char>(changed[1000] + 1);
    // Returns the message of the refusal, or an empty string if the package was loaded.
    const auto refusal = [](const std::string& package) -> std::string
    {
        try
        {
            Game::Hotfix().SyncLoadHotfixAssembly(package);
            return "";
        }
        catch (const std::exception& failure)
        {
            return failure.what();
        }
    };
    EXPECT_EQ(refusal(changed), "the module of windows is not signed by this build's key");
    EXPECT_EQ(refusal("short"), "the module of windows is cut short");
    EXPECT_EQ(refusal(Package("OtherInterface")), "the module of windows was built for another version of the program");
    EXPECT_FALSE(ModulePackage::Fits(Package("OtherInterface")));
    // Fits compares only the interface; the signature is checked on loading.
    EXPECT_TRUE(ModulePackage::Fits(changed)) << "by whomever it is signed";
    // Three refusals have left nothing loaded, and the good package still loads after them.
    EXPECT_FALSE(Game::Hotfix().IsLoaded());
    EXPECT_EQ(refusal(good), "");
}

#include "app/Driver.h"
#include "engine/Platform.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

/// The game as it is delivered, but for its sounds.
TEST(FirstLoadTest, FindsTheWindowsInTheArchive)
{
    const TempFolder folder;
    std::filesystem::create_directory(folder / "content");
    for (const std::string part : {"Builds", "f_AssetData", "pictures", "templates", "texts"})
        std::filesystem::create_directory_symlink(BUILD_DIR "/content/" + part, folder / "content" / part);
    const std::string pack = BUILD_DIR "/pack_bundles {0}/content " SOURCE_DIR "/content/loose.txt {0}/package";
    ASSERT_EQ(std::system(fmt::format(fmt::runtime(pack), folder.path.string()).c_str()), 0);
    Platform::Get().packagedFolder = folder / "package";

    Driver driver;
    EXPECT_ANY_THROW(driver.Open("DllTest", {"x"})) << "it is still in the archive";
    const auto& scenes = ZLoadSceneManager::Instance();
    ZLoadSceneManager::Instance().LoadScene(GP_City);
    for (int minutes = 0; minutes < 100 && scenes.mCurGameProgress != GP_City; ++minutes) driver.Step(60);
    driver.Open("DllTest", {"x"});
}

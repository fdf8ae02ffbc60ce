#include "app/Driver.h"
#include "app/WindowControls.h"
#include "common/Texts.h"
#include "engine/Platform.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

/// The game as it is delivered, but for its sounds.
TEST(FirstLoadTest, UnpacksItsResourcesOnceThereIsRoom)
{
    const TempFolder folder;
    std::filesystem::create_directory(folder / "content");
    for (const std::string part : {"Builds", "f_AssetData", "pictures", "templates", "texts"})
        std::filesystem::create_directory_symlink(BUILD_DIR "/content/" + part, folder / "content" / part);
    const std::string pack = BUILD_DIR "/pack_bundles {0}/content " SOURCE_DIR "/content/loose.txt {0}/package";
    ASSERT_EQ(std::system(fmt::format(fmt::runtime(pack), folder.path.string()).c_str()), 0);
    Platform::Get().packagedFolder = folder / "package";
    std::filesystem::create_directories(folder / "data/ZAssetbundle");
    std::filesystem::create_symlink("/dev/full", folder / "data/ZAssetbundle/texts.bundle.new");

    Driver driver(folder / "data");
    driver.Begin();
    const auto told = [] { return WindowControls::Read(WindowControls::Find("ZLoadingPlane/F_Dec")); };
    for (int seconds = 0; seconds < 600 && !told().starts_with("资源没有准备好"); ++seconds) driver.Step(1);
    EXPECT_EQ(told(), ZCommonFunction::LocalString("loading_failed"));

    driver.Restart();
    driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
}

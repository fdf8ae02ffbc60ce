/*
 * Tests how the game starts from its delivered package: unpacking, a second start beside a running
 * one, a missing archive, a damaged bundle, unreadable tables and needless reads. Deliver builds a
 * real package in a temporary folder, while other tests use the build's content as it is. Data
 * folders lie in the same temporary folder, so a restart within a test meets what the start before
 * it has left behind.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "common/device/FilesAndDevice.h"
#include "common/Texts.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/TableList.h"
#include "config/TableSource.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "framework/Resources.h"
#include "records/saves/Save_File.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using WindowControls::Read;

namespace fs = std::filesystem;

class FirstLoadTest : public testing::Test
{
protected:
    /// The game as it is delivered, but for its sounds.
    void Deliver()
    {
        // Collects links to the build's content, lets pack_bundles make the package from them and
        // puts the tables where they are served, apart from the package.
        fs::create_directory(folder / "content");
        for (const std::string part : {"Builds", "f_AssetData", "pictures", "templates", "texts"})
            fs::create_directory_symlink(BUILD_DIR "/content/" + part, folder / "content" / part);
        // {0} is the test's folder in both places. The format is put together at run time, so fmt
        // needs fmt::runtime to accept it.
        const std::string pack = BUILD_DIR "/pack_bundles {0}/content " SOURCE_DIR "/content/loose.txt {0}/package";
        ASSERT_EQ(std::system(fmt::format(fmt::runtime(pack), folder.path.string()).c_str()), 0);
        Platform::Get().packagedFolder = folder / "package";
        Files::Write(folder / "served/korvale/CsvPacked.file", Tables());
    }
    static std::string Tables() { return Files::Read(BUILD_DIR "/served/korvale/CsvPacked.file").value(); }

    const TempFolder folder;
};

TEST_F(FirstLoadTest, UnpacksItsResourcesOnceThereIsRoom)
{
    Deliver();
    fs::create_directories(folder / "data/ZAssetbundle");
    // Each write to /dev/full fails as on a full disk. The link has the name of the file that the
    // texts are unpacked into, so unpacking fails there.
    fs::create_symlink("/dev/full", folder / "data/ZAssetbundle/texts.bundle.new");

    Driver driver(folder / "data");
    driver.Begin();
    const auto told = [] { return Read("ZLoadingPlane/F_Dec"); };
    // Waits up to 600 seconds of game time and stops once the message begins to show. The ten
    // seconds after it prove that the message stays.
    for (int seconds = 0; seconds < 600 && !told().starts_with("资源没有准备好"); ++seconds) driver.Step(1);
    driver.Step(10);
    EXPECT_EQ(told(), ZCommonFunction::LocalString("loading_failed"));
    // Here Escape ends the game at once, without the question that it asks in the city.
    driver.Press(Key::Escape);
    EXPECT_TRUE(driver.HasEnded());

    // The same data folder is used again, so this start has to recover from the broken attempt.
    driver.Restart();
    driver.EnterCity();
}

TEST_F(FirstLoadTest, ASecondStartSaysSoWritesNothingAndEnds)
{
    Deliver();
    Platform::Get().writableFolder = folder / "data";
    ManualClock clock;
    Time::Use(&clock);
    // Makes this start the second one. The flag is static and outlives the test, so it is set back
    // at the end.
    Save_File::isReadOnly = true;
    {
        Program program;
        program.Refuse();
        EXPECT_EQ(Read("AlreadyOpen/F_Text"), ZCommonFunction::LocalString("already_open"));
        // 110 steps of 0.1 make 11 seconds, within which the program has to ask for its end by
        // itself.
        for (int step = 0; step < 110; ++step, program.Step()) clock.Advance(0.1);
        EXPECT_TRUE(Platform::Get().quitAsked);
    }
    // Looked at after the program is gone, so its shutdown may not have written anything either.
    EXPECT_FALSE(fs::exists(folder / "data"));
    Save_File::isReadOnly = false;
    Time::Use(nullptr);
}

TEST_F(FirstLoadTest, SaysSoWhenItsArchiveIsMissing)
{
    Deliver();
    // Leaves the rest of the package whole, so that only the unpacking can fail.
    fs::remove(folder / "package/ZAssetbundle.zip");
    Driver driver(folder / "data");
    driver.Begin();
    driver.Step(20);
    EXPECT_EQ(Read("ZLoadingPlane/F_Dec"), ZCommonFunction::LocalString("loading_failed"));
}

TEST_F(FirstLoadTest, ADamagedBundleIsRepairedUnnoticed)
{
    Deliver();
    Driver driver(folder / "data");
    driver.EnterCity();

    // Its index is whole, so nothing is amiss until the window is wanted.
    const fs::path windows = folder / "data/ZAssetbundle/templates/uipanel/qph.bundle";
    std::string bytes = Files::Read(windows).value();
    // Spoils one letter of a name within the bundle and keeps its length, so that nothing else in
    // the file moves. at() throws if the name isn't there, and the test can't pass without damage.
    bytes.at(bytes.find("F_BackBtn")) = '?';
    Files::Write(windows, bytes);
    driver.Restart();
    driver.EnterCity();
    driver.Open("ArchivePanel");
    // The button is found by its right name only if the damaged content has been replaced.
    EXPECT_TRUE(WindowControls::IsShown("ArchivePanel/F_BackBtn"));
}

TEST_F(FirstLoadTest, TheLoginShowsTheNewestTablesThatCanBeRead)
{
    fs::create_directory_symlink(BUILD_DIR "/content", folder / "content");
    Platform::Get().packagedFolder = folder / "content";
    // Packs a server table with a single row. The server's name shows on the login which pack is
    // in use.
    const auto packWith = [](const std::string& server)
    {
        const std::string table = std::string(400, '-') + "\nid,name,defaults\n1," + server + ",1";
        return CsvPacker::ToFile(CsvPacker::Write({{"STYLE0/ServerData.csv", table}}, false, CsvProvider::Password()));
    };
    // The order matters, since each start finds the tables that the one before has kept: the first
    // has none to fall back on, and the last, cut off after 300 bytes, has to fall back on "new".
    const struct
    {
        std::string served, shown;
    } starts[] = {{"damaged, and none is kept", ""},
                  {packWith("old"), "old"},
                  {packWith("new"), "new"},
                  {packWith("newest").substr(0, 300), "new"}};

    Driver driver(folder / "data");
    driver.Begin();
    for (const auto& [served, shown] : starts)
    {
        Files::Write(folder / "served/korvale/CsvPacked.file", served);
        // The checksum fits the damaged files too, so the damage only comes out when the pack
        // itself is read.
        Files::Write(folder / "served/korvale/CsvPacked_Md5.txt", ZCommonFunction::GetMD5(served));
        ResetTables(TableKind::Csv); // as a new process has none
        driver.Restart();
        if (shown.empty())
        {
            // Without any tables the login must not appear; a message takes its place.
            driver.Step(12);
            EXPECT_EQ(Read("ZLoadingPlane/F_Dec"), ZCommonFunction::LocalString("loading_no_tables"));
            EXPECT_FALSE(WindowControls::IsShown("LoadLoginPanel/F_SeverStartButton"));
            continue;
        }
        driver.WaitFor("LoadLoginPanel/F_SeverStartButton");
        EXPECT_EQ(Read("LoadLoginPanel/F_SeverNameText"), shown);
        driver.EnterCity();
    }
}

TEST_F(FirstLoadTest, NoResourceIsReadTwiceOnTheWayIntoTheCity)
{
    Settings::Set("build.isNoPack=true"); // so that no bundles take the place of the count
    static std::map<std::string, int> reads;
    // Is asked for each file, counts it and answers that no bundle has it, so that the file is
    // then looked for elsewhere.
    Resources::SetBundles(
        [](const std::string& file)
        {
            ++reads[file];
            return std::nullopt;
        });
    Driver driver;
    Files::Write(CsvPath::GameTypeDirPath() + "/CsvPacked.file", Tables());
    driver.Begin();
    reads.erase("Builds/Code/ZHotfix.dll.bytes"); // the driver has loaded the windows beforehand
    driver.EnterCity();
    // Proves that the reads were counted at all; with an empty map the loop below would pass
    // without checking anything.
    EXPECT_TRUE(reads.contains("templates/UIPanel/QPH/LoadLoginPanel.layout"));
    for (const auto& [file, count] : reads) EXPECT_EQ(count, 1) << file;
}

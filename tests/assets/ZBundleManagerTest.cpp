/*
 * Runs the start of the resource bundles on a tiny game in a temporary folder: unpacking,
 * downloading, loading and reading back. The fixture packs the game, and Start() drives the three
 * steps as one routine on a manual clock until they end or report an error. The managers are
 * disposed of at each start while the data folder stays, so a second Start() in a test acts like
 * the next launch of the program. Tests that download use a local FileServer whose address they
 * put into the settings.
 */
#include "assets/ZBundleManager.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/managers/Manager.h"
#include "framework/Resources.h"
#include "framework/scene/LoadPercent.h"
#include "framework/ZEngine.h"
#include "server/files/FileServer.h"
#include "tests/net/Stepping.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace fs = std::filesystem;

/// A small game whose package is made by the build's own tool.
class ZBundleManagerTest : public testing::Test
{
protected:
    // Pack() comes last, as the tool takes what the folder holds at that moment. A test that
    // changes the resources has to pack again.
    ZBundleManagerTest()
    {
        Time::Use(&clock);
        Platform::Get().packagedFolder = folder / "package";
        Platform::Get().writableFolder = folder / "data";
        Files::Write(folder / "resources/templates/UI/Bag.layout", "Bag");
        Files::Write(folder / "resources/pictures/hut.png", "a hut");
        Files::Write(folder / "resources/start/Logo.png", "logo");
        // Whatever lies under start/ is left loose in the package and can be read before any
        // bundle has been unpacked.
        Files::Write(folder / "loose.txt", "# before the rest\nstart/\n");
        Pack();
    }
    // The managers go first, while the clock and the folder still exist. Then Time has to let go
    // of the clock, which dies with the fixture.
    ~ZBundleManagerTest() override
    {
        Manager::Dispose();
        Time::Use(nullptr);
    }

    // Packs the resources as they are now and takes over the build code that the tool wrote beside
    // them, so that the test runs as the program of that build. The argument is the path of a list
    // of resources to put off into a second archive.
    void Pack(const std::string& later = {})
    {
        const std::string tool = BUILD_DIR "/pack_bundles ";
        // The blanks that separate the arguments are part of the joined names, so the paths
        // themselves may not contain any.
        const std::string from = (folder / "resources ").string() + (folder / "loose.txt ").string();
        ASSERT_EQ(std::system((tool + from + (folder / "package ").string() + later).c_str()), 0);
        ZEngine::BuildleCode = std::stoi(Files::Read(folder / "package/BuildleCode").value());
    }

    // Passes a tenth of a second. The clock moves before the routines are stepped, so that they
    // see the new time.
    void Frame()
    {
        clock.Advance(0.1);
        Time::NextFrame();
        Routines::Step();
    }
    // Each step begins only when the one before has ended. An exception from any of them becomes
    // an error in the progress and leaves isOver false, by which Start() tells the outcomes apart.
    // Both references must outlive the routine, since a coroutine keeps only the reference itself.
    static Routine Load(LoadPercent& progress, bool& isOver)
    try
    {
        auto& bundles = ZBundleManager::Instance();
        co_await bundles.BenigCopyZip(progress);
        co_await bundles.StartDownload(progress);
        co_await bundles.BeginLoadAssetBundle("", progress);
        isOver = true;
    }
    catch (const std::exception& failure)
    {
        progress.SetError(failure.what());
    }
    /// Starts the game anew, up to its resources; false when it stops before.
    bool Start(std::optional<VersionConfig> server = {})
    {
        Manager::Dispose();
        // This has to follow Dispose(), or the list would go to the instance that is about to be
        // dropped.
        ZBundleManager::Instance().remoteVersionConfig = std::move(server);
        progress.emplace();
        bool isOver = false;
        RunningRoutine running = Routines::Start({}, Load(*progress, isOver));
        // An error ends the wait as well; the expectation fails only when neither outcome comes.
        EXPECT_TRUE(StepUntil([&] { return isOver || progress->ErrorNum > 0; }, [this] { Frame(); }));
        // The routine refers to the local isOver and may not go on after the return.
        running.Stop();
        return isOver;
    }

    const TempFolder folder;
    ManualClock clock;
    // Made anew by each Start(), so that an error of one attempt doesn't count in the next. Tests
    // read the message from here afterwards.
    std::optional<LoadPercent> progress;
    // Built from the folder, which must therefore be declared before it.
    const fs::path bundle = folder / "data/ZAssetbundle/templates/ui.bundle";
};

// An unchanged time of writing shows that the second start left the bundle alone. Only the new
// package makes the third one unpack again.
TEST_F(ZBundleManagerTest, UnpacksOncePerBuild)
{
    EXPECT_EQ(Resources::Read("start/Logo.png"), "logo") << "there before anything is unpacked";
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), std::nullopt);
    ASSERT_TRUE(Start());
    EXPECT_TRUE(ZBundleManager::IsLoadComplete);
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    // The file is called hut.png; upper and lower case make no difference to the lookup.
    EXPECT_EQ(Resources::Read("pictures/Hut.PNG"), "a hut");
    EXPECT_FALSE(fs::exists(folder / "data/ZAssetbundle.zip"));

    const auto written = fs::last_write_time(bundle);
    ASSERT_TRUE(Start());
    EXPECT_EQ(fs::last_write_time(bundle), written);
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");

    Files::Write(folder / "resources/templates/UI/Bag.layout", "NewBag");
    Pack();
    ASSERT_TRUE(Start());
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "NewBag");
}

// On Linux /dev/full can be opened, but each write to it fails for want of space. A link to it
// under the temporary name thus imitates a full disk. The failure may leave nothing behind that
// would hinder the next attempt.
TEST_F(ZBundleManagerTest, StopsWhenTheyCantBeUnpackedAndTriesAgain)
{
    const fs::path full = bundle.string() + ".new"; // where the bundle is written first
    fs::create_directories(full.parent_path());
    for (int i = 0; i < 2; ++i)
    {
        // Creating the link throws if the name is taken, so the second round also shows that the
        // failed start has removed the first link.
        fs::create_symlink("/dev/full", full);
        EXPECT_FALSE(Start());
        EXPECT_NE(progress->ErrorDec.find("No space left"), std::string::npos) << progress->ErrorDec;
        EXPECT_FALSE(fs::exists(folder / "data/ZAssetbundle.zip")) << "it takes room";
    }
    EXPECT_TRUE(Start());
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
}

// The package has lost its archive, so the start depends on the server. At first the archive lies
// there under another name and the download fails; after the renaming the same start succeeds.
TEST_F(ZBundleManagerTest, DownloadsAnArchiveThatDidNotComeWithTheProgram)
{
    fs::create_directories(folder / "served");
    fs::rename(folder / "package/ZAssetbundle.zip", folder / "served/later.zip");
    // Port 0 lets the system choose a free port, and Address() tells which one it became.
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder / "served");
    Settings::Set("server.archive=http://" + server.Address().ToString() + "/all.zip");
    EXPECT_FALSE(Start());
    EXPECT_NE(progress->ErrorDec.find("下载失败="), std::string::npos) << progress->ErrorDec;
    fs::rename(folder / "served/later.zip", folder / "served/all.zip");
    ASSERT_TRUE(Start());
    // With nothing left to download, the next start can succeed only with what is already
    // unpacked.
    fs::remove(folder / "served/all.zip");
    ASSERT_TRUE(Start()) << "once for a build";
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    Settings::Set("server.archive=");
}

// The resources in later.txt go into a second archive, which is fetched while the game runs;
// IsBackDown stays true as long as it is outstanding. First a wrong archive is served and must be
// refused, then the right one, and at last a damaged bundle has to be fetched again.
TEST_F(ZBundleManagerTest, DownloadsASecondArchiveWhileTheGameGoesOn)
{
    // The second entry would put off ui/close as well, but the Shop layout uses that picture, so
    // it has to come with the first archive all the same.
    Files::Write(folder / "later.txt", "pictures/hut\npictures/ui");
    Files::Write(folder / "resources/pictures/ui/close.png", "a cross");
    Files::Write(folder / "resources/pictures/pictures.list", "ui/close 1 0 0 0 0\n");
    Files::Write(folder / "resources/templates/UI/Shop.layout", "Shop ZCImage sprite=ui/close");
    Pack((folder / "later.txt").string());
    const std::string password = Settings::Text("archive.password");
    const std::string whole = Files::Read(folder / "package/MicroBundle.zip").value();
    const fs::path served = folder / "served/MicroBundle.zip",
                   later = folder / "data/ZAssetbundle/pictures-later.bundle";
    auto foreign = Zip::Read(whole, password);
    // The wrong archive has three faults: a changed last byte in its first entry, a broken copy of
    // a bundle that is already in use, and a file outside the bundle folder. None of them may take
    // effect.
    foreign[0].content.back() = 'T';
    foreign.push_back({"ZAssetbundle/templates/ui.bundle", "damaged"});
    foreign.push_back({"ZGlobal/KeyValues.json", "another player"});
    Files::Write(served, Zip::Write(foreign, password));
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder / "served");
    Settings::Set("server.micro=http://" + server.Address().ToString() + "/MicroBundle.zip");

    ASSERT_TRUE(Start());
    EXPECT_TRUE(ZEngine::IsBackDown);
    EXPECT_EQ(Resources::Read("pictures/ui/close.png"), "a cross") << "a layout names it";
    // The bundle has been written and the archive is gone again, so the attempt is over. Otherwise
    // a refusal couldn't be told from a download still under way.
    const auto isTried = [&] { return fs::exists(later) && !fs::exists(folder / "data/MicroBundle.zip"); };
    EXPECT_TRUE(StepUntil(isTried, [this] { Frame(); }));
    Frame();
    EXPECT_TRUE(ZEngine::IsBackDown) << "it is another build's";
    EXPECT_EQ(Resources::Read("pictures/hut.png"), std::nullopt);
    // Only the served file changes. The manager has to try again by itself, as no Start() follows
    // here.
    Files::Write(served, whole);
    EXPECT_TRUE(StepUntil([] { return !ZEngine::IsBackDown; }, [this] { Frame(); }));
    EXPECT_EQ(Resources::Read("pictures/hut.png"), "a hut");
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    EXPECT_FALSE(fs::exists(folder / "data/ZGlobal/KeyValues.json"));

    ASSERT_TRUE(Start());
    EXPECT_FALSE(ZEngine::IsBackDown) << "once for a build";
    // Between this damage and the repair there is no new start, only one read and some frames.
    Files::Write(later, "damaged");
    EXPECT_EQ(Resources::Read("pictures/hut.png"), std::nullopt);
    EXPECT_TRUE(StepUntil([] { return !ZEngine::IsBackDown; }, [this] { Frame(); }));
    EXPECT_EQ(Resources::Read("pictures/hut.png"), "a hut") << "downloaded again";
    Settings::Set("server.micro=");
}

// Goes from coarse damage to fine: a bundle that is a byte short, a useless config, a wrong byte
// at the right length. Each time the archive in the package must restore the content, until that
// is damaged, too.
TEST_F(ZBundleManagerTest, RepairsWhatIsDamaged)
{
    ASSERT_TRUE(Start());
    const std::string whole = Files::Read(bundle).value();
    Files::Write(bundle, whole.substr(0, whole.size() - 1));
    ASSERT_TRUE(Start());
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");

    for (const char* config : {"", "damaged"})
    {
        Files::Write(folder / "data/ZAssetbundle/MyAssetbundleConfig", config);
        ASSERT_TRUE(Start());
        EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    }

    // The length stays the same, so comparing sizes can't show this damage.
    Files::Write(bundle, whole.substr(0, whole.size() - 1) + "t"); // found only when it is read
    ASSERT_TRUE(Start());
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    EXPECT_EQ(Files::Read(bundle), whole);

    fs::remove(bundle);
    Files::Write(folder / "package/ZAssetbundle.zip", "damaged, too");
    EXPECT_FALSE(Start()) << "there is nothing to repair it from";
}

// The unpacked folder is published as the server's version, with its own Version file as the list.
// Given the list, a start must fetch what is changed or missing and delete what isn't listed, but
// leave MapData alone.
TEST_F(ZBundleManagerTest, FollowsTheServersList)
{
    ASSERT_TRUE(Start());
    VersionConfig list;
    ASSERT_TRUE(ZSaveHandle::Open(folder / "data/ZAssetbundle/Version")->FromObject(list));
    fs::create_directories(folder / "served/app/0.0.0");
    // Copied before the local files are spoilt below, so the server keeps the right ones.
    fs::copy(folder / "data/ZAssetbundle", folder / "served/app/0.0.0/ZAssetbundle", fs::copy_options::recursive);
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder / "served");
    Settings::Set("server.resources=http://" + server.Address().ToString());

    const fs::path here = folder / "data/ZAssetbundle";
    Files::Write(here / "obsolete", "x");
    Files::Write(here / "MapData/map", "x");
    Files::Write(bundle, "changed");
    fs::remove(here / "pictures.bundle");
    // Taken at its word, a list without entries would have all files deleted.
    ASSERT_TRUE(Start(VersionConfig()));
    EXPECT_TRUE(fs::exists(here / "obsolete")) << "an empty list counts as none";

    // Spoilt once more, as the start before could still restore both from the package.
    Files::Write(bundle, "changed");
    fs::remove(here / "pictures.bundle");
    fs::remove(folder / "package/ZAssetbundle.zip"); // so that nothing is repaired from there
    ASSERT_TRUE(Start(list));
    EXPECT_FALSE(fs::exists(here / "obsolete"));
    EXPECT_TRUE(fs::exists(here / "MapData/map"));
    EXPECT_EQ(Resources::Read("templates/UI/Bag.layout"), "Bag");
    EXPECT_EQ(Resources::Read("pictures/hut.png"), "a hut");
}

// Reads a picture ahead into the set named battle. Its content must outlast the clearing of its
// bundle and go only with the set.
TEST_F(ZBundleManagerTest, KeepsWhatWasReadAheadUntilTheSetIsDropped)
{
    ASSERT_TRUE(Start());
    auto& bundles = ZBundleManager::Instance();
    Routine reading = bundles.ProLoadAutoBunldeSingle("pictures/Hut.PNG", "battle");
    while (reading.Step())
    {
    }
    bundles.ClearBundle("pictures.bundle");
    // With the bundle and the archive gone, an answer can come only from memory.
    fs::remove(folder / "data/ZAssetbundle/pictures.bundle");
    fs::remove(folder / "package/ZAssetbundle.zip");
    EXPECT_EQ(bundles.GetAssetObject("pictures/hut.png"), "a hut");
    bundles.DeletePreLoad("battle");
    EXPECT_EQ(bundles.GetAssetObject("pictures/hut.png"), std::nullopt);
}

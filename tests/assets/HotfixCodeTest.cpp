/*
 * Runs HotfixCode::LoadManager against a scripted server and a folder of kept files, once for each
 * row of a table. A row sets what the device, the package and the server hold, and the loop lays
 * it out, runs the routine to its end and compares. Two things come out of it: which code runs,
 * the packaged or the one given through the DownloadCode event, and what is kept on the device
 * afterwards.
 */
#include "assets/HotfixCode.h"

#include "config/TableSource.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "framework/Resources.h"
#include "framework/ZEngineManager.h"
#include "tests/LogLines.h"
#include "tests/net/Stepping.h"
#include "tests/Paths.h"
#include "tests/save/PlayerFixture.h"
#include "tests/ScriptedWeb.h"

class HotfixCodeTest : public PlayerFixture
{
};

TEST_F(HotfixCodeTest, RunsTheNewestWindowsItCanTrust)
{
    const std::string good = Files::Read(BUILD_DIR "/content/Builds/Code/ZHotfix.dll.bytes").value();
    std::string bad = good;
    // One flipped bit in the last byte: the length is the same, but the check of the file has to
    // refuse it.
    bad.back() ^= 1;
    enum class Runs
    {
        Packaged,
        Given
    };
    // In "the same" the server's file is the bad one, which shows that it isn't used when the kept
    // version 5 equals the server's 5. In "not signed" the bad version 6 is refused, the packaged
    // code runs, and the kept version stays 5. Version 0 is run but not kept, so no version is
    // found afterwards.
    const struct
    {
        const char* name;
        std::string keptVersion, kept;       // on the device
        std::string serversVersion, servers; // empty: the server doesn't answer
        Runs runs;
        std::string thenVersion; // on the device
        bool isFetched = true;
        std::string packagedVersion = "";
    } cases[] = {
        {"first start", "", "", "6", good, Runs::Given, "6"},
        {"first start with the server's own", "", "", "6", good, Runs::Packaged, "", false, "6"},
        {"newer ones", "5", bad, "6", good, Runs::Given, "6"},
        {"the same", "5", good, "5", bad, Runs::Given, "5", false},
        {"kept ones lost", "5", "", "5", good, Runs::Given, "5"},
        {"kept ones damaged", "5", bad, "5", good, Runs::Given, "5"},
        {"never kept", "", "", "0", good, Runs::Given, ""},
        {"not signed", "5", good, "6", bad, Runs::Packaged, "5"},
        {"broken server", "5", good, "6", "", Runs::Packaged, "5"},
        {"no server", "5", good, "", "", Runs::Packaged, "5"},
        {"no server at the first start", "", "", "", "", Runs::Packaged, "", false, "6"},
    };
    const std::filesystem::path kept = CsvPath::GameTypeDirPath();
    for (const auto& c : cases)
    {
        SCOPED_TRACE(c.name);
        bool isFetched = false;
        ScriptedWeb web(
            [&](const ScriptedWeb::Request& request)
            {
                const bool isVersion = request.path == "/korvale/hotfix.txt";
                // Set by any request other than the one for the version, that is, when the code
                // itself is asked for.
                isFetched |= !isVersion;
                const std::string& answer = isVersion ? c.serversVersion : c.servers;
                return answer.empty() ? ScriptedWeb::Reply(500, "") : ScriptedWeb::Reply(200, answer);
            });
        Settings::Set("server.resources=" + web.Url(""));
        // Clears what the row before has left, so each row starts with its own files only.
        std::filesystem::remove_all(kept);
        Resources::SetBundles(
            [&](const std::string& file) -> std::optional<std::string>
            {
                if (file != "Builds/Code/hotfix.txt") return std::nullopt;
                return c.packagedVersion;
            });
        if (!c.keptVersion.empty()) Files::Write(kept / "hotfix.txt", c.keptVersion);
        if (!c.kept.empty()) Files::Write(kept / "ZHotfix.dll.bytes", c.kept);

        std::string given;
        MsgMesh mesh;
        mesh.RegEvent("DownloadCode",
                      [&](const Args& code) { given = *code.Get<std::shared_ptr<const std::string>>(0); });
        LogLines log;
        const RunningRoutine running = Routines::Start({}, HotfixCode::LoadManager());
        EXPECT_TRUE(StepUntil([&] { return !running.IsRunning(); }, Routines::Step));
        Frame();

        // The packaged code is recognised by its line in the log. In that case nothing may have
        // come through the event; otherwise the good code has to, byte for byte.
        const bool isPackaged = log.Take().find("加载Dll") != std::string::npos;
        EXPECT_EQ(isPackaged, c.runs == Runs::Packaged);
        EXPECT_TRUE(given == (isPackaged ? "" : good));
        EXPECT_EQ(isFetched, c.isFetched);
        EXPECT_EQ(Files::Read(kept / "hotfix.txt").value_or(""), c.thenVersion);
        // Wherever a version is kept, the good code has to lie beside it. A version without its
        // code, or with damaged code, would be taken for complete at the next start.
        EXPECT_TRUE(c.thenVersion.empty() || Files::Read(kept / "ZHotfix.dll.bytes") == good);
    }
    // The function set in the loop refers to a row that is out of scope by now, so it must not
    // stay behind.
    Resources::SetBundles(nullptr);
}

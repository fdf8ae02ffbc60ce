/*
 * Runs the update of the packed tables through a list of cases, each with its own folder and a
 * scripted web server. A case says which pack is kept on the disk and which one the server offers,
 * then which table must be open afterwards and which pack must be left in the file. The packs are
 * real ones, written by the game's own packer, so the reading is tested along with the choice.
 */
#include "login/TablePack.h"
#include "common/device/FilesAndDevice.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/TableSource.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Platform.h"
#include "tests/net/Stepping.h"
#include "tests/ScriptedWeb.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace
{
std::string Pack(const std::string& content)
{
    const std::string filler(400, ' '); // the file's extra byte stands behind the 256th
    return CsvPacker::ToFile(CsvPacker::Write({{"STYLE0/a.csv", content + filler}}, false, CsvProvider::Password()));
}
} // namespace

/// Whatever the server sends or doesn't, the best tables that there are get opened, and good ones are kept.
TEST(TablePackTest, OpensTheNewestThatCanBeRead)
{
    // The damaged pack is the new one cut off after 300 bytes.
    const std::string old = Pack("old"), next = Pack("new"), damaged = next.substr(0, 300);
    const struct
    {
        const char* name;
        std::string kept, servers; // empty: there is none
        std::string opened, thenKept;
    } cases[] = {
        {"first start", "", next, "new", next},       {"a newer one", old, next, "new", next},
        {"the same", old, old, "old", old},           {"damaged on the way", old, damaged, "old", old},
        {"no server", old, "", "old", old},           {"nothing at all", "", "", "", ""},
        {"damaged here", damaged, next, "new", next},
    };
    for (const auto& c : cases)
    {
        SCOPED_TRACE(c.name);
        const TempFolder folder;
        Platform::Get().writableFolder = folder.path;
        // Otherwise a table from the case before could still be open and pass for this one's.
        CsvProvider::Instance().Unload();
        const std::string file = CsvPath::GameTypeDirPath() + "/CsvPacked.file";
        if (!c.kept.empty()) Files::Write(file, c.kept);
        const ScriptedWeb web(
            [&](const ScriptedWeb::Request& request)
            {
                if (c.servers.empty()) return ScriptedWeb::Reply(404, "gone");
                const bool isDigest = request.path.ends_with(".txt");
                // The digest is that of the bytes really sent, so even the damaged pack agrees
                // with it, and only the attempt to read it shows the damage.
                return ScriptedWeb::Reply(200, isDigest ? ZCommonFunction::GetMD5(c.servers) : c.servers);
            });
        Settings::Set("server.resources=" + web.Url(""));

        const RunningRoutine running = Routines::Start({}, TablePack::Update());
        EXPECT_TRUE(StepUntil([&] { return !running.IsRunning(); }, Routines::Step));
        const std::string* table = CsvProvider::Instance().GetCsvData("STYLE0/a.csv");
        // The first three letters tell the packs apart; no table at all counts as empty.
        EXPECT_EQ(table ? table->substr(0, 3) : "", c.opened);
        EXPECT_EQ(Files::Read(file).value_or(""), c.thenKept);
        Files::Settle(folder.path);
    }
}

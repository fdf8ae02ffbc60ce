/*
 * Plays single downloads against a scripted server, one row of the table for each kind of answer.
 * Data gathers in a part file named after the target and its tag, and only success puts it in the
 * target's place. A failure leaves the old target as it was.
 */
#include "assets/ZDownloader.h"

#include "engine/files/Files.h"
#include "tests/net/Stepping.h"
#include "tests/ScriptedWeb.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

namespace
{
// Returns when the state has left Wait, so the result can be looked at right away.
void Download(ZDownloader& download)
{
    Routines::Start({}, download.Send());
    EXPECT_TRUE(StepUntil([&] { return download.State != DownState::Wait; }, Routines::Step));
}
} // namespace

TEST(ZDownloaderTest, GoesOnOrBeginsAnewAsTheServerAnswers)
{
    const std::string file = "0123456789";
    const struct
    {
        const char* name;
        std::string part; // that an earlier download has left
        std::string answer;
        DownState state;
        std::string left; // in the file, or in the part after a failure
    } cases[] = {
        {"new", "", ScriptedWeb::Reply(200, file), DownState::Success, file},
        {"rest", "0123", ScriptedWeb::Reply(206, "456789", "Content-Range: bytes 4-9/10\r\n"), DownState::Success,
         file},
        {"other part", "0123", ScriptedWeb::Reply(206, "0123", "Content-Range: bytes 0-3/10\r\n"), DownState::Fail,
         "0123"},
        {"whole", "abcd", ScriptedWeb::Reply(200, file), DownState::Success, file},
        {"empty", "abcd", ScriptedWeb::Reply(200, ""), DownState::Success, ""},
        {"error page", "0123", ScriptedWeb::Reply(500, "sorry"), DownState::Fail, "0123"},
        {"was complete", file, ScriptedWeb::Reply(416, "", "Content-Range: bytes */10\r\n"), DownState::Success, file},
        {"is shorter now", file, ScriptedWeb::Reply(416, "", "Content-Range: bytes */5\r\n"), DownState::Fail, ""},
        {"broken off", "", ScriptedWeb::Reply(200, file).substr(0, 65), DownState::Fail, "01234"},
    };
    for (const auto& c : cases)
    {
        const TempFolder folder;
        std::string range;
        ScriptedWeb web(
            [&](const ScriptedWeb::Request& request)
            {
                if (const auto asked = request.headers.find("range"); asked != request.headers.end())
                    range = asked->second;
                return c.answer;
            });
        ZDownloader download(web.Url("/file"));
        download.FilePath = folder / "new/file";
        download.Md5Tag = "v2";
        Files::Write(folder / "new/file", "old");
        const auto part = folder / "new/file_v2.temp";
        if (!c.part.empty()) Files::Write(part, c.part);
        Download(download);
        EXPECT_EQ(download.State, c.state) << c.name << ": " << download.Error;
        // Four bytes in the part ask for bytes=4-; without a part no range is asked for.
        EXPECT_EQ(range, c.part.empty() ? "" : "bytes=" + std::to_string(c.part.size()) + "-") << c.name;
        const bool isDone = c.state == DownState::Success;
        EXPECT_EQ(Files::Read(isDone ? download.FilePath : part), c.left) << c.name;
        EXPECT_EQ(Files::Read(isDone ? part : download.FilePath),
                  isDone ? std::nullopt : std::optional<std::string>("old"));
        EXPECT_EQ(download.Error.empty(), isDone) << c.name;
    }
}

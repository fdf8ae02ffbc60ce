/*
 * Runs the game server and its file server in one process until a signal ends them. The arguments
 * are read first, since --set must take effect before the addresses are looked up. Then the folder
 * is occupied, both servers are set up, the realm is opened, and one loop does the work. Whatever
 * is thrown on the way is logged and ends the program with 1.
 */
#include "app/DesktopLanguage.h"
#include "app/FileFormats.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "server/files/FileServer.h"
#include "server/files/SampleFiles.h"
#include "server/LocalServer.h"

#include <csignal>
#include <sys/resource.h>

namespace
{
constexpr const char* help = "Runs the local server that ./run starts.\n"
                             "  game_server [--set KEY=VALUE]... [FOLDER]\n"
                             "It keeps the players and the world in the folder (data/server), and hands out the files\n"
                             "that were built for downloading. --set changes a setting of config/client.json.";

// The signal handler only sets this, as little else is allowed in one; the loop sees it before its
// next turn.
volatile std::sig_atomic_t isStopped = 0;

/// Each line takes one, and so does each file that is fetched. A program begins with few, and may ask for more.
void AllowManyHandles()
{
    rlimit handles{};
    getrlimit(RLIMIT_NOFILE, &handles);
    // Raising the soft limit as far as the hard one needs no privilege.
    handles.rlim_cur = handles.rlim_max;
    setrlimit(RLIMIT_NOFILE, &handles);
}
} // namespace

int main(int count, char** arguments)
try
{
    std::filesystem::path folder = "data/server";
    // The folder has to be the last word: "world --set A=B" is refused at "world", as is a --set
    // with nothing behind it.
    for (int i = 1; i < count; ++i)
        if (const std::string_view word = arguments[i]; word == "--help")
        {
            std::puts(help);
            return 0;
        }
        else if (word == "--set" && i + 1 < count)
            Settings::Set(arguments[++i]);
        else if (word.starts_with('-') || i + 1 < count)
            throw std::runtime_error(fmt::format("{} isn't known here, or lacks what follows it. See --help.", word));
        else
            folder = word;
    // Comes before the server is made, so that two processes never work on one folder.
    if (!Files::Occupy(folder)) throw std::runtime_error(folder.string() + " is another server's");
    AllowManyHandles();
    UseFileFormats();
    Platform::Get().systemLanguage = DesktopLanguage();
    LocalServer server(NetworkHelper::ToIPEndPoint(Settings::Text("server.address")), folder);
    const FileServer files(NetworkHelper::ToIPEndPoint(Settings::Text("server.files")),
                           Platform::Get().packagedFolder.parent_path() / "served", SampleFiles());
    server.realm.Open();
    Log::Info(
        fmt::format("the game is at {}, its files at {}", server.Address().ToString(), files.Address().ToString()));

    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
    while (!isStopped)
    {
        OneThreadSynchronizationContext::Instance().UpdateAfter(10);
        server.Update();
        if (const std::string failure = Files::TakeFailure(); !failure.empty()) Log::Error(failure);
    }
}
catch (const std::exception& failure)
{
    // The servers are already destroyed here, because a function's try block ends its locals
    // before the handler runs.
    Log::Error(failure.what());
    return 1;
}

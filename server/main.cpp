#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/files/Settings.h"
#include "net/transports/OneThreadSynchronizationContext.h"
#include "server/FileServer.h"
#include "server/LocalServer.h"

#include <csignal>

namespace
{
volatile std::sig_atomic_t isStopped = 0;
}

/// game_server [FOLDER]: keeps the players in the folder and hands out the files that were built for downloading.
int main(int count, char** arguments)
try
{
    const std::filesystem::path folder = count > 1 ? arguments[1] : "data/server";
    LocalServer server(NetworkHelper::ToIPEndPoint(Settings::Text("server.address")), folder / "players.json");
    const FileServer files(NetworkHelper::ToIPEndPoint(Settings::Text("server.files")),
                           Platform::Get().packagedFolder.parent_path() / "served");
    Log::Info(
        fmt::format("the game is at {}, its files at {}", server.Address().ToString(), files.Address().ToString()));

    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
    while (!isStopped)
    {
        OneThreadSynchronizationContext::Instance().UpdateAfter(10);
        server.Update();
    }
}
catch (const std::exception& failure)
{
    Log::Error(failure.what());
    return 1;
}

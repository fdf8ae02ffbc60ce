/*
 * Brings a file's bytes to a Reader, from the device's copy or else from the server, and keeps a
 * new copy once the Reader has accepted them. The routines report through isLoaded and the other
 * fields, so the RemoteFile has to live until they end. Failures are shared between objects, under
 * the address.
 */
#include "assets/remote/RemoteFile.h"

#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/files/WebRequest.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngineManager.h"
#include "net/ZPingNet.h"

namespace
{
constexpr size_t largestFile = 64 << 20;
constexpr float longest = 60; // seconds

std::map<std::string, double> failures; // real seconds, by address
} // namespace

RemoteFile::RemoteFile(std::string stored, const std::string& served) : stored(std::move(stored))
{
    // Without a ResServerPath the address stays empty, and Download ends at once with nothing
    // loaded.
    if (const std::string& root = SceneManager::Instance().ResServerPath; !root.empty()) address = root + "/" + served;
}

std::filesystem::path RemoteFile::Copy(const std::string& stored)
{
    return Files::Under(ZEngineManager::ASSETBUNDLE(), stored);
}

bool RemoteFile::IsStored(const std::string& stored)
try
{
    return std::filesystem::exists(Copy(stored));
}
catch (const std::exception&) // whoever goes on to fetch it hears why
{
    return false;
}

bool RemoteFile::HasFailed() const
{
    constexpr double pause = 60;
    const auto found = failures.find(address);
    // A failure at second 100 counts until 160.
    return found != failures.end() && Time::RealSeconds() - found->second < pause;
}

void RemoteFile::ForgetFailures() { failures.clear(); }

std::string RemoteFile::LocalAddress() const { return "file:///" + ZEngineManager::ASSETBUNDLE() + "/" + stored; }

Routine RemoteFile::Fetch(Reader read)
{
    std::filesystem::path copy;
    if (!Guarded(address, [&] { copy = Copy(stored); })) co_return;

    Background reading([copy] { return Files::Read(copy); });
    if (const auto bytes = co_await reading)
    {
        wasStored = true;
        isLoaded = Guarded(copy.native(), [&] { read(*bytes); });
        if (isLoaded) co_return;
        // If the damaged copy stayed and the download failed too, the next Fetch would meet it
        // again.
        Files::Forget(copy);
        Files::Discard(copy);
    }
    co_await Download(std::move(read));
}

Routine RemoteFile::Download(Reader read)
{
    std::filesystem::path copy;
    if (address.empty() || (!stored.empty() && !Guarded(address, [&] { copy = Copy(stored); }))) co_return;

    std::string bytes;
    WebRequest request(address);
    request.timeout = longest;
    request.receive = [&bytes](std::string_view more)
    {
        // Checked before the piece is added, so `bytes` never grows beyond 64 << 20, which is
        // 67108864.
        if (bytes.size() + more.size() > largestFile) throw std::length_error("the file is too large");
        bytes += more;
    };
    wasDownloaded = true;
    if (isMeasured) ZPingNet::DownloadBegins();
    co_await request;
    // Noted before the outcome is looked at, so each way out below leaves the mark, and only a
    // read that succeeds erases it.
    failures[address] = Time::RealSeconds();
    if (!request.error.empty()) co_return;
    if (isMeasured) ZPingNet::Downloaded();

    isLoaded = Guarded(address, [&] { read(bytes); });
    if (!isLoaded) co_return;
    failures.erase(address);
    if (!copy.empty()) Files::WriteLater(copy, std::move(bytes));
}

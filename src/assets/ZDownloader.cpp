/*
 * Downloads one file and goes on with an unfinished download where it stopped. Send guards the
 * state and turns a failure into Error, while Fetch does the transfer: it asks for the bytes
 * beyond those in the .temp file, appends what arrives and calls Finish only when the reply is
 * complete. The reply's status decides whether the old bytes are kept.
 */
#include "assets/ZDownloader.h"

#include "engine/files/Files.h"
#include "engine/files/WebRequest.h"
#include "engine/Log.h"

#include <charconv>

namespace
{
constexpr long whole = 200, part = 206, outOfRange = 416;
}

Routine ZDownloader::Send()
{
    // This return comes before atEnd exists, so a second call leaves the running download's State
    // alone.
    if (State == DownState::Wait)
    {
        Log::Error("正在下载中,无法重复下载");
        co_return;
    }
    State = DownState::Wait;
    Error.clear();
    // Also when it is stopped.
    const AtEnd atEnd([this] { State = State == DownState::Wait ? DownState::Fail : State; });
    try
    {
        co_await Fetch();
        // An exception skips this line, so atEnd finds Wait and makes it Fail.
        State = DownState::Success;
    }
    catch (const std::exception& failure)
    {
        Error = failure.what();
    }
}

Routine ZDownloader::Fetch()
{
    const std::string tag = Md5Tag.empty() ? "" : "_" + Md5Tag;
    Files::NewFile file(FilePath, FilePath.string() + tag + ".temp");
    const uint64_t known = file.Size();
    DowningLength = static_cast<int64_t>(known);

    WebRequest request(URL);
    request.method = Method;
    request.timeout = Timeout;
    request.contentType = ContentType.empty() ? "application/x-www-form-urlencoded" : ContentType;
    if (known > 0) request.headers.push_back(fmt::format("Range: bytes={}-", known));

    bool hasBegun = false;
    const auto begin = [&]
    {
        hasBegun = true;
        // A 200 carries the whole file, so the old bytes must go before Size is read below. With
        // 400 bytes kept, a 206 with 600 more gives a total of 1000; a 200 with 1000 gives 0 +
        // 1000.
        if (request.status == whole) file.Clear();
        if (request.status == part && !request.Header("Content-Range").starts_with(fmt::format("bytes {}-", known)))
            throw std::runtime_error("the server sent another part of the file");
        int64_t length = 0;
        const std::string told = request.Header("Content-Length");
        // Without a readable length this stays 0.
        std::from_chars(told.data(), told.data() + told.size(), length);
        TotalLength = static_cast<int64_t>(file.Size()) + length;
    };
    request.receive = [&](std::string_view bytes)
    {
        if (request.status != whole && request.status != part) return; // an error page
        if (!hasBegun) begin();
        file.Append(bytes);
        DowningLength = static_cast<int64_t>(file.Size());
    };
    co_await request;

    if (request.status == outOfRange)
    {
        // Either nothing was missing, or the file is another one by now.
        if (request.Header("Content-Range") != fmt::format("bytes */{}", known))
        {
            // Emptied, so that the next Send asks without a Range and starts over.
            file.Clear();
            throw std::runtime_error(request.error);
        }
    }
    else if (!request.error.empty())
        throw std::runtime_error(request.error);
    else if (!hasBegun)
        begin(); // an empty file
    file.Finish();
}

float ZDownloader::Progress() const
{
    return TotalLength < 1 ? 0 : static_cast<float>(DowningLength) / static_cast<float>(TotalLength);
}

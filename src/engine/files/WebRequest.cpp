/*
 * Runs HTTP requests side by side on one shared curl multi handle, without a thread of its own.
 * Send prepares a Transfer and adds it there. From then on bytes move only inside IsDone, which
 * serves all requests under way and settles whichever have ended, not just the one asked. Receive
 * passes the answer on as it comes, and Finish fills in the status and the error.
 */
#include "engine/files/WebRequest.h"

#include <algorithm>
#include <cstdlib>
#include <curl/curl.h>
#include <fmt/format.h>
#include <stdexcept>

namespace
{
constexpr long longestConnect = 15; // seconds
constexpr long slowest = 1000;      // bytes a second, over `longestSlow` seconds
constexpr long longestSlow = 30;

/// Moves the bytes of all requests, each time one of them is looked at.
struct Transfers
{
    Transfers()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        handle = curl_multi_init();
        if (!handle) throw std::runtime_error("no memory for web requests");
    }
    ~Transfers() { curl_multi_cleanup(handle); }

    static Transfers& Get()
    {
        static Transfers transfers;
        return transfers;
    }

    CURLM* handle;
    int underWay = 0;
};

/// The user's proxy is not asked for servers on this machine.
std::string WithoutProxy()
{
    const char* own = std::getenv("no_proxy");
    return fmt::format("{},localhost,127.0.0.1", own ? own : "");
}
} // namespace

// Holds what curl needs for one request. Curl keeps pointers to this object and to its error
// buffer, so it must not move while the handle lives.
struct WebRequest::Transfer
{
    explicit Transfer(WebRequest& request) : request(request), handle(curl_easy_init())
    {
        if (!handle) throw std::runtime_error("no memory for a web request");
    }
    ~Transfer()
    {
        // The handle must leave the shared one before it is cleaned up. Headers and form go last,
        // since curl uses them without a copy of its own.
        if (isUnderWay) End();
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        curl_mime_free(form);
    }

    template <class T>
    void Set(CURLoption option, T value)
    {
        // The option call takes variable arguments and converts nothing, so T must be exactly what
        // curl expects. That is why plain numbers are written 1L and not 1.
        if (const CURLcode code = curl_easy_setopt(handle, option, value); code != CURLE_OK)
            throw std::invalid_argument(curl_easy_strerror(code));
    }
    void Fill()
    {
        Set(CURLOPT_URL, request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 10L);
        // Curl copies strings such as this one, so the temporary may go at once.
        Set(CURLOPT_NOPROXY, WithoutProxy().c_str());
        // Keeps curl from using signals for its time limits, which would disturb a program with
        // several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_BUFFERSIZE, 256L * 1024);
        Set(CURLOPT_CONNECTTIMEOUT, longestConnect);
        Set(CURLOPT_LOW_SPEED_LIMIT, slowest);
        Set(CURLOPT_LOW_SPEED_TIME, longestSlow);
        // 2.5 seconds become 2500; 0 sets no limit, and then only the limits on connecting and on
        // slowness apply.
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
        Set(CURLOPT_ERRORBUFFER, problem);
        Set(CURLOPT_PRIVATE, this);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::Receive);

        if (!request.form.empty())
            FillForm();
        else if (!request.body.empty() || request.method == "POST")
        {
            // The size lets a body contain zero bytes, and makes an empty POST send a length of 0.
            // Curl doesn't copy the body: it must stay unchanged until the request has ended.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            Set(CURLOPT_POSTFIELDS, request.body.c_str());
        }
        // This changes only the word that is sent. A PUT with a body is prepared as a POST above
        // and then renamed here.
        if (!request.method.empty() && request.method != "GET" && request.method != "POST")
            Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        headers = curl_slist_append(headers, "Expect:"); // don't ask first whether a large body is welcome
        if (!request.contentType.empty())
            headers = curl_slist_append(headers, ("Content-Type: " + request.contentType).c_str());
        for (const std::string& line : request.headers) headers = curl_slist_append(headers, line.c_str());
        Set(CURLOPT_HTTPHEADER, headers);
    }
    void FillForm()
    {
        form = curl_mime_init(handle);
        for (const FormField& field : request.form)
        {
            curl_mimepart* part = curl_mime_addpart(form);
            curl_mime_name(part, field.name.c_str());
            // With its size given, the value may hold zero bytes, as files do.
            curl_mime_data(part, field.value.data(), field.value.size());
            if (!field.fileName.empty()) curl_mime_filename(part, field.fileName.c_str());
            if (!field.type.empty()) curl_mime_type(part, field.type.c_str());
        }
        Set(CURLOPT_MIMEPOST, form);
    }

    void Begin()
    {
        Fill();
        // If this or Fill throws, isUnderWay stays false: the destructor then removes nothing, and
        // IsDone reports the end at once.
        if (curl_multi_add_handle(Transfers::Get().handle, handle) != CURLM_OK)
            throw std::runtime_error("the request can't be sent");
        isUnderWay = true;
        ++Transfers::Get().underWay;
    }
    void End()
    {
        // Called from Finish or from the destructor; isUnderWay sees to it that the shared count
        // drops once for each request.
        curl_multi_remove_handle(Transfers::Get().handle, handle);
        isUnderWay = false;
        --Transfers::Get().underWay;
    }
    void Finish(CURLcode result)
    {
        End();
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &request.status);
        // An error from Receive says more than curl's, which would only tell that writing failed.
        if (!request.error.empty()) return;
        // The buffer is empty when curl had no details; its general text for the code then serves.
        if (result != CURLE_OK)
            request.error = *problem ? problem : curl_easy_strerror(result);
        else if (request.status < 200 || request.status > 299)
            request.error = fmt::format("the server answered {}", request.status);
    }
    void Append(std::string_view bytes) const
    {
        // The length is -1 when the server didn't announce one, and counts as 0 here. With
        // `largest` at 1048576, an announced 5000000 fails at the first piece, before anything is
        // stored. Without an announcement, the check is made against the bytes that have come so
        // far.
        curl_off_t announced = 0;
        curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &announced);
        const size_t size = std::max(request.reply.size() + bytes.size(), static_cast<size_t>(std::max(announced, {})));
        if (size > request.largest) throw std::length_error("the answer is too long");
        request.reply.reserve(size); // a large one would be moved again and again as it grows
        request.reply += bytes;
    }
    static size_t Receive(const char* bytes, size_t, size_t count, Transfer* transfer)
    {
        // Curl calls this from C code, which an exception must not cross, so it is kept as the
        // request's error and curl is told to stop. The status is fetched first, so that `receive`
        // can already tell an error page from a good answer.
        WebRequest& request = transfer->request;
        curl_easy_getinfo(transfer->handle, CURLINFO_RESPONSE_CODE, &request.status);
        try
        {
            if (request.receive)
                request.receive({bytes, count});
            else
                transfer->Append({bytes, count});
            return count;
        }
        catch (const std::exception& failure)
        {
            request.error = failure.what();
            return CURL_WRITEFUNC_ERROR;
        }
    }

    WebRequest& request;
    CURL* const handle;
    curl_slist* headers = nullptr;
    curl_mime* form = nullptr;
    char problem[CURL_ERROR_SIZE] = "";
    bool isUnderWay = false;
};

WebRequest::WebRequest(std::string url) : url(std::move(url)) {}
WebRequest::~WebRequest() = default;

void WebRequest::Send()
{
    // A second call does nothing: an object serves for one request.
    if (transfer) return;
    transfer = std::make_unique<Transfer>(*this);
    try
    {
        transfer->Begin();
    }
    catch (const std::exception& failure)
    {
        error = failure.what();
    }
}

bool WebRequest::IsDone()
{
    if (!transfer) return false;
    if (!transfer->isUnderWay) return true;
    CURLM* all = Transfers::Get().handle;
    int count;
    // Moves what is ready and returns without waiting, so it has to be called again and again.
    curl_multi_perform(all, &count);
    while (const CURLMsg* message = curl_multi_info_read(all, &count))
    {
        Transfer* ended = nullptr;
        const CURLcode result = message->data.result; // the message goes with its transfer
        // The message may belong to another request; the pointer stored in Fill leads back to its
        // Transfer.
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &ended);
        ended->Finish(result);
    }
    return !transfer->isUnderWay;
}

std::string WebRequest::Header(const char* name) const
{
    curl_header* found;
    // Index 0 takes the first header of that name, and -1 the last answer after redirects.
    const bool isThere = transfer && curl_easy_header(transfer->handle, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK;
    return isThere ? found->value : "";
}

float WebRequest::Progress() const
{
    curl_off_t received = 0, length = 0;
    if (!transfer) return 0;
    curl_easy_getinfo(transfer->handle, CURLINFO_SIZE_DOWNLOAD_T, &received);
    curl_easy_getinfo(transfer->handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    // 250 of 1000 bytes give 0.25. An unknown length is -1 and gives 0.
    return length > 0 ? static_cast<float>(received) / static_cast<float>(length) : 0;
}

bool WebRequest::AnyUnderWay() { return Transfers::Get().underWay > 0; }

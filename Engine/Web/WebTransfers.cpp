/*
 * Runs HTTP requests on one worker thread that drives a curl multi handle. Callers only leave
 * orders under a mutex and wake the worker, which takes them over, prepares the curl handles and
 * collects the transfers that have ended. A redirect changes the request in place and sends the
 * same Transfer again, so that the address, the time left and the headers are checked anew for
 * every hop. Whatever isn't a redirect is decoded and handed to the callback, after the Transfer
 * has been removed.
 */
#include "Web/WebTransfers.h"

#include "Web/Deflate.h"
#include "Web/WebAddress.h"
#include "Web/WebLimits.h"

#include <algorithm>
#include <cctype>
#include <chrono>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

#include <curl/curl.h>

namespace {

// The 33rd redirect of a request makes it fail.
constexpr int MostRedirects = 32;

using Clock = std::chrono::steady_clock;
using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;
using Lines = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

// One request on its way, over all of its redirects.
struct Transfer {
    Transfer(WebRequest wanted, WebTransfers::Done callback) : request(std::move(wanted)), done(std::move(callback)) {}

    // Follow rewrites this, so after a redirect it is no longer what the caller passed in.
    WebRequest request;
    WebTransfers::Done done;
    WebResponse response;
    Handle handle{curl_easy_init(), curl_easy_cleanup};
    // curl keeps only a pointer to the list, so it has to live as long as the handle may send it.
    Lines headers{nullptr, curl_slist_free_all};
    // Set once and not per hop, so the timeout covers all redirects together.
    Clock::time_point begin = Clock::now();
    int redirects = 0;
    // Kept outside the response, because Prepare makes a new response for each hop.
    bool hasLeftServer = false;
    bool areHeadersWhole = false;  // curl takes an answer that ends within its headers for a whole one
};

// curl passes an element size of 1 here, so the count alone is the number of bytes.
std::size_t TakeBody(char* bytes, std::size_t, std::size_t count, void* transfer) {
    std::string& body = static_cast<Transfer*>(transfer)->response.Body;
    // Checked before appending, so the body never exceeds the limit. What counts is the packed
    // size, since decoding comes later.
    if (body.size() + count > LargestWebMessage) return 0;  // ends the transfer with CURLE_WRITE_ERROR
    body.append(bytes, count);
    return count;
}

// curl calls this once for each whole header line, including the status line and the blank line at
// the end.
std::size_t TakeHeader(char* bytes, std::size_t, std::size_t count, void* owner) {
    auto& transfer = *static_cast<Transfer*>(owner);
    auto& headers = transfer.response.Headers;
    std::string text(bytes, count);
    std::ranges::replace(text, '\r', ' ');  // our own headers refuse it
    const std::string_view line = text;
    // For " gzip \n" the first letter is at 1 and the last at 4, which gives 4 letters from 1 on.
    // A part with nothing but blanks becomes empty.
    const auto trim = [](std::string_view part) {
        const auto first = part.find_first_not_of(" \t\n");
        return first == part.npos ? std::string_view() : part.substr(first, part.find_last_not_of(" \t\n") + 1 - first);
    };
    if (line.starts_with("HTTP/")) {
        headers = {};  // an interim answer came before this one
        transfer.areHeadersWhole = false;
    } else if (const auto colon = line.find(':'); colon != line.npos) {
        // Only the first colon divides, so a value may contain more of them, as times and
        // addresses do.
        headers.Add(trim(line.substr(0, colon)), trim(line.substr(colon + 1)));
    } else if (trim(line).empty() && line.ends_with('\n')) {
        // Only a blank line that has its line end counts. An interim answer sets this too, and the
        // next status line takes it back.
        transfer.areHeadersWhole = true;
    }
    return count;
}

void SetHeaders(Transfer& transfer) {
    // To curl, a name with a colon and nothing after it means that the header is left out.
    curl_slist* lines = curl_slist_append(nullptr, "Expect:");  // send the body at once
    // For the same reason a header with an empty value is written with a semicolon, which makes
    // curl send it empty.
    for (const auto& [name, value] : transfer.request.Headers)
        lines = curl_slist_append(lines, (value.empty() ? name + ";" : name + ": " + value).c_str());
    // Otherwise curl would declare a body given through POSTFIELDS to be form data.
    if (!transfer.request.Headers.Has("Content-Type")) lines = curl_slist_append(lines, "Content-Type:");
    curl_easy_setopt(transfer.handle.get(), CURLOPT_HTTPHEADER, lines);
    // Frees the list of the hop before, which the handle no longer refers to.
    transfer.headers.reset(lines);
}

// Throws when the address is refused or the time is up.
void Prepare(Transfer& transfer, const std::string& certificateFile) {
    const auto& request = transfer.request;
    const auto address = WebAddress::Parse(request.Url);
    CURL* handle = transfer.handle.get();
    // Clears the options of the previous hop, such as NOBODY or the post fields, but keeps open
    // connections for reuse.
    curl_easy_reset(handle);
    transfer.response = {.HasLeftServer = transfer.hasLeftServer};
    transfer.areHeadersWhole = false;
    // Leads TakeEnded from the curl handle back to its Transfer, whose address stays the same
    // while the map owns it.
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    // Without this curl may use signals for its timeouts, which doesn't go with several threads.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_URL, request.Url.c_str());
    // The empty text also overrides a proxy that environment variables name.
    if (!address.IsEncrypted()) curl_easy_setopt(handle, CURLOPT_PROXY, "");  // the loopback address needs none
    if (!certificateFile.empty()) curl_easy_setopt(handle, CURLOPT_CAINFO, certificateFile.c_str());
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "gzip, deflate");  // decoded also when the request names others
    curl_easy_setopt(handle, CURLOPT_HTTP_CONTENT_DECODING, 0L);         // by us: curl takes a body that was cut off for whole
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, TakeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
    // These verbs announce a length of 0 when there is no body, instead of no length at all.
    if (request.Body || request.Verb == "POST" || request.Verb == "PUT" || request.Verb == "PATCH") {
        // curl doesn't copy these bytes, so the request's body must stay untouched until the
        // transfer has ended.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.Body ? request.Body->data() : "");
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.Body ? request.Body->size() : 0));
    }
    // CUSTOMREQUEST only changes the word that is sent. Without NOBODY, curl would wait for a body
    // that an answer to HEAD doesn't have.
    if (request.Verb == "HEAD") curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.Verb.c_str());
    SetHeaders(transfer);

    // Zero or less means no limit.
    if (request.TimeoutSeconds <= 0) return;
    // With a limit of 30 seconds and a redirect that arrives after 12, the next hop gets 18000
    // milliseconds.
    const auto left = std::chrono::seconds(request.TimeoutSeconds) - (Clock::now() - transfer.begin);
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(left).count();
    // Zero must not reach curl, which takes it for no limit.
    if (milliseconds <= 0) throw std::runtime_error(curl_easy_strerror(CURLE_OPERATION_TIMEDOUT));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(milliseconds));
}

// Turns the request into the one that a redirect asks for; false when the answer is none.
bool Follow(Transfer& transfer) {
    char* url = nullptr;
    // curl doesn't follow by itself here, but resolves the Location header to a full address. The
    // text belongs to the handle, so it is copied into the request before Prepare uses the handle
    // again.
    curl_easy_getinfo(transfer.handle.get(), CURLINFO_REDIRECT_URL, &url);
    if (!url) return false;
    if (++transfer.redirects > MostRedirects) throw std::runtime_error("the server redirects without end");

    auto& request = transfer.request;
    const int status = transfer.response.Status;
    // A PUT that is answered with 302 stays a PUT with its body; with 303 it becomes a GET without
    // one. 307 and 308 change nothing.
    if ((status == 303 && request.Verb != "HEAD") || ((status == 301 || status == 302) && request.Verb == "POST")) {
        request.Verb = "GET";
        request.Body.reset();
        request.Headers.Remove("Content-Type");
        request.Headers.Remove("Content-Encoding");
    }
    const auto before = WebAddress::Parse(request.Url);
    request.Url = url;
    if (WebAddress::Parse(request.Url).IsSameServer(before)) return true;
    // A redirect that became a GET has lost its body above, so it may lead to another server.
    if (request.Body && !request.Body->empty()) throw std::runtime_error("a redirect would take the body to another server");
    request.Headers.Remove("Authorization");
    // Stays set even if a later redirect leads back.
    transfer.hasLeftServer = true;
    return true;
}

// Throws when the body is damaged or packed in a way that nobody asked for.
void DecodeBody(WebResponse& response) {
    std::string encoding(response.Headers["Content-Encoding"]);
    // tolower is undefined for negative values, which a plain char may have.
    for (char& letter : encoding) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    // An empty body passes whatever its encoding is called, as in an answer to HEAD, which names
    // one without sending anything.
    if (response.Body.empty() || encoding.empty() || encoding == "identity") return;
    if (encoding != "gzip" && encoding != "x-gzip" && encoding != "deflate")
        throw std::runtime_error("nobody asked for the encoding " + encoding);
    response.Body = Unpack(response.Body);
}

}  // namespace

// Only the worker's thread touches the transfers and the multi handle, except for
// curl_multi_wakeup, which curl allows from any thread.
class WebTransfers::Worker {
public:
    explicit Worker(std::string certificateFile) : _certificateFile(std::move(certificateFile)) {
        _thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    }
    // The wakeup ends a poll that could otherwise last a minute. As a thread can't join itself,
    // this must not run within a Done callback.
    ~Worker() {
        _thread.request_stop();
        curl_multi_wakeup(_multi.get());
        _thread.join();
    }

    // Ids count up from 1. The callback may run before the caller has received the id, as the
    // worker can take the order once the lock is released.
    long Start(WebRequest request, Done done) {
        auto transfer = std::make_unique<Transfer>(std::move(request), std::move(done));
        const std::lock_guard lock(_mutex);
        _added.emplace(++_lastId, std::move(transfer));
        curl_multi_wakeup(_multi.get());
        return _lastId;
    }

    // Only leaves an order. An id that has ended or never existed is ignored by Drop.
    void Stop(long id) {
        const std::lock_guard lock(_mutex);
        _stopped.push_back(id);
        curl_multi_wakeup(_multi.get());
    }

private:
    // Transfers that are still on their way when the loop ends are dropped without a callback.
    void Run(const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            TakeOrders();
            int running = 0;
            curl_multi_perform(_multi.get(), &running);
            TakeEnded();
            // Returns early when a socket is ready, a curl timer is due or a wakeup came. A wakeup
            // sent while the worker was busy ends the next poll at once, so no order waits.
            curl_multi_poll(_multi.get(), nullptr, 0, 60'000, nullptr);
        }
        while (!_transfers.empty()) Drop(_transfers.begin()->first);
    }

    void TakeOrders() {
        decltype(_added) added;
        decltype(_stopped) stopped;
        {
            // Held only for the swap, so callbacks, which run without the lock, may call Start and
            // Stop themselves.
            const std::lock_guard lock(_mutex);
            added.swap(_added);
            stopped.swap(_stopped);
        }
        for (auto& [id, transfer] : added) {
            // It enters the map before it is sent, because a failing Send ends in Finish, which
            // erases it there.
            auto& taken = *(_transfers[id] = std::move(transfer));
            Send(id, taken);
        }
        // Comes after the additions, so a request that was started and stopped in the same round
        // is found and dropped.
        for (const long id : stopped) Drop(id);
    }

    // Serves the first hop and every redirect. The transfer may be gone when this returns, so
    // callers must not touch it again.
    void Send(long id, Transfer& transfer) {
        try {
            Prepare(transfer, _certificateFile);
            curl_multi_add_handle(_multi.get(), transfer.handle.get());
        } catch (const std::exception& error) { Fail(id, transfer, WebOutcome::ConnectionError, error.what()); }
    }

    void TakeEnded() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(_multi.get(), &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Copied, because the message is no longer valid once its handle is removed.
            const CURLcode result = message->data.result;
            char* owner = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &owner);
            auto& transfer = *reinterpret_cast<Transfer*>(owner);
            const auto found = std::ranges::find_if(_transfers, [&](auto& one) { return one.second.get() == &transfer; });
            // The handle has to leave the multi handle before End either destroys it or adds it
            // again for a redirect.
            curl_multi_remove_handle(_multi.get(), transfer.handle.get());
            End(found->first, transfer, result);
        }
    }

    void End(long id, Transfer& transfer, CURLcode result) {
        auto& response = transfer.response;
        long status = 0;
        curl_easy_getinfo(transfer.handle.get(), CURLINFO_RESPONSE_CODE, &status);
        // Set before the checks, so a failure during the body still reports the status that came.
        response.Status = int(status);
        // This is how the 0 that TakeBody returns arrives here.
        if (result == CURLE_WRITE_ERROR) return Fail(id, transfer, WebOutcome::ConnectionError, "the answer is too large");
        if (result != CURLE_OK) return Fail(id, transfer, WebOutcome::ConnectionError, curl_easy_strerror(result));
        if (!transfer.areHeadersWhole) {
            response.Headers = {};  // the last of them may be cut short
            return Fail(id, transfer, WebOutcome::ConnectionError, "the answer ends within its headers");
        }
        try {
            // Comes before decoding, so a damaged body of a redirect that is followed does no
            // harm.
            if (Follow(transfer)) return Send(id, transfer);
        } catch (const std::exception& error) { return Fail(id, transfer, WebOutcome::ConnectionError, error.what()); }
        try {
            DecodeBody(response);
        } catch (const std::exception& error) { return Fail(id, transfer, WebOutcome::DecodingError, error.what()); }
        // A 304, or a redirect without an address, counts as success. A 404 is an HttpError, but
        // keeps its headers and decoded body.
        response.Outcome = status < 400 ? WebOutcome::Success : WebOutcome::HttpError;
        if (status >= 400) response.Error = "HTTP status " + std::to_string(status);
        Finish(id, transfer);
    }

    void Fail(long id, Transfer& transfer, WebOutcome outcome, const char* why) {
        transfer.response.Outcome = outcome;
        transfer.response.Error = why;
        Finish(id, transfer);
    }

    // Takes what it needs out of the transfer and erases it before calling back; from the erase
    // on, the reference is dead.
    void Finish(long id, Transfer& transfer) {
        const auto done = std::move(transfer.done);
        auto response = std::move(transfer.response);
        _transfers.erase(id);
        done(std::move(response));
    }

    void Drop(long id) {
        const auto found = _transfers.find(id);
        if (found == _transfers.end()) return;
        // curl wants the handle removed before the erase cleans it up.
        curl_multi_remove_handle(_multi.get(), found->second->handle.get());
        _transfers.erase(found);
    }

    const std::string _certificateFile;
    // Declared before the transfers, so it is destroyed after their handles.
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> _multi{curl_multi_init(), curl_multi_cleanup};
    std::map<long, std::unique_ptr<Transfer>> _transfers;  // the worker's own

    std::mutex _mutex;  // guards what follows
    std::map<long, std::unique_ptr<Transfer>> _added;
    std::vector<long> _stopped;
    long _lastId = 0;

    std::jthread _thread;
};

WebTransfers::WebTransfers(std::string certificateFile) : _worker(std::make_unique<Worker>(std::move(certificateFile))) {}
// Defined here, where Worker is a complete type, as unique_ptr needs for deleting it.
WebTransfers::~WebTransfers() = default;
long WebTransfers::Start(WebRequest request, Done done) { return _worker->Start(std::move(request), std::move(done)); }
void WebTransfers::Stop(long id) { _worker->Stop(id); }

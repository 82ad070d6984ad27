/*
 * Runs web requests through libcurl on one worker thread and hands back their answers. Ask wraps a
 * request in a Transfer and queues it with WebWorker, whose loop begins it, stops it when
 * cancelled or stalled, and ends it when curl is done. A Transfer collects the answer in memory or
 * writes it to a file, where it can go on from a part that is already there. The queue and the
 * ending flag are shared under a mutex, while the running transfers belong to the worker until it
 * has been joined.
 */
#include "engine/web/Web.h"

#include "engine/core/Background.h"
#include "engine/core/Global.h"

#include <curl/curl.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

namespace {

// One request on its way.
class Transfer {
public:
    Transfer(WebRequest asked, const Answer<WebAnswer>& result) : request(std::move(asked)), result(result) {
        // From here on progress is used without a test.
        if (!request.progress) request.progress = std::make_shared<WebProgress>();
    }
    // The header list goes after the handle, which refers to it. Both calls accept null, as for a
    // request that failed before Begin.
    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
    // curl keeps the address of this object and of its error buffer, so it must stay where it is.
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    CURL* Begin();
    void End(CURLcode code);
    const char* WhyToStop() const {  // none while it may go on
        if (request.progress->isCancelled) return WebProgress::cancelled;
        // A download may take as long as it likes while bytes keep coming; the limit runs anew
        // from each arrival. Other requests have their limit from curl, set in Begin.
        const bool standsStill = IsDownload() && Now() - lastByte > std::chrono::duration<float>(request.timeLimit);
        return standsStill ? "timed out: no more bytes came" : nullptr;
    }
    bool IsDownload() const { return !request.file.empty(); }
    // Drops what has come so far, so a failed answer carries no half body. A partly loaded file
    // stays on disk for a later request.
    void Fail(std::string why) {
        file.close();
        answer = {};
        answer.problem = std::move(why);
        Deliver();
    }

private:
    static std::chrono::steady_clock::time_point Now() { return std::chrono::steady_clock::now(); }
    // Any result other than count tells curl to break off the transfer with a write error.
    static std::size_t Receive(char* bytes, std::size_t, std::size_t count, void* transfer) {
        return static_cast<Transfer*>(transfer)->Take({bytes, count}) ? count : 0;
    }
    bool IsTooLong() const { return request.progress->received > request.longest; }
    std::string TagFile() const { return request.file + ".tag"; }  // beside it: which version of it has begun
    std::string GetVersion() const;
    void StartBody();
    bool Take(std::string_view bytes);
    void Deliver() {
        // The work holds its own copy of result and takes the answer with it, since the worker
        // destroys the transfer soon after. Hence this can be called only once.
        outside.Finish({nullptr, [result = result, answer = std::move(answer)] { result.Give(answer); }});
    }

    WebRequest request;
    const Answer<WebAnswer> result;
    const OutsideWork outside;
    WebAnswer answer;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    char problem[CURL_ERROR_SIZE] = "";
    long long start = 0;  // of what is asked for, in the file
    std::ofstream file;
    std::chrono::steady_clock::time_point lastByte = Now();
};

CURL* Transfer::Begin() {
    handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    if (!IsDownload()) {
        // At least 1, because 0 would mean no limit to curl.
        curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(long(request.timeLimit * 1000), 1L));
        curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");  // all that the library can unpack
    } else {
        std::error_code isMissing;
        const auto size = std::filesystem::file_size(request.file, isMissing);
        std::string version;
        std::getline(std::ifstream(TagFile()), version);
        // Without a noted version nobody could tell whether the part on disk belongs to what the
        // server has now, so the file is then loaded from the start.
        const bool isBegun = !isMissing && size > 0 && !version.empty();
        // With 1000 bytes on disk this asks from byte 999 on, so even a complete file leaves one
        // byte to send.
        start = isBegun ? (long long)(size)-1 : 0;  // a server refuses to send nothing at all
        if (start > 0) {
            headers = curl_slist_append(headers, ("Range: bytes=" + std::to_string(start) + "-").c_str());
            headers = curl_slist_append(headers, ("If-Range: " + version).c_str());  // else all of the new one
        }
    }
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, problem);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);

    const bool isGet = request.method == "GET";
    // Redirects are followed for GET alone.
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, isGet ? 1L : 0L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    if (!isGet || !request.body.empty()) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        // curl doesn't copy the body; it reads from request, which lives as long as the transfer.
        // The size is given apart, so zero bytes may occur in it.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
        headers = curl_slist_append(headers, "Expect:");  // no question in advance whether the body is welcome
    }
    for (const auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
    return handle;
}

// As the server calls it; empty when it doesn't.
std::string Transfer::GetVersion() const {
    // The text found belongs to the handle and is copied into the result. With -1 curl looks at
    // the last answer, the one after any redirects.
    curl_header* found = nullptr;
    for (const char* name : {"ETag", "Last-Modified"})
        if (curl_easy_header(handle, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK) return found->value;
    return "";
}

// When its head has come.
void Transfer::StartBody() {
    long status = 0;
    curl_off_t size = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    answer.status = int(status);
    if (!IsDownload()) request.progress->size = std::max<curl_off_t>(size, 0);
    if (!IsDownload() || !answer.IsGood()) return;
    constexpr int partOfIt = 206;
    // Any other good status brings the file from its first byte, so the part on disk is dropped.
    if (status != partOfIt) start = 0;  // some servers always begin anew
    // Opening for reading and writing without trunc keeps the bytes that are there; the last one
    // is then written over.
    const auto beginning = start == 0 ? std::ios::trunc : std::ios::ate;
    file.open(request.file, std::ios::binary | std::ios::in | std::ios::out | beginning);
    file.seekp(start);
    // When the server names no version the note is empty, and Begin won't try to go on from this
    // file.
    if (start == 0) std::ofstream(TagFile()) << GetVersion();  // only now: the old one's beginning is gone
    request.progress->received = start;
    // The server tells the length of the part: 501 bytes from 999 on make 1500. An unknown length
    // is shown as 0.
    request.progress->size = size > 0 ? start + size : 0;
}

bool Transfer::Take(std::string_view bytes) {
    if (answer.status == 0) StartBody();
    lastByte = Now();
    request.progress->received += (long long)(bytes.size());
    // The body of a refusal goes into the answer even for a download, so an error page doesn't end
    // up in the file.
    if (IsDownload() && answer.IsGood()) file.write(bytes.data(), std::streamsize(bytes.size()));
    else answer.body.append(bytes);
    return file.good() && !IsTooLong();
}

void Transfer::End(CURLcode code) {
    // An answer without a body never reached Take, so its head is read here; a download then still
    // gets its empty file.
    if (code == CURLE_OK && answer.status == 0) StartBody();
    // Closing writes out what is still buffered, so a full disk may show only now. It also marks
    // an error on a file that was never opened, which is why isRefused asks for a good download
    // first.
    file.close();
    std::error_code ignored;
    const bool isRefused = IsDownload() && answer.IsGood() && !file;  // by the disk
    // Tested before the code, since both cases made Take stop curl, which would report no more
    // than a write error.
    if (isRefused || IsTooLong()) {                                   // the rest would only take room
        if (IsDownload()) std::filesystem::remove(request.file, ignored);
        return Fail(isRefused ? "can't write " + request.file : "it is too long");
    }
    if (code != CURLE_OK) return Fail(*problem ? problem : curl_easy_strerror(code));
    constexpr int noSuchPart = 416;
    if (answer.status == noSuchPart) std::filesystem::remove(request.file, ignored);  // the next one begins anew
    // The note marks an unfinished file, so it goes once the file is complete.
    if (IsDownload() && answer.IsGood()) std::filesystem::remove(TagFile(), ignored);
    Deliver();
}

class WebWorker {
public:
    WebWorker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        transfers = curl_multi_init();
        // Started last, as Run uses transfers at once.
        thread = std::thread(&WebWorker::Run, this);
    }
    ~WebWorker() {
        Tell([this] { isEnding = true; });
        // Only after this may running be touched from here. The handles then leave the multi
        // handle before they are freed, and that one is freed after them.
        thread.join();
        for (const auto& [handle, transfer] : running) curl_multi_remove_handle(transfers, handle);
        running.clear();
        curl_multi_cleanup(transfers);
        curl_global_cleanup();
    }
    WebWorker(const WebWorker&) = delete;
    WebWorker& operator=(const WebWorker&) = delete;

    void Add(std::unique_ptr<Transfer> transfer) {
        Tell([&] { asked.push_back(std::move(transfer)); });
    }
    void LookAround() { curl_multi_wakeup(transfers); }

private:
    // Wakes the worker after each change. A wake-up that comes while it isn't waiting makes its
    // next poll return at once, so no change is slept through.
    template<class Change> void Tell(const Change& change) {
        const std::lock_guard lock(mutex);
        change();
        curl_multi_wakeup(transfers);
    }
    bool TakeAsked() {
        const std::lock_guard lock(mutex);
        for (auto& transfer : asked) {
            CURL* handle = transfer->Begin();
            running[handle] = std::move(transfer);
            curl_multi_add_handle(transfers, handle);
        }
        asked.clear();
        return !isEnding;
    }
    void StopSome() {
        for (auto next = running.begin(); next != running.end();) {
            // Steps on before the erase, which makes only the erased place invalid.
            const auto at = next++;
            const char* why = at->second->WhyToStop();
            if (!why) continue;
            curl_multi_remove_handle(transfers, at->first);
            at->second->Fail(why);
            running.erase(at);
        }
    }
    // While transfers run, a poll waits half a second at most, so a stalled download is noticed
    // about that late; a cancelled one wakes the loop itself.
    void Run() {
        while (TakeAsked()) {
            StopSome();
            int count = 0;
            curl_multi_perform(transfers, &count);
            while (const CURLMsg* message = curl_multi_info_read(transfers, &count)) {
                if (message->msg != CURLMSG_DONE) continue;
                // Takes the transfer and the code out of the message first, because removing the
                // handle makes the message invalid. The node keeps the transfer alive until End is
                // through.
                const auto transfer = running.extract(message->easy_handle);
                const CURLcode code = message->data.result;
                curl_multi_remove_handle(transfers, transfer.key());
                transfer.mapped()->End(code);
            }
            // Until something comes or is asked, or a download may have stood still for too long.
            curl_multi_poll(transfers, nullptr, 0, running.empty() ? 60'000 : 500, nullptr);
        }
    }

    CURLM* transfers = nullptr;
    std::map<CURL*, std::unique_ptr<Transfer>> running;  // of the worker's thread
    std::mutex mutex;
    std::vector<std::unique_ptr<Transfer>> asked;
    bool isEnding = false;
    std::thread thread;
};

bool HasLineBreak(std::string_view text) { return text.find_first_of("\r\n") != std::string_view::npos; }

}

std::string WebAnswer::Failure() const {
    if (IsGood()) return "";
    return problem.empty() ? "the server answers " + std::to_string(status) : problem;
}

void WebProgress::Cancel() {
    // Set before the wake-up, or the worker might look too early and go back to waiting.
    isCancelled = true;
    global<WebWorker>().LookAround();
}

Answer<WebAnswer> Ask(WebRequest request) {
    const Answer<WebAnswer> result;
    bool isTorn = HasLineBreak(request.method);  // what follows a break would be read as headers of its own
    // Has to look before the request is moved into the transfer.
    for (const auto& [name, value] : request.headers) isTorn |= HasLineBreak(name) || HasLineBreak(value);
    auto transfer = std::make_unique<Transfer>(std::move(request), result);
    // Fails on the calling thread without reaching the worker or curl.
    if (isTorn) transfer->Fail("a line break in a header");
    else global<WebWorker>().Add(std::move(transfer));
    return result;
}

// Works byte by byte: é, which is C3 A9, becomes %C3%A9. A slash is encoded as well, so this suits
// single parts of an address and not a whole one.
std::string EncodeForWeb(std::string_view text) {
    constexpr std::string_view plain = "-._~0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string encoded;
    for (const char c : text) {
        if (plain.find(c) != std::string_view::npos) encoded += c;
        else (encoded += '%') += {digits[std::size_t(c >> 4 & 15)], digits[std::size_t(c & 15)]};
    }
    return encoded;
}

}

#include "engine/web/Web.h"

#include "engine/core/Background.h"
#include "engine/core/Global.h"

#include <curl/curl.h>

#include <map>
#include <mutex>
#include <thread>

namespace engine {

namespace {

// One request on its way.
class Transfer {
public:
    Transfer(WebRequest asked, const Answer<WebAnswer>& result) : request(std::move(asked)), result(result) {}
    ~Transfer() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    CURL* Begin();
    void End(CURLcode code);
    void Fail(std::string why) {
        answer = {};
        answer.problem = std::move(why);
        Deliver();
    }

private:
    static std::size_t Receive(char* bytes, std::size_t, std::size_t count, void* transfer) {
        static_cast<Transfer*>(transfer)->answer.body.append(bytes, count);
        return count;
    }
    void Deliver() {
        outside.Finish({nullptr, [result = result, answer = std::move(answer)] { result.Give(answer); }});
    }

    const WebRequest request;
    const Answer<WebAnswer> result;
    const OutsideWork outside;
    WebAnswer answer;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    char problem[CURL_ERROR_SIZE] = "";
};

CURL* Transfer::Begin() {
    handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(long(request.timeLimit * 1000), 1L));
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");  // all that the library can unpack
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, problem);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);

    const bool isGet = request.method == "GET";
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, isGet ? 1L : 0L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    if (!isGet || !request.body.empty()) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
        headers = curl_slist_append(headers, "Expect:");  // no question in advance whether the body is welcome
    }
    for (const auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
    return handle;
}

void Transfer::End(CURLcode code) {
    if (code != CURLE_OK) return Fail(*problem ? problem : curl_easy_strerror(code));
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
    Deliver();
}

class WebWorker {
public:
    WebWorker() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        transfers = curl_multi_init();
        thread = std::thread(&WebWorker::Run, this);
    }
    ~WebWorker() {
        Tell([this] { isEnding = true; });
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

private:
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
    void Run() {
        while (TakeAsked()) {
            int count = 0;
            curl_multi_perform(transfers, &count);
            while (const CURLMsg* message = curl_multi_info_read(transfers, &count)) {
                if (message->msg != CURLMSG_DONE) continue;
                const auto transfer = running.extract(message->easy_handle);
                const CURLcode code = message->data.result;
                curl_multi_remove_handle(transfers, transfer.key());
                transfer.mapped()->End(code);
            }
            curl_multi_poll(transfers, nullptr, 0, 60'000, nullptr);  // until something comes or is asked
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

Answer<WebAnswer> Ask(WebRequest request) {
    const Answer<WebAnswer> result;
    bool isTorn = HasLineBreak(request.method);  // what follows a break would be read as headers of its own
    for (const auto& [name, value] : request.headers) isTorn |= HasLineBreak(name) || HasLineBreak(value);
    auto transfer = std::make_unique<Transfer>(std::move(request), result);
    if (isTorn) transfer->Fail("a line break in a header");
    else global<WebWorker>().Add(std::move(transfer));
    return result;
}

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

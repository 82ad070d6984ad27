#include "engine/web/Web.h"

#include "WholeEngine.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <mutex>
#include <thread>

namespace tests {

namespace {

// Speaks with each caller on a thread of its own. The path says how it behaves.
class Server {
public:
    Server() {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof place;
        if (bind(listener, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(listener, 8) != 0)
            throw std::runtime_error("no server");
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        accepting = std::thread(&Server::Accept, this);
    }
    ~Server() {
        shutdown(listener, SHUT_RDWR);
        accepting.join();  // the list of the others grows until then
        CountServed();
        for (const int caller : callers) shutdown(caller, SHUT_RDWR);
        for (std::thread& thread : threads) thread.join();
        for (const int caller : callers) close(caller);
        close(listener);
    }
    std::string address;

private:
    void Accept() {
        for (int caller; (caller = accept(listener, nullptr, nullptr)) >= 0;) {
            callers.push_back(caller);
            threads.emplace_back(&Server::Serve, this, caller);
        }
    }
    void Serve(int caller) {
        std::string request;
        char bytes[4096];
        const auto isWhole = [&request] {
            const auto head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            if (head == std::string::npos) return false;
            return length == std::string::npos ||
                   request.size() >= head + 4 + std::stoul(request.substr(length + 16, 10));
        };
        while (!isWhole()) {
            const auto count = recv(caller, bytes, sizeof bytes, 0);
            if (count <= 0) return;
            request.append(bytes, std::size_t(count));
        }
        const std::string answer = AnswerTo(request);
        send(caller, answer.data(), answer.size(), MSG_NOSIGNAL);
        if (!answer.empty()) shutdown(caller, SHUT_WR);
    }
    std::string AnswerTo(const std::string& request) {
        const auto good = [](const std::string& body) {
            return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        };
        const auto first = request.find(' ') + 1;
        const std::string path = request.substr(first, request.find(' ', first) - first);
        if (path == "/late") {  // only when another has been served
            std::unique_lock lock(mutex);
            hasServed.wait(lock, [this] { return served > 0; });
            return good("at last");
        }
        if (path == "/never") return "";
        if (path == "/nonsense") return "good evening";
        if (path == "/cut") return "HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nhalf";
        if (path == "/file") return "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n";
        if (path == "/missing") return "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone";
        CountServed();
        return good(request);
    }
    void CountServed() {
        const std::lock_guard lock(mutex);
        ++served;
        hasServed.notify_all();
    }

    int listener = -1;
    std::vector<int> callers;
    std::thread accepting;
    std::vector<std::thread> threads;
    std::mutex mutex;
    std::condition_variable hasServed;
    int served = 0;
};

class WebTest : public WholeEngine {
protected:
    Server server;
};

TEST_F(WebTest, CarriesMethodHeadersAndBody) {
    const auto answer = Ask({.address = server.address + "/echo?name=" + EncodeForWeb("Ärger & Co."),
                             .method = "POST",
                             .headers = {{"X-Ticket", "7"}},
                             .body = std::string("a\0b", 3)});
    EXPECT_FALSE(answer.IsGiven());  // never inside the call
    Frames(1);
    const WebAnswer got = answer.Get();
    EXPECT_TRUE(got.IsGood()) << got.problem;
    EXPECT_TRUE(got.body.starts_with("POST /echo?name=%C3%84rger%20%26%20Co. HTTP/1.1\r\n")) << got.body;
    EXPECT_NE(got.body.find("X-Ticket: 7\r\n"), std::string::npos);
    EXPECT_TRUE(got.body.ends_with(std::string("\r\n\r\na\0b", 7)));
}

TEST_F(WebTest, ALateAnswerHoldsUpNobody) {
    const auto late = Ask({.address = server.address + "/late"});
    const auto quick = Ask({.address = server.address + "/quick"});
    Frames(1);
    EXPECT_TRUE(quick.Get().IsGood());
    EXPECT_EQ(late.Get().body, "at last");
}

TEST_F(WebTest, FailuresSayWhatHappened) {
    struct Case {
        std::string address;
        int status;
        std::string problem;  // a part of it
    };
    const Case cases[] = {
        {server.address + "/missing", 404, ""},         {server.address + "/never", 0, "timed out"},
        {server.address + "/nonsense", 0, "HTTP/0.9"},  {server.address + "/cut", 0, "bytes remaining"},
        {server.address + "/file", 0, "not supported"}, {"file:///etc/hostname", 0, "not supported"},
        {"http://127.0.0.1:1/", 0, "connect"},          {"", 0, "URL"},
    };
    for (const Case& it : cases) {
        const auto answer = Ask({.address = it.address, .timeLimit = 0.3f});
        Frames(1);
        EXPECT_EQ(answer.Get().status, it.status) << it.address;
        EXPECT_NE(answer.Get().problem.find(it.problem), std::string::npos)
            << it.address << ": " << answer.Get().problem;
        if (it.status == 0) EXPECT_EQ(answer.Get().body, "");
    }
    const auto torn = Ask({.address = server.address, .headers = {{"Name", "Ann\r\nX-Ticket: 8"}}});
    Frames(1);
    EXPECT_EQ(torn.Get().problem, "a line break in a header");
}

TEST_F(WebTest, TheEngineEndsWhileAServerKeepsSilent) {
    Ask({.address = server.address + "/never", .timeLimit = 1000});
    Restart();
    const auto answer = Ask({.address = server.address + "/again"});
    Frames(1);
    EXPECT_TRUE(answer.Get().IsGood());
}

}

}

// A web server that only this computer reaches. It speaks with each caller on a thread of its own.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace tests {

// One thread accepts callers, and a thread for each reads one whole request and hands it to
// `serve`, which runs there and so must guard what it shares with the test. Wait and GoOn hold a
// handler back until the test, or the destructor, lets it go on.
class LocalServer {
public:
    using Send = std::function<void(const std::string& bytes)>;
    using Serve = std::function<void(const std::string& request, const Send& send)>;  // who is sent nothing waits

    explicit LocalServer(Serve how) : serve(std::move(how)) {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        // Port 0 lets the system choose a free one, which getsockname reads back for the address.
        sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof place;
        if (bind(listener, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(listener, 8) != 0)
            throw std::runtime_error("no server");
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        accepting = std::thread(&LocalServer::Accept, this);
    }
    ~LocalServer() {
        // This wakes the thread that is blocked in accept; its negative result ends the loop.
        shutdown(listener, SHUT_RDWR);
        accepting.join();  // the list of the others grows until then
        // A handler still in Wait would otherwise keep its thread, and the joins below, from
        // ending.
        GoOn();
        for (const int caller : callers) shutdown(caller, SHUT_RDWR);
        for (std::thread& thread : threads) thread.join();
        // Closed only after the joins, so that no thread uses a number that the system has given
        // away again.
        for (const int caller : callers) close(caller);
        close(listener);
    }
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    static std::string Good(const std::string& body, const std::string& status = "200 OK") {
        return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }
    static std::string PathOf(const std::string& request) {
        const auto first = request.find(' ') + 1;
        return request.substr(first, request.find(' ', first) - first);
    }

    // Inside of `serve`: until somebody calls GoOn.
    void Wait() {
        std::unique_lock lock(mutex);
        // Once set, `mayGoOn` stays so: a later Wait returns at once.
        goesOn.wait(lock, [this] { return mayGoOn; });
    }
    void GoOn() {
        const std::lock_guard lock(mutex);
        mayGoOn = true;
        goesOn.notify_all();
    }

    std::string address;

private:
    void Accept() {
        for (int caller; (caller = accept(listener, nullptr, nullptr)) >= 0;) {
            callers.push_back(caller);
            threads.emplace_back(&LocalServer::Speak, this, caller);
        }
    }
    void Speak(int caller) {
        std::string request;
        char bytes[4096];
        const auto isWhole = [&request] {
            // With the blank line at 50 and a length of 5, a request is whole at 50 + 4 + 5 = 59
            // bytes. The name with its blank takes 16 characters, and stoul stops at the first
            // character that is no digit.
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
        bool hasAnswered = false;
        serve(request, [&](const std::string& answer) {
            send(caller, answer.data(), answer.size(), MSG_NOSIGNAL);
            hasAnswered = true;
        });
        // The caller learns that no more will come, even if less was sent than the head promised.
        if (hasAnswered) shutdown(caller, SHUT_WR);
    }

    const Serve serve;
    int listener = -1;
    std::vector<int> callers;
    std::thread accepting;
    std::vector<std::thread> threads;
    std::mutex mutex;
    std::condition_variable goesOn;
    bool mayGoOn = false;
};

}

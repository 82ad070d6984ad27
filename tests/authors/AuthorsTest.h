// Starts the authors' tools in a folder of the test's own, with a server on this computer.
#pragma once

#include "LocalServer.h"
#include "WholeEngine.h"
#include "authors/FileHelper.h"
#include "engine/program/Device.h"

namespace tests {

using namespace authors;

class AuthorsTest : public WholeEngine {
protected:
    AuthorsTest() {
        setup.folder = folder.string();
        StartTools();
    }
    void StartTools() {
        Restart();
        global<Device>().folder = folder.string();
    }
    void Write(const std::string& file, const std::string& text) const { WriteAllText((folder / file).string(), text); }
    std::string Read(const std::string& file) const { return ReadAllText((folder / file).string()).value_or("none"); }

    template<class T> T WaitFor(const Answer<T>& answer, int seconds = 60) {
        for (int i = 0; i < seconds * 10 && !answer.IsGiven(); ++i) Frames(1);
        return answer.Get();
    }

    // What a path gives: a body, or "404" and the like alone. Others are missing.
    std::map<std::string, std::string> pages;
    std::vector<std::string> requests;  // in their order; each whole
    std::mutex mutex;
    LocalServer server{[this](const std::string& request, const LocalServer::Send& send) {
        const std::lock_guard lock(mutex);
        requests.push_back(request);
        const auto found = pages.find(LocalServer::PathOf(request));
        const std::string body = found == pages.end() ? "404" : found->second;
        const bool isStatus =
            body.size() == 3 && std::ranges::all_of(body, [](char c) { return c >= '0' && c <= '9'; });
        send(isStatus ? LocalServer::Good("", body + " No") : LocalServer::Good(body));
    }};
};

}

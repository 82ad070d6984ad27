/*
 * Checks web requests against a server of the test's own, whose behaviour is chosen by the path
 * asked for. Ask() returns at once with an answer that is filled in while frames run, so each test
 * asks, runs frames and only then reads. With simulated time a single frame is enough, as it waits
 * for the answers; the test of standstill and cancelling needs real time. Downloads keep their
 * state in a file and a .tag beside it, from which a later request goes on.
 */
#include "engine/web/Web.h"

#include "LocalServer.h"
#include "WholeEngine.h"

namespace tests {

namespace {

class WebTest : public WholeEngine {
protected:
    // The path says how the server behaves.
    void Serve(const std::string& request, const LocalServer::Send& send) {
        const std::string path = LocalServer::PathOf(request);
        if (path == "/never") return;
        if (path == "/late") {  // only when another has been served
            server.Wait();
            send(LocalServer::Good("at last"));
        } else if (path == "/nonsense") {
            send("good evening");
        } else if (path == "/cut") {
            // Promises 1000 bytes and sends four, so the answer breaks off.
            send("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\nhalf");
        } else if (path == "/file") {
            send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\n\r\n");
        } else if (path == "/missing") {
            send(LocalServer::Good("gone", "404 Not Found"));
        } else if (path == "/slow") {
            // Sends half of the promised ten bytes and then holds the connection open, so that the
            // download stands still.
            send("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n01234");
            server.Wait();
        } else if (path == "/parts") {
            const auto range = request.find("Range: bytes=");
            const bool isSame = request.find("If-Range: \"now\"\r\n") != std::string::npos;
            // The 13 skips "Range: bytes=", and the number ends at its dash: "4-" gives 4, thus
            // "456789" as a part. Without a range, or with another version than "now", the start
            // is 0 and the whole text goes out.
            const auto start = range == std::string::npos || !isSame ? 0 : std::stoul(request.substr(range + 13, 5));
            const std::string status = start ? "206 Partial" : "200 OK";
            // The ETag rides along behind the status, as a header line of its own.
            if (start > 9) send(LocalServer::Good("", "416 Range Not Satisfiable"));
            else send(LocalServer::Good(std::string("0123456789").substr(start), status + "\r\nETag: \"now\""));
        } else {
            send(LocalServer::Good(request));
            // Releases a /late request that waits for another one to be served.
            server.GoOn();
        }
    }
    LocalServer server{[this](const std::string& request, const LocalServer::Send& send) { Serve(request, send); }};
};

TEST_F(WebTest, CarriesMethodHeadersAndBody) {
    // The body's length is given because a text literal would end at its zero byte.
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

// The server holds the first answer back until the second request has been served. If requests
// went one after the other, the second would never get its turn.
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
        // The short limit keeps /never from holding up the test.
        const auto answer = Ask({.address = it.address, .timeLimit = 0.3f});
        Frames(1);
        EXPECT_EQ(answer.Get().status, it.status) << it.address;
        // An empty part is found in any text, so for /missing only the status counts.
        EXPECT_NE(answer.Get().problem.find(it.problem), std::string::npos)
            << it.address << ": " << answer.Get().problem;
        // What did arrive before a failure isn't handed out, such as the "half" of /cut.
        if (it.status == 0) EXPECT_EQ(answer.Get().body, "");
    }
    // Sent as it is, this value would add a second header, X-Ticket.
    const auto torn = Ask({.address = server.address, .headers = {{"Name", "Ann\r\nX-Ticket: 8"}}});
    Frames(1);
    EXPECT_EQ(torn.Get().problem, "a line break in a header");
}

TEST_F(WebTest, ADownloadGoesOnWhereItsFileEnds) {
    const std::string file = (folder / "map.part").string();
    struct Case {
        std::string path, before, after;
        int status;
        std::string version = "\"now\"";  // of what came before
    };
    // A status of 206 means that the server was asked to start between 1 and 9. So even for a file
    // that is already whole, at least its last byte is asked for again, as a start of 10 would
    // bring 416.
    const Case cases[] = {
        {"/parts", "", "0123456789", 200},
        {"/parts", "abcde", "0123456789", 200, "\"old\""},
        {"/parts", "abcde", "0123456789", 200, ""},
        {"/parts", "01234", "0123456789", 206},
        {"/parts", "0123456789", "0123456789", 206},
        {"/parts", "0123456789 and more", "", 416},  // of another file: the next one begins anew
        {"/late", "0123", "at last", 200},           // this server knows no parts
        {"/missing", "0123", "0123", 404},
        {"/cut", "", "half", 0},
    };
    // No plain request comes in this test to release /late, so it is done beforehand.
    server.GoOn();
    std::filesystem::create_directories(folder);
    for (const Case& it : cases) {
        // Both files are closed at the end of their statements, so their content is on disk before
        // the request begins.
        std::ofstream(file) << it.before;
        std::ofstream(file + ".tag") << it.version;
        const auto progress = std::make_shared<WebProgress>();
        const auto answer = Ask({.address = server.address + it.path, .file = file, .progress = progress});
        Frames(1);
        std::ostringstream now;
        now << std::ifstream(file).rdbuf();
        EXPECT_EQ(now.str(), it.after) << it.path << " after " << it.before;
        EXPECT_EQ(answer.Get().status, it.status) << answer.Get().problem;
        if (answer.Get().IsGood()) EXPECT_EQ(progress->received, progress->size);
    }
    const auto nowhere = Ask({.address = server.address + "/parts", .file = (folder / "none" / "map").string()});
    Frames(1);
    EXPECT_NE(nowhere.Get().problem.find("can't write"), std::string::npos) << nowhere.Get().problem;
    // Ten digits are longer than the 5 allowed, and what was begun is removed from disk.
    const auto endless = Ask({.address = server.address + "/parts", .file = file, .longest = 5});
    Frames(1);
    EXPECT_EQ(endless.Get().problem, "it is too long");
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST_F(WebTest, ADownloadEndsWhenItStandsStillOrIsCancelled) {
    setup.isSimulated = false;  // simulated time waits for each answer
    Restart();
    std::filesystem::create_directories(folder);
    const auto progress = std::make_shared<WebProgress>();
    // For a download the limit is on the time without new bytes. The other one gets no limit here,
    // so that Cancel() is what ends it.
    const auto still =
        Ask({.address = server.address + "/slow", .file = (folder / "still").string(), .timeLimit = 0.3f});
    const auto unwanted =
        Ask({.address = server.address + "/slow", .file = (folder / "unwanted").string(), .progress = progress});
    // Gives up after 500 rounds of 10 ms, about five seconds, so a fault fails the test instead of
    // hanging it. The frames are needed for answers to arrive.
    const auto wait = [this](const auto& isOver) {
        for (int i = 0; i < 500 && !isOver(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Frames(1);
        }
    };
    wait([&] { return progress->received == 5; });
    EXPECT_EQ(progress->size, 10);
    EXPECT_FALSE(unwanted.IsGiven());
    progress->Cancel();
    wait([&] { return unwanted.IsGiven() && still.IsGiven(); });
    EXPECT_EQ(unwanted.Get().problem, "Cancelled");
    EXPECT_EQ(still.Get().problem, "timed out: no more bytes came");
}

TEST_F(WebTest, TheEngineEndsWhileAServerKeepsSilent) {
    // Restart() has to drop this request, as waiting for its limit would take 1000 seconds.
    Ask({.address = server.address + "/never", .timeLimit = 1000});
    Restart();
    const auto answer = Ask({.address = server.address + "/again"});
    Frames(1);
    EXPECT_TRUE(answer.Get().IsGood());
}

}

}

/*
 * Checks the window with the privacy policy against a local web server. Read() puts the server's
 * address into a parameter file, restarts the engine, opens the popup and collects the text of its
 * paragraph labels. The tests cover a complete answer, one that stops halfway and one that is an
 * error.
 */
#include "game/services/PrivacyPolicy.h"

#include "LocalServer.h"
#include "WholeEngine.h"
#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "game/ui/PopupManager.h"

#include <thread>

namespace tests {

using namespace game;

class PrivacyPolicyTest : public WholeEngine {
protected:
    // What stands in its paragraphs, once the text at that address has come or failed.
    std::vector<std::string> Read(const std::string& address) {
        // The file has to be in place before Restart(), so that the new run starts with this
        // address.
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "project-plugin-params-config-and.txt")
            << R"({"parameters": {"privacy_policy_url": ")" + address + "\"}}";
        Restart();
        const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PrivacyPolicy);
        popup->Finish();
        popup->As<PrivacyPolicy>()->Begin();
        Frames(30);
        std::vector<std::string> shown;
        for (const Ref<Label>& label : popup->Owner().FindChild("Window/Body/Text/Paragraphs")->GetAllBelow<Label>())
            shown.push_back(label->text);
        return shown;
    }
};

TEST_F(PrivacyPolicyTest, ItsTextComesFromTheNetAndIsShownLetterByLetter) {
    const LocalServer server(
        [](const std::string&, const LocalServer::Send& send) { send(LocalServer::Good("One <b>b</b>\r\n\r\nTwo")); });
    // Tags stay as they were sent, while the blank line splits the text in two and leaves no line
    // ends in either part.
    EXPECT_EQ(Read(server.address), (std::vector<std::string>{"One <b>b</b>", "Two"}));
}

TEST_F(PrivacyPolicyTest, ABarShowsHowMuchHasCome) {
    // The handler needs the server that it is itself passed to, so it goes through a pointer. That
    // must be set before Read() causes the first request.
    LocalServer* self = nullptr;
    LocalServer server([&self](const std::string&, const LocalServer::Send& send) {
        // Four of the eight bytes announced, then a wait: the bar has to stand at 4 / 8 = 0.5,
        // which a float holds exactly and the loop below can compare.
        send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\nhalf");
        self->Wait();
        send(" of");
    });
    self = &server;
    setup.isSimulated = false;  // such time would wait for the rest
    Read(server.address);
    const Ref<Object> bar = FindObject("Loading");
    for (int tries = 0; bar->FindChild("Value")->Get<Image>()->fillAmount != 0.5f; ++tries) {
        // With 10 milliseconds a try, this gives real time about two seconds before the test fails
        // instead of hanging.
        ASSERT_LT(tries, 200);
        Frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_TRUE(bar->IsActiveInScene());
    // The handler still stands in Wait() and has to be let go before the server is destroyed.
    server.GoOn();
}

TEST_F(PrivacyPolicyTest, ACopyStandsInWhenItCannotBeReached) {
    const LocalServer server(
        [](const std::string&, const LocalServer::Send& send) { send(LocalServer::Good("lost", "404 Not Found")); });
    const auto shown = Read(server.address);
    ASSERT_GT(shown.size(), 0u);
    // The body of an error page must not pass for the policy, so the paragraphs hold other text
    // and the error is told in a label of its own.
    EXPECT_NE(shown[0], "lost");
    EXPECT_FALSE(shown[0].empty());
    EXPECT_EQ(FindObject("PrivacyPolicy")->FindChild("Window/Body/Error/Text")->Get<Label>()->text,
              "Unexpected error occurred.");
}

}

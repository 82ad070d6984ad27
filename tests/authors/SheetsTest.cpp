/*
 * Tests how tables come from a sheet service, whose part a local server plays. AuthManager signs
 * claims with the key in the test's folder and trades them for a token; TSVManager sends that
 * token along when it asks for a sheet, keeps the text in a file and reads it into rows;
 * AutoDownloader works through many such files in a queue. The fixture writes the settings and the
 * parameters but no key, so a test that has to sign in calls WriteKey first.
 */
#include "AuthorsTest.h"

#include "authors/AuthorSettings.h"
#include "authors/sheets/AuthManager.h"
#include "authors/sheets/AutoDownloader.h"
#include "authors/sheets/Requester.h"
#include "authors/sheets/TSVLoader.h"
#include "authors/sheets/TSVManager.h"
#include "engine/core/Assets.h"
#include "engine/core/Base64.h"
#include "engine/core/Settings.h"

#include <openssl/pkcs12.h>
#include <openssl/provider.h>
#include <openssl/rsa.h>

namespace tests {

namespace {

// The key file is closed with it and the settings name it; the two must agree, or nobody can sign
// in.
constexpr const char* password = "abcdefghij";

class SheetsTest : public AuthorsTest {
protected:
    SheetsTest() {
        Value settings = Value::OfKind(Value::Named);
        settings.Add("sheetServer", server.address);
        settings.Add("tokenServer", server.address);
        settings.Add("keyPassword", password);
        settings.Add("defaultDocument", "doc");
        settings.Add("tuningAddress", server.address + "/tuning{0}?gid={0}");
        settings.Add("tuningSheet", "7");
        Write("authors.json", ToJson(settings));
        Write("AuthParams/jwtParams.json",
              R"({"user": "ann", "scope": "sheets", "aud": "here", "keyPath": "AuthParams/key.p12"})");
        pages["/oauth2/v3/token"] = R"({"access_token": "T1"})";
        // The names stand in the second line, below a note. The first has a blank before it and a
        // no-break space after it, which must both go. The cell below the other holds a backslash
        // and an n, not a line break.
        pages["/spreadsheets/export?id=doc&gid=0&exportFormat=tsv"] = "what\t\n id\u00A0\t#IGNORE\n7\ta\\nb\n";
    }
    void WriteKey(bool isOld) {
        // OpenSSL 3 keeps RC2 in its legacy provider, which is held only while this method runs;
        // the tools must get it for themselves when they read the file. The 1 keeps the default
        // provider in use beside it.
        const std::unique_ptr<OSSL_PROVIDER, int (*)(OSSL_PROVIDER*)> oldCiphers(
            OSSL_PROVIDER_try_load(nullptr, "legacy", 1), &OSSL_PROVIDER_unload);
        key.reset(EVP_RSA_gen(2048));
        // With 0, OpenSSL takes the ciphers that are its own choice for new files.
        const int cipher = isOld ? NID_pbe_WithSHA1And40BitRC2_CBC : 0;
        PKCS12* box = PKCS12_create(password, "key", key.get(), nullptr, nullptr, cipher, cipher, 0, 0, 0);
        unsigned char* bytes = nullptr;
        // Given a null pointer, it allocates the buffer itself, so OPENSSL_free has to release it.
        const int size = i2d_PKCS12(box, &bytes);
        Write("AuthParams/key.p12", std::string(reinterpret_cast<char*>(bytes), std::size_t(size)));
        OPENSSL_free(bytes);
        PKCS12_free(box);
    }
    // The claims, when the key's owner has signed them.
    std::string Open(const std::string& jwt) const {
        // A token is head.claims.signature. What is signed is the text before the last dot, still
        // encoded; the claims lie between the two dots.
        const auto first = jwt.find('.'), last = jwt.rfind('.');
        const std::string text = jwt.substr(0, last), signature = Decode(jwt.substr(last + 1));
        const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> check(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
        EVP_DigestVerifyInit(check.get(), nullptr, EVP_sha256(), nullptr, key.get());
        // Only 1 means a good signature: a wrong one gives 0, and other failures may give a
        // negative number.
        const bool isGood =
            EVP_DigestVerify(check.get(), reinterpret_cast<const unsigned char*>(signature.data()), signature.size(),
                             reinterpret_cast<const unsigned char*>(text.data()), text.size()) == 1;
        return isGood ? Decode(text.substr(first + 1)) : "forged";
    }
    // Tokens use the alphabet for addresses, with - for + and _ for /. A text that can't be
    // decoded throws and so fails the test.
    static std::string Decode(std::string text) {
        std::ranges::replace(text, '-', '+');
        std::ranges::replace(text, '_', '/');
        return FromBase64(text).value();
    }

    // The pair that WriteKey made last; Open checks signatures against it.
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key{nullptr, &EVP_PKEY_free};
};

TEST_F(SheetsTest, TheServiceAccountSignsInOnceAndBringsATable) {
    // Both kinds of key file must open. The second round has to sign in again, which works because
    // the end of the first lets its token expire.
    for (const bool isOld : {true, false}) {
        WriteKey(isOld);
        requests.clear();
        StartTools();
        TSVManager& manager = global<TSVManager>();
        manager.Load();
        ASSERT_EQ(WaitFor(manager.DownloadTSV("testfile")).Failure(), "");
        // The token first, then the sheet.
        ASSERT_EQ(requests.size(), 2u);
        const std::string form = requests[0].substr(requests[0].find("\r\n\r\n") + 4);
        EXPECT_TRUE(form.starts_with("grant_type=urn%3Aietf%3Aparams%3Aoauth%3Agrant-type%3Ajwt-bearer&assertion="));
        const auto now = (long long)(global<Clock>().utc);
        // The signed text is the last part of the form, so all that follows the 10 characters of
        // `assertion=` belongs to it. The claims hold for 3600 seconds from now.
        EXPECT_EQ(Open(form.substr(form.find("assertion=") + 10)),
                  R"({"iss":"ann","scope":"sheets","aud":"here","exp":)" + std::to_string(now + 3600) + R"(,"iat":)" +
                      std::to_string(now) + "}");
        EXPECT_NE(requests[1].find("Authorization: Bearer T1\r\n"), std::string::npos) << requests[1];

        const auto table = manager.LoadTSV("testfile");
        ASSERT_TRUE(table && table->Count() == 1);
        EXPECT_EQ(table->Keys(), (std::vector<std::string>{"id", "#IGNORE"}));
        EXPECT_EQ((*table)[0].GetText("#IGNORE"), "a\\nb");

        StartTools();  // the token is kept for an hour
        global<TSVManager>().Load();
        WaitFor(global<TSVManager>().DownloadTSV("testfile"));
        // Only the sheet was asked for again, so the new engine has found the token among the
        // settings.
        EXPECT_EQ(requests.size(), 3u);
        // A single frame of 3600 seconds takes the clock to the token's end; it must then be gone
        // from the settings as well.
        Frames(1, 3600);
        EXPECT_EQ(global<AuthManager>().Status(), AuthManager::AuthStatus::AuthExpired);
        EXPECT_FALSE(global<Settings>().Has("AccessToken"));
    }
}

TEST_F(SheetsTest, WhatCanNotBeBroughtIsAFailure) {
    WriteKey(false);
    const std::string sheet = "/spreadsheets/export?id=doc&gid=0&exportFormat=tsv";
    // Each case spoils one thing and names the failure that the caller gets. Where signing in
    // fails, the caller hears only of the time that ran out, and the reason stands with
    // AuthManager.
    struct Case {
        std::string what, failure;
        std::function<void()> spoil;
        double seconds = 0;       // at least
        std::string reason = "";  // why nobody could sign in
    };
    const std::string good = pages[sheet], params = Read("AuthParams/jwtParams.json");
    // The order matters, because only the sheet and the network are put back between cases. The
    // answer without a token and the damaged key stay for those that follow; their own reasons
    // still show, since the parameters are looked at before the key, and the key before the server
    // is asked.
    const Case cases[] = {
        {"no network", "No net", [] { global<Device>().network = Device::Network::None; }},
        {"no such sheet", "the server answers 404", [&] { pages.erase(sheet); }},
        {"a page to log in", "the server sent a page, not a table", [&] { pages[sheet] = "<!DOCTYPE html>"; }},
        {"a refused token", "the server answers 401", [&] { pages[sheet] = "401"; }},
        {"no token", "Timed out authing", [&] { pages["/oauth2/v3/token"] = "{}"; }, 12, "No token returned:\n{}"},
        {"another key", "Timed out authing", [&] { Write("AuthParams/key.p12", "x"); }, 12,
         "the key file is damaged, or has another password"},
        {"damaged parameters", "Timed out authing", [&] { Write("AuthParams/jwtParams.json", "{user"); }, 12,
         "No JWT params"},
        {"no parameters", "Timed out authing", [&] { std::filesystem::remove(folder / "AuthParams/jwtParams.json"); },
         12, "No JWT params"},
    };
    for (const Case& it : cases) {
        pages[sheet] = good;
        // A token left from the case before would hide a failure to sign in.
        global<AuthManager>().ClearToken();
        global<TSVManager>().Load();
        it.spoil();
        const double start = global<Clock>().realTime;
        EXPECT_EQ(WaitFor(global<TSVManager>().DownloadTSV("testfile")).Failure(), it.failure) << it.what;
        // Time on the engine's clock: signing in is given up after about 12 seconds, while the
        // other failures are told at once.
        EXPECT_NEAR(global<Clock>().realTime - start, it.seconds, 1) << it.what;
        if (!it.reason.empty()) EXPECT_EQ(global<AuthManager>().AuthFailureReason(), it.reason) << it.what;
        EXPECT_EQ(global<TSVManager>().files.tsvs.Find("testfile")->status, FileUpdateStatus::Error) << it.what;
        // Read gives `none` for a missing file: a failed download must not leave its answer behind
        // as a table.
        EXPECT_EQ(Read("TSV/testfile.txt"), "none") << it.what;
        EXPECT_EQ(global<Requester>().ActiveRequestCount(), 0) << it.what;
        global<Device>().network = Device::Network::Local;
    }
}

// The 401 must make the tools drop their token, though its hour isn't over; otherwise the second
// download would send T1 again.
TEST_F(SheetsTest, ARefusedTokenMakesWayForANewOne) {
    WriteKey(false);
    const std::string sheet = "/spreadsheets/export?id=doc&gid=0&exportFormat=tsv", good = pages[sheet];
    global<TSVManager>().Load();
    pages[sheet] = "401";
    WaitFor(global<TSVManager>().DownloadTSV("testfile"));
    pages[sheet] = good;
    pages["/oauth2/v3/token"] = R"({"access_token": "T2"})";
    EXPECT_EQ(WaitFor(global<TSVManager>().DownloadTSV("testfile")).Failure(), "");
    EXPECT_NE(requests.back().find("Authorization: Bearer T2\r\n"), std::string::npos) << requests.back();
}

TEST_F(SheetsTest, TheQueueWaitsWhenTheServiceWantsIt) {
    WriteKey(false);
    TSVManager& manager = global<TSVManager>();
    manager.Load();
    // Takes the table that is there by default out of the list, so that QueueAll finds just the
    // three below.
    manager.RemoveTSVDefinition("testfile");
    for (const char* name : {"a", "b", "c"}) {
        manager.AddTSVDefinition({.internalName = name, .id = "doc", .gid = name});
        pages[std::string("/spreadsheets/export?id=doc&gid=") + name + "&exportFormat=tsv"] = name;
    }
    const std::string second = "/spreadsheets/export?id=doc&gid=b&exportFormat=tsv";
    // 429 means too many requests. The queue doesn't count it as a result but keeps the file and
    // waits.
    pages[second] = "429";
    AutoDownloader& downloader = global<AutoDownloader>();
    downloader.QueueAll();
    // This one is already in the queue, so the count stays 3.
    downloader.QueueFile("a");
    EXPECT_EQ(downloader.QueuedFileCount(), 3);
    Frames(50);
    EXPECT_EQ(Read("TSV/a.txt"), "a");
    EXPECT_TRUE(downloader.IsActive());
    // Emptying the queue and filling it again must not end the wait that the service asked for.
    downloader.StopDownloadingAll();
    Frames(1);
    downloader.QueueFile("b");
    downloader.QueueFile("c");
    EXPECT_GT(downloader.DownloadCooldownTime(), 1) << "nobody gets around the wait";
    EXPECT_EQ(downloader.GetQueuePosition("b"), 0);
    EXPECT_TRUE(downloader.GetDebugInfo().ends_with("Queue: [b,\n, c,\n]\n\n"
                                                    "Finished files: [[FinishedFile: name=a, result=Success],\n]"))
        << downloader.GetDebugInfo();
    // Unlike 429, this is a final answer: b is finished with an error, and the queue stops with c
    // still in it until Resume.
    pages[second] = "404";
    downloader.ForceSkipDelay();
    Frames(5);
    EXPECT_FALSE(downloader.IsActive()) << "another failure stops the queue";
    EXPECT_TRUE(downloader.ContainsFile("c"));
    downloader.Resume();
    Frames(20);
    std::string results;
    for (const auto& [name, result] : downloader.finishedFiles) results += name + ": " + result + "\n";
    EXPECT_EQ(results, "a: Success\nb: Error - the server answers 404\nc: Success\n");
    EXPECT_FALSE(downloader.IsDelayActive()) << "nothing is to come";
    EXPECT_TRUE(downloader.GetDebugInfo().starts_with("Current file: [TSVFile: displayName=, internalName=c, id=doc, "
                                                      "gid=c, modifiedDate="))
        << downloader.GetDebugInfo();

    downloader.QueueFile("a");
    downloader.QueueFile("c");
    // Cancelling the file whose turn it is stops the queue too; c keeps its place but isn't begun.
    downloader.CancelFile("a");
    Frames(30);
    EXPECT_FALSE(downloader.IsActive());
    EXPECT_TRUE(downloader.ContainsFile("c"));
    downloader.QueueFile("b");
    EXPECT_EQ(downloader.CurrentFile(), "b") << "what is asked for now comes before what was left";
    EXPECT_EQ(downloader.GetQueuePosition("b"), 1);
    downloader.StopDownloadingAll();
    EXPECT_FALSE(downloader.HasFilesToDownload());
}

TEST_F(SheetsTest, TheWindowShowsThem) {
    // The scene and its window lie among the tools' own assets, which the test's engine doesn't
    // look through by itself.
    global<Assets>().folders.push_back("tools/authors/assets");
    global<Scenes>().Load("GunPage");
    global<TSVManager>().Load();
    Frames(3);
    // The panel is the last component of its object. Its field is set by name, as no type here
    // declares it, and the field must be a bool for the cast to hold. Frames run both before and
    // after, so the window is tried closed and open.
    Component& panel = *FindObject("Tables")->GetAll<Component>().back();
    *static_cast<bool*>(FindField(panel.GetType(), &panel, "isOpen").Place()) = true;
    Frames(3);
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(SheetsTest, ListsAndNamesLeadNowhereElse) {
    TSVManager& manager = global<TSVManager>();
    manager.Load();
    // A table's name becomes the name of a file, so one that leads out of the folder is refused.
    EXPECT_THROW(manager.AddTSVDefinition({.internalName = "../../guns"}), std::runtime_error);
    manager.SaveTSV("testfile", "x");
    // This name isn't in the list, but ClearCache removes its file as well: the result is twice
    // the `none` of a missing file.
    manager.SaveTSV("removed", "x");
    manager.ClearCache();
    EXPECT_EQ(Read("TSV/testfile.txt") + Read("TSV/removed.txt"), "nonenone");
    EXPECT_EQ(manager.files.tsvs.Count(), 1) << "the list stays";

    // The tables now lie in a folder beside the test's own. A mere comparison of how the two paths
    // begin would take it for a part of that folder; ClearCache must leave its files alone.
    Write("authors.json",
          R"({"tables": "../)" + folder.filename().string() + R"(-other"})");  // begins with the same name
    StartTools();
    global<TSVManager>().Load();
    global<TSVManager>().SaveTSV("testfile", "x");
    global<TSVManager>().ClearCache();
    const std::string other = folder.string() + "-other";
    EXPECT_EQ(ReadAllText(other + "/testfile.txt"), "x");
    // It lies outside the test's folder, so the test removes it itself.
    std::filesystem::remove_all(other);
}

TEST_F(SheetsTest, AFaultInAWrittenFileNamesIt) {
    // Writes the file, starts the tools anew and gives the message with which Load fails, or
    // `none`.
    const auto faultOf = [this](const std::string& file, const std::string& text) -> std::string {
        Write(file, text);
        StartTools();
        try {
            global<TSVManager>().Load();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_TRUE(faultOf("TSV/tsvcfg.json", "{spreadsheetId").starts_with("tsvcfg.json: "));
    // The list damaged by the call before is still there, yet the message names the settings: they
    // are read first.
    EXPECT_TRUE(faultOf("authors.json", "{tables").starts_with("authors.json: "));
}

TEST_F(SheetsTest, TheLineWithTheNamesIsCountedFromOne) {
    Write("TSV/a.txt", "first\nsecond\nthird\n");
    // 1 is the first line; 0 and -1 both stand for the usual place, the second line.
    const std::pair<int, const char*> cases[] = {{1, "first"}, {-1, "second"}, {0, "second"}};
    for (const auto& [row, name] : cases) {
        Write("TSV/tsvcfg.json", R"({"tsvs": {"a": {"descriptorRow": )" + std::to_string(row) + "}}}");
        global<TSVManager>().Load();
        EXPECT_EQ(global<TSVManager>().LoadTSV("a")->Keys(), std::vector<std::string>{name}) << row;
    }
}

TEST_F(SheetsTest, TablesOfTheOlderForm) {
    // Three lines precede the names, one of them empty. The row that starts with x is left out,
    // since its id is no number, and `price` finds the column Price.
    const auto rows = TSVLoader::LoadFile("first\r\n\r\nsecond\r\nid\tPrice\t\tparts\r\nx\t1\r\n7\t2.5\t\t4;5\r\n");
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].ID, 7);
    EXPECT_EQ(rows[0].GetFloat("price"), 2.5f);
    EXPECT_EQ(rows[0].GetString("Name 2"), "0");
    EXPECT_EQ(rows[0].GetInts("parts", ';'), (std::vector{4, 5}));
    // There are just two parts, so 9 is past the end and the last one, 5, is given.
    EXPECT_EQ(rows[0].GetIntFromSplit("parts", 9, ';'), 5);

    // The sheet's 7 has replaced both places marked {0} in the address.
    pages["/tuning7?gid=7"] = "key\tval\n";
    EXPECT_TRUE(WaitFor(global<TSVLoader>().LoadFromWWW(AuthorSettings::Get().tuningAddress,
                                                        AuthorSettings::Get().tuningSheet, "values.tsv"))
                    .IsGood());
    // The text is kept with the ending txt, though tsv was asked for.
    EXPECT_EQ(Read("values.txt"), "key\tval\n");
    EXPECT_FALSE(WaitFor(global<TSVLoader>().LoadFromWWW(server.address + "/none", "", "none.tsv")).IsGood());
    EXPECT_EQ(Read("none.txt"), "none");
}

}

}

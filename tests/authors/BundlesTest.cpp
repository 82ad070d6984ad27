/*
 * Tests how bundles of assets are listed, fetched, cached and shown, against a web server inside
 * the test. The fixture holds the list in `config` and what the server answers in `pages`: Add
 * enters a bundle with the checksum of its page, Publish turns the list into a page, and Start
 * starts the tools anew and brings that list. A page therefore comes before its Add, and a change
 * of `config` reaches the server only by the next Publish. The test's folder outlasts a Start, so
 * a test can see what the next run of the program finds.
 */
#include "AuthorsTest.h"

#include "authors/PropertyData.h"
#include "authors/bundles/AssetBundleManager.h"
#include "authors/bundles/BundleDownloader.h"
#include "authors/bundles/DebugBundleItemList.h"
#include "authors/bundles/DownloadAssistant.h"
#include "authors/bundles/GunPageBundleManager.h"

#include <zlib.h>

namespace tests {

namespace {

// From the beginning the list has guns/common and guns/gun1asset, which needs it. The same
// template is named Own in the test's folder and Fetched in the bundle, so a name tells where an
// asset came from.
class BundlesTest : public AuthorsTest {
protected:
    BundlesTest() {
        Write("authors.json", R"({"bundleConfig": ")" + server.address + R"(/list.json"})");
        Write("templates/PostGameWeapon1.yaml", "name: Own");
        Write("templates/PostGameWeapon2.yaml", "name: Own");
        pages["/guns/common"] = "metal: {name: Metal}";
        pages["/guns/gun1asset"] = "PostGameWeapon1: {name: Fetched}";
        config.mainUrl = server.address;
        Add("guns/common", {});
        Add("guns/gun1asset", {"guns/common"});
        Publish(1);
    }
    // The checksum is that of the page as it stands now; a page changed later no longer fits its
    // entry. An id without a page gets an empty one here, because operator[] makes it, and the
    // server then answers with an empty body and not with 404. An entry that exists is replaced
    // whole, and its version is 1 again.
    void Add(const std::string& id, const std::vector<std::string>& deps) {
        const std::string& text = pages["/" + id];
        const auto crc = crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
        config.bundleInfos[id] = {
            .id = id, .version = 1, .sizeInKB = 2048, .crc = unsigned(crc), .tags = {"initial"}, .deps = deps};
    }
    // The page is a text made at this moment, so later changes of `config` need another Publish.
    void Publish(int version) {
        config.configVersion = version;
        pages["/list.json"] = config.ToJson();
    }
    // Forgets the request for the list, so that tests count only what comes after it. The manager
    // belongs to the engine just started; callers take it anew after each Start.
    AssetBundleManager& Start() {
        StartTools();
        global<AssetBundleManager>().LoadSavedConfig();
        EXPECT_TRUE(WaitFor(global<AssetBundleManager>().DownloadConfigFile()));
        requests.clear();
        return global<AssetBundleManager>();
    }
    // For 1 this asks guns/gun1asset for PostGameWeapon1. While the bundle isn't loaded, the
    // template of the same name in the folder is the answer.
    std::string NameOfGun(int gunID) {
        const std::string number = std::to_string(gunID);
        return global<AssetBundleManager>()
            .GetAssetFromBundle("guns/gun" + number + "asset", "PostGameWeapon" + number)
            ->name;
    }

    AssetBundleConfig config;
};

// Goes through the life of a bundle: not there, fetched with what it needs, found in the cache by
// the next run, outdated by a newer list, and at last removed.
TEST_F(BundlesTest, ABundleComesOnceWithAllThatItNeeds) {
    AssetBundleManager* manager = &Start();
    // The sum is that of guns/gun1asset alone: the unknown name adds nothing, and neither does
    // guns/common, though it is needed.
    EXPECT_EQ(manager->GetTotalSizeInKBForBundles({"guns/gun1asset", "none"}, true), 2048);
    EXPECT_FALSE(manager->IsCached("guns/gun1asset"));
    EXPECT_TRUE(manager->IsCached("guns/gun2asset")) << "what the list doesn't name comes with the game";
    EXPECT_EQ(NameOfGun(1), "Own");
    EXPECT_EQ(WaitFor(manager->LoadAssetBundle("guns/gun1asset")), "");
    // One call makes two requests, and what is needed comes before the bundle that needs it.
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(LocalServer::PathOf(requests[0]), "/guns/common");
    EXPECT_EQ(NameOfGun(1), "Fetched");
    EXPECT_EQ(NameOfGun(2), "Own");

    // A new engine has loaded nothing yet, but the files of the last one are still in the folder,
    // so the server isn't asked.
    manager = &Start();
    EXPECT_EQ(WaitFor(manager->LoadAssetBundle("guns/gun1asset")), "");
    EXPECT_TRUE(requests.empty());

    // The page and its checksum stay as they were; the higher version alone makes the cached copy
    // count as missing.
    config.bundleInfos["guns/gun1asset"].version = 2;
    Publish(2);
    manager = &Start();
    EXPECT_FALSE(manager->IsCached("guns/gun1asset"));
    // The outdated file still counts until DestroyOldAssets takes it away; then the written list
    // names guns/common alone.
    EXPECT_EQ(manager->GetDownloadedFiles().size(), 2u);
    manager->DestroyOldAssets(true);
    EXPECT_EQ(Read("downloaded_bundles.txt"),
              R"([{"url":")" + server.address + R"(/guns/common","bundleName":"guns/common","versionsArray":[1]}])");
    EXPECT_FALSE(BundleCache::Has("guns/gun1asset", 1));
}

TEST_F(BundlesTest, AServerOfOnesOwnTakesThePlaceOfTheLists) {
    // Nobody is expected to listen at port 1, so a load by the list's own address fails.
    config.mainUrl = "http://127.0.0.1:1";
    Publish(2);
    EXPECT_NE(WaitFor(Start().LoadAssetBundle("guns/common")), "");
    // The blank and the line break around the address must not become part of it.
    Write("AssetBundleServerURL.txt", " " + server.address + "\n");
    EXPECT_EQ(WaitFor(Start().LoadAssetBundle("guns/common")), "");
    // A newer list moves the one of version 2 to config-old.txt, where its address can be read.
    // The quotation mark in the text looked for ends the port: without it, the test server's own
    // port, such as 12345, would match as well.
    Publish(3);
    Start();
    EXPECT_NE(Read("config-old.txt").find("127.0.0.1:1\""), std::string::npos) << "the list itself stays as it was";
}

TEST_F(BundlesTest, WhatCanNotBeLoadedIsAFailure) {
    // Local bundles are looked for in AssetBundles/LocalBundles: `own` has its file there, `local`
    // has none.
    config.bundleInfos["local"] = {.id = "local", .version = 1, .isLocal = true};
    config.bundleInfos["own"] = {.id = "own", .version = 1, .isLocal = true};
    Write("AssetBundles/LocalBundles/own.yaml", "a: {name: Good}");
    // The entry has no checksum, so any text gets as far as the parser, and the page can be mended
    // below without a new list.
    config.bundleInfos["damaged"] = {.id = "damaged", .version = 1};
    // The bundle names itself among what it needs. Loading it must come to an end and not wait for
    // itself; it ends with 404, as there is no page for it.
    config.bundleInfos["circle"] = {
        .id = "circle", .version = 1, .deps = std::vector<std::string>{"circle", "guns/common"}};
    pages["/damaged"] = std::string(100'000, '[');
    // For YAML the blank changes nothing, but the checksum that Add took no longer fits.
    pages["/guns/gun1asset"] += " ";
    Publish(2);
    AssetBundleManager& manager = Start();
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("guns/gun1asset")), "its checksum is wrong");
    EXPECT_FALSE(manager.IsCached("guns/gun1asset"));
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("local")), "No local bundle");
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("own")), "");
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("damaged")), "line 1: too many values inside each other");
    // Neither the two that failed nor the local one, which was loaded from its own folder, count
    // as downloaded.
    EXPECT_EQ(manager.GetDownloadedFiles().size(), 1u) << "only guns/common is there";
    pages["/damaged"] = "a: {name: Good}";
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("damaged")), "") << "it is brought anew";
    EXPECT_EQ(WaitFor(manager.LoadAssetBundle("circle")), "the server answers 404");
    // What was needed stands first in the history, with its own result, though only the other was
    // asked for.
    EXPECT_NE(manager.GetHistoryString().find("guns/common OK,\n\tguns/gun1asset ERROR: its checksum is wrong,\n"),
              std::string::npos)
        << manager.GetHistoryString();
}

TEST_F(BundlesTest, TheNewestListHoldsAndTheOneBeforeIsKept) {
    Start();
    // An error, a text that isn't JSON, JSON without a list, and a list with an id that leads out
    // of the folder. The last has the higher version 9, so it is not refused for being old. After
    // each, version 1 must still hold.
    for (const char* faulty : {"404", "<html>", "null", R"({"configVersion": 9, "bundleInfos": {"../x": {}}})"}) {
        pages["/list.json"] = faulty;
        EXPECT_FALSE(WaitFor(global<AssetBundleManager>().DownloadConfigFile())) << faulty;
        EXPECT_EQ(global<AssetBundleManager>().GetConfig().configVersion, 1);
    }
    // The list before has version 1, which is below the minimum that this one sets.
    config.minimalConfigVersion = 2;
    Publish(2);
    AssetBundleManager& manager = Start();
    EXPECT_EQ(manager.GetConfig().configVersion, 2);
    EXPECT_TRUE(manager.IsBlockConfig());
    EXPECT_TRUE(manager.LoadOldConfig());
    EXPECT_EQ(manager.GetConfig().configVersion, 1);
    // The way back doesn't bar the newer list: the next download brings version 2 again.
    EXPECT_TRUE(WaitFor(manager.DownloadConfigFile()));
    EXPECT_EQ(manager.GetConfig().configVersion, 2);
    // Going back and forth must not put version 2 in the place of the older list.
    EXPECT_TRUE(manager.LoadOldConfig());
    EXPECT_EQ(manager.GetConfig().configVersion, 1) << "also after a second way back";
    // Only one of the two copies is changed, so they no longer agree and the old list is refused.
    // Once it is deleted, LoadOldConfig succeeds again, with version 0.
    Write("config-old.txt", "{}");
    EXPECT_FALSE(manager.LoadOldConfig()) << "its two copies differ";
    manager.DeleteOldConfig();
    EXPECT_TRUE(manager.LoadOldConfig());
    EXPECT_EQ(manager.GetConfig().configVersion, 0) << "the program's own";
}

// Merging goes entry by entry. For guns/common version 1 beats the other's 0 and stays; for
// guns/gun1asset the other's 2 beats 1; `new` is simply added. The version and the main address
// come from the other list.
TEST_F(BundlesTest, ABundlesNewerEntryHolds) {
    AssetBundleConfig other;
    other.mainUrl = "https://other";
    other.configVersion = 9;
    other.bundleInfos["guns/common"] = {.id = "guns/common", .version = 0, .crc = 7};
    other.bundleInfos["guns/gun1asset"] = {.id = "guns/gun1asset", .version = 2, .crc = 7};
    other.bundleInfos["new"] = {.id = "new", .url = "https://elsewhere/new"};
    config.MergeWith(other);
    EXPECT_EQ(config.configVersion, 9);
    EXPECT_NE(config.bundleInfos["guns/common"].crc, 7u);
    EXPECT_EQ(config.bundleInfos["guns/gun1asset"].crc, 7u);
    // The entry that was kept follows the new main address too, for an address is put together
    // when it is asked for. An entry with an address of its own doesn't use the main one.
    EXPECT_EQ(config.GetUrl("guns/common"), "https://other/guns/common");
    EXPECT_EQ(config.GetUrl("new"), "https://elsewhere/new");
}

// Start isn't called here: the downloader itself has to bring the list before it can know which
// bundles are needed.
TEST_F(BundlesTest, WhatIsNeededFromTheBeginningComesWithTheNewestList) {
    Write("templates/Weapon1Prefab.yaml", "name: Gun");
    Write("templates/cube.yaml", "name: Cube");
    const auto downloader = NewObject("Downloader")->Add<BundleDownloader>();
    AssetBundleManager& manager = global<AssetBundleManager>();
    // True if the last callback came within 20 frames. A download that is refused gives false and
    // doesn't hang the test.
    const auto comes = [&] {
        bool isThere = false;
        downloader->Start(downloader->LoadBundles(true, {nullptr, [&] { isThere = true; }}));
        Frames(20);
        return isThere;
    };
    EXPECT_TRUE(comes());
    EXPECT_TRUE(manager.GetBundleInfo("guns/gun1asset") && manager.IsCached("guns/gun1asset"));
    // Emptied before each further try, or there would be nothing left to bring.
    manager.ClearCache();
    EXPECT_FALSE(manager.IsCached("guns/gun1asset"));
    // The leave is given while the network costs nothing, and yet this download uses it up; so the
    // try by the carrier's network below starts without one.
    downloader->allowedDownloadViaCarrier = true;
    EXPECT_TRUE(comes());
    manager.ClearCache();
    global<Device>().network = Device::Network::Carrier;
    EXPECT_FALSE(comes()) << "not by a network that is paid for: each leave is for one download";
    downloader->allowedDownloadViaCarrier = true;
    EXPECT_TRUE(comes());
    global<Device>().network = Device::Network::Local;
    manager.ClearCache();
    // The bundles' own pages are still there; only the list can't be renewed.
    pages["/list.json"] = "404";
    EXPECT_TRUE(comes()) << "by the list that is there";

    // Makes the two objects from the templates written above, and the bundle is let go afterwards.
    // Its file stays in the cache, so its progress is still 1.
    downloader->LoadSomeAssetFromBundleAction();
    Frames(20);
    EXPECT_TRUE(FindObject("Gun"));
    EXPECT_EQ(FindObject("Cube")->scale.x, 100);
    EXPECT_FALSE(manager.GetAssetBundle("guns/gun1asset")) << "it is unloaded";
    EXPECT_EQ(manager.DownloadProgress("guns/gun1asset"), 1) << "though it has come";
    // Deleting what another bundle needs leaves that other one in the cache.
    manager.DeleteAssetBundle("guns/common");
    EXPECT_FALSE(manager.IsCached("guns/common"));
    EXPECT_TRUE(manager.IsCached("guns/gun1asset"));
}

// Leads one page through its states: no network, a failed download, a second try that succeeds,
// and a change to another rifle while the panel is open.
TEST_F(BundlesTest, APageShowsRiflesFromTheirBundles) {
    // This rifle is in the list but is not fetched in this test, so the page has something to
    // offer further down.
    Add("guns/gun3asset", {"guns/common"});
    Publish(2);
    Start();
    Write("scenes/Page.yaml",
          "- {name: Download, active: no, DownloadAssistant: {}}\n- name: Stand\n"
          "- {name: Page, GunPageBundleManager: {stand: ../Stand, downloadAssistant: ../Download}}\n");
    // Set before the scene loads, so that the page's first look already finds no network.
    global<Device>().network = Device::Network::None;
    global<Scenes>().Load("Page");
    Frames(3);
    // The names are joined without a gap: two models on show at once would give such as OwnFetched
    // and fail the comparison.
    const auto shown = [] {
        std::string names;
        for (const auto& model : FindObject("Stand")->Children())
            if (model->IsActive()) names += model->name;
        return names;
    };
    const auto panel = Find<DownloadAssistant>();
    ASSERT_TRUE(panel);
    EXPECT_TRUE(panel->GetText().starts_with("NoInternet ")) << panel->GetText();
    EXPECT_EQ(shown(), "");
    global<Device>().network = Device::Network::Local;
    // While guns/common can't be had, a rifle that the list doesn't name must still appear. The
    // body is kept aside, because only the very same text fits the checksum in the list.
    const std::string common = std::exchange(pages["/guns/common"], "404");
    const auto page = Find<GunPageBundleManager>();
    page->CheckStatus(2);
    Frames(15);
    EXPECT_EQ(shown(), "Own") << "what comes with the game needs no server";
    pages["/guns/common"] = common;
    // Asking again is enough for a new try; the earlier failure isn't final.
    page->CheckStatus(1);
    Frames(15);
    EXPECT_EQ(shown(), "Fetched");
    EXPECT_FALSE(panel->Owner().IsActive());
    page->CheckStatus(2);
    Frames(5);
    EXPECT_EQ(shown(), "Own");
    global<Device>().network = Device::Network::None;
    page->CheckStatus(3);
    Frames(5);
    EXPECT_TRUE(panel->Owner().IsActive());
    page->CheckStatus(2);
    EXPECT_FALSE(panel->Owner().IsActive());  // it would offer the other one
    page->CheckStatus(3);
    Frames(3);
    // The panel is an object beside the page, so it doesn't vanish with it by itself; the page has
    // to hide it and to bring it back.
    page->Owner().SetActive(false);
    EXPECT_FALSE(panel->Owner().IsActive());
    page->Owner().SetActive(true);
    EXPECT_TRUE(panel->Owner().IsActive()) << "the page goes on where it was";

    global<AssetBundleManager>().DebugListToggle(true);
    Frames(2);
    // Only what is in the cache is listed, hence no third rifle. ClearCache empties the list at
    // once, without a frame in between.
    EXPECT_EQ(Find<DebugBundleItemList>()->items, (std::vector<std::string>{"guns/common", "guns/gun1asset"}));
    global<AssetBundleManager>().ClearCache();
    EXPECT_TRUE(Find<DebugBundleItemList>()->items.empty());
    EXPECT_TRUE(Faults().empty());
}

TEST_F(BundlesTest, ARifleWhoseBundleHasLeftTheCacheIsOfferedAgain) {
    AssetBundleManager& manager = Start();
    WaitFor(manager.LoadAssetBundle("guns/gun1asset"));
    const auto element = std::make_shared<GunBundleElement>();
    element->Init(0, "guns/gun1asset", "PostGameWeapon1");
    // The element was set up while the bundle was in the cache. CheckStatus must look again, or it
    // would go on with a file that is gone.
    manager.ClearCache();
    global<Device>().network = Device::Network::None;
    const auto panel = NewObject("Download")->Add<DownloadAssistant>();
    element->CheckStatus(true, panel);
    Frames(3);
    EXPECT_TRUE(panel->Owner().IsActive());
}

// The scene shows rifle 2, which comes with the game, so of the two bundles tagged `initial` the
// page itself brings only guns/common.
TEST_F(BundlesTest, APageOffersAllThatIsNeededFromTheBeginning) {
    StartTools();
    Write(
        "scenes/Page.yaml",
        "- {name: Download, active: no, DownloadAssistant: {}}\n- name: Stand\n"
        "- {name: Needed, active: no, DownloadAssistantTier: {}}\n- name: Page\n  BundleDownloader: {}\n"
        "  GunPageBundleManager: {stand: ../Stand, downloadAssistant: ../Download, needed: ../Needed, shownGun: 2}\n");
    global<Scenes>().Load("Page");
    Frames(10);
    const AssetBundleManager& manager = global<AssetBundleManager>();
    const auto panel = FindObject("Needed")->Get<DownloadAssistantTier>();
    ASSERT_TRUE(panel->Owner().IsActive());
    // One bundle is left: 2048 KB are 2048 * 1024 = 2,097,152 bytes, which counted by thousands
    // are 2.10MB. With both to come it would be 4.19MB.
    EXPECT_TRUE(panel->GetText().starts_with("Download 2.10MB ")) << "the rifle on show has brought the other half";
    panel->UserDownload();
    Frames(20);
    EXPECT_FALSE(panel->Owner().IsActive());
    EXPECT_TRUE(manager.IsCached("guns/common") && manager.IsCached("guns/gun1asset"));

    // With the cache empty and rifle 3 chosen, the page brings guns/common again, and the same
    // 2.10MB of guns/gun1asset are left to offer.
    global<AssetBundleManager>().ClearCache();
    Find<GunPageBundleManager>()->CheckStatus(3);  // brings only what all rifles need
    Frames(20);
    EXPECT_TRUE(panel->Owner().IsActive());
    EXPECT_TRUE(panel->GetText().starts_with("Download 2.10MB ")) << panel->GetText();
    EXPECT_TRUE(Faults().empty());
}

// The first version is in the cache and the tools still hold the first list when the second is
// published. The page must end with the newer rifle without a restart.
TEST_F(BundlesTest, APageFollowsTheNewestListAndWhatOthersHaveBrought) {
    WaitFor(Start().LoadAssetBundle("guns/gun1asset"));
    pages["/guns/gun1asset"] = "PostGameWeapon1: {name: Newer}";
    Add("guns/gun1asset", {"guns/common"});
    // Add has written the entry anew with version 1, so this has to follow it.
    config.bundleInfos["guns/gun1asset"].version = 2;
    Publish(2);
    Write("scenes/Page.yaml",
          "- {name: Download, active: no, DownloadAssistant: {}}\n- name: Stand\n"
          "- {name: Needed, active: no, DownloadAssistantTier: {}}\n- name: Page\n  BundleDownloader: {}\n"
          "  GunPageBundleManager: {stand: ../Stand, downloadAssistant: ../Download, needed: ../Needed}\n");
    global<Scenes>().Load("Page");
    Frames(30);
    // The newer model takes the older one's place and doesn't stand beside it.
    ASSERT_EQ(FindObject("Stand")->Children().size(), 1u);
    EXPECT_EQ(FindObject("Stand")->Children()[0]->name, "Newer");
    EXPECT_FALSE(FindObject("Needed")) << "the page has brought it";
    EXPECT_TRUE(Faults().empty());
}

TEST_F(BundlesTest, AStandstillIsToldAndTheDownloadCanBeCancelled) {
    setup.isSimulated = false;  // simulated time waits for each answer
    // Declared before the server, so that it outlives the threads that use it. The first answer
    // promises 20 bytes, sends 10 and then stands still; later ones bring all 20, and their text
    // fits the checksum that Add took.
    bool isFirst = true;
    LocalServer slow([&](const std::string&, const LocalServer::Send& send) {
        if (!std::exchange(isFirst, false)) return send(LocalServer::Good("metal: {name: Metal}"));
        send("HTTP/1.1 200 OK\r\nContent-Length: 20\r\n\r\nmetal: {na");
        slow.Wait();
    });
    StartTools();
    AssetBundleManager& manager = global<AssetBundleManager>();
    config.mainUrl = slow.address;
    // With no size in the list, the half awaited below comes from the answer itself: 10 bytes of
    // the 20 it promised.
    config.bundleInfos["guns/common"].sizeInKB = 0;
    manager.SetConfig(config);
    int hangs = 0;
    manager.DownloadHangedEvent.Add(nullptr, [&](std::string) { ++hangs; });
    const auto panel = NewObject("Download")->Add<DownloadAssistant>();
    panel->SetDownloadBundle("guns/common");
    panel->StartDownloading();
    // The panel, the test and the element all want the same bundle and share one download. A
    // second request would have got the whole answer at once.
    const auto end = manager.LoadAssetBundle("guns/common");
    const auto element = std::make_shared<GunBundleElement>();
    element->Init(0, "guns/common", "metal");
    element->CheckStatus(true, nullptr);
    // Real time has to pass for the server's threads, and frames for the engine. After 500 rounds
    // it gives up, so that a fault shows in the checks below and not as a test without end.
    const auto wait = [this](const auto& isOver) {
        for (int i = 0; i < 500 && !isOver(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Frames(1);
        }
    };
    wait([&] { return manager.DownloadProgress("guns/common") == 0.5f; });
    Frames(1);
    EXPECT_NE(panel->GetText().find("50%"), std::string::npos) << panel->GetText();
    // The standstill goes on for all these frames, but it must be told once and not in each of
    // them.
    Frames(110);
    EXPECT_EQ(hangs, 1);
    manager.CancelAllDownloads();
    // Asked for in the same frame as the cancelling: it must begin a new download and not share
    // the end of the old one.
    const auto again = manager.LoadAssetBundle("guns/common");
    wait([&] { return again.IsGiven(); });
    EXPECT_EQ(end.Get(), "Cancelled");
    EXPECT_EQ(element->status, AssetBundleElement::BundleStatus::DownloadFailed) << "somebody else has cancelled it";
    EXPECT_EQ(again.Get(), "");
    Frames(1);
    EXPECT_FALSE(panel->Owner().IsActive());
}

TEST_F(BundlesTest, PanelsTellHowMuchIsToCome) {
    // The flag chooses steps of 1000 with a small k, else of 1024: 1536 / 1024 is 1.50KB, while
    // 1000 stays in bytes because it is below 1024.
    const std::tuple<long long, bool, std::string> cases[] = {
        {512, false, "512 B"},   {1000, true, "1.00kB"},          {1000, false, "1000 B"},
        {1536, false, "1.50KB"}, {5'000'000'000, true, "5.00GB"},
    };
    for (const auto& [bytes, si, text] : cases) EXPECT_EQ(HumanReadableByteCount(bytes, si), text);

    Start();
    const auto one = NewObject("One")->Add<DownloadAssistant>();
    one->Enable("guns/common");
    EXPECT_TRUE(one->GetText().starts_with("Download 2.10MB ")) << one->GetText();
    const auto tier = NewObject("Tier")->Add<DownloadAssistantTier>();
    tier->Show("initial", false);
    // Both bundles have the tag: 2 * 2,097,152 = 4,194,304 bytes, or 4.19MB.
    EXPECT_TRUE(tier->GetText().starts_with("Download 4.19MB ")) << tier->GetText();
    const auto series = NewObject("Series")->Add<DownloadAssistantInitial>();
    series->SetBundleToDownloadCount(3);
    series->SetDownloadBundle("guns/common");
    EXPECT_TRUE(series->GetText().starts_with("Downloading 1/3 ")) << series->GetText();
    series->StartDownloading();
    global<AssetBundleManager>().LoadAssetBundle("guns/common");
    Frames(20);
    // This panel counts in steps of 1024, unlike the two above: 2048 KB / 1024 = 2.00MB.
    EXPECT_TRUE(series->GetText().ends_with("/2.00MB")) << series->GetText();
    series->CancelDownload();
    EXPECT_TRUE(series->GetText().ends_with("%")) << series->GetText();
}

TEST_F(BundlesTest, ChangesOfAFieldAreNotedOnce) {
    const Ref<Component> first = NewObject("a")->Add<DownloadAssistant>(),
                         second = NewObject("b")->Add<DownloadAssistant>();
    const auto change = [](const Ref<Component>& component, const char* name, int value) {
        const auto made = std::make_shared<PropertyData>();
        made->serializedObject = component;
        made->propertyName = name;
        made->overrideInt = value;
        return made;
    };
    StringPropertyDataDictionary changes;
    const auto known = change(first, "size", 1), same = change(first, "size", 2), other = change(second, "size", 3);
    // `same` names the object and the field of `known`, so it isn't added, although its value
    // differs; `other` has the same field of another object.
    for (const auto& item : {known, same, other}) changes.AddSafeItem("Door", item);
    EXPECT_EQ(changes.all["Door"], (std::vector{known, other}));
    // `same` serves only to find the entry: `known` in the list is renamed, and `same` keeps its
    // name.
    changes.ChangePropertyName("Door", same, "width");
    EXPECT_EQ(known->propertyName, "width");
    EXPECT_EQ(same->propertyName, "size");
    // As `known` is now called width, nothing in the list fits, and `same` is added at the end.
    changes.ChangePropertyName("Door", same, "height");  // none matches any more
    EXPECT_EQ(changes.all["Door"], (std::vector{known, other, same}));
    changes.RemoveItem("Door", change(second, "size", 3));
    EXPECT_EQ(changes.all["Door"].size(), 3u) << "only the very same goes";
    // A change is valid only as long as the object that it belongs to exists.
    second->Owner().Destroy();
    EXPECT_FALSE(other->isValid());
    EXPECT_TRUE(known->isValid());
}

TEST_F(BundlesTest, AChangeBlockHoldsOnlyWhatTheTemplateTakes) {
    WriteFile("templates/Door", "name: Door\nchildren:\n- {name: Handle, Label: {}, DownloadAssistant: {}}\n");
    // Of two changes of one field the later holds, and it takes the later place: size stands after
    // isBold.
    EXPECT_EQ(MakeChangeBlock("Door", {"Handle.Label.size=30", "Handle.Label.isBold=yes", "Handle.Label.size=12.5",
                                       "Handle.Label.colour=\"FF8000\""}),
              "change:\n  Handle: {Label: {isBold: yes, size: 12.5, colour: \"FF8000\"}}\n");
    // Written bare, such texts could end the value early, start a comment or a list, or be read as
    // a number or a truth value. Each has to come back from the parser unchanged, and as the only
    // entry, so that nothing of it has become a field of its own.
    for (const std::string text : {"Open", "Up, down", "Door: shut", "a}b", "# 1", "[x", "007", "true", "~", "", " "}) {
        const std::string block = MakeChangeBlock("Door", {"Handle.Label.text=" + text});
        const Value written = ParseYaml(block).items.at(0).items.at(0).items.at(0);
        EXPECT_EQ(written.Find("text")->text, text) << block;
        EXPECT_EQ(written.items.size(), 1u) << block;
    }
    WriteFile("templates/Gate", "name: Gate\nLabel: {}\nchildren:\n- {name: \"Row: 2\", Label: {}}\n");
    // An empty path means the template's own root. The other name holds a colon and a blank, and
    // must come back as one name.
    for (const std::string path : {"", "Row: 2"})
        EXPECT_EQ(ParseYaml(MakeChangeBlock("Gate", {path + ".Label.size=30"})).items.at(0).names.at(0), path);
    // In order: a field that isn't there, a value of the wrong kind, an unknown child, a component
    // that the child lacks, no component at all, and no value.
    for (const char* wrong : {"Handle.Label.weight=3", "Handle.Label.size=large", "Hinge.Label.size=3",
                              "Handle.Image.size=3", "Handle.size=3", "Handle.Label.size"})
        EXPECT_THROW(MakeChangeBlock("Door", {wrong}), std::runtime_error) << wrong;
}

}

}

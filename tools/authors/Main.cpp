// Brings tables and bundles from their servers: vantor-authors --help
#include "authors/AuthorSettings.h"
#include "authors/FileHelper.h"
#include "authors/PropertyData.h"
#include "authors/bundles/AssetBundleManager.h"
#include "authors/bundles/BundleDownloader.h"
#include "authors/bundles/DownloadAssistant.h"
#include "authors/sheets/AutoDownloader.h"
#include "authors/sheets/TSVLoader.h"
#include "authors/sheets/TSVManager.h"
#include "engine/core/Assets.h"
#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Program.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/CoroutineManager.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <thread>

using namespace authors;

namespace {

using Words = std::vector<std::string>;

struct Outcome {
    bool hasFailed = false;
};

// What goes on, in the terminal's last line, until something else is said.
void Show(const std::string& line) {
    if (isatty(STDOUT_FILENO)) std::cout << "\r\33[K" << line << std::flush;
}
void Say(const std::string& line) {
    Show("");
    std::cout << line << std::endl;
}
void Fail(const std::string& line) {
    Show("");
    global<Outcome>().hasFailed = true;
    std::cerr << line << std::endl;
}

TSVManager& Tables() {  // read only for commands that need the list
    TSVManager& manager = global<TSVManager>();
    if (manager.files.tsvs.IsEmpty()) manager.Load();
    return manager;
}

Sequence ListTables(Words) {
    const TSVManager& manager = Tables();
    for (const auto& [category, names] : manager.FilesByCategory()) {
        if (!names.empty()) Say(category);
        for (const std::string& name : names) {
            const TSVFile& file = *manager.files.tsvs.Find(name);
            const std::string shown =
                file.displayName.empty() || file.displayName == name ? "" : "\t" + file.displayName;
            Say("  " + name + shown + "\t" +
                (file.modifiedDate ? file.modifiedDate->ToLocal().Text() : NameOf(file.status)));
        }
    }
    co_return;
}

Sequence AddTable(Words words) {
    if (Tables().files.tsvs.Has(words[0])) Fail("there is a table '" + words[0] + "' already");
    Tables().AddTSVDefinition({.displayName = words[0],
                               .internalName = words[0],
                               .category = words.size() > 3 ? words[3] : "",
                               .id = words.size() > 2 ? words[2] : "",
                               .gid = words[1]});
    co_return;
}

Sequence RemoveTable(Words words) {
    if (!Tables().files.tsvs.Has(words[0])) Fail("there is no table '" + words[0] + "' on the list");
    Tables().RemoveTSVDefinition(words[0]);
    co_return;
}

Sequence DownloadTables(Words words) {
    const TSVManager& tables = Tables();
    AutoDownloader& downloader = global<AutoDownloader>();
    for (const std::string& name : words) {
        if (!tables.files.tsvs.Has(name)) Fail("there is no table '" + name + "' on the list");
        downloader.QueueFile(name);
    }
    if (words.empty()) downloader.QueueAll();
    for (std::size_t told = 0; downloader.IsActive() || told < downloader.finishedFiles.size();) {
        for (; told < downloader.finishedFiles.size(); ++told) {
            const auto& [name, result] = downloader.finishedFiles[told];
            if (result == "Success") Say(name);
            else Fail(name + ": " + result);
        }
        if (downloader.IsDelayActive())
            Show("the next one in " + std::to_string(int(downloader.DownloadCooldownTime()) + 1) + " s");
        else Show(downloader.CurrentFile() + "  " + HumanReadableByteCount(downloader.BytesReceived(), true));
        co_await NextFrame();
    }
    Show("");
    if (const int left = downloader.QueuedFileCount()) Fail(std::to_string(left) + " more have not been asked for");
}

Sequence ShowTable(Words words) {
    const auto table = Tables().LoadTSV(words[0]);
    if (!table) Fail("there is no table '" + words[0] + "'");
    if (!table) co_return;
    const auto line = [](const std::vector<std::string>& cells) {
        std::string text;
        for (const std::string& cell : cells) text += cell + "\t";
        Say(text.substr(0, text.size() - 1));
    };
    const std::vector<std::string> keys = table->Keys();
    line(keys);
    for (const game::TSVRow& row : *table) {
        std::vector<std::string> cells;
        for (const std::string& key : keys) cells.emplace_back(row.GetText(key));
        line(cells);
    }
}

// Into the folder of a game, which takes them when they are newer than its own.
Sequence DownloadTuning(Words words) {
    const AuthorSettings& settings = AuthorSettings::Get();
    if (settings.tuningAddress.empty()) throw std::runtime_error("authors.json has no \"tuningAddress\"");
    const std::string file = InFolder("modificators-and.txt");
    const auto before = ReadAllText(file);
    const WebAnswer answer =
        co_await global<TSVLoader>().LoadFromWWW(settings.tuningAddress, settings.tuningSheet, "modificators-and.tsv");
    if (!answer.IsGood()) Fail("the tuning values: " + answer.Failure());
    else if (!game::ModificatorsManager::TryLoadLocalConfig()) {
        if (before) WriteAllText(file, *before);
        else std::filesystem::remove(file);
        Fail("these tuning values are damaged, or not newer than the game's");
    } else if (!words.empty())
        std::filesystem::copy_file(file, words[0] + "/modificators-and.txt",
                                   std::filesystem::copy_options::overwrite_existing);
}

Sequence ListBundles(Words) {
    AssetBundleManager& manager = global<AssetBundleManager>();
    if (!co_await manager.DownloadConfigFile()) Fail("the newest list of bundles can't be fetched");
    for (const auto& [id, info] : manager.GetConfig().bundleInfos)
        Say(id + "\tversion " + std::to_string(info.version) + "\t" +
            HumanReadableByteCount(info.sizeInKB * 1024ll, true) + (manager.IsCached(id) ? "\there" : ""));
}

Sequence DownloadBundles(Words words) {
    AssetBundleManager& manager = global<AssetBundleManager>();
    const bool isNewest = co_await manager.DownloadConfigFile();
    if (!isNewest) Fail("the newest list of bundles can't be fetched");
    const auto panel = NewObject("Download")->Add<DownloadAssistantInitial>();
    const Words ids = words.empty() ? manager.GetBundleIdsByTag("initial") : words;
    panel->SetBundleToDownloadCount(int(ids.size()));
    for (const std::string& id : ids) {
        if (!manager.GetBundleInfo(id)) {
            Fail("there is no bundle '" + id + "' on the list");
            continue;
        }
        panel->SetDownloadBundle(id);
        panel->StartDownloading();
        const Answer<std::string> end = manager.LoadAssetBundle(id);
        while (!end.IsGiven()) {
            Show(panel->GetText());
            co_await NextFrame();
        }
        if (end.Get().empty()) Say(id);
        else Fail(id + ": " + end.Get());
    }
    manager.DestroyOldAssets(isNewest);
}

Sequence WriteChange(Words words) {
    Say(MakeChangeBlock(words[0], {words.begin() + 1, words.end()}));
    co_return;
}

struct Command {
    const char *name, *words, *help;
    std::size_t least;  // words
    Sequence (*run)(Words words);
};
constexpr Command commands[] = {
    {"tables", "", "lists the sheets, and when each was brought", 0, &ListTables},
    {"add-table", "NAME SHEET [DOCUMENT [CATEGORY]]", "puts a sheet on the list, by the numbers in its address", 2,
     &AddTable},
    {"remove-table", "NAME", "takes it off the list", 1, &RemoveTable},
    {"download-tables", "[NAME...]", "brings these sheets, or all", 0, &DownloadTables},
    {"show-table", "NAME", "prints one", 1, &ShowTable},
    {"tuning", "[FOLDER]", "brings the tuning values, also into a game's folder", 0, &DownloadTuning},
    {"bundles", "", "lists the bundles", 0, &ListBundles},
    {"download-bundles", "[ID...]", "brings these, or those that are needed from the beginning", 0, &DownloadBundles},
    {"change", "TEMPLATE PATH.COMPONENT.FIELD=VALUE...", "writes the block that changes a copy of a template", 2,
     &WriteChange},
};

Sequence Run(const Command* command, Words words) {
    try {
        co_await command->run(words);
    } catch (const std::exception& error) {
        Fail(error.what());
    }
}

void ShowHelp() {
    std::cout << "vantor-authors [--data FOLDER] COMMAND\n";
    for (const Command& command : commands)
        std::cout << "  " << command.name << " " << command.words << "\n      " << command.help << "\n";
    std::cout
        << "  window\n      shows the rifles that come from bundles, and brings sheets; takes the game's options\n";
}

std::string Project() { return std::filesystem::canonical("/proc/self/exe").parent_path().parent_path().string(); }

void Prepare(Engine&) {
    const std::string& folder = global<Device>().folder;
    auto& assets = global<Assets>().folders;
    assets.insert(assets.begin(), {folder, Project() + "/tools/authors/assets"});
    AuthorSettings::Get();  // throws when they are faulty
    global<AssetBundleManager>().LoadSavedConfig();
}

int RunCommand(const Command& command, const Words& words, const std::string& folder) {
    std::filesystem::create_directories(folder);
    const int held = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // until the program ends
    if (flock(held, LOCK_EX | LOCK_NB) != 0)
        throw std::runtime_error("it is already running, with the files in " + folder);
    Engine engine(
        {.assets = {Project() + "/assets", Project() + "/build/assets"}, .folder = folder, .isSimulated = false});
    global<Device>().folder = folder;
    global<Device>().WatchNetwork();
    StartDrawing(engine);  // many templates have models
    engine.Frame();        // from here on the clock stands right
    Prepare(engine);
    const auto run = game::CoroutineManager::LaunchCoroutine(Run(&command, words));
    for (constexpr double frame = 0.05; run.IsRunning();) {
        engine.Frame(frame);
        std::this_thread::sleep_for(std::chrono::duration<double>(frame));
    }
    return global<Outcome>().hasFailed || !global<Log>().faults.empty();
}

int ShowWindow(Words words, const std::string& folder) {
    words.insert(words.begin(), {"vantor-authors", "--data", folder});
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    return RunProgram(int(arguments.size()), arguments.data(),
                      {.title = "Vantor bundles", .version = "1.0", .firstScene = "GunPage", .prepare = &Prepare});
}

}

int main(int argumentCount, char** arguments) {
    Words words(arguments + 1, arguments + argumentCount);
    const char* home = std::getenv("HOME");
    std::string folder = std::string(home ? home : ".") + "/.local/share/Vantor-authors";
    if (words.size() > 2 && words[0] == "--data") {
        folder = words[1];
        words.erase(words.begin(), words.begin() + 2);
    }
    const std::string name = words.empty() ? "" : words.front();
    if (!words.empty()) words.erase(words.begin());
    if (name == "window") return ShowWindow(words, folder);
    for (const Command& command : commands) {
        if (command.name != name || words.size() < command.least) continue;
        try {
            return RunCommand(command, words, folder);
        } catch (const std::exception& error) {
            std::cerr << error.what() << "\n";
            return 1;
        }
    }
    ShowHelp();
    return name == "--help" ? 0 : 2;
}

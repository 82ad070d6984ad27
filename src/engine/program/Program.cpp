#include "engine/program/Program.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/FrameTimes.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/gui/Inspector.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Notices.h"
#include "engine/program/Options.h"
#include "engine/program/Window.h"
#include "engine/program/WindowEvents.h"

#include <SDL.h>
#include <sndfile.hh>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <random>
#include <thread>

namespace engine {

namespace {

namespace files = std::filesystem;

// It holds assets/ and the folder that this program was built in.
files::path ProjectFolder() { return files::canonical("/proc/self/exe").parent_path().parent_path(); }

constexpr const char* leftNotices = "notices";  // in the folder for the program's files

bool IsForPlayer(const Options& options) { return !options.isHeadless && options.journey.empty(); }

// Where the program keeps its files: as told, at the desktop's usual place, or until it ends when nobody plays.
class KeptFiles {
public:
    KeptFiles(const Options& options, const ProgramSetup& setup) {
        if (!options.folder.empty()) {
            folder = options.folder;
        } else if (!IsForPlayer(options)) {
            RemoveOldRuns(setup.title);
            std::string name = (files::temp_directory_path() / (setup.title + "-run-XXXXXX")).string();
            if (!mkdtemp(name.data())) throw std::runtime_error("no folder for this run's files");
            folder = name;
            isPassing = true;
        } else {
            const std::unique_ptr<char, void (*)(void*)> usual(SDL_GetPrefPath("", setup.title.c_str()), &SDL_free);
            folder = usual ? usual.get() : ProjectFolder() / "data";
        }
        std::error_code ignored;  // the settings tell what can't be written
        files::create_directories(folder, ignored);
        Hold();
    }
    ~KeptFiles() {
        if (held >= 0) close(held);
        std::error_code ignored;
        if (isPassing) files::remove_all(folder, ignored);
    }
    KeptFiles(const KeptFiles&) = delete;
    KeptFiles& operator=(const KeptFiles&) = delete;

    files::path folder;

private:
    // Two programs would undo each other's progress. The hold ends with the program, however that ends.
    void Hold() {
        held = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (held >= 0 && flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
            throw std::runtime_error("it is already running, with the files in " + folder.string());
    }
    // Runs that were killed leave theirs behind.
    static void RemoveOldRuns(const std::string& title) {
        std::error_code ignored;
        const auto yesterday = files::file_time_type::clock::now() - std::chrono::hours(24);
        for (const auto& entry : files::directory_iterator(files::temp_directory_path(), ignored))
            if (entry.path().filename().string().starts_with(title + "-run-") &&
                entry.last_write_time(ignored) < yesterday)
                files::remove_all(entry, ignored);
    }

    bool isPassing = false;
    int held = -1;
};

// Seconds; unlike those of std::chrono they go on while the computer sleeps.
double Now() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// The computer has slept: the player comes back as to a window that was minimised, unless he is at another one.
void WakeUp(Engine& engine, double slept) {
    engine.TellFocus(false);
    engine.TellPause(true);
    global<Clock>().Rest(slept);
    engine.TellPause(false);
    if (SDL_GetWindowFlags(global<Window>().Handle()) & SDL_WINDOW_INPUT_FOCUS) engine.TellFocus(true);
}

void PlayInWindow(Engine& engine) {
    constexpr double longestFrame = 60;
    const Device& device = global<Device>();
    WindowEvents events(engine);
    double last = Now(), lookedAround = last;
    while (!device.quitStatus) {
        events.Take();
        const double now = Now(), passed = now - std::exchange(last, now);
        if (now - lookedAround > 2) {
            lookedAround = now;
            global<Device>().WatchNetwork();
            global<Notices>().Serve();
        }
        if (events.IsPaused()) {
            global<Clock>().Rest(passed);
            continue;
        }
        if (passed > longestFrame) WakeUp(engine, passed);
        engine.Frame(passed > longestFrame ? 0 : passed);
        // A little less than a frame: the screen's own rhythm has the last word.
        const double frame = 1.0 / std::max(device.frameRate, 1);
        const auto left = [&] { return now + 0.95 * frame - Now(); };
        const bool isShown = global<Window>().ShowWithin(left());
        global<Screen>().KeepPace((Now() - now) / frame);
        if (!isShown) continue;
        if (left() > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left()));
    }
}

// Without a journey: the first scene and a second of it.
void PlayHeadless(Engine& engine, const Options& options, SndfileHandle& recording) {
    using Clock = std::chrono::steady_clock;
    const Device& device = global<Device>();
    if (recording) TakeHeardSamples();
    auto last = Clock::now();
    for (int i = 0; (!options.journey.empty() || i < 60) && !device.quitStatus; ++i) {
        double step = 1.0 / device.frameRate;
        if (options.isRealTime) {
            std::this_thread::sleep_until(last + std::chrono::duration<double>(step));
            step = std::chrono::duration<double>(Clock::now() - std::exchange(last, Clock::now())).count();
        }
        engine.Frame(step);
        if (!recording) continue;
        const std::vector<float> heard = TakeHeardSamples();
        recording.write(heard.data(), sf_count_t(heard.size()));
    }
}

struct Outcome {
    int status = 0;
    bool restarts = false;
    std::size_t journeyStep = 0;       // where it goes on after a restart
    double utc = Engine::Setup().utc;  // and when
};

Outcome PlayOnce(const Options& options, const ProgramSetup& setup, const KeptFiles& kept, SndfileHandle& recording,
                 const Outcome& before) {
    Engine engine({.assets = {(ProjectFolder() / "assets").string(), (ProjectFolder() / "build/assets").string()},
                   .folder = kept.folder.string(),
                   .isSimulated = options.isHeadless,
                   .seed = options.isHeadless ? 1 : std::random_device()(),
                   .utc = before.utc});
    Device& device = global<Device>();
    device.folder = kept.folder.string();
    device.width = options.width;
    device.height = options.height;
    device.version = setup.version;
    global<FrameTimes>().isWanted = options.showsTimes;
    StartAreas(engine);
    if (!options.isHeadless) {
        device.Learn();
        global<Window>().Open(setup.title, options.width, options.height);
        if (!options.isSizeGiven) global<Window>().FitScreen();
        global<Window>().Card();  // what is missing is told now, not in each frame
    }
    if (options.showsObjects) ShowInspector();
    global<Notices>().startedBy = before.restarts ? -1 : options.notice;
    if (setup.prepare) setup.prepare(engine);
    for (const auto& [option, given] : options.ofTheGame) option->take(given);
    if (!options.journey.empty()) StartJourney(options.journey, options.pictures, setup.words, before.journeyStep);
    const bool hasScene = global<Scenes>().IsLoading();  // that the journey begins with
    if (!setup.firstScene.empty() && !hasScene) global<Scenes>().Load(setup.firstScene);

    if (options.isHeadless) PlayHeadless(engine, options, recording);
    else PlayInWindow(engine);
    // As on a phone, where a game is put away before it ends: it keeps the player's progress and sets his reminders.
    engine.TellFocus(false);
    engine.TellPause(true);
    if (IsForPlayer(options) && global<Notices>().areSet)
        NoticeService::Leave(global<Notices>().waiting, kept.folder / leftNotices);
    if (options.showsTimes) std::cout << global<FrameTimes>().Report();
    const bool hasFailed = options.isHeadless && !global<Log>().faults.empty();
    return {device.quitStatus.value_or(hasFailed), device.restarts, PresentJourneyStep(), global<Clock>().utc};
}

// Reminders come however the game has ended: a small program stands by from its beginning, and shows them then. Nobody
// waits for it, and it holds neither the terminal nor the pipes of who started this one. After a press on a reminder it
// puts its number behind the last words and becomes this program again.
void StandByWithNotices(const std::string& program, const files::path& file, std::vector<std::string> words) {
    NoticeService::TakeOver(file);
    words.insert(words.begin(), {program + "-notices", file, program});
    words.insert(words.end(), {"--notice", ""});
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    int pipe[2];  // the end that is written to stays open until this program ends
    if (pipe2(pipe, O_CLOEXEC) != 0) return;
    const pid_t child = fork();
    if (child != 0) {
        close(pipe[0]);
        waitpid(child, nullptr, 0);
        return;
    }
    if (daemon(1, 0) == 0 && dup2(pipe[0], STDIN_FILENO) == 0) {
        close_range(3, ~0u, 0);
        execv(arguments[0], arguments.data());
    }
    _exit(1);
}

int Play(const Options& options, const ProgramSetup& setup) {
    const files::path program = files::canonical("/proc/self/exe");  // a new build may take its place meanwhile
    const KeptFiles kept(options, setup);
    if (IsForPlayer(options)) StandByWithNotices(program, kept.folder / leftNotices, options.words);
    SndfileHandle recording;
    if (options.isHeadless && !options.sound.empty()) {
        recording = SndfileHandle(options.sound, SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_FLOAT, 2, 48000);
        if (!recording) throw std::runtime_error(options.sound + ": " + recording.strError());
    }
    Outcome outcome;
    do outcome = PlayOnce(options, setup, kept, recording, outcome);
    while (outcome.restarts);
    return outcome.status;
}

}

int RunProgram(int argumentCount, char** arguments, const ProgramSetup& setup) {
    std::signal(SIGXFSZ, SIG_IGN);  // a limit for files fails like a full disk, which players are told
    // With its terminal the game ends as with its window, and saves; after nohup it stays.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    Options options;
    try {
        options = ReadOptions({arguments + 1, arguments + argumentCount}, setup);
        if (options.wantsHelp) {
            std::cout << HelpText(setup);
            return 0;
        }
        return Play(options, setup);
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n";
        return 2;
    } catch (const std::exception& error) {
        const std::string end = setup.title + " can't go on: " + error.what();
        std::cerr << end << "\n";
        if (!options.isHeadless)
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, setup.title.c_str(), end.c_str(), nullptr);
        return 1;
    }
}

}

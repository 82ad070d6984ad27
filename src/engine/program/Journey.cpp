/*
 * Plays a journey as a component of the running engine: one sequence awaits the words of one line
 * after another, while LateFrame looks for caught errors and an early quit. StartJourney joins the
 * game's and the engine's words and starts the player. The step, the expected errors and the
 * folders live in the global JourneyState, which the words share. A file ends at its first problem
 * with status 1; typed lines are answered one by one until the input ends.
 */
#include "engine/program/Journey.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyScript.h"
#include "engine/program/JourneyWords.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <filesystem>
#include <iostream>

namespace engine {

// Runs one line after another. Errors that the engine catches in the meantime fail the journey too.
class JourneyPlayer : public Component {
public:
    void Play(const std::string& file, std::size_t firstStep) {
        // The file name "-" means lines from standard input.
        isTyped = file == "-";
        if (isTyped) {
            if (firstStep > 0) std::cout << "done" << std::endl;  // to the line that began the program anew
            Start(PlayTyped());
            return;
        }
        try {
            lines = ReadJourney(file);
            // Looks up every word before the first step, so a misspelled one ends the journey at
            // once and not after minutes of play.
            for (const JourneyLine& read : lines) FindWord(read);
        } catch (const std::exception& error) {
            return End(error.what());
        }
        Start(PlayLines(firstStep));
    }

    std::vector<JourneyWord> words;

protected:
    void LateFrame() override {
        LookForFaults();
        const Device& device = global<Device>();
        // Quitting during the last line is fine: of 10 lines, step 9 gives 9 + 1 < 10, which is
        // false, while step 8 fails. Typed play has no lines and so never fails here. After End,
        // isOver makes Fail return at once.
        const bool isLeft = device.quitStatus && !device.restarts && global<JourneyState>().step + 1 < lines.size();
        if (isLeft) Fail("the program was left here, before the journey's end");
    }

private:
    Sequence PlayLines(std::size_t firstStep) {
        JourneyState& state = global<JourneyState>();
        for (std::size_t i = 0; i < firstStep; ++i)  // what presses stays in the hand when the program begins anew
            if (lines[i].words.front() == "with") co_await FindWord(lines[i]).run({lines[i].words[1]});
        for (state.step = firstStep; state.step < lines.size(); ++state.step) {
            const JourneyLine& played = lines[state.step];
            line = &played;
            // Without an open window, the screen is watched only while a line from here on still
            // takes a picture.
            if (!global<Window>().IsOpen()) global<Screen>().isWatched = IsPictureAhead();
            // Taken from the line's own file, as an included journey may lie in another folder
            // than the first.
            state.folder = std::filesystem::path(played.file).parent_path().string();
            std::string problem;
            try {
                co_await FindWord(played).run({played.words.begin() + 1, played.words.end()});
            } catch (const std::exception& error) {
                problem = error.what();
            }
            if (!problem.empty()) Fail(problem);
            // Errors caught during this step are judged before the next one starts, so that they
            // are reported with the right line.
            LookForFaults();
            if (isOver) co_return;
        }
        // An expected error that never came is a failure too; those that came were erased by
        // LookForFaults.
        const auto& expected = state.expectedErrors;
        if (expected.empty()) End("");
        else Fail("no error came with '" + expected.front() + "'");
    }

    // Lines come one by one, from a terminal or another program, and time stands still until the next one. What goes
    // wrong is told, and play goes on.
    Sequence PlayTyped() {
        for (std::string text; std::getline(std::cin, text);) {
            // Nobody knows which lines will follow, so a folder for pictures is reason enough to
            // watch the screen.
            if (!global<JourneyState>().picturesFolder.empty()) global<Screen>().isWatched = true;
            std::string answer = "done";
            try {
                // One typed line may give several steps, through an include, or none, when it is
                // blank; it is answered once either way. The first error skips the rest of them.
                for (const JourneyLine& typed : ReadTypedLine(text))
                    co_await FindWord(typed).run({typed.words.begin() + 1, typed.words.end()});
            } catch (const std::exception& error) {
                answer = error.what();
            }
            // The flush matters: a program at the other end of a pipe waits for this answer before
            // it sends more.
            std::cout << answer << std::endl;
        }
        End("");
    }

    bool IsPictureAhead() const {
        const auto takesPicture = [](const JourneyLine& later) {
            return std::find(later.words.begin(), later.words.end(), "picture") != later.words.end();
        };
        const JourneyState& state = global<JourneyState>();
        return !state.picturesFolder.empty() && std::any_of(lines.begin() + state.step, lines.end(), takesPicture);
    }

    const JourneyWord& FindWord(const JourneyLine& wanted) const {
        // The first word of a name wins, so the order in which StartJourney fills the list
        // decides.
        for (const JourneyWord& word : words)
            if (word.name == wanted.words.front()) return word;
        throw std::runtime_error(wanted.Place() + ": no word '" + wanted.words.front() + "'");
    }

    void LookForFaults() {
        const auto& faults = global<Log>().faults;
        auto& expected = global<JourneyState>().expectedErrors;
        // faultsSeen stays between calls, so each fault is judged once, whether a step or
        // LateFrame finds it first.
        for (; faultsSeen < faults.size() && !isOver; ++faultsSeen) {
            const std::string& fault = faults[faultsSeen];
            const auto isIt = [&](const std::string& part) { return fault.find(part) != std::string::npos; };
            const auto found = std::find_if(expected.begin(), expected.end(), isIt);
            if (found == expected.end()) Fail("an error was caught: " + fault);
            else expected.erase(found);
        }
    }

    void Fail(const std::string& problem) {
        if (isOver) return;
        if (isTyped) {
            // isOver stays false here, so typed play goes on.
            std::cerr << problem << std::endl;
            return;
        }
        // A picture that can't be saved must not hide the problem itself, so its error is only
        // told.
        try {
            SaveJourneyPicture("failed");
        } catch (const std::exception& error) {
            std::cerr << error.what() << "\n";
        }
        End(line->Place() + ": " + line->text.substr(line->text.find_first_not_of(" \t")) + "\n  " + problem);
    }

    void End(const std::string& problem) {
        isOver = true;
        if (!problem.empty()) std::cerr << problem << "\n";
        // The status is how a calling test learns the outcome.
        global<Device>().Quit(problem.empty() ? 0 : 1);
    }

    std::vector<JourneyLine> lines;
    const JourneyLine* line = nullptr;
    std::size_t faultsSeen = 0;
    bool isTyped = false, isOver = false;
    DESCRIBED(JourneyPlayer)
};
DESCRIBE(JourneyPlayer, Component) {}

std::size_t PresentJourneyStep() { return global<JourneyState>().step; }

void StartJourney(const std::string& file, const std::string& picturesFolder, std::vector<JourneyWord> words,
                  std::size_t firstStep) {
    global<JourneyState>().picturesFolder = picturesFolder;
    const Ref<Object> object = NewObject("Journey");
    object->KeepAcrossLoads();
    const Ref<JourneyPlayer> player = object->Add<JourneyPlayer>();
    player->words = std::move(words);  // the game's come first: they may take the place of the engine's
    for (const JourneyWord& word : EngineWords()) player->words.push_back(word);
    player->Play(file, firstStep);
}

}

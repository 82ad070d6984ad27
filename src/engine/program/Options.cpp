/*
 * Turns the words behind the program's name into Options, and lists them for --help. Both work
 * from one table, in which each option has its name, the name of its value and a function that
 * takes it. The engine's options write straight into Options, while the game's are only gathered
 * there with their values, for each start of the engine to take.
 */
#include "engine/program/Options.h"

#include <charconv>
#include <functional>
#include <stdexcept>

namespace engine {

namespace {

struct KnownOption {
    std::string name, value, help;
    std::function<void(Options& options, const std::string& given)> take;
};

// "1280x720" is read in two steps: the first number must stop at the 'x', the second at the very
// end, so "1280x720p" is refused. Both sides may be from 16 to 16384.
void TakeSize(Options& options, const std::string& given) {
    const char* end = given.data() + given.size();
    const auto width = std::from_chars(given.data(), end, options.width);
    // For "1280" alone the first number stops at the end already; the minimum keeps the second
    // from starting behind it.
    const auto height = std::from_chars(std::min(width.ptr + 1, end), end, options.height);
    const bool isWhole = width.ec == std::errc() && *width.ptr == 'x' && height.ec == std::errc() && height.ptr == end;
    if (!isWhole || options.width < 16 || options.height < 16 || options.width > 16384 || options.height > 16384)
        throw std::invalid_argument("--size takes width and height, such as 1280x720, not '" + given + "'");
    options.isSizeGiven = true;
}

// The game's options stand behind the engine's, so of two with the same name the search finds the
// engine's. They are held by reference: `setup` must outlive this list and the Options read with
// it.
std::vector<KnownOption> AllOptions(const ProgramSetup& setup) {
    std::vector<KnownOption> all = {
        {"--headless", "", "without a window, in simulated time",
         [](Options& options, const std::string&) { options.isHeadless = true; }},
        {"--real-time", "", "a headless run takes as long as one in a window, to meet other programs",
         [](Options& options, const std::string&) { options.isRealTime = true; }},
        {"--size", "WIDTHxHEIGHT", "of the picture", &TakeSize},
        {"--data", "FOLDER", "where the program keeps its files",
         [](Options& options, const std::string& given) { options.folder = given; }},
        {"--journey", "FILE", "plays a text script; see tests/journeys/README.md",
         [](Options& options, const std::string& given) { options.journey = given; }},
        {"--pictures", "FOLDER", "where a journey puts its pictures",
         [](Options& options, const std::string& given) { options.pictures = given; }},
        {"--sound", "FILE", "where a headless run puts what is heard, as .wav",
         [](Options& options, const std::string& given) { options.sound = given; }},
        {"--times", "", "tells at the end how long each part of the frames took",
         [](Options& options, const std::string&) { options.showsTimes = true; }},
        {"--objects", "", "shows all objects and their fields, to look at and to change",
         [](Options& options, const std::string&) { options.showsObjects = true; }},
        {"--notice", "NUMBER", "begins as after a press on this reminder",
         [](Options& options, const std::string& given) { options.notice = std::atoi(given.c_str()); }},
        {"--help", "", "shows this", [](Options& options, const std::string&) { options.wantsHelp = true; }},
    };
    for (const ProgramOption& option : setup.options)
        all.push_back({option.name, option.value, option.help, [&option](Options& options, const std::string& given) {
                           // Not taken yet, since setup.prepare has to run first.
                           options.ofTheGame.emplace_back(&option, given);
                       }});
    return all;
}

}

Options ReadOptions(const std::vector<std::string>& words, const ProgramSetup& setup) {
    const auto all = AllOptions(setup);
    Options options;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const auto known =
            std::find_if(all.begin(), all.end(), [&](const KnownOption& option) { return option.name == words[i]; });
        if (known == all.end()) throw std::invalid_argument("there is no option '" + words[i] + "'; --help shows all");
        // Stays at the option's name while `i` moves on to its value.
        const std::size_t first = i;
        if (known->value.empty()) {
            known->take(options, "");
        } else {
            if (i + 1 == words.size()) throw std::invalid_argument(known->name + " takes a " + known->value);
            known->take(options, words[++i]);
        }
        // The small program for notices gets these words and puts a --notice of its own behind
        // them, so an old one must not stay. For "--size 1280x720" at the beginning, `first` is 0
        // and `i` is 1, and both words are copied.
        if (known->name != "--notice")
            options.words.insert(options.words.end(), words.begin() + long(first), words.begin() + long(i) + 1);
    }
    return options;
}

std::string HelpText(const ProgramSetup& setup) {
    std::string text = setup.title + " " + setup.version + "\n\n";
    for (const KnownOption& option : AllOptions(setup)) {
        std::string line = "  " + option.name + (option.value.empty() ? "" : " " + option.value);
        // Help begins at column 26, or two spaces behind a longer name: 21 characters are filled
        // up to 26, 30 become 32.
        line.resize(std::max<std::size_t>(line.size() + 2, 26), ' ');
        text += line + option.help + "\n";
    }
    if (!setup.words.empty()) text += "\nThe game's own steps for journeys:\n";
    for (const JourneyWord& word : setup.words) text += "  " + word.name + "  " + word.help + "\n";
    return text;
}

}

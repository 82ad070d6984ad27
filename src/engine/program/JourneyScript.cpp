/*
 * Turns the text of a journey into a flat list of lines that are ready to play. Read splits each
 * line into words and resolves "repeat", "end" and "include" itself, so the player never meets
 * them; ReadFile and Read call each other for included files. All of them append to one list, in
 * which an open block is remembered by the index of its first line. Errors carry the place where
 * they arose.
 */
#include "engine/program/JourneyScript.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace engine {

namespace {

std::vector<std::string> Split(const std::string& line) {
    std::vector<std::string> words;
    for (std::size_t i = 0; i < line.size();) {
        if (std::isspace(static_cast<unsigned char>(line[i]))) {
            ++i;
            continue;
        }
        // Begins a comment only where a word could begin: "a#b" and a # in quotes stay whole.
        if (line[i] == '#') break;
        std::string word;
        const bool isQuoted = line[i] == '"';
        if (isQuoted) ++i;
        while (i < line.size() && (isQuoted ? line[i] != '"' : !std::isspace(static_cast<unsigned char>(line[i])))) {
            // In quotes a backslash takes the next character as it is, so \" doesn't end the word.
            if (isQuoted && line[i] == '\\' && i + 1 < line.size()) ++i;
            word += line[i++];
        }
        // Steps over the closing quote; at the end of the line there was none. An empty pair of
        // quotes gives an empty word.
        if (isQuoted && i++ == line.size()) throw std::runtime_error("a quote has no end");
        words.push_back(std::move(word));
    }
    return words;
}

// "{n}" stands for the round's number.
std::string InRound(int round, std::string text) {
    constexpr std::string_view sign = "{n}";
    for (std::size_t at = 0; (at = text.find(sign, at)) != text.npos;)
        text.replace(at, sign.size(), std::to_string(round));
    return text;
}

// Replaces the lines from first on by their rounds: "press Level{n}" in two rounds becomes "press
// Level1" and "press Level2". Inner blocks end first, so a {n} inside them has already become the
// inner round's number.
void Repeat(std::vector<JourneyLine>& lines, std::size_t first, int rounds) {
    const std::vector<JourneyLine> once(lines.begin() + std::ptrdiff_t(first), lines.end());
    lines.resize(first);
    for (int round = 1; round <= rounds; ++round)
        for (JourneyLine line : once) {
            for (std::string& word : line.words) word = InRound(round, word);
            line.text = InRound(round, line.text);
            lines.push_back(std::move(line));
        }
}

int ReadRounds(const std::vector<std::string>& words) {
    constexpr int most = 1000;
    int rounds = 0;
    if (words.size() == 2) std::from_chars(words[1].data(), words[1].data() + words[1].size(), rounds);
    // rounds is still 0 when the number is missing or unreadable, so this one test refuses these
    // cases too.
    if (rounds < 1 || rounds > most) throw std::runtime_error("repeat takes a number, up to " + std::to_string(most));
    return rounds;
}

void ReadFile(const std::string& file, std::vector<JourneyLine>& lines, int depth);

void Read(std::istream& stream, const std::string& file, std::vector<JourneyLine>& lines, int depth) {
    constexpr int deepest = 20;
    struct Block {
        std::string place;
        std::size_t first;
        int rounds;
    };
    // Belongs to this stream alone: a block must end in the file where it began, though it may
    // include others, whose lines are then repeated with it.
    std::vector<Block> open;
    JourneyLine line{file, 0, "", {}};
    while (std::getline(stream, line.text)) {
        ++line.number;
        try {
            line.words = Split(line.text);
            if (line.words.empty()) continue;
            const std::string& word = line.words.front();
            if (word == "repeat") {
                open.push_back({line.Place(), lines.size(), ReadRounds(line.words)});
                continue;
            }
            if (word == "end") {
                if (open.empty()) throw std::runtime_error("nothing is repeated here");
                Repeat(lines, open.back().first, open.back().rounds);
                open.pop_back();
                continue;
            }
            if (word != "include") {
                lines.push_back(line);
                continue;
            }
            if (line.words.size() != 2) throw std::runtime_error("include takes the name of a journey");
            // A journey that includes itself would never end; the depth stops it.
            if (depth == deepest) throw std::runtime_error("journeys include each other");
        } catch (const std::exception& error) {
            throw std::runtime_error(line.Place() + ": " + error.what());
        }
        // Stands outside the try, so an error from the included file keeps its own place and gets
        // no second one in front. The name is looked up beside the including file.
        ReadFile(std::filesystem::path(file).replace_filename(line.words[1]).string(), lines, depth + 1);
    }
    if (!open.empty()) throw std::runtime_error(open.back().place + ": repeat has no end");
}

void ReadFile(const std::string& file, std::vector<JourneyLine>& lines, int depth) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("no journey " + file);
    Read(stream, file, lines, depth);
}

}

std::vector<JourneyLine> ReadJourney(const std::string& file) {
    std::vector<JourneyLine> lines;
    ReadFile(file, lines, 0);
    return lines;
}

// Each typed line is read by itself, so a "repeat" typed here throws for want of its end; a blank
// line gives an empty list.
std::vector<JourneyLine> ReadTypedLine(const std::string& text) {
    std::vector<JourneyLine> lines;
    std::istringstream stream(text);
    Read(stream, "", lines, 0);
    return lines;
}

}

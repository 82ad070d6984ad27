#include "engine/program/JourneyScript.h"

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
        if (line[i] == '#') break;
        std::string word;
        const bool isQuoted = line[i] == '"';
        if (isQuoted) ++i;
        while (i < line.size() && (isQuoted ? line[i] != '"' : !std::isspace(static_cast<unsigned char>(line[i])))) {
            if (isQuoted && line[i] == '\\' && i + 1 < line.size()) ++i;
            word += line[i++];
        }
        if (isQuoted && i++ == line.size()) throw std::runtime_error("a quote has no end");
        words.push_back(std::move(word));
    }
    return words;
}

void ReadFile(const std::string& file, std::vector<JourneyLine>& lines, int depth);

void Read(std::istream& stream, const std::string& file, std::vector<JourneyLine>& lines, int depth) {
    constexpr int deepest = 20;
    JourneyLine line{file, 0, "", {}};
    while (std::getline(stream, line.text)) {
        ++line.number;
        try {
            line.words = Split(line.text);
            if (line.words.empty()) continue;
            if (line.words.front() != "include") {
                lines.push_back(line);
                continue;
            }
            if (line.words.size() != 2) throw std::runtime_error("include takes the name of a journey");
            if (depth == deepest) throw std::runtime_error("journeys include each other");
        } catch (const std::exception& error) {
            throw std::runtime_error(line.Place() + ": " + error.what());
        }
        ReadFile(std::filesystem::path(file).replace_filename(line.words[1]).string(), lines, depth + 1);
    }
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

std::vector<JourneyLine> ReadTypedLine(const std::string& text) {
    std::vector<JourneyLine> lines;
    std::istringstream stream(text);
    Read(stream, "", lines, 0);
    return lines;
}

}

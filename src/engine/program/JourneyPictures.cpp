// Pictures that journeys save and compare.
#include "engine/canvas/Canvases.h"
#include "engine/core/Assets.h"
#include "engine/core/SafeFile.h"
#include "engine/draw/Screen.h"
#include "engine/program/JourneyWords.h"

#include <cstdlib>
#include <filesystem>

namespace engine {

namespace {

namespace files = std::filesystem;

// Each point is the mean of a square of four; the last column or row of an odd size is dropped.
Pixels Halved(const Pixels& whole) {  // kept pictures stay small, and edges soft
    Pixels half(whole.width / 2, whole.height / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            for (int part = 0; part < 4; ++part) {
                const int sum = whole.At(2 * x, 2 * y)[part] + whole.At(2 * x + 1, 2 * y)[part] +
                                whole.At(2 * x, 2 * y + 1)[part] + whole.At(2 * x + 1, 2 * y + 1)[part];
                // The sum is an int, as four bytes don't fit into one: 10, 20, 30 and 41 give 101,
                // then 25.
                half.At(x, y)[part] = static_cast<unsigned char>(sum / 4);
            }
    return half;
}

// The share of the points that a person would see change.
double Difference(const Pixels& a, const Pixels& b) {
    // Pictures of different sizes can't be compared point by point and count as wholly different.
    if (a.width != b.width || a.height != b.height) return 1;
    constexpr int unseen = 20;
    int different = 0;
    for (int y = 0; y < a.height; ++y)
        for (int x = 0; x < a.width; ++x) {
            const auto differs = [&](int part) { return std::abs(a.At(x, y)[part] - b.At(x, y)[part]) > unseen; };
            // A point counts once, however many of its three colours differ; a change by 20 is
            // ignored, one by 21 counts. The fourth part, opacity, is left out.
            different += differs(0) || differs(1) || differs(2);
        }
    return different / double(a.width * a.height);
}

// A step is played before the frame's menus are laid out and drawn.
Pixels Look() {
    global<Canvases>().Frame();
    return TakePicture();
}

void Save(const Pixels& pixels, const std::string& name) {
    const std::string& folder = global<JourneyState>().picturesFolder;
    // Without a folder nothing is saved, but ComparePicture still compares.
    if (folder.empty()) return;
    files::create_directories(folder);
    SavePicture(pixels, folder + "/" + name);
}

}

void SaveJourneyPicture(const std::string& name) {
    // Saved in full size, unlike the pictures for comparing. The test spares the layout and the
    // picture when nothing would be kept.
    if (!global<JourneyState>().picturesFolder.empty()) Save(Look(), name + ".png");
}

std::string ComparePicture(const std::string& file) {
    // Of 640 x 360 points, 1152 may differ.
    constexpr double tolerance = 0.005;
    const Pixels now = Halved(Look());
    // Saved before the comparison, so that the new picture is there to look at or to copy even
    // when the kept one is missing or differs.
    Save(now, files::path(file).filename().string());
    const auto kept = ReadFile(file);
    if (!kept) return "there is no kept picture " + file;
    const double difference = Difference(now, ReadPicture(*kept));
    if (difference <= tolerance) return "";
    // Shortened to four characters: 0.0123 becomes "1.23 %".
    std::string problem = std::to_string(difference * 100).substr(0, 4) + " % of the picture differs from " + file;
    const std::string& folder = global<JourneyState>().picturesFolder;
    if (!folder.empty()) problem += "; if that is wanted, copy the new one from " + folder;
    return problem;
}

}

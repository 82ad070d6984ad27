// Makes every sound of the game: make_sounds <folder> [name...]. Fails when a figure of a finished file is out of
// bounds. The figures of all are printed when FIGURES is set, those of single sounds always.
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <set>
#include <thread>
#include <tuple>

#include "Master.h"
#include "Sounds.h"

using namespace synth;

namespace {

// The name is both the name of the written file and the word that picks the sound on the command
// line.
struct Item {
    std::string name;
    double lufs;  // loudest 0.4 s; for loops the mean of the whole
    bool loop;
    // Called once per run, on a worker thread beside other patches, so it must not change anything
    // they share.
    std::function<Sound()> patch;
};

// The mix is made here: every file is right at volume 1.
constexpr double shots = -13, effects = -18, hands = -24, music = -26, beds = -32, air = -33, taps = -24;

// The order here is the order of the printed lines, whichever thread finishes first.
std::vector<Item> Catalogue() {
    std::vector<Item> items{
        {"RifleShot", shots, false, [] { return ShotIn(HarbourAnswer, 1, 3); }},
        {"RifleShotLight", shots - 1, false, [] { return ShotIn(HarbourAnswer, 0.78, 4); }},
        {"RifleShotHeavy", shots, false, [] { return ShotIn(HarbourAnswer, 1.3, 5); }},
        {"RifleShotQuiet", shots - 7, false, [] { return ShotIn(HarbourAnswer, 0.8, 6, 1500); }},
        {"RifleReload", hands, false, [] { return Reload(60); }},
        {"RifleReloadPull", hands, false, [] { return ReloadByPull(160); }},
        {"RifleReloadLever", hands, false, [] { return ReloadByLever(170); }},
        {"RifleReloadSemi", hands, false, [] { return ReloadSelfLoader(180); }},
        {"RifleReloadSingle", hands, false, [] { return ReloadSingle(190); }},
        {"RifleZoom", hands - 2, false, [] { return RaiseScope(61); }},
        {"EmptyRifle", hands, false, EmptyRifle},
        {"CrystalShot", effects, false, CrystalShot},
        {"Flashbang", shots - 3, false, Flashbang},

        {"BodyFall", effects - 2, false, [] { return BodyFall(3, 90); }},
        {"BulletHit", effects, false, BulletHit},

        {"AmbienceHarbour1", air, true, [] { return Harbour(0); }},
        {"AmbienceHarbour2", air, true, [] { return Harbour(1); }},
        {"AmbienceHarbour3", air, true, [] { return Harbour(2); }},
        {"AmbienceValley1", air, true, [] { return Valley(0); }},
        {"AmbienceValley2", air, true, [] { return Valley(1); }},
        {"AmbienceIsland1", air, true, [] { return Island(0); }},
        {"AmbienceIsland2", air, true, [] { return Island(1); }},
        {"QuayWater", air, true, QuayWater},
        {"River", air, true, River},
        {"Waterfall", air, true, Waterfall},
        {"WreckWind", air - 1, true, WreckWind},
        {"CraneChain", air - 3, true, CraneChain},
        {"GullCalls", air, true, GullCalls},
        {"SteamVent", air, true, SteamVent},
        {"Campfire", air, true, Campfire},
        {"CalmBed", beds, true, CalmBed},
        {"AlarmBed", beds, true, AlarmBed},

        {"MenuMusic", music, true, MenuMusic},
        {"IdleMusic", music, true, IdleMusic},
        {"AlertMusic", music, true, AlertMusic},
        {"WinMusic", music + 6, false, WinPhrase},
        {"LoseMusic", music + 6, false, LosePhrase},

        {"ButtonClick", taps, false, ButtonClick},
        {"ButtonSwitch", taps, false, ButtonSwitch},
        {"ChangePage", taps, false, ChangePage},
        {"ChangeMap", taps, false, ChangeMap},
        {"ChangeGameMode", taps, false, ChangeGameMode},
        {"PopupMove", taps - 2, false, PopupMove},
        {"PopupClose", taps - 4, false, PopupClose},
        {"Refused", taps - 1, false, Refused},
        {"ClockTick", taps - 2, false, ClockTick},
        {"SpecialOffer", taps + 2, false, SpecialOffer},
        {"AddItem", taps, false, AddItem},
        {"GunSelect", taps, false, GunSelect},
        {"SwitchGun", taps, false, SwitchGun},
        {"GunUpgrade", taps + 2, false, GunUpgrade},
        {"GunStatsUpgrade", taps, false, GunStatsUpgrade},
        {"AchievementClaim", taps + 2, false, AchievementClaim},
        {"LevelUp", taps + 4, false, LevelUp},
        {"LevelRise", taps, false, LevelRise},
        {"LevelStar", taps + 2, false, LevelStar},
        {"CountUp", taps - 5, true, CountUp},
        {"RowCounted", taps, false, RowCounted},
        {"StoneMotion", taps + 2, false, StoneMotion},

        {"ZoomDial", taps - 6, true, ZoomDial},
        {"ScopeBreath", -34, true, ScopeBreath},
        {"ThermalOn", hands, false, ThermalOn},
        {"ThermalHum", -36, true, ThermalHum},
        {"ThermalOff", hands, false, ThermalOff},
        {"ThermalRecharge", hands, false, ThermalRecharge},

        {"SlowDown", effects - 4, false, SlowDown},
        {"BulletClimb", effects, false, BulletClimb},
        {"CloseFightStart", effects, false, CloseFightStart},
        {"CloseFightBreath", effects - 6, true, CloseFightBreath},
        {"CloseFightClimb", effects - 4, false, CloseFightClimb},
        {"CloseFightStinger", effects, false, CloseFightStinger},
        {"CloseFightLost", effects - 2, false, CloseFightLost},
    };
    const auto several = [&](const std::string& name, int count, double loud,
                             const std::function<Sound(uint32_t)>& make) {
        // Numbers start at 1 and go into both name and seed. The patch runs long after this call
        // has returned, so it has to hold copies of make and i; references would dangle by then.
        for (int i = 1; i <= count; ++i)
            items.push_back({name + std::to_string(i), loud, false, [=] { return make(uint32_t(i)); }});
    };
    several("Notch", 4, taps - 8, Notch);
    // The offset turns the numbers 1 and 2 into the seeds 401 and 402.
    several("Walk", 2, hands - 4, [](uint32_t i) { return Walk(400 + i); });
    several("Struggle", 4, hands + 2, Struggle);

    // The animals, by size. The middle ones eat grass: horns and broad chests in turn.
    struct Size {
        std::string name;
        double weight, loud;
        Foot foot;
        std::function<Sound(Mood, uint32_t)> cry;
    };
    // Seeds go up in sevens, and a call picks its phrase by the seed modulo 4. The four calls of a
    // size thus get four different phrases: 107, 114, 121 and 128 leave 3, 2, 1 and 0. A step of 4
    // or 8 would give them all the same one.
    for (const Size& size : {Size{"Small", 0.7, effects - 3, Foot::Claws,
                                  [](Mood mood, uint32_t i) { return HunterCry(0.9 + 0.08 * i, mood, 100 + 7 * i); }},
                             Size{"Medium", 2, effects - 2, Foot::Hoof,
                                  [](Mood mood, uint32_t i) {
                                      // Odd numbers are horns at 127 and 145 Hz, even ones broad
                                      // chests at 80 and 90. Where only two sounds are made, there
                                      // is one of each.
                                      return i % 2 ? HornCry(118 + 9 * i, mood, 200 + 7 * i)
                                                   : BellowCry(70 + 5 * i, mood, 200 + 7 * i);
                                  }},
                             Size{"Large", 3.4, effects, Foot::Claws,
                                  [](Mood mood, uint32_t i) { return HunterCry(2.6 + 0.2 * i, mood, 300 + 7 * i); }}}) {
        // The same number gives the same animal in every mood: CallSmall2 and HitSmall2 share size
        // and first seed. The patch copies size, which is gone once the loop ends.
        several("Call" + size.name, 4, size.loud, [=](uint32_t i) { return size.cry(Mood::Call, i); });
        several("Hit" + size.name, 4, effects - 2, [=](uint32_t i) { return Hit(size.cry(Mood::Pain, i), i); });
        // Adding 4 gives the death blows the slap seeds 5 and 6, apart from the 1 to 4 of the
        // plain hits.
        several("Death" + size.name, 2, size.loud, [=](uint32_t i) { return Hit(size.cry(Mood::Death, i), i + 4); });
        several("Attack" + size.name, 2, size.loud, [=](uint32_t i) { return size.cry(Mood::Attack, i); });
        // Heavier feet are louder: about -24.1 for the small, -23.2 for the medium and -22.2 for
        // the large.
        several("Step" + size.name, 4, effects - 6.6 + 0.7 * size.weight,
                [=](uint32_t i) { return Step(size.weight, size.foot, Ground::Stone, 50 + i); });
    }
    // Only the first entry names its type; the others take it over. The name is a plain character
    // pointer and must become a string before the suffix can be joined on.
    for (const auto& [name, count, mood] :
         {std::tuple{"Call", 3, Mood::Call}, {"Attack", 2, Mood::Attack}, {"Death", 2, Mood::Death}})
        several(std::string(name) + "Husk", count, effects - 3, [=](uint32_t i) { return HuskCry(mood, 600 + i); });
    several("HitHusk", 2, effects - 3, [](uint32_t i) { return Hit(HuskCry(Mood::Pain, 610 + i), i); });
    // Sizes run from 2.7 to 3.9. The fifth seed, 535, leaves 3 again, so the last roar has the
    // phrase of the first.
    several("BossRoar", 5, effects, [](uint32_t i) { return HunterCry(2.4 + 0.3 * i, Mood::Call, 500 + 7 * i); });
    return items;
}

// Makes one sound, brings it to its level, writes it and then measures what can be read back,
// since packing may change it. The answer is a line of figures, and the word FAULT in it is the
// only sign of failure that main gets.
std::string Finish(const Item& item, const std::string& path) {
    Sound sound = item.patch();
    Master(sound, item.lufs, Gain(-3.5), item.loop);
    // Taken after mastering and before packing, to be held against the length of the file that
    // comes back.
    const size_t length = sound.channels[0].size();
    Write(path, sound, 0.4);
    Sound file = Read(path);
    for (int round = 0; round < 3; ++round) {  // packing moves the peaks
        // Mastering aims at -3.5 dB, this loop accepts up to -3.05 and the check below up to -2.9.
        // A file that peaks at -2.05 gives about 1.12, and dividing by that takes off 1 dB. The
        // unpacked sound is scaled, not the file just read, so losses from packing do not pile up.
        const double over = Peak(file) / Gain(-3.05);
        if (over <= 1) break;
        for (auto& wave : sound.channels)
            for (float& x : wave) x /= float(over);
        Write(path, sound, 0.4);
        file = Read(path);
    }
    // How far the loudness falls when measured with 400 as the third argument; more than 12 dB
    // counts as a fault. The seam is measured for loops alone, and the 0 for others can never
    // fail.
    const double loud = Loudness(file, item.loop), phone = Loudness(file, item.loop, 400) - loud,
                 step = item.loop ? Seam(file) : 0;
    std::string faults;
    // One sample more or less is already a fault.
    if (file.channels[0].size() != length) faults += " length";
    if (Decibels(Peak(file)) > -2.9) faults += " peak";
    // Too loud and too quiet both count. Turning down for peaks costs loudness too, so a sound
    // with sharp peaks can end up here.
    if (std::abs(loud - item.lufs) > 1.5) faults += " loudness";
    if (phone < -12) faults += " phone";
    if (step > 1.5) faults += " seam";
    char line[200];
    // Text beyond 199 characters is cut, and the mark stands near the end. New figures must leave
    // room for it, or main would not find it.
    std::snprintf(
        line, sizeof line,
        "%-18s %6.2f s  %zu ch  peak %6.1f dB  loud %6.1f LUFS  phone %5.1f dB  seam %.2f  width %.2f  %4zu KB%s%s",
        item.name.c_str(), double(length) / rate, file.channels.size(), Decibels(Peak(file)), loud, phone, step,
        Width(file), size_t(std::filesystem::file_size(path) / 1024), faults.empty() ? "" : "  FAULT:", faults.c_str());
    return line;
}

}

int main(int count, char** words) {
    // Exit codes: 2 without a folder, 1 when a sound has a fault, 0 otherwise.
    if (count < 2) return std::puts("make_sounds <folder> [name...]"), 2;
    const std::filesystem::path folder = words[1];
    const std::set<std::string> wanted(words + 2, words + count);
    std::filesystem::create_directories(folder);
    std::vector<Item> items = Catalogue();
    // Names must match whole, number included: Walk1 picks a sound, Walk picks none. Without names
    // the full list stays.
    if (!wanted.empty()) std::erase_if(items, [&](const Item& item) { return !wanted.contains(item.name); });

    // Sized before the threads start and never resized while they run. Each worker writes only to
    // the slots it has drawn, so no lock is needed.
    std::vector<std::string> lines(items.size());
    std::atomic<size_t> next = 0;
    {
        // The threads join when this block closes, so every line is complete before it is read
        // below. The block must therefore stay, and what the workers use must be declared outside
        // it.
        std::vector<std::jthread> workers;
        // The count of hardware threads may be reported as 0, and then one worker does everything.
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            workers.emplace_back([&] {
                // The atomic step hands out each index once, so a worker with short sounds simply
                // draws more of them. Each one stops at its first index past the end.
                for (size_t k; (k = next++) < items.size();)
                    lines[k] = Finish(items[k], folder / (items[k].name + ".ogg"));
            });
    }
    bool isGood = true;
    for (const std::string& line : lines) {
        const bool isFaulty = line.find("FAULT") != std::string::npos;
        // A faulty line is printed in any case. FIGURES only has to exist; its value is not read.
        if (isFaulty || !wanted.empty() || std::getenv("FIGURES")) std::puts(line.c_str());
        isGood &= !isFaulty;
    }
    return isGood ? 0 : 1;
}

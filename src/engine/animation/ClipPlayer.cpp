/*
 * Plays one clip at a time on an object. Play looks the clip up by name and sets the time; Move
 * then advances it, poses the object and makes the calls that were passed; Sample poses without
 * touching the clip that plays. Poses go through one Rig for each clip, made on first use and
 * kept. time is in seconds, while Move works in rounds, where 1 is the end, as CallsAt and
 * CallsBetween expect.
 */
#include "engine/animation/ClipPlayer.h"

#include "engine/animation/Calls.h"
#include "engine/animation/Players.h"
#include "engine/animation/Rig.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(ClipPlayer, Component) {
    FIELDS(clips, first, playsAtStart, speed, runsInRealTime);
    OPERATIONS(Play, Stop);
}

ClipPlayer::ClipPlayer() = default;
ClipPlayer::~ClipPlayer() = default;

void ClipPlayer::TreeChanged() {
    // Only the change from off to on starts the clip, so other changes in the tree do not begin it
    // anew.
    const bool wasOn = std::exchange(isOn, global<Players>().clipPlayers.Note(*this));
    if (isOn && !wasOn && playsAtStart && (!clips.empty() || !first.empty())) Play();
}

Resource<Clip> ClipPlayer::Find(const std::string& name) const {
    if (name.empty() && first.empty()) return clips.empty() ? nullptr : clips.front();
    const std::string& wanted = name.empty() ? first : name;
    // Added clips come before the listed ones, so AddClip can put another clip behind a known
    // name.
    for (const auto& [given, known] : added)
        if (given == wanted) return known;
    for (const Resource<Clip>& known : clips) {
        const std::string& full = known.Name();
        // 'Deer:Walk' gives 'Walk'. Without a colon find returns npos, npos + 1 is 0, and the
        // whole name is compared again.
        if (full == wanted || full.substr(full.find(':') + 1) == wanted) return known;
    }
    return nullptr;
}

Resource<Clip> ClipPlayer::Require(const std::string& name) const {
    Resource<Clip> found = Find(name);
    if (!found) {
        const std::string& other = first.empty() && !clips.empty() ? clips.front().Name() : first;
        global<Log>().Fault(FullName() + " has no clip '" + (name.empty() ? other : name) + "'");
    }
    return found;
}

void ClipPlayer::AddClip(const Resource<Clip>& more, const std::string& name) {
    std::erase_if(added, [&](const auto& known) { return known.first == name; });
    added.emplace_back(name, more);
}

void ClipPlayer::Play(const std::string& name) {
    clip = Require(name);
    if (!clip) return;
    playing = !name.empty() ? name : !first.empty() ? first : clip.Name();
    time = speed < 0 ? clip->length : 0;
    isNew = true;
}

void ClipPlayer::Stop() { clip = nullptr; }

bool ClipPlayer::IsPlaying(const std::string& name) const { return clip && (name.empty() || Find(name) == clip); }
std::string ClipPlayer::Playing() const { return clip ? playing : ""; }
float ClipPlayer::Time() const { return clip ? time : 0; }
void ClipPlayer::SetTime(float seconds) { time = seconds; }
float ClipPlayer::Length(const std::string& name) const {
    const Resource<Clip> found = Require(name);
    return found ? found->length : 0;
}

void ClipPlayer::Move(float seconds) {
    if (!clip) return;
    // Held, as the calls below may start another clip or stop this one.
    const Resource<Clip> moved = clip;
    const float length = moved->length > 0 ? moved->length : 1;
    const float before = time / length, way = isNew ? 0 : seconds * speed / length;
    const Calls calls =
        std::exchange(isNew, false) ? CallsAt(*moved, before, speed >= 0) : CallsBetween(*moved, before, before + way);
    const bool hasEnded = !moved->isLooping && (speed < 0 ? before + way <= 0 : before + way >= 1);
    // At length 2, from 1.9 on by 0.2: 0.95 + 0.1 = 1.05, which is 0.05 in a loop, or 1 and the
    // end without one.
    const float now = moved->isLooping ? before + way - std::floor(before + way) : Clamp(before + way, 0, 1);
    time = now * length;
    Pose(moved, time);
    // Before the calls: one of them may Play the next clip, which must not be cleared here.
    if (hasEnded) clip = nullptr;
    for (const Clip::Call* call : calls) MakeCall(*call, *this);
}

void ClipPlayer::Sample(const std::string& name, float seconds) {
    if (const Resource<Clip> found = Require(name)) Pose(found, seconds);
}

void ClipPlayer::Pose(const Resource<Clip>& posed, float seconds) {
    // The list holds its clips, so no other clip can come to the same address and get the wrong
    // rig.
    const auto known =
        std::find_if(rigs.begin(), rigs.end(), [&](const auto& one) { return one.first == posed.Pointer(); });
    std::shared_ptr<Rig> rig = known == rigs.end() ? nullptr : known->second;  // held: hooks may ask for other poses
    if (!rig || rig->HasLost()) {
        rig = std::make_shared<Rig>(Owner());
        rig->Add(posed.Pointer());
        if (known == rigs.end()) rigs.emplace_back(posed.Pointer(), rig);
        else known->second = rig;
    }
    Rig::Mix mix;
    rig->Clear(mix);
    rig->Sample(0, seconds, 1, mix);
    rig->Rest();
    rig->Lay(mix, 1, 0);
    rig->Write();
}

}

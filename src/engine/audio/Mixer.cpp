/*
 * Flattens the tree of groups from the yaml file into a map by name, so that EffectOf needs no
 * walk up the tree. Read must come first: until then no group or value is known. Set and Reset
 * change only the named values, and EffectOf adds these in at each call, so a change counts from
 * the next call on.
 */
#include "engine/audio/Mixer.h"

#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

#include <cmath>
#include <map>

namespace engine {

DESCRIBE(MixerGroup) { FIELDS(name, value, decibels, treble, groups); }

struct Mixer::Parts {
    struct Group {
        float decibels = 0, treble = 1;   // without values, all groups around it included
        std::vector<std::string> values;  // of it and the groups around it
    };
    std::map<std::string, Group, std::less<>> groups;
    std::map<std::string, float, std::less<>> values, firstValues;

    void Add(const MixerGroup& text, Group group) {
        if (text.value.empty()) {
            group.decibels += text.decibels;
        } else {
            // The decibels of a named value become its first value and not part of the fixed sum,
            // or they would count twice. emplace keeps the first entry when two groups share a
            // value.
            group.values.push_back(text.value);
            firstValues.emplace(text.value, text.decibels);
        }
        group.treble *= text.treble;
        groups[text.name] = group;
        for (const MixerGroup& inner : text.groups) Add(inner, group);
    }
};

Mixer::Mixer() : parts(std::make_shared<Parts>()) {}

void Mixer::Read() {
    try {
        const auto text = global<Assets>().ReadYaml("mixer");
        if (!text) return;
        std::vector<MixerGroup> groups;
        Reader reader(Reader::Strict, Assets::FileOf("mixer"));
        ReadValue(groups, *text, reader);
        reader.ThrowProblems();
        for (const MixerGroup& group : groups) parts->Add(group, {});
        parts->values = parts->firstValues;
    } catch (const std::exception& error) {
        global<Log>().Fault(error.what());
    }
}

void Mixer::Set(std::string_view value, float decibels) {
    if (const auto found = parts->values.find(value); found != parts->values.end()) found->second = decibels;
}

std::optional<float> Mixer::Get(std::string_view value) const {
    const auto found = parts->values.find(value);
    return found == parts->values.end() ? std::nullopt : std::optional(found->second);
}

void Mixer::Reset(std::string_view value) {
    if (const auto first = parts->firstValues.find(value); first != parts->firstValues.end()) Set(value, first->second);
}

Mixer::Effect Mixer::EffectOf(const std::string& name) const {
    if (name.empty()) return {};
    const auto found = parts->groups.find(name);
    if (found == parts->groups.end()) {
        global<Log>().Fault("mixer.yaml has no group '" + name + "'");
        return {};
    }
    float decibels = found->second.decibels;
    // The find succeeds because Add enters each such name and Read copies them all.
    for (const std::string& value : found->second.values) decibels += parts->values.find(value)->second;
    // A fixed -3 and a value at -17 make -20 decibels, a gain of 0.1.
    return {std::pow(10.0f, decibels / 20), found->second.treble};
}

}

// What clips move in the tree below an object, found by name, and the pose that is mixed from several clips. For
// the players of this area.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

class Rig {
public:
    explicit Rig(Object& top) : top(top) {}

    // Set before the clips are added.
    std::vector<std::vector<std::string>> masks;  // for each layer the paths that it moves; none stands for all
    std::string root;                             // keeps its place on the ground: RootAt tells how it would move

    int Add(std::shared_ptr<const Clip> clip);  // its place here
    void FindObjects(int clip);                 // that have come since
    bool HasLost() const;                       // an object or component that was found

    // Sums of what clips say, each with the share of those that said something.
    struct Mix {
        std::vector<Quat> turns;
        std::vector<float> turnShares, numbers, numberShares;
        std::vector<std::pair<const Value*, float>> steps;
        void Add(const Mix& other, float share);
    };
    void Clear(Mix& mix) const;
    void Sample(int clip, float time, float share, Mix& mix) const;
    Vec3 RootAt(int clip, float time) const;  // in the axes of the object

    // A pose: rest, then each layer over what is there.
    void Rest();
    void Lay(const Mix& mix, float weight, unsigned layer);
    void Write();

private:
    enum Kind { Turn, Floats, Double, Whole, Flag, Active, Enabled, Step };
    struct Place {  // that the pose is written to
        Ref<Target> owner;
        Object* object;
        Component* component;  // none for the place and the switch of the object itself
        const Field* field;
        void* data;
        Kind kind;
        int slot, count;  // among the turns, numbers or steps
    };
    struct Known {
        std::shared_ptr<const Clip> clip;
        std::vector<int> turned, moved, scaled, tracks;  // their slots; 0 when there is no such object
        int rootMoved = -1, rootTrack = -1;
        bool isWhole = false;
    };
    int FindSlot(const std::string& path, Clip::Track::What what, const Clip::Track* track = nullptr);
    Place Find(Object& object, Clip::Track::What what, const Clip::Track* track) const;
    int AddSlots(const Place& place, const std::string& path);
    void WritePlace(const Place& place);

    Object& top;
    std::vector<Known> clips;
    std::vector<Place> places;

    // Slot 0 of each takes what has no object.
    std::vector<Quat> restTurns{1}, turns;
    std::vector<float> restNumbers{0, 0, 0, 0}, numbers;
    std::vector<const Value*> steps{1}, writtenSteps{1};
    std::vector<unsigned> turnMasks{0}, numberMasks{0, 0, 0, 0};  // a bit for each layer
    std::vector<bool> isMoved{false, false, false, false};        // the numbers that any clip sets
    int rootSlot = 0;
    Component* changed = nullptr;  // to be told when all its fields are set
};

}

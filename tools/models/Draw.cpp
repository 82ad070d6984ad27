// Pictures of models as the game draws them: draw_models <folder> <name...>
// NAME.png shows four sides and the front from near by, NAME-clips.png the middle of each clip, and NAME-CLIP.png, for
// a name like Ridgeback:Run, one clip in eight moments. Longneck:Boss shows the sides of the leader, with its marks.
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Resource.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ModelFile.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

using namespace engine;

namespace {

// The size of one picture. main gives the device the same size, and Sheet relies on it when it
// copies.
constexpr int wide = 640, high = 400;

// Lays the pictures out row by row. The rows are rounded up: 5 pictures in 4 columns make (5 + 3)
// / 4 = 2 rows, and the last one starts at x 640, y 400. A pixel takes four bytes, hence wide * 4.
Pixels Sheet(const std::vector<Pixels>& parts, int columns) {
    const int rows = (int(parts.size()) + columns - 1) / columns;
    Pixels sheet(columns * wide, rows * high);
    for (int i = 0; i < int(parts.size()); ++i)
        for (int y = 0; y < high; ++y)
            std::copy_n(parts[std::size_t(i)].At(0, y), wide * 4, sheet.At(i % columns * wide, i / columns * high + y));
    return sheet;
}

// A model on a bright floor in the evening sun.
class Stage {
public:
    // Builds the scene, then measures the model, then lays the floor. The order matters: the floor
    // and the camera's distances come from box and size.
    explicit Stage(const std::string& name) : name(name), file(name) {
        if (!file) throw std::runtime_error("no model " + name);
        global<Scenes>().Add("stage");
        global<Scenes>().Activate("stage");
        model = Copy(global<Scenes>().FindTemplate("model:" + name));
        player = model->Add<ClipPlayer>();
        // Show sets the pose by hand, so no clip may run by itself.
        player->playsAtStart = false;
        for (const ModelFile::Action& action : file->actions)
            player->AddClip(Resource<Clip>(name + ":" + action.name), action.name);
        const Ref<Object> light = NewObject("sun");
        light->SetEuler({34, 42, 0});
        const auto sun = light->Add<Sun>();
        sun->colour = {1, 0.86f, 0.67f, 1};
        sun->strength = 3;
        const auto air = light->Add<Air>();
        air->skyTop = {0.36f, 0.58f, 0.71f, 1};
        air->horizon = {0.9f, 0.81f, 0.64f, 1};
        air->groundDark = {0.54f, 0.45f, 0.35f, 1};
        air->hasClouds = false;
        camera = NewObject("MainCamera")->Add<Camera>();
        MarkLeader(false);
        // One frame passes before the bounds are read, with the leader's marks already off.
        Step();
        bool isFirst = true;
        for (const auto& renderer : model->GetAllBelow<Renderer>()) {
            const Box part = renderer->WorldBounds();
            // The first part replaces the box's initial value, so that nothing but the model is
            // measured.
            if (std::exchange(isFirst, false)) box = part;
            box.Include(part.low);
            box.Include(part.high);
        }
        // Height counts for more because the picture is wider than high: a model 2 wide, 2 high
        // and 1 deep gets size 2.6.
        size = std::max({box.Size().x, box.Size().y * 1.3f, box.Size().z});
        // Grows with the model, as the camera's distance does.
        camera->nearPlane = size / 40;
        AddFloor();
    }
    // Frees the name "stage" for the next model, as main draws them one after another.
    ~Stage() { global<Scenes>().Unload("stage"); }

    // Poses and turns the model, places the camera and takes the picture; part runs from 0 to 1
    // over the clip's length. An empty clip leaves the last pose standing, which is why Draw takes
    // the sides before the clips.
    Pixels Show(const std::string& clip, float part, float heading, float near = 1) {
        model->SetEuler({0, heading, 0});
        // Undoes the shift of the call before, which would otherwise be counted in root's position
        // below.
        model->SetPosition({});
        if (!clip.empty()) player->Sample(clip, part * player->Length(clip));
        if (const Ref<Object> root = model->FindChild("root")) {  // the way walked is taken back
            const Vec3 gone = root->Position();
            // With root at (0, 1, 3) the model goes to (0, 0, -3). The height is left alone, so a
            // jump still shows.
            model->SetPosition({-gone.x, 0, -gone.z});
        }
        Vec3 target{0, box.Centre().y, 0};
        if (near > 1) {  // the face, if it has one
            const Ref<Object> face = FindBelow(model, "focus_head");
            // Without a face it aims at four fifths of the height: 4 for a box from 0 to 5.
            target = face ? face->Position() : Vec3{0, box.low.y + 0.8f * box.Size().y, 0};
        }
        // At size 2 the camera stands 3.5 in front along z, 0.35 aside and 0.77 above the target;
        // near = 4 makes these a quarter.
        camera->Owner().SetPosition(target + Vec3{0.1f, 0.22f, -1} * (size * 1.75f / near));
        camera->Owner().LookAt(target);
        camera->fieldOfView = 26;
        // The picture is taken after a frame with the new pose and camera; without it, it would
        // show the one before.
        Step();
        return TakePicture();
    }
    // Marks that a model lacks are passed over. False hides the marks but doesn't give the skin
    // its former material back, so a stage once made a leader's stays so.
    void MarkLeader(bool isLeader) {
        for (const char* mark : {"Marks", "Scars"})
            if (const Ref<Object> marks = model->FindChild(mark)) marks->SetActive(isLeader);
        const auto skin = model->GetBelow<SkinnedRenderer>();
        if (isLeader)
            skin->materials = {Resource<Material>(skin->mesh->parts[0].material == "skin" ? "boss" : "boss-giant")};
    }
    std::vector<std::string> Clips() const {
        std::vector<std::string> names;
        for (const ModelFile::Action& action : file->actions) names.push_back(action.name);
        return names;
    }

    // Size 30 gives 10, and sizes up to 12 give 4. It is above 1 in any case, so Show aims at the
    // face.
    float HeadZoom() const { return std::max(4.0f, size / 3); }  // a giant's is small

    // main sets it before the first Stage, whose constructor already runs a frame.
    static Engine* engine;

private:
    static void Step() { engine->Frame(1.0 / 60); }
    // Searches the whole tree, depth first and top included; gives an empty reference when nothing
    // has the name.
    static Ref<Object> FindBelow(const Ref<Object>& top, const std::string& wanted) {
        if (top->name == wanted) return top;
        for (const Ref<Object>& child : top->Children())
            if (const Ref<Object> found = FindBelow(child, wanted)) return found;
        return {};
    }
    void AddFloor() {
        const auto mesh = std::make_shared<Mesh>();
        // A model with a skin stands at height 0. For others the floor sinks to the lowest point,
        // so a low of -0.5 puts it there, but it never rises above 0.
        const float y = model->GetBelow<SkinnedRenderer>() ? 0 : std::min(0.0f, box.low.y), far = size * 60;
        mesh->positions = {{-far, y, -far}, {-far, y, far}, {far, y, far}, {far, y, -far}};
        mesh->normals.assign(4, {0, 1, 0});
        mesh->colours.assign(4, {0.47f, 0.36f, 0.23f, 1});
        mesh->indices = {0, 1, 2, 0, 2, 3};
        mesh->parts = {{0, 6, "plain"}};
        mesh->Changed();
        NewObject("floor")->Add<MeshRenderer>()->mesh = mesh;
    }

    const std::string name;
    const Resource<ModelFile> file;
    Ref<Object> model;
    Ref<ClipPlayer> player;
    Ref<Camera> camera;
    Box box;
    float size = 1;
};
Engine* Stage::engine = nullptr;

// The part after the colon chooses the pictures: none gives sides and clips, "Boss" only the
// sides, and anything else is taken as a clip's name.
void Draw(const std::string& folder, const std::string& wanted) {
    const std::size_t colon = wanted.find(':');
    const std::string name = wanted.substr(0, colon);
    Stage stage(name);
    const bool isLeader = wanted.ends_with(":Boss");
    if (isLeader) stage.MarkLeader(true);
    if (colon != std::string::npos && !isLeader) {
        const std::string clip = wanted.substr(colon + 1);
        std::vector<Pixels> moments;
        // Dividing by 7 makes the eight moments include both the beginning and the end of the
        // clip.
        for (int i = 0; i < 8; ++i) moments.push_back(stage.Show(clip, float(i) / 7, 90));
        SavePicture(Sheet(moments, 4), folder + "/" + name + "-" + clip + ".png");
        return;
    }
    std::vector<Pixels> sides;
    for (const float heading : {90.0f, 180.0f, 270.0f, 0.0f, 140.0f}) sides.push_back(stage.Show("", 0, heading));
    // The sixth picture fills the last place of a sheet with 2 columns and 3 rows.
    sides.push_back(stage.Show("", 0, 140, stage.HeadZoom()));
    SavePicture(Sheet(sides, 2), folder + "/" + name + (isLeader ? "-boss.png" : ".png"));
    if (isLeader) return;
    std::vector<Pixels> clips;
    for (const std::string& clip : stage.Clips()) clips.push_back(stage.Show(clip, 0.5f, 115));
    // A model without clips gets no second file.
    if (!clips.empty()) SavePicture(Sheet(clips, 4), folder + "/" + name + "-clips.png");
}

}

// Returns 2 when words are missing, 1 when the log holds faults after drawing, and 0 otherwise, so
// a script can tell them apart.
int main(int count, char** words) {
    if (count < 3) return std::puts("draw_models <folder> <name...>"), 2;
    std::filesystem::create_directories(words[1]);
    Engine engine;
    StartAreas(engine);
    global<Device>().width = wide;
    global<Device>().height = high;
    global<Screen>().isWatched = true;
    Stage::engine = &engine;
    for (int i = 2; i < count; ++i) Draw(words[1], words[i]);
    return !global<Log>().faults.empty();
}

#include "engine/draw/ModelFile.h"
#include "WholeEngine.h"
#include "engine/draw/Renderer.h"

#include <cmath>
#include <cstring>
#include <meshoptimizer.h>

using namespace engine;

namespace {

// A file with one triangle on two bones: (1 0 0) hangs on the hips, (0 2 0) on the head, (0 1 1) on both.
struct SmallModel {
    bool isPacked = false;
    std::string data{};
    std::string views{}, accessors{};

    template<class T> int Add(const std::vector<T>& numbers, const char* type, int componentType, int count) {
        std::string bytes(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T)), packed;
        if (isPacked) packed = Pack(bytes, numbers, std::size_t(count));
        views += (views.empty() ? "" : ",") + ("{\"buffer\":0,\"byteOffset\":" + std::to_string(data.size())) +
                 ",\"byteLength\":" + std::to_string(bytes.size()) + packed + "}";
        data += bytes;
        accessors += (accessors.empty() ? "" : ",") + ("{\"bufferView\":" + std::to_string(views_)) +
                     ",\"componentType\":" + std::to_string(componentType) + ",\"count\":" + std::to_string(count) +
                     ",\"type\":\"" + type + "\"}";
        return views_++;
    }
    int views_ = 0;

    // Makes the bytes shorter and tells how.
    template<class T> std::string Pack(std::string& bytes, const std::vector<T>& numbers, std::size_t count) const {
        const std::size_t step = bytes.size() / count;
        std::vector<unsigned char> out(1000);
        std::string how = "ATTRIBUTES";
        if constexpr (std::is_same_v<T, std::uint16_t>) {
            const std::vector<unsigned> corners(numbers.begin(), numbers.begin() + std::ptrdiff_t(count));
            out.resize(meshopt_encodeIndexBuffer(out.data(), out.size(), corners.data(), count));
            how = "TRIANGLES";
        } else {
            if constexpr (std::is_same_v<T, float>) {
                meshopt_encodeFilterExp(bytes.data(), count, step, 24, numbers.data());
                how += "\",\"filter\":\"EXPONENTIAL";
            }
            out.resize(meshopt_encodeVertexBuffer(out.data(), out.size(), bytes.data(), count, step));
        }
        bytes.assign(out.begin(), out.end());
        return ",\"extensions\":{\"EXT_meshopt_compression\":{\"buffer\":0,\"byteOffset\":" +
               std::to_string(data.size()) + ",\"byteLength\":" + std::to_string(bytes.size()) +
               ",\"byteStride\":" + std::to_string(step) + ",\"count\":" + std::to_string(count) + ",\"mode\":\"" +
               how + "\"}}";
    }

    std::string Bytes() {
        Add<float>({1, 0, 0, 0, 2, 0, 0, 1, 1}, "VEC3", 5126, 3);
        Add<float>({1, 0, 0, 1, 0, 0, 1, 0, 0}, "VEC3", 5126, 3);
        Add<std::uint8_t>({0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0}, "VEC4", 5121, 3);
        Add<float>({1, 0, 0, 0, 1, 0, 0, 0, 0.25f, 0.75f, 0, 0}, "VEC4", 5126, 3);
        Add<std::uint16_t>({0, 1, 2, 0}, "SCALAR", 5123, 3);
        Add<float>({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0,  -1, 0, 1,  //
                    1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -3, -2, 0, 1},
                   "MAT4", 5126, 2);
        Add<float>({0, 0.5f}, "SCALAR", 5126, 2);
        Add<float>({0, 1, 0, 2, 1, 0}, "VEC3", 5126, 2);
        const std::string json = R"({"asset":{"version":"2.0"},"materials":[{"name":"skin"}],
            "nodes":[{"name":"head","translation":[3,1,0]},{"name":"hips","children":[0],"translation":[0,1,0]},
                     {"name":"Body","mesh":0,"skin":0}],
            "meshes":[{"name":"Skin","extras":{"tags":[7,1]},"primitives":[{"material":0,"indices":4,
                "attributes":{"POSITION":0,"NORMAL":1,"JOINTS_0":2,"WEIGHTS_0":3}}]}],
            "skins":[{"joints":[1,0],"inverseBindMatrices":5}],
            "animations":[{"name":"Sway","extras":{"loop":true},"samplers":[{"input":6,"output":7}],
                "channels":[{"sampler":0,"target":{"node":1,"path":"translation"}}]}],
            "buffers":[{"byteLength":)" +
                                 std::to_string(data.size()) + "}],\"bufferViews\":[" + views + "],\"accessors\":[" +
                                 accessors + "]}";
        const auto word = [](std::size_t number) {
            const auto small = std::uint32_t(number);
            return std::string(reinterpret_cast<const char*>(&small), 4);
        };
        return "glTF" + word(2) + word(28 + json.size() + data.size()) + word(json.size()) + "JSON" + json +
               word(data.size()) + std::string("BIN\0", 4) + data;
    }
};

class ModelFileTest : public tests::WholeEngine {
protected:
    void WriteModel(const std::string& name, const std::string& bytes) const {
        std::filesystem::create_directories(folder / "models");
        std::ofstream(folder / "models" / (name + ".glb"), std::ios::binary) << bytes;
    }
};

void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_LT(Distance(a, b), 1e-5f) << a.x << " " << a.y << " " << a.z << " instead of " << b.x << " " << b.y << " "
                                     << b.z;
}

TEST_F(ModelFileTest, BecomesATemplateInTheEnginesAxes) {
    WriteModel("Small", SmallModel().Bytes());
    WriteFile("scenes/Yard", "name: Pet\nfrom: model:Small\nat: [10, 0, 0]\n");
    global<Scenes>().Load("Yard");
    Frames(1);
    EXPECT_EQ(Faults(), std::vector<std::string>());
    const Ref<Object> pet = FindObject("Pet");
    ASSERT_TRUE(pet);
    ExpectNear(pet->FindChild("hips/head")->Position(), {7, 2, 0});
    const auto body = pet->FindChild("Body")->Get<SkinnedRenderer>();
    EXPECT_EQ(body->mesh->name, "Skin");
    EXPECT_EQ(body->mesh->parts[0].material, "skin");
    EXPECT_EQ(body->mesh->tags, std::vector<unsigned char>{7});

    const auto& at = body->mesh->positions;
    const auto& corners = body->mesh->indices;
    const Vec3 outwards = Cross(at[corners[1]] - at[corners[0]], at[corners[2]] - at[corners[0]]);
    ExpectNear(outwards, {-2, 1, 1});

    const auto model = ModelFile::Load("Small");
    const ModelFile::Action& sway = model->actions.at(0);
    EXPECT_EQ(sway.name + " " + model->PathOf(sway.tracks[0].node), "Sway hips");
    EXPECT_TRUE(sway.isLooping);
    EXPECT_EQ(sway.length, 0.5f);
    EXPECT_EQ(sway.tracks[0].values[1], (Vec4{-2, 1, 0, 0}));
}

TEST_F(ModelFileTest, ASceneStandsWithoutAModelUnlessItNeedsItsInside) {
    WriteFile("scenes/Yard", "[{name: Pet, from: 'model:Gone', at: [10, 0, 0]}, {name: Tree}]");
    global<Scenes>().Load("Yard");
    Frames(1);
    EXPECT_EQ(Faults(), std::vector<std::string>{"scenes/Yard.yaml:1: 'Pet': there is no model 'Gone'"});
    EXPECT_TRUE(FindObject("Tree"));
    WriteFile("scenes/Needy", "{name: Rider, from: 'model:Gone', change: {Saddle: {at: [0, 1, 0]}}}");
    global<Scenes>().Load("Needy");
    Frames(1);
    EXPECT_FALSE(FindObject("Rider"));
}

TEST_F(ModelFileTest, PosedVerticesFollowTheirBones) {
    WriteModel("Small", SmallModel().Bytes());
    const Ref<Object> pet = Copy(global<Scenes>().FindTemplate("model:Small"));
    pet->at = {5, 0, 1};
    pet->scale = {2, 2, 2};
    pet->turn = Quat::FromEuler({10, 70, 0});
    const Ref<Object> hips = pet->FindChild("hips"), head = pet->FindChild("hips/head");
    const auto body = pet->FindChild("Body")->Get<SkinnedRenderer>();
    const auto expectPosed = [&] {
        const auto& pose = body->CurrentPose();
        const Vec3 onHips = hips->ToWorld({-1, -1, 0}), onHead = head->ToWorld({3, 0, 0});
        ExpectNear(pose.positions[0], onHips);
        ExpectNear(pose.positions[1], onHead);
        ExpectNear(pose.positions[2], hips->ToWorld({0, 0, 1}) * 0.25f + head->ToWorld({3, -1, 1}) * 0.75f);
        ExpectNear(pose.normals[0], hips->Rotation() * Vec3{-1, 0, 0});
        for (const Vec3 position : pose.positions) EXPECT_TRUE(body->WorldBounds().Holds(position));
    };
    expectPosed();
    head->turn = Quat::FromEuler({0, 0, 50});
    hips->at = {1, 2, 3};
    expectPosed();
    const Ref<Object> other = Copy(hips, pet);  // the bones are replaced by others
    hips->Destroy();
    other->at = {0, 9, 0};
    ExpectNear(body->CurrentPose().positions[0], other->ToWorld({-1, -1, 0}));
}

TEST_F(ModelFileTest, PackedFilesHoldTheSame) {
    const auto plain = ModelFile::Read(SmallModel().Bytes()), packed = ModelFile::Read(SmallModel{true}.Bytes());
    const Mesh &expected = *plain->meshes.at(0), &mesh = *packed->meshes.at(0);
    EXPECT_EQ(mesh.positions, expected.positions);
    EXPECT_EQ(mesh.normals, expected.normals);
    EXPECT_EQ(mesh.indices, expected.indices);
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(mesh.weights[i].bones, expected.weights[i].bones);
        EXPECT_EQ(mesh.weights[i].shares, expected.weights[i].shares);
    }
    EXPECT_EQ(mesh.bindPoses[1].m[13], expected.bindPoses[1].m[13]);
    EXPECT_EQ(packed->actions.at(0).tracks.at(0).times, plain->actions.at(0).tracks.at(0).times);
    EXPECT_EQ(packed->actions.at(0).tracks.at(0).values, plain->actions.at(0).tracks.at(0).values);
}

TEST_F(ModelFileTest, FaultyFilesAreNamedWithPlaceAndReason) {
    const std::string good = SmallModel().Bytes();
    const auto changed = [&](const std::string& from, const std::string& to) {
        std::string bytes = good;
        const std::size_t at = bytes.find(from);
        EXPECT_EQ(from.size(), to.size());
        EXPECT_NE(at, std::string::npos) << from;
        return bytes.replace(at, to.size(), to);
    };
    const std::pair<std::string, std::string> cases[] = {
        {"", "is cut short"},
        {"no model at all", "is no glTF 2 file"},
        {good.substr(0, good.size() - 20), "is cut short: "},
        {changed("\"asset\":{", "\"asset\":["), "line 1: "},
        {changed("\"POSITION\":0", "\"POSITION\":9"), "mesh 'Skin': there is no number 9 in accessors"},
        {changed("\"indices\":4", "\"indices\":1"), "mesh 'Skin': "},
        {changed("\"count\":3", "\"count\":8"), "mesh 'Skin': "},
        {changed("\"joints\":[1,0]", "\"joints\":[0  ]"), "node 'Body': "},
        {changed("\"children\":[0]", "\"children\":[1]"), "node 'hips' stands below itself"},
        {changed("[7,1]", "[7,2]"), "mesh 'Skin': has not one tag for each triangle"},
        {changed("\"output\":7", "\"output\":6"), "animation 'Sway': has not one value for each time"},
    };
    for (const auto& [bytes, reason] : cases) {
        WriteModel("Bad", bytes);
        try {
            ModelFile::Load("Bad");
            ADD_FAILURE() << "no fault found where expected: " << reason;
        } catch (const std::exception& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("models/Bad.glb: " + reason)) << error.what();
        }
    }
}

TEST_F(ModelFileTest, DamagedFilesAreReadOrRefused) {
    int refused = 0;
    for (const std::string& good : {SmallModel().Bytes(), SmallModel{true}.Bytes()})
        for (std::size_t i = 0; i < good.size(); ++i)
            for (const int bit : {0, 4, 7}) {
                std::string bytes = good;
                bytes[i] = char(bytes[i] ^ (1 << bit));
                try {
                    const auto model = ModelFile::Read(bytes);
                    for (const auto& mesh : model->meshes)
                        for (const unsigned corner : mesh->indices) ASSERT_LT(corner, mesh->positions.size());
                } catch (const std::exception&) {
                    ++refused;
                }
            }
    EXPECT_GT(refused, 100);
}

}

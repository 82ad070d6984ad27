// Poses are worked out on the processor, so that shots and other questions meet just what is seen.
#include "engine/draw/DrawList.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace engine {

namespace {

using Four = float __attribute__((vector_size(16)));

// Four floats at once, so that Move blends and applies whole columns. The copy is of raw bytes:
// Matrix must stay sixteen floats, column after column with the translation last. The assert
// checks the size alone, not that order.
struct BoneMatrix {  // its four columns
    Four x, y, z, at;

    explicit BoneMatrix(const Matrix& m) {
        static_assert(sizeof(BoneMatrix) == sizeof(Matrix));
        std::memcpy(this, &m, sizeof m);
    }
};

// What the bones carry, by bone: a sphere around the vertices that follow it, in the bone's own axes.
struct Carried {
    Vec3 centre;
    float radius = -1;  // below 0: nothing
};

// Takes each vertex into the axes of the bones it follows and puts a box around them there; the
// sphere spans that box from corner to corner. A box of 2 by 2 by 1 has a diagonal of 3, which
// gives a radius of 1.5.
std::vector<Carried> FindCarried(const Mesh& mesh) {
    std::vector<Box> boxes(mesh.bones.size());
    std::vector<Carried> carried(mesh.bones.size());
    for (std::size_t i = 0; i < mesh.weights.size(); ++i)
        for (std::size_t k = 0; k < 4; ++k) {
            if (mesh.weights[i].shares[k] <= 0) continue;
            const std::size_t bone = mesh.weights[i].bones[k];
            const Vec3 at = mesh.bindPoses[bone].Point(mesh.positions[i]);
            // A radius still below 0 marks the bone's first vertex: the box starts there, so that
            // the origin does not get in.
            if (carried[bone].radius < 0) boxes[bone] = {at, at};
            boxes[bone].Include(at);
            // From here on the bone counts as carrying something, even if a single vertex leaves
            // its radius at 0.
            carried[bone].radius = 0;
        }
    for (std::size_t bone = 0; bone < boxes.size(); ++bone)
        if (carried[bone].radius == 0) carried[bone] = {boxes[bone].Centre(), Length(boxes[bone].Size()) / 2};
    return carried;
}

}

struct SkinnedRenderer::Skin {
    struct Link {  // an object on the way from the skeleton's top to a bone, parents first
        Ref<Object> object, parent;
        // An index into links, always lower than the link's own; -1 for the top.
        int place;  // of the parent
    };
    Resource<Mesh> mesh;
    Ref<Object> top;
    std::vector<Link> links;
    std::vector<int> placeOfBone;
    std::vector<Ref<Object>> bones;
    std::vector<Carried> carried;
    // Placements go by link, the other two by bone. What the present pose was made with is kept to
    // tell whether it still holds.
    std::vector<Matrix> placements, skinning, posedWith;
    Pose pose;
    std::unique_ptr<PosedCard> card;
    bool isOnCard = false;

    // Still the same objects in the same tree?
    bool Fits(const SkinnedRenderer& renderer, const Ref<Object>& wantedTop) const {
        // An object that is gone, or that hangs below another parent than before, makes the whole
        // skin be built anew.
        return mesh == renderer.mesh && top == wantedTop &&
               std::all_of(links.begin(), links.end(),
                           [](const Link& link) { return link.object && link.object->Parent() == link.parent; });
    }

    // Goes depth first and adds an object before its children, which lets Place get by with one
    // pass.
    void Collect(const Ref<Object>& object, int parent, std::unordered_map<std::string, int>& known) {
        const int place = int(links.size());
        links.push_back({object, object->Parent(), parent});
        // Where two objects share a name, the first one met keeps it.
        known.try_emplace(object->name, place);
        for (const Ref<Object>& child : object->Children()) Collect(child, place, known);
    }

    // Wants a fresh Skin, since it adds to the lists without clearing them.
    void Build(const SkinnedRenderer& renderer, const Ref<Object>& newTop) {
        mesh = renderer.mesh;
        top = newTop;
        std::unordered_map<std::string, int> known;
        Collect(top, -1, known);
        for (const std::string& name : mesh->bones) {
            const auto found = known.find(name);
            if (found == known.end())
                global<Log>().Fault(renderer.FullName() + ": no bone '" + name + "' below '" + top->Path() + "'");
            // A bone that was not found follows the top, at place 0, so that both lists keep the
            // length and order of the mesh's bones.
            placeOfBone.push_back(found == known.end() ? 0 : found->second);
            bones.push_back(links[std::size_t(placeOfBone.back())].object);
        }
        carried = FindCarried(*mesh);
        if (mesh->bones.empty()) global<Log>().Fault(renderer.FullName() + ": its mesh has no bones");
    }

    void Place() {
        placements.resize(links.size());
        for (std::size_t i = 0; i < links.size(); ++i) {
            const Object& object = *links[i].object;
            // The top brings its placement in the world; the others add their own to their
            // parent's, which is already worked out.
            placements[i] =
                i == 0 ? object.Placement()
                       : placements[std::size_t(links[i].place)] * Matrix::Placed(object.at, object.turn, object.scale);
        }
    }

    // Blends the matrices of a vertex's bones by their shares and then applies the one result to
    // position and normal. Skinning must be up to date before.
    void Move() {
        const std::size_t count = mesh->positions.size();
        pose.positions.resize(count);
        pose.normals.resize(count);
        std::vector<BoneMatrix> matrices(skinning.begin(), skinning.end());
        const bool hasNormals = mesh->normals.size() == count;
        for (std::size_t i = 0; i < count; ++i) {
            const Mesh::Weights& weights = mesh->weights[i];
            const BoneMatrix& first = matrices[weights.bones[0]];
            Four x = first.x * weights.shares[0], y = first.y * weights.shares[0];
            Four z = first.z * weights.shares[0], at = first.at * weights.shares[0];
            // Ends at the first share of 0: with 0.7, 0.3, 0, 0 two matrices are blended. The
            // first share is taken unasked.
            for (std::size_t k = 1; k < 4 && weights.shares[k] > 0; ++k) {
                const BoneMatrix& next = matrices[weights.bones[k]];
                x += next.x * weights.shares[k];
                y += next.y * weights.shares[k];
                z += next.z * weights.shares[k];
                at += next.at * weights.shares[k];
            }
            const Vec3 position = mesh->positions[i];
            const Four placed = x * position.x + y * position.y + z * position.z + at;
            pose.positions[i] = {placed[0], placed[1], placed[2]};
            if (!hasNormals) continue;
            const Vec3 normal = mesh->normals[i];
            // Without the translation, as a normal is a direction. Blending and scale change its
            // length, so it is brought back to 1; the lower bound keeps a normal of length 0 from
            // dividing by zero.
            const Four turned = x * normal.x + y * normal.y + z * normal.z;
            const float square = turned[0] * turned[0] + turned[1] * turned[1] + turned[2] * turned[2];
            const Four unit = turned * (1 / std::sqrt(std::max(square, 1e-20f)));
            pose.normals[i] = {unit[0], unit[1], unit[2]};
        }
    }
};

DESCRIBE(SkinnedRenderer, Renderer) { FIELDS(mesh, skeleton); }

// A new skin starts without pose or card, so both are made again. References into the old one end
// with it.
SkinnedRenderer::Skin& SkinnedRenderer::FindSkin() const {
    const Ref<Object> top = skeleton ? skeleton : Ref<Object>(Owner());
    if (!skin || !skin->Fits(*this, top)) {
        skin = std::make_shared<Skin>();
        skin->Build(*this, top);
    }
    return *skin;
}

// Moves the bones' spheres instead of the vertices, which is cheap enough to ask for each frame,
// as the shadow map does. The box may be somewhat larger than what is seen.
Box SkinnedRenderer::WorldBounds() const {
    if (!mesh) return {};
    Skin& found = FindSkin();
    found.Place();
    Box bounds;
    bool isFirst = true;
    for (std::size_t bone = 0; bone < found.carried.size(); ++bone) {
        const Carried& carried = found.carried[bone];
        if (carried.radius < 0) continue;
        const Matrix& placement = found.placements[std::size_t(found.placeOfBone[bone])];
        const Vec3 centre = placement.Point(carried.centre);
        // The largest scale counts for all sides: a radius of 0.2 under scales of 1, 2 and 1
        // reaches 0.4.
        const float scale = std::max({Length(placement.Direction({1, 0, 0})), Length(placement.Direction({0, 1, 0})),
                                      Length(placement.Direction({0, 0, 1}))});
        const Vec3 reach = Vec3{1, 1, 1} * (carried.radius * scale);
        if (std::exchange(isFirst, false)) bounds = {centre, centre};
        bounds.Include(centre - reach);
        bounds.Include(centre + reach);
    }
    return bounds;
}

const SkinnedRenderer::Pose& SkinnedRenderer::CurrentPose() {
    if (!mesh) throw std::runtime_error(FullName() + " has no mesh to pose");
    Skin& found = FindSkin();
    found.Place();
    found.skinning.clear();
    // The bind pose takes a vertex from the mesh into the bone's axes, the placement from there
    // into the world. So the pose is in world space.
    for (std::size_t bone = 0; bone < mesh->bones.size(); ++bone)
        found.skinning.push_back(found.placements[std::size_t(found.placeOfBone[bone])] * mesh->bindPoses[bone]);
    const std::size_t size = found.skinning.size() * sizeof(Matrix);
    // Sizes come first, since the comparison reads as many bytes from both. On a new skin they
    // differ, and the first pose gets worked out.
    if (found.posedWith.size() != found.skinning.size() ||
        std::memcmp(found.posedWith.data(), found.skinning.data(), size) != 0) {
        found.Move();
        found.posedWith = found.skinning;
        found.isOnCard = false;
    }
    return found.pose;
}

void SkinnedRenderer::Draw(DrawList& list) {
    if (!mesh || mesh->bones.empty()) return;
    const Pose& pose = CurrentPose();
    if (!skin->card) skin->card = std::make_unique<PosedCard>(*mesh);
    // CurrentPose has to run before this: it finds the skin and clears the mark when the pose has
    // changed. Several draws of one pose, for shadows and for the view, thus send it to the card
    // once.
    if (!std::exchange(skin->isOnCard, true)) skin->card->Move(pose.positions, pose.normals);
    for (int part = 0; part < int(mesh->parts.size()); ++part)
        list.Add(*this, *MaterialOf(part), *mesh, part, *skin->card);
}

const std::vector<Ref<Object>>& SkinnedRenderer::Bones() {
    // Lives on, because a reference to it is returned.
    static const std::vector<Ref<Object>> none;
    return mesh ? FindSkin().bones : none;
}

}

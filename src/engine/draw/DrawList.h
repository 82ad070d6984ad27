// What one camera draws: renderers add to it, then it is put in order and drawn with as few calls as possible.
// For the .cpp files of this folder.
#pragma once

#include "engine/draw/Drawn.h"
#include "engine/draw/MeshCard.h"
#include "engine/draw/Paint.h"
#include "engine/draw/SeenFromHere.h"
#include "engine/draw/SeenTriangles.h"
#include "engine/draw/Shader.h"

#include <array>
#include <cstdint>

namespace engine {

class DrawList {
public:
    struct View {
        Matrix toScreen;
        Vec3 eye, right{1, 0, 0}, up{0, 1, 0}, ahead{0, 0, 1};
        std::string replacement{};  // a shader for all
        bool isShadow = false;      // only the depth of what casts shadows
        Vec2 size{};                // of the picture, in pixels
        PicturePart shown{};        // what counts of it

        Matrix ToShown() const;
        float PixelsOfMetre(Vec3 at) const;
    };
    explicit DrawList(const View& view) : view(view) {}

    // A part of a mesh that stands at a place, or of a posed one.
    void Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part, const Matrix& placement);
    void Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part, const PosedCard& posed);
    // Flat pictures whose points stand in the world. The mesh must live until the list is drawn.
    void Add(const Renderer& renderer, const Material& material, const PaintMesh& flat, const Texture* picture);

    int PickedTriangles() const { return int(picked.size() / 3); }  // so far, where the processor draws
    void DrawSolids();
    void DrawSeeThrough();

    const View view;
    enum class Casters { All, Still, Swaying } casters = Casters::All;  // whose shadows are added next

    // Where shadows lie: the screen in squares, a bit for each, row by row from below.
    using Squares = std::array<std::uint16_t, 16>;
    Squares covered{};

private:
    struct Item {
        const Renderer* renderer;
        const Material* material;
        GLuint arrays = 0, corners = 0;  // its mesh
        int firstIndex = 0, indexCount = 0;
        bool isMirrored = false;
        std::size_t firstRun = 0, runCount = 0;  // of `runs`: those in sight. 0: all of it
        bool isPicked = false;                   // its runs are of `picked`
        Matrix placement{};
        const PaintMesh* flat = nullptr;
        const Texture* picture = nullptr;
        float distance = 0;

        bool IsOneDrawWith(const Item& other) const;
    };
    struct Batch {  // items that are drawn in one call
        const Item *first, *last;
        float distance;
    };
    bool Takes(const Material& material) const;
    void Cover(const Box& onScreen, float sway = 0);
    void PutMesh(Item item, Vec3 centre, float reach);
    bool FindRuns(Item& item, const Mesh& mesh, int part);  // false: nothing of it is in sight
    void AddRun(Item& item, int firstIndex, int indexCount, bool isApart = false);
    bool PicksTriangles(const Item& item) const;
    const SeenFromHere::Part* FindSeenFromHere(const Item& item, int part) const;
    SeenTriangles TrianglesOf(const Item& item) const;
    bool AddPicked(Item& item);
    static std::vector<Batch> FindBatches(const std::vector<Item>& items);
    void Draw(const std::vector<Batch>& batches) const;
    void DrawMeshes(const Batch& batch, std::size_t firstCopy) const;
    void DrawFlat(const Item& item) const;
    bool UseShader(const std::string& name, const Item& item) const;

    std::vector<unsigned> picked, cut;  // corners of the triangles that are seen; see SeenTriangles
    std::size_t pickedBefore = 0;
    std::vector<Item> solids, seeThrough;
    struct {
        std::vector<GLsizei> counts;
        std::vector<const void*> starts;
    } runs;
};

}

// What all canvases have in common: their objects in the order in which they are drawn, where each stands, and the
// points made of them. For the engine's own files.
#pragma once

#include "engine/canvas/Brush.h"
#include "engine/canvas/Graphics.h"

namespace engine {

class WantedSize;

class Canvases {
public:
    struct Node {
        Object* object = nullptr;
        Rectangle* rectangle = nullptr;  // none: covers its parent's area
        int above = -1, end = 0;         // its parent, and what follows the last one below it
        int layer = 0;
        int firstPart = 0, endPart = 0;
        WantedSize* wanted = nullptr;
        bool isLayout = false;   // depends on what stands directly below it, or places that
        bool isChanged = false;  // must be laid out

        Brush::Ground ground;  // as laid out
        bool isInteractive = true, blocksTouches = true, takesTouches = true;
    };

    // Graphics that are drawn one behind the other, and anew when one of them changes.
    struct Sheet {
        std::vector<Graphic*> graphics;
        bool isChanged = true;
        PaintMesh mesh;
        struct Range {
            Resource<Texture> picture;
            Resource<Material> material;
            int first = 0, count = 0;  // corners
        };
        std::vector<Range> ranges;
    };
    struct Layer {  // a canvas with an order of its own
        Canvas* canvas = nullptr;
        int root = 0;  // its own node
        int top = 0;   // that of the outermost canvas
        Canvas* outermost = nullptr;
        std::vector<Graphic*> graphics = {};
        std::vector<std::unique_ptr<Sheet>> sheets = {};
    };

    void Frame();   // finds moved objects and a changed screen, then lays out and draws
    void LayOut();  // what has changed
    void Draw();    // graphics that look different now; without the graphics card
    void PaintOnScreen() const;
    void PaintInCamera(const Camera& camera) const;

    const Node* Find(const Rectangle& rectangle);  // laid out; none when it is on no active canvas
    const Node* Find(const CanvasPart& part);
    // Convert between the screen, the pixels of a canvas, and a rectangle.
    Vec2 ToScreen(const Node& node, Vec2 onCanvas) const;
    std::optional<Vec2> ToCanvas(const Node& node, Vec2 screen) const;  // none when it can't be seen there
    static Vec2 ToLocal(const Node& node, Vec2 onCanvas);
    static bool IsSeen(const Node& node);
    Wish GetWish(const Node& node, Axis axis) const;
    std::vector<const Node*> Below(const Node& node) const;  // directly, in order

    void TreeChanged() { mustCollect = true; }
    void Change(const Rectangle& rectangle);
    void Change(const CanvasPart& part);
    void Add(Canvas& canvas);

    std::vector<CanvasPart*> Parts();           // all of them
    std::vector<const Layer*> InOrder() const;  // the front one last

    std::vector<Node> nodes;  // parents before their children
    std::vector<Layer> layers;

    struct Counts {  // since the start
        int laidOut = 0, drawn = 0;
    } counts;

private:
    struct Pose {  // of each node's object, as it was laid out
        Vec3 at, scale;
        Quat turn;
        bool operator==(const Pose&) const = default;
    };

    void Collect();
    void Collect(Object& object, int above, int layer, const std::vector<Pose>& posesBefore);
    void FillSheets(Layer& layer, std::vector<std::unique_ptr<Sheet>>& old);
    void MarkChanged(int node);
    void FollowScreen();
    void FollowTransforms();
    void FollowLanguage();
    void BeginAnew();  // all pictures are out of date, also those of what is switched off
    void LayOut(int top);
    void PlaceRoot(Node& root);
    void Measure(Node& node, Axis axis);
    void Place(Node& node);
    static Area OnCanvas(const Node& node);
    void Fill(Sheet& sheet);
    void Paint(const Layer& layer, const Matrix& toScreen, bool isInWorld) const;
    const Layer& LayerOf(const Node& node) const { return layers[std::size_t(node.layer)]; }

    bool mustCollect = false, isLayingOut = false;
    unsigned collection = 1;
    std::vector<Ref<Canvas>> canvases;
    std::vector<CanvasPart*> parts;
    std::vector<int> changed;  // nodes
    std::vector<Graphic*> toDraw, growing;
    std::string language;
    unsigned edition = 0;

    std::vector<Pose> poses;
};

// What a graphic looked like when it was drawn last.
struct Graphic::Drawn {
    Brush::Ground ground;
    bool isCurrent = false, isGrowing = false;
    unsigned edition = 0;
    float sharpness = 0;               // none before it is drawn first
    Canvases::Sheet* sheet = nullptr;  // while it is among the collected
    std::vector<PaintPoint> points;
    std::vector<Brush::Range> ranges;
};

}

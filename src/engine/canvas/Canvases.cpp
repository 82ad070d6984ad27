/*
 * Keeps the objects of all active canvases as one flat array of nodes, parents before children,
 * and brings areas, points and meshes up to date only where something changed. A change of the
 * tree makes Collect rebuild the array; LayOut then gives the marked subtrees their areas and
 * matrices, Draw has graphics make their points and gathers these into sheets, and the painters
 * submit the sheets later. Marked nodes wait in `changed`, graphics in `toDraw`. Node numbers hold
 * for one collection only, so rectangles and parts carry the number of the collection that gave
 * them theirs.
 */
#include "engine/canvas/Canvases.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/core/Engine.h"
#include "engine/core/World.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"

#include <algorithm>

namespace engine {

namespace {

// A sheet below the first number is never kept by a new collection, so that small leftovers can
// merge again; a new sheet is closed at the second.
constexpr std::size_t fewGraphics = 16, mostGraphics = 32;  // on a sheet
// A canvas 300 units wide in the world is laid out as 600 pixels.
constexpr float worldSharpness = 2;                         // pixels a unit of canvases in the world

Ref<Camera> CameraOf(const Canvas& canvas) { return canvas.camera ? canvas.camera : Camera::Main(); }

// Sized so that a pixel of the canvas is one of the camera's picture.
void PlaceBefore(const Canvas& canvas, Object& object) {
    // Without a camera of its own such a canvas is painted on the screen, and its object may stay
    // where it is.
    if (!canvas.camera) return;
    const Camera& camera = *canvas.camera;
    const Vec2 pixels = camera.Size();
    // Two points one pixel apart at the canvas's distance tell how large a pixel is in the world.
    // If that is 0.01 and a unit of the canvas takes 2 pixels, the object gets the scale 0.02.
    const Vec3 middle = camera.ToWorld({pixels.x / 2, pixels.y / 2, canvas.distance});
    const Vec3 beside = camera.ToWorld({pixels.x / 2 + 1, pixels.y / 2, canvas.distance});
    const float scale = Distance(middle, beside) * canvas.Scale();
    object.SetPosition(middle);
    object.SetRotation(camera.Owner().Rotation());
    object.scale = {scale, scale, scale};
}

// The only camera that paints this canvas; none for canvases on the screen and in the world.
Ref<Camera> PainterOf(const Canvases::Layer& layer) {
    // The layer's own canvas is asked first, so a nested canvas with a camera of its own wins over
    // the outermost one.
    for (const Canvas* canvas : {layer.canvas, layer.outermost})
        if (canvas->place == Canvas::Place::Camera && canvas->camera) return canvas->camera;
    return {};
}

// Lets one piece of code serve both axes: `area.low.*part` is x or y.
float Vec2::* PartOf(Axis axis) { return axis == Axis::Across ? &Vec2::x : &Vec2::y; }

}

void Canvases::Add(Canvas& canvas) {
    mustCollect = true;
    // A canvas held twice would have its whole tree collected twice.
    if (std::find(canvases.begin(), canvases.end(), Ref(canvas)) == canvases.end()) canvases.emplace_back(canvas);
}

void Canvases::Collect() {
    mustCollect = false;
    // From here on each number given out earlier counts as stale, until Collect reaches its
    // rectangle or part again.
    ++collection;
    // Taken out before the layers are cleared, so that FillSheets can hand sheets on with their
    // finished meshes.
    std::vector<std::unique_ptr<Sheet>> old;
    for (Layer& layer : layers) std::move(layer.sheets.begin(), layer.sheets.end(), std::back_inserter(old));
    nodes.clear();
    layers.clear();
    parts.clear();
    // These hold numbers and graphics of the old collection. Nothing is lost: every root is marked
    // below, and laying it out queues each graphic that isn't current, while `growing` is gathered
    // again on the way.
    changed.clear();
    toDraw.clear();
    growing.clear();
    const auto posesBefore = std::exchange(poses, {});
    std::erase_if(canvases, [](const Ref<Canvas>& canvas) { return !canvas; });
    for (const Ref<Canvas>& canvas : canvases) {
        Object& object = canvas->Owner();
        const Ref<Object> parent = object.Parent();
        // A canvas below another one is reached through the tree of that one, as a nested canvas.
        if ((parent && parent->GetAbove<Canvas>()) || !object.IsActiveInScene() || !canvas->IsEnabled()) continue;
        const int root = int(nodes.size());
        layers.push_back({.canvas = &*canvas, .root = root, .top = root, .outermost = &*canvas});
        Collect(object, -1, int(layers.size()) - 1, posesBefore);
        MarkChanged(root);
    }
    for (Layer& layer : layers) FillSheets(layer, old);
}

// Adds the object and then, depth first, its active children. All parts of one object are added
// before the first child, which keeps them together between firstPart and endPart.
void Canvases::Collect(Object& object, int above, int layer, const std::vector<Pose>& posesBefore) {
    const int place = int(nodes.size());
    Node& added = nodes.emplace_back();
    added.object = &object;
    added.above = above;
    added.firstPart = int(parts.size());
    // A newcomer counts as standing where it was laid out, so Measure places it by its rectangle.
    poses.push_back({object.at, object.scale, object.turn});
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled() || !component->IsAlive()) continue;
        if (auto* rectangle = component->As<Rectangle>()) {
            added.rectangle = rectangle;
            // One that was in the previous collection keeps the pose of its last layout. With the
            // present pose, a move made by code since then would go unnoticed, and Measure would
            // undo it. The old number must be read before the next line replaces it.
            if (rectangle->collection == collection - 1) poses.back() = posesBefore[std::size_t(rectangle->nodeNumber)];
            rectangle->nodeNumber = place;
            rectangle->collection = collection;
        } else if (auto* part = component->As<CanvasPart>()) {
            parts.push_back(part);
            part->nodeNumber = place;
            part->collection = collection;
            added.isLayout = added.isLayout || part->IsLayout();
            if (auto* graphic = part->As<Graphic>()) {
                layers[std::size_t(layer)].graphics.push_back(graphic);
                if (graphic->drawn->isGrowing) growing.push_back(graphic);
            } else if (auto* canvas = part->As<Canvas>()) {
                // The outermost canvas got its layer before this call. A nested one opens its own
                // here, and what follows, later components of this object as well as its children,
                // goes into that layer.
                if (above >= 0 && canvas->hasOwnOrder) {
                    const Layer& around = layers[std::size_t(layer)];
                    layers.push_back(
                        {.canvas = canvas, .root = place, .top = around.top, .outermost = around.outermost});
                    layer = int(layers.size()) - 1;
                }
            } else if (auto* wanted = part->As<WantedSize>()) {
                added.wanted = wanted;
            }
        }
    }
    added.endPart = int(parts.size());
    added.layer = layer;
    for (const auto& child : World::ChildrenOf(object)) {
        if (!child->IsActive()) continue;
        // A canvas that is switched off hides everything below it, not just itself.
        const Ref<Canvas> canvas = child->Get<Canvas>();
        if (!canvas || canvas->IsEnabled()) Collect(*child, place, layer, posesBefore);
    }
    // The number behind the last descendant, so a subtree is the range from its node to `end`. For
    // a root 0 with children 1 and 3, where 2 is below 1, the ends are 4, 3, 3, 4. `added` can't
    // be used here: the recursion may have moved the nodes.
    nodes[std::size_t(place)].end = int(nodes.size());
}

// Sheets whose graphics still follow each other stay as they are.
void Canvases::FillSheets(Layer& layer, std::vector<std::unique_ptr<Sheet>>& old) {
    const auto& all = layer.graphics;
    // Finds an old sheet whose whole list continues the layer from `first`. Sheets already handed
    // on are null and skipped.
    const auto findOld = [&](std::size_t first) {
        return std::find_if(old.begin(), old.end(), [&](const auto& sheet) {
            return sheet && sheet->graphics.front() == all[first] && sheet->graphics.size() >= fewGraphics &&
                   sheet->graphics.size() <= all.size() - first &&
                   std::equal(sheet->graphics.begin(), sheet->graphics.end(), all.begin() + std::ptrdiff_t(first));
        });
    };
    // With 100 graphics in sheets of 32, 32, 32 and 4, a new one at the front gets a sheet to
    // itself, the three full ones are kept, and the last 4 get a new sheet because theirs was too
    // small to keep.
    for (std::size_t i = 0; i < all.size();) {
        if (const auto found = findOld(i); found != old.end()) {
            layer.sheets.push_back(std::move(*found));
        } else {
            // Starts as changed, so Draw fills it from the points its graphics already have,
            // without drawing those anew.
            auto& sheet = layer.sheets.emplace_back(std::make_unique<Sheet>());
            for (std::size_t k = i; k < all.size() && sheet->graphics.size() < mostGraphics; ++k) {
                // Stops where an old sheet could go on, otherwise one inserted graphic would shift
                // all sheets behind it.
                if (k > i && findOld(k) != old.end()) break;
                sheet->graphics.push_back(all[k]);
            }
        }
        i += layer.sheets.back()->graphics.size();
        // The pointer stays good when the vectors grow, since each sheet has its own place on the
        // heap.
        for (Graphic* graphic : layer.sheets.back()->graphics) graphic->drawn->sheet = layer.sheets.back().get();
    }
}

void Canvases::MarkChanged(int node) {
    // The flag keeps a node from being queued twice before the next layout.
    if (std::exchange(nodes[std::size_t(node)].isChanged, true)) return;
    changed.push_back(node);
}

void Canvases::Change(const Rectangle& rectangle) {
    // Layout itself writes to rectangles, which must not ask for another layout. Before a
    // collection, marking is needless as all roots get marked, and a rectangle of an older
    // collection is on no active canvas.
    if (!isLayingOut && !mustCollect && rectangle.collection == collection) MarkChanged(rectangle.nodeNumber);
}

void Canvases::Change(const CanvasPart& part) {
    const auto* graphic = dynamic_cast<const Graphic*>(&part);
    // Comes before the early return, so that a graphic changed while switched off is drawn anew
    // once it is collected again.
    if (graphic) graphic->drawn->isCurrent = false;
    if (isLayingOut || mustCollect || part.collection != collection) return;
    const Node& node = nodes[std::size_t(part.nodeNumber)];
    const auto* canvas = graphic ? nullptr : dynamic_cast<const Canvas*>(&part);
    // Gaining or losing an order of its own adds or removes a layer, which only a new collection
    // can do.
    if (canvas && node.above >= 0 && canvas->hasOwnOrder != (LayerOf(node).canvas == canvas)) return TreeChanged();
    if (graphic) toDraw.push_back(const_cast<Graphic*>(graphic));
    // A graphic's change, say a longer text, can only move things when a layout stands on its
    // object or directly above. Otherwise drawing it again is enough.
    if (!graphic || node.isLayout || (node.above >= 0 && nodes[std::size_t(node.above)].isLayout))
        MarkChanged(part.nodeNumber);
}

void Canvases::FollowScreen() {
    for (const Layer& layer : layers) {
        Node& root = nodes[std::size_t(layer.root)];
        const Canvas& canvas = *layer.canvas;
        // Nested layers follow with their outermost canvas, and canvases in the world don't depend
        // on the screen.
        if (root.above >= 0 || canvas.place == Canvas::Place::World) continue;
        // Until the next layout `seen.high` still holds the size in pixels that the root was laid
        // out for.
        if (!(root.ground.seen.high == canvas.SizeInPixels())) MarkChanged(layer.root);
        // Done every frame, as the camera may have moved; this needs no new layout.
        if (canvas.place == Canvas::Place::Camera) PlaceBefore(canvas, *root.object);
    }
}

void Canvases::FollowTransforms() {
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        const Object& object = *nodes[i].object;
        const Pose& pose = poses[i];
        if (object.at == pose.at && object.turn == pose.turn && object.scale == pose.scale) continue;
        // The pose of a root doesn't enter the layout of what is below it, so a canvas can move
        // through the world for free.
        if (nodes[i].above >= 0) MarkChanged(int(i));
    }
}

void Canvases::FollowLanguage() {
    if (language == global<TextLanguage>().code) return;
    language = global<TextLanguage>().code;
    BeginAnew();
}

void Canvases::BeginAnew() {
    // Each graphic remembers the edition it was drawn in, so even those switched off now are drawn
    // anew when they return.
    ++edition;
    for (const Layer& layer : layers) MarkChanged(layer.top);
}

void Canvases::Frame() {
    // The steps below go by node numbers and poses and so need a fresh collection.
    if (mustCollect) Collect();
    FollowLanguage();
    FollowScreen();
    FollowTransforms();
    // Cleared before the layout, because only LayOut queues the graphics of an older edition, and
    // Draw then draws them again.
    if (global<Atlas>().IsFull()) {
        global<Atlas>().Clear();
        BeginAnew();
    }
    LayOut();
    Draw();
}

void Canvases::LayOut() {
    // Find and Parts call this too, also from parts that are just being laid out. They then get
    // what is there so far.
    if (isLayingOut) return;
    if (mustCollect) Collect();
    if (changed.empty()) return;
    // Puts the flag back even when an exception leaves the function; a flag left on would stop all
    // later layouts.
    struct Busy {
        bool& flag;
        explicit Busy(bool& isBusy) : flag(isBusy) { flag = true; }
        ~Busy() { flag = false; }
    } const busy(isLayingOut);

    std::vector<int> tops;
    for (int top : std::exchange(changed, {})) {
        nodes[std::size_t(top)].isChanged = false;
        // A layout depends on its direct children, so the work starts at the highest of an
        // unbroken chain of layouts above the changed node.
        for (int above = nodes[std::size_t(top)].above; above >= 0 && nodes[std::size_t(above)].isLayout;
             above = nodes[std::size_t(top)].above)
            top = above;
        tops.push_back(top);
    }
    // In ascending order a subtree comes before everything inside it. If 2, 5 and 9 are marked and
    // the subtree of 2 ends at 7, then 5 is done with it and only 9 is laid out besides.
    std::sort(tops.begin(), tops.end());
    int done = 0;
    for (const int top : tops) {
        if (top < done) continue;
        LayOut(top);
        done = nodes[std::size_t(top)].end;
    }
}

void Canvases::LayOut(int top) {
    const int end = nodes[std::size_t(top)].end;
    const auto forParts = [this](const Node& node, auto act) {
        for (int i = node.firstPart; i < node.endPart; ++i) act(*parts[std::size_t(i)]);
    };
    // A fault in one part is reported and the others are still laid out.
    const auto tell = [&](const Node& node, void (CanvasPart::*work)(Axis), Axis axis) {
        forParts(node, [&](CanvasPart& part) {
            try {
                (part.*work)(axis);
            } catch (...) {
                ReportFault(part.GetKeeper(), "layout");
            }
        });
    };
    // The whole subtree is finished across before anything goes down, so heights may depend on
    // final widths.
    for (const Axis axis : {Axis::Across, Axis::Down})
        for (int i = top; i < end; ++i) {
            Node& node = nodes[std::size_t(i)];
            // The order matters: Measure reads the size that a part may set here, and
            // PlaceChildren needs the measured area, before the loop comes to the children.
            tell(node, &CanvasPart::SetOwnSize, axis);
            if (node.above >= 0) Measure(node, axis);
            else if (axis == Axis::Across) PlaceRoot(node);
            tell(node, &CanvasPart::PlaceChildren, axis);
        }
    for (int i = top; i < end; ++i) {
        Node& node = nodes[std::size_t(i)];
        // Waits for both axes, as the matrix takes in the whole position.
        Place(node);
        forParts(node, [&](CanvasPart& part) {
            auto* graphic = part.As<Graphic>();
            if (!graphic) return;
            Graphic::Drawn& drawn = *graphic->drawn;
            // An unchanged ground means the same points, so laying out a large subtree redraws
            // only what really came out differently.
            if (drawn.isCurrent && drawn.edition == edition && drawn.ground == node.ground) return;
            drawn.isCurrent = false;
            toDraw.push_back(graphic);
        });
        // From now on only later moves differ from the pose.
        poses[std::size_t(i)] = {node.object->at, node.object->scale, node.object->turn};
    }
    counts.laidOut += end - top;
}

void Canvases::PlaceRoot(Node& root) {
    const Canvas& canvas = *layers[std::size_t(root.layer)].canvas;
    Brush::Ground& ground = root.ground;
    const Vec2 pivot = root.rectangle ? root.rectangle->pivot : Vec2{0.5f, 0.5f};
    Vec2 size = root.rectangle ? root.rectangle->size : canvas.baseSize, pixels;
    float canvasScale = 1;
    if (canvas.place == Canvas::Place::World) {
        canvasScale = worldSharpness;
        pixels = size * worldSharpness;
    } else {
        // Here the pixels are given and the size follows: 1920 pixels at a scale of 1.5 make 1280
        // units, which the rectangle takes over.
        canvasScale = canvas.Scale();
        pixels = canvas.SizeInPixels();
        size = pixels * (1 / canvasScale);
        if (root.rectangle) root.rectangle->size = size;
    }
    // Areas are relative to the pivot. With 1280 units and a pivot of 0.5 they reach from -640 to
    // 640, and the matrix below takes -640 to pixel 960 - 640 * 1.5 = 0.
    ground.area.low = {-pivot.x * size.x, -pivot.y * size.y};
    ground.area.high = ground.area.low + size;
    ground.seen = {{}, pixels};
    const Vec3 at{pivot.x * pixels.x, pivot.y * pixels.y, 0}, scale{canvasScale, canvasScale, canvasScale};
    ground.toCanvas = Matrix::Placed(at, {}, scale);
    // Objects of the other canvases have a place in the world, which must not be overwritten with
    // pixels.
    if (canvas.place != Canvas::Place::Screen) return;
    root.object->SetPosition(at);
    root.object->turn = {};
    root.object->scale = scale;
}

// Finds the area along one axis from that of the parent, which must be measured already. `node`
// has to be an element of `nodes`, as its number is taken from its address.
void Canvases::Measure(Node& node, Axis axis) {
    const auto part = PartOf(axis);
    const Area& above = nodes[std::size_t(node.above)].ground.area;
    Area& area = node.ground.area;
    if (!node.rectangle) {
        area.low.*part = above.low.*part;
        area.high.*part = above.high.*part;
        return;
    }
    Rectangle& rectangle = *node.rectangle;
    // For a parent from -100 to 100, anchors 0 and 0.5, size -20 and pivot 0.5: low is -100, span
    // 100, size 80, the area -40 to 40 and start -50. It thus covers -90 to -10, 10 less than its
    // anchors on either side.
    const float whole = above.high.*part - above.low.*part;
    const float low = above.low.*part + whole * rectangle.anchorMin.*part;
    const float span = whole * (rectangle.anchorMax.*part - rectangle.anchorMin.*part);
    const float size = std::max(span + rectangle.size.*part, 0.0f), pivot = rectangle.pivot.*part;
    area.low.*part = -pivot * size;
    area.high.*part = (1 - pivot) * size;
    const float start = low + span * pivot + rectangle.shift.*part;
    float& at = axis == Axis::Across ? node.object->at.x : node.object->at.y;
    const Vec3 before = poses[std::size_t(&node - nodes.data())].at;
    const bool isMoved = at != (axis == Axis::Across ? before.x : before.y);  // by code
    // An object moved directly keeps its place and the rectangle learns the new offset. Below a
    // layout the rectangle decides instead, so such a move is overwritten.
    if (isMoved && !nodes[std::size_t(node.above)].isLayout) rectangle.at.*part = at - start;
    else at = start + rectangle.at.*part;
}

void Canvases::Place(Node& node) {
    Brush::Ground& ground = node.ground;
    node.isInteractive = node.blocksTouches = node.takesTouches = true;
    if (node.above >= 0) {
        const Node& above = nodes[std::size_t(node.above)];
        const Object& object = *node.object;
        const Matrix& outer = above.ground.toCanvas;
        // Without turn and scale only the translation differs from the parent's matrix, which
        // saves a product of matrices for such nodes.
        if (object.turn == Quat{} && object.scale == Vec3{1, 1, 1}) {
            const Vec3 at = outer.Point(object.at);
            ground.toCanvas = outer;
            ground.toCanvas.m[12] = at.x;
            ground.toCanvas.m[13] = at.y;
            ground.toCanvas.m[14] = at.z;
        } else {
            ground.toCanvas = outer * Matrix::Placed(object.at, object.turn, object.scale);
        }
        ground.seen = above.ground.seen;
        ground.alpha = above.ground.alpha;
        node.isInteractive = above.isInteractive;
        node.blocksTouches = above.blocksTouches;
        node.takesTouches = above.takesTouches;
    } else {
        ground.alpha = 1;
    }
    // Works in the order of the components, on top of what was inherited above.
    for (int i = node.firstPart; i < node.endPart; ++i) {
        CanvasPart& part = *parts[std::size_t(i)];
        if (const auto* group = part.As<Group>()) {
            // With 0.5 from above and 0.8 here the alpha is 0.4, or 0.8 when the parents are
            // ignored.
            if (group->ignoresParents) {
                ground.alpha = 1;
                node.isInteractive = node.blocksTouches = true;
            }
            ground.alpha *= group->alpha;
            node.isInteractive = node.isInteractive && group->isInteractive;
            node.blocksTouches = node.blocksTouches && group->blocksTouches;
        } else if (part.As<Mask>()) {
            // Needs the matrix set above. It also cuts the graphics of the mask's own object.
            ground.seen = ground.seen.Common(OnCanvas(node));
        } else if (const auto* canvas = part.As<Canvas>()) {
            // Replaces what was inherited, so a nested canvas can take touches inside one that
            // doesn't.
            node.takesTouches = canvas->takesTouches;
        }
    }
}

bool Canvases::IsSeen(const Node& node) {
    constexpr float faintest = 0.01f;
    return node.ground.alpha >= faintest && !OnCanvas(node).Common(node.ground.seen).IsEmpty();
}

// The upright box round the node in pixels of the canvas. All four corners count since the node
// may be turned: a square of 10 turned by 45 degrees needs a box of about 14.
Area Canvases::OnCanvas(const Node& node) {
    const Area& area = node.ground.area;
    const auto at = [&](float x, float y) {
        const Vec3 point = node.ground.toCanvas.Point({x, y, 0});
        return Vec2{point.x, point.y};
    };
    Area around{at(area.low.x, area.low.y), at(area.low.x, area.low.y)};
    for (const Vec2 corner : {at(area.high.x, area.low.y), at(area.high.x, area.high.y), at(area.low.x, area.high.y)})
        around.Include(corner);
    return around;
}

void Canvases::Draw() {
    // Those whose sharpness changed when last drawn are drawn once more, until it stays the same
    // between two drawings.
    for (Graphic* graphic : std::exchange(growing, {})) {
        graphic->drawn->isCurrent = false;
        toDraw.push_back(graphic);
    }
    for (Graphic* graphic : std::exchange(toDraw, {})) {
        Graphic::Drawn& drawn = *graphic->drawn;
        // A graphic may be queued several times; the first pass makes it current and the rest are
        // skipped.
        if (std::exchange(drawn.isCurrent, true)) continue;
        // Kept for LayOut, which compares it with the node's ground to decide on drawing again.
        drawn.ground = nodes[std::size_t(graphic->nodeNumber)].ground;
        drawn.edition = edition;
        drawn.points.clear();
        drawn.ranges.clear();
        drawn.sheet->isChanged = true;
        ++counts.drawn;
        const Colour own = Blend(graphic->colour, graphic->cover, graphic->covered), tint = graphic->tint;
        // The alpha comes from the graphic's own colour, so a cover changes the hue but not how
        // transparent it is.
        const Colour colour{own.r * tint.r, own.g * tint.g, own.b * tint.b,
                            graphic->colour.a * tint.a * graphic->fadedAlpha};
        // Its points were cleared above, so a fully transparent graphic leaves its sheet and costs
        // nothing to paint.
        if (drawn.ground.alpha * colour.a <= 0) continue;
        Brush brush(drawn.ground, colour, graphic->effect, drawn.points, drawn.ranges);
        // Zero stands for never drawn, so the first drawing doesn't count as growing.
        brush.isGrowing = drawn.sharpness != 0 && drawn.sharpness != brush.sharpness;
        drawn.isGrowing = brush.isGrowing;
        drawn.sharpness = brush.sharpness;
        if (brush.isGrowing) growing.push_back(graphic);
        try {
            graphic->Draw(brush);
        } catch (...) {
            ReportFault(graphic->GetKeeper(), "drawing");
        }
    }
    // Comes after all drawing, so a sheet with several changed graphics is filled once.
    for (Layer& layer : layers)
        for (const auto& sheet : layer.sheets)
            if (std::exchange(sheet->isChanged, false)) Fill(*sheet);
}

void Canvases::Fill(Sheet& sheet) {
    PaintMesh& mesh = sheet.mesh;
    mesh.points.clear();
    sheet.ranges.clear();
    for (const Graphic* graphic : sheet.graphics) {
        const auto& drawn = *graphic->drawn;
        mesh.points.insert(mesh.points.end(), drawn.points.begin(), drawn.points.end());
        for (const Brush::Range& range : drawn.ranges) {
            // Four points make a quad and a quad takes two triangles, so 8 points give 12 corners.
            const int corners = range.count / 4 * 6;
            // Neighbours with the same picture and material share one range and are painted in one
            // go. Only the last range is looked at, as joining an earlier one would change what
            // lies in front.
            if (sheet.ranges.empty() || !(sheet.ranges.back().picture == range.picture) ||
                !(sheet.ranges.back().material == graphic->material)) {
                const int first = sheet.ranges.empty() ? 0 : sheet.ranges.back().first + sheet.ranges.back().count;
                sheet.ranges.push_back({range.picture, graphic->material, first, 0});
            }
            sheet.ranges.back().count += corners;
        }
    }
    const unsigned quads = unsigned(mesh.points.size() / 4);
    // Corners depend only on the number of the quad, the second being 4, 5, 6, 4, 6, 7. They are
    // therefore only added to and never shortened; the ranges limit what is painted.
    for (unsigned quad = unsigned(mesh.corners.size() / 6); quad < quads; ++quad)
        for (const unsigned corner : {0, 1, 2, 0, 2, 3}) mesh.corners.push_back(quad * 4 + corner);
    mesh.Changed();
}

// `engine::` is needed inside because this method hides the type of the same name.
void Canvases::Paint(const Layer& layer, const Matrix& toScreen, bool isInWorld) const {
    for (const auto& sheet : layer.sheets)
        for (const Sheet::Range& range : sheet->ranges)
            engine::Paint{.toScreen = toScreen,
                          .picture = range.picture.Pointer().get(),
                          .material = range.material.Pointer().get(),
                          .isHiddenBySolids = isInWorld,
                          .firstCorner = range.first,
                          .cornerCount = range.count}
                .Draw(sheet->mesh);
}

// Nested layers are laid out in the pixels of the outermost canvas, so its size serves for all of
// them.
void Canvases::PaintOnScreen() const {
    for (const Layer* layer : InOrder())
        if (layer->outermost->place != Canvas::Place::World && !PainterOf(*layer))
            Paint(*layer, PixelsToScreen(nodes[std::size_t(layer->top)].ground.seen.high), false);
}

void Canvases::PaintInCamera(const Camera& camera) const {
    for (const Layer* layer : InOrder()) {
        const Node& top = nodes[std::size_t(layer->top)];
        if (const Ref<Camera> painter = PainterOf(*layer)) {
            if (&*painter == &camera) Paint(*layer, PixelsToScreen(top.ground.seen.high), false);
        } else if (layer->outermost->place == Canvas::Place::World && camera.mask & 1 << top.object->layer) {
            // Read from the right: pixels of the canvas back to units of its outermost object,
            // then into the world, before the camera and onto its picture.
            Paint(*layer, camera.Projection() * camera.View() * top.object->Placement() * top.ground.toCanvas.Inverse(),
                  true);
        }
    }
}

// Hands out a copy, so a collection that starts while the caller goes through it doesn't change
// the list.
std::vector<CanvasPart*> Canvases::Parts() {
    LayOut();
    return parts;
}

std::vector<const Canvases::Layer*> Canvases::InOrder() const {
    std::vector<const Layer*> sorted;
    for (const Layer& layer : layers) sorted.push_back(&layer);
    std::sort(sorted.begin(), sorted.end(), [](const Layer* a, const Layer* b) {
        // With equal orders the address decides, which is the order of collection: a nested canvas
        // comes in front of the one around it.
        return std::pair(a->canvas->order, a) < std::pair(b->canvas->order, b);
    });
    return sorted;
}

// Lays out first, so a caller sees its own changes at once. The number is compared afterwards
// because that may collect anew, and the pointer is good only until the next collection.
const Canvases::Node* Canvases::Find(const Rectangle& rectangle) {
    LayOut();
    return rectangle.collection == collection ? &nodes[std::size_t(rectangle.nodeNumber)] : nullptr;
}

const Canvases::Node* Canvases::Find(const CanvasPart& part) {
    LayOut();
    return part.collection == collection ? &nodes[std::size_t(part.nodeNumber)] : nullptr;
}

Vec2 Canvases::ToScreen(const Node& node, Vec2 onCanvas) const {
    const Layer& layer = LayerOf(node);
    const Ref<Camera> camera = CameraOf(*layer.outermost);
    // For the other canvases, pixels of the canvas are already those of the screen.
    if (layer.outermost->place != Canvas::Place::World || !camera) return onCanvas;
    const Node& top = nodes[std::size_t(layer.top)];
    const Vec3 point = top.ground.toCanvas.Inverse().Point({onCanvas.x, onCanvas.y, 0});
    const Vec3 screen = camera->ToScreen(top.object->ToWorld(point));
    return {screen.x, screen.y};
}

std::optional<Vec2> Canvases::ToCanvas(const Node& node, Vec2 screen) const {
    const Layer& layer = LayerOf(node);
    const Ref<Camera> camera = CameraOf(*layer.outermost);
    if (layer.outermost->place != Canvas::Place::World) return screen;
    if (!camera) return {};
    const Node& top = nodes[std::size_t(layer.top)];
    const Ray ray = camera->ToRay(screen);
    // Both are in units of the outermost object, whose canvas is the plane z = 0. `way` is the
    // step for one unit along the ray.
    const Vec3 from = top.object->ToLocal(ray.origin), way = top.object->ToLocal(ray.At(1)) - from;
    if (way.z == 0 || from.z / way.z > 0) return {};  // along the canvas, or behind the camera
    // From z = -6 with a step of 2 the ray meets the canvas after 3 steps, which is -(-6 / 2).
    const Vec3 point = top.ground.toCanvas.Point(from - way * (from.z / way.z));
    return Vec2{point.x, point.y};
}

Vec2 Canvases::ToLocal(const Node& node, Vec2 onCanvas) {
    const Vec3 point = node.ground.toCanvas.Inverse().Point({onCanvas.x, onCanvas.y, 0});
    return {point.x, point.y};
}

std::vector<const Canvases::Node*> Canvases::Below(const Node& node) const {
    std::vector<const Node*> children;
    // Jumps from the end of one child to the next and so passes over grandchildren. `node` must be
    // an element of `nodes`.
    for (int i = int(&node - nodes.data()) + 1; i < node.end; i = nodes[std::size_t(i)].end)
        children.push_back(&nodes[std::size_t(i)]);
    return children;
}

// The largest wish of the parts counts, unless WantedSize sets a value; a negative one there
// leaves it to the parts. If parts want 120 and WantedSize sets only a least of 150, the wanted
// size rises to 150 at the end.
Wish Canvases::GetWish(const Node& node, Axis axis) const {
    Wish wish;
    for (int i = node.firstPart; i < node.endPart; ++i) {
        const Wish more = parts[std::size_t(i)]->GetWish(axis);
        wish.least = std::max(wish.least, more.least);
        wish.wanted = std::max(wish.wanted, more.wanted);
        wish.share = std::max(wish.share, more.share);
    }
    if (node.wanted) {
        const auto part = PartOf(axis);
        if (node.wanted->least.*part >= 0) wish.least = node.wanted->least.*part;
        if (node.wanted->wanted.*part >= 0) wish.wanted = node.wanted->wanted.*part;
        if (node.wanted->share.*part >= 0) wish.share = node.wanted->share.*part;
    }
    wish.wanted = std::max(wish.wanted, wish.least);
    return wish;
}

namespace {

void LayOutCanvases() {
    // Comes first, so that a frame moved to another widget is laid out and drawn in the same pass.
    global<Focus>().ShowFrame();
    global<Canvases>().Frame();
}

void PaintOnScreen() {
    global<Atlas>().Upload();
    global<Canvases>().PaintOnScreen();
}

void PaintInCamera(const Camera& camera) {
    // Both painters upload for themselves, so neither relies on the other having run before it.
    global<Atlas>().Upload();
    global<Canvases>().PaintInCamera(camera);
}

}

void StartCanvases(Engine& engine) {
    engine.At(Engine::Stage::Layout, &LayOutCanvases);
    global<Painters>().onScreen.Add(&PaintOnScreen);
    global<Painters>().inCamera.Add(&PaintInCamera);
}
}

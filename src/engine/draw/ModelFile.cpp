/*
 * Turns the bytes of a binary glTF file into a ModelFile in the engine's axes, and a loaded
 * ModelFile into a template of nested objects. GlbReader splits the bytes into JSON and binary
 * data in its constructor; Fill then walks the JSON lists in a fixed order: buffer views, nodes,
 * meshes, the links from nodes to meshes and bones, and animations. Later steps look things up in
 * the views and places that earlier ones stored, so the order can't be changed freely. Bad input
 * throws a runtime_error, which gains the item's name in At and the file's name in Load.
 */
#include "engine/draw/ModelFile.h"

#include "engine/core/Assets.h"
#include "engine/draw/MeshCard.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <deque>
#include <meshoptimizer.h>
#include <stdexcept>

namespace engine {

namespace {

// Files hold x to the left; everything else is as in the engine.
Vec3 Mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }
// Mirroring x leaves a turn about the x axis as it is and reverses turns about y and z, so just
// those two parts change sign.
Quat Mirrored(Quat q) { return {q.x, -q.y, -q.z, q.w}; }
Matrix Mirrored(Matrix m) {
    // Mirrors on both sides of the matrix, so an entry changes sign if exactly one of its row and
    // column is x: 1, 2, 3 are the rest of the first column, 4, 8, 12 the rest of the first row.
    // Place 0 would be negated twice and stays.
    for (const int place : {1, 2, 3, 4, 8, 12}) m.m[place] = -m.m[place];
    return m;
}

double Number(const Value& value) {
    double number = 0;
    const char* end = value.text.data() + value.text.size();
    // The number has to use up the whole text: "12" is read, while "12px" stops at the p and
    // throws.
    if (value.kind != Value::Text || std::from_chars(value.text.data(), end, number).ptr != end)
        throw std::runtime_error("expected a number, found '" + value.text + "'");
    return number;
}
double Number(const Value& named, std::string_view name, double otherwise) {
    const Value* value = named.Find(name);
    return value ? Number(*value) : otherwise;
}
std::size_t Count(const Value& named, std::string_view name, double otherwise) {
    const double number = Number(named, name, otherwise);
    // Written as a negated range so that NaN, which fails both comparisons, is refused too. The
    // limit keeps products of a count and a small step far from overflowing 64 bits. A fraction is
    // cut off.
    if (!(number >= 0 && number < 1e9)) throw std::runtime_error(std::string(name) + " is out of range");
    return std::size_t(number);
}
std::string Text(const Value& named, std::string_view name) {
    const Value* value = named.Find(name);
    return value ? value->text : "";
}
const std::vector<Value>& List(const Value& named, std::string_view name) {
    // Static, so that the returned reference stays valid when the name is missing; callers then
    // just loop over nothing.
    static const std::vector<Value> none;
    const Value* value = named.Find(name);
    return value ? value->items : none;
}
// The default also sets the length that is expected: a "translation" with a default of three
// numbers must hold three. It is then reused as the buffer for the result.
std::vector<float> Numbers(const Value& named, std::string_view name, std::vector<float> otherwise) {
    const Value* value = named.Find(name);
    if (!value) return otherwise;
    if (value->items.size() != otherwise.size()) throw std::runtime_error(std::string(name) + " has a wrong length");
    std::transform(value->items.begin(), value->items.end(), otherwise.begin(),
                   [](const Value& number) { return float(Number(number)); });
    return otherwise;
}

// Reads one file. It keeps views into the bytes given to the constructor, so these must outlive
// the reader; the model itself gets copies.
class GlbReader {
public:
    explicit GlbReader(std::string_view file) { ReadChunks(file); }

    void Fill(ModelFile& filled) {
        model = &filled;
        for (const Value& name : List(json, "extensionsRequired"))
            if (name.text != "EXT_meshopt_compression" && name.text != "KHR_mesh_quantization")
                throw std::runtime_error("needs the extension " + name.text + ", which can't be read");
        // Has to be known before the meshes are read, since ReadPart squares the vertex colours if
        // it is set.
        if (const Value* asset = json.Find("asset"))
            if (const Value* extras = asset->Find("extras")) areColoursRoots = Text(*extras, "colours") == "roots";
        // Views are stored in the file's order, because ReadNumbers picks them by the file's own
        // numbers.
        At("view", "bufferViews", [this](const Value& view, int) { OpenView(view); });
        At("node", "nodes", [this](const Value& node, int) { ReadNode(node); });
        // Fills places, through which GiveMesh, GiveBones and ReadAction translate the file's node
        // numbers.
        SortNodes();
        At("mesh", "meshes", [this](const Value& mesh, int) { model->meshes.push_back(ReadMesh(mesh)); });
        // A second walk over the nodes, since a node can get its mesh and bones only after the
        // meshes are read and all nodes have their final places and names.
        At("node", "nodes", [this](const Value& node, int number) { GiveMesh(node, number); });
        At("animation", "animations", [this](const Value& action, int) { ReadAction(action); });
    }

private:
    static std::uint32_t Word(std::string_view bytes, std::size_t at) {
        std::uint32_t word = 0;
        if (at + 4 > bytes.size()) throw std::runtime_error("is cut short");
        // Copied bytewise, as the place in the text need not be aligned for a 32-bit number.
        std::memcpy(&word, &bytes[at], 4);
        return word;
    }

    void ReadChunks(std::string_view file) {
        if (Word(file, 0) != 0x46546C67 || Word(file, 4) != 2) throw std::runtime_error("is no glTF 2 file");
        // The header states the length of the whole file, so a partly written file is noticed
        // here, before its chunks are read.
        if (Word(file, 8) > file.size())
            throw std::runtime_error("is cut short: " + std::to_string(file.size()) + " of " +
                                     std::to_string(Word(file, 8)) + " bytes");
        // Chunks follow the 12 bytes of the header, each with 8 bytes of size and kind in front.
        // One at 12 with a size of 100 has its content at 20 to 119, and the next starts at 120.
        // Other kinds are skipped, and of the data chunks the first one that isn't empty is kept.
        for (std::size_t at = 12; at < file.size();) {
            const std::size_t size = Word(file, at);
            const std::uint32_t kind = Word(file, at + 4);
            // Reading the kind has already proved that 8 bytes are there, so the subtraction can't
            // wrap below zero.
            if (size > file.size() - at - 8) throw std::runtime_error("is cut short");
            const std::string_view content = file.substr(at + 8, size);
            if (kind == 0x4E4F534A) json = ParseJson(content);
            else if (kind == 0x004E4942 && data.empty()) data = content;
            at += 8 + size;
        }
    }

    // Calls the work for each item of a list; what it throws gets the item's place in front.
    template<class Work> void At(const char* what, std::string_view list, Work work) {
        const std::vector<Value>& items = List(json, list);
        for (std::size_t i = 0; i < items.size(); ++i) {
            try {
                work(items[i], int(i));
            } catch (const std::exception& error) {
                // An item without a name is called by its number, counted from 0: "mesh 1: has no
                // triangles" is the second mesh.
                const std::string name = Text(items[i], "name");
                throw std::runtime_error(std::string(what) + " " +
                                         (name.empty() ? std::to_string(i) : "'" + name + "'") + ": " + error.what());
            }
        }
    }

    // Looks up an item by a number from the file and throws if it doesn't exist. Several callers
    // drop the result and use this just as the range check before they index a list of their own
    // with the same number.
    const Value& Item(std::string_view list, double number) const {
        const std::vector<Value>& items = List(json, list);
        if (!(number >= 0 && number < double(items.size())))
            throw std::runtime_error("there is no number " + std::to_string(int(number)) + " in " + std::string(list));
        return items[std::size_t(number)];
    }

    void OpenView(const Value& view) {
        const Value* extensions = view.Find("extensions");
        const Value* packed = extensions ? extensions->Find("EXT_meshopt_compression") : nullptr;
        // For a packed view the extension's own offset and length say where the packed bytes lie;
        // those of the view itself are not used.
        const Value& place = packed ? *packed : view;
        const std::size_t start = Count(place, "byteOffset", 0), size = Count(place, "byteLength", 0);
        // Compares with what is left after the start instead of adding both. With 100 bytes of
        // data, a start at 90 and a size of 20, 20 is more than the 10 left and throws.
        if (start > data.size() || size > data.size() - start)
            throw std::runtime_error("reaches beyond the end of the file");
        views.push_back(packed ? Unpack(*packed, data.substr(start, size)) : data.substr(start, size));
    }

    // Decodes a packed view into a buffer of its own and returns a view of that, so ReadNumbers
    // needn't know whether a view was packed.
    std::string_view Unpack(const Value& packed, std::string_view bytes) {
        const std::size_t count = Count(packed, "count", 0), step = Count(packed, "byteStride", 0);
        const std::string mode = Text(packed, "mode"), filter = Text(packed, "filter");
        const bool areCorners = mode == "TRIANGLES" || mode == "INDICES";
        // Lists of corners hold indices of 2 or 4 bytes; vertices take a multiple of 4 up to 256,
        // as the decoder of meshoptimizer requires.
        if (areCorners ? step != 2 && step != 4 : step == 0 || step > 256 || step % 4 != 0)
            throw std::runtime_error("is packed in steps of " + std::to_string(step) + " bytes");
        // Limits the memory before it is claimed: 100 packed bytes may grow to 6400 at most.
        if (count * step > bytes.size() * 64 || (mode == "TRIANGLES" && count % 3 != 0))  // no list gets smaller
            throw std::runtime_error("is packed wrongly");
        // A deque doesn't move its elements when it grows, so views returned for earlier buffers
        // stay valid.
        std::vector<char>& out = unpacked.emplace_back(count * step);
        const auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
        const int fault = mode == "TRIANGLES" ? meshopt_decodeIndexBuffer(out.data(), count, step, from, bytes.size())
                          : mode == "INDICES" ? meshopt_decodeIndexSequence(out.data(), count, step, from, bytes.size())
                                              : meshopt_decodeVertexBuffer(out.data(), count, step, from, bytes.size());
        if (fault != 0) throw std::runtime_error("is damaged");
        // Filters work in place on the decoded bytes, so they have to follow the decoder. A known
        // filter with a step that it can't handle, such as OCTAHEDRAL with 12 bytes, ends in the
        // last branch and throws as well.
        if (filter == "EXPONENTIAL" && !areCorners) meshopt_decodeFilterExp(out.data(), count, step);
        else if (filter == "OCTAHEDRAL" && (step == 4 || step == 8)) meshopt_decodeFilterOct(out.data(), count, step);
        else if (filter == "QUATERNION" && step == 8) meshopt_decodeFilterQuat(out.data(), count, step);
        else if (!filter.empty() && filter != "NONE") throw std::runtime_error("has the unknown filter " + filter);
        return {out.data(), out.size()};
    }

    // All numbers of an accessor, one after the other.
    std::vector<float> ReadNumbers(const Value& number, int& width) const {
        const Value& accessor = Item("accessors", Number(number));
        if (accessor.Find("sparse")) throw std::runtime_error("sparse lists can't be read");
        const std::string type = Text(accessor, "type");
        // How many numbers make one entry. Unknown types fall through to 16 and are told from a
        // real MAT4 on the next line.
        width = type == "SCALAR" ? 1 : type == "VEC2" ? 2 : type == "VEC3" ? 3 : type == "VEC4" ? 4 : 16;
        if (width == 16 && type != "MAT4") throw std::runtime_error("a list of " + type + " can't be read");
        const int kind = int(Count(accessor, "componentType", 0));
        // Bytes for one number. An unknown kind counts as 4 here and is refused by the switch
        // below.
        const std::size_t size = kind == 5120 || kind == 5121 ? 1 : kind == 5122 || kind == 5123 ? 2 : 4;
        const std::size_t count = Count(accessor, "count", 0);
        std::vector<float> numbers;
        // Without a view the list is all zeros: 3 entries of VEC3 give nine. The count is capped
        // by the size of the data, so that a huge one can't claim memory; a list shortened by this
        // fails the length checks of the callers.
        if (!accessor.Find("bufferView")) {
            numbers.resize(std::min(count, data.size()) * std::size_t(width));
            return numbers;
        }
        const double place = Number(accessor, "bufferView", 0);
        const Value& view = Item("bufferViews", place);
        const std::string_view bytes = views[std::size_t(place)];
        // Without a stride the entries are packed tightly, so a VEC3 of floats steps by 12 bytes.
        // A larger stride means that other attributes lie between the entries.
        const std::size_t step = Count(view, "byteStride", double(size * std::size_t(width)));
        const std::size_t start = Count(accessor, "byteOffset", 0);
        // The last entry needs its own size, the ones before it a whole step each: 3 entries of 12
        // bytes in steps of 16 need 2 * 16 + 12 = 44 bytes after the start. Subtracting keeps the
        // sums from wrapping. A step of 0 would let any count through, so the count is limited by
        // the bytes too.
        if (start > bytes.size() ||
            (count > 0 && (bytes.size() - start < size * std::size_t(width) ||
                           (bytes.size() - start - size * std::size_t(width)) < step * (count - 1))) ||
            count > bytes.size())
            throw std::runtime_error("a list reaches beyond its end");
        numbers.resize(count * std::size_t(width));
        // Normalized integers stand for fractions of their largest value: an unsigned byte of 255
        // becomes 1. A signed byte of -128 would give -128 / 127, a little below -1, and is raised
        // to -1. Floats are taken as they are.
        const bool isShare = kind != 5126 && Text(accessor, "normalized") == "true";
        // The argument only picks the type; its value is overwritten by the first copy. Copying
        // bytewise allows for entries that aren't aligned.
        const auto read = [&]<class T>(T number) {
            float* to = numbers.data();
            for (std::size_t i = 0; i < count; ++i)
                for (std::size_t k = 0; k < std::size_t(width); ++k) {
                    std::memcpy(&number, bytes.data() + start + i * step + k * sizeof number, sizeof number);
                    *to++ =
                        isShare ? std::max(float(number) / float(std::numeric_limits<T>::max()), -1.0f) : float(number);
                }
        };
        switch (kind) {
        case 5120: read(std::int8_t()); break;
        case 5121: read(std::uint8_t()); break;
        case 5122: read(std::int16_t()); break;
        case 5123: read(std::uint16_t()); break;
        case 5125: read(std::uint32_t()); break;
        case 5126: read(float()); break;
        default: throw std::runtime_error("numbers of kind " + std::to_string(kind) + " can't be read");
        }
        return numbers;
    }

    void ReadNode(const Value& text) {
        ModelFile::Node node;
        node.name = Text(text, "name");
        // Nodes are still in the file's order here, so the fourth one, if it has no name, becomes
        // "node3".
        if (node.name.empty()) node.name = "node" + std::to_string(model->nodes.size());
        // PathOf joins names with slashes, so a slash within a name would look like another level.
        std::replace(node.name.begin(), node.name.end(), '/', '_');
        const auto at = Numbers(text, "translation", {0, 0, 0});
        const auto turn = Numbers(text, "rotation", {0, 0, 0, 1});
        const auto scale = Numbers(text, "scale", {1, 1, 1});
        node.at = Mirrored(Vec3{at[0], at[1], at[2]});
        node.turn = Mirrored(Quat{turn[0], turn[1], turn[2], turn[3]});
        // Sizes along the axes are the same in a mirrored space, so the scale keeps its signs.
        node.scale = {scale[0], scale[1], scale[2]};
        // A matrix replaces the three separate values. Its default just states that 16 numbers are
        // expected.
        if (text.Find("matrix")) Take(node, Numbers(text, "matrix", std::vector<float>(16)));
        model->nodes.push_back(node);
    }

    static void Take(ModelFile::Node& node, const std::vector<float>& numbers) {
        Matrix matrix;
        std::copy(numbers.begin(), numbers.end(), matrix.m);
        // Mirrored first, so that the position, turn and scale taken from the columns below are in
        // the engine's axes already.
        matrix = Mirrored(matrix);
        const float* m = matrix.m;
        const Vec3 right{m[0], m[1], m[2]}, up{m[4], m[5], m[6]}, forward{m[8], m[9], m[10]};
        node.at = {m[12], m[13], m[14]};
        node.turn = Quat::Looking(forward, up);
        // The length of a column is the scale along that axis: an up column of (0, 2, 0) gives a y
        // scale of 2.
        node.scale = {Length(right), Length(up), Length(forward)};
    }

    // Parents first. Remembers where each of the file's nodes went.
    void SortNodes() {
        // For each node the file's number of its parent, or -1 for a root. The file lists
        // children, so this turns the links around.
        std::vector<int> parents(model->nodes.size(), -1);
        At("node", "nodes", [&](const Value& node, int number) {
            for (const Value& child : List(node, "children")) {
                Item("nodes", Number(child));
                int& parent = parents[std::size_t(Number(child))];
                // The nodes must form trees, as a Node has room for one parent.
                if (parent >= 0) throw std::runtime_error("shares a child with another node");
                parent = number;
            }
        });
        const auto files = std::move(model->nodes);
        model->nodes.clear();
        // -1 marks a node that Place has not put into the sorted list yet.
        places.assign(files.size(), -1);
        for (std::size_t i = 0; i < files.size(); ++i) Place(files, parents, int(i), 0);
    }
    // Puts a node's parent into the list, then the node, and returns its place; a node placed
    // before is not added again. If node 0 is a child of node 2, the order becomes 2, 0, 1.
    int Place(const std::vector<ModelFile::Node>& files, const std::vector<int>& parents, int number, int depth) {
        if (number < 0) return -1;
        // Nodes in a ring would call each other forever, since none gets a place before its parent
        // has one. The limit ends that, and also refuses a chain of more than 200 nodes still to
        // be placed above one.
        if (depth > 200) throw std::runtime_error("node '" + files[std::size_t(number)].name + "' stands below itself");
        int& place = places[std::size_t(number)];
        if (place >= 0) return place;
        const int parent = Place(files, parents, parents[std::size_t(number)], depth + 1);
        place = int(model->nodes.size());
        model->nodes.push_back(files[std::size_t(number)]);
        model->nodes.back().parent = parent;
        return place;
    }

    std::shared_ptr<Mesh> ReadMesh(const Value& text) {
        auto mesh = std::make_shared<Mesh>();
        // All primitives share the vertex and index lists of one Mesh, and each becomes a Part
        // with its own range of indices.
        for (const Value& part : List(text, "primitives")) ReadPart(*mesh, part);
        // Tags count the triangles of the whole mesh, so they wait until the last part has been
        // added.
        if (const Value* extras = text.Find("extras")) ReadTags(*mesh, *extras);
        if (mesh->positions.empty()) throw std::runtime_error("has no triangles");
        mesh->name = Text(text, "name");
        if (mesh->name.empty()) mesh->name = "mesh" + std::to_string(model->meshes.size());
        mesh->Changed();
        return mesh;
    }

    // Reads an attribute into the end of a list that holds one for each vertex.
    template<class T, class Make> void ReadList(std::vector<T>& list, const Value& attributes, std::string_view name,
                                                std::size_t first, std::size_t count, Make make) {
        // Keeps each list either empty or as long as the positions. If a first part of 100
        // vertices has no colours and a second of 50 has them, the list is filled up to 100 with
        // default values, then gets the 50. If a later part lacks them, it is padded at its end.
        const Value* number = attributes.Find(name);
        if (!number) {
            if (!list.empty()) list.resize(first + count);
            return;
        }
        int width = 0;
        const auto numbers = ReadNumbers(*number, width);
        // The fewest numbers an entry needs: a colour can do without alpha, bones come in fours,
        // and vectors need one for each float they hold. Further numbers in an entry are passed
        // over.
        constexpr int least = std::is_same_v<T, Colour> ? 3 : std::is_same_v<T, Mesh::Weights> ? 4 : sizeof(T) / 4;
        if (width < least || numbers.size() != count * std::size_t(width))
            throw std::runtime_error(std::string(name) + " has not one entry for each vertex");
        list.resize(first);
        list.reserve(first + count);
        for (std::size_t i = 0; i < count; ++i) list.push_back(make(&numbers[i * std::size_t(width)], width));
    }

    void ReadPart(Mesh& mesh, const Value& part) {
        if (Number(part, "mode", 4) != 4) throw std::runtime_error("holds something else than triangles");
        const Value* attributes = part.Find("attributes");
        const Value* position = attributes ? attributes->Find("POSITION") : nullptr;
        if (!position) throw std::runtime_error("has no positions");
        const std::size_t first = mesh.positions.size();
        // The number of positions is the measure for the other attributes of this part; ReadList
        // throws if one differs.
        const std::size_t count = Count(Item("accessors", Number(*position)), "count", 0);
        const auto vector = [](const float* at, int) { return Mirrored(Vec3{at[0], at[1], at[2]}); };
        // glTF counts the second picture coordinate from the top, so it is turned over: 0.1
        // becomes 0.9.
        const auto place = [](const float* at, int) { return Vec2{at[0], 1 - at[1]}; };
        ReadList(mesh.positions, *attributes, "POSITION", first, count, vector);
        ReadList(mesh.normals, *attributes, "NORMAL", first, count, vector);
        ReadList(mesh.places, *attributes, "TEXCOORD_0", first, count, place);
        ReadList(mesh.lightPlaces, *attributes, "TEXCOORD_1", first, count, place);
        ReadList(mesh.colours, *attributes, "COLOR_0", first, count, [this](const float* at, int width) {
            const Colour read{at[0], at[1], at[2], width == 4 ? at[3] : 1};
            // Colours stored as roots are squared to get the real value, alpha included: 0.5
            // becomes 0.25.
            return areColoursRoots ? Colour{read.r * read.r, read.g * read.g, read.b * read.b, read.a * read.a} : read;
        });
        ReadList(mesh.weights, *attributes, "JOINTS_0", first, count, [](const float* at, int) {
            Mesh::Weights weights;
            // Clamped to fit an unsigned short. Whether the bone exists is checked in GiveBones,
            // as the skin isn't known yet.
            for (std::size_t i = 0; i < 4; ++i) weights.bones[i] = static_cast<unsigned short>(Clamp(at[i], 0, 65535));
            return weights;
        });
        // Also runs for a part without joints if an earlier part had some, since the list was
        // padded then; such a part throws unless it brings weights.
        if (!mesh.weights.empty()) ReadShares(mesh, *attributes, first, count);

        // Starts where the indices of earlier parts end; the count is set once the triangles are
        // added. "plain" stays if there is no material or it has no name.
        Mesh::Part read{int(mesh.indices.size()), 0, "plain"};
        if (const Value* material = part.Find("material"))
            if (std::string name = Text(Item("materials", Number(*material)), "name"); !name.empty())
                read.material = name;
        std::vector<unsigned> indices(count);
        if (const Value* number = part.Find("indices")) {
            indices = ReadIndices(*number);
        } else {
            // Without indices the vertices form triangles in the order they stand in.
            for (unsigned i = 0; i < indices.size(); ++i) indices[i] = i;
        }
        if (indices.size() % 3 != 0) throw std::runtime_error("its last triangle is cut short");
        // Indices count from the part's own first vertex, so they are checked against its count
        // before the vertices of earlier parts are added. With 100 vertices before it, a triangle
        // 0, 1, 2 is stored as 100, 102, 101.
        for (const unsigned index : indices)
            if (index >= count) throw std::runtime_error("a triangle has a corner that does not exist");
        for (std::size_t i = 0; i < indices.size(); i += 3)  // turned round, since x is mirrored
            for (const std::size_t corner : {0, 2, 1}) mesh.indices.push_back(unsigned(first) + indices[i + corner]);
        read.indexCount = int(indices.size());
        mesh.parts.push_back(read);
        // Needs the part and its indices in the mesh already, as MakeNormals works on the last
        // part.
        if (!attributes->Find("NORMAL")) MakeNormals(mesh, first);
    }

    void ReadShares(Mesh& mesh, const Value& attributes, std::size_t first, std::size_t count) {
        std::vector<Vec4> shares;
        ReadList(shares, attributes, "WEIGHTS_0", 0, count,
                 [](const float* at, int) { return Vec4{at[0], at[1], at[2], at[3]}; });
        if (shares.size() != count) throw std::runtime_error("has bones without weights");
        for (std::size_t i = 0; i < count; ++i) {
            Mesh::Weights& weights = mesh.weights[first + i];
            std::array<std::pair<float, unsigned short>, 4> bones{{{shares[i].x, weights.bones[0]},
                                                                   {shares[i].y, weights.bones[1]},
                                                                   {shares[i].z, weights.bones[2]},
                                                                   {shares[i].w, weights.bones[3]}}};
            // Largest share first; equal shares are ordered by the higher bone number.
            std::sort(bones.begin(), bones.end(), std::greater());
            // Shares are divided by their sum to add up to 1: 0.2 and 0.6 become 0.75 for the
            // second bone and 0.25 for the first. If the sum is 0, the first bone after sorting
            // gets everything, which avoids dividing by zero.
            const float sum = shares[i].x + shares[i].y + shares[i].z + shares[i].w;
            for (std::size_t k = 0; k < 4; ++k) {
                weights.bones[k] = bones[k].second;
                weights.shares[k] = sum > 0 ? bones[k].first / sum : k == 0;
            }
        }
    }

    std::vector<unsigned> ReadIndices(const Value& number) const {
        int width = 0;
        const auto numbers = ReadNumbers(number, width);  // exact: no mesh has 16 million vertices
        std::vector<unsigned> indices;
        // Clamped below 2 to the power of 32 so that the conversion is defined; an index that
        // large then fails the check in ReadPart.
        for (const float index : numbers) indices.push_back(unsigned(Clamp(index, 0, 4e9f)));
        return indices;
    }

    static void MakeNormals(Mesh& mesh, std::size_t first) {
        mesh.normals.resize(mesh.positions.size());
        const auto part = std::size_t(mesh.parts.back().firstIndex);
        for (std::size_t i = part; i < mesh.indices.size(); i += 3) {
            const unsigned* corner = &mesh.indices[i];
            const Vec3 a = mesh.positions[corner[0]];
            // Left unnormalized on purpose: its length is twice the triangle's area, so large
            // triangles pull a shared corner's normal more than small ones.
            const Vec3 normal = Cross(mesh.positions[corner[1]] - a, mesh.positions[corner[2]] - a);
            for (int k = 0; k < 3; ++k) mesh.normals[corner[k]] += normal;
        }
        // Starts at this part's first vertex, as the normals of earlier parts are finished.
        for (std::size_t i = first; i < mesh.normals.size(); ++i) mesh.normals[i] = Normalized(mesh.normals[i]);
    }

    // {"tags": [tag, count, tag, count, ...]}: runs over the triangles.
    static void ReadTags(Mesh& mesh, const Value& extras) {
        const std::vector<Value>& runs = List(extras, "tags");
        // [3, 10, 5, 2] gives ten triangles the tag 3 and the next two the tag 5.
        for (std::size_t i = 0; i + 1 < runs.size(); i += 2) {
            const double count = Number(runs[i + 1]);
            // Stops before a run that would go past the last triangle, so a huge count claims no
            // memory; the length check below then throws.
            if (count < 0 || double(mesh.tags.size()) + count > double(mesh.indices.size() / 3)) break;
            mesh.tags.insert(mesh.tags.end(), std::size_t(count),
                             static_cast<unsigned char>(Clamp(float(Number(runs[i])), 0, 255)));
        }
        if (!runs.empty() && mesh.tags.size() != mesh.indices.size() / 3)
            throw std::runtime_error("has not one tag for each triangle");
    }

    void GiveMesh(const Value& text, int number) {
        const Value* mesh = text.Find("mesh");
        if (!mesh) return;
        Item("meshes", Number(*mesh));
        int place = int(Number(*mesh));
        // A pointer of its own, not a reference into the list, because adding the copy below may
        // move the list's elements.
        const std::shared_ptr<Mesh> shown = model->meshes[std::size_t(place)];
        if (const Value* skin = text.Find("skin")) {
            // Bones belong to the mesh, so a second node with a skin needs a copy, named after
            // that node. Copies go to the end, which keeps the file's mesh numbers valid for the
            // nodes still to come.
            if (!shown->bones.empty()) {  // the same shape on other bones
                place = int(model->meshes.size());
                model->meshes.push_back(std::make_shared<Mesh>(*shown));
                model->meshes.back()->name = model->nodes[std::size_t(places[std::size_t(number)])].name;
            }
            GiveBones(*model->meshes[std::size_t(place)], Item("skins", Number(*skin)));
        }
        model->nodes[std::size_t(places[std::size_t(number)])].mesh = place;
    }

    void GiveBones(Mesh& mesh, const Value& skin) {
        mesh.bones.clear();
        for (const Value& joint : List(skin, "joints")) {
            Item("nodes", Number(joint));
            // Bones are kept by node name, in the order of the joints, because the vertex weights
            // refer to them by their place in this list.
            mesh.bones.push_back(model->nodes[std::size_t(places[std::size_t(Number(joint))])].name);
        }
        mesh.bindPoses.assign(mesh.bones.size(), Matrix());
        if (const Value* poses = skin.Find("inverseBindMatrices")) {
            int width = 0;
            const auto numbers = ReadNumbers(*poses, width);
            if (numbers.size() != mesh.bones.size() * 16)
                throw std::runtime_error("has not one bind pose for each bone");
            for (std::size_t i = 0; i < mesh.bones.size(); ++i) {
                std::copy_n(&numbers[i * 16], 16, mesh.bindPoses[i].m);
                // The vertices were mirrored, so the matrices that take them into a bone's space
                // must be as well.
                mesh.bindPoses[i] = Mirrored(mesh.bindPoses[i]);
            }
        }
        if (mesh.weights.empty()) throw std::runtime_error("has bones, but its vertices follow none");
        // Each of the four bones is checked, even one with a share of 0.
        for (const Mesh::Weights& weights : mesh.weights)
            for (const unsigned short bone : weights.bones)
                if (bone >= mesh.bones.size()) throw std::runtime_error("a vertex follows a bone that does not exist");
    }

    void ReadAction(const Value& text) {
        ModelFile::Action action;
        action.name = Text(text, "name");
        if (const Value* extras = text.Find("extras")) {
            action.isLooping = Text(*extras, "loop") == "true";
            // A call is a pair of a time and a text; entries of another length are passed over.
            for (const Value& call : List(*extras, "calls"))
                if (call.items.size() == 2) action.calls.emplace_back(float(Number(call.items[0])), call.items[1].text);
        }
        for (const Value& channel : List(text, "channels")) {
            const Value* target = channel.Find("target");
            const Value* node = target ? target->Find("node") : nullptr;
            const std::string path = target ? Text(*target, "path") : "";
            // Channels without a node, and those for shape weights, have no Track to go to and are
            // skipped.
            if (!node || path == "weights") continue;
            Item("nodes", Number(*node));
            ModelFile::Track track;
            track.node = places[std::size_t(Number(*node))];
            track.kind = path == "translation" ? ModelFile::Track::At
                         : path == "rotation"  ? ModelFile::Track::Turn
                                               : ModelFile::Track::Scale;
            const std::vector<Value>& samplers = List(text, "samplers");
            // A missing sampler reads as -1 and fails the range check like a number that is too
            // large.
            const double sampler = Number(channel, "sampler", -1);
            if (sampler < 0 || sampler >= double(samplers.size())) throw std::runtime_error("a channel has no sampler");
            ReadKeys(track, samplers[std::size_t(sampler)]);
            // Times are sorted, so the last is the greatest. With tracks that end at 1.2 and 2
            // seconds the action lasts 2.
            if (!track.times.empty()) action.length = std::max(action.length, track.times.back());
            action.tracks.push_back(std::move(track));
        }
        model->actions.push_back(std::move(action));
    }

    // Expects the track's kind to be set, since the width of a value and the way it is mirrored
    // depend on it.
    void ReadKeys(ModelFile::Track& track, const Value& sampler) const {
        const Value* input = sampler.Find("input");
        const Value* output = sampler.Find("output");
        if (!input || !output) throw std::runtime_error("a sampler lacks its times or values");
        const std::string blend = Text(sampler, "interpolation");
        if (blend == "STEP") track.blend = ModelFile::Track::Steps;
        if (blend == "CUBICSPLINE") track.blend = ModelFile::Track::Curved;
        int width = 0;
        track.times = ReadNumbers(*input, width);
        if (width != 1 || !std::is_sorted(track.times.begin(), track.times.end()))
            throw std::runtime_error("its times are out of order");
        const auto numbers = ReadNumbers(*output, width);
        // A curved track has a slope on either side of each value. A curved turn with 5 times thus
        // needs 5 * 3 * 4 = 60 numbers and gets 15 values.
        const std::size_t each = track.blend == ModelFile::Track::Curved ? 3 : 1;
        if (width != (track.kind == ModelFile::Track::Turn ? 4 : 3) ||
            numbers.size() != track.times.size() * each * std::size_t(width))
            throw std::runtime_error("has not one value for each time");
        // Mirrors values by the same rules as the nodes' own positions and turns. Slopes take the
        // same signs as the values they belong to.
        for (std::size_t i = 0; i < numbers.size(); i += std::size_t(width)) {
            const float* n = &numbers[i];
            if (track.kind == ModelFile::Track::At) track.values.push_back({-n[0], n[1], n[2], 0});
            else if (track.kind == ModelFile::Track::Scale) track.values.push_back({n[0], n[1], n[2], 0});
            else track.values.push_back({n[0], -n[1], -n[2], n[3]});
        }
    }

    Value json;
    // Points into the bytes given to the constructor.
    std::string_view data;
    std::vector<std::string_view> views;  // of the data, or unpacked
    std::deque<std::vector<char>> unpacked;
    bool areColoursRoots = false;
    // Set by Fill, and needed by the steps it calls.
    ModelFile* model = nullptr;
    std::vector<int> places;  // of the file's nodes in the model's list
};

}

static Value ListOf(std::initializer_list<float> numbers) {
    Value list = Value::OfKind(Value::List);
    for (const float number : numbers) list.items.emplace_back(number);
    return list;
}

// Returns an empty pointer if the file can't be read from the assets, but throws if it is there
// and broken.
std::shared_ptr<ModelFile> ModelFile::Load(const std::string& name) {
    const std::string file = "models/" + name + ".glb";
    const auto bytes = global<Assets>().Read(file);
    if (!bytes) return {};
    try {
        auto model = Read(*bytes);
        // Done while loading if a window is open; without one the meshes are loaded all the same.
        // An error here gets the file's name too.
        if (global<Window>().IsOpen())
            for (const std::shared_ptr<Mesh>& mesh : model->meshes) Mesh::DrawOrder::Of(*mesh);
        return model;
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

std::shared_ptr<ModelFile> ModelFile::Read(std::string_view glb) {
    auto model = std::make_shared<ModelFile>();
    GlbReader(glb).Fill(*model);
    return model;
}

// Makes one object for each node, at the same index, then nests them by their parents. Gives
// nothing if there is no such model.
std::optional<Value> ModelFile::MakeTemplate(const std::string& name) {
    const Resource<ModelFile> model(name);
    if (!model) return {};
    std::vector<Value> objects;
    for (const Node& node : model->nodes) {
        Value& object = objects.emplace_back(Value::OfKind(Value::Named));
        object.Add("name", node.name);
        object.Add("at", ListOf({node.at.x, node.at.y, node.at.z}));
        object.Add("turn", ListOf({node.turn.x, node.turn.y, node.turn.z, node.turn.w}));
        object.Add("scale", ListOf({node.scale.x, node.scale.y, node.scale.z}));
        if (node.mesh >= 0) {
            const Mesh& mesh = *model->meshes[std::size_t(node.mesh)];
            Value renderer = Value::OfKind(Value::Named);
            // A mesh is named by model and mesh, such as "Deer:Body".
            renderer.Add("mesh", name + ":" + mesh.name);
            if (!mesh.bones.empty()) renderer.Add("skeleton", "/");
            object.Add(mesh.bones.empty() ? "MeshRenderer" : "SkinnedRenderer", std::move(renderer));
        }
        // Has to be added last: the nesting below finds the list of children as the object's last
        // item.
        object.Add("children", Value::OfKind(Value::List));
    }
    Value top = Value::OfKind(Value::Named);
    // For "animals/Deer" this is "Deer". Without a slash, rfind gives npos, which wraps to 0 when
    // 1 is added, so the whole name is kept.
    top.Add("name", name.substr(name.rfind('/') + 1));
    top.Add("children", Value::OfKind(Value::List));
    // Parents stand before their children, so going backwards an object has received its own
    // children before it is moved away. Inserting at the front restores the order: of children 3
    // and 5, 5 goes in first and 3 before it.
    for (std::size_t i = objects.size(); i-- > 0;) {  // children into their parents, last ones first
        const int parent = model->nodes[i].parent;
        Value& siblings = (parent < 0 ? top : objects[std::size_t(parent)]).items.back();
        siblings.items.insert(siblings.items.begin(), std::move(objects[i]));
    }
    return top;
}

// Calls itself up to the root and adds names on the way back. The number must be a valid place in
// nodes.
std::string ModelFile::PathOf(int node) const {
    const Node& found = nodes[std::size_t(node)];
    return found.parent < 0 ? found.name : PathOf(found.parent) + "/" + found.name;
}

}

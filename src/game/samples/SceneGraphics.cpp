// How single things of a scene are drawn, set by the scene itself.
#include "engine/draw/Light.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Physics.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/SingleInstances.h"

#include <map>

namespace game {

namespace {

// Parts that a scene's data sets up and that decide how its things are drawn: a lamp's switch,
// values shared by shaders, exchanges of mesh, material or picture, and the joining of still
// meshes. They work apart from one another and are driven by their operations and by the engine's
// calls such as Enabled, Disabled and LateFrame. The shader values go into one global store, so
// whoever leaves it takes out its own names and lets the others write theirs again. The joining
// bakes many meshes into one, switches the single renderers off, and undoes this as soon as one of
// them changes.
class SceneGraphics : public SceneComponent<SceneGraphics> {  // its lamp goes on and off
public:
    void EnableRealTimeLight() { realtimeLight->SetEnabled(true); }
    void DisableRealTimeLight() { realtimeLight->SetEnabled(false); }

private:
    // Has to be set in the scene, since both operations use it without asking.
    Ref<Lamp> realtimeLight;
    DESCRIBED(SceneGraphics)
};
DESCRIBE(SceneGraphics, Component) {
    FIELDS(realtimeLight);
    OPERATIONS(EnableRealTimeLight, DisableRealTimeLight);
}

// What all surfaces of a scene have, unless a material has its own. Beside each value stands the name that shaders give
// it.
class ShaderGlobalVariableSetterRadian : public Component, public IReset {
public:
    struct Keyword {
        bool enable = false;
        std::string name;
        DESCRIBED(Keyword)
    };

    // Writes numbers and colours but leaves the keywords alone; those are switched in Publish
    // only.
    void Refresh() {
        auto& all = global<GlobalShaderValues>();
        for (const auto& [name, value] : Values()) all.Set(name, value);
        for (const auto& [name, colour] : Colours()) all.Set(name, colour);
        all.Switch("HIGH_ON", true);  // for shaders that know it
    }
    void ResetToDefault() override { Refresh(); }
    // Overwrites all seven numbers, whatever they were before, and leaves the colours as they are:
    // after SetValue(0.5f) each named number reads 0.5.
    void SetValue(float val) {
        value1 = value2 = value3 = value4 = value5 = value6 = value7 = val;
        Refresh();
    }

protected:
    void Enabled() override {
        ResetHandler::Register(*this);
        Publish();
    }
    // Takes out first and lets the others publish last. If this one and another both name a value,
    // removing it would leave the other's shaders without it; the loop at the end puts it back,
    // and HIGH_ON with it.
    void Disabled() override {
        ResetHandler::Unregister(*this);
        auto& all = global<GlobalShaderValues>();
        for (const auto& [name, value] : Values()) all.Remove(name);
        for (const auto& [name, colour] : Colours()) all.Remove(name);
        // Switched off whether or not the entry had enabled it; another component that wants it on
        // says so again below.
        if (setKeywordsOnStart)
            for (const auto& [enable, name] : keywords) all.Switch(name, false);
        all.Switch("HIGH_ON", false);
        for (const auto& other : FindAll<ShaderGlobalVariableSetterRadian>())  // one that took its place before
            if (other != this && other->IsEnabled()) other->Publish();
    }
    void FieldsChanged() override { Refresh(); }

private:
    void Publish() {
        if (setKeywordsOnStart)
            for (const auto& [enable, name] : keywords) global<GlobalShaderValues>().Switch(name, enable);
        Refresh();
    }

    template<class T> using Named = std::vector<std::pair<std::string, T>>;
    Named<float> Values() const {
        return Filled<float>({{FogValue, value1},
                              {FogClamp, value2},
                              {FogHeight, value3},
                              {LightMapMultiplication, value4},
                              {LightMapAdditive, value5},
                              {DinoSkinSpecular, value6},
                              {DinoSkinRim, value7}});
    }
    Named<Colour> Colours() const {
        return Filled<Colour>({{FogColorBottom, color1},
                               {FogColorTop, color2},
                               {SkinRimColor, color3},
                               {WeaponRimColor, color4},
                               {UnderwaterLowColor, color5}});
    }
    // An empty name means that shaders don't get this value. Setting and removing both go through
    // here, so both skip the same entries.
    template<class T> static Named<T> Filled(Named<T> all) {
        std::erase_if(all, [](const auto& one) { return one.first.empty(); });
        return all;
    }

    std::string FogValue, FogClamp, FogHeight, LightMapMultiplication, LightMapAdditive, DinoSkinSpecular, DinoSkinRim;
    float value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 0, value6 = 0, value7 = 0;
    std::string FogColorBottom, FogColorTop, SkinRimColor, WeaponRimColor, UnderwaterLowColor;
    Colour color1, color2, color3, color4, color5;
    // Despite its name it counts at each Publish: whenever this is enabled, and when another of
    // its kind is disabled.
    bool setKeywordsOnStart = false;
    std::vector<Keyword> keywords;
    DESCRIBED(ShaderGlobalVariableSetterRadian)
};
DESCRIBE(ShaderGlobalVariableSetterRadian::Keyword) { FIELDS(enable, name); }
DESCRIBE(ShaderGlobalVariableSetterRadian, Component) {
    FIELDS(FogValue, value1, FogClamp, value2, FogHeight, value3, LightMapMultiplication, value4, LightMapAdditive,
           value5, DinoSkinSpecular, value6, DinoSkinRim, value7);
    FIELDS(FogColorBottom, color1, FogColorTop, color2, SkinRimColor, color3, WeaponRimColor, color4,
           UnderwaterLowColor, color5, setKeywordsOnStart, keywords);
    OPERATIONS(Refresh, SetValue);
}

class SceneObject : public Component {
public:
    void ChangeMesh(const Resource<Mesh>& mesh) {
        if (_meshFilter) _meshFilter->mesh = mesh;
    }
    // The whole list gives way to this one entry, so materials set for further parts of the mesh
    // are dropped.
    void ChangeMaterial(const Resource<Material>& material) {
        if (_renderer) _renderer->materials = {material};
    }

protected:
    // What the scene has set wins; only an empty reference is filled from the same object. If that
    // has none either, the operations do nothing.
    void Created() override {
        if (!_renderer) _renderer = Owner().Get<Renderer>();
        if (!_meshFilter) _meshFilter = Owner().Get<MeshRenderer>();
    }

private:
    Ref<Renderer> _renderer;        // whose material changes; none: the one beside it
    Ref<MeshRenderer> _meshFilter;  // whose mesh does
    DESCRIBED(SceneObject)
};
DESCRIBE(SceneObject, Component) {
    FIELDS(_renderer, _meshFilter);
    OPERATIONS(ChangeMesh, ChangeMaterial);
}

class SpriteRendererWrapper : public Component {  // exchanges a picture in the scene
public:
    // A real picture also shows a hidden renderer. An empty one puts a picture of one pixel in
    // place of the old one, and leaves the renderer on or off as it was.
    void SetSprite(const Resource<Texture>& sprite) {
        if (!_renderer) return;
        _renderer->picture = sprite ? sprite : Texture::Make(Pixels(1, 1));  // without any it would be a white plate
        if (sprite) Show();
    }
    void Show() {
        if (_renderer) _renderer->SetEnabled(true);
    }
    void Hide() {
        if (_renderer) _renderer->SetEnabled(false);
    }
    void SetColor(Colour color) {
        if (_renderer) _renderer->colour = color;
    }
    void SetMaterial(const Resource<Material>& material) {
        if (_renderer) _renderer->materials = {material};
    }

protected:
    void Created() override {
        if (!_renderer) _renderer = Owner().Get<SpriteRenderer>();
    }

private:
    Ref<SpriteRenderer> _renderer;  // none: the one beside it
    DESCRIBED(SpriteRendererWrapper)
};
DESCRIBE(SpriteRendererWrapper, Component) {
    FIELDS(_renderer);
    OPERATIONS(SetSprite, Show, Hide, SetColor, SetMaterial);
}

class MeshCombiner : public Component {  // draws each group of still things as one: one call for each material
public:
    struct CombineData {
        std::vector<Ref<Object>> child;
        DESCRIBED(CombineData)
    };

    // May be called again: what is already joined is switched off, and Join passes over renderers
    // that are off.
    void Combine() {
        for (const CombineData& group : combinedMesh) Join(group);
    }

protected:
    void Started() override {
        if (combineOnStart) Combine();
    }
    void LateFrame() override {  // once one of them is hidden or shown by itself, each is drawn alone again
        // Parts of a joined group are off by DrawAsOne, so one that is on was switched on by
        // somebody else.
        const auto hasChanged = [](const auto& part) {
            return !part || part->IsEnabled() || !part->Owner().IsActiveInScene();
        };
        // The group is switched back before it is erased, as the references to its parts go with
        // it. If one of three things is made inactive, the joined mesh goes off and the other two
        // are drawn by themselves.
        std::erase_if(joined, [&](const Joined& group) {
            if (std::ranges::none_of(group.parts, hasChanged)) return false;
            DrawAsOne(group, false);
            return true;
        });
    }
    void Disabled() override {  // its things may stand elsewhere and stay
        // The list is kept, so that Enabled can switch back to the joined meshes without building
        // them again.
        for (const Joined& group : joined) DrawAsOne(group, false);
    }
    // While this was off, the parts were drawn singly. If one has since gone or been hidden, the
    // joined mesh would still show it, so that group is forgotten; its parts need no switching,
    // for Disabled has done it.
    void Enabled() override {
        std::erase_if(joined, [](const Joined& group) {
            return !std::ranges::all_of(group.parts, [](const auto& part) {
                return part && part->IsEnabled() && part->Owner().IsActiveInScene();
            });
        });
        for (const Joined& group : joined) DrawAsOne(group, true);
    }

private:
    struct Joined {
        Ref<MeshRenderer> whole;
        std::vector<Ref<MeshRenderer>> parts;  // switched off meanwhile
    };

    // Whole and parts are always set opposite to each other, so that nothing is drawn twice or
    // left out. Either may have been destroyed meanwhile, hence the checks.
    static void DrawAsOne(const Joined& group, bool isOne) {
        if (group.whole) group.whole->SetEnabled(isOne);
        for (const Ref<MeshRenderer>& part : group.parts)
            if (part) part->SetEnabled(!isOne);
    }
    void Join(const CombineData& group) {
        const auto whole = std::make_shared<Mesh>();
        // Gathers corners across all meshes: ten crates with the same two materials end as two
        // parts instead of twenty.
        std::map<std::string, std::vector<unsigned>> triangles;  // by material
        // Corners are stored relative to the owner, as they stand at this moment. The things must
        // therefore keep still towards it while they are joined.
        const Matrix toOwn = Owner().Placement().Inverse();
        // Counts the children that exist, not their renderers; it serves the log and the early
        // return.
        int count = 0;
        std::vector<Ref<MeshRenderer>> all;
        for (const Ref<Object>& child : group.child) {
            if (!child) continue;
            ++count;
            std::ranges::copy(child->GetAllBelow<MeshRenderer>(), std::back_inserter(all));
        }
        if (count == 0) return;
        global<Log>().Write("COMBINE " + std::to_string(count));
        std::vector<Ref<MeshRenderer>> parts;
        for (const Ref<MeshRenderer>& one : all) {
            // The mesh is checked first because IsDrawnAlone reads its parts. A renderer found
            // below two children is taken once, since it is off by the second time.
            if (!one->mesh || !one->IsEnabled() || IsDrawnAlone(*one)) continue;
            parts.push_back(one);
            Add(*one->mesh, toOwn * one->Owner().Placement(), *whole, triangles);
            one->SetEnabled(false);
        }
        if (triangles.empty()) return;
        for (const auto& [material, corners] : triangles) {
            // The start is read before the corners are appended: with 6 corners of one material
            // and 12 of the next, the parts begin at 0 and 6.
            whole->parts.push_back({int(whole->indices.size()), int(corners.size()), material});
            whole->indices.insert(whole->indices.end(), corners.begin(), corners.end());
        }
        whole->Changed();
        joined.push_back({Owner().Add<MeshRenderer>(), std::move(parts)});
        joined.back().whole->mesh = whole;
    }
    // True for whatever would look different inside the joined mesh, which has one renderer, one
    // layer and one set of settings for all.
    bool IsDrawnAlone(const MeshRenderer& one) const {
        if (one.lightMap >= 0 || one.order != 0 || !one.castsShadow || one.Owner().layer != Owner().layer) return true;
        // Any component besides the renderer itself and colliders counts, since it might move or
        // recolour the thing later.
        const auto mayChangeIt = [&one](const auto& part) {
            return &*part != &one && !dynamic_cast<const Collider*>(&*part);
        };
        if (std::ranges::any_of(one.Owner().GetAll<Component>(), mayChangeIt)) return true;
        if (one.IsMirrored()) return true;  // its corners run the other way round
        for (std::size_t i = 0; i < one.mesh->parts.size(); ++i) {
            const Resource<Material> ofMesh(one.mesh->parts[i].material);
            // Corners are sorted by the material that the mesh names, so a different one set on
            // the renderer would be lost. The same one set again does no harm.
            if (i < one.materials.size() && one.materials[i] && one.materials[i] != ofMesh) return true;
            // Leaves sway about their own foot, and the grain of wood runs along each plank.
            if (ofMesh && (ofMesh->values.Get<float>("wind") != 0 || ofMesh->values.IsOn("GRAINED"))) return true;
        }
        return false;
    }
    static void Add(const Mesh& mesh, const Matrix& placement, Mesh& whole,
                    std::map<std::string, std::vector<unsigned>>& triangles) {
        // Indices of each mesh count from its own first corner and are shifted by those already
        // there: with 24 present, index 5 becomes 29.
        const unsigned first = unsigned(whole.positions.size());
        for (std::size_t i = 0; i < mesh.positions.size(); ++i) {
            whole.positions.push_back(placement.Point(mesh.positions[i]));
            // A scale in the placement would change the length of the normal. Each mesh must bring
            // as many normals as positions.
            whole.normals.push_back(Normalized(placement.Direction(mesh.normals[i])));
            // These three lists may be missing in a mesh. They are padded with defaults so that
            // all lists stay as long as the positions; otherwise the values of the next mesh would
            // land on the wrong corners.
            whole.places.push_back(mesh.places.empty() ? Vec2() : mesh.places[i]);
            whole.lightPlaces.push_back(mesh.lightPlaces.empty() ? Vec2() : mesh.lightPlaces[i]);
            whole.colours.push_back(mesh.colours.empty() ? Colour() : mesh.colours[i]);
        }
        for (const Mesh::Part& part : mesh.parts)
            for (int i = 0; i < part.indexCount; ++i)
                triangles[part.material].push_back(first + mesh.indices[std::size_t(part.firstIndex + i)]);
    }

    std::vector<CombineData> combinedMesh;
    // If false, nothing is joined until Combine is called.
    bool combineOnStart = true;
    std::vector<Joined> joined;
    DESCRIBED(MeshCombiner)
};
DESCRIBE(MeshCombiner::CombineData) { FIELDS(child); }
DESCRIBE(MeshCombiner, Component) {
    FIELDS(combinedMesh, combineOnStart);
    OPERATIONS(Combine);
}

}

}

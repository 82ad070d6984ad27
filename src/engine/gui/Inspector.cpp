/*
 * Draws two panels in each frame: a tree of all objects, and the fields of the one picked there.
 * The tree sets chosen and the second panel reads it, so a click shows in the same frame. Field
 * values go out as JSON text and come back through the YAML parser, so each field's kind does the
 * reading and writing.
 */
#include "engine/gui/Inspector.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/gui/Gui.h"

#include <imgui.h>
#include <imgui_stdlib.h>

namespace engine {

namespace {

class Inspector : public Component {
protected:
    void Gui() override {
        {
            // The braces end this window before the next one opens.
            const gui::Window window("Objects", treePlace);
            for (const Ref<Object>& root : global<Scenes>().Roots()) ShowTree(*root);
        }
        if (!chosen) return;
        const gui::Window window("Fields", fieldsPlace);
        ShowObject();
    }

private:
    void ShowTree(const Object& object) {
        const auto children = object.Children();
        ImGuiTreeNodeFlags flags = ImGuiTreeNodeFlags_OpenOnArrow | ImGuiTreeNodeFlags_OpenOnDoubleClick;
        if (children.empty()) flags |= ImGuiTreeNodeFlags_Leaf;
        if (chosen && &object == &*chosen) flags |= ImGuiTreeNodeFlags_Selected;
        // An inactive object is drawn at half strength. The style is popped right after its own
        // row, so each child decides for itself.
        ImGui::PushStyleVar(ImGuiStyleVar_Alpha, object.IsActiveInScene() ? 1.0f : 0.5f);
        const bool isOpen = ImGui::TreeNodeEx(&object, flags, "%s", object.name.c_str());
        ImGui::PopStyleVar();
        if (ImGui::IsItemClicked()) chosen = const_cast<Object&>(object);
        // A leaf counts as open too and goes on to TreePop; a closed node has pushed nothing and
        // must not pop.
        if (!isOpen) return;
        for (const Ref<Object>& child : children) ShowTree(*child);
        ImGui::TreePop();
    }

    void ShowObject() {
        ImGui::TextUnformatted(chosen->Path().c_str());
        bool isActive = chosen->IsActive();
        if (ImGui::Checkbox("active", &isActive)) chosen->SetActive(isActive);
        // The angles are a mere view of the rotation, written back on an edit alone, so that
        // showing them does not put it through two conversions in each frame.
        Vec3 turn = chosen->turn.ToEuler();
        ImGui::DragFloat3("at", &chosen->at.x, 0.05f);
        if (ImGui::DragFloat3("turn", &turn.x, 0.5f)) chosen->turn = Quat::FromEuler(turn);
        ImGui::DragFloat3("scale", &chosen->scale.x, 0.02f);
        for (Component* component : std::vector(ComponentsOf(*chosen))) {
            // Two components of one type have the same labels; the address keeps their widgets
            // apart for ImGui.
            ImGui::PushID(component);
            const Type& type = component->GetType();
            if (ImGui::CollapsingHeader(std::string(type.name).c_str(), ImGuiTreeNodeFlags_DefaultOpen)) {
                bool isEnabled = component->IsEnabled();
                if (ImGui::Checkbox("on", &isEnabled)) component->SetEnabled(isEnabled);
                ShowFields(*component, type, type.facts.fromComponent(component));
            }
            ImGui::PopID();
        }
    }

    static std::vector<Component*> ComponentsOf(const Object& object) {
        std::vector<Component*> all;
        for (const auto& component : object.Components()) all.push_back(component.get());
        return all;
    }

    // Goes up to the base first, so inherited fields stand above own ones. Offsets count from the
    // part that declares the field, hence toBase moves self along with the type.
    void ShowFields(Component& component, const Type& type, void* self) {
        if (!type.base) return;  // a component's own switch stands above
        ShowFields(component, *type.base, type.facts.toBase(self));
        for (const Field& field : type.fields) {
            void* place = static_cast<char*>(self) + field.offset;
            // Made anew in each frame; while someone types, ImGui keeps the edit itself and
            // reports it on Enter.
            JsonWriter json;
            json.namesEnumerations = true;
            field.kind->write(place, json);
            if (ImGui::InputText(std::string(field.name).c_str(), &json.json, ImGuiInputTextFlags_EnterReturnsTrue))
                Change(component, field, place, json.json);
        }
        for (const Operation& operation : type.operations)
            if (operation.argumentCount == 0 && ImGui::Button(std::string(operation.name).c_str()))
                component.Call(operation.name);
    }

    void Change(Component& component, const Field& field, void* place, const std::string& text) const {
        try {
            Reader reader(Reader::Strict);
            reader.here = &*chosen;
            field.kind->read(place, ParseYaml(text), reader);
            // Collected problems become an exception here, so TellFields runs only after a reading
            // without any.
            reader.ThrowProblems();
            World::TellFields(component);
        } catch (const std::exception& error) {
            global<Log>().Write(std::string(field.name) + ": " + error.what());
        }
    }

    Ref<Object> chosen;
    gui::Place treePlace{20, 20, 360, 640}, fieldsPlace{400, 20, 480, 640};
    DESCRIBED(Inspector)
};
DESCRIBE(Inspector, Component) {}

}

void ShowInspector() {
    const Ref<Object> object = NewObject("Inspector");
    object->KeepAcrossLoads();
    object->Add<Inspector>();
}

}

/*
 * Turns hits into lines of text and shows them in a window. PrintHitsInformation writes the first
 * hit into the labels and the names into a list, and keeps the mesh that was hit; Gui draws from
 * these on each pass and changes none of them. The button leads to CopyPart, which works from the
 * tag label and the kept mesh, so both must come from the same hit.
 */
#include "game/samples/UIManager.h"

#include "engine/draw/Renderer.h"
#include "game/content/StringData.h"
#include "game/meshcast/DRCMesh.h"
#include "game/meshcast/DRCS.h"
#include "game/samples/DRCD.h"

namespace game {

namespace {

// In the order in which PrintHitsInformation fills the labels, as Gui pairs them by index. The tag
// must stay last: CopyPart takes it from the end.
constexpr const char* names[] = {"object", "renderer", "root",     "point", "normal", "distance",
                                 "shares", "place",    "triangle", "kind",  "tag"};

std::string TextOf(float number) { return TextArgument(number).text; }
std::string TextOf(Vec3 point) { return TextOf(point.x) + ", " + TextOf(point.y) + ", " + TextOf(point.z); }
std::string NameOf(const Ref<Object>& object) { return object ? object->name : "---"; }

}

void UIManager::ResetConsole() {
    labels.fill("---");
    closestBone = "---";
    hitMesh = nullptr;
}

void UIManager::PrintHitsInformation(const DRCHitInfo& hit) {
    // A hit without a DRCM is printed too: it has no renderer to name, and the hit object stands
    // in as its own root.
    const auto renderer = hit.drcmObject ? hit.drcmObject->renderComponent : nullptr;
    labels = {NameOf(hit.hitObject),
              renderer ? renderer->Owner().name : "No Render Component",
              NameOf(hit.drcmObject ? hit.drcmObject->rootTransform : hit.hitObject),
              TextOf(hit.hitPoint),
              TextOf(hit.hitNormal),
              TextOf(hit.hitDistance),
              TextOf(hit.barycentricCoordinate),
              TextOf(hit.textureCoordinates.x) + ", " + TextOf(hit.textureCoordinates.y),
              std::to_string(hit.triangleIndex),
              engine::NameOf(hit.hitObjectType),
              hit.drcTag};
    hitMesh = hit.drcmObject;
    ResetHitsList();
    UpdateHitList(hit);
    // The shares of a point in a triangle add up to 1, so three zeros cannot come from a real
    // spot.
    const bool isRay = hit.barycentricCoordinate != Vec3();  // a sphere tells no spot in its triangle
    DRCMesh* skin = isRay && hit.drcmObject ? hit.drcmObject->As<DRCMesh>() : nullptr;
    closestBone = skin ? NameOf(skin->GetClosestBone(hit.triangleIndex, hit.barycentricCoordinate)) : "---";
}

// With no hits only the list is emptied; the labels keep the last hit.
void UIManager::PrintHitsInformation(const std::vector<DRCHitInfo>& hits) {
    constexpr std::size_t most = 10;
    if (!hits.empty()) PrintHitsInformation(hits.front());
    // The call above has already listed the first hit, which the loop would then write a second
    // time.
    ResetHitsList();
    for (std::size_t i = 0; i < std::min(hits.size(), most); ++i) UpdateHitList(hits[i]);
    // Of 13 hits, 10 are named and the last line tells of 3 more.
    if (hits.size() > most) multiHitsConsole += "You hit: " + std::to_string(hits.size() - most) + " more objects";
}

void UIManager::UpdateHitList(const DRCHitInfo& hit) { multiHitsConsole += "You hit: " + NameOf(hit.hitObject) + "\n"; }

void UIManager::CopyPart() {
    const std::string& part = labels.back();
    // The label holds the tag's name, but the mesh wants its number, so the numbers are tried from
    // 0 on. The search ends at 255, which is used without being compared.
    int tag = 0;
    while (tag < 255 && DRCS::GetTag(tag) != part) ++tag;
    if (hitMesh) DRCD::CreateMeshSnapshot(hitMesh->GetTrianglesFromTag(tag));
}

void UIManager::Gui() {
    const gui::Window window("Hits", place);
    const bool usesThreads = DRCS::UseMT();
    const Colour green{0.1f, 0.9f, 0.1f, 0.5f}, red{0.9f, 0.1f, 0.1f, 0.5f};
    gui::Box(std::string("Multi-Threading: ") + (usesThreads ? "enabled" : "disabled"), {},
             {.ground = usesThreads ? green : red});
    gui::Text("ms: " + TextOf(FrameTime() * 1000));
    for (std::size_t i = 0; i < labels.size(); ++i) gui::Text(names[i] + (": " + labels[i]));
    gui::Text("closest bone: " + closestBone);
    if (hitMesh && gui::Button("Copy this part")) CopyPart();
    gui::Text(multiHitsConsole);
}

DESCRIBE(UIManager, Component) {
    UNSAVED(multiHitsConsole);
    OPERATIONS(ResetConsole, CopyPart);
}

}

/*
 * Turns a quality into a colour from the catalogue, and paints pips and rays with colours.
 */
#include "game/ui/QualityLook.h"

#include "game/content/Catalogue.h"

namespace game {

engine::Colour QualityColour(Quality quality, float alpha) {
    const auto& colours = Catalogue<QualityColorsSO>("QualityColors");
    // Anything above Legendary takes Legendary's colour.
    const int place = quality == Quality::All ? int(Quality::Common) : std::min(int(quality), int(Quality::Legendary));
    engine::Colour colour = colours.GetColor(Quality(place));
    // Scales the catalogue's own alpha: 0.5 there and 0.35 here give 0.175.
    colour.a *= alpha;
    return colour;
}

void ColourRays(const engine::Object& rays, const engine::Colour& colour) {
    for (const engine::Ref<engine::Image>& ray : rays.GetAllBelow<engine::Image>()) ray->SetColour(colour);
}

void ShowPips(const engine::Object& pips, Quality quality) {
    int place = 0;
    for (const engine::Ref<engine::Object>& pip : pips.Children()) {
        // A quality of 2 lights the pips at 0 and 1.
        pip->SetActive(place++ < int(quality));
        pip->Get<engine::Image>()->SetColour(QualityColour(quality));
    }
}

}

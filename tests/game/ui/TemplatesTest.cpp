/*
 * Builds each template under assets/templates once and checks that the sprites, meshes and texts
 * that it names can be found. It reads the folder itself, so a new template is covered without a
 * change here.
 */
#include "WholeEngine.h"
#include "engine/canvas/Graphics.h"
#include "engine/draw/Renderer.h"
#include "game/ui/FontLabel.h"

using namespace tests;

// Also those that no code opens yet: each knows its components, and what it names exists.
TEST_F(WholeEngine, EveryTemplateCanBeMade) {
    const std::filesystem::path top = "assets/templates";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
        if (entry.path().extension() != ".yaml") continue;
        // The name is the path below the top folder without its ending:
        // assets/templates/kit/Button.yaml becomes kit/Button.
        const std::string name = std::filesystem::relative(entry.path(), top).replace_extension().string();
        try {
            const Ref<Object> made = global<Scenes>().FindTemplate(name);
            // An empty name means that no sprite is wanted; one that is named but doesn't load is
            // the error.
            for (const auto& image : made->GetAllBelow<Image>(true))
                EXPECT_TRUE(image->sprite || image->sprite.Name().empty()) << name << ": " << image->sprite.Name();
            for (const auto& thing : made->GetAllBelow<MeshRenderer>(true))
                EXPECT_TRUE(thing->mesh || thing->mesh.Name().empty()) << name << ": " << thing->mesh.Name();
            for (const auto& label : made->GetAllBelow<game::FontLabel>(true))
                EXPECT_TRUE(label->id.empty() || game::StringManager::Has(label->id))
                    << name << ": there is no text '" << label->id << "'";
        } catch (const std::exception& fault) {
            // Caught for each template, so that one that can't be built doesn't hide the faults of
            // the rest.
            ADD_FAILURE() << fault.what();
        }
    }
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

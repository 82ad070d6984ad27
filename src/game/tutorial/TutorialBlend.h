// Dims all but what a step is about: each part of `shown` stays clear, with the corners that all plates have, and a
// ring stands round the first one. What has no plate, like a rifle in its room, has soft edges. What is `shaded` becomes
// dark even there. It takes no touches.
#pragma once

#include "engine/canvas/Graphics.h"

namespace game {

using namespace engine;

class TutorialBlend : public Graphic {
public:
    // How dark all else becomes within animTime seconds; without parts nothing does, and below 0 there is only the ring.
    // Can be called in each frame.
    void Show(const std::vector<Ref<Rectangle>>& parts, float alpha = 0, float animTime = 0,
              const std::vector<Ref<Rectangle>>& darkParts = {});
    void BeginAnew();  // the next shade comes up from nothing

    void Draw(Brush& brush) override;

    // What lies in the shade is out of focus, and stands as it did when the step began.
    bool enableBlur = false;
    float blur = 1;                  // pixels
    int iterations = 1;              // each makes it twice as soft
    int renderTextureDownScale = 2;  // so many pixels of the screen are one of it, each way

protected:
    void LateFrame() override;

private:
    struct Hole {
        Area area;
        bool isSoft = false, isDark = false;
        bool operator==(const Hole&) const = default;
    };
    Area AreaOf(const Rectangle& part, float widerBy) const;
    void FollowView(bool isStill);
    void TakeView();  // at the frame's end
    void DrawShade(Brush& brush, const Resource<Texture>& picture) const;

    std::vector<Ref<Rectangle>> shown, shaded;
    std::vector<Hole> holes;  // from left to right
    Ref<Group> lesson;        // all that is shown with the shade
    Ref<Rectangle> ring;
    float margin = 6, corner = 12;
    bool isOn = true;  // until the first step
    float darkness = 1;
    Resource<Texture> view;  // what lay behind the shade, out of focus
    bool isViewOld = false;
    DESCRIBED(TutorialBlend)
};

}

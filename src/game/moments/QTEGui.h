// What the close fight shows: the attacker's life from its attack on, a ring around the organ that will be hit, which
// taps fill up to the green mark, the time that is left around that, and the button. Of one that can't be won only the
// life, and why.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Object.h"
#include "game/Precompiled.h"

namespace engine {
class Camera;
class Group;
class Image;
class Label;
class RawImage;
class Rectangle;
}

namespace game {

class NavPointEnemyController;

struct GUIAnimConfig {                                       // of the ring
    float fadeInTime = 0.15f, showAnimsTime = 0.22f;         // seconds until all is there, and until it is gone
    float minSize = 1, maxSize = 1.1f;                       // empty and full
    Colour progressBarNormalColor, progressBarSuccessColor;  // before the green mark, and from there on
    Curve fadeAnim;                                          // how it shrinks to nothing, 0 to 1; evenly when left out
    float aimFollowDamp = 0.2f;                              // seconds by which it trails its target meanwhile
    DESCRIBED(GUIAnimConfig)
};

struct TapButtonConfig {
    float fadeInTime = 0.15f;                 // seconds
    float fadeStartSize = 1.3f, minSize = 1;  // at first, and at last
    Curve sizeAnim{};                         // from the one to the other, 0 to 1; evenly when left out
    float SizeAfter(float seconds) const;
    DESCRIBED(TapButtonConfig)
};

class QTEGui : public Component {
public:
    static constexpr const char* keys[] = {"space", "mouse left", "pad a", "pad right trigger"};  // that tap

    void EnableHPBar(const NavPointEnemyController& enemy);  // until all is hidden
    void ShowQteGUI(bool canBeWon, bool explains = false);
    void HideGUI();             // at once
    void HideMarks();           // all but the enemy's name
    void FadeGUI(bool isLost);  // the ring shrinks away, the button fades
    void ShowTapButtonGUI();
    int TakeTaps();             // since the last frame: on the button, or by a key
    static bool IsKeyTapped();  // in this frame, also when the fight is over

    void SetProgress(float progress, float passProgress);
    void SetTimeLeft(float part);                                       // that has passed
    void Surround(const Ref<Object>& target, const Ref<Camera>& lens);  // until the ring fades
    void Beat();                                                        // a tap
    void UpdateHP(float part);

protected:
    void Created() override;
    void Frame() override;
    void LateFrame() override;  // animal and camera are where they are drawn

private:
    Ref<Object> target;
    Ref<Camera> lens;
    std::optional<Vec3> ringPlace;  // follows it
    Vec3 ringVelocity;

    GUIAnimConfig config;
    TapButtonConfig tapButtonConfig, tapButtonFadeConfig{0.22f, 1, 0.6f};
    Ref<Group> all;
    Ref<Object> enemyPlate;
    Ref<Rectangle> aimHolder;
    Ref<RawImage> ground, rimProgress, successZone, timeLeft;  // rings
    Ref<Image> hpBar, typeIcon;
    Ref<Label> enemyName;
    Ref<Rectangle> tapButton;
    float appeared = 0, tapAppeared = 0;  // so many seconds ago
    float beat = 0;
    float progress = 0;
    float fade = 0;  // for so many seconds
    bool isFading = false;
    Ref<Object> hint;      // how to win
    Ref<Object> hopeless;  // blinks instead when no shot of this rifle can
    float blink = 0;       // seconds: it is seen for 0.3, then gone for as long
    DESCRIBED(QTEGui)
};

}

// What a match adds to the level's display: the time that is left, the player's life, and from where he is hit.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Image;
class Label;
}

namespace game {

class PvPPlayer;

class PvPGUIController : public Component {
public:
    void ShowDamage(const Ref<PvPPlayer>& attacker);
    void HideDamageIndicator();
    void ShowDeath(bool isDown);
    DESCRIBED(PvPGUIController)

protected:
    void Created() override;
    void Frame() override;

private:
    void ShowTime();
    void ShowStanding();
    void ShowLife();
    void ShowAttacker();

    Ref<Label> gameTimer, place, points, health;  // his own
    Ref<Image> hpBar, heart;
    Ref<Object> deathScreen;
    Ref<Label> killer;  // on it, with his cap
    Ref<Image> killerCap;
    std::vector<Ref<Object>> bloodMarks;
    Ref<Object> damageIndicator;  // turned to who has shot
    Ref<PvPPlayer> enemy;
    float indicatorShowTime = 5;  // seconds
    float damageShownFor = 0;     // seconds more
    int shownSeconds = -1;
};

}

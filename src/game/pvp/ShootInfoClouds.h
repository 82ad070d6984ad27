// What the player's shots bring: texts that come one after the other and rise. Their pool stands beside it.
#pragma once

#include "game/Precompiled.h"
#include "game/content/StringData.h"

#include <deque>

namespace game {

class ShootInfoClouds : public Component {
public:
    void Show(const StringData& text) { queuedClouds.push_back(text); }
    DESCRIBED(ShootInfoClouds)

protected:
    void Frame() override;

private:
    std::deque<StringData> queuedClouds;
    double lastTime = -1000;
};

}

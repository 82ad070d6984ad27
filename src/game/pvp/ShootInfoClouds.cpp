#include "game/pvp/ShootInfoClouds.h"

#include "engine/canvas/Rectangle.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

void ShootInfoClouds::Frame() {
    constexpr double pause = 0.75;  // seconds between two of them
    const double now = global<Clock>().time;
    if (queuedClouds.empty() || now - lastTime <= pause) return;
    lastTime = now;
    Start(Rise(queuedClouds.front()));
    queuedClouds.pop_front();
}

Sequence ShootInfoClouds::Rise(StringData text) {
    constexpr float showTime = 3, speed = 24, fadeTime = 0.4f;  // seconds, units a second
    const Ref<Object> line = Copy(cloud, Owner());
    line->GetBelow<StringLabelTMP>()->RefreshText(text);
    const auto place = line->Get<Rectangle>();
    const auto group = line->Get<Group>();
    for (float time = 0; time < showTime; time += FrameTime()) {
        place->Shift({0, speed * time});
        group->SetAlpha(std::min((showTime - time) / fadeTime, 1.0f));
        co_await NextFrame();
    }
    line->Destroy();
}

DESCRIBE(ShootInfoClouds, Component) { FIELDS(cloud); }

}

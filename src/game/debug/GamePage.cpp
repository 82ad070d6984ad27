// How the program stands.
#include "engine/program/Device.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/Global.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameController.h"
#include "game/ui/StringData.h"
#include "game/weapons/Weapon.h"

namespace game {

namespace {

std::string GetDebugString() {
    std::string text;
    const auto add = [&](const std::string& what, const auto& value) {
        if constexpr (std::is_same_v<decltype(value), const bool&>) text += what + (value ? "True" : "False") + "\n";
        else text += what + TextArgument(value).text + "\n";
    };
    const Device& device = global<Device>();
    const std::string size = std::to_string(device.width) + "x" + std::to_string(device.height);
    add("Screen ", size);
    add("Dpi ", TextArgument(device.dotsPerInch).text + " screen res " + size);
    add("IsGlobalTimeActive ", TimeManager::IsGlobalTimeActive());
    for (const Timelines timeline : {Timelines::Global, Timelines::Bullet, Timelines::Enemy, Timelines::QTEPart1})
        add(NameOf(timeline) + " Time ", TimeManager::GetTimeScale(timeline));
    add("GameController.inGameControlActive ", GameController::InGameControlActive());
    add("GameController.backActionEnabled ", GameController::BackActionEnabled());
    add("GameController.phase ", NameOf(GameController::Phase()));
    if (const auto weapon = Weapon::Instance()) add("Weapon.isZoomed ", weapon->IsZoomed());
    add("Global.animationCounter ", global<Global>().GetAnimationCounter());
    add("Global.inputEnabled ", global<Global>().InputEnabled());
    return text;
}

}

void GamePage() { DebugLabel(GetDebugString()); }

}

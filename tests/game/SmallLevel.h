// For scenes of tests: "from: SmallLevel" is a level with all its parts, of which nothing is seen. The player stands at 0
// with a rifle that does no harm.
#pragma once

#include "WholeEngine.h"

namespace tests {

class SmallLevel : public WholeEngine {
protected:
    SmallLevel() {
        WriteFile("templates/SmallLevel", R"(
name: SmallLevel
Level: {}
GameController: {}
PlayerSpawnHelper: {}
MissionProgressController: {}
children:
- {name: Enemies, from: level/Enemies}
- name: Player
  Fighter: {body: ., aim: ., rifle: ., steps: .}
  HeroAim: {}
  FPSController: {}
  PlayerMoveController: {}
  GunController: {}
  QTEManager: {}
  KillCamManager: {killCam: KillCam}
  children:
  - {name: Rifle, from: WeaponPrefab, Animator: {}, Weapon: {weaponAnimator: .}, change: {Upright/GunCameraHolder: {active: no}}}
  - name: KillCam
    Camera: {enabled: no}
    Particles: {playsAtStart: no}
    KillCamSequence: {killCamCamera: ., wake: ., dinoCamera: Beside}
    children: [{name: Beside, active: no}]
- name: Hud
  Rectangle: {}
  GameGUI: {scopeBlendFollow: ScopeBlend}
  MissionGUIController: {flashBG: Flash}
  SurvivalCombo: {enabled: no}
  children:
  - {name: Flash, Rectangle: {}, Image: {}}
  - {name: ScopeBlend, Rectangle: {}, RawImage: {material: scope-blend}, GUIFollow: {}}
)");
    }
};

}

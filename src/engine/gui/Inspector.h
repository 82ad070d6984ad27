// A window with all objects, their components, fields and operations, to look at and to change while the game runs.
#pragma once

namespace engine {

void ShowInspector();

}

// A journey's word for what the backend does.
#pragma once

#include "engine/program/Journey.h"

namespace game {

engine::JourneyWord BackendWord();

}

/*
 * Puts the text into the TextRenderer beside it and leaves its size alone.
 */
#include "game/ui/StringLabel.h"

#include "engine/core/Describe.h"
#include "engine/draw/TextRenderer.h"

namespace game {

DESCRIBE(StringLabel, FontLabel) {}

void StringLabel::ShowText(const StringData& textData) { Owner().Get<TextRenderer>()->text = textData.text; }

}

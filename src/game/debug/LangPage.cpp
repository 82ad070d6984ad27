/*
 * Draws a button for each supported language that switches to it, then one that turns forced
 * English on or off, labelled with what a press will do.
 */
#include "game/content/StringManager.h"
#include "game/debug/DebugPages.h"

namespace game {

void LangPage() {
    for (const TranslationLanguage language : StringManager::supportedLangs)
        if (DebugButton(NameOf(language))) StringManager::SwitchTo(language);
    DebugRow();
    const bool isForced = StringManager::IsEnglishForced();
    if (DebugButton(isForced ? "As the device speaks" : "Force English")) StringManager::ForceEnglish(!isForced);
}

}

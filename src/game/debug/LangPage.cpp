#include "game/debug/DebugPages.h"
#include "game/ui/StringManager.h"

namespace game {

void LangPage() {
    for (const TranslationLanguage language : StringManager::supportedLangs)
        if (DebugButton(NameOf(language))) StringManager::SwitchTo(language);
    DebugRow();
    const bool isForced = StringManager::IsEnglishForced();
    if (DebugButton(isForced ? "As the device speaks" : "Force English")) StringManager::ForceEnglish(!isForced);
}

}

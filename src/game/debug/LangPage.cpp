#include "game/debug/DebugPages.h"
#include "game/ui/StringManager.h"

namespace game {

void LangPage() {
    for (const TranslationLanguage language : StringManager::supportedLangs)
        if (DebugButton(NameOf(language))) StringManager::SwitchTo(language);
}

}

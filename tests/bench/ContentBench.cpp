// Reading what the game ships, at the start and when the language changes.
#include "Bench.h"

#include "engine/core/Engine.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"

using namespace game;

BENCH(Content) {
    Engine engine;
    bench::Report("all tables read", bench::MillisecondsOf([] { GameDataHolder::Init(); }), "ms", 5);

    StringManager::SwitchTo(TranslationLanguage::de);
    bool isGerman = true;
    bench::Report("another language", bench::MillisecondsOf([&] {
                      isGerman = !isGerman;
                      StringManager::SwitchTo(isGerman ? TranslationLanguage::de : TranslationLanguage::ru);
                  }),
                  "ms", 2);
}

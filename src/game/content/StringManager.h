// Every text that the player reads, by id, in the chosen language; English stands in for what it lacks. They are
// written in assets/Texts. A text that is missing, or whose places don't match what it is given, shows as a mark that
// cannot be overlooked.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/core/Type.h"
#include "game/content/StringData.h"
#include "game/foundation/RefList.h"

namespace game {

using namespace engine;

enum class TranslationLanguage { en, pl, de, dk, es, fr, id, it, jp, ko, nl, pt, ru, th, tr, zh, ar, vi };
ENUM_NAMES(TranslationLanguage, en, pl, de, dk, es, fr, id, it, jp, ko, nl, pt, ru, th, tr, zh, ar, vi)

struct StringManager {
    static constexpr TranslationLanguage supportedLangs[] = {
        TranslationLanguage::en, TranslationLanguage::de, TranslationLanguage::es, TranslationLanguage::jp,
        TranslationLanguage::ko, TranslationLanguage::pt, TranslationLanguage::ru, TranslationLanguage::tr};

    static std::string Get(std::string_view id);
    static std::string Get(std::string_view id, const TextArguments& args);
    static StringData GetData(std::string_view id);
    static StringData GetData(std::string_view id, const TextArguments& args);
    static bool Has(std::string_view id);           // in the current language
    static bool IsTranslated(std::string_view id);  // there, and not empty

    static std::string WriteNumber(float number, int decimals);  // "1.50", in each language

    static std::string GetCurrencyName(int costItemID);
    static std::string GetSpriteFormat(int id);  // the tag of an item's icon inside a text
    static std::string GetSpriteFormat(int id, const std::string& suffix);
    static std::string GetHex(const Colour& colour);  // RRGGBBAA
    static std::string ColoredText(const std::string& inputText, const Colour& colour);

    static TranslationLanguage GetCurrentLang();
    static TranslationLanguage GetSystemLang();  // the device's, or English when there is no translation
    static bool HasSystemLangLocalization();     // the device's language is translated, and is not English
    static bool HasLanguage(TranslationLanguage language);
    static void SwitchTo(TranslationLanguage language);  // kept for the next start
    static bool IsEnglishForced();                       // whatever the device speaks
    static void ForceEnglish(bool isForced);
};

// Tells what shows texts that the language has changed.
class ILangUpdatable {
public:
    virtual ~ILangUpdatable() = default;
    virtual void RefreshText() = 0;
};
struct LangChangeHandler {
    static void Register(ILangUpdatable& item);
    static void Unregister(ILangUpdatable& item);
    static void RefreshUI();

    RefList<ILangUpdatable> uiObjects;
    Event<> onRefresh;  // after them: global<LangChangeHandler>().onRefresh.Add(…)
};

}

/*
 * Answers for texts by id from two tables, the current language's and the English one, which
 * Loaded fills on the first request. A look-up tries the current table, then English; the result
 * is copied out, with its places filled by Format when arguments are given, or replaced by a mark.
 * SwitchTo exchanges the current table, stores the choice and then lets LangChangeHandler tell
 * those who registered.
 */
#include "game/content/StringManager.h"

#include "engine/core/Global.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "engine/text/Font.h"
#include "game/content/TSVData.h"
#include "game/foundation/Constants.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>

namespace game {

namespace {

using Texts = std::unordered_map<std::string, StringData>;

// While English is current, both pointers hold the same table, and Get relies on that when it
// compares them. Neither is null once Loaded has run.
struct State {
    std::shared_ptr<const Texts> english, strings;
    TranslationLanguage currentLangId = TranslationLanguage::en;
    bool forceEnglish = false;
};

std::string CodeOf(TranslationLanguage language) { return std::string(EnumNames(language)[int(language)].name); }

// The first row of an id wins, later ones are passed over. A missing file ends like one without
// texts: a fault in the log and an empty table, not null, so that look-ups simply find nothing.
std::shared_ptr<const Texts> LoadTranslation(TranslationLanguage language) {
    auto texts = std::make_shared<Texts>();
    const std::string file = "Raw/Translations - " + CodeOf(language);
    const auto table = TSVData::GetDataFromTSVFile(file, 0, 1);
    if (table) texts->reserve(table->Count());
    if (table)
        for (const TSVRow& row : *table) {
            const std::string id(row.GetText("string_id"));
            if (id.empty()) continue;
            const auto [text, isNew] = texts->try_emplace(id);
            if (isNew) row.Read({{"string", text->second.text}, {"size_mod", text->second.sizeMod}});
        }
    if (texts->empty()) global<Log>().Fault("there are no texts in '" + file + "'");
    return texts;
}

// english must be set before SwitchTo is called, because SwitchTo asks Loaded again and only the
// early return ends that circle. The stored language is read over wanted and so beats the
// device's; ParseCell leaves wanted alone when the stored text is no language.
State& Loaded() {
    State& state = global<State>();
    if (state.english) return state;
    state.english = state.strings = LoadTranslation(TranslationLanguage::en);
    const auto& settings = global<Settings>();
    state.forceEnglish = settings.GetInt("ForcedEn") == 1;
    TranslationLanguage wanted = state.forceEnglish ? TranslationLanguage::en : StringManager::GetSystemLang();
    ParseCell(settings.GetText("Lang"), wanted);
    StringManager::SwitchTo(wanted);
    return state;
}

const StringData* Find(const Texts& texts, std::string_view id) {
    const auto found = texts.find(std::string(id));
    return found == texts.end() ? nullptr : &found->second;
}

// The text in the current language, else in English.
const StringData* Find(std::string_view id) {
    // The pointer leads into a table that the state holds. A switch of language can free that
    // table, so it must not be kept beyond one.
    const State& state = Loaded();
    const StringData* text = Find(*state.strings, id);
    return text && !text->text.empty() ? text : Find(*state.english, id);
}

constexpr const char* unfilledMark = "#FOARGH";
std::string MissingMark(std::string_view id) { return "ARGH%" + std::string(id) + "%"; }

// None when a place has no argument or a brace stands alone; a brace of the text's own is written twice.
std::optional<std::string> Format(const std::string& text, const TextArguments& args) {
    // With the arguments 3 and 8, "{0} of {1}" becomes "3 of 8", while "{{0}}" becomes "{0}".
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c != '{' && c != '}') result += c;
        else if (i + 1 < text.size() && text[i + 1] == c) result += text[++i];
        else {
            const auto end = text.find('}', i);
            std::size_t place = 0;
            // An unsigned place refuses {-1}, and {} holds no number. With two arguments {2} is
            // already beyond the last.
            if (c == '}' || end == text.npos || !ParseCell(std::string_view(text).substr(i + 1, end - i - 1), place) ||
                place >= args.size())
                return {};
            result += args[place].text;
            i = end;
        }
    }
    return result;
}

}

// The general format drops trailing zeros, so 1.5 stays "1.5"; from ten million on it turns to an
// exponent, "1e+07".
TextArgument::TextArgument(float number) {
    char digits[64];
    constexpr int precision = 7;  // further ones are only what rounding leaves
    text.assign(digits, std::to_chars(digits, std::end(digits), number, std::chars_format::general, precision).ptr);
}

// to_chars knows no locale, which keeps the point in each language. The longest float has 39
// digits before the point, so with a sign the 64 characters leave room for 23 decimals.
std::string StringManager::WriteNumber(float number, int decimals) {
    char digits[64];
    return {digits, std::to_chars(digits, std::end(digits), number, std::chars_format::fixed, decimals).ptr};
}

// Without arguments the text does not pass through Format: places and doubled braces come out as
// they are written.
std::string StringManager::Get(std::string_view id) { return GetData(id).text; }
std::string StringManager::Get(std::string_view id, const TextArguments& args) {
    const StringData* text = Find(id);
    if (!text) return MissingMark(id);
    if (const auto filled = Format(text->text, args)) return *filled;
    const State& state = Loaded();
    // An equal pointer shows that the entry came from the English table. The mark then names the
    // id, so that a bad English text isn't taken for a bad translation.
    const bool standsIn = state.strings != state.english && text == Find(*state.english, id);
    return standsIn ? "FOARGH%" + std::string(id) + "%" : unfilledMark;
}

StringData StringManager::GetData(std::string_view id) {
    const StringData* text = Find(id);
    return text ? *text : MissingMark(id);
}

StringData StringManager::GetData(std::string_view id, const TextArguments& args) {
    const StringData* text = Find(id);
    if (!text) return MissingMark(id);
    return {Format(text->text, args).value_or(unfilledMark), text->sizeMod};
}

// Neither of these two falls back to English. An id whose text is empty counts for Has, but not
// for IsTranslated.
bool StringManager::Has(std::string_view id) { return Find(*Loaded().strings, id); }
bool StringManager::IsTranslated(std::string_view id) {
    const StringData* text = Find(*Loaded().strings, id);
    return text && !text->text.empty();
}

std::string StringManager::GetCurrencyName(int costItemID) {
    switch (costItemID) {
    case Constants::DIAMOND_ID: return Get("diamonds_id");
    case Constants::GOLD_ID: return Get("gold_id");
    default: return "#ARGH";
    }
}

std::string StringManager::GetSpriteFormat(int id) { return "<sprite=" + std::to_string(id) + ">"; }
std::string StringManager::GetSpriteFormat(int id, const std::string& suffix) {
    return "<sprite name=icon_" + std::to_string(id) + suffix + ">";
}

std::string StringManager::GetHex(const Colour& colour) {
    std::string text;
    for (const float part : {colour.r, colour.g, colour.b, colour.a}) {
        // Clamping keeps level within 0 to 255, so both digits stay inside the string. A part of
        // 0.2 gives 51, which is 3 * 16 + 3 and is written "33".
        const int level = RoundToInt(Clamp(part, 0, 1) * 255);
        text += "0123456789ABCDEF"[level / 16];
        text += "0123456789ABCDEF"[level % 16];
    }
    return text;
}

std::string StringManager::ColoredText(const std::string& inputText, const Colour& colour) {
    return "<color=#" + GetHex(colour) + ">" + inputText + "</color>";
}

TranslationLanguage StringManager::GetCurrentLang() { return Loaded().currentLangId; }

// The device's "ja" is called jp here. A language that has a name in the enum but isn't among
// supportedLangs, such as pl, becomes English.
TranslationLanguage StringManager::GetSystemLang() {
    std::string language = global<Device>().language;
    if (language == "ja") language = "jp";
    auto known = TranslationLanguage::en;
    return ParseCell(language, known) && HasLanguage(known) ? known : TranslationLanguage::en;
}

bool StringManager::HasSystemLangLocalization() { return GetSystemLang() != TranslationLanguage::en; }

bool StringManager::HasLanguage(TranslationLanguage language) {
    return std::ranges::find(supportedLangs, language) != std::end(supportedLangs);
}

// An unsupported language becomes English. The table is loaded only on a real change, but the
// setting and TextLanguage are written each time, since the first call from Loaded may well ask
// for the English that is already there.
void StringManager::SwitchTo(TranslationLanguage language) {
    State& state = Loaded();
    if (!HasLanguage(language)) language = TranslationLanguage::en;
    auto& settings = global<Settings>();
    const bool isChanged = language != state.currentLangId;
    if (isChanged) {
        state.currentLangId = language;
        state.strings = language == TranslationLanguage::en ? state.english : LoadTranslation(language);
    }
    settings.SetText("Lang", CodeOf(language));
    global<TextLanguage>().code = language == TranslationLanguage::jp ? "ja" : CodeOf(language);
    global<TextLanguage>().englishNames.clear();
    // The gun numbers must run from 0 without a gap, as the first missing id ends the loop. Only
    // Turkish fills the list; for others it stays cleared.
    for (int gun = 0; const StringData* name = Find(*state.english, "gunName_" + std::to_string(gun)); ++gun)
        if (language == TranslationLanguage::tr) global<TextLanguage>().englishNames.push_back(name->text);
    // This comes last, so that whoever refreshes now already reads the new table and code.
    if (isChanged) LangChangeHandler::RefreshUI();
}

bool StringManager::IsEnglishForced() { return Loaded().forceEnglish; }

void StringManager::ForceEnglish(bool isForced) {
    State& state = Loaded();
    if (isForced == state.forceEnglish) return;
    // Set before SwitchTo, whose refresh may ask IsEnglishForced. Lifting the force leads to the
    // device's language, not to the one chosen earlier.
    state.forceEnglish = isForced;
    SwitchTo(isForced ? TranslationLanguage::en : GetSystemLang());
    global<Settings>().SetInt("ForcedEn", isForced);
}

void LangChangeHandler::Register(ILangUpdatable& item) { global<LangChangeHandler>().uiObjects.Add(item); }

void LangChangeHandler::Unregister(ILangUpdatable& item) { global<LangChangeHandler>().uiObjects.Remove(item); }

void LangChangeHandler::RefreshUI() {
    auto& handler = global<LangChangeHandler>();
    handler.uiObjects.ForEach("change of language", [](ILangUpdatable& item) { item.RefreshText(); });
    handler.onRefresh.Raise();
}

}

/*
 * Turns prize bands into label text and fills the parts of a band's row or card. The two writers
 * of prizes parse each reward key into an item and build their line through AddPrize, which joins
 * number and sign. ShowBand combines WritePlaces and WritePrizes with colours chosen by the band's
 * order.
 */
#include "game/modes/PrizeLook.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

bool IsCrate(int item) { return Constants::GetLootboxOfItem(item) != 0; }

void AddPrize(std::string& text, int item, const std::string& number) {
    // The gap goes only between prizes, so the first one starts without it.
    if (!text.empty()) text += "  ";
    if (!number.empty()) text += StringManager::ColoredText(number, ItemColour(item));
    const std::string sign = StringManager::GetSpriteFormat(item);
    text += IsCrate(item) ? "<size=160%>" + sign + "</size>" : sign;
}

}

std::string WritePlaces(const PrizeData& band) {
    // Positions count from 0 and shown places from 1: minPos 1 with maxPos 9 gives "2-10".
    const std::string first = std::to_string(band.minPos + 1);
    // A maxPos of -1 means no lower end, as in "11+" for minPos 10. It must be tested before the
    // next line, which would take it for a single place.
    if (band.maxPos == -1) return first + "+";
    return band.maxPos <= band.minPos ? first : first + "-" + std::to_string(band.maxPos + 1);
}

std::string WritePrizes(const PrizeAmounts& prizes, Digits digits) {
    std::string text;
    for (const auto& [key, amount] : prizes) {
        const int item = PlayfabPrizeLeaderboard::ParseReward(key);
        // Crates are kept whatever their amount; other items need a positive one.
        if (amount <= 0 && !IsCrate(item)) continue;
        const std::string number = digits == Digits::Plain ? std::to_string(amount) : ToStringCurrency(amount);
        AddPrize(text, item, amount == 1 && IsCrate(item) ? "" : number);
    }
    return text;
}

std::string WriteRowPrizes(const PrizeAmounts& prizes, int counted, int shown) {
    std::string text;
    int order = 0;
    for (const auto& [key, amount] : prizes) {
        if (order == shown) break;
        // The order advances before the amount is tested, so a prize with no amount still uses up
        // one of the shown places. With counted 1 and shown 3, the first prize may have a number
        // and the next two are signs alone.
        const std::string number = order++ < counted ? ToStringCurrency(amount) : "";
        if (amount > 0) AddPrize(text, PlayfabPrizeLeaderboard::ParseReward(key), number);
    }
    return text + "<size=160%> </size>";  // as high as a line with a crate, so that all rows' numbers stand level
}

bool IsOwnBand(const std::string& board, const PrizeData& band) {
    const auto own = PlayfabPrizeLeaderboard::GetPlayer(board);
    // A player without an entry, or with a score of 0, belongs to no band.
    return own && own->score > 0 && band.IsRewaredPosition(own->position);
}

void ShowBand(const Object& shown, const PrizeData& band, int order) {
    static constexpr const char* colours[] = {"prize", "silver", "bronze"};
    const bool isBest = order == 0, hasColour = order < int(std::size(colours));
    const Ref<Image> cup = shown.FindChild("Cup")->Get<Image>();
    cup->SetSprite(Resource<Sprite>(isBest ? "icons/trophy" : "icons/medal"));
    // White leaves the trophy in its sprite's own colours. Orders 1 and 2 tint the medal, and from
    // 3 on it is quiet.
    cup->SetColour(isBest ? Colour{1, 1, 1, 1} : NamedColour(hasColour ? colours[order] : "quietText"));
    const Ref<StringLabelTMP> places = shown.FindChild("Places")->Get<StringLabelTMP>();
    places->RefreshText(WritePlaces(band));
    places->SetColor(NamedColour(hasColour ? colours[order] : "text"));
    shown.FindChild("Prizes")->Get<StringLabelTMP>()->RefreshText(WritePrizes(band.prizes, Digits::Plain));
}

}

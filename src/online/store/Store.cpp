/*
 * Plays a store whose purchases are kept in the settings. Open comes first: it sets the products
 * and queues again what is unconfirmed or owned. Buy writes a purchase down before queuing its
 * news in due, Tell raises purchased when the time has come, and Confirm strikes the transaction
 * from the waiting list.
 */
#include "online/store/Store.h"

#include "engine/core/Settings.h"
#include "engine/program/Device.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace online {

using namespace engine;

namespace {

// A store has a memory of its own. This one keeps what was bought among the program's settings, a line for each
// purchase: "transaction product". Who pays must find it there whatever happens next.
constexpr const char *waitingKey = "TestStoreWaiting", *ownedKey = "TestStoreOwned";

using Line = std::pair<std::string, std::string>;

std::vector<Line> Read(const char* key) {
    std::vector<Line> lines;
    std::string text = global<Settings>().GetText(key);
    for (std::size_t end = 0; (end = text.find('\n')) != std::string::npos; text.erase(0, end + 1)) {
        // The first space parts the two, so a transaction can't contain one. A line without a
        // space is skipped, for npos is greater than end.
        const std::size_t gap = text.find(' ');
        if (gap < end) lines.emplace_back(text.substr(0, gap), text.substr(gap + 1, end - gap - 1));
    }
    return lines;
}

void Write(const char* key, const std::vector<Line>& lines) {
    std::string text;
    for (const auto& [transaction, product] : lines) text += transaction + " " + product + "\n";
    global<Settings>().SetText(key, text);
    global<Settings>().Finish();
}

double Now() { return global<Clock>().realTime; }

}

void Store::BeTest(const std::string& answer) {
    static constexpr const char* words[] = {"test", "late", "never", "twice", "restart", "refused"};
    const auto found = std::ranges::find(words, answer);
    if (found == std::end(words)) throw std::runtime_error("the store can't be '" + answer + "'");
    isTest = true;
    // The index becomes the enum's value, so the words must keep the order of Answers.
    answers = Answers(found - std::begin(words));
}

void Store::Open(std::vector<Product> sold) {
    products = std::move(sold);
    due.clear();
    open.Begin();
    std::vector<Line> told = Read(waitingKey);
    // A lasting product stands in both lists until it is confirmed, and is told once. Afterwards
    // the owned list still brings it back at each opening.
    for (const Line& line : Read(ownedKey))
        if (std::ranges::find(told, line) == told.end()) told.push_back(line);
    for (const auto& [transaction, product] : told)
        due.push_back({{transaction, product, "{}"}, Now() + open.answerTime});
}

const Store::Product* Store::Find(const std::string& productId) const {
    const auto found = std::ranges::find(products, productId, &Product::id);
    return found == products.end() ? nullptr : &*found;
}

std::string Store::GetPrice(const std::string& productId) const {
    const Product* product = Find(productId);
    if (!product) return "";
    const std::string& language = global<Device>().language;
    const bool isInEuro = language == "de" || language == "es" || language == "fr" || language == "it";
    char text[32];
    std::snprintf(text, sizeof(text), isInEuro ? "%.2f" : "$%.2f", double(product->price));
    std::string price = text;
    if (isInEuro) {
        // 4.99 becomes "4,99 €", with a space that doesn't break the line.
        std::ranges::replace(price, '.', ',');
        price += "\u00A0€";
    }
    return price;
}

void Store::Buy(const std::string& productId) {
    const Product* product = Find(productId);
    if (!product || !IsSelling() || answers == Answers::Never) return;
    if (answers == Answers::Refused) return failed.Raise(cardRefused);
    std::vector<Line> waiting = Read(waitingKey), owned = Read(ownedKey);
    // A lasting product whose purchase is still unconfirmed isn't sold a second time.
    if (!product->isConsumable && std::ranges::find(waiting, productId, &Line::second) != waiting.end()) return;
    const int number = global<Settings>().GetInt("TestStoreCount") + 1;
    global<Settings>().SetInt("TestStoreCount", number);
    const std::string transaction = "test-" + std::to_string(number);
    waiting.emplace_back(transaction, productId);
    if (!product->isConsumable) {
        owned.emplace_back(transaction, productId);
        Write(ownedKey, owned);
    }
    Write(waitingKey, waiting);
    // The purchase is saved but not queued, so the next Open is the first to tell of it.
    if (answers == Answers::AfterRestart) return;
    // Twice tells the same transaction after 0.5 and 1.5 seconds, so listeners have to cope with a
    // repeat.
    for (int told = 0; told < (answers == Answers::Twice ? 2 : 1); ++told)
        due.push_back({{transaction, productId, "{}"}, Now() + (answers == Answers::Late ? 10 : 0.5) + told});
}

// The owned list stays as it is. An unknown transaction changes nothing.
void Store::Confirm(const std::string& transaction) {
    std::vector<Line> waiting = Read(waitingKey);
    std::erase_if(waiting, [&](const Line& line) { return line.first == transaction; });
    Write(waitingKey, waiting);
}

void Store::Tell() {
    if (!open.HasSucceeded()) return;
    // Due purchases are taken out of the queue before anyone hears of them, since a listener may
    // call Buy or Open and so change due during the loop.
    std::vector<Due> told;
    for (const Due& purchase : due)
        if (Now() >= purchase.at) told.push_back(purchase);
    std::erase_if(due, [](const Due& purchase) { return Now() >= purchase.at; });
    for (const Due& purchase : told) purchased.Raise(purchase.purchase);
}

}

// The platform's store. A game that is built from its sources has none. The test store sells everything without money,
// and answers as tests wish: at once, late, never, twice, or only after the next start.
#pragma once

#include "engine/core/Event.h"
#include "online/Attempt.h"

#include <string>
#include <vector>

namespace online {

struct Store {
    struct Product {
        std::string id;   // as the game names it
        std::string sku;  // as the store does
        float price = 0;  // dollars
        bool isConsumable = true;
    };
    struct Purchase {
        std::string transaction;  // told once for each purchase, and again until the game confirms it
        std::string productId;
        std::string receipt;
    };
    enum class Answers { AtOnce, Late, Never, Twice, AfterRestart, Refused };

    Attempt open;
    bool isTest = false;
    Answers answers = Answers::AtOnce;
    void BeTest(const std::string& answer);  // test, late, never, twice, restart or refused; throws for another word

    engine::Event<Purchase> purchased;
    static constexpr int cardRefused = 4;
    engine::Event<int> failed;  // why, as the store numbers it

    // Tells every purchase that was never confirmed, and again what was bought for good.
    void Open(std::vector<Product> sold);
    bool IsSelling() const { return isTest && open.HasSucceeded(); }
    std::string GetPrice(const std::string& productId) const;  // in the player's money; empty for an unknown one
    void Buy(const std::string& productId);                    // the player has agreed
    void Confirm(const std::string& transaction);              // the player has what was bought, and it is saved

    void Tell();  // each frame, what is due

private:
    const Product* Find(const std::string& productId) const;
    struct Due {
        Purchase purchase;
        double at = 0;
    };
    std::vector<Product> products;
    std::vector<Due> due;
};

}

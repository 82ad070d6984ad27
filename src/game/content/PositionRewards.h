// What a place in the survival or extermination ranking gives. The windows show the bands of the server.
#pragma once

#include "game/content/TSVData.h"

#include <array>

namespace game {

struct PositionRewards {
    struct Item {
        int id = 0, amount = 0;
    };
    int id = 0;
    int tier = 0;  // survival only
    int minPosition = 0, maxPosition = 0;
    std::array<Item, 4> items;

    void LoadData(const TSVRow& row) {
        row.Read({{"id", id}, {"tier_id", tier}, {"position_min", minPosition}, {"position_max", maxPosition}});
        for (std::size_t i = 0; i < items.size(); ++i) {
            const std::string item = "item" + std::to_string(i + 1);
            row.Read({{item + "_id", items[i].id}, {item + "_amount", items[i].amount}});
        }
    }
};

}

#include "game/foundation/ResetHandler.h"

#include "engine/core/Global.h"
#include "game/foundation/TimeManager.h"

namespace game {

namespace {

struct ResetList {
    std::vector<Ref<IReset>> items;
    std::size_t next = 0;  // of the pass under way
};

}

void ResetHandler::Register(IReset& item) { global<ResetList>().items.emplace_back(item); }

void ResetHandler::Unregister(IReset& item) {
    auto& [items, next] = global<ResetList>();
    const auto found = std::find(items.begin(), items.end(), Ref<IReset>(item));
    if (found == items.end()) return;
    if (std::size_t(found - items.begin()) < next) --next;
    items.erase(found);
}

void ResetHandler::ResetAll() {
    TimeManager::ResetToDefault();
    auto& [items, next] = global<ResetList>();
    std::erase_if(items, [](const Ref<IReset>& item) { return !item; });
    for (next = 0; next < items.size();) {
        const Ref<IReset> item = items[next++];
        if (!item) continue;
        try {
            item->ResetToDefault();
        } catch (...) {
            ReportFault(dynamic_cast<const Target&>(*item).GetKeeper(), "level reset");
        }
    }
}

}

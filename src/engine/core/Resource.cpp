#include "engine/core/Resource.h"

#include "engine/core/Log.h"

#include <map>
#include <typeindex>

namespace engine {

namespace {

struct LoadedResources {
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<void>> byName;  // none when missing or faulty
};

}

std::shared_ptr<void> FindResource(const std::type_info& type, const std::string& name,
                                   std::shared_ptr<void> (*load)(const std::string& name)) {
    auto& known = global<LoadedResources>().byName;
    const std::pair key(std::type_index(type), name);
    if (const auto found = known.find(key); found != known.end()) return found->second;
    std::shared_ptr<void> made;
    try {
        made = load(name);
        if (!made) global<Log>().Write("no resource '" + name + "'");
    } catch (const std::exception& error) {
        global<Log>().Fault(error.what());
    }
    return known[key] = made;
}

}

#include "engine/core/Resource.h"

#include "engine/core/Log.h"
#include "engine/core/MadeOnce.h"

#include <typeindex>

namespace engine {

namespace {

using LoadedResources = MadeOnce<std::pair<std::type_index, std::string>, std::shared_ptr<void>>;

}

std::shared_ptr<void> FindResource(const std::type_info& type, const std::string& name,
                                   std::shared_ptr<void> (*load)(const std::string& name)) {
    return global<LoadedResources>().Get({type, name}, [&] {
        std::shared_ptr<void> made;
        try {
            made = load(name);
            if (!made) global<Log>().Write("no resource '" + name + "'");
        } catch (const std::exception& error) {
            global<Log>().Fault(error.what());
        }
        return made;
    });
}

}

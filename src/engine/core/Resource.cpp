/*
 * Loads a resource on first request and shares it from then on, kept by type and name together, so
 * that two types may use the same name.
 */
#include "engine/core/Resource.h"

#include "engine/core/Asking.h"
#include "engine/core/Log.h"
#include "engine/core/MadeOnce.h"

#include <cxxabi.h>
#include <typeindex>

namespace engine {

namespace {

using LoadedResources = MadeOnce<std::pair<std::type_index, std::string>, std::shared_ptr<void>>;

std::string NameOf(const std::type_info& type) {  // "Texture"
    // The demangled name is allocated with malloc, hence free.
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      &std::free);
    const std::string name = full ? full.get() : type.name();
    // Without a colon rfind gives npos, and npos + 1 is 0: the whole name.
    return name.substr(name.rfind(':') + 1);
}

}

std::shared_ptr<void> FindResource(const std::type_info& type, const std::string& name,
                                   std::shared_ptr<void> (*load)(const std::string& name)) {
    return global<LoadedResources>().Get({type, name}, [&] {
        std::shared_ptr<void> made;
        try {
            made = load(name);
            if (!made) global<Log>().Write(Asking::Who() + "there is no " + NameOf(type) + " '" + name + "'");
        } catch (const std::exception& error) {
            // Swallowing the error leaves `made` empty, and MadeOnce keeps that: later requests
            // get the empty pointer without another load or message.
            global<Log>().Fault(Asking::Who() + error.what());
        }
        return made;
    });
}

}

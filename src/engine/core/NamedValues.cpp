/*
 * Finds a line by name in the data file of its type, which is read on first use and then kept in
 * Files, so a pointer handed out relies on the file staying there.
 */
#include "engine/core/NamedValues.h"

#include "engine/core/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/MadeOnce.h"

namespace engine {

namespace {

using Files = MadeOnce<std::string, std::shared_ptr<const Value>>;

}

const Value* FindNamedValue(const std::string& type, const std::string& name) {
    // A file that does not exist is kept as an empty pointer, and is not looked for again.
    const auto file = global<Files>().Get(type, [&]() -> std::shared_ptr<const Value> {
        auto text = global<Assets>().ReadYaml("data/" + type);
        return text ? std::make_shared<const Value>(std::move(*text)) : nullptr;
    });
    return file ? file->Find(name) : nullptr;
}

Colour NamedColour(const std::string& name) {
    const Value* value = FindNamedValue("Colour", name);
    // A line whose text is no colour counts as missing too.
    if (const auto colour = value ? Colour::Parse(value->text) : std::nullopt) return *colour;
    global<Log>().Fault("there is no colour '" + name + "'");
    return {};
}

}

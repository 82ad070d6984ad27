// What a thread is just reading that may name other files: the log line of one that is missing begins with it.
// For the engine's readers.
#pragma once

#include <functional>
#include <string>

namespace engine {

class Asking {
public:
    explicit Asking(std::function<std::string()> who);  // "scenes/Yard.yaml:3: ", worked out only when it is wanted
    ~Asking();
    Asking(const Asking&) = delete;
    Asking& operator=(const Asking&) = delete;

    static std::string Who();  // empty when nobody reads

private:
    const std::function<std::string()> who;
    const Asking* outer;
};

}

// Starts an engine with tables written by the test.
#pragma once

#include "EngineTest.h"

namespace tests {

class ContentTest : public EngineTest {
protected:
    void WriteTable(const std::string& name, const std::string& text) const {
        const auto path = folder / (name + ".txt");
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
};

}

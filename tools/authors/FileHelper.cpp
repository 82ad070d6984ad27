#include "authors/FileHelper.h"

#include "engine/core/SafeFile.h"
#include "engine/program/Device.h"

#include <filesystem>
#include <fstream>

namespace authors {

std::string InFolder(const std::string& file) {
    return (std::filesystem::path(engine::global<engine::Device>().folder) / file).string();
}

std::optional<std::string> ReadAllText(const std::string& path) { return engine::ReadFile(path); }

void WriteAllText(const std::string& path, const std::string& text) {
    const std::string fresh = path + ".new";
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream file(fresh, std::ios::binary);
    file << text;
    file.close();
    if (!file) {
        std::filesystem::remove(fresh);
        throw std::runtime_error("can't write " + path);
    }
    std::filesystem::rename(fresh, path);
}

void RequireFileName(const std::string& name) {
    if (name.empty() || name.front() == '.' || name.find_first_of(std::string_view("/\\\0", 3)) != name.npos)
        throw std::runtime_error("'" + name + "' is no name for a file");
}

}

/*
 * Turns PNG or JPEG bytes in memory into four-channel pixels, and writes such pixels to a PNG
 * file; both throw when stb can't do it.
 */
#include "engine/draw/Texture.h"

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#include <stb/stb_image.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace engine {

Pixels ReadPicture(std::string_view file) {
    int width = 0, height = 0, parts = 0;
    const auto* bytes = reinterpret_cast<const stbi_uc*>(file.data());
    // Asking for 4 channels gives four bytes a pixel whatever the file holds, as the copy below
    // needs; the pointer frees stb's memory also on a throw.
    const std::unique_ptr<stbi_uc, void (*)(void*)> read(
        stbi_load_from_memory(bytes, int(file.size()), &width, &height, &parts, 4), &stbi_image_free);
    if (!read) throw std::runtime_error(std::string("no readable picture: ") + stbi_failure_reason());
    Pixels pixels(width, height);
    std::memcpy(pixels.bytes.data(), read.get(), pixels.bytes.size());
    return pixels;
}

void SavePicture(const Pixels& pixels, const std::string& file) {
    // A bare file name has no folder to make.
    if (const auto folder = std::filesystem::path(file).parent_path(); !folder.empty())
        std::filesystem::create_directories(folder);
    if (!stbi_write_png(file.c_str(), pixels.width, pixels.height, 4, pixels.bytes.data(), pixels.width * 4))
        throw std::runtime_error("can't write the picture " + file);
}

}

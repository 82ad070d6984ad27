/*
 * Gives downloaded bundles their place on the disk and reads assets out of them. Each version is a
 * file of its own in its bundle's folder, and Keep moves a finished download there after checking
 * it. A loaded bundle holds only its path and the names of its assets; LoadAsset puts both into a
 * template name, by which ReadAsset later finds the file and the asset.
 */
#include "authors/bundles/BundleCache.h"

#include "authors/FileHelper.h"
#include "engine/core/Scenes.h"

#include <zlib.h>

#include <filesystem>

namespace authors {

namespace paths = std::filesystem;

namespace {

constexpr const char* prefix = "bundle";

// "<file>:<asset>"
std::optional<Value> ReadAsset(const std::string& name) {
    // The last colon separates them, as a path may have one itself: "C:/b/3.yaml:Gun" gives
    // "C:/b/3.yaml" and "Gun".
    const auto colon = name.rfind(':');
    const Value all = ParseYaml(ReadAllText(name.substr(0, colon)).value_or(""));
    const Value* asset = all.Find(name.substr(colon + 1));
    return asset ? std::optional(*asset) : std::nullopt;
}

}

std::string BundleCache::NameOf(const std::string& id) {
    const std::string name = EncodeForWeb(id);  // "guns/common" is one name
    RequireFileName(name);
    return name;
}

// Version 3 of "gun" lies at bundles/gun/3.yaml, so versions can be kept side by side.
std::string BundleCache::PathOf(const std::string& id, int version) {
    return InFolder("bundles/" + NameOf(id) + "/" + std::to_string(version) + ".yaml");
}

bool BundleCache::Has(const std::string& id, int version) { return paths::exists(PathOf(id, version)); }

void BundleCache::Remove(const std::string& id, int version) { paths::remove(PathOf(id, version)); }

void BundleCache::Clear() { paths::remove_all(InFolder("bundles")); }

bool BundleCache::IsReady() {
    std::error_code ignored;
    return paths::is_directory(InFolder(""), ignored);
}

// Without the folder the iterator is at its end at once and the size is 0.
std::uintmax_t BundleCache::Size() {
    std::uintmax_t size = 0;
    std::error_code ignored;
    for (const auto& file : paths::recursive_directory_iterator(InFolder("bundles"), ignored))
        if (file.is_regular_file(ignored)) size += file.file_size(ignored);
    return size;
}

std::string BundleCache::Keep(const AssetBundleInfo& info, const std::string& downloaded) {
    const std::string text = ReadAllText(downloaded).value_or("");
    if (info.crc != 0 && crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size()) != info.crc) {
        // Removed so that the next download starts afresh and doesn't go on from wrong bytes.
        paths::remove(downloaded);
        return "its checksum is wrong";
    }
    paths::rename(downloaded, PathOf(info.id, info.version));
    return "";
}

AssetBundle AssetBundle::Load(const std::string& file) {
    const auto text = ReadAllText(file);
    if (!text) throw std::runtime_error("No local bundle");
    if (text->empty()) throw std::runtime_error("Empty local data");
    return {file, ParseYaml(*text).names};
}

Ref<Object> AssetBundle::LoadAsset(const std::string& name) const {
    // Unknown names end here, so the caller can fall back on the game's own assets.
    if (std::ranges::find(names, name) == names.end()) return nullptr;
    global<TemplateMakers>().byPrefix[prefix] = &ReadAsset;
    return global<Scenes>().FindTemplate(prefix + (":" + file) + ":" + name);
}

}

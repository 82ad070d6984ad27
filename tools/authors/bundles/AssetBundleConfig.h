// What can be downloaded: the list of bundles, a JSON document.
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Type.h"

namespace authors {

using namespace engine;

struct AssetBundleInfo {
    std::string id;
    int version = 0;
    std::string url;  // else it lies under the list's
    int sizeInKB = 0;
    unsigned crc = 0;  // CRC-32 of its file; 0 when nobody has worked it out
    std::vector<std::string> tags;
    std::optional<std::vector<std::string>> deps;  // bundles that it needs
    bool isLocal = false;                          // it comes with the program, in AssetBundles/LocalBundles
    DESCRIBED(AssetBundleInfo)
};

struct AssetBundleConfig {
    std::string mainUrl;
    Dictionary<std::string, AssetBundleInfo> bundleInfos;
    int configVersion = 0;
    int minimalConfigVersion = 0;  // an older list must not be used any more

    std::string GetUrl(const std::string& id) const;
    void MergeWith(const AssetBundleConfig& other);  // a bundle's newer entry holds
    std::string ToJson() const;
    static std::optional<AssetBundleConfig> FromJson(std::string_view json);  // none when it is faulty
    DESCRIBED(AssetBundleConfig)
};

}

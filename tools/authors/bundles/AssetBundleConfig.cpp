#include "authors/bundles/AssetBundleConfig.h"

#include "authors/bundles/BundleCache.h"
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"

namespace authors {

DESCRIBE(AssetBundleInfo) { FIELDS(id, version, url, sizeInKB, crc, tags, deps, isLocal); }
DESCRIBE(AssetBundleConfig) { FIELDS(mainUrl, bundleInfos, configVersion, minimalConfigVersion); }

std::string AssetBundleConfig::GetUrl(const std::string& id) const {
    const AssetBundleInfo* info = bundleInfos.Find(id);
    return info && !info->url.empty() ? info->url : mainUrl + "/" + id;
}

void AssetBundleConfig::MergeWith(const AssetBundleConfig& other) {
    mainUrl = other.mainUrl;
    for (const auto& [id, info] : other.bundleInfos)
        if (const AssetBundleInfo* known = bundleInfos.Find(id); !known || known->version <= info.version)
            bundleInfos[id] = info;
    configVersion = other.configVersion;
    minimalConfigVersion = other.minimalConfigVersion;
}

std::string AssetBundleConfig::ToJson() const { return Save(*this, true); }

std::optional<AssetBundleConfig> AssetBundleConfig::FromJson(std::string_view json) {
    try {
        if (ParseJson(json).kind != Value::Named) return {};
        AssetBundleConfig config;
        Restore(config, json);
        for (auto& [id, info] : config.bundleInfos) {
            BundleCache::NameOf(id);  // throws for one that would lead out of the cache
            info.id = id;
        }
        return config;
    } catch (const std::exception&) {
        return {};
    }
}

}

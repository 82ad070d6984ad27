// Bundles that were downloaded: a file for each version, in a folder for each bundle. A bundle's file is written like a
// scene's; it holds a template under each of its assets' names.
#pragma once

#include "authors/bundles/AssetBundleConfig.h"
#include "engine/core/Object.h"
#include "engine/web/Web.h"

namespace authors {

struct BundleCache {
    static std::string NameOf(const std::string& id);  // as a file; throws when it would lead elsewhere
    static std::string PathOf(const std::string& id, int version);
    static bool Has(const std::string& id, int version);
    static void Remove(const std::string& id, int version);
    static void Clear();
    static bool IsReady();         // its folder is there
    static std::uintmax_t Size();  // bytes

    // Why it can't be kept: one whose checksum is wrong is thrown away. Empty when it is there.
    static std::string Keep(const AssetBundleInfo& info, const std::string& downloaded);
};

// One whose file has been read.
struct AssetBundle {
    static AssetBundle Load(const std::string& file);      // throws when it is damaged
    Ref<Object> LoadAsset(const std::string& name) const;  // a template: copy it. None when it has no such asset

    std::string file;
    std::vector<std::string> names;  // of its assets
};

}

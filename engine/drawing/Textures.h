#pragma once

#include "engine/drawing/Texture.h"

#include <string>
#include <unordered_map>
#include <unordered_set>

namespace engine {

// The pictures that are loaded, by the path under which they were asked for.
class Textures {
public:
    // From the cache or the disk; null when missing or unreadable. Each missing path is logged once.
    RefPtr<Texture> load(const std::string& path);
    // Only from the cache.
    RefPtr<Texture> find(const std::string& key) const;
    RefPtr<Texture> add(const std::string& key, Pixels pixels);
    void remove(const std::string& key);
    // Drops what nobody else holds.
    void purgeUnused();

private:
    friend Textures& textures();
    Textures() = default;

    std::unordered_map<std::string, RefPtr<Texture>> loaded;
    std::unordered_set<std::string> missing;
};

Textures& textures();

} // namespace engine

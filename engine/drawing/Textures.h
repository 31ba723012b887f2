#pragma once

#include "engine/drawing/Texture.h"

#include <string>
#include <unordered_map>
#include <unordered_set>

namespace engine {

// Cache of loaded pictures, by path.
class Textures {
public:
    // Returns a picture from the cache or the disk, or null if it's missing or unreadable. Each missing path is logged
    // once.
    RefPtr<Texture> load(const std::string& path);
    // Searches only the cache. `key` is a path, or the name under which add() stored a picture.
    RefPtr<Texture> find(const std::string& key) const;
    RefPtr<Texture> add(const std::string& key, Pixels pixels);
    void remove(const std::string& key);
    // Removes the pictures that are no longer used elsewhere.
    void purgeUnused();

private:
    friend Textures& textures();
    Textures() = default;

    std::unordered_map<std::string, RefPtr<Texture>> loaded;
    std::unordered_set<std::string> missing;
};

Textures& textures();

// Removes unused pictures and frames from their caches. If they are needed again, they are loaded again.
void purgeUnusedTextures();

} // namespace engine

#include "engine/drawing/Textures.h"

#include "engine/core/Log.h"
#include "engine/drawing/Frames.h"
#include "engine/drawing/Pixels.h"

namespace engine {

Textures& textures() {
    // Never destroyed, since the graphics card is no longer available when static objects are destroyed.
    static auto& all = *new Textures;
    return all;
}

RefPtr<Texture> Textures::load(const std::string& path) {
    if (path.empty())
        return nullptr;
    if (RefPtr<Texture> known = find(path))
        return known;
    if (const Size size = Pixels::sizeOf(path); size != Size{})
        return loaded[path] = Texture::createLater(path, size);
    Pixels pixels = Pixels::load(path);
    if (pixels.empty()) {
        if (missing.insert(path).second)
            warn("missing or damaged picture '%s'", path.c_str());
        return nullptr;
    }
    return add(path, std::move(pixels));
}

RefPtr<Texture> Textures::find(const std::string& key) const {
    const auto found = loaded.find(key);
    return found == loaded.end() ? nullptr : found->second;
}

RefPtr<Texture> Textures::add(const std::string& key, Pixels pixels) {
    RefPtr<Texture> texture = Texture::create(std::move(pixels));
    if (texture)
        loaded[key] = texture;
    return texture;
}

void Textures::remove(const std::string& key) {
    loaded.erase(key);
}

void Textures::purgeUnused() {
    std::erase_if(loaded, [](const auto& entry) { return entry.second->referenceCount() == 1; });
}

void purgeUnusedTextures() {
    frames().purgeUnused();
    textures().purgeUnused();
    frames().purgeUnused();
}

} // namespace engine

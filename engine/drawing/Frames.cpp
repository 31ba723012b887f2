#include "engine/drawing/Frames.h"

namespace engine {

Frames& frames() {
    static auto& all = *new Frames;
    return all;
}

const Frame* Frames::find(const std::string& name) const {
    const auto found = named.find(name);
    return found == named.end() ? nullptr : &found->second;
}

void Frames::add(const std::string& name, Frame frame) {
    named[name] = std::move(frame);
}

void Frames::purgeUnused() {
    // A texture is unused if only its frames and the texture cache refer to it. So count the frames of each texture.
    std::unordered_map<const Texture*, int> held;
    for (const auto& [name, frame] : named)
        ++held[frame.texture.get()];
    std::erase_if(named, [&](const auto& entry) {
        const Texture* texture = entry.second.texture.get();
        return !texture || texture->referenceCount() <= held[texture] + 1;
    });
}

} // namespace engine

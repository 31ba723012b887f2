#pragma once

#include "engine/core/Rect.h"
#include "engine/drawing/Texture.h"

#include <string>
#include <unordered_map>

namespace engine {

// A named part of a picture.
struct Frame {
    RefPtr<Texture> texture;
    Rect rect;
};

class Frames {
public:
    // Returns null if there is no frame with that name.
    const Frame* find(const std::string& name) const;
    void add(const std::string& name, Frame frame);
    void purgeUnused();

private:
    friend Frames& frames();
    Frames() = default;

    std::unordered_map<std::string, Frame> named;
};

Frames& frames();

} // namespace engine

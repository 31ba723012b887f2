#pragma once

#include "engine/core/RefPtr.h"
#include "engine/drawing/Texture.h"

#include <vector>

// The pictures of all cards, kept in memory so that dealing never waits for the disk.
class CardFaces {
public:
    CardFaces();

private:
    std::vector<engine::RefPtr<engine::Texture>> pictures;
};

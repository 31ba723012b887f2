#pragma once

#include "engine/core/RefPtr.h"
#include "engine/drawing/Texture.h"

#include <vector>

// Holds the pictures of all cards, so that no deal of a running game waits for the disk.
class CardFaces {
public:
    CardFaces();

private:
    std::vector<engine::RefPtr<engine::Texture>> pictures;
};

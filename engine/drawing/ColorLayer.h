#pragma once

#include "engine/nodes/Layer.h"

namespace engine {

// A plain coloured rectangle, as large as the visible screen unless a size is given.
class ColorLayer : public Layer {
public:
    static RefPtr<ColorLayer> create(Color color, Size size = {});

protected:
    void draw() override;
};

} // namespace engine

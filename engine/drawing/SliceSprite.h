#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// A picture whose corners keep their size while its middle stretches: panels, buttons, bubbles.
class SliceSprite : public Sprite {
public:
    static RefPtr<SliceSprite> create();
    static RefPtr<SliceSprite> create(const std::string& path, const Rect& slice = {});

    // The middle that stretches, in pixels from the picture's top left. An empty one is the middle third.
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);

protected:
    void draw() override;

private:
    Rect middle;
};

} // namespace engine

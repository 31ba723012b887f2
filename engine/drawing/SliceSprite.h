#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// A picture whose corners keep their size while its middle stretches: panels, buttons, bubbles.
class SliceSprite : public Sprite {
public:
    static RefPtr<SliceSprite> create();
    static RefPtr<SliceSprite> create(const std::string& path, const Rect& slice = {});

    // The picture of a widget: it starts at the widget's corner and stretches as a whole until a slice is set.
    static RefPtr<SliceSprite> createForWidget();

    // The middle that stretches, in pixels from the picture's top left. An empty one is the middle third.
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);

    void copyPicture(const Sprite& from) override;

protected:
    void draw() override;

private:
    Rect middle;
    bool wholeWithoutSlice = false;
};

} // namespace engine

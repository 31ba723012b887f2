#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// Picture whose corners keep their size while the rest is stretched, such as a panel, a button or a speech bubble.
class SliceSprite : public Sprite {
public:
    static RefPtr<SliceSprite> create();
    static RefPtr<SliceSprite> create(const std::string& path, const Rect& slice = {});

    // Creates the picture of a widget. Its anchor is the lower left corner, and it's stretched as a whole until a slice
    // is set.
    static RefPtr<SliceSprite> createForWidget();

    // The middle part, which is stretched, in pixels from the picture's top left. An empty one means the middle third.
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

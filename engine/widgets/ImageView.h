#pragma once

#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Widget that shows a picture. It has the size of its picture until a size is set, and again after setAutoSize(true).
class ImageView : public Widget {
public:
    static RefPtr<ImageView> create(const std::string& image = "");
    bool init() override;

    // Path of the picture. setImage returns false if the path is empty or the file is missing. The view then keeps its
    // earlier picture. If it has none, it shows a coloured box in place of a missing file.
    const std::string& image() const { return path; }
    bool setImage(const std::string& path);
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);
    bool grey() const { return isGrey; }
    void setGrey(bool grey);
    Program* program() const;
    void setProgram(const RefPtr<Program>& program);
    // Size of the picture itself, in pixels.
    Size textureSize() const;
    // The sprite that draws the picture. It isn't a child of this node.
    SliceSprite* sprite() const { return picture; }

    bool autoSize() const { return fitsImage; }
    void setAutoSize(bool autoSize);
    void setSize(Size size) override;

    void copyProperties(const Widget& from) override;

    ImageView();

protected:
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    std::string path;
    RefPtr<SliceSprite> picture;
    Rect middle;
    bool isGrey = false;
    bool fitsImage = true;
};

} // namespace engine

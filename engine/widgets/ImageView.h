#pragma once

#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A picture as a widget. It takes its picture's size until a size is set; setAutoSize(true) goes back.
class ImageView : public Widget {
public:
    static RefPtr<ImageView> create(const std::string& image = "");
    bool init() override;

    // Keeps the path; an empty or missing one changes nothing and tells so.
    const std::string& image() const { return path; }
    bool setImage(const std::string& path);
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);
    bool grey() const { return isGrey; }
    void setGrey(bool grey);
    Program* program() const;
    void setProgram(const RefPtr<Program>& program);
    // The picture's own size.
    Size textureSize() const;
    // The sprite that draws it. It is not among the children.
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

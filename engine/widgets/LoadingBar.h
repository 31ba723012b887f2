#pragma once

#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows the left part of a picture, according to its percent.
class LoadingBar : public Widget {
public:
    static RefPtr<LoadingBar> create(const std::string& image = "");
    bool init() override;

    float percent() const { return share; }
    void setPercent(float percent);
    const std::string& image() const { return path; }
    void setImage(const std::string& path);
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);
    // Whether the right part is shown instead.
    bool fromRight() const { return reversed; }
    void setFromRight(bool fromRight);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

    LoadingBar();

protected:
    RefPtr<Widget> createEmpty() const override;
    void draw() override;

private:
    std::string path;
    RefPtr<SliceSprite> picture;
    Rect middle;
    float share = 100;
    bool fitsImage = true;
    bool reversed = false;
};

} // namespace engine

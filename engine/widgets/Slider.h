#pragma once

#include "engine/drawing/SliceSprite.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Bar with a ball that the player drags to a value from 0 to 100. A cancelled touch restores the value before it.
class Slider : public Widget {
public:
    enum EEvent : int { CHANGED = 0, RELEASED = 1, EVENT_CANCELLED = 2 };

    static RefPtr<Slider> create(const std::string& image = "", const std::string& ballImage = "");
    bool init() override;

    int percent() const { return share; }
    void setPercent(int percent);
    const std::string& image() const { return barPath; }
    void setImage(const std::string& path);
    const std::string& ballImage() const { return ballPath; }
    void setBallImage(const std::string& path);
    // Picture that fills the bar from the left up to the ball.
    const std::string& progressImage() const { return progressPath; }
    void setProgressImage(const std::string& path);
    Rect slice() const { return middle; }
    void setSlice(const Rect& slice);

    void setSize(Size size) override;
    void copyProperties(const Widget& from) override;

    Slider();

protected:
    RefPtr<Widget> createEmpty() const override;
    bool hits(Vec2 worldPoint) const override;
    void onFinger(ETouchPhase phase, Vec2 worldPoint) override;
    void draw() override;

private:
    std::string barPath;
    std::string ballPath;
    std::string progressPath;
    RefPtr<SliceSprite> bar;
    RefPtr<SliceSprite> filled;
    RefPtr<Sprite> ball;
    Rect middle;
    int share = 0;
    int shareBeforeTouch = 0;
    bool fitsImage = true;
};

} // namespace engine

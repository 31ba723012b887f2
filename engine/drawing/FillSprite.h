#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// A sprite of which a part shows: a ring that closes or a bar that fills.
class FillSprite : public Node {
public:
    enum class EKind : uint8_t { RING, BAR };

    static RefPtr<FillSprite> create(const RefPtr<Sprite>& sprite, EKind kind = EKind::RING);

    // 0 to 100.
    float percent() const { return share; }
    void setPercent(float percent);
    EKind kind() const { return shape; }
    void setKind(EKind kind);
    // Where the ring turns or the bar starts, as a share of the size.
    Vec2 midpoint() const { return middle; }
    void setMidpoint(Vec2 point);
    // For a bar: the directions in which it grows, 0 or 1 each.
    void setGrowth(Vec2 directions);
    // For a ring: counter-clockwise.
    void setReversed(bool reversed);
    Sprite* sprite() const { return source; }
    void setSprite(const RefPtr<Sprite>& sprite);

    // The sprite and how it is filled, not what every node has.
    void copyFill(const FillSprite& from);

    FillSprite();

protected:
    void draw() override;

private:
    void drawRing();
    void drawBar();
    // At that share of the sprite's size.
    Corner cornerAt(Vec2 share) const;

    RefPtr<Sprite> source;
    EKind shape = EKind::RING;
    float share = 0;
    Vec2 middle{0.5f, 0.5f};
    Vec2 growth{1, 1};
    bool reversed = false;
};

} // namespace engine

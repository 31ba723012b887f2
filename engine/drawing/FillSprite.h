#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// Shows a part of a sprite, to indicate progress: as a ring that closes or a bar that fills.
class FillSprite : public Node {
public:
    enum class EKind : uint8_t { RING, BAR };

    static RefPtr<FillSprite> create(const RefPtr<Sprite>& sprite, EKind kind = EKind::RING);

    // The visible part of the sprite, from 0 to 100.
    float percent() const { return share; }
    void setPercent(float percent);
    EKind kind() const { return shape; }
    void setKind(EKind kind);
    // Centre of the ring, or start of the bar, as a fraction of the sprite's size.
    Vec2 midpoint() const { return middle; }
    void setMidpoint(Vec2 point);
    // For a bar: the direction in which it grows. (1, 0) means horizontally and (0, 1) vertically.
    void setGrowth(Vec2 directions);
    // For a ring: whether it closes counter-clockwise.
    void setReversed(bool reversed);
    Sprite* sprite() const { return source; }
    void setSprite(const RefPtr<Sprite>& sprite);

    // Copies the sprite and how it is filled, but no other properties of the node.
    void copyFill(const FillSprite& from);

    FillSprite();

protected:
    void draw() override;

private:
    void drawRing();
    void drawBar();
    // Interpolates between the sprite's corners. The point is a fraction of the sprite's size.
    Corner cornerAt(Vec2 share) const;

    RefPtr<Sprite> source;
    EKind shape = EKind::RING;
    float share = 0;
    Vec2 middle{0.5f, 0.5f};
    Vec2 growth{1, 1};
    bool reversed = false;
};

} // namespace engine

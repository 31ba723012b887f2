/*
 * Draws a picture as a grid of nine quads, so that its borders keep their size while the middle
 * takes up the rest. The slice is measured from the picture's top left, but the grid is built from
 * the bottom up, so drawing swaps the vertical borders. If no grid is needed, the base class draws
 * the picture whole.
 */
#include "engine/drawing/SliceSprite.h"

#include "engine/drawing/Renderer.h"

namespace engine {

namespace {

// Indices for nine quads in a grid of 4 x 4 corners. The rows are counted from the bottom.
constexpr auto gridIndices = [] {
    // The quad in row 1, column 2 starts at corner 6 and gets 6, 7, 10, 10, 7, 11.
    std::array<uint16_t, 54> indices{};
    size_t next = 0;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            for (const int corner : {0, 1, 4, 4, 1, 5})
                indices[next++] = static_cast<uint16_t>(row * 4 + column + corner);
    return indices;
}();

// Returns where a side is divided. Its two borders keep their length, or shrink if there isn't enough room for both.
std::array<float, 4> cuts(float length, float first, float last) {
    // Borders of 20 and 10 in a length of 100 give 0, 20, 90, 100. Borders of 20 and 40 in a
    // length of 30 are halved: 0, 10, 10, 30.
    const float share = first + last > length && first + last > 0 ? length / (first + last) : 1;
    return {0, first * share, length - last * share, length};
}

} // namespace

RefPtr<SliceSprite> SliceSprite::create() {
    return makeAndInit<SliceSprite>();
}

RefPtr<SliceSprite> SliceSprite::create(const std::string& path, const Rect& slice) {
    auto sprite = make<SliceSprite>();
    if (!sprite->initWithFile(path))
        return nullptr;
    sprite->setSlice(slice);
    return sprite;
}

RefPtr<SliceSprite> SliceSprite::createForWidget() {
    auto sprite = create();
    sprite->setAnchor({0, 0});
    sprite->wholeWithoutSlice = true;
    return sprite;
}

void SliceSprite::setSlice(const Rect& slice) {
    middle = slice;
}

void SliceSprite::copyPicture(const Sprite& from) {
    Sprite::copyPicture(from);
    // A source that isn't a SliceSprite has no slice to copy, so this one keeps its own.
    if (const auto* other = as<const SliceSprite>(&from)) {
        middle = other->middle;
        wholeWithoutSlice = other->wholeWithoutSlice;
    }
}

void SliceSprite::draw() {
    const Rect& part = textureRect();
    const bool hasSlice = middle.width > 0 && middle.height > 0;
    // At its original size nothing is stretched, so one quad gives the same picture as nine.
    if (!texture() || size() == part.size() || (!hasSlice && wholeWithoutSlice)) {
        Sprite::draw();
        return;
    }
    Rect stretched = middle;
    if (!hasSlice)
        stretched = {part.width / 3, part.height / 3, part.width / 3, part.height / 3};

    // For a part 30 high at y 0, with a slice at y 10 that is 5 high, below is 15. Drawn 60 high,
    // y becomes 0, 15, 50, 60 and v, before the division, 30, 15, 10, 0.
    const auto right = part.width - stretched.right(), below = part.height - stretched.top();
    const auto x = cuts(size().width, stretched.x, right);
    const auto y = cuts(size().height, below, stretched.y);
    const std::array u{part.x, part.x + stretched.x, part.right() - right, part.right()};
    const std::array v{part.top(), part.top() - below, part.y + stretched.y, part.y};
    const Size whole = texture()->size();
    std::array<Corner, 16> corners;
    for (size_t row = 0; row < 4; ++row)
        for (size_t column = 0; column < 4; ++column)
            corners[row * 4 + column] = {{flippedX() ? size().width - x[column] : x[column], y[row]},
                                         {u[column] / whole.width, v[row] / whole.height},
                                         {}};
    drawCorners(corners, gridIndices);
}

} // namespace engine

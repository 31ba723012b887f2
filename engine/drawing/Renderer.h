#pragma once

#include "engine/core/Color.h"
#include "engine/nodes/Transform.h"

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class Node;
class Program;
class Texture;

// One corner as the graphics card gets it: scene coordinates, colour premultiplied.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    Color color;

    constexpr bool operator==(const Vertex&) const = default;
};

// Two triangles over the corners lower left, lower right, upper left, upper right.
inline constexpr std::array<uint16_t, 6> quadIndices{0, 1, 2, 2, 1, 3};

// A colour as vertices carry it.
constexpr Color premultiplied(Color c) {
    const auto by = [&](uint8_t v) { return static_cast<uint8_t>((v * c.a + 127) / 255); };
    return {by(c.r), by(c.g), by(c.b), c.a};
}
// Both colours at once, each channel multiplied.
constexpr Color multiplied(Color a, Color b) {
    const auto by = [](uint8_t v, uint8_t w) { return static_cast<uint8_t>((v * w + 127) / 255); };
    return {by(a.r, b.r), by(a.g, b.g), by(a.b, b.b), by(a.a, b.a)};
}

// Collects what the nodes draw and sends it to the graphics card: neighbours with the same picture, program and blend
// go in one draw call, and what lies behind an opaque picture over the whole screen goes nowhere. Without a view it
// takes everything and does nothing.
class Renderer {
public:
    static Renderer& instance();

    // Drivers translate a program when they first draw with it. This is done before a screen would stand still for it.
    void prepare();

    // For the frame loop.
    void beginFrame(bool visible = true);
    // Asked when all was visited: what lay behind a picture shows now, so the frame begins and is visited once more.
    bool mustRepeat();
    // True when there is something new to show. A frame that equals the one that shows is not drawn.
    bool endFrame(bool shown = true);
    // The screen may have lost what it showed: the next frame is drawn in any case.
    void forgetFrame();

    // False without a view: whoever has work to prepare for drawing may leave it.
    bool isDrawing() const;

    // Of the node that is being drawn, set by Node::visit: from its own space to the scene's, and its colour with all
    // that cascades from above.
    Transform transform;
    Color tint;

    // Around the visit of each child. False when it lies behind what covered the whole screen in the last frame: then
    // it is not visited.
    bool enter(const Node* child);
    void leave();

    // Draws a node that is a part of another and not in the tree: its place and colour lie within the current ones.
    void drawPart(Node* part);

    // Triangles in scene coordinates. A null texture is plain white, a null program the plain one.
    void draw(Texture* texture, Program* program, uint32_t blendSource, uint32_t blendDestination,
              std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // What lies outside of all rectangles of the stack is cut off; scene coordinates.
    void pushClip(const Rect& rect);
    // The same for a rectangle in the space of the node that is being drawn, which may be turned.
    void pushClipInNode(const Rect& rect);
    void popClip();
    // The rectangle that is in force, or the whole screen.
    Rect clip() const;

    // Stencils may lie in each other: begin, draw the mask, then content, end.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStencilContent();
    void endStencil();

    // Sends what was collected, and lets the next frame be drawn in any case. For whoever is about to change something
    // that it was drawn with.
    void flush();
    // Of the last whole frame.
    int drawCalls() const;
    // How many pixels one design unit takes on the screen; the ways differ a little where the design is stretched.
    Vec2 pixelsPerUnit() const;
    // The same for one unit of the node that is being drawn, along its own sides.
    Vec2 pixelsPerNodeUnit() const;

private:
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace engine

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

// Vertex as it's sent to the graphics card: in scene coordinates, with a premultiplied colour.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    Color color;

    constexpr bool operator==(const Vertex&) const = default;
};

// Two triangles that form a quad, whose corners are lower left, lower right, upper left and upper right.
inline constexpr std::array<uint16_t, 6> quadIndices{0, 1, 2, 2, 1, 3};

// Converts a colour for a Vertex.
constexpr Color premultiplied(Color c) {
    const auto by = [&](uint8_t v) { return static_cast<uint8_t>((v * c.a + 127) / 255); };
    return {by(c.r), by(c.g), by(c.b), c.a};
}
// Multiplies two colours channel by channel.
constexpr Color multiplied(Color a, Color b) {
    const auto by = [](uint8_t v, uint8_t w) { return static_cast<uint8_t>((v * w + 127) / 255); };
    return {by(a.r, b.r), by(a.g, b.g), by(a.b, b.b), by(a.a, b.a)};
}

// Collects what the nodes draw and sends it to the graphics card. Consecutive triangles with the same texture, program
// and blend factors share a draw call. Everything behind an opaque picture that covers the whole screen is left out.
// Without a window, all functions can be called but draw nothing.
class Renderer {
public:
    static Renderer& instance();

    // Draws once with the default program, since drivers compile it at its first use. Otherwise the first screen would
    // freeze.
    void prepare();

    // Starts to collect a new frame. If `visible` is false, nothing is drawn. Called by the frame loop.
    void beginFrame(bool visible = true);
    // Must be called after the scene was visited. If it returns true, begin the frame and visit the scene again: nodes
    // were left out because a picture covered the whole screen in the last frame, but now it doesn't.
    bool mustRepeat();
    // Draws the collected frame, unless it equals the one on the screen. Returns whether it was drawn. If `shown` is
    // false, even an equal frame is drawn, but it won't be displayed.
    bool endFrame(bool shown = true);
    // Returns the areas that the last frame has drawn, in pixels counted from the window's lower left. Empty if it has
    // drawn the whole window.
    std::vector<Rect> drawnPixels() const;
    // Forces the next frame to be drawn, even if it equals the last one. Needed if the screen has lost its content or a
    // texture has changed.
    void forgetFrame();
    // Must be called after the system has replaced the graphics context. Everything that was in the old one is created
    // again when it's drawn.
    void contextReplaced();

    // Returns false if this frame isn't drawn, for example without a window. Nodes can then skip expensive
    // preparations.
    bool isDrawing() const;

    // Set by Node::visit for the node that is being drawn: the transform from its coordinates to the scene's, and its
    // colour, combined with those that cascade from its ancestors.
    Transform transform;
    Color tint;

    // Call enter() before the visit of each child, and leave() after it. If enter() returns false, the child is hidden
    // by a picture that covered the whole screen in the last frame: skip its visit and leave().
    bool enter(const Node* child);
    void leave();

    // Draws a node that is a part of the current one but not its child. Its position and colour are relative to the
    // current node's.
    void drawPart(Node* part);

    // Draws triangles in scene coordinates. A null texture means plain white, a null program the default one.
    void draw(Texture* texture, Program* program, uint32_t blendSource, uint32_t blendDestination,
              std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // Limits drawing to a rectangle, in scene coordinates, until popClip. Nested calls limit it to the intersection.
    void pushClip(const Rect& rect);
    // Like pushClip, but in the coordinates of the node that is being drawn, which may be rotated.
    void pushClipInNode(const Rect& rect);
    void popClip();
    // Returns the rectangle to which drawing is limited now, or the whole screen.
    Rect clip() const;

    // Limit drawing to a shape: call beginStencil, draw the shape, call beginStencilContent, draw the content, call
    // endStencil. Can be nested.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStencilContent();
    void endStencil();

    // Sends everything collected so far. Must be called before changing or deleting something that the collected
    // triangles use, such as a texture. Also forces the next frame to be drawn.
    void flush();
    // Number of draw calls of the last frame that was drawn.
    int drawCalls() const;
    // Screen pixels per design unit. The two values differ a little if the design is stretched to the screen.
    Vec2 pixelsPerUnit() const;
    // Screen pixels per unit of the node that is being drawn, along its own axes.
    Vec2 pixelsPerNodeUnit() const;

private:
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace engine

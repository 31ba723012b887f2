#pragma once

#include "engine/core/Color.h"
#include "engine/nodes/Transform.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class Program;
class Texture;

// One corner as the graphics card gets it: scene coordinates, colour premultiplied.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    Color color;
};

// Collects what the nodes draw and sends it to the graphics card: neighbours with the same picture, program and blend
// go in one draw call. Without a view it takes everything and draws nothing.
class Renderer {
public:
    static Renderer& instance();

    // For the frame loop.
    void beginFrame();
    void endFrame();

    // Of the node that is being drawn, set by Node::visit: from its own space to the scene's, and its colour with all
    // that cascades from above.
    Transform transform;
    Color tint;

    // Triangles in scene coordinates. A null texture is plain white, a null program the plain one.
    void draw(Texture* texture, Program* program, uint32_t blendSource, uint32_t blendDestination,
              std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    // What lies outside of all rectangles of the stack is cut off; scene coordinates.
    void pushClip(const Rect& rect);
    void popClip();
    // The rectangle that is in force, or the whole screen.
    Rect clip() const;

    // Stencils may lie in each other: begin, draw the mask, then content, end.
    void beginStencil(float alphaThreshold, bool inverted);
    void beginStencilContent();
    void endStencil();

    // Of the last whole frame.
    int drawCalls() const;

private:
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> state;
};

} // namespace engine

#include "engine/drawing/Renderer.h"

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Texture.h"
#include "engine/nodes/Node.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

// Indices have 16 bits.
constexpr size_t mostVertices = 65536;

// Stencils that lie in each other take one bit each.
constexpr int mostStencils = 8;

// What must be equal for neighbours to share a draw call.
struct Look {
    Texture* texture = nullptr;
    Program* program = nullptr;
    uint32_t blendSource = GL_ONE;
    uint32_t blendDestination = GL_ONE_MINUS_SRC_ALPHA;
    size_t clip = 0;

    bool operator==(const Look&) const = default;
};

struct Batch {
    Look look;
    size_t firstIndex = 0;
    size_t indexCount = 0;
};

struct Stencil {
    float alphaThreshold = 1;
    bool drawingMask = false;
};

Rect intersection(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x), std::max(0.f, std::min(a.top(), b.top()) - y)};
}

} // namespace

struct Renderer::State {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Batch> batches;

    // Every rectangle of the frame, since batches refer to them; the stack holds those in force.
    std::vector<Rect> clips;
    std::vector<size_t> clipStack;
    // How each pushClipInNode was done, so that popClip can undo it.
    std::vector<bool> clippedByStencil;
    std::vector<Stencil> stencils;

    RefPtr<Texture> white;
    uint32_t vertexBuffer = 0;
    uint32_t indexBuffer = 0;
    bool drawing = false;
    Size frame;
    Size visible;
    int drawCalls = 0;
    int lastDrawCalls = 0;

    void setStencilTest() const;
    void apply(const Look& look);
};

Renderer::Renderer() : state(std::make_unique<State>()) {
    state->clips.push_back({0, 0, 1, 1});
}
Renderer::~Renderer() = default;

Renderer& Renderer::instance() {
    // Never destroyed: textures and programs may end after it.
    static auto& renderer = *new Renderer;
    return renderer;
}

void Renderer::beginFrame(bool visible) {
    State& s = *state;
    s.frame = frameSize();
    s.visible = visibleSize();
    s.clips.assign(1, Rect{0, 0, s.visible.width, s.visible.height});
    s.clipStack.clear();
    s.clippedByStencil.clear();
    s.stencils.clear();
    s.drawCalls = 0;
    transform = {};
    tint = Color::white;
    s.drawing = visible && hasView();
    if (!s.drawing)
        return;

    if (!s.vertexBuffer) {
        glGenBuffers(1, &s.vertexBuffer);
        glGenBuffers(1, &s.indexBuffer);
        Pixels pixel;
        pixel.width = pixel.height = 1;
        pixel.data.assign(4, 255);
        s.white = Texture::create(pixel);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    const Vec2 origin = window::pictureOrigin();
    glViewport(static_cast<GLint>(origin.x), static_cast<GLint>(origin.y), static_cast<GLsizei>(s.frame.width),
               static_cast<GLsizei>(s.frame.height));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::endFrame() {
    flush();
    state->lastDrawCalls = state->drawCalls;
}

bool Renderer::isDrawing() const {
    return state->drawing;
}

int Renderer::drawCalls() const {
    return state->lastDrawCalls;
}

Vec2 Renderer::pixelsPerUnit() const {
    const Size visible = visibleSize();
    const Size frame = frameSize();
    if (visible.width <= 0 || visible.height <= 0)
        return {1, 1};
    return {frame.width / visible.width, frame.height / visible.height};
}

Vec2 Renderer::pixelsPerNodeUnit() const {
    const Vec2 unit = pixelsPerUnit();
    return {std::hypot(transform.a * unit.x, transform.b * unit.y),
            std::hypot(transform.c * unit.x, transform.d * unit.y)};
}

void Renderer::drawPart(Node* part) {
    if (!part || !part->visible())
        return;
    const Transform transformAbove = transform;
    const Color tintAbove = tint;
    Color own = part->color();
    own.a = part->opacity();
    transform = transformAbove * part->toParentTransform();
    tint = multiplied(tintAbove, own);
    part->draw();
    transform = transformAbove;
    tint = tintAbove;
}

void Renderer::draw(Texture* texture, Program* program, uint32_t blendSource, uint32_t blendDestination,
                    std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    State& s = *state;
    if (!s.drawing || vertices.empty() || vertices.size() > mostVertices)
        return;

    // What lies outside of the picture costs nothing.
    float left = vertices[0].x, right = left, bottom = vertices[0].y, top = bottom;
    for (const Vertex& vertex : vertices) {
        left = std::min(left, vertex.x);
        right = std::max(right, vertex.x);
        bottom = std::min(bottom, vertex.y);
        top = std::max(top, vertex.y);
    }
    const Rect area = clip();
    if (right <= area.x || left >= area.right() || top <= area.y || bottom >= area.top())
        return;

    if (s.vertices.size() + vertices.size() > mostVertices)
        flush();
    const Look look{texture, program, blendSource, blendDestination, s.clipStack.empty() ? 0 : s.clipStack.back()};
    if (s.batches.empty() || s.batches.back().look != look)
        s.batches.push_back({look, s.indices.size(), 0});
    const auto base = static_cast<uint16_t>(s.vertices.size());
    s.vertices.insert(s.vertices.end(), vertices.begin(), vertices.end());
    for (const uint16_t index : indices)
        s.indices.push_back(static_cast<uint16_t>(base + index));
    s.batches.back().indexCount += indices.size();
}

void Renderer::flush() {
    State& s = *state;
    if (s.batches.empty())
        return;
    s.drawCalls += static_cast<int>(s.batches.size());
    glBindBuffer(GL_ARRAY_BUFFER, s.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(s.vertices.size() * sizeof(Vertex)), s.vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, s.indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(s.indices.size() * sizeof(uint16_t)),
                 s.indices.data(), GL_STREAM_DRAW);
    const auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glEnableVertexAttribArray(Program::positionAttribute);
    glEnableVertexAttribArray(Program::texCoordAttribute);
    glEnableVertexAttribArray(Program::colorAttribute);
    glVertexAttribPointer(Program::positionAttribute, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, x)));
    glVertexAttribPointer(Program::texCoordAttribute, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, u)));
    glVertexAttribPointer(Program::colorAttribute, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          offset(offsetof(Vertex, color)));
    for (const Batch& batch : s.batches) {
        s.apply(batch.look);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_SHORT,
                       offset(batch.firstIndex * sizeof(uint16_t)));
    }
    s.vertices.clear();
    s.indices.clear();
    s.batches.clear();
}

void Renderer::State::apply(const Look& look) {
    if (look.clip == 0) {
        glDisable(GL_SCISSOR_TEST);
    } else {
        const Rect& area = clips[look.clip];
        const float x = frame.width / visible.width, y = frame.height / visible.height;
        const auto left = static_cast<GLint>(std::lround(area.x * x));
        const auto bottom = static_cast<GLint>(std::lround(area.y * y));
        glEnable(GL_SCISSOR_TEST);
        const Vec2 origin = window::pictureOrigin();
        glScissor(static_cast<GLint>(origin.x) + left, static_cast<GLint>(origin.y) + bottom,
                  static_cast<GLsizei>(std::lround(area.right() * x)) - left,
                  static_cast<GLsizei>(std::lround(area.top() * y)) - bottom);
    }

    glBlendFunc(look.blendSource, look.blendDestination);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, look.texture && look.texture->handle() ? look.texture->handle() : white->handle());

    // A mask counts where it is opaque enough, whatever program its parts have.
    Program* program = look.program;
    if (!stencils.empty() && stencils.back().drawingMask && stencils.back().alphaThreshold < 1)
        program = Program::mask();
    if (!program || !program->handle())
        program = Program::plain();
    if (program)
        program->use(visible);
}

void Renderer::pushClip(const Rect& rect) {
    State& s = *state;
    s.clips.push_back(intersection(clip(), rect));
    s.clipStack.push_back(s.clips.size() - 1);
    s.clippedByStencil.push_back(false);
}

void Renderer::pushClipInNode(const Rect& rect) {
    if (transform.b == 0 && transform.c == 0) {
        pushClip(transform.apply(rect));
        return;
    }
    beginStencil(1, false);
    std::array<Vertex, 4> corners;
    const std::array places{Vec2{rect.x, rect.y}, Vec2{rect.right(), rect.y}, Vec2{rect.x, rect.top()},
                            Vec2{rect.right(), rect.top()}};
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 place = transform.apply(places[i]);
        corners[i] = {place.x, place.y, 0, 0, Color::white};
    }
    draw(nullptr, nullptr, GL_ONE, GL_ONE_MINUS_SRC_ALPHA, corners, quadIndices);
    beginStencilContent();
    state->clippedByStencil.push_back(true);
}

void Renderer::popClip() {
    State& s = *state;
    if (s.clippedByStencil.empty())
        return;
    if (s.clippedByStencil.back())
        endStencil();
    else
        s.clipStack.pop_back();
    s.clippedByStencil.pop_back();
}

Rect Renderer::clip() const {
    return state->clips[state->clipStack.empty() ? 0 : state->clipStack.back()];
}

void Renderer::beginStencil(float alphaThreshold, bool inverted) {
    flush();
    State& s = *state;
    s.stencils.push_back({alphaThreshold, true});
    if (!s.drawing || s.stencils.size() > mostStencils)
        return;

    if (Program* mask = Program::mask())
        mask->setUniform("threshold", alphaThreshold);

    // Every fragment of the mask fails the test, so nothing is painted, and failing writes this stencil's bit.
    const GLuint bit = 1u << (s.stencils.size() - 1);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilMask(bit);
    glClearStencil(inverted ? static_cast<GLint>(bit) : 0);
    glClear(GL_STENCIL_BUFFER_BIT);
    glStencilFunc(GL_NEVER, static_cast<GLint>(bit), bit);
    glStencilOp(inverted ? GL_ZERO : GL_REPLACE, GL_KEEP, GL_KEEP);
}

void Renderer::beginStencilContent() {
    flush();
    if (state->stencils.empty())
        return;
    state->stencils.back().drawingMask = false;
    state->setStencilTest();
}

void Renderer::endStencil() {
    flush();
    if (state->stencils.empty())
        return;
    state->stencils.pop_back();
    state->setStencilTest();
}

// What is drawn from now on shows where all stencils have their bit.
void Renderer::State::setStencilTest() const {
    if (!drawing)
        return;
    if (stencils.empty()) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    const GLuint all = (1u << std::min<size_t>(stencils.size(), mostStencils)) - 1;
    glStencilFunc(GL_EQUAL, static_cast<GLint>(all), all);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

} // namespace engine

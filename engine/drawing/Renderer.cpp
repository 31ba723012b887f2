#include "engine/drawing/Renderer.h"

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/drawing/GLName.h"
#include "engine/drawing/GlyphAtlas.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Texture.h"
#include "engine/nodes/Node.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

// The limit for a frame's vertices that are sent together, since their indices have 16 bits.
constexpr size_t mostVertices = 65536;

// Each nested stencil takes one bit of the stencil buffer.
constexpr size_t mostStencils = 8;

// Properties that triangles must share to be in the same draw call.
struct Look {
    Texture* texture = nullptr;
    Program* program = nullptr;
    uint32_t blendSource = GL_ONE;
    uint32_t blendDestination = GL_ONE_MINUS_SRC_ALPHA;
    Rect clip;

    bool operator==(const Look&) const = default;
};

struct Stencil {
    enum class EStep : uint8_t { MASK, CONTENT, END };

    EStep step = EStep::MASK;
    float alphaThreshold = 1;
    bool inverted = false;

    bool operator==(const Stencil&) const = default;
};

// A draw call or, if `stencil` is set, a step into or out of a stencil.
struct Batch {
    Look look;
    size_t firstIndex = 0;
    size_t indexCount = 0;
    std::optional<Stencil> stencil;

    bool operator==(const Batch&) const = default;
};

// All that was collected for a frame, and the area of the window that it fills. Equal drawings produce equal pixels,
// unless something that they use, such as a texture, has changed.
struct Drawing {
    Size frame;
    Size visible;
    Vec2 origin;
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Batch> batches;

    std::span<const uint16_t> corners(const Batch& batch) const {
        return std::span(indices).subspan(batch.firstIndex, batch.indexCount);
    }
    void clear() {
        vertices.clear();
        indices.clear();
        batches.clear();
    }
    bool operator==(const Drawing&) const = default;

    bool isWhole(const Rect& area) const { return area == Rect{0, 0, visible.width, visible.height}; }
    // Converts an area of the scene to whole pixels of the window.
    Rect pixels(const Rect& area) const {
        const float x = frame.width / visible.width, y = frame.height / visible.height;
        const float left = std::round(area.x * x), bottom = std::round(area.y * y);
        return {origin.x + left, origin.y + bottom, std::round(area.right() * x) - left,
                std::round(area.top() * y) - bottom};
    }
};

Rect intersection(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x), std::max(0.f, std::min(a.top(), b.top()) - y)};
}

Rect around(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x);
    const float y = std::min(a.y, b.y);
    return {x, y, std::max(a.right(), b.right()) - x, std::max(a.top(), b.top()) - y};
}

// Returns the area of some triangles.
Rect areaOf(std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    const auto point = [&](uint16_t index) { return Rect{vertices[index].x, vertices[index].y, 0, 0}; };
    return std::transform_reduce(indices.begin(), indices.end(), point(indices[0]), around, point);
}

bool overlap(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.top() && b.y < a.top();
}

// Areas of the screen that are drawn one after the other.
using Areas = std::vector<Rect>;

// Adds an area, joined with those that are cheaper to draw together with it.
Areas with(Areas areas, Rect area) {
    // The fixed cost of each area: drawing it takes as long as filling this many more square units.
    constexpr float start = 4'000;
    const auto cost = [](const Rect& rect) { return rect.width * rect.height + start; };
    const auto joins = [&](const Rect& other) { return cost(around(area, other)) <= cost(area) + cost(other); };
    auto near = std::ranges::find_if(areas, joins);
    while (near != areas.end()) {
        area = around(area, *near);
        areas.erase(near);
        near = std::ranges::find_if(areas, joins);
    }
    areas.push_back(area);
    return areas;
}

// Returns the areas in which two frames differ. If they differ in more than their pictures, this is the whole screen.
Areas changedAreas(const Drawing& now, const Drawing& last) {
    const Rect all{0, 0, now.visible.width, now.visible.height};
    if (now.frame != last.frame || now.visible != last.visible || now.origin != last.origin)
        return {all};
    // Enlarge the areas by a pixel on each side, since edges also colour the pixels that they only touch.
    const Size pixel{now.visible.width / now.frame.width, now.visible.height / now.frame.height};
    Areas areas;
    const auto add = [&](const Drawing& drawing, std::span<const uint16_t> triangles) {
        if (triangles.empty())
            return;
        const Rect area = areaOf(drawing.vertices, triangles);
        areas =
            with(std::move(areas), intersection(all, {area.x - pixel.width, area.y - pixel.height,
                                                      area.width + 2 * pixel.width, area.height + 2 * pixel.height}));
    };
    const auto triangle = [](std::span<const uint16_t> corners, size_t first) {
        return first < corners.size() ? corners.subspan(first, 3) : std::span<const uint16_t>{};
    };
    const auto isSame = [&](uint16_t a, uint16_t b) { return now.vertices[a] == last.vertices[b]; };
    const auto compare = [&](const Batch& call, const Batch& oldCall) {
        const std::span corners = now.corners(call), old = last.corners(oldCall);
        for (size_t i = 0; i < std::max(corners.size(), old.size()); i += 3) {
            if (std::ranges::equal(triangle(corners, i), triangle(old, i), isSame))
                continue;
            add(now, triangle(corners, i));
            add(last, triangle(old, i));
        }
    };

    // Pictures may have appeared or disappeared. Both frames share the calls before and after them.
    const auto isSameCall = [](const Batch& a, const Batch& b) { return a.look == b.look && a.stencil == b.stencil; };
    const auto [begin, oldBegin] = std::ranges::mismatch(now.batches, last.batches, isSameCall);
    auto end = now.batches.end();
    auto oldEnd = last.batches.end();
    while (end != begin && oldEnd != oldBegin && isSameCall(end[-1], oldEnd[-1])) {
        --end;
        --oldEnd;
    }
    // A stencil changes what other calls draw.
    const auto isStencil = [](const Batch& call) { return call.stencil.has_value(); };
    if (std::any_of(begin, end, isStencil) || std::any_of(oldBegin, oldEnd, isStencil))
        return {all};
    for (auto call = now.batches.begin(), old = last.batches.begin(); call != begin; ++call, ++old)
        compare(*call, *old);
    for (auto call = begin; call != end; ++call)
        add(now, now.corners(*call));
    for (auto call = oldBegin; call != oldEnd; ++call)
        add(last, last.corners(*call));
    for (auto call = end, old = oldEnd; call != now.batches.end(); ++call, ++old)
        compare(*call, *old);
    return areas;
}

// Returns whether a transparent pixel leaves what's behind it unchanged.
bool blends(const Look& look) {
    return (!look.program || look.program == Program::plain()) && look.blendSource == GL_ONE &&
           look.blendDestination == GL_ONE_MINUS_SRC_ALPHA;
}

// Returns whether this is an opaque rectangle, not rotated, that covers the whole clip area.
bool hides(const Look& look, std::span<const Vertex> v, std::span<const uint16_t> indices) {
    const Rect& area = look.clip;
    const bool isUpright = v.size() == 4 && std::ranges::equal(indices, quadIndices) && v[0].x == v[2].x &&
                           v[1].x == v[3].x && v[0].y == v[1].y && v[2].y == v[3].y;
    return isUpright && std::min(v[0].x, v[1].x) <= area.x && std::max(v[0].x, v[1].x) >= area.right() &&
           std::min(v[0].y, v[2].y) <= area.y && std::max(v[0].y, v[2].y) >= area.top() &&
           std::ranges::all_of(v, [](const Vertex& corner) { return corner.color.a == 255; }) && blends(look) &&
           (!look.texture || look.texture->isOpaque());
}

} // namespace

struct Renderer::State {
    Drawing now;
    // The frame on the screen.
    Drawing last;
    // Whether the screen may show something else than `last`.
    bool outdated = true;
    // The areas in which the last few frames differed from the ones before them, latest first.
    std::array<Areas, 3> changes;
    // The areas to draw in this frame. The rest of the buffer is up to date.
    Areas areas;
    // The area that is being drawn.
    Rect area;
    // Whether a part of this frame has been sent.
    bool begun = false;
    bool sending = false;

    // The path to the node that is being visited: its ancestors, from the scene's child down, and the node itself.
    std::vector<const Node*> path;
    // The path to the last node that covered the screen. The nodes may be destroyed: the pointers are only compared.
    std::vector<const Node*> cover;
    // Whether this frame has reached the node that covered the screen in the last frame.
    bool isAtCover = false;
    // Whether a node has covered the screen again in this frame.
    bool isCovered = false;

    std::vector<Rect> clips;
    // For each clip, whether it is a stencil, so that popClip can undo it.
    std::vector<bool> clippedByStencil;
    int openStencils = 0;
    // The stencils that are active while batches are sent.
    std::vector<Stencil> stencils;

    RefPtr<Texture> white;
    GLName vertexBuffer;
    GLName indexBuffer;
    bool drawing = false;
    int drawCalls = 0;
    int lastDrawCalls = 0;

    void take(const Stencil& stencil);
    void begin();
    void send();
    // Returns the areas that have changed since the buffer's content was drawn.
    Areas areasToDraw();
    void clipTo(const Rect& rect) const;
    void apply(const Look& look);
    void apply(const Stencil& stencil);
};

Renderer::Renderer() : state(std::make_unique<State>()) {}
Renderer::~Renderer() = default;

Renderer& Renderer::instance() {
    // Never destroyed, since textures and programs that are destroyed at exit still use it.
    static auto& renderer = *new Renderer;
    return renderer;
}

void Renderer::prepare() {
    beginFrame();
    const std::array<Vertex, 4> corners{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};
    draw(nullptr, nullptr, GL_ONE, GL_ONE_MINUS_SRC_ALPHA, corners, quadIndices);
    endFrame(false);
}

void Renderer::beginFrame(bool visible) {
    State& s = *state;
    s.now.frame = frameSize();
    s.now.visible = visibleSize();
    s.now.origin = window::pictureOrigin();
    s.clips.clear();
    s.clippedByStencil.clear();
    s.openStencils = 0;
    s.stencils.clear();
    s.drawCalls = 0;
    s.areas = {{0, 0, s.now.visible.width, s.now.visible.height}};
    s.begun = false;
    s.drawing = visible && hasView();
    if (!s.drawing)
        s.cover.clear();
    s.path.clear();
    s.isAtCover = s.cover.empty();
    s.isCovered = false;
    transform = {};
    tint = Color::white;
}

bool Renderer::mustRepeat() {
    State& s = *state;
    if (s.cover.empty() || s.isCovered)
        return false;
    s.cover.clear();
    s.now.clear();
    return true;
}

bool Renderer::enter(const Node* child) {
    State& s = *state;
    if (!s.isAtCover) {
        const size_t depth = s.path.size();
        if (s.cover[depth] != child)
            return false;
        s.isAtCover = depth + 1 == s.cover.size();
    }
    s.path.push_back(child);
    return true;
}

void Renderer::leave() {
    state->path.pop_back();
}

bool Renderer::endFrame(bool shown) {
    State& s = *state;
    const bool isNew = s.drawing && (!shown || s.outdated || s.now != s.last);
    if (isNew) {
        s.areas = s.areasToDraw();
        // The next frame can be compared with this one only if this one is on the screen and was sent as a whole.
        s.outdated = !shown || s.begun;
        s.send();
        s.lastDrawCalls = s.drawCalls;
        std::swap(s.now, s.last);
    }
    s.now.clear();
    return isNew;
}

Areas Renderer::State::areasToDraw() {
    std::rotate(changes.begin(), changes.end() - 1, changes.end());
    changes[0] = outdated || begun ? areas : changedAreas(now, last);
    const int age = window::bufferAge();
    if (age < 1 || age > std::ssize(changes) || begun)
        return areas;
    Areas all;
    for (const Areas& some : std::span(changes).first(static_cast<size_t>(age)))
        all = std::accumulate(some.begin(), some.end(), std::move(all), with);
    return all;
}

std::vector<Rect> Renderer::drawnPixels() const {
    const State& s = *state;
    std::vector<Rect> all;
    for (const Rect& area : s.areas) {
        if (s.last.isWhole(area))
            return {};
        all.push_back(s.last.pixels(area));
    }
    return all;
}

void Renderer::forgetFrame() {
    state->outdated = true;
}

void Renderer::contextReplaced() {
    GLName::loseAll();
    GlyphAtlas::instance().clear();
    forgetFrame();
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
    if (!s.drawing || indices.empty() || vertices.size() > mostVertices)
        return;

    // Skip what lies outside of the clip area.
    const Rect area = clip();
    if (!overlap(areaOf(vertices, indices), area))
        return;

    const Look look{texture, program, blendSource, blendDestination, area};
    if (s.clips.empty() && s.openStencils == 0 && hides(look, vertices, indices)) {
        s.now.clear();
        if (s.isAtCover) {
            s.isCovered = true;
            s.cover = s.path;
        }
    }
    if (s.now.vertices.size() + vertices.size() > mostVertices)
        flush();
    auto& batches = s.now.batches;
    if (batches.empty() || batches.back().stencil || batches.back().look != look)
        batches.push_back({look, s.now.indices.size(), 0, {}});
    const auto base = static_cast<uint16_t>(s.now.vertices.size());
    s.now.vertices.insert(s.now.vertices.end(), vertices.begin(), vertices.end());
    for (const uint16_t index : indices)
        s.now.indices.push_back(static_cast<uint16_t>(base + index));
    batches.back().indexCount += indices.size();
}

void Renderer::flush() {
    State& s = *state;
    // While send() runs, it can change a uniform for a mask, which calls this function. Everything is already being
    // sent then.
    if (s.sending)
        return;
    s.outdated = true;
    if (s.now.batches.empty())
        return;
    s.send();
    s.now.clear();
}

void Renderer::State::begin() {
    if (!vertexBuffer) {
        std::array<uint32_t, 2> buffers{};
        glGenBuffers(2, buffers.data());
        vertexBuffer = buffers[0];
        indexBuffer = buffers[1];
        Pixels pixel;
        pixel.width = pixel.height = 1;
        pixel.data.assign(4, 255);
        white = Texture::create(pixel);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(static_cast<GLint>(now.origin.x), static_cast<GLint>(now.origin.y),
               static_cast<GLsizei>(now.frame.width), static_cast<GLsizei>(now.frame.height));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    glEnable(GL_BLEND);
    glClearColor(0, 0, 0, 1);
}

void Renderer::State::send() {
    sending = true;
    if (!begun)
        begin();
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(now.vertices.size() * sizeof(Vertex)), now.vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(now.indices.size() * sizeof(uint16_t)),
                 now.indices.data(), GL_STREAM_DRAW);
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
    for (const Rect& next : areas) {
        area = next;
        clipTo(area);
        if (!begun)
            glClear(GL_COLOR_BUFFER_BIT);
        for (const Batch& batch : now.batches) {
            if (batch.stencil) {
                apply(*batch.stencil);
                continue;
            }
            // Transparent pictures are drawn only as masks.
            const Look& look = batch.look;
            if (look.texture && look.texture->isTransparent() && blends(look) && stencils.empty())
                continue;
            if (!overlap(areaOf(now.vertices, now.corners(batch)), area))
                continue;
            ++drawCalls;
            apply(batch.look);
            glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indexCount), GL_UNSIGNED_SHORT,
                           offset(batch.firstIndex * sizeof(uint16_t)));
        }
    }
    begun = true;
    sending = false;
}

void Renderer::State::clipTo(const Rect& rect) const {
    if (now.isWhole(rect)) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const Rect part = now.pixels(rect);
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<GLint>(part.x), static_cast<GLint>(part.y), static_cast<GLsizei>(part.width),
              static_cast<GLsizei>(part.height));
}

void Renderer::State::apply(const Look& look) {
    clipTo(intersection(look.clip, area));
    glBlendFunc(look.blendSource, look.blendDestination);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, look.texture && look.texture->handle() ? look.texture->handle() : white->handle());

    // The nodes of a mask with an alpha threshold are drawn with this program, whatever program they use themselves.
    Program* program = look.program;
    if (!stencils.empty() && stencils.back().step == Stencil::EStep::MASK && stencils.back().alphaThreshold < 1)
        program = Program::mask();
    if (!program || !program->handle())
        program = Program::plain();
    if (program)
        program->use(now.visible);
}

void Renderer::State::apply(const Stencil& stencil) {
    if (stencil.step == Stencil::EStep::MASK) {
        stencils.push_back(stencil);
        if (stencils.size() > mostStencils)
            return;
        if (Program* mask = Program::mask())
            mask->setUniform("threshold", stencil.alphaThreshold);

        // All pixels of the mask fail the stencil test, which paints nothing but writes this stencil's bit.
        const GLuint bit = 1u << (stencils.size() - 1);
        glDisable(GL_SCISSOR_TEST);
        glEnable(GL_STENCIL_TEST);
        glStencilMask(bit);
        glClearStencil(stencil.inverted ? static_cast<GLint>(bit) : 0);
        glClear(GL_STENCIL_BUFFER_BIT);
        glStencilFunc(GL_NEVER, static_cast<GLint>(bit), bit);
        glStencilOp(stencil.inverted ? GL_ZERO : GL_REPLACE, GL_KEEP, GL_KEEP);
        return;
    }

    // From now on, draw only where the bits of all active stencils are set.
    if (stencil.step == Stencil::EStep::CONTENT)
        stencils.back() = stencil;
    else
        stencils.pop_back();
    if (stencils.empty()) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    const GLuint all = (1u << std::min(stencils.size(), mostStencils)) - 1;
    glStencilFunc(GL_EQUAL, static_cast<GLint>(all), all);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

void Renderer::pushClip(const Rect& rect) {
    state->clips.push_back(intersection(clip(), rect));
    state->clippedByStencil.push_back(false);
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
        s.clips.pop_back();
    s.clippedByStencil.pop_back();
}

Rect Renderer::clip() const {
    const State& s = *state;
    return s.clips.empty() ? Rect{0, 0, s.now.visible.width, s.now.visible.height} : s.clips.back();
}

void Renderer::beginStencil(float alphaThreshold, bool inverted) {
    ++state->openStencils;
    state->take({Stencil::EStep::MASK, alphaThreshold, inverted});
}

void Renderer::beginStencilContent() {
    if (state->openStencils > 0)
        state->take({Stencil::EStep::CONTENT});
}

void Renderer::endStencil() {
    if (state->openStencils == 0)
        return;
    --state->openStencils;
    state->take({Stencil::EStep::END});
}

void Renderer::State::take(const Stencil& stencil) {
    if (drawing)
        now.batches.push_back({{}, 0, 0, stencil});
}

} // namespace engine

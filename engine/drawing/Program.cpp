/*
 * Compiles pairs of shaders into OpenGL programs and activates them for the renderer. Each program
 * keeps its sources and the values of its uniforms in memory, so handle() can build it again once
 * its name is gone. Setting a uniform only stores the value; use() sends it before the next
 * drawing. Since the renderer collects triangles and draws them later, a changed value or a
 * destroyed program first flushes what was collected.
 */
#include "engine/drawing/Program.h"

#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>
#include <SDL_video.h>

namespace engine {

namespace {

constexpr const char* plainVertex = R"(
attribute vec2 position;
attribute vec2 texCoord;
attribute vec4 color;
uniform mat4 projection;
varying vec2 uv;
varying vec4 tint;
void main() {
    gl_Position = projection * vec4(position, 0.0, 1.0);
    uv = texCoord;
    tint = color;
}
)";

constexpr const char* plainFragment = R"(
precision mediump float;
uniform sampler2D image;
varying vec2 uv;
varying vec4 tint;
void main() {
    // A little sharper than the card would choose where a picture is shown small.
    gl_FragColor = texture2D(image, uv, -0.5) * tint;
}
)";

// The weights add up to 1, so white stays white, while pure red becomes a grey of 0.2126. A
// weighted sum of premultiplied channels is still premultiplied, so alpha passes through
// unchanged.
constexpr const char* greyFragment = R"(
precision mediump float;
uniform sampler2D image;
varying vec2 uv;
varying vec4 tint;
void main() {
    vec4 c = texture2D(image, uv) * tint;
    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.2126, 0.7152, 0.0722))), c.a);
}
)";

// Discarding matters here because a stencil is written by every fragment that survives, even an
// invisible one. With a threshold of 0.5, an alpha of exactly 0.5 is dropped.
constexpr const char* maskFragment = R"(
precision mediump float;
uniform sampler2D image;
uniform float threshold;
varying vec2 uv;
varying vec4 tint;
void main() {
    vec4 c = texture2D(image, uv) * tint;
    if (c.a <= threshold)
        discard;
    gl_FragColor = c;
}
)";

// Returns 0 after logging the message if compiling fails. Otherwise the caller must delete the
// shader.
uint32_t compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    std::array<char, 1024> message{};
    glGetShaderInfoLog(shader, message.size(), nullptr, message.data());
    warn("%s shader does not compile: %s", kind == GL_VERTEX_SHADER ? "vertex" : "fragment", message.data());
    glDeleteShader(shader);
    return 0;
}

// Returns a built-in program, or null without a window. It's created on first use and never destroyed.
Program* builtIn(RefPtr<Program>*& slot, const char* fragment) {
    // Without a window the slot stays null, so a later call tries again. A failed build fills the
    // slot with a null reference and isn't repeated.
    if (!slot && hasView())
        slot = new RefPtr<Program>(Program::create("", fragment));
    return slot ? slot->get() : nullptr;
}

} // namespace

RefPtr<Program> Program::create(const std::string& vertex, const std::string& fragment) {
    if (!hasView()) {
        log("shader program: cannot be created without a view");
        return nullptr;
    }
    auto program = make<Program>();
    program->vertexSource = vertex.empty() ? plainVertex : vertex;
    program->fragmentSource = fragment;
    // A phone takes the graphics context while the app is in the background. Then the first drawing builds the program.
    return !SDL_GL_GetCurrentContext() || program->build() ? program : nullptr;
}

bool Program::build() {
    const GLuint vertexShader = compile(GL_VERTEX_SHADER, vertexSource);
    const GLuint fragmentShader = compile(GL_FRAGMENT_SHADER, fragmentSource);
    GLint good = 0;
    if (vertexShader && fragmentShader) {
        const GLuint created = glCreateProgram();
        glAttachShader(created, vertexShader);
        glAttachShader(created, fragmentShader);
        // Locations take effect only when linking, so they must be bound before it. The renderer
        // sets up its vertex arrays once for all programs and relies on these numbers.
        glBindAttribLocation(created, positionAttribute, "position");
        glBindAttribLocation(created, texCoordAttribute, "texCoord");
        glBindAttribLocation(created, colorAttribute, "color");
        glLinkProgram(created);
        glGetProgramiv(created, GL_LINK_STATUS, &good);
        if (good) {
            id = created;
        } else {
            std::array<char, 1024> message{};
            glGetProgramInfoLog(created, message.size(), nullptr, message.data());
            warn("shader program does not link: %s", message.data());
            glDeleteProgram(created);
        }
    }
    // OpenGL ignores 0 here, and keeps attached shaders until their program is deleted.
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    if (!good)
        return false;

    // Locations and uniform values belong to one linked program. After a rebuild, look up all of
    // them again and make use() send the matrix and the stored values anew.
    projection = glGetUniformLocation(id, "projection");
    projected = {};
    for (Uniform& uniform : uniforms)
        uniform.location = glGetUniformLocation(id, uniform.name.c_str());
    uniformsDue = true;
    return true;
}

// Returns 0 if there is no context or the build fails; the renderer then falls back to plain().
uint32_t Program::handle() {
    if (!id && SDL_GL_GetCurrentContext())
        build();
    return id;
}

Program* Program::plain() {
    static RefPtr<Program>* program = nullptr;
    return builtIn(program, plainFragment);
}
Program* Program::grey() {
    static RefPtr<Program>* program = nullptr;
    return builtIn(program, greyFragment);
}
Program* Program::mask() {
    static RefPtr<Program>* program = nullptr;
    return builtIn(program, maskFragment);
}

Program::~Program() {
    // Collected batches hold plain pointers to this program, so they must be drawn before it goes.
    Renderer::instance().flush();
    if (id && hasView())
        glDeleteProgram(id);
}

void Program::setUniform(const std::string& name, float value) {
    store(name, 1, {value});
}
void Program::setUniform(const std::string& name, Vec2 value) {
    store(name, 2, {value.x, value.y});
}
void Program::setUniform(const std::string& name, float x, float y, float z, float w) {
    store(name, 4, {x, y, z, w});
}

void Program::store(const std::string& name, int count, const std::array<float, 4>& values) {
    auto found = std::find_if(uniforms.begin(), uniforms.end(), [&](const Uniform& u) { return u.name == name; });
    // The count of 0 differs from every real one, so even a first value of zero counts as a
    // change.
    if (found == uniforms.end())
        found = uniforms.insert(uniforms.end(), {name, glGetUniformLocation(handle(), name.c_str()), 0, {}});
    if (found->count == count && found->values == values)
        return;
    // Send what was drawn so far, since it needs the uniform's old value.
    Renderer::instance().flush();
    found->count = count;
    found->values = values;
    uniformsDue = true;
}

void Program::use(Size visible) {
    glUseProgram(handle());
    if (projected != visible) {
        projected = visible;
        // Column by column, this maps the visible area to -1 to 1, with the origin at the bottom
        // left. At a width of 800, x = 200 becomes 200 * 2 / 800 - 1 = -0.5.
        const std::array<float, 16> matrix{
            2 / visible.width, 0, 0, 0, 0, 2 / visible.height, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1};
        glUniformMatrix4fv(projection, 1, GL_FALSE, matrix.data());
    }
    if (!uniformsDue)
        return;
    uniformsDue = false;
    for (const Uniform& uniform : uniforms) {
        const float* values = uniform.values.data();
        if (uniform.count == 1)
            glUniform1fv(uniform.location, 1, values);
        else if (uniform.count == 2)
            glUniform2fv(uniform.location, 1, values);
        else
            glUniform4fv(uniform.location, 1, values);
    }
}

} // namespace engine

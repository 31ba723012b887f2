#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"
#include "engine/core/Vec2.h"
#include "engine/drawing/GLName.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A pair of shaders. The vertex shader gets the attributes position (in scene coordinates), texCoord and color, and the
// uniform projection. The fragment shader gets the uniform image. Pictures and colours are premultiplied.
class Program : public Ref {
public:
    // Returns null and logs the reason if it fails. An empty vertex shader means the default one, which passes on the
    // varyings uv and tint.
    static RefPtr<Program> create(const std::string& vertex, const std::string& fragment);
    // Default program for everything that has none of its own. Null without a window.
    static Program* plain();
    // Draws pictures in greyscale. Null without a window.
    static Program* grey();
    // Draws only pixels whose alpha is above the value of the uniform "threshold". Null without a window.
    static Program* mask();

    void setUniform(const std::string& name, float value);
    void setUniform(const std::string& name, Vec2 value);
    void setUniform(const std::string& name, float x, float y, float z, float w);

    // OpenGL's name of the program. Builds it again if it was lost with the graphics context.
    uint32_t handle();

    // For the renderer: the numbers of the vertex shader's attributes, and the function that activates the program.
    static constexpr uint32_t positionAttribute = 0, texCoordAttribute = 1, colorAttribute = 2;
    void use(Size visible);

    Program() = default;

protected:
    ~Program() override;

private:
    struct Uniform {
        std::string name;
        int location = -1;
        int count = 1;
        std::array<float, 4> values{};
    };
    bool build();
    void store(const std::string& name, int count, const std::array<float, 4>& values);

    std::string vertexSource;
    std::string fragmentSource;
    GLName id;
    int projection = -1;
    Size projected;
    std::vector<Uniform> uniforms;
    bool uniformsDue = false;
};

} // namespace engine

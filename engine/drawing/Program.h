#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"
#include "engine/core/Vec2.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A pair of shaders. Vertices come in scene coordinates; attributes position, texCoord, color; uniforms projection and
// image. Pictures and colours are premultiplied.
class Program : public Ref {
public:
    // Null and a log line when it fails. An empty vertex shader means the plain one, which hands on the varyings uv and
    // tint.
    static RefPtr<Program> create(const std::string& vertex, const std::string& fragment);
    // What everything is drawn with that has no program of its own; null without a view.
    static Program* plain();
    // Draws a picture in its shades of grey; null without a view.
    static Program* grey();
    // Draws only what is more opaque than its uniform threshold; null without a view.
    static Program* mask();

    void setUniform(const std::string& name, float value);
    void setUniform(const std::string& name, Vec2 value);
    void setUniform(const std::string& name, float x, float y, float z, float w);

    uint32_t handle() const { return id; }

    // For the renderer.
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
    void store(const std::string& name, int count, const std::array<float, 4>& values);

    uint32_t id = 0;
    int projection = -1;
    Size projected;
    std::vector<Uniform> uniforms;
    bool uniformsDue = false;
};

} // namespace engine

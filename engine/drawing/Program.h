#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Vec2.h"

#include <string>

namespace engine {

// A pair of shaders. Vertices come in scene coordinates; attributes position, texCoord, color; uniforms projection and
// image. Pictures are premultiplied.
class Program : public Ref {
public:
    // Null and a log line when it fails. An empty vertex shader means the plain one.
    static RefPtr<Program> create(const std::string& vertex, const std::string& fragment);
    // What everything is drawn with that has no program of its own; null without a view.
    static Program* plain();

    void setUniform(const std::string& name, float value);
    void setUniform(const std::string& name, Vec2 value);
    void setUniform(const std::string& name, float x, float y, float z, float w);

    uint32_t handle() const { return id; }

    Program() = default;

protected:
    ~Program() override;

private:
    uint32_t id = 0;
};

} // namespace engine

#pragma once

#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"

#include <cstdint>
#include <string>

namespace engine {

struct Pixels;

// A picture as the graphics card holds it, premultiplied. Without a view it still knows its size.
class Texture : public Ref {
public:
    static RefPtr<Texture> create(const Pixels& pixels);

    // In pixels, which are design units as long as nothing is scaled.
    Size size() const { return extent; }
    uint32_t handle() const { return id; }
    // Repeats outside of 0..1 in place of stretching the edge.
    void setRepeat(bool repeat);

    Texture() = default;

protected:
    ~Texture() override;

private:
    Size extent;
    uint32_t id = 0;
};

} // namespace engine

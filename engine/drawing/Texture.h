#pragma once

#include "engine/core/Color.h"
#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

struct Pixels;

// What stands where a picture is missing or damaged: seen at once, and still no shock.
inline constexpr Color missingColor{190, 120, 210, 150};

// A picture as the graphics card holds it, premultiplied. Without a view it still knows its size.
class Texture : public Ref {
public:
    static RefPtr<Texture> create(Pixels pixels);
    // To be updated: what was not yet may look like anything.
    static RefPtr<Texture> createBlank(int width, int height);
    // For a picture of known size. Other threads read it meanwhile, and the first drawing waits for it.
    static RefPtr<Texture> createLater(const std::string& path, Size size);

    // In pixels, which are design units as long as nothing is scaled.
    Size size() const { return extent; }
    // 0 without a view.
    uint32_t handle();
    // Whether nothing shows through it anywhere.
    bool isOpaque();
    // Keeps smaller versions from now on, for a picture that is drawn much smaller than it is.
    void smoothWhenSmall();
    // Replaces a part; x and y from the picture's top left.
    void update(int x, int y, const Pixels& pixels);
    // The same for a part that nothing shows yet, so that what was drawn with the rest stays as it is.
    void fill(int x, int y, const Pixels& pixels);

    Texture();

protected:
    ~Texture() override;
    void destroy() const noexcept override;

private:
    struct Source;

    void upload();

    Size extent;
    uint32_t id = 0;
    // What the graphics card gets at the first drawing.
    std::shared_ptr<Source> source;
    bool opaque = false;
    bool hasSmaller = false;
};

} // namespace engine

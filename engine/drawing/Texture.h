#pragma once

#include "engine/core/Color.h"
#include "engine/core/RefPtr.h"
#include "engine/core/Size.h"
#include "engine/drawing/GLName.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

struct Pixels;

// Shown in place of a missing or damaged picture: easy to notice, but not ugly.
inline constexpr Color missingColor{190, 120, 210, 150};

// Picture in the memory of the graphics card, premultiplied. Without a window, only its size is known.
class Texture : public Ref {
public:
    static RefPtr<Texture> create(Pixels pixels);
    // Creates a texture with undefined pixels. Fill them before drawing.
    static RefPtr<Texture> createBlank(int width, int height);
    // Creates a texture for a picture of known size, which is loaded in the background. The first drawing waits for it.
    static RefPtr<Texture> createLater(const std::string& path, Size size);

    // In pixels, which equal design units if the picture isn't scaled.
    Size size() const { return extent; }
    // OpenGL's name of the texture, or 0 without a window. Uploads the picture if the graphics card doesn't have it.
    uint32_t handle();
    // Returns whether all pixels are opaque. False without a window.
    bool isOpaque();
    // Returns whether all pixels are transparent. False until the picture was drawn for the first time.
    bool isTransparent() const { return transparent; }
    // Uses smaller versions (mipmaps) from now on, for a picture that is drawn much smaller than it is.
    void smoothWhenSmall();
    // Replaces a part of the picture. x and y are counted from its top left. The change is lost with the graphics
    // context.
    void update(int x, int y, const Pixels& pixels);
    // Like update(), but for a part that isn't visible anywhere yet, so that an unchanged screen isn't drawn again.
    void fill(int x, int y, const Pixels& pixels);

    Texture();

protected:
    ~Texture() override;
    void destroy() const noexcept override;

private:
    struct Source;

    void upload();
    void removeUpload();

    Size extent;
    GLName id;
    // Data for the upload at the next drawing.
    std::shared_ptr<Source> source;
    bool opaque = false;
    bool transparent = false;
    bool hasSmaller = false;
};

} // namespace engine

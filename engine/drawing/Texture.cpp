#include "engine/drawing/Texture.h"

#include "engine/app/App.h"
#include "engine/core/Core.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>

#include <bit>

namespace engine {

namespace {

// RGBA with the colours multiplied by their alpha, so that blending and filtering leave no dark or bright edges.
std::vector<uint8_t> premultipliedData(const Pixels& pixels) {
    const size_t count = static_cast<size_t>(pixels.width) * static_cast<size_t>(pixels.height);
    std::vector<uint8_t> result(count * 4);
    const uint8_t* from = pixels.data.data();
    uint8_t* to = result.data();
    for (size_t i = 0; i < count; ++i, to += 4) {
        switch (pixels.format) {
        case Pixels::EFormat::RGBA: {
            const unsigned alpha = from[3];
            for (int channel = 0; channel < 3; ++channel)
                to[channel] = static_cast<uint8_t>((from[channel] * alpha + 127) / 255);
            to[3] = from[3];
            from += 4;
            break;
        }
        case Pixels::EFormat::RGB:
            std::copy(from, from + 3, to);
            to[3] = 255;
            from += 3;
            break;
        case Pixels::EFormat::GREY:
            std::fill(to, to + 3, *from);
            to[3] = 255;
            from += 1;
            break;
        }
    }
    return result;
}

} // namespace

RefPtr<Texture> Texture::create(Pixels pixels) {
    if (pixels.empty())
        return nullptr;
    auto texture = make<Texture>();
    texture->extent = {static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    texture->waiting = std::make_unique<Pixels>(std::move(pixels));
    return texture;
}

RefPtr<Texture> Texture::createLater(const std::string& path, Size size) {
    auto texture = make<Texture>();
    texture->extent = size;
    texture->waitingPath = path;
    return texture;
}

Texture::Texture() = default;

Texture::~Texture() {
    // What was drawn with it gets it only now.
    Renderer::instance().flush();
    if (id && hasView())
        glDeleteTextures(1, &id);
}

void Texture::destroy() const noexcept {
    if (isMainThread())
        delete this;
    else
        onMainThread([this] { delete this; });
}

uint32_t Texture::handle() {
    if (!id && hasView())
        upload();
    return id;
}

void Texture::upload() {
    if (!waitingPath.empty())
        waiting = std::make_unique<Pixels>(Pixels::load(std::exchange(waitingPath, {})));
    if (!waiting || waiting->empty())
        return;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    const GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, waiting->width, waiting->height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 premultipliedData(*waiting).data());
    waiting.reset();
}

void Texture::smoothWhenSmall() {
    // Version 2 leaves it open whether sides that are no powers of 2 can be halved.
    static const bool anySide = [] {
        const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_OES_texture_npot");
    }();
    if (hasSmaller || !handle())
        return;
    hasSmaller = true;
    const auto isPower = [](float side) { return std::has_single_bit(static_cast<unsigned>(side)); };
    if (!anySide && !(isPower(extent.width) && isPower(extent.height)))
        return;
    Renderer::instance().flush();
    glBindTexture(GL_TEXTURE_2D, id);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

void Texture::setRepeat(bool repeat) {
    if (repeats == repeat)
        return;
    repeats = repeat;
    if (!id)
        return;
    Renderer::instance().flush();
    glBindTexture(GL_TEXTURE_2D, id);
    const GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

void Texture::update(int x, int y, const Pixels& pixels) {
    if (!handle())
        return;
    glBindTexture(GL_TEXTURE_2D, id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    premultipliedData(pixels).data());
}

} // namespace engine

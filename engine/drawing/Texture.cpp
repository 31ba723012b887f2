#include "engine/drawing/Texture.h"

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>

#include <bit>

namespace engine {

namespace {

constexpr unsigned mostUnpackers = 4;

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

// A few threads that unpack pictures while the main thread builds the screen.
class Unpackers {
public:
    static Unpackers& instance() {
        // Never destroyed, so that the process can end while they work.
        static auto& one = *new Unpackers;
        return one;
    }

    void add(std::function<void()> task) {
        {
            std::lock_guard lock(mutex);
            tasks.push_back(std::move(task));
        }
        wake.notify_one();
    }

private:
    Unpackers() {
        for (unsigned i = std::clamp(std::thread::hardware_concurrency(), 2U, mostUnpackers + 1); i > 1; --i)
            std::thread([this] { work(); }).detach();
    }

    [[noreturn]] void work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return !tasks.empty(); });
            const std::function<void()> task = std::move(tasks.front());
            tasks.pop_front();
            lock.unlock();
            task();
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> tasks;
};

} // namespace

// What a texture is made from. Whoever comes first unpacks it, others wait for him: any thread may call.
struct Texture::Source {
    std::string path;
    Pixels pixels;
    std::once_flag once;
    std::vector<uint8_t> data;
    bool opaque = true;

    void unpack() {
        std::call_once(once, [this] {
            if (!path.empty())
                pixels = Pixels::load(path);
            if (pixels.empty()) {
                warn("damaged picture '%s'", path.c_str());
                pixels.width = pixels.height = 1;
                pixels.data = {missingColor.r, missingColor.g, missingColor.b, missingColor.a};
            }
            data = premultipliedData(pixels);
            pixels.data = {};
            for (size_t alpha = 3; opaque && alpha < data.size(); alpha += 4)
                opaque = data[alpha] == 255;
        });
    }
};

RefPtr<Texture> Texture::create(Pixels pixels) {
    if (pixels.empty())
        return nullptr;
    auto texture = make<Texture>();
    texture->extent = {static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
    texture->source = std::make_shared<Source>();
    texture->source->pixels = std::move(pixels);
    return texture;
}

RefPtr<Texture> Texture::createLater(const std::string& path, Size size) {
    auto texture = make<Texture>();
    texture->extent = size;
    texture->source = std::make_shared<Source>();
    texture->source->path = path;
    // Without a display most pictures are never drawn.
    if (window::isSeen())
        Unpackers::instance().add([waiting = std::weak_ptr(texture->source)] {
            if (const auto source = waiting.lock())
                source->unpack();
        });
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

bool Texture::isOpaque() {
    return handle() && opaque;
}

void Texture::upload() {
    if (!source)
        return;
    source->unpack();
    opaque = source->opaque;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    const GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, source->pixels.width, source->pixels.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 source->data.data());
    source.reset();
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
    opaque = false;
    Renderer::instance().forgetFrame();
    glBindTexture(GL_TEXTURE_2D, id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    premultipliedData(pixels).data());
}

} // namespace engine

#include "engine/drawing/Texture.h"

#include "engine/app/App.h"
#include "engine/app/Window.h"
#include "engine/core/Core.h"
#include "engine/core/Log.h"
#include "engine/drawing/Pixels.h"
#include "engine/drawing/Renderer.h"

#include <GLES2/gl2.h>
#include <SDL_thread.h>

#include <bit>

namespace engine {

namespace {

constexpr unsigned mostUnpackers = 4;

// One mipmap level, in RGBA. Colours are premultiplied, so that blending and filtering leave no dark or bright edges.
// Each level has half the width and height of the one before, down to one pixel.
struct Level {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> data;
};

Level premultiplied(Pixels pixels) {
    Level result{pixels.width, pixels.height, {}};
    if (pixels.format == Pixels::EFormat::RGBA) {
        // Convert in place, since touching new memory takes longer than the conversion.
        result.data = std::move(pixels.data);
        for (size_t i = 0; i + 3 < result.data.size(); i += 4) {
            const unsigned alpha = result.data[i + 3];
            for (size_t channel = i; channel < i + 3; ++channel)
                result.data[channel] = static_cast<uint8_t>((result.data[channel] * alpha + 127) / 255);
        }
        return result;
    }
    const size_t count = static_cast<size_t>(pixels.width) * static_cast<size_t>(pixels.height);
    result.data.resize(count * 4);
    const uint8_t* from = pixels.data.data();
    const bool isGrey = pixels.format == Pixels::EFormat::GREY;
    for (uint8_t* to = result.data.data(); to != result.data.data() + count * 4; to += 4) {
        to[0] = from[0];
        to[1] = from[isGrey ? 0 : 1];
        to[2] = from[isGrey ? 0 : 2];
        to[3] = 255;
        from += isGrey ? 1 : 3;
    }
    return result;
}

// Returns the next smaller level. Each pixel is the mean of four.
Level halved(const Level& from) {
    Level result{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
    result.data.reserve(static_cast<size_t>(result.width) * static_cast<size_t>(result.height) * 4);
    const ptrdiff_t right = from.width > 1 ? 4 : 0;
    const ptrdiff_t below = from.height > 1 ? ptrdiff_t{from.width} * 4 : 0;
    for (int y = 0; y < result.height; ++y) {
        const uint8_t* at = from.data.data() + 2 * y * below;
        for (int x = 0; x < result.width; ++x, at += 2 * right)
            for (int channel = 0; channel < 4; ++channel)
                result.data.push_back(static_cast<uint8_t>(
                    (at[channel] + at[channel + right] + at[channel + below] + at[channel + right + below] + 2) / 4));
    }
    return result;
}

// Threads that decode pictures while the main thread creates the screen.
class Unpackers {
public:
    static Unpackers& instance() {
        static Unpackers one;
        return one;
    }
    // Drops the tasks that haven't started.
    ~Unpackers() {
        {
            std::lock_guard lock(mutex);
            isOver = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads)
            thread.join();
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
            threads.emplace_back([this] {
                work();
                // SDL stores its last error for each thread, and frees it automatically only for threads that SDL
                // created.
                SDL_TLSCleanup();
            });
    }

    void work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return isOver || !tasks.empty(); });
            if (isOver)
                return;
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
    std::vector<std::thread> threads;
    bool isOver = false;
};

} // namespace

// Data from which a texture is created. Any thread may call unpack(): the first one decodes the picture, others wait.
struct Texture::Source {
    std::string path;
    Pixels pixels;
    std::once_flag once;
    // The picture and smaller versions of it. They are computed here, since software drivers would be very slow at it.
    std::vector<Level> levels;
    bool opaque = false;
    bool transparent = false;

    void unpack() {
        std::call_once(once, [this] {
            if (!path.empty())
                pixels = Pixels::load(path);
            if (pixels.empty()) {
                warn("damaged picture '%s'", path.c_str());
                pixels.width = pixels.height = 1;
                pixels.data = {missingColor.r, missingColor.g, missingColor.b, missingColor.a};
            }
            levels.push_back(premultiplied(std::move(pixels)));
            opaque = hasAlpha(255);
            transparent = hasAlpha(0);
            if (!path.empty())
                addSmaller();
        });
    }
    static std::shared_ptr<Source> begin(const std::string& path) {
        auto source = std::make_shared<Source>();
        source->path = path;
        // Without a display, most pictures are never drawn, so each is decoded only when it's needed.
        if (window::isSeen())
            Unpackers::instance().add([waiting = std::weak_ptr(source)] {
                if (const auto wanted = waiting.lock())
                    wanted->unpack();
            });
        return source;
    }
    // Returns whether all pixels have this alpha value.
    bool hasAlpha(uint8_t value) const {
        const std::vector<uint8_t>& data = levels[0].data;
        size_t alpha = 3;
        while (alpha < data.size() && data[alpha] == value)
            alpha += 4;
        return alpha >= data.size();
    }
    void addSmaller() {
        while (std::max(levels.back().width, levels.back().height) > 1)
            levels.push_back(halved(levels.back()));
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

RefPtr<Texture> Texture::createBlank(int width, int height) {
    auto texture = make<Texture>();
    texture->extent = {static_cast<float>(width), static_cast<float>(height)};
    texture->source = std::make_shared<Source>();
    std::call_once(texture->source->once, [&] { texture->source->levels.push_back({width, height, {}}); });
    return texture;
}

RefPtr<Texture> Texture::createLater(const std::string& path, Size size) {
    auto texture = make<Texture>();
    texture->extent = size;
    texture->source = Source::begin(path);
    return texture;
}

Texture::Texture() = default;

Texture::~Texture() {
    // Send what was drawn with this texture while it still exists.
    Renderer::instance().flush();
    removeUpload();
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
    if (id)
        return opaque;
    if (!hasView() || !source)
        return false;
    // Only decode the picture. Uploading it would be wasted if another one covers it.
    source->unpack();
    return source->opaque;
}

void Texture::upload() {
    if (!source)
        return;
    source->unpack();
    opaque = source->opaque;
    transparent = source->transparent;
    if (hasSmaller)
        source->addSmaller();
    uint32_t created = 0;
    glGenTextures(1, &created);
    id = created;
    glBindTexture(GL_TEXTURE_2D, id);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasSmaller ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    GLint number = 0;
    for (const Level& level : std::span(source->levels).first(hasSmaller ? source->levels.size() : 1))
        glTexImage2D(GL_TEXTURE_2D, number++, GL_RGBA, level.width, level.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     level.data.data());
    if (source->path.empty())
        return;
    // Free the memory, but keep the path, in case the picture must be loaded again.
    const auto later = std::make_shared<Source>();
    later->path = source->path;
    source = later;
}

void Texture::removeUpload() {
    const uint32_t old = id;
    if (old && hasView())
        glDeleteTextures(1, &old);
    id = 0;
}

void Texture::smoothWhenSmall() {
    if (hasSmaller || !hasView())
        return;
    // OpenGL ES 2 needs an extension for smaller versions of a picture whose sides aren't powers of 2.
    static const bool anySide = [] {
        const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_OES_texture_npot");
    }();
    const auto isPower = [](float side) { return std::has_single_bit(static_cast<unsigned>(side)); };
    if (!anySide && !(isPower(extent.width) && isPower(extent.height)))
        return;
    hasSmaller = true;
    if (!id)
        return;
    Renderer::instance().flush();
    if (source->path.empty()) {
        glBindTexture(GL_TEXTURE_2D, id);
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        return;
    }
    // The uploaded picture has no smaller versions. Load it again in the background, while the rest of the frame is
    // collected.
    source = Source::begin(source->path);
    removeUpload();
}

void Texture::update(int x, int y, const Pixels& pixels) {
    Renderer::instance().forgetFrame();
    fill(x, y, pixels);
}

void Texture::fill(int x, int y, const Pixels& pixels) {
    if (!handle())
        return;
    opaque = transparent = false;
    glBindTexture(GL_TEXTURE_2D, id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    premultiplied(pixels).data.data());
}

} // namespace engine

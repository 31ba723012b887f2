/*
 * Emits, moves and draws small copies of one picture, with settings that come from a JSON file or
 * from code. emit() fixes a particle's random start values, update() ages, moves and removes the
 * particles and then emits new ones, and draw() derives size, spin and colour from the share of
 * life that has passed. Gravity, orbit, end colour and blending are read from the current settings
 * instead, so changing them also affects particles that are already alive.
 */
#include "engine/drawing/Particles.h"

#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Textures.h"
#include "engine/files/Files.h"

#include <GLES2/gl2.h>

namespace engine {

namespace {

constexpr float radians = 3.14159265f / 180;

// Maps a random number from 0 to 2^31 - 1 to the range from value - spread to value + spread. For
// example, 0 gives value - spread and 2^30 gives the value itself.
float varied(float value, float spread) {
    if (spread == 0)
        return value;
    return value + spread * (static_cast<float>(random31()) / 1073741824.f - 1);
}

// The difference of two uint8_t is an int, so it may be negative: from 200 to 100 with a share of
// 0.25 gives 175.
Color between(Color a, Color b, float share) {
    const auto mix = [&](uint8_t from, uint8_t to) {
        return static_cast<uint8_t>(std::lround(static_cast<float>(from) + static_cast<float>(to - from) * share));
    };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

// Converts "#rrggbb" or "#rrggbbaa" to a colour.
Color colorOf(const std::string& text) {
    size_t used = 0;
    const unsigned long value = text.size() > 1 && text[0] == '#' ? std::stoul(text.substr(1), &used, 16) : 0;
    // `used` counts the digits read after the '#', so this rejects a missing '#', trailing
    // characters and other lengths. In "#12345g" only 5 of 6 characters are read.
    if (used + 1 != text.size() || (used != 6 && used != 8))
        throw std::invalid_argument("'" + text + "' is not a colour like #rrggbb");
    // Six digits get an opaque alpha: ff8000 becomes ff8000ff.
    const unsigned long rgba = used == 8 ? value : value << 8 | 0xff;
    return {static_cast<uint8_t>(rgba >> 24), static_cast<uint8_t>(rgba >> 16), static_cast<uint8_t>(rgba >> 8),
            static_cast<uint8_t>(rgba)};
}

// Names in the file and the members that they set, with one table for each type of value.
using S = ParticleSettings;
constexpr std::pair<const char*, float S::*> numbers[] = {
    {"duration", &S::duration},
    {"rate", &S::rate},
    {"life", &S::life},
    {"lifeSpread", &S::lifeSpread},
    {"angle", &S::angle},
    {"angleSpread", &S::angleSpread},
    {"speed", &S::speed},
    {"speedSpread", &S::speedSpread},
    {"startSize", &S::startSize},
    {"startSizeSpread", &S::startSizeSpread},
    {"endSize", &S::endSize},
    {"startSpin", &S::startSpin},
    {"startSpinSpread", &S::startSpinSpread},
    {"endSpin", &S::endSpin},
    {"orbitRadius", &S::orbitRadius},
    {"orbitTurn", &S::orbitTurn},
};
constexpr std::pair<const char*, Vec2 S::*> pairs[] = {{"area", &S::area}, {"gravity", &S::gravity}};
constexpr std::pair<const char*, Color S::*> colors[] = {
    {"startColor", &S::startColor}, {"endColor", &S::endColor}, {"startColorSpread", &S::startColorSpread}};
constexpr std::pair<const char*, bool S::*> switches[] = {{"additive", &S::additive},
                                                          {"removeWhenDone", &S::removeWhenDone}};

// Returns false if the name is unknown. Throws if the value has the wrong type.
bool read(S& settings, const std::string& name, const rapidjson::Value& value) {
    // Converts the value only once the name is found, so each table needs a converter only for its
    // own type. A new setting of a known type needs just a row in its table.
    const auto set = [&](const auto& table, auto convert) {
        for (const auto& [known, member] : table)
            if (name == known) {
                settings.*member = convert(value);
                return true;
            }
        return false;
    };
    if (name == "image") {
        settings.image = value.GetString();
        return true;
    }
    if (name == "count") {
        settings.count = std::clamp(value.GetInt(), 0, 5000);
        return true;
    }
    return set(numbers, [](const rapidjson::Value& v) { return v.GetFloat(); }) ||
           set(pairs, [](const rapidjson::Value& v) { return Vec2{v[0].GetFloat(), v[1].GetFloat()}; }) ||
           set(colors, [](const rapidjson::Value& v) { return colorOf(v.GetString()); }) ||
           set(switches, [](const rapidjson::Value& v) { return v.GetBool(); });
}

} // namespace

// Place and speed are in the node's coordinates, so living particles follow the node when it
// moves.
struct Particles::Particle {
    Vec2 place;
    Vec2 speed;
    float age = 0, life = 1;
    float startSize = 0, endSize = 0;
    float startSpin = 0, endSpin = 0;
    float angle = 0;
    Color startColor;
};

Particles::Particles() = default;
Particles::~Particles() = default;

RefPtr<Particles> Particles::create() {
    return makeAndInit<Particles>();
}

RefPtr<Particles> Particles::create(const std::string& path) {
    auto result = create();
    return result->setFile(path) ? result : nullptr;
}

bool Particles::setFile(const std::string& file) {
    const std::string text = files::readText(file);
    if (text.empty()) {
        warn("particles: %s is missing or empty", file.c_str());
        return false;
    }
    // Reads into fresh settings, so a file that fails halfway leaves the current ones untouched,
    // and members that the file lacks get their defaults.
    ParticleSettings read;
    try {
        rapidjson::Document document;
        document
            .Parse<rapidjson::kParseDefaultFlags | rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag>(
                text);
        if (document.HasParseError())
            throw std::invalid_argument(rapidjson::GetParseError_En(document.GetParseError()));
        for (const auto& member : document.GetObject())
            if (!engine::read(read, member.name.GetString(), member.value))
                log("%s: unknown member '%s'", file.c_str(), member.name.GetString());
    } catch (const std::exception& error) {
        log("%s: %s", file.c_str(), error.what());
        return false;
    }
    path = file;
    setSettings(read);
    return true;
}

void Particles::setSettings(const ParticleSettings& settings) {
    const bool otherImage = settings.image != values.image;
    values = settings;
    // The picture is loaded only if the image name differs, so one from setTexture() survives a
    // change of other settings.
    if (otherImage)
        picture = textures().load(values.image);
    // A negative count would turn into a huge size_t. Only values from a file are clamped before.
    particles.reserve(static_cast<size_t>(std::max(values.count, 0)));
}

void Particles::setTexture(const RefPtr<Texture>& texture) {
    picture = texture;
}

void Particles::start() {
    particles.clear();
    emitting = true;
    elapsed = due = 0;
}

// Living particles still move and age until their life ends.
void Particles::stop() {
    emitting = false;
}

int Particles::alive() const {
    return static_cast<int>(particles.size());
}

void Particles::onEnter() {
    Node::onEnter();
    startUpdates();
}

void Particles::emit() {
    Particle particle;
    const float angle = varied(values.angle, values.angleSpread) * radians;
    // The area reaches to both sides of the node's origin: an x of 50 gives places from -50 to 50.
    particle.place = {varied(0, values.area.x), varied(0, values.area.y)};
    particle.speed = Vec2{std::cos(angle), std::sin(angle)} * varied(values.speed, values.speedSpread);
    // Must stay above 0, since draw() divides by it.
    particle.life = std::max(0.01f, varied(values.life, values.lifeSpread));
    particle.startSize = std::max(0.f, varied(values.startSize, values.startSizeSpread));
    // A negative end size means that the particle keeps its start size.
    particle.endSize = values.endSize < 0 ? particle.startSize : values.endSize;
    particle.startSpin = varied(values.startSpin, values.startSpinSpread);
    // The end spin is relative to the start: 30 and 360 give 390, one full turn.
    particle.endSpin = particle.startSpin + values.endSpin;
    particle.angle = angle;
    const auto channel = [](uint8_t value, uint8_t spread) {
        // Clamp before the cast, since 250 with a spread of 20 can reach 270, which doesn't fit
        // into a uint8_t.
        return static_cast<uint8_t>(std::clamp(varied(value, spread), 0.f, 255.f));
    };
    const Color color = values.startColor;
    const Color spread = values.startColorSpread;
    particle.startColor = {channel(color.r, spread.r), channel(color.g, spread.g), channel(color.b, spread.b),
                           channel(color.a, spread.a)};
    particles.push_back(particle);
}

void Particles::update(float dt) {
    for (Particle& particle : particles) {
        particle.age += dt;
        particle.speed += values.gravity * dt;
        particle.place += particle.speed * dt;
        // An orbit replaces the place computed above, so speed and gravity have no visible effect
        // then. With an orbitTurn of 90, a particle is 180 degrees past its start angle after 2
        // seconds.
        if (values.orbitRadius > 0) {
            const float angle = particle.angle + values.orbitTurn * radians * particle.age;
            particle.place = Vec2{std::cos(angle), std::sin(angle)} * values.orbitRadius;
        }
    }
    // Remove the dead before emitting, since they would take up room in the maximum count.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });

    if (emitting) {
        elapsed += dt;
        // Without a rate, emit as many as keep about `count` alive: 100 particles with a life of 2
        // seconds need 50 per second.
        const float rate =
            values.rate > 0 ? values.rate : static_cast<float>(values.count) / std::max(values.life, 0.01f);
        // After a long frame, emit no more than the maximum number of particles.
        due = std::min(due + rate * dt, static_cast<float>(values.count));
        // The fraction is kept for the next update: at 50 per second and 60 updates per second,
        // 0.83 is due at first and 1.67 next, which emits one and leaves 0.67. Particles that find
        // no room are dropped, not made up for later.
        for (; due >= 1; due -= 1)
            if (alive() < values.count)
                emit();
        // A negative duration never ends. The check comes after emitting, so a duration of 0 still
        // emits what is due in the first update.
        if (values.duration >= 0 && elapsed >= values.duration)
            emitting = false;
    }
    // Keep this last, since leaving the parent may release the last reference to this node.
    if (!emitting && particles.empty() && values.removeWhenDone)
        removeFromParent();
}

void Particles::draw() {
    if (!picture)
        return;
    Renderer& renderer = Renderer::instance();
    const Size size = picture->size();
    const float higher = size.height / std::max(size.width, 1.f);
    for (const Particle& particle : particles) {
        // Stays below 1, as update() removes particles that have reached their life.
        const float share = particle.age / particle.life;
        const float half = (particle.startSize + (particle.endSize - particle.startSize) * share) / 2;
        // Negated, so a positive spin turns clockwise, while the angle of flight runs
        // counterclockwise.
        const float spin = -(particle.startSpin + (particle.endSpin - particle.startSpin) * share) * radians;
        const Vec2 right = Vec2{std::cos(spin), std::sin(spin)} * half;
        // The size is the width, and the height follows the picture's shape: size 20 with a 64 x
        // 32 picture gives 20 x 10.
        const Vec2 up = Vec2{-std::sin(spin), std::cos(spin)} * (half * higher);
        // Mix the plain colours first and premultiply last, as the blending with GL_ONE expects.
        // This way alpha fades additive particles too.
        const Color color =
            premultiplied(multiplied(renderer.tint, between(particle.startColor, values.endColor, share)));
        std::array<Vertex, 4> vertices;
        // Lower left, lower right, upper left, upper right. The loop relies on this order: odd
        // corners are right, the last two upper. Texture rows count from the top, so the upper
        // corners get 0.
        const std::array places{particle.place - right - up, particle.place + right - up, particle.place - right + up,
                                particle.place + right + up};
        for (size_t i = 0; i < vertices.size(); ++i) {
            const Vec2 point = renderer.transform.apply(places[i]);
            vertices[i] = {point.x, point.y, i % 2 ? 1.f : 0.f, i / 2 ? 0.f : 1.f, color};
        }
        renderer.draw(picture.get(), nullptr, GL_ONE, values.additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, vertices,
                      quadIndices);
    }
}

} // namespace engine

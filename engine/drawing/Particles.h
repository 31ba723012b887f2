#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// Settings of an emitter, named as in its file. A "spread" is the largest random deviation in either direction.
struct ParticleSettings {
    std::string image;
    int count = 50;      // most particles at the same time
    float duration = -1; // seconds of emitting; negative = endless
    float rate = 0;      // particles per second; 0 = count / life
    float life = 1, lifeSpread = 0;
    float angle = 90, angleSpread = 0; // degrees, counter-clockwise from the right
    float speed = 100, speedSpread = 0;
    Vec2 area; // largest distance of a new particle from the node's position, for each axis
    Vec2 gravity;
    float startSize = 16, startSizeSpread = 0, endSize = -1; // -1 = same as at the start
    float startSpin = 0, startSpinSpread = 0, endSpin = 0;   // degrees; the end is relative to the start
    Color startColor = Color::white, endColor{255, 255, 255, 0};
    Color startColorSpread{0, 0, 0, 0};
    // If the radius is above 0, particles circle at that distance instead of flying, by orbitTurn degrees per second.
    float orbitRadius = 0, orbitTurn = 0;
    bool additive = false;
    bool removeWhenDone = false;
};

// Emits many small pictures, such as sparks, confetti or glitter.
class Particles : public Node {
public:
    static RefPtr<Particles> create();
    // Reads the settings from a JSON file, whatever its extension. Returns null if the file is missing or invalid.
    static RefPtr<Particles> create(const std::string& path);

    const std::string& file() const { return path; }
    bool setFile(const std::string& path);
    const ParticleSettings& settings() const { return values; }
    void setSettings(const ParticleSettings& settings);
    void setTexture(const RefPtr<Texture>& texture);

    // Removes all particles and starts again. A new emitter starts automatically.
    void start();
    void stop();
    bool isActive() const { return emitting; }
    int alive() const;

    void onEnter() override;
    void update(float dt) override;

    Particles();

protected:
    ~Particles() override;
    void draw() override;

private:
    struct Particle;

    void emit();

    std::string path;
    ParticleSettings values;
    RefPtr<Texture> picture;
    std::vector<Particle> particles;
    bool emitting = true;
    float elapsed = 0;
    float due = 0; // number of particles to emit next, with a fraction
};

} // namespace engine

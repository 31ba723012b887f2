#pragma once

#include "engine/drawing/Sprite.h"

namespace engine {

// What an emitter does, under the names of its file. A "spread" is the greatest difference to either side.
struct ParticleSettings {
    std::string image;
    int count = 50;      // alive at most
    float duration = -1; // seconds of emitting; below 0 without an end
    float rate = 0;      // a second; 0 = count / life
    float life = 1, lifeSpread = 0;
    float angle = 90, angleSpread = 0; // degrees, counter-clockwise from the right
    float speed = 100, speedSpread = 0;
    Vec2 area; // where they start, to either side of the position
    Vec2 gravity;
    float startSize = 16, startSizeSpread = 0, endSize = -1; // -1 = like at the start
    float startSpin = 0, startSpinSpread = 0, endSpin = 0;   // degrees
    Color startColor = Color::white, endColor{255, 255, 255, 0};
    Color startColorSpread{0, 0, 0, 0};
    // Above 0 they circle at that distance in place of flying, by so many degrees a second.
    float orbitRadius = 0, orbitTurn = 0;
    bool additive = false;
    bool removeWhenDone = false;
};

// A crowd of small pictures: sparks, confetti, glitter.
class Particles : public Node {
public:
    static RefPtr<Particles> create();
    // JSON text whatever its ending; null when missing or broken.
    static RefPtr<Particles> create(const std::string& path);

    const std::string& file() const { return path; }
    bool setFile(const std::string& path);
    const ParticleSettings& settings() const { return values; }
    void setSettings(const ParticleSettings& settings);
    void setTexture(const RefPtr<Texture>& texture);

    // Emitting begins with the first frame; start() begins anew.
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
    float due = 0; // particles that wait to start, with a fraction
};

} // namespace engine

#pragma once

#include <vector>

#include "engine/base/curve.h"
#include "engine/drawing/quads.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// Fire, smoke, dust, sparks: many small pictures that leave the object, roughly along its up, and then
/// live on in the world on their own.
class Particles : public Component, public QuadSource {
public:
    enum class Source { Point, Ball, Box, Ring };

    bool playsAtOnce = true;
    bool loops = true;
    float duration = 1;  // seconds of one run
    float rate = 10;     // new ones in a second
    int burst = 0;       // more at the start of each run
    Source source = Source::Point;
    Vec3 area{0.2f};    // size of the source; moves and turns with the object
    float spread = 15;  // degrees to all sides of up; 180 is everywhere
    float outward = 0;  // metres a second more, away from the middle of the source

    // From the least to the most:
    Vec2 life{1, 1.5f};         // seconds
    Vec2 speed{0.5f, 1};        // metres a second
    Vec2 size{0.1f, 0.2f};      // metres
    Vec2 turning{0, 0};         // degrees a second
    float gravity = 0;          // metres a second squared, downward; smoke has less than none
    float drag = 0;             // share of the speed lost in a second
    Curve sizeOverLife;         // times the size
    std::vector<Color> colors;  // spread evenly over the life

    Asset<Sprite> sprite;   // without one it is a soft spot
    float glow = 1;         // brightness; above 1 it shines over
    float adds = 0;         // 0 covers what is behind, 1 adds light to it
    bool realTime = false;  // also moves while the game stands still

    /// Starts a new run.
    void Play();
    /// No new ones come; the living ones live out their time.
    void Stop();
    bool IsEmitting() const { return emitting; }
    bool IsAlive() const { return emitting || !particles.empty(); }

    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;
    void LateUpdate() override;

    const SceneObject* Place() const override { return &Object(); }
    const Texture* GetTexture() const override;
    std::optional<Bounds> Reach() const override;
    void Prepare() override { catch_up(); }
    void AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const override;

private:
    struct Particle {
        Vec3 position, velocity;
        float size, angle, turning;
        float age, life;
    };
    /// Torches and their like: they move only when somebody looks.
    bool is_endless() const { return loops && emitting; }
    void catch_up();
    void advance(float seconds);
    void emit(float share);
    float random(Vec2 range);
    Color color_at(float share) const;

    std::vector<Particle> particles;
    bool emitting = false;
    float run_time = 0;
    float unseen_time = 0;    // seconds that an endless one is behind
    float due = 0;            // parts of the next particle
    Vec3 last_place{0};       // of the object, so that a fast one leaves no gaps
    std::uint32_t state = 1;  // of the random numbers; the game's own draws must not depend on what is seen
};

}  // namespace engine

#include "engine/drawing/particles.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

constexpr float kLongestStep = 0.05f;  // seconds, while they catch up

const Texture& soft_spot() {
    static const auto made = [] {
        constexpr int size = 32;
        auto texture = std::make_unique<Texture>(size, size);
        auto pixel = texture->Edit().begin();
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const Vec2 off = (Vec2(x, y) + 0.5f) / (size / 2.0f) - 1.0f;
                const float left = std::max(1 - glm::dot(off, off), 0.0f);
                pixel = std::fill_n(pixel, 3, std::uint8_t{255});
                *pixel++ = static_cast<std::uint8_t>(left * left * 255);
            }
        return texture;
    }();
    return *made;
}

}  // namespace

void Particles::Describe(Fields& fields) {
    fields("playsAtOnce", playsAtOnce);
    fields("loops", loops);
    fields("duration", duration);
    fields("rate", rate);
    fields("burst", burst);
    fields("source", source);
    fields("area", area);
    fields("spread", spread);
    fields("outward", outward);
    fields("life", life);
    fields("speed", speed);
    fields("size", size);
    fields("turning", turning);
    fields("gravity", gravity);
    fields("drag", drag);
    fields("sizeOverLife", sizeOverLife);
    fields("colors", colors);
    fields("sprite", sprite);
    fields("glow", glow);
    fields("adds", adds);
    fields("realTime", realTime);
}

void Particles::Enabled() {
    enlist();
    state = static_cast<std::uint32_t>(Object().Id()) * 2654435761u | 1u;
    if (playsAtOnce) Play();
}

void Particles::Disabled() {
    leave_list();
    particles.clear();
    emitting = false;
    unseen_time = 0;
}

void Particles::Play() {
    emitting = true;
    run_time = 0;
    due = static_cast<float>(burst);
    last_place = Object().Position();
}

void Particles::Stop() {
    catch_up();
    emitting = false;
}

void Particles::LateUpdate() {
    const float seconds = realTime ? Clock::RealDelta() : Clock::Delta();
    if (is_endless())
        unseen_time = std::min(unseen_time + seconds, std::max(life.y, duration) + kLongestStep);
    else if (seconds > 0 && IsAlive())
        advance(seconds);
}

std::optional<Bounds> Particles::Reach() const {
    if (!is_endless()) return {};
    const float flight = std::abs(speed.y) * life.y + std::abs(gravity) * life.y * life.y / 2;
    const float width = glm::length(area * Object().Scale()) / 2 + 2 * size.y * Object().Scale().x;
    return Bounds{Object().Position(), Vec3(flight + width)};
}

void Particles::catch_up() {
    if (unseen_time > 2 * kLongestStep) last_place = Object().Position();  // nobody knows its way
    while (unseen_time > 0) {
        const float seconds = std::min(unseen_time, kLongestStep);
        unseen_time -= seconds;
        advance(seconds);
    }
}

void Particles::advance(float seconds) {
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity.y -= gravity * seconds;
        particle.velocity *= std::max(1 - drag * seconds, 0.0f);
        particle.position += particle.velocity * seconds;
        particle.angle += particle.turning * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!emitting) return;

    const float running = loops ? seconds : std::min(seconds, duration - run_time);
    run_time += seconds;
    due += rate * running;
    if (run_time >= duration) {
        if (loops) {
            run_time = std::fmod(run_time, std::max(duration, 0.001f));
            due += static_cast<float>(burst);
        } else {
            emitting = false;
        }
    }
    const int count = static_cast<int>(due);
    due -= static_cast<float>(count);
    for (int i = 0; i < count; ++i) emit(static_cast<float>(i + 1) / static_cast<float>(count));
    last_place = Object().Position();
}

/// `share` of the way that the object has come since the last frame.
void Particles::emit(float share) {
    Vec3 offset(random({-1, 1}), random({-1, 1}), random({-1, 1}));
    if (source == Source::Point) offset = Vec3(0);
    if (source == Source::Ball) offset = offset / std::max(glm::length(offset), 1.0f);
    if (source == Source::Ring) offset = glm::normalize(Vec3(offset.x, 0, offset.z + 1e-5f));
    const float tilt = glm::radians(random({0, spread})), around = random({0, 6.2832f});
    const Vec3 way(std::sin(tilt) * std::cos(around), std::cos(tilt), std::sin(tilt) * std::sin(around));
    const Quat turn = Object().Rotation();

    Particle particle;
    particle.position =
        glm::mix(last_place, Object().Position(), share) + turn * (offset * area * 0.5f * Object().Scale());
    particle.velocity = turn * (way * random(speed) + offset * outward);
    particle.size = random(size) * Object().Scale().x;
    particle.turning = glm::radians(random(turning));
    particle.angle = turning == Vec2(0) ? 0 : random({0, 6.2832f});
    particle.age = 0;
    particle.life = std::max(random(life), 0.01f);
    particles.push_back(particle);
}

float Particles::random(Vec2 range) {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return glm::mix(range.x, range.y, static_cast<float>(state >> 8) / 16777216.0f);
}

Color Particles::color_at(float share) const {
    if (colors.empty()) return {1, 1, 1, 1 - share};
    const float place = share * static_cast<float>(colors.size() - 1);
    const auto first = std::min(static_cast<std::size_t>(place), colors.size() - 1);
    const Color &a = colors[first], &b = colors[std::min(first + 1, colors.size() - 1)];
    const float way = place - static_cast<float>(first);
    return {glm::mix(a.r, b.r, way), glm::mix(a.g, b.g, way), glm::mix(a.b, b.b, way),
            glm::mix(a.a, b.a, way)};
}

const Texture* Particles::GetTexture() const {
    return sprite ? sprite->texture.get() : &soft_spot();
}

void Particles::AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const {
    const Rect uv = sprite ? PartOfTexture(*sprite) : Rect{0, 0, 1, 1};
    for (const Particle& particle : particles) {
        const float share = particle.age / particle.life;
        const float half = particle.size / 2 * (sizeOverLife.Empty() ? 1 : sizeOverLife.At(share));
        const float cosine = std::cos(particle.angle) * half, sine = std::sin(particle.angle) * half;
        const Vec3 right = eye.right * cosine + eye.up * sine, up = eye.up * cosine - eye.right * sine;
        AddQuad(triangles, particle.position - right - up, right * 2.0f, up * 2.0f, uv, Pack(color_at(share)),
                {glow, adds});
    }
}

}  // namespace engine

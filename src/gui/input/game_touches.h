#pragma once

#include <span>

#include "core/engine_types.h"
#include "engine/input/input.h"

/// One way to read a finger; it follows one at most. Positions run from 0 to 1, from the lower left.
class GameTouch {
public:
    virtual ~GameTouch() = default;

    virtual void Init() {}
    virtual bool CanStart(Vec2 /*position*/) const { return true; }
    virtual void Start(const engine::Touch& touch, Vec2 /*position*/) { finger_id = touch.id; }
    /// Each frame, before the fingers' news.
    virtual void Update() {}
    virtual void End(Vec2 /*position*/) { finger_id = kNoFinger; }
    virtual void Canceled() { finger_id = kNoFinger; }
    virtual void Move(const engine::Touch& touch, Vec2 position) = 0;
    virtual void Stopped() {}
    virtual Vec2 GetValue() const = 0;
    virtual bool Clicked() const { return false; }

    bool Enabled() const { return enabled; }
    /// Switched off, it lets go of its finger.
    void SetEnabled(bool on);
    bool InProgress() const { return finger_id != kNoFinger; }
    int FingerId() const { return finger_id; }

private:
    static constexpr int kNoFinger = -1;

    int finger_id = kNoFinger;
    bool enabled = true;
};

/// The stick appears wherever a finger comes down in the lower left quarter. Its value has length 1 at most.
class MoveStick : public GameTouch {
public:
    bool CanStart(Vec2 position) const override { return position.x < 0.5f && position.y < 0.5f; }
    void Start(const engine::Touch& touch, Vec2 position) override;
    void Move(const engine::Touch& touch, Vec2 position) override;
    void End(Vec2 position) override;
    void Canceled() override { End(start_position); }
    Vec2 GetValue() const override;

private:
    Vec2 start_position{0}, delta_position{0};  // pixels
};

/// Its value is the finger's way since the last frame.
class ScrollTouch : public GameTouch {
public:
    void Start(const engine::Touch& touch, Vec2 position) override;
    void Move(const engine::Touch& touch, Vec2 position) override;
    void Stopped() override { delta = Vec2(0); }
    Vec2 GetValue() const override { return InProgress() ? delta : Vec2(0); }

private:
    Vec2 delta{0}, last_position{0};
};

/// A finger that rests until it lifts. Its value is that place.
class ClickTouch : public GameTouch {
public:
    void Start(const engine::Touch& touch, Vec2 at) override;
    void Update() override { clicked = false; }
    void Move(const engine::Touch&, Vec2 at) override { follow(at); }
    void End(Vec2 at) override;
    /// Counts as a click too.
    void Canceled() override;
    Vec2 GetValue() const override { return position; }
    bool Clicked() const override { return clicked; }
    /// Whether the finger came down beside all controls.
    bool BeganInWorld() const { return began_in_world; }

private:
    void follow(Vec2 at);

    Vec2 position{0};
    bool is_drag = false;
    bool clicked = false;
    bool began_in_world = false;
};

namespace GameControls::TouchManager {

/// Hands the fingers of this frame to all kinds, in their order. A pause cancels every finger.
void Update(std::span<GameTouch* const> kinds, Vec2 screen_size);

}  // namespace GameControls::TouchManager

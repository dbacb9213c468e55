#pragma once

#include <cstdint>
#include <memory>

#include "core/sound/sound_manager.h"
#include "engine/scene/component.h"

namespace engine {
class Animator;
class Camera;
class Particles;
}  // namespace engine
class Appearance;

/// The hero as windows show him: a figure far below the floor that wears what he wears and kneels when he has
/// fallen. A scene has one.
class UIPlayer : public engine::Component {
public:
    enum class IdleMode : std::int32_t { NoWeapon, Shield, OneHandedWeapon, KnockDown, KnockDownShield };

    UIPlayer();
    ~UIPlayer() override;

    /// Null in a scene without the figure.
    static UIPlayer* Instance();

    void PlayLevelUpEffect();
    /// It draws only when it is asked to.
    engine::Camera* FigureCamera() const;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;
    void Destroyed() override;

private:
    void follow_hero();
    void on_level_changed();
    void set_dead(bool dead);
    void update_pose();

    engine::Ref<engine::SceneObject> rootBone;
    std::unique_ptr<Appearance> appearance;
    engine::Ref<engine::Camera> figureCamera;
    engine::Ref<engine::Particles> levelUpEffect;
    SoundId levelUpSound;

    engine::Ref<engine::Animator> animator;
    IdleMode last_idle = IdleMode::OneHandedWeapon;
    bool has_shield = false, is_dead = false;
    GameEvent::EventConnections save_connection;
};

/*
 * Runs a bat that dives or spits. BatBattleState turns orders into variant 0 for the dive and 1
 * for the spit. One projectile is kept ready, switched off: prepare_projectile fetches it, and
 * shoot sends it off and asks for the next, so no range attack can start until that has arrived.
 * Update also drives the timer that thins out the wing beats.
 */
#include "ai/enemies/demons/demon_bat_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/enemies/demons/fly_beast_states.h"
#include "core/math/game_random.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "items/vfx/projectile.h"

namespace {

using GameRandom::Main;

constexpr std::string_view kDive = "bat_power";
constexpr float kFlySoundDelay = 0.3f;  // at least, between two beats that are heard

class BatBattleState : public TurnAndAttackState {
public:
    explicit BatBattleState(FlyBeastAI& owner) : TurnAndAttackState(owner), bat(owner) {}

    // A combo of whatever length becomes the same single dive.
    void ComboHit(int) override { PowerAttack(); }
    void PowerAttack() override { order_attack(0); }
    void RangeAttack() override { order_attack(1); }

    void Start() override {
        TurnAndAttackState::Start();
        bat.ShowFlyMode(bat.FlyMode());
    }
    void Update() override {
        TurnAndAttackState::Update();
        // A new fly mode waits here until the attack is over, so that the blow is not shown in
        // another mode halfway through.
        if (!bat.IsAttackInProgress()) bat.ShowFlyMode(bat.FlyMode());
    }

private:
    bool turns_in_attack() const override { return false; }
    void show_hit(HitType) override {
        // The side the hit came from is ignored, and chance picks one of two flinches.
        flinch(GameRandom::GetValue(Main) > 0.5f ? HitType::Forward : HitType::Back);
    }

    FlyBeastAI& bat;
};

}  // namespace

void DemonBatAI::Describe(engine::Fields& fields) {
    FlyBeastAI::Describe(fields);
    fields("leap", leap);
    fields("projectileStartPosition", projectileStartPosition);
    fields("projectileKey", projectileKey);
    fields("projectileSpeed", projectileSpeed);
}

void DemonBatAI::Created() {
    FlyBeastAI::Created();
    // Forced, so that the bat stands at the height of its mode at once and does not glide there.
    SetFlyBeastMode(GameRandom::CheckChance(0.5f, Main) ? FlyBeastMode::Fly : FlyBeastMode::Ground, true);
    prepare_projectile();
    addState<BatBattleState>(*this);
    addState<FlyBeastKnockdownState>(*this);
    addState<FlyBeastStartHiddenState>(*this);
    addState<IdleStunState>(*this);
    Idle();
}

void DemonBatAI::Update() {
    FlyBeastAI::Update();
    if (fly_sound_timer < kFlySoundDelay) fly_sound_timer += engine::Clock::Delta();
}

void DemonBatAI::Destroyed() {
    if (projectile) AssetsManager::Release(projectile->Object());
    FlyBeastAI::Destroyed();
}

void DemonBatAI::OnRunAnimation() {
    // With beats 0.2 seconds apart every second one is heard: after 0.2 it is too early, after 0.4
    // it is not.
    if (fly_sound_timer < kFlySoundDelay) return;
    fly_sound_timer = 0;
    FlyBeastAI::OnRunAnimation();
}

void DemonBatAI::OnStartRangeAttackSound() {
    if (IsAttackInProgress()) SoundManager::PlaySound3D(Position(), SoundType::RangeAttack, soundMaterial);
}

AttackMove DemonBatAI::getAttackMove(std::string_view hit) const {
    return hit == kDive ? aimed(leap) : AttackMove{1, 1};
}

void DemonBatAI::shoot(Vec3 direction) {
    // If no damage comes out, the projectile stays ready for the next try.
    const auto damage = projectile && projectileStartPosition ? calcRangeDamage() : std::nullopt;
    if (!damage) return;
    FlyBeastAI::shoot(direction);
    PhysicalProjectile& shot = *projectile;
    // Let go before the next is fetched. Destroyed would otherwise release a shot that is already
    // on its way.
    projectile = nullptr;
    shot.Init(this);
    shot.Shoot(*damage, projectileStartPosition->Position(), direction, projectileSpeed);
    prepare_projectile();
}

void DemonBatAI::prepare_projectile() {
    if (projectileKey.empty()) return;
    AssetsManager::InstantiateFor(*this, projectileKey, Position(), [this](engine::SceneObject& object) {
        auto* const shot = object.Find<PhysicalProjectile>();
        // An object without a projectile is given back, and the bat then has nothing to spit.
        if (!shot) return AssetsManager::Release(object);
        object.SetActive(false);
        projectile = shot;
    });
}

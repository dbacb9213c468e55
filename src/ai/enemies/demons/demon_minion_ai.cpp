/*
 * Runs a small demon that cuts, darts and sweeps a flame. Its battle state sends each order
 * through the turn of TurnAndAttackState, and the attack variant then decides whether it may keep
 * turning, whether the flame plays and what has to be stopped at the end. The looped flame sound
 * belongs to the scene object: it is held while the game is paused and stopped when the flame or
 * the demon ends.
 */
#include "ai/enemies/demons/demon_minion_ai.h"

#include "ai/enemies/beast_states.h"
#include "ai/enemies/demons/demon_start_hidden_state.h"
#include "characters/states/action_states.h"
#include "characters/states/anim_vars.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "core/sound/sound_manager.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/shape.h"
#include "engine/templates/fields.h"
#include "rules/game_state.h"

namespace {

constexpr std::string_view kDart = "demon_minion_attack";

class DemonMinionBattleState : public TurnAndAttackState {
public:
    /// The mouth may be null.
    DemonMinionBattleState(BeastAI& owner, engine::SceneObject* mouth)
        : TurnAndAttackState(owner),
          sector_attack_root(mouth),
          particles(mouth ? mouth->FindBelow<engine::Particles>() : nullptr) {}

    void PowerAttack() override { order_attack(kPower); }
    void RangeAttack() override { order_attack(kFlame); }

    void Update() override {
        TurnAndAttackState::Update();
        // The variant outlasts its attack, so the attack must also be in progress, or an old flame
        // would go on steering. The base sets the direction once, and here the flame takes it anew
        // from the mouth in each frame.
        if (beast.IsAttackInProgress() && variant() == kFlame && sector_attack_root)
            attackDirection = UtilsMath::GetMoveDirectionVector(sector_attack_root->Forward());
    }

private:
    // Combos of one to four hits use variants 0 to 3, which leaves 4 and 5 free for these.
    static constexpr int kPower = 4, kFlame = 5;

    // A power attack keeps its direction from the start of the blow.
    bool turns_in_attack() const override { return variant() != kPower; }
    // Returns the direction that order_attack has set, so the turn does not follow a target that
    // moves meanwhile.
    Vec3 aim() const override { return beast.TargetDirection(); }
    void begin_blow() override {
        TurnAndAttackState::begin_blow();
        if (variant() == kFlame && particles) particles->Play();
    }
    void endAttack() override {
        // An order that is dropped before its blow also ends here, so the flame may not have
        // played at all.
        if (particles) particles->Stop();
        if (variant() == kFlame) beast.onSectorAttackEnd();
        TurnAndAttackState::endAttack();
    }
    // Borrows AnimationVariant for the hit, which does no harm to attacks because begin_blow
    // writes theirs again.
    void show_hit(HitType hit_type) override {
        flinch(hit_type);
        set(AnimVars::AnimationVariant, GameRandom::Rand(0, 2, GameRandom::Main));
    }

    engine::Ref<engine::SceneObject> sector_attack_root;
    engine::Ref<engine::Particles> particles;
};

}  // namespace

void DemonMinionAI::Describe(engine::Fields& fields) {
    GroundBeastAI::Describe(fields);
    gait.Describe(fields);
    fields("sectorAttackRoot", sectorAttackRoot);
    fields("minionRendrer", minionRendrer);
    fields("leap", leap);
    fields("flipDistance", flipDistance);
    fields("flipMoveTime", flipMoveTime);
}

void DemonMinionAI::Created() {
    GroundBeastAI::Created();
    GameState::EventPaused().Connect(connections, [this](bool is_paused) {
        // Outside an attack the flame has no loop to hold or resume.
        if (!IsAttackInProgress()) return;
        if (is_paused)
            SoundManager::PauseSoundLoop(Object());
        else
            SoundManager::UnPauseSoundLoop(Object());
    });
    addState<DemonMinionBattleState>(*this, sectorAttackRoot);
    addState<DemonStartHiddenState>(*this, minionRendrer);
    addState<FlipState>(*this);
}

void DemonMinionAI::Destroyed() {
    // The demon may go in the middle of its flame, with no endAttack to stop the loop.
    onSectorAttackEnd();
    GroundBeastAI::Destroyed();
}

void DemonMinionAI::OnStartRangeAttackSound() {
    if (IsAttackInProgress())
        SoundManager::PlaySound3DLooped(Object(), SoundType::RangeAttack, soundMaterial);
}

void DemonMinionAI::onSectorAttackEnd() {
    SoundManager::StopSoundLoop(Object());
}

AttackMove DemonMinionAI::getAttackMove(std::string_view hit) const {
    return hit == kDart ? aimed(leap) : AttackMove{};
}

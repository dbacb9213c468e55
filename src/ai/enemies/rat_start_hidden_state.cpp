/*
 * Moves a rat along an arc by setting its position every frame, and makes a fighter of it where it
 * comes down. Launch only stores the throw; Update follows it until the next step would reach
 * ground_y, then land places the rat, ends the state and lets it join the fight.
 */
#include "ai/enemies/rat_start_hidden_state.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_character.h"
#include "characters/player.h"
#include "engine/ground/ground.h"
#include "engine/physics/body.h"
#include "engine/scene/clock.h"

namespace {

constexpr float kLandingSearchRadius = 2;
constexpr float kHomeRadius = 0.5f;  // around where it has landed

}  // namespace

void RatStartHiddenState::Launch(Vec3 start_velocity, float pull, float ground_height, bool auto_agro) {
    is_launching = true;
    velocity = start_velocity;
    gravity = pull;
    ground_y = ground_height;
    launch_auto_agro = auto_agro;
}

void RatStartHiddenState::ForceEnd() {
    // canEnd() refuses while this is set, so it is cleared before the base class ends the state.
    is_launching = false;
    StartHiddenState::ForceEnd();
}

void RatStartHiddenState::Update() {
    StartHiddenState::Update();
    if (!is_launching) return;
    const float delta = engine::Clock::Delta();
    const Vec3 position = character.Position();
    // With 4 upwards and a pull of 20, the climb is over after 0.2 seconds.
    velocity.y -= gravity * delta;
    // The next height is tested before the move, so the flight never takes the rat below ground_y.
    if (position.y + velocity.y * delta > ground_y)
        character.SetPosition(position + velocity * delta);
    else if (delta > 0)
        land({position.x, ground_y, position.z});
}

void RatStartHiddenState::land(Vec3 point) {
    character.SetPosition(
        engine::Ground::Nearest(point, kLandingSearchRadius, character.MoveAreas()).value_or(point));
    character.SetGodModeState(false);
    if (engine::Body* const body = character.Rigidbody()) body->SetGravity(true);
    ForceEnd();
    join_the_fight();
}

void RatStartHiddenState::join_the_fight() const {
    const std::uint16_t id = character.CharacterId();
    if (auto* const mind = dynamic_cast<AICharacter*>(AIManager::GetCharacter(id))) {
        // Its home is where it landed, not the pipe.
        mind->SetDefaultPosition(character.Position());
        mind->SetDefaultPositionDistance(kHomeRadius);
    }
    AIManager::SetAggressive(id, true);
    AIManager::SetCharacterBehaviorMod(id, "see_player", true);
    // The pipe switched signals off for the flight; they have to be on again before Agro is sent
    // below.
    AIManager::SetCharacterSignalsEnabled(id, true);
    if (Player* const player = Player::Current(); launch_auto_agro && player && !player->IsDead())
        AIManager::Signal(player, AISignalType::Agro, id);
}

#include "ai/spawners/behind_player_ai_spawner.h"

#include "ai/spawners/spawn_place.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "levels/level.h"

void BehindPlayerAISpawner::ResetTries() {
    if (IsAISpawned()) return;
    if (tries >= kMaxTries) {
        if (Level::Instance()) Level::Instance()->IncTotalEnemyCount();
        Object().SetActive(true);
    }
    isTriggerEntered = false;
    tries = 0;
    try_timer = kTryDelay;
}

void BehindPlayerAISpawner::MarkAsPartOfGroup() {
    is_part_of_group = true;
    connections.DisconnectAll();
}

void BehindPlayerAISpawner::Describe(engine::Fields& fields) {
    LevelAISpawnerBase::Describe(fields);
    fields("playerDistance", playerDistance);
}

void BehindPlayerAISpawner::Started() {
    Player* const player = GamePlayer::Player();
    if (!player || is_part_of_group) return;
    player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { ResetTries(); });
}

void BehindPlayerAISpawner::Update() {
    if (!is_game_loaded() || !isTriggerEntered) return;
    try_timer += engine::Clock::Delta();
    if (try_timer < kTryDelay) return;
    if (create()) return SetEnabled(false);

    try_timer = 0;
    if (++tries < kMaxTries) return;
    if (Level::Instance()) Level::Instance()->DecTotalEnemyCount();
    Object().SetActive(false);
}

bool BehindPlayerAISpawner::getSpawnSettings(std::uint16_t info_id, SpawnSettings& settings) {
    const Player* player = SpawnPlace::ActivePlayer();
    if (!player) return false;
    const Vec3 behind = -UtilsMath::Turned(player->CurrentDirection(), spawn_angle) * playerDistance;
    const auto place = SpawnPlace::WithinPlayersReach(player->Position() + behind, info_id);
    if (place) settings = {*place, UtilsMath::Normalized(player->Position() - *place)};
    return place.has_value();
}

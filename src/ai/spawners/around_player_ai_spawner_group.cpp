#include "ai/spawners/around_player_ai_spawner_group.h"

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

void AroundPlayerAISpawnerGroup::OnTrigger() {
    is_trigger_entered = true;
}

void AroundPlayerAISpawnerGroup::Describe(engine::Fields& fields) {
    fields("spawnDelay", spawnDelay);
}

void AroundPlayerAISpawnerGroup::Created() {
    const auto spawners = Object().FindAllBelow<BehindPlayerAISpawner>(engine::Inactive::Included);
    for (BehindPlayerAISpawner* spawner : spawners) {
        spawner->MarkAsPartOfGroup();
        spawner->SetSpawnAngle(360.f / static_cast<float>(spawners.size()) *
                               static_cast<float>(members.size()));
        members.push_back({spawner, spawnDelay.Rand()});
    }
}

void AroundPlayerAISpawnerGroup::Started() {
    if (Player* player = GamePlayer::Player())
        player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { on_player_die(); });
}

void AroundPlayerAISpawnerGroup::Update() {
    if (!is_trigger_entered) return;
    bool some_wait = false;
    for (Member& member : members) {
        if (member.is_triggered || !member.spawner) continue;
        member.delay -= engine::Clock::Delta();
        member.is_triggered = member.delay < 0;
        if (member.is_triggered)
            member.spawner->OnTrigger();
        else
            some_wait = true;
    }
    SetEnabled(some_wait);
}

void AroundPlayerAISpawnerGroup::on_player_die() {
    is_trigger_entered = false;
    SetEnabled(true);
    for (Member& member : members) {
        if (!member.spawner || member.spawner->IsAISpawned()) continue;
        member.delay = spawnDelay.Rand();
        member.is_triggered = false;
        member.spawner->ResetTries();
    }
}

#include "ai/enemies/rat_boss/rat_boss_room_controller.h"

#include <algorithm>
#include <utility>

#include "ai/ai_manager.h"
#include "ai/enemies/rat_boss/ai_boss_rat.h"
#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "levels/level_events.h"

namespace {

Player* living_player() {
    Player* const player = GamePlayer::Player();
    return player && !player->IsDead() ? player : nullptr;
}

}  // namespace

void RatBossRoomController::Describe(engine::Fields& fields) {
    fields("enterEventName", enterEventName);
    fields.Optional("bossEntryJumpPoint", bossEntryJumpPoint);
    fields("useBossInfoId", useBossInfoId);
    fields("bossInfoId", bossInfoId);
    fields("triggerEntryJumpOnce", triggerEntryJumpOnce);
    fields("setPlayerAsAttackTarget", setPlayerAsAttackTarget);
    fields.Optional("agroSignalCenter", agroSignalCenter);
    fields("agroSignalRadius", agroSignalRadius);
    fields("silence", silence);
    fields("lastThought", lastThought);
    fields("victoryMusic", victoryMusic);
}

void RatBossRoomController::Created() {
    is_fight_active = false;
    if (enterEventName.empty()) enterEventName = LevelTriggerEvents::EnterBossHall;
    LevelEvents::ConnectToBoth(connections, [this](std::string_view name) {
        if (name == enterEventName) start_fight();
        if (name == LevelTriggerEvents::BossDie) silence_left = silence;
    });
    AIManager::EventCharacterCreated().Connect(connections,
                                               [this](AIBase* ai) { on_character_created(*ai); });
}

void RatBossRoomController::Started() {
    if (Player* player = GamePlayer::Player())
        player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { reset_fight(); });
}

void RatBossRoomController::Update() {
    if (std::exchange(need_try_entry_jump_next_frame, false)) try_entry_jump();
    if (boss && boss->IsDead()) make_rats_cower();
    if (silence_left) update_silence();
}

void RatBossRoomController::on_character_created(AIBase& ai) {
    auto* const rat_boss = dynamic_cast<RatBossAI*>(ai.CurrentCharacter());
    if (!rat_boss && dynamic_cast<RatAI*>(ai.CurrentCharacter())) rats.emplace_back(ai.CurrentCharacter());
    if (!rat_boss || (useBossInfoId && ai.InfoId() != bossInfoId)) return;
    boss = rat_boss;
    boss_ai = dynamic_cast<AIBossRat*>(&ai);
    // The hero can get at him without passing the door: from a save in the hall, or while he walks home.
    boss->GetEvent(CharacterCallback::HitRecieve).Connect(connections, [this] {
        if (!is_fight_active && living_player() && !boss->IsDead()) start_fight();
    });
    boss->GetEvent(CharacterCallback::Die).Connect(connections, [] { SoundManager::StopAmbient(); });
    set_boss_fighting(was_entered);
    need_try_entry_jump_next_frame = was_entered;  // his spawner has yet to put him in his place
}

void RatBossRoomController::start_fight() {
    was_entered = is_fight_active = true;
    if (Player* player = living_player())
        AIManager::Signal(player, AISignalType::Agro,
                          (agroSignalCenter ? *agroSignalCenter : Object()).Position(),
                          std::max(agroSignalRadius, 0.1f));
    set_boss_fighting(true);
    try_entry_jump();
}

void RatBossRoomController::set_boss_fighting(bool on) {
    if (!boss_ai || !boss) return;
    boss->SetFightEnabledAfterMegaJump(on);
    AIManager::SetCharacterSignalsEnabled(boss_ai->CharacterId(), on);
    AIManager::SetCharacterBehaviorMod(boss_ai->CharacterId(), "see_player", on);
}

void RatBossRoomController::try_entry_jump() {
    if (triggerEntryJumpOnce && was_entry_jump_started) return;
    if (!boss || !bossEntryJumpPoint || boss->IsDead() || boss->IsMegaJumpInProgress()) return;
    Player* const target = setPlayerAsAttackTarget ? living_player() : nullptr;
    was_entry_jump_started = true;
    if (boss_ai) return boss_ai->StartEntryMegaJump(target, bossEntryJumpPoint->Position());
    if (target) boss->SetAttackTarget(target);
    boss->StartMegaJump(bossEntryJumpPoint->Position());
}

void RatBossRoomController::reset_fight() {
    was_entered = is_fight_active = was_entry_jump_started = need_try_entry_jump_next_frame = false;
    LevelEvents::RunLevelAction(LevelTriggerEvents::RatBossGasFadeStop);
    set_boss_fighting(false);
    if (!boss_ai || boss_ai->IsDead() || boss_ai->IsHidden()) return;
    boss_ai->ClearBattleTarget();
    boss_ai->SetBehavior("to_spawn", false, true);
}

/// Also those who are still in the air, and so hidden, when he dies.
void RatBossRoomController::make_rats_cower() {
    for (const auto& rat : rats)
        if (rat && !rat->IsDead() && !rat->IsHidden())
            AIManager::SetCharacterBehavior(rat->CharacterId(), "cower");
}

void RatBossRoomController::update_silence() {
    // When a run goes on in which he lies already, he falls once more, but the moment has passed.
    const bool fell_before = boss && boss->IsRestored();
    *silence_left -= engine::Clock::Delta();
    if (*silence_left > 0 && !fell_before) return;
    silence_left.reset();
    Player* const player = living_player();
    if (player && !fell_before && !lastThought.empty()) player->Think(lastThought);
    if (!victoryMusic.empty()) SoundManager::PlayAmbient(victoryMusic);
}

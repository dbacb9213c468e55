#include "characters/player.h"

#include <cmath>
#include <utility>

#include "ai/ai_manager.h"
#include "characters/combat/player_block.h"
#include "characters/game_player.h"
#include "characters/movement/player_resurrection.h"
#include "characters/states/human_states.h"
#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/save/saved_values.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "engine/scene/clock.h"
#include "gui/cameras/game_camera.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/hud_front.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "items/potion_info.h"
#include "levels/aids/adaptive_assist.h"
#include "levels/level.h"
#include "levels/level_events.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"

using Parameter = CharacterParameterType;

namespace {

struct SavedPosition {
    Vec3 position{0}, direction{0};
    std::uint64_t hp = 0;
};

bool list_values(const auto& save, SavedPosition& saved) {
    return save(saved.position, saved.direction, saved.hp);
}

bool is_held(ControlAction action) {
    return GameControls::GetActionState(action) > 0;
}

/// As the player sees it through his camera.
Vec3 steered_way() {
    using GameControls::GetActionState;
    return GameCamera::Right() *
               (GetActionState(ControlAction::Right) - GetActionState(ControlAction::Left)) +
           GameCamera::Forward() * (GetActionState(ControlAction::Up) - GetActionState(ControlAction::Down));
}

void on_level_trigger(std::string_view name) {
    if (name != LevelTriggerEvents::LevelTriggerSecretsFound) return;
    LevelsStatistics::AddSecretFound();
    HudFront::ShowNotice("player.level_trigger_event.secret_found",
                         GameVariables::GUIPopupMessages.MessageDisplayDuration);
}

}  // namespace

Player::Player() = default;
Player::~Player() = default;

void Player::UpdateAnimatorMode() {
    const Player* const player = Current();
    if (player && player->Animator())
        player->Animator()->SetRealTime(!player->InBattle() && !AIManager::IsAnyEnemyAtScreen());
}

void Player::SetCharacterLightsMode(CharacterLightsMode mode) {
    for (engine::SceneObject* light : dungeonLights)
        if (light) light->SetActive(mode == CharacterLightsMode::Dungeon);
    for (engine::SceneObject* light : dayLights)
        if (light) light->SetActive(mode == CharacterLightsMode::Day);
}

void Player::SetHeadMessagesMode(HeadMessageMode mode) {
    player_head_messages_controller->SetMode(mode);
}

void Player::Think(std::string_view text_key) {
    constexpr float kSeconds = 4;
    player_head_messages_controller->ShowMessage(Localization::Translated(text_key), {}, kSeconds);
}

void Player::OnDetectShrine() {
    player_head_messages_controller->OnDetectShrine();
}

void Player::ShrineHealEffect() {
    player_resurrection->OnShrineActivation();
    sound_to_play = healSound;
    vfx_to_play = healVFX;
    Heal(Amounts::Scale(MaxHP(), stats->GetFloatParameterValue(Parameter::ShrineHealing) +
                                     stats->GetFloatParameterValue(Parameter::AdditionalHealing)));
}

void Player::OnDrinkPotion(const PotionInfo& potion) {
    if (potion.HasDrinkMessages()) {
        const std::string key = potion.GetRandomDrinkMessage();
        player_head_messages_controller->OnPlayerDrinkPotion(Localization::Translated(key));
    }
    if (potion.SubType() != ItemSubType::HealPotion) HudFront::FlashPotion();
    SoundManager::PlaySound3D(Position(), potionDrinkSound);
    sound_to_play = potion.DrinkSound();
    vfx_to_play = potion.VFX();
}

void Player::Save(BinaryUnit& unit) const {
    SavedPosition saved{Position(), CurrentDirection(), HP()};
    list_values(SaveWriter(unit.Stream()), saved);
}

bool Player::LoadPosition(BinaryUnit& unit) {
    SavedPosition saved;
    unit.Stream().Seek(0);
    if (!list_values(SaveReader(unit.Stream()), saved)) return false;
    if (!std::isfinite(UtilsMath::SqrLength(saved.position) + UtilsMath::SqrLength(saved.direction)))
        return false;

    Teleport(saved.position, saved.direction);
    // A potion may have raised his full health, and potions aren't saved.
    SetHP(std::max<std::uint64_t>(std::min(saved.hp, MaxHP()), 1));
    GameGUIBase::UpdatePlayerHP();
    return true;
}

std::uint64_t Player::CharacterArmor() const {
    return stats->GetUlongParameterValue(Parameter::Armor);
}

bool Player::IsTired() const {
    return player_stats->StaminaPercent() < GameVariables::Stamina.Tired;
}

void Player::AddHP(std::uint64_t value) {
    Human::AddHP(value);
    GameGUIBase::UpdatePlayerHP();
}

void Player::Heal(std::uint64_t value) {
    const std::uint64_t before = HP();
    Human::Heal(value);
    if (HP() > before) LevelsStatistics::AddHealed(HP() - before);
    effectsManager->RemoveTimedBuff(GUIBuffType::Bleeding);
    HudFront::FlashHeal();
}

void Player::ReduceHP(std::uint64_t delta, std::uint64_t min_value) {
    const std::uint64_t before = HP();
    Human::ReduceHP(delta, min_value);
    if (HP() < before) LevelsStatistics::AddDamageRecieved(before - HP());
    GameGUIBase::UpdatePlayerHP();
    if (IsDead()) Die();
}

void Player::Resurrect() {
    Human::Resurrect();
    ObjectSelector::SetActive(true);
    const auto place = player_resurrection->GetResurrectPosition();
    player_resurrection->SetActive(true);
    Teleport(place.Position, place.Direction);
    Idle(true);  // he may have died where he lay
}

void Player::DisableBattleMode() {
    Human::DisableBattleMode();
    isAttackButtonDown = false;
}

void Player::Describe(engine::Fields& fields) {
    Human::Describe(fields);
    fields("autoFocusRadius", autoFocusRadius);
    fields("checkTargetTime", checkTargetTime);
    fields("dungeonLights", dungeonLights);
    fields("dayLights", dayLights);
    fields("fightSoundRadius", signalSettings.fightSoundRadius);
    fields("headMessageKeys", headMessageKeys);
    fields("potionDrinkSound", potionDrinkSound);
    fields("healSound", healSound);
    fields("healVFX", healVFX);
}

void Player::Created() {
    Human::Created();
    instance = this;
    player_resurrection = std::make_unique<PlayerResurrection>(*this);
    assist_controller = std::make_unique<AdaptiveAssist>();
    SetSignalSettings(signalSettings);
    addState<HumanStartHiddenState>(*this);
    player_stats->EventOnTired().Connect(
        connections, [this] { SoundManager::PlaySound3D(Position(), SpecialSoundType::Tired); });
    LevelEvents::EventEnter().Connect(connections, on_level_trigger);
    player_stats->UpdateCurrentHP();
    Idle();
}

void Player::Update() {
    Human::Update();
    SoundManager::SetListener(Position(), GameCamera::Right());
    if (IsDead() || IsHidden()) return;
    if (GameState::IsPaused()) {
        // A blow that is on its way goes on afterwards.
        if (!IsAttackInProgress()) Idle();
        return;
    }

    play_queued_effects();
    if (check_target_timer < checkTargetTime) check_target_timer += engine::Clock::Delta();
    player_block->Update();
    player_resurrection->Update();
    assist_controller->Update();
    follow_controls();
}

void Player::Destroyed() {
    if (player_stats && player_stats->Owner() == this) player_stats->RemovePlayer();
    player_resurrection = nullptr;
    if (player_head_messages_controller) player_head_messages_controller->Clear();
    Human::Destroyed();
}

void Player::onAwake() {
    game_player = &PlayerProfile::GamePlayer();
    stats = player_stats = &game_player->PlayerStats();
    effectsManager = &game_player->PlayerEffectsManager();
    inventory = &game_player->PlayerInventory();
    player_block = std::make_unique<PlayerBlock>(*this, *game_player);
    player_stats->SetPlayer(this);
}

std::unique_ptr<CharacterHeadMessagesController> Player::createHeadMessagesController() {
    auto controller = std::make_unique<PlayerHeadMessagesController>(*this, headMessageKeys,
                                                                     game_player->HeadMessagesMode());
    player_head_messages_controller = controller.get();
    return controller;
}

int Player::DressedItemLayer() const {
    return GameLayer::PlayerDressedItem;
}

void Player::onDie() {
    ObjectSelector::SetActive(false);
    if (Level* const level = Level::Instance()) level->PlayerDied();
    fakeDropItems();
    GameControls::ResetStatesAndTouches();
    isBlockButtonDown = false;
}

void Player::play_queued_effects() {
    if (!sound_to_play.empty()) SoundManager::PlaySound3D(Position(), std::exchange(sound_to_play, {}));
    if (vfx_to_play.empty()) return;
    AssetsManager::InstantiateFor(*this, std::exchange(vfx_to_play, {}), Position(),
                                  [this](engine::SceneObject& effect) {
                                      if (IsDead()) return AssetsManager::Release(effect);
                                      effect.SetPosition(Position());
                                      effect.SetParent(&Object());
                                  });
}

void Player::follow_controls() {
    const Vec3 way = steered_way();
    const MovementMode mode = is_held(ControlAction::Run) ? MovementMode::Run : MovementMode::Walk;
    isAttackButtonDown = is_held(ControlAction::Attack);
    isBlockButtonDown = is_held(ControlAction::Block);

    if (isAttackButtonDown || isBlockButtonDown)
        BattleMode(way, MovementMode::Walk);
    else if (IsBattleMode() || IsAttackInProgress())  // also the blow that ends a battle swings through
        fight_on(way, mode);
    else
        roam(way, mode);
}

/// He keeps his stance as long as there is somebody to face.
void Player::fight_on(Vec3 way, MovementMode mode) {
    BattleMode(way, MovementMode::Walk);
    if (AttackTarget() || IsAttackInProgress()) return;
    SetMove(way, TargetDirection(), mode);
    DisableBattleMode();
}

void Player::roam(Vec3 way, MovementMode mode) {
    findAttackTarget(autoFocusRadius, AIManager::FindEnemyMode::AtScreen);
    if (AttackTarget()) {
        BattleMode(way, MovementMode::Walk);
    } else if (UtilsMath::SqrLength(way) > UtilsMath::kEpsilon) {
        if (IsAutoMoving()) StopAutoMovement();
        player_head_messages_controller->OnTryMoveWithOverweight();
        move(way, mode);
    } else if (!IsAutoMoving()) {
        Idle();
    }
}

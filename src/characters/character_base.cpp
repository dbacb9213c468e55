#include "characters/character_base.h"

#include <algorithm>

#include "characters/character_chest.h"
#include "characters/combat/character_stun.h"
#include "characters/combat/hit_detection.h"
#include "characters/effects/character_effects_manager.h"
#include "characters/effects/effect_data_list.h"
#include "characters/head_messages_controller.h"
#include "characters/movement/auto_movement.h"
#include "characters/movement/character_shadow.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/states/character_state.h"
#include "characters/stats/character_stats.h"
#include "core/files/game_log.h"
#include "core/sound/sound_settings.h"
#include "engine/templates/fields.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"

CharacterBase::CharacterBase()
    : characterStun(std::make_unique<CharacterStun>(*this)),
      shadow(std::make_unique<CharacterShadow>()),
      auto_movement(std::make_unique<AutoMovement>(*this)),
      hitDetection(std::make_unique<HitDetection>(*this)),
      tmp_effects_list(std::make_unique<EffectDataList>()) {}

CharacterBase::~CharacterBase() = default;

std::uint64_t CharacterBase::CharacterLevel() const {
    return stats->Level();
}

void CharacterBase::SetLevel(std::uint64_t level) {
    stats->SetLevel(level);
}

std::uint64_t CharacterBase::KillExperience() const {
    return stats->KillExperience();
}

bool CharacterBase::HasPoisonInvulnerability() const {
    return stats->GetBoolParameterValue(CharacterParameterType::PoisonInvulnerability);
}

void CharacterBase::AddEffect(const std::shared_ptr<CharacterEffectData>& effect) {
    effectsManager->AddEffect(effect);
}

void CharacterBase::AddAdditionalEffects(const EffectList& effects) {
    effectsManager->AddEffects(effects);
}

void CharacterBase::RemoveAdditionalEffects(const EffectList& effects) {
    effectsManager->RemoveEffects(effects);
}

void CharacterBase::RemoveLevelEffects() {
    effectsManager->RemoveLevelEffects();
}

void CharacterBase::SetChest(ICharacterChest* carried) {
    chest = carried;
}

void CharacterBase::SaveChest(BinaryUnit& unit) const {
    if (chest) chest->Save(unit);
}

void CharacterBase::LoadChest(BinaryUnit& unit) {
    if (chest) chest->Load(unit);
}

AttackSpeeds CharacterBase::AttackAnimationSpeed() const {
    return stats->AttackAnimationSpeed();
}

void CharacterBase::shadowFadeIn(float from, float to, float duration, float delay) {
    shadow->StartFadeIn(from, to, duration, delay);
}

InteractionSetup CharacterBase::GetInteractionSetup(const CharacterBase&) const {
    return {Position(), attackDistance, 0};
}

void CharacterBase::Describe(engine::Fields& fields) {
    CharacterBody::Describe(fields);
    fields("soundMaterial", soundMaterial);
    fields("walkSpeed", walkSpeed);
    fields("walkBlockingSpeed", walkBlockingSpeed);
    fields("runSpeed", runSpeed);
    fields("shadow", *shadow);
    fields("eyePosition", eyePosition);
    fields("battleOnBlendTime", battleOnBlendTime);
    fields("leaveBattleRadius", leaveBattleRadius);
    fields("attackDistance", attackDistance);
    fields("maxAttackDistance", maxAttackDistance);
    fields("hitLayers", hitLayers);
    fields("hitDetectionParameters", hitDetectionParameters);
    fields("attackSoundChance", attackSoundChance);
    fields("bloodPrefab", bloodPrefab);
    fields("dieAnimationLayer", dieAnimationLayer);
}

void CharacterBase::Created() {
    animator = Object().FindBelow<engine::Animator>();
    onAwake();
    updateAttackDistanceSqr();
    check_hit_detection_parameters();
    if (animator)
        createAnimatorLayerController(*animator);
    else
        GameLog::Error(Object().Name() + " need Animator component!");

    CharacterBody::Created();
    if (!eyePosition) eyePosition = rotateNode;
    shadow->Init();
    head_messages_controller = createHeadMessagesController();
}

void CharacterBase::Enabled() {
    if (characterAnimatorController) characterAnimatorController->OnEnable();
}

void CharacterBase::Update() {
    if (IsDead()) {
        if (currentState) currentState->Update();
        return;
    }
    if (Position().y < GameVariables::ScriptValues::AutoKillHeight) return ForceDie();

    if (characterAnimatorController) characterAnimatorController->Update();
    update_state();
    if (GameState::IsPaused()) return;

    auto_movement->Update();
    characterStun->Update();
    stats->Update();
    effectsManager->Update();
    if (head_messages_controller && !IsDead()) head_messages_controller->Update();
}

void CharacterBase::LateUpdate() {
    shadow->Update();
    if (std::exchange(need_apply_attack, false)) apply_attack();
}

void CharacterBase::Destroyed() {
    currentBattle.LeaveBattle(*this);  // or his slot stays taken
    CharacterBody::Destroyed();
}

std::unique_ptr<CharacterHeadMessagesController> CharacterBase::createHeadMessagesController() {
    return nullptr;
}

/// Of two entries for one attack the first one counts.
void CharacterBase::check_hit_detection_parameters() const {
    const auto& list = hitDetectionParameters;
    if (list.empty()) GameLog::Error(Object().Name() + " has no hit detection parameters.");
    for (auto entry = list.begin(); entry != list.end(); ++entry) {
        if (std::ranges::find(list, entry->AttackType, &HitDetectionParameters::AttackType) == entry)
            continue;
        GameLog::Error(Object().Name() + " already has hit detection paramerets for " + entry->AttackType +
                       " attack. " + std::to_string(entry - list.begin()) +
                       " parameters have not been save.");
    }
}

void CharacterBase::add_effects(const EffectDataList& effects) {
    effectsManager->AddEffects(effects, CharacterEffectsManager::RecalculateMode::Recalculate);
}

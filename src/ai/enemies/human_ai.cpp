#include "ai/enemies/human_ai.h"

#include "characters/effects/character_effects_manager.h"
#include "characters/states/action_states.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/states/human_states.h"
#include "core/math/game_random.h"
#include "items/inventory/human_inventory.h"
#include "rules/balance/game_variables.h"
#include "rules/game_layer.h"

HumanAI::HumanAI() = default;
HumanAI::~HumanAI() = default;

void HumanAI::AddInventoryList(std::string_view list_name, const RangeUlong& level_range) {
    EnemyFighter::AddInventoryList(list_name, level_range);
    inventory->SetAllItemsNew();
}

void HumanAI::Created() {
    EnemyFighter::Created();
    addState<CallMinionsState>(*this, CharacterAnimationLayer::Actions);
    addState<HumanStartHiddenState>(*this);
}

void HumanAI::Update() {
    EnemyFighter::Update();
    if (IsDead()) dropItems();  // what was still being loaded when he died
}

void HumanAI::onAwake() {
    own_inventory = std::make_unique<HumanInventory>(InventoryGUISettings(4, 20, true));
    inventory = own_inventory.get();
    EnemyFighter::onAwake();
}

int HumanAI::DressedItemLayer() const {
    return GameLayer::EnemyDressedItem;
}

void HumanAI::onHandItemChanged(const std::shared_ptr<HandItemData>& right_item,
                                const std::shared_ptr<HandItemData>& left_item) {
    EnemyFighter::onHandItemChanged(right_item, left_item);
    const auto& held = right_item ? right_item : left_item;
    if (held && held->Info().ItemType() != ItemType::Shield)
        effectsManager->AddEffects(held->Effects(), CharacterEffectsManager::RecalculateMode::Recalculate);
}

bool HumanAI::canBlockHit(const CharacterBase* from, const Damage& damage) const {
    return EnemyFighter::canBlockHit(from, damage) &&
           GameRandom::CheckChance(GameVariables::AI.BlockChance, GameRandom::Main);
}

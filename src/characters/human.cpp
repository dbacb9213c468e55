#include "characters/human.h"

#include <algorithm>

#include "characters/states/basic_states.h"
#include "characters/states/human_battle_state.h"
#include "characters/states/human_layer_animator_controller.h"
#include "characters/states/human_states.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "items/dressing/appearance.h"
#include "items/inventory/human_inventory.h"
#include "items/inventory/inventory_manager.h"
#include "items/objects/item.h"
#include "levels/level.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"

using Parameter = CharacterParameterType;
using GameRandom::CheckChance;
using GameRandom::Main;

namespace {

constexpr float kNoBlockAfterHitTime = 0.3f;

void take_share(Damage& damage, float share) {
    damage.damage = Amounts::Subtract(damage.damage, Amounts::Scale(damage.damage, share));
}

}  // namespace

Human::Human() : appearance(std::make_unique<Appearance>()) {}
Human::~Human() = default;

bool Human::IsBlocking() const {
    return !IsAttackInProgress() && humanAnimatorController && humanAnimatorController->IsBlocking();
}

bool Human::IsShieldInHand() const {
    return appearance->IsShieldInHand();
}

std::shared_ptr<WeaponData> Human::CurrentWeaponData() const {
    return appearance->WeaponData();
}

const WeaponInfo* Human::CurrentWeaponInfo() const {
    const auto weapon = CurrentWeaponData();
    return weapon ? &weapon->WeaponInfo() : nullptr;
}

std::shared_ptr<HandItemData> Human::BlockWeaponData() const {
    return appearance->BlockWeaponData();
}

Weapon* Human::CurrentWeapon() const {
    return appearance->Weapon();
}

Shield* Human::CurrentShield() const {
    return appearance->Shield();
}

Inventory* Human::GetInventory() const {
    return inventory;
}

void Human::AddInventoryList(std::string_view list_name, const RangeUlong& level_range) {
    InventoryManager::AddToInventory(*inventory, list_name, level_range);
}

void Human::SaveInventory(BinaryUnit& unit) {
    inventory->SaveInventory(unit);
}

void Human::LoadInventory(BinaryUnit& unit) {
    inventory->LoadInventory(unit);
}

AttackSpeeds Human::AttackAnimationSpeed() const {
    const WeaponInfo* const weapon = CurrentWeaponInfo();
    if (!weapon) return CharacterBase::AttackAnimationSpeed();
    const float modifier = stats->GetFloatParameterValue(Parameter::AttackSpeedModifier);
    return {modifier * weapon->SpeedBase(), modifier * weapon->SpeedPowerBase()};
}

void Human::OnStartAttackSound() {
    if (IsAttackInProgress() && CurrentWeapon())
        SoundManager::PlaySound3D(appearance->HandSlot()->Position(), SoundType::Whoosh,
                                  GetWeaponSoundMaterial());
}

void Human::LeaveBattle() {
    CharacterBase::LeaveBattle();
    DisableBattleMode();
}

void Human::SetCollisionEnabled(bool enabled) {
    CharacterBase::SetCollisionEnabled(enabled);
    if (blockCollider) blockCollider->SetEnabled(enabled);
}

void Human::Resurrect() {
    CharacterBase::Resurrect();
    appearance->OnRessurect();
    if (humanAnimatorController) humanAnimatorController->OffBlockLayers();
}

void Human::Describe(engine::Fields& fields) {
    CharacterBase::Describe(fields);
    fields("appearance", appearance);
    fields.Optional("blockCollider", blockCollider);
    fields("blockAngle", blockAngle);
}

void Human::Created() {
    CharacterBase::Created();
    addState<IdleState>(*this);
    addState<MotionState>(*this);
    addState<CollectingState>(*this);
    addState<HumanBattleState>(*this, rotateBone);
    addState<HumanKnockdownState>(*this);
    addState<HumanKnockoutState>(*this);
    addState<IdleStunState>(*this);
    addState<DieState>(*this);
    appearance->Init(rootBone ? *rootBone : Object(), *inventory, DressedItemLayer(),
                     [this](const auto& right, const auto& left) { onHandItemChanged(right, left); });
    setState(CharacterStateType::Idle, false);
}

void Human::Update() {
    CharacterBase::Update();
    if (IsDead() || GameState::IsPaused()) return;
    forbidden_block_timer = std::max(0.f, forbidden_block_timer - engine::Clock::Delta());
    appearance->Update();
}

void Human::Destroyed() {
    appearance->OnDestroy();
    CharacterBase::Destroyed();
}

void Human::onHandItemChanged(const std::shared_ptr<HandItemData>&,
                              const std::shared_ptr<HandItemData>& left_item) {
    if (humanAnimatorController) humanAnimatorController->SetHandItem(left_item != nullptr);
    updateAttackDistanceSqr();
}

bool Human::hasItem(ItemType type, ItemSubType subtype) const {
    return inventory->HasItem(type, subtype);
}

void Human::forbideBlockAfterShieldDrop() {
    forbidden_block_timer = GameVariables::AI.NoBlockAfterShieldDropTime;
}

void Human::createAnimatorLayerController(engine::Animator& model_animator) {
    auto controller =
        std::make_unique<HumanLayerAnimatorController>(*this, model_animator, battleOnBlendTime);
    humanAnimatorController = controller.get();
    characterAnimatorController = std::move(controller);
}

bool Human::canBlockHit(const CharacterBase*, const Damage& damage) const {
    if (!IsBlocking() || IsStunned() || damage.hitComboType == HitComboType::Area) return false;
    const Vec3 to_blow = UtilsMath::GetMoveDirectionVector(damage.fromPosition - Position());
    if (UtilsMath::Angle(to_blow, CurrentDirection()) >= blockAngle) return false;
    if (damage.hitComboType != HitComboType::Range && damage.hitComboType != HitComboType::Sector)
        return true;
    return CheckChance(stats->GetFloatParameterValue(Parameter::RangeAttackBlockChance), Main);
}

void Human::blockDamage(Damage& damage) {
    const auto guard = BlockWeaponData();
    if (!guard) return;
    const std::uint64_t block =
        Amounts::Add(stats->GetUlongParameterValue(Parameter::Block), guard->HandItemParameters().block);
    damage.damage = Amounts::Subtract(damage.damage, block);
}

void Human::armorBlockDamage(const CharacterBase* from, Damage& damage) {
    if (CheckChance(stats->GetFloatParameterValue(Parameter::NoBlockingFullBlockChance), Main))
        return block_all(damage);
    if (CheckChance(stats->GetFloatParameterValue(Parameter::NoBlockingThirtyBlockChance), Main))
        take_share(damage, 0.3f);
    take_share(damage, stats->GetFloatParameterValue(Parameter::FreeBlockingShieldBlockPercent));

    const auto armor = static_cast<float>(CharacterArmor());
    const auto level = static_cast<float>((from ? from : this)->CharacterLevel());
    take_share(damage, armor / (GameVariables::Stats.ArmorEnemyLevelCoeff * level + armor));
}

void Human::onRecieveHit(CharacterBase* from, const Damage& damage) {
    CharacterBase::onRecieveHit(from, damage);
    if (!damage.IsHitBlocked) {
        forbidden_block_timer = kNoBlockAfterHitTime;
        return;
    }
    const Item* guard = CurrentShield();
    if (!guard) guard = CurrentWeapon();
    if (from && guard)
        SoundManager::PlaySound3D(Position(), SoundType::HitBlocked, from->GetWeaponSoundMaterial(),
                                  guard->SoundMaterial());
}

void Human::dropShield(Vec3 velocity) {
    CharacterBase::dropShield(velocity);
    forbideBlockAfterShieldDrop();
}

void Human::dropItem(HumanSlotType slot, Vec3 velocity) {
    if (!appearance->GetFromSlot(slot)) return;  // what is still being loaded stays his
    Item* const item = appearance->TakeItemFromSlot(slot);
    if (slot == HumanSlotType::LeftHand) inventory->TakeLeftHandItem();
    if (slot == HumanSlotType::RightHand) inventory->TakeRightHandItem();
    item->LetFall(velocity);
    if (Level* const level = Level::Instance()) level->AddDroppedItem(*item);
}

void Human::dropItems() {
    dropItem(HumanSlotType::RightHand, Vec3(0));
    dropItem(HumanSlotType::LeftHand, Vec3(0));
}

void Human::fakeDropItem(HumanSlotType slot, Vec3 velocity) {
    if (Item* const item = appearance->GetFromSlot(slot)) item->LetFall(velocity);
}

void Human::fakeDropItems() {
    fakeDropItem(HumanSlotType::RightHand, Vec3(0));
    fakeDropItem(HumanSlotType::LeftHand, Vec3(0));
}

void Human::block_all(Damage& damage) {
    GenerateVFX("VFX/FullBlock", "VFX/FullBlock", true);
    damage.damage = 0;
}

/*
 * Works out what a blow does to a fighter and plays out its consequences. AddBeforeHitEffects
 * settles dodge, guard, resistance and armour in the Damage, and Hit then acts on the finished
 * Damage: it joins the two in battle, pushes or stuns, takes the health, and handles death or adds
 * the effects. EffectHit is the short way, with resistance but no dodge, guard or push. Both take
 * health through lose_health and must check for death afterwards, since losing health doesn't
 * itself run Die.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "ai/ai_manager.h"
#include "characters/character_base.h"
#include "characters/combat/battle_manager.h"
#include "characters/combat/character_stun.h"
#include "characters/player.h"
#include "characters/states/character_battle_state.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/math/scene_math.h"
#include "core/sound/sound_manager.h"
#include "items/dressing/appearance.h"
#include "rules/balance/game_variables.h"

using namespace engine;
using namespace UtilsMath;
using Parameter = CharacterParameterType;
using GameRandom::CheckChance;
using GameRandom::Main;

namespace {

/// Something always gets through.
std::uint64_t resisted(std::uint64_t damage, float resistance) {
    // A resistance of 1 or more leaves exactly 1. Zero damage would be raised to 1 as well, so
    // callers must sort that out first.
    return resistance >= 1 ? 1 : std::max<std::uint64_t>(1, Amounts::Scale(damage, 1 - resistance));
}

bool are_friends(CharacterGroup a, CharacterGroup b) {
    // Groups are bit sets; one bit in common makes friends.
    return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

/// Whether the one whom he faces in the player's fight stands to the east of him.
bool is_opponent_right(const CharacterBase& character) {
    // For all but the player the opponent is the player himself; for the player it is his attack
    // target. With no opponent the answer is right.
    const CharacterBase* opponent = Player::Current();
    if (opponent == &character) opponent = character.AttackTarget();
    return !opponent || opponent->Position().x >= character.Position().x;
}

}  // namespace

void CharacterBase::AddBeforeHitEffects(CharacterBase* from, Damage& damage) {
    damage.IsHitBlocked = canBlockHit(from, damage);
    if (canDodge(damage)) {
        damage.IsDodge = true;
        return;
    }
    // The flag stays only when it has broken a guard.
    if (damage.IsBlockIgnored) damage.IsBlockIgnored = std::exchange(damage.IsHitBlocked, false);

    if (damage.IsHitBlocked) {
        // A guard stops these two kinds entirely, so nothing is left for resistance or armour to
        // reduce.
        if (damage.hitComboType == HitComboType::Range || damage.hitComboType == HitComboType::Sector) {
            damage.damage = 0;
            return;
        }
        blockDamage(damage);
    }
    apply_resistance(damage);
    armorBlockDamage(from, damage);
    applyAdaptiveAssist(damage);
    // Has to come last, as it compares the final amount: a blow that exceeds his health counts as
    // unblocked, so Hit treats it as a wound. Damage equal to his health stays blocked.
    if (damage.damage > current_hp) damage.IsHitBlocked = false;
}

void CharacterBase::Hit(CharacterBase* from, const Damage& damage, const EffectDataList& effects) {
    if (IsDead()) return;
    if (from && !damage.IsSimpleHit) {
        BattleManager::SetBattle(*from, *this);
        AIManager::Signal(from, AISignalType::Attack, character_id);
    }
    // A dodged blow has still started the battle and signalled the AI above, but costs no health.
    if (damage.IsDodge) return GenerateVFX("VFX/MissLeft", "VFX/MissRight", true);

    hitEffects(from, damage);
    if (damage.IsCrit) GenerateVFX("VFX/CritRight", "VFX/CritLeft", true);
    if (damage.IsBlockIgnored) GenerateVFX("VFX/ShieldCorruptRight", "VFX/ShieldCorruptLeft", false);
    // onRecieveHit must follow this, because it chooses between the death and pain sounds by
    // asking IsDead.
    lose_health(damage);
    onRecieveHit(from, damage);

    if (IsDead()) {
        Die();
        if (from) from->onEnemyKill(*this);
    } else if (!damage.IsHitBlocked && damage.damage != 0) {
        add_effects(effects);
    }
}

void CharacterBase::EffectHit(const Damage& damage) {
    if (IsDead()) return;
    if (damage.damageType == DamageType::Poison) GenerateVFX("VFX/PoisonRight", "VFX/PoisonLeft", false);
    Damage taken = damage;
    apply_resistance(taken);
    lose_health(taken);
    if (IsDead()) Die();
}

bool CharacterBase::RecieveIdleStun(float time) {
    return characterStun->RecieveIdleStun(time);
}

void CharacterBase::OnRecieveFracture() {
    GenerateVFX("VFX/FractureRight", "VFX/FractureLeft", false);
    event(CharacterCallback::FractureRecieve).Run();
}

void CharacterBase::GenerateVFX(std::string_view right_prefab_name, std::string_view left_prefab_name,
                                bool use_center_position) {
    const bool is_right = is_opponent_right(*this);
    const auto place = [this, is_right, use_center_position](SceneObject& sign) {
        const Vec3 view =
            current_camera ? GetMoveDirectionVector(current_camera->Object().Forward()) : kForward;
        // With height 2 and radius 0.4 the sign sits 1.5 up and 0.4 towards the camera, or else 2
        // up and 0.1 to the side away from the opponent.
        const Vec3 offset = use_center_position
                                ? kUp * 0.75f * Height() - view * Radius()
                                : kUp * Height() + kRight * Radius() * (is_right ? -0.25f : 0.25f);
        sign.SetParent(&Object());
        sign.SetPosition(Position() + offset);
    };
    AssetsManager::InstantiateFor(*this, is_right ? right_prefab_name : left_prefab_name, Position(), place);
}

void CharacterBase::dropShield(Vec3 velocity) {
    dropItem(HumanSlotType::LeftHand, velocity);
}

// Once CanStun holds and he isn't in a Flip, an Area hit stuns without a roll. Others need an
// attacker who isn't tired, and his stats give the chance, a separate one for blows that were
// blocked.
bool CharacterBase::needRecieveStun(const CharacterBase* from, const Damage& damage) const {
    if (!damage.CanStun || IsInState(CharacterStateType::Flip)) return false;
    if (damage.hitComboType == HitComboType::Area) return true;
    if (!from || from->IsTired()) return false;
    return CheckChance(damage.IsHitBlocked
                           ? from->stats->GetFloatParameterValue(Parameter::BlockingStunChance)
                           : from->stats->StunChance(),
                       Main);
}

void CharacterBase::onRecieveHit(CharacterBase* from, const Damage& damage) {
    const bool is_wound = !damage.IsHitBlocked;
    if (is_wound && from)
        SoundManager::PlaySound3D(Position(), SoundType::Hit, from->GetWeaponSoundMaterial(), soundMaterial);
    if (IsDead())
        SoundManager::PlaySound3D(Position(), SoundType::Death, soundMaterial);
    else if (is_wound && CheckChance(GameVariables::Other.PainSoundChance, Main))
        SoundManager::PlaySound3D(Position(), SoundType::Pain, soundMaterial);

    if (damage.IsCrit) event(CharacterCallback::CritRecieve).Run();
    if (!damage.IsSweeping())
        show_hit(is_wound ? bloodPrefab : "VFX/Parry",
                 from ? from->HitDirection() : Position() - damage.fromPosition);
}

bool CharacterBase::canDodge(const Damage& damage) const {
    return !damage.IsSweeping() && CheckChance(stats->GetFloatParameterValue(Parameter::Dodge), Main);
}

void CharacterBase::apply_resistance(Damage& damage) const {
    if (damage.damage == 0) return;
    float resistance = stats->GetFloatParameterValue(Parameter::DamageResistance);
    if (are_friends(damage.CharacterGroup, Group()))
        resistance += GameVariables::Other.FriendlyGroupDamageResistance;
    damage.damage = resisted(damage.damage, resistance);
    // Poison passes through both resistances in turn, not through their sum: 100 with 0.5 and 0.5
    // becomes 50, then 25, where a sum of 1 would leave only 1.
    if (damage.damageType == DamageType::Poison)
        damage.damage = resisted(damage.damage, stats->GetFloatParameterValue(Parameter::PoisonResistance));
}

void CharacterBase::hitEffects(CharacterBase* from, const Damage& damage) {
    event(CharacterCallback::HitRecieve).Run();
    // Sector hits raise the event but neither push, stun nor play a reaction.
    if (damage.hitComboType == HitComboType::Sector) return;

    if (from) {
        push(GetMoveDirectionVector(Position() - from->Position()),
             damage.IsHitBlocked ? damage.blockedPushDistance : damage.pushDistance);
        if (damage.IsShieldKnockOut && damage.IsHitBlocked)
            dropShield(from->HitDirection() * GameVariables::Other.ShieldKnockOutSpeedAmplify);
    }

    const HitType side = side_of(from, damage);
    // RecieveStun can refuse, for instance when he already lies in Knockdown; then the ordinary
    // reaction below follows.
    if (needRecieveStun(from, damage) && characterStun->RecieveStun(damage)) {
        if (characterAnimatorController) {
            characterAnimatorController->SetBattle(false);
            characterAnimatorController->SetHitType(side);
        }
        return event(CharacterCallback::StunRecieve).Run();
    }

    if (from && !damage.IsHitBlocked) from->applyIdleStun(*this);
    if (auto* battle = battle_state())
        battle->RecieveHit(from, side);
    else if (characterAnimatorController)
        characterAnimatorController->RecieveHit(side);
}

// Behind means more than 90 degrees from where he faces. Otherwise the swing decides: a blow
// straight against his facing has a slant of 0, and just slants between 20 and 60 count as
// sideways, so 40 gives Left, -40 gives Right, and 15 or 70 give Forward.
HitType CharacterBase::side_of(const CharacterBase* from, const Damage& damage) const {
    const Vec3 source = from ? from->Position() : damage.fromPosition;
    if (Angle(target_direction, source - Position()) > 90) return HitType::Back;
    const float slant = from ? SignedAngle(-target_direction, from->HitDirection()) : 0;
    if (std::abs(slant) <= 20 || std::abs(slant) >= 60) return HitType::Forward;
    return slant < 0 ? HitType::Right : HitType::Left;
}

void CharacterBase::lose_health(const Damage& damage) {
    // In god mode the floor is 1, so 500 damage at 30 health leaves 1.
    ReduceHP(damage.damage, IsGodMode() ? 1 : 0);
}

void CharacterBase::show_hit(const std::string& prefab, Vec3 direction) {
    if (prefab.empty()) return;
    AssetsManager::InstantiateFor(
        *this, prefab, Position() + kUp * Height() / 2.f,
        [direction](SceneObject& effect) { effect.SetRotation(LookRotation(direction)); });
}

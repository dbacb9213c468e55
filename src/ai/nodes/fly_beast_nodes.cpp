/*
 * Brings a hidden flyer out on a circle round its battle target, and switches a flyer's mode. Each
 * leg is a walk to one point on the circle. OnUpdate notices the arrival by distance and has
 * circle_on start the next leg, until the flyer is no longer hidden, the target is dead or
 * HiddenCorrectHeight returns false.
 */
#include "ai/nodes/fly_beast_nodes.h"

#include "ai/controllers/ai_beast.h"
#include "ai/nodes/surroundings.h"
#include "characters/character_base.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "core/texts/xml_extensions.h"

namespace {

constexpr float kMoveAngle = 10;
constexpr int kFlightPointTries = 10;
constexpr float kFlightPointDistance = 0.1f;

}  // namespace

void AIFlyBeastFromHiddenAction::Load(const XmlNode& element) {
    move_distance = parseParameterFloat(element, "move_distance", move_distance);
}

void AIFlyBeastFromHiddenAction::OnStop() {
    AICharacterAction::OnStop();
    owner->ResetMove();
    if (owner->IsHidden() && status != Fail) owner->SetStartHidden(false);
}

void AIFlyBeastFromHiddenAction::OnStart() {
    status = dynamic_cast<AIFlyBeast*>(owner) ? Running : Fail;
    if (status == Running && owner->IsHidden()) circle_on();
}

AIBehaviorStatus AIFlyBeastFromHiddenAction::OnUpdate() {
    if (status == Fail || owner->IsDead()) return Fail;
    const CharacterBase* target = owner->BattleTarget();
    if (!owner->IsHidden() || (target && target->IsDead())) return Done;
    // OnStart has set status to Fail for other controllers, so only a flyer gets as far as this
    // static_cast.
    if (!static_cast<AIFlyBeast*>(owner)->HiddenCorrectHeight()) return Done;
    if (glm::distance(owner->Position(), target_point) < kFlightPointDistance) circle_on();
    return Running;
}

void AIFlyBeastFromHiddenAction::circle_on() {
    // With its own position as the point, an attempt that starts no leg counts as arrived in the
    // next update and is repeated.
    target_point = owner->Position();
    if (!owner->BattleTarget()) return;
    const Vec3 target = owner->BattleTargetPosition();
    const Vec3 outwards = UtilsMath::GetMoveDirectionVector(owner->Position() - target) * move_distance;
    // The turns grow from 10 to 100 degrees, measured from where it is now, and the first that
    // finds ground is taken.
    for (int i = 1; i <= kFlightPointTries; ++i) {
        const Vec3 wanted = target + UtilsMath::Turned(outwards, kMoveAngle * static_cast<float>(i));
        const auto point = Surroundings::NearestGround(*owner, wanted, 1);
        if (!point) continue;
        target_point = *point;
        return owner->MoveTo(target_point, {}, MovementMode::Walk);
    }
}

void AIFlyBeastSetModeNode::Load(const XmlNode& element) {
    mode = GetFlyBeastMode(XmlExtensions::GetAttributeString(element, "mode"));
}

bool AIFlyBeastSetModeNode::act() {
    auto* const flyer = dynamic_cast<AIFlyBeast*>(owner);
    if (flyer) flyer->SetFlyBeastMode(mode);
    return flyer;
}

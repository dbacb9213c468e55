/*
 * Branches the tree on a question about the enemy's target or interaction object. Load ties up to
 * two children to the answers, OnStart asks doCheck once and stores the result, and OnUpdate keeps
 * running the child that fits it. The two search actions at the end supply what the questions
 * need: one sets the battle target, the other the interaction object.
 */
#include "ai/nodes/check_nodes.h"

#include <cmath>

#include "ai/nodes/surroundings.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "core/texts/xml_extensions.h"

void AICharacterCheckNode::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children) {
        // Other elements are skipped. If an answer is given twice, the later child that loads
        // takes its place.
        if (child.name != "NodeTrue" && child.name != "NodeFalse") continue;
        const XmlNode* node = XmlExtensions::Find(child, "Node");
        if (AIBehaviorNode* added = node ? AddChild(load_node(*node)) : nullptr)
            (child.name == "NodeTrue" ? true_node : false_node) = added;
    }
}

// The question isn't asked again here, so the branch keeps running even if the answer would have
// changed meanwhile.
AIBehaviorStatus AICharacterCheckNode::OnUpdate() {
    if (check_status == CheckStatus::Fail) return Fail;
    AIBehaviorNode* const branch = check_status == CheckStatus::TrueResult ? true_node : false_node;
    return branch ? branch->Update() : Fail;
}

void AICharacterCheckDistanceRangeAction::Load(const XmlNode& element) {
    AICharacterCheckNode::Load(element);
    distance = parseParameterRangeFloat(element, "distance", distance);
}

AICharacterCheckNode::CheckStatus AICharacterCheckDistanceRangeAction::doCheck() const {
    const IInteractable* object = owner->Interactable();
    if (!object) return CheckStatus::Fail;
    // A distance outside the range is an answer and runs "NodeFalse"; only a missing object makes
    // the node fail.
    return answer(distance.Include(glm::distance(object->Position(), owner->Position())));
}

void AICharacterCheckMinDistanceAction::Load(const XmlNode& element) {
    AICharacterCheckNode::Load(element);
    distance = parseParameterFloat(element, "distance", distance);
}

AICharacterCheckNode::CheckStatus AICharacterCheckMinDistanceAction::doCheck() const {
    const IInteractable* object = owner->Interactable();
    if (!object) return CheckStatus::Fail;
    // Strictly nearer: with a distance of 1, an object at exactly 1 m gives false.
    return answer(glm::distance(object->Position(), owner->Position()) < distance);
}

AICharacterCheckNode::CheckStatus AICharacterCheckObstaclesAction::doCheck() const {
    const IInteractable* object = owner->Interactable();
    // Stays Fail when no path is found, so then neither child runs.
    CheckStatus result = CheckStatus::Fail;
    if (!object) return result;
    // The fighter answers inside the call.
    owner->CalculatePathLength(owner->Position(), object->Position(), [&](bool found, float length) {
        const float detour = std::abs(length - Surroundings::DistanceToBattleTarget(*owner));
        if (found) result = answer(length > 0 && detour > Surroundings::kMaxDetour);
    });
    return result;
}

AICharacterCheckNode::CheckStatus AICharacterCheckTargetFightAction::doCheck() const {
    const CharacterBase* target = owner->BattleTarget();
    return target ? answer(target->InBattle()) : CheckStatus::Fail;
}

AICharacterCheckNode::CheckStatus AICharacterCheckTargetGoAway::doCheck() const {
    constexpr float kMaxAngle = 45;
    const CharacterBase* target = owner->BattleTarget();
    if (!target) return CheckStatus::Fail;
    const Vec3 away = target->Position() - owner->Position();
    // Standing still is never going away. For an enemy at the origin and a target at (4, 0, 0),
    // moving along (1, 0, 0) makes 0 degrees and counts, while moving along (0, 0, 1) makes 90 and
    // doesn't.
    return answer(target->IsMoving() && UtilsMath::Angle(target->MoveDirection(), away) < kMaxAngle);
}

AICharacterCheckNode::CheckStatus AICharacterCheckVisibilityAction::doCheck() const {
    const CharacterBase* target = owner->BattleTarget();
    return target ? answer(owner->IsTargetVisible(target, false)) : CheckStatus::Fail;
}

bool AICharacterSearchTargetAction::act() {
    Player* const player = GamePlayer::Player();
    if (player) owner->SetBattleTarget(player);
    // The pointer turns into the result: without a player the action fails and the old battle
    // target stays.
    return player;
}

bool AICharacterSearchPlayerAction::act() {
    Player* const player = GamePlayer::Player();
    if (player) owner->SetInteraction(*player);
    return player;
}

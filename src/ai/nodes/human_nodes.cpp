/*
 * Gives human controllers a timed action, a guard against a striking target, and a watch that
 * switches between two children by sight. The block settles its result in OnStart, and OnUpdate
 * only counts down a guard that was raised. The watch looks again every half second and in between
 * updates the child that fits its last look.
 */
#include "ai/nodes/human_nodes.h"

#include "ai/controllers/ai_human.h"
#include "characters/character_base.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"

namespace {

constexpr float kLookTime = 0.5f;

}  // namespace

bool AIHumanAction::is_human() const {
    return dynamic_cast<const AIHuman*>(owner);
}

void AIHumanDoAction::Load(const XmlNode& element) {
    time_range = parseParameterRangeFloat(element, "time_range", time_range);
}

AIBehaviorStatus AIHumanDoAction::OnUpdate() {
    if (!is_human()) return Fail;
    return timer.Tick() ? Done : Running;
}

void AIHumanBlockAction::Load(const XmlNode& element) {
    time_range = parseParameterRangeFloat(element, "time_range", time_range);
    chance = parseParameterFloat(element, "chance", chance);
}

void AIHumanBlockAction::OnStop() {
    AIHumanAction::OnStop();
    // Called however the node ends, even when OnStart raised no guard.
    owner->EndBlock();
}

void AIHumanBlockAction::OnStart() {
    const CharacterBase* target = owner->BattleTarget();
    status = target && is_human() ? Done : Fail;
    // A Done status implies a target, so the test for Fail must come first to keep a null target
    // from being used. A target that is not striking leaves the status at Done.
    if (status == Fail || !target->IsAttackInProgress()) return;
    if (!GameRandom::CheckChance(chance, GameRandom::Main)) return;
    time_left = time_range.Rand();
    owner->StartBlock();
    status = Running;
}

AIBehaviorStatus AIHumanBlockAction::OnUpdate() {
    if (status != Running) return status;
    owner->BattleLookToTarget();
    time_left -= engine::Clock::Delta();
    // With 0.5 drawn and frames of 0.2 the rest is 0.3, 0.1 and then below 0, so the third update
    // is Done.
    return time_left <= 0 ? Done : Running;
}

void AIHumanWatchTargetSequence::Load(const XmlNode& element) {
    visible_node = add_wrapped(element, "VisibleNode");
    not_visible_node = add_wrapped(element, "NotVisibleNode");
    if (!visible_node) GameLog::Error("AIHumanWatchTargetSequence::Load: VisibleNode not found.");
    if (!not_visible_node) GameLog::Error("AIHumanWatchTargetSequence::Load: NotVisibleNode not found.");
    visible_distance = parseParameterFloat(element, "visible_distance", visible_distance);
}

void AIHumanWatchTargetSequence::OnStart() {
    // With the default visible_distance of 0 he starts unseeing, and look() keeps it so, as no
    // distance is below 0.
    is_visible = visible_distance > 0 && owner->IsTargetVisible(owner->InteractedCharacter(), false);
    check_timer.Start(kLookTime);
}

AIBehaviorStatus AIHumanWatchTargetSequence::OnUpdate() {
    if (!visible_node || !not_visible_node || !owner->Interactable()) return Fail;
    const CharacterBase* watched = owner->InteractedCharacter();
    if (watched && watched->IsDead()) return Done;
    if (check_timer.Tick()) look();
    if (is_visible) return visible_node->Update();
    // Done from this child counts as Running, so only its failure ends the watch, while the
    // visible child's status is passed on as it is.
    return not_visible_node->Update() == Fail ? Fail : Running;
}

void AIHumanWatchTargetSequence::look() {
    check_timer.Start(kLookTime);
    // This uses Interactable() unchecked and relies on OnUpdate having failed without one.
    const bool sees =
        glm::distance(owner->Interactable()->Position(), owner->Position()) < visible_distance &&
        owner->IsTargetVisible(owner->InteractedCharacter(), true);
    // Only a change resets, and it resets the child being left, so a steady view does not disturb
    // the running one.
    if (sees != is_visible) (sees ? not_visible_node : visible_node)->Reset();
    is_visible = sees;
}

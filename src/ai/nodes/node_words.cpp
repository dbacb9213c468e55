/*
 * Turns the type word of a behaviour node into a new node object. A constant table pairs each word
 * with a function that makes one class, and Create searches it from the top and calls the function
 * it finds. The node comes back with only its default values: its attributes, children and owner
 * are given to it afterwards through Load and SetOwner. A new node type needs its header included
 * here and a row in the table.
 */
#include <algorithm>
#include <string>

#include "ai/nodes/attack_nodes.h"
#include "ai/nodes/battle_nodes.h"
#include "ai/nodes/check_nodes.h"
#include "ai/nodes/circling_nodes.h"
#include "ai/nodes/composite_nodes.h"
#include "ai/nodes/fly_beast_nodes.h"
#include "ai/nodes/human_nodes.h"
#include "ai/nodes/movement_nodes.h"
#include "ai/nodes/utility_nodes.h"
#include "core/files/game_log.h"

namespace {

// Each instance has the same signature whatever the class, which lets plain function pointers to
// them share one table. The class must be concrete, have a default constructor and derive publicly
// from AIBehaviorNode, or its row does not compile.
template <class Node>
std::unique_ptr<AIBehaviorNode> make() {
    return std::make_unique<Node>();
}

struct NodeWord {
    // Only a view, so the text must outlive the table, as string literals do.
    std::string_view word;
    std::unique_ptr<AIBehaviorNode> (*create)();
};

/// data/AI/README.md tells authors of each.
constexpr NodeWord kNodeWords[] = {
    {"decoration", make<AIBehaviorDecorationNode>},
    {"sequence", make<AIBehaviorSequenceNode>},
    {"random_child", make<AIBehaviorRandomChildNode>},
    {"try_catch", make<AIBehaviorTryCatchNode>},
    {"resolve", make<AIBehaviorResolveNode>},

    {"around_spawn_point", make<AICharacterAroundSpawnPoint>},
    {"move_away_point", make<AICharacterMoveAwayPoint>},
    {"set_default_position", make<AICharacterSetDefaultPosition>},
    {"set_point", make<AICharacterSetPoint>},
    {"move", make<AICharacterMoveAction>},
    {"move_check_distance", make<AICharacterMoveCheckDistanceAction>},
    {"move_back", make<AICharacterMoveBackAction>},
    {"teleport", make<AICharacterTeleport>},
    {"wait", make<AICharacterWaitAction>},

    {"battle_phase_controller", make<AICharacterBattlePhaseControllerNode>},
    {"battle_sequence", make<AICharacterBattleSequenceNode>},
    {"battle_move", make<AICharacterBattleMoveAction>},
    {"keep_distance", make<AICharacterBattleKeepDistanceAction>},

    {"check_distance_range", make<AICharacterCheckDistanceRangeAction>},
    {"check_min_distance", make<AICharacterCheckMinDistanceAction>},
    {"check_obstacles", make<AICharacterCheckObstaclesAction>},
    {"check_target_fight", make<AICharacterCheckTargetFightAction>},
    {"check_target_go_away", make<AICharacterCheckTargetGoAway>},
    {"check_visibility", make<AICharacterCheckVisibilityAction>},
    {"search_target", make<AICharacterSearchTargetAction>},
    {"search_player", make<AICharacterSearchPlayerAction>},

    {"melee_attack", make<AICharacterMeleeAttackAction>},
    {"melee_power", make<AICharacterMeleePowerAttackAction>},
    {"range_attack", make<AICharacterRangeAttackAction>},
    {"jump_power", make<AICharacterJumpPowerAttackAction>},
    {"stomp", make<AICharacterStompAction>},
    {"look_to_target", make<AICharacterLookToTargetAction>},
    {"flip", make<AICharacterFlipAction>},

    {"move_around", make<AICharacterMoveAroundAction>},
    {"move_around_and_attack", make<AICharacterMoveAroundAndAttackAction>},

    {"fly_from_hidden", make<AIFlyBeastFromHiddenAction>},
    {"fly_beast_set_mode", make<AIFlyBeastSetModeNode>},

    {"do_action", make<AIHumanDoAction>},
    {"take_item", make<AIHumanTakeInHandAction>},
    {"block", make<AIHumanBlockAction>},
    {"watch_sequence", make<AIHumanWatchTargetSequence>},

    {"change_behaviour", make<AICharacterChangeBehaviourAction>},
    {"to_last_behaviour", make<AICharacterToLastBehaviourAction>},
    {"behavior_mod_state", make<AIBehaviorModeStateNode>},
    {"signal", make<AICharacterSignalAction>},
    {"play_sound", make<AICharacterPlaySound>},
    {"start_hidden", make<AICharacterStartHiddenAction>},
    {"in_cage", make<AICharacterInCageAction>},
    {"take_from_ground", make<AICharacterTakeFromGroundAction>},
    {"call_minions", make<AICharacterCallMinionsAction>},
};

}  // namespace

std::unique_ptr<AIBehaviorNode> AIBehaviorNode::Create(std::string_view type_word) {
    // The match is exact, with upper and lower case told apart: "move" does not find "move_back",
    // nor does "Move" find "move". If a word stood in two rows, the upper one would win and the
    // lower could not be reached.
    const auto known = std::ranges::find(kNodeWords, type_word, &NodeWord::word);
    if (known != std::end(kNodeWords)) return known->create();
    // The view is copied into a string because a literal and a string_view cannot be joined with
    // +.
    GameLog::Error("AIBehaviorNode::Create: unknown node type: " + std::string(type_word));
    // An unknown word costs only its own node if the caller can take null, as AddChild does by
    // adding nothing.
    return nullptr;
}

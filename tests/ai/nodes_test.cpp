#include "ai/battlefield.h"
#include "ai/trees/ai_behavior_tree.h"
#include "core/documents.h"

namespace {

using enum AIBehaviorStatus;

const std::string kDone = "<Node type='sequence'/>", kFail = "<Node type='take_item'/>";
const std::string kFindHero = "<Node type='search_player'/><Node type='search_target'/>";

std::string node(const std::string& type, const std::string& attributes = "",
                 const std::string& children = "") {
    return "<Node type='" + type + "' " + attributes + ">" + children + "</Node>";
}
std::string in(const std::string& element, const std::string& content) {
    return "<" + element + ">" + content + "</" + element + ">";
}

/// A rat 4 m north of the hero, led by one node at a time instead of by a tree of its own.
struct Nodes : Battlefield {
    struct Outcome {
        AIBehaviorStatus status;
        int frames;
    };

    Outcome Play(const std::string& text, float seconds = 5) { return Play(rat, text, seconds); }
    Outcome Play(AICharacter& ai, const std::string& text, float seconds = 5) {
        const auto root = tree.LoadNode(ParseDocument(text));
        root->SetOwner(ai);
        Outcome outcome{root->Update(), 1};
        for (; outcome.status == Running && outcome.frames < seconds * 60; ++outcome.frames) {
            Step();
            outcome.status = root->Update();
        }
        root->Reset();
        return outcome;
    }
    AIBehaviorStatus AtHero(const std::string& text, float seconds = 5) {
        return Play(node("sequence", "", kFindHero + text), seconds).status;
    }

    Nodes() {
        hero.SetGodModeState(true);
        Run(0.1f);
    }

    AIBehaviorTree tree;
    AICharacter& rat = AddEnemy(DefineEnemy(kStands), {0, 0, 4});
};

TEST_F(Nodes, CompositesEndAsTheirChildrenMakeThem) {
    struct Case {
        std::string text;
        AIBehaviorStatus status;
        int frames;
    };
    const std::string short_wait = node("wait", "time_range='#f:0.04,0.04'");  // three frames
    const Case cases[] = {
        {node("sequence", "loop_count='2'", kDone + kDone + kDone), Done, 2},
        {node("sequence", "loop_count='0'", kDone), Running, 30},
        {node("sequence", "loop_count='Inf'", short_wait + kFail), Fail, 3},
        {node("decoration", "", "<!-- c -->" + kDone + kFail), Done, 1},
        {node("decoration"), Fail, 1},
        {node("random_child"), Fail, 1},
        {node("random_child", "", node("take_item", "chance='0'") + kDone), Done, 1},
        // The weight of an unknown node still counts, and leads beyond the last child.
        {node("random_child", "", node("odd", "chance='0'") + kDone), Fail, 1},
        {node("try_catch", "", in("TryNode", "<!-- c -->" + kFail) + in("CatchNode", kDone)), Done, 1},
        {node("try_catch", "", in("TryNode", short_wait) + in("CatchNode", kFail)), Done, 3},
        {node("try_catch", "", in("TryNode", kDone)), Fail, 1},
        {node("resolve", "",
              "<NodeSolve type='take_item'/><NodeDone type='wait'/><NodeFail type='sequence'/>"),
         Done, 2},
        {node("resolve", "", "<NodeSolve type='sequence'/><NodeDone type='sequence'/>"), Fail, 1},
        {node("wait"), Running, 30},
    };
    for (const auto& [text, status, frames] : cases) {
        SCOPED_TRACE(text);
        const Outcome outcome = Play(text, 0.5f);
        EXPECT_EQ(outcome.status, status);
        EXPECT_EQ(outcome.frames, frames);
    }
}

TEST_F(Nodes, ThoseThatLackTheirGoalTargetOrKindOfControllerFail) {
    for (const char* type : {"move",
                             "battle_move",
                             "keep_distance",
                             "battle_phase_controller",
                             "melee_attack",
                             "melee_power",
                             "range_attack",
                             "jump_power",
                             "flip",
                             "look_to_target",
                             "move_around",
                             "move_around_and_attack",
                             "check_obstacles",
                             "check_visibility",
                             "change_behaviour",
                             "block",
                             "do_action",
                             "fly_from_hidden",
                             "fly_beast_set_mode",
                             "in_cage",
                             "call_minions",
                             "take_from_ground"})
        EXPECT_EQ(Play(node(type)).status, Fail) << type;
}

TEST_F(Nodes, ChecksTakeTheBranchOfTheirAnswer) {
    const auto holds = [&](const char* type, const char* attributes = "") {
        return AtHero(node(type, attributes, in("NodeTrue", kDone) + in("NodeFalse", node("wait"))), 0.05f) ==
               Done;
    };
    EXPECT_TRUE(holds("check_min_distance", "distance='4.1'"));
    EXPECT_FALSE(holds("check_min_distance", "distance='3.9'"));
    EXPECT_TRUE(holds("check_distance_range", "distance='#f:3,5'"));
    EXPECT_FALSE(holds("check_distance_range"));
    EXPECT_TRUE(holds("check_visibility"));
    EXPECT_FALSE(holds("check_obstacles"));
    EXPECT_FALSE(holds("check_target_go_away"));

    AddWall({0, 0, 2}, {3, 3, 0.4f});
    EXPECT_FALSE(holds("check_visibility"));
    EXPECT_TRUE(holds("check_obstacles"));
    EXPECT_EQ(AtHero(node("jump_power", "distance='#f:1,5'")), Fail);

    Press(engine::Key::S);
    Run(3);
    EXPECT_TRUE(holds("check_target_go_away"));
    EXPECT_FALSE(holds("check_target_fight"));
    Release(engine::Key::S);
}

TEST_F(Nodes, AMoveLeadsRoundAWallAndNeedsAFreshGoal) {
    AddWall({0, 0, 2}, {3, 3, 0.4f});
    EXPECT_EQ(AtHero(node("move", "mode='Run' use_attack_distance='true'")), Done);
    EXPECT_LT(Distance(rat, hero.Position()), 1.2f);
    EXPECT_EQ(Play(node("move")).status, Fail);

    EXPECT_EQ(Play(node("sequence", "", node("set_default_position") + node("move", "mode='Run'"))).status,
              Done);
    EXPECT_LT(Distance(rat, {0, 0, 4}), 0.3f);
    EXPECT_EQ(AtHero(node("move", "fail_distance='3'")), Fail);
    EXPECT_EQ(AtHero(node("move_check_distance", "distance='9' fail_distance='3'")), Fail);
}

TEST_F(Nodes, PointsAreChosenOnlyOnWalkableGround) {
    EXPECT_EQ(
        Play(node("sequence", "", node("move_away_point", "distance_range='#f:2,3'") + node("move"))).status,
        Done);
    EXPECT_GT(rat.Position().z, 5.5f) << "away from where it faced";
    EXPECT_EQ(Play(node("around_spawn_point", "max_distance='2'")).status, Done);
    EXPECT_LT(glm::distance(rat.GetInteractionSetup().Position, Vec3(0, 0, 4)), 2);

    rat.SetDefaultPosition({500, 0, 0});
    EXPECT_EQ(Play(node("around_spawn_point")).status, Fail);
}

TEST_F(Nodes, BackingOffEndsAtItsDistanceOrAtAWall) {
    EXPECT_EQ(Play(node("move_back")).status, Done);
    EXPECT_NEAR(rat.Position().z, 5, 0.2f);
    AddWall({0, 0, 6.2f}, {3, 3, 0.4f});
    EXPECT_EQ(Play(node("move_back", "distance='3'")).status, Done);
    EXPECT_NEAR(rat.Position().z, 5.7f, 0.15f);
}

TEST_F(Nodes, TheDistanceOfABattleMoveIsASquare) {
    EXPECT_EQ(AtHero(node("battle_move", "distance='4'")), Done);
    EXPECT_NEAR(Distance(rat, hero.Position()), 2, 0.1f);
    EXPECT_EQ(AtHero(node("battle_move")), Done);
    EXPECT_NEAR(Distance(rat, hero.Position()), rat.AttackDistance(), 0.1f);

    EXPECT_EQ(AtHero(node("keep_distance", "min_distance='2' max_distance='3' time_range='#f:3,3'")), Done);
    EXPECT_NEAR(Distance(rat, hero.Position()), 2.5f, 0.7f);
}

TEST_F(Nodes, CirclingAlternatesWithAttacksUntilTheTargetIsDead) {
    EXPECT_EQ(AtHero(node("move_around", "distance='#f:3,3' angle='60'")), Done);
    EXPECT_GT(rat.Position().x, 1);

    int attacks = 0;
    rat.CurrentCharacter()->GetEvent(CharacterCallback::AttackComplete).Connect([&] {
        if (++attacks == 3) hero.ForceDie();
    });
    const std::string bite = node("sequence", "", node("battle_move") + node("melee_attack", "num_hits='1'"));
    EXPECT_EQ(AtHero(node("move_around_and_attack", "distance='#f:2,3' attack_num='#i:1,1'",
                          in("AttackNode", bite)),
                     30),
              Done);
    EXPECT_EQ(attacks, 3);
    EXPECT_EQ(Errors(), "");
}

TEST_F(Nodes, ABattleForgetsItsTargetOnlyWhenItIsOver) {
    const auto battle = [](const char* attributes) {
        return node("battle_sequence", attributes, in("AttackNode", node("wait")));
    };
    rat.Teleport({0, 0, 8}, -engine::kForward, false);
    EXPECT_EQ(AtHero(battle("fail_distance='5'")), Fail);
    EXPECT_EQ(rat.BattleTarget(), &hero);
    rat.SetAggressive(false);  // so the hero takes no stance
    rat.Teleport({0, 0, 20}, -engine::kForward, false);
    EXPECT_EQ(AtHero(battle("follow_target='false'")), Done);
    EXPECT_EQ(rat.BattleTarget(), nullptr);

    AddWall({0, 0, 2}, {12, 3, 0.4f});
    EXPECT_EQ(AtHero(battle("")), Fail);
}

TEST_F(Nodes, AWatcherFollowsWhatHeSees) {
    AICharacter& watcher =
        AddEnemy(DefineEnemy(std::string(kStands) + "<Behavior name='w' address='AI/Stand' signal='step'/>"),
                 {4, 0, 0});
    watcher.Signal(&hero, AISignalType::Step);
    const std::string branches = in("VisibleNode", kDone) + in("NotVisibleNode", kDone);
    EXPECT_EQ(Play(watcher, node("watch_sequence", "visible_distance='5'", branches)).status, Done);
    EXPECT_EQ(Play(watcher, node("watch_sequence", "", branches), 1).status, Running);
    AddWall({2, 0, 0}, {0.4f, 3, 3});
    EXPECT_EQ(Play(watcher, node("watch_sequence", "visible_distance='5'", branches), 1).status, Running);
}

TEST_F(Nodes, AParameterOfTheBehaviourWinsAndOneOfAnotherTypeIsRefused) {
    BehaviorParameterContainer overrides;
    overrides.Load(ParseDocument("<B><Parameter type='int' name='loops'>3</Parameter></B>"));
    tree.SetOverrideParameters(&overrides);
    tree.Load(
        ParseDocument("<BehaviorTree><Parameter type='int' name='loops'>5</Parameter>"
                      "<Parameter type='vec3' name='place'>1 0 2</Parameter></BehaviorTree>"));

    EXPECT_EQ(Play(node("sequence", "loop_count='#p: loops '", kDone)).frames, 3);
    Play(node("teleport", "point='#p:place'"));
    EXPECT_LT(Distance(rat, {1, 0, 2}), 0.01f);
    EXPECT_EQ(Errors(), "");

    EXPECT_EQ(Play(node("sequence", "loop_count='#p:place'", kDone)).frames, 1);
    EXPECT_TRUE(HasLogged("parseParameterInt: wrong parameter type: Vector3, place"));
}

}  // namespace

#include "ai/battlefield.h"

namespace {

std::string behavior(const std::string& name, const std::string& attributes = "") {
    return "<Behavior name='" + name + "' address='AI/Stand' " + attributes + "/>";
}
std::string mod(const std::string& type, const std::string& name, const std::string& attributes,
                const std::string& conditions = "") {
    return "<BehaviorMod type='" + type + "' name='" + name + "' behavior='" + name + "' " + attributes +
           ">" + conditions + "</BehaviorMod>";
}

struct Behaviours : Battlefield {
    AICharacter& Add(const std::string& more, Vec3 position = {0, 0, 6}) {
        return AddEnemy(DefineEnemy(kStands + more), position);
    }
};

TEST_F(Behaviours, ALowerOneWaitsForItsTurnUnlessForced) {
    AICharacter& ai = Add(behavior("high", "priority='5'") + behavior("mid", "priority='3'") +
                          behavior("low", "priority='2'") + behavior("brief", "priority='5' no_last='true'"));
    EXPECT_FALSE(ai.SetBehavior("main", true, true));
    EXPECT_TRUE(ai.SetBehavior("high", false, false));

    EXPECT_FALSE(ai.SetBehavior("mid", true, false));
    EXPECT_FALSE(ai.SetBehavior("low", true, false));
    ai.ToLastBehaviour();
    EXPECT_EQ(ai.CurrentBehavior(), "mid") << "the highest of the refused";
    ai.ToLastBehaviour();
    EXPECT_EQ(ai.CurrentBehavior(), "mid");

    ai.SetBehavior("brief", true, false);
    EXPECT_TRUE(ai.SetBehavior("high", true, false)) << "equals switch";
    ai.ToLastBehaviour();
    EXPECT_EQ(ai.CurrentBehavior(), "mid");
    EXPECT_TRUE(ai.SetBehavior("main", false, true));
}

TEST_F(Behaviours, NothingOfATreeRunsOnAfterItHasSwitched) {
    const std::string to_other = "<Node type='change_behaviour' new_behaviour='other'/>";
    const std::string to_wrong = "<Node type='change_behaviour' new_behaviour='wrong'/>";
    DefineTree("Switch", "<Node type='try_catch'><TryNode><Node type='sequence'>" + to_other + to_wrong +
                             "</Node></TryNode><CatchNode>" + to_wrong + "</CatchNode></Node>");
    const auto id =
        DefineEnemy("<Behavior name='main' address='Switch'/>" + behavior("other") + behavior("wrong"));
    AICharacter& ai = AddEnemy(id, {0, 0, 6});
    Run(0.1f);
    EXPECT_EQ(ai.CurrentBehavior(), "other");
}

TEST_F(Behaviours, SignalsReachOnlyThoseWhoListen) {
    const std::string listens = behavior("alarm", "priority='1' signal='attack, fight_sound'");
    AICharacter &near = Add(listens, {0, 0, 5}), &far = Add(listens, {0, 0, 9}),
                &deaf = Add(listens, {5, 0, 0}), &peaceful = Add(listens, {-5, 0, 0});
    deaf.SetSignalsEnabled(false);
    peaceful.SetAggressive(false);

    AIManager::Signal(near.CurrentCharacter(), AISignalType::FightSound, near.CharacterId());
    EXPECT_EQ(near.CurrentBehavior(), "main") << "its own";
    AIManager::Signal(&hero, AISignalType::FightSound, hero.Position(), 6);
    EXPECT_EQ(near.CurrentBehavior(), "alarm");
    EXPECT_EQ(near.InteractedCharacter(), &hero);
    EXPECT_EQ(near.BattleTarget(), nullptr) << "a beast only looks up";
    for (const AICharacter* unmoved : {&far, &deaf, &peaceful}) EXPECT_EQ(unmoved->CurrentBehavior(), "main");

    AIManager::Signal(&hero, AISignalType::Attack, peaceful.CharacterId());
    EXPECT_EQ(peaceful.BattleTarget(), &hero);
    AIManager::Signal(nullptr, AISignalType::Attack, far.CharacterId());
    EXPECT_EQ(far.CurrentBehavior(), "alarm");
    EXPECT_EQ(Errors(), "");
}

TEST_F(Behaviours, ModsAreTriedByPriorityThenInTheOrderOfTheirActivation) {
    AICharacter& ai = Add(behavior("a") + behavior("b") + behavior("c") + mod("empty", "a", "priority='2'") +
                          mod("empty", "b", "priority='2'") + mod("empty", "c", "priority='3'"));
    ai.ActivateMod("b");
    ai.ActivateMod("a");
    ai.Update();
    EXPECT_EQ(ai.CurrentBehavior(), "b");
    ai.Update();
    EXPECT_EQ(ai.CurrentBehavior(), "a") << "the first has its behaviour already";
    ai.ActivateMod("c");
    ai.Update();
    EXPECT_EQ(ai.CurrentBehavior(), "c");
    ai.DeactivateMod("b");
    ai.Update();
    EXPECT_EQ(ai.CurrentBehavior(), "a");
}

TEST_F(Behaviours, AParameterCanSayWhetherATreeSwitchesAModOn) {
    DefineTree("Switch",
               "<Parameter type='string' name='state'>enabled</Parameter>"
               "<Node type='behavior_mod_state' mod_name='a' enabled='#p:state'/>");
    const std::string more = behavior("a") + mod("empty", "a", "");
    const std::string off = "<Parameter type='string' name='state'>off</Parameter>";
    for (const bool on : {true, false}) {
        const AICharacter& ai = AddEnemy(
            DefineEnemy("<Behavior name='main' address='Switch'>" + (on ? "" : off) + "</Behavior>" + more),
            {0, 0, 6});
        Run(0.1f);
        EXPECT_EQ(ai.CurrentBehavior(), on ? "a" : "main");
    }
}

TEST_F(Behaviours, ModsNoticeThePlayerAndIdleness) {
    AddWall({0, 0, 1.5f}, {2, 3, 0.4f});
    const std::string search =
        mod("player_search", "on", "mode='enabled' visible_distance='9' player_distance='3'");
    const std::string leaves =
        mod("player_distance", "on", "mode='enabled' player_distance='8' check_type='More'");
    struct Case {
        std::string mod;
        Vec3 position;
        bool switches;
    };
    const Case cases[] = {
        {search, {8, 0, 0}, true},
        {search, {-10, 0, 0}, false},
        {search, {0, 0, 6}, false},
        {search, {0, 0, 2.5f}, true},
        {leaves, {0, 0, -9}, true},
        {leaves, {0, 0, -7}, false},
        {mod("no_actions", "on", "mode='enabled' time='0.5'"), {12, 0, 12}, true},
        {mod("no_actions", "on", "mode='enabled'"), {14, 0, 12}, false},
    };
    for (const auto& [text, position, switches] : cases) {
        const AICharacter& ai = Add(behavior("on") + text, position);
        Run(1);
        EXPECT_EQ(ai.CurrentBehavior(), switches ? "on" : "main") << text << position.x << ' ' << position.z;
    }
}

TEST_F(Behaviours, AConditionAsksAboutTheEnemiesOfThisLevelOnly) {
    const auto avenger = DefineEnemy(
        kStands + behavior("avenge") +
        mod("empty", "avenge", "mode='enabled'",
            "<Condition type='ai_status' character_id='1' ai_status='dead' check_type='Equals'/>"
            "<Condition type='character' character_id='1' behavior='main' check_type='Equals'/>"));
    for (int level = 0; level < 2; ++level) {
        AICharacter& first = Add("");
        const AICharacter& second = AddEnemy(avenger, {3, 0, 6});
        Run(0.1f);
        EXPECT_EQ(second.CurrentBehavior(), "main");
        first.ForceDie();
        Run(0.1f);
        EXPECT_EQ(second.CurrentBehavior(), "avenge");
        AIManager::DestroyAllAIs();
        Step();
    }
}

TEST_F(Behaviours, AnOrderDoesNotPutADeadOneOnHisFeet) {
    AICharacter& rat = AddEnemy(100, {0, 0, 6});
    ASSERT_TRUE(RunUntil([&] { return rat.CurrentBehavior() == "fight"; }, 10));
    Run(2);
    rat.ForceDie();
    rat.SetBehavior("main", true, true);
    Run(1);
    EXPECT_TRUE(rat.CurrentCharacter()->IsInState(CharacterStateType::Die));
}

}  // namespace

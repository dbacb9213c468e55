#include "ai/battlefield.h"
#include "ai/controllers/ai_boss_executioner.h"
#include "characters/effects/effect_data_list.h"
#include "levels/level_events.h"

namespace {

struct Phases : Battlefield {
    Phases() {
        hero.SetGodModeState(true);
        LevelEvents::EventLevelAction().Connect(
            listening, [this](std::string_view name) { actions.emplace_back(name); });
    }

    static bool Reaches(const AIBase& ai, int phase, float seconds) {
        return RunUntil([&] { return ai.CurrentBattlePhase() == phase; }, seconds);
    }
    void KnockDown(const AIBase& ai) {
        Damage blow(DamageType::Physical, 1, CharacterGroup::Player);
        blow.hitComboType = HitComboType::Area;
        blow.CanStun = true;
        blow.StunTime = 0.5f;
        ai.CurrentCharacter()->Hit(&hero, blow, {});
    }

    std::vector<std::string> actions;
    GameEvent::EventConnections listening;
};

TEST_F(Phases, ABossCallsThreeTimesAndNeverWhileAHelperLives) {
    const AICharacter& boss = AddEnemy(410, {0, 0, 5});
    std::vector<engine::Ref<AIBase>> helpers;
    AIManager::EventCharacterCreated().Connect(listening,
                                               [&](AIBase* helper) { helpers.emplace_back(helper); });

    for (int call = 0; call < 3; ++call) {
        ASSERT_TRUE(Reaches(boss, 1, 25));
        ASSERT_TRUE(Reaches(boss, 0, 5));
        EXPECT_FALSE(Reaches(boss, 1, call == 0 ? 12 : 1));
        EXPECT_TRUE(helpers.size() == 2 || helpers.size() == 3) << helpers.size();
        for (const auto& helper : std::exchange(helpers, {})) helper->ForceDie();
    }
    EXPECT_FALSE(Reaches(boss, 1, 12));
    EXPECT_EQ(Errors(), "");
}

TEST_F(Phases, HelpersStandAllRoundWhomHeFights) {
    AICharacter& boss = AddEnemy(DefineEnemy(kStands, "BossUndead", "Characters/Undead"), {0, 0, 5});
    boss.SetBattleTarget(&hero);
    boss.CurrentCharacter()->OnMinionsCallStart();
    Run(1);
    ASSERT_GE(boss.LiveMinions(), 2);
    Vec3 middle(0);
    for (std::uint16_t id = 2; AIManager::GetCharacter(id); ++id) {
        const Vec3 place = AIManager::GetCharacter(id)->DefaultPosition();
        EXPECT_NEAR(glm::length(place), 1.75f, 0.3f);
        middle += glm::normalize(place);
    }
    EXPECT_LT(glm::length(middle), 0.2f);
}

TEST_F(Phases, ABossWhoIsKnockedDownInHisCallFightsOn) {
    for (const std::uint16_t kind : {230, 330}) {
        AICharacter& boss = AddEnemy(kind, hero.Position() + Vec3(0, 0, 3));
        ASSERT_TRUE(Reaches(boss, 1, 25));
        Run(0.1f);
        KnockDown(boss);
        EXPECT_TRUE(RunUntil([&] { return boss.CurrentCharacter()->IsAttackInProgress(); }, 8)) << kind;
        boss.ForceDie();
    }
}

TEST_F(Phases, TheExecutionerOpensCellsOnlyWithHisHallsLeaveAndAStunBreaksHisStomp) {
    auto& boss = dynamic_cast<AIBossExecutioner&>(AddEnemy(800, {0, 0, 4}));
    ASSERT_TRUE(Reaches(boss, 2, 15));
    Run(0.2f);
    KnockDown(boss);
    EXPECT_EQ(boss.CurrentBattlePhase(), 0);
    EXPECT_TRUE(actions.empty());

    boss.SetCanOpenCell(true);
    ASSERT_TRUE(RunUntil([&] { return !actions.empty(); }, 15));
    boss.ForceDie();
    EXPECT_EQ(actions, (std::vector<std::string>{"boss_call_minions", "boss_die"}));
}

TEST_F(Phases, TheBatIsBroughtDownByAWoundAndTakesOffAfterWhoRuns) {
    const AICharacter& bat = AddEnemy(530, {0, 0, 4});
    ASSERT_TRUE(Reaches(bat, 0, 20));
    bat.CurrentCharacter()->OnRecieveBleeding();
    EXPECT_FALSE(Reaches(bat, 0, 2));
    hero.Teleport(bat.Position() + Vec3(9, 0, 0), engine::kForward);
    EXPECT_TRUE(Reaches(bat, 0, 2));
}

}  // namespace

/*
 * Plays the demo fight through simulated keys and time and checks what comes of it. The fixture
 * loads the scene, finds both fighters and records the blows that land, and its helpers bring the
 * bandit within reach or make him strike on demand. The long test switches his own mind off at
 * first, to time his blows itself, and lets it loose for the death and the victory. It is one
 * continuous fight, so each part starts from the state the last one left.
 */
#include <filesystem>
#include <string>

#include "ai/enemies/human_ai.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "engine/animation/animator.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "game/demos/fight_demo.h"
#include "save/save_blocks.h"
#include "support/game_test.h"

using namespace engine;

namespace {

struct FightScene : GameTest {
    FightScene() : GameTest("Scenes/DemoFight") {
        bandit.GetEvent(CharacterCallback::HitRecieve).Connect([this] {
            landed += hero.Animator()->State(2) + " ";
        });
        hero.GetEvent(CharacterCallback::HitRecieve).Connect([this] { ++taken; });
    }

    // The pause after the release makes the next tap a new press; ten taps take 2 seconds.
    static void Tap(Key key) {
        Hold(key, 0.1f);
        Run(0.1f);
    }
    /// With a new order he comes to stand before the hero.
    void BringBandit() {
        bandit.MoveTo(hero, 1.1f, {}, MovementMode::Run);
        ASSERT_TRUE(RunUntil([&] { return !bandit.IsAutoMoving(); }, 8));
        bandit.SetBattle(hero);
        bandit.SetAttackTarget(&hero);
        bandit.BattleMode(Vec3(0), MovementMode::Walk);
        bandit.SetHP(1000);
        Run(1);
    }
    void BanditStrikes(bool with_power = false) {
        // Blocked blows count in taken as well, so this also works against a raised guard.
        const int before = taken;
        bandit.MeleeAttack(&hero, 1, with_power);
        ASSERT_TRUE(RunUntil([&] { return taken > before; }, 2));
    }

    // The members are initialized in the order of their declaration, before the constructor's
    // body: one step runs before the fighters are looked up, and mind needs bandit.
    HumanAI& bandit = (Step(), *Scene::FindAll<FightDemo>().at(0)->Bandit());
    SparringMind& mind = *bandit.Object().Find<SparringMind>();
    Player& hero = *Player::Current();
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    std::string landed;  // the hero's blows
    int taken = 0;
};

}  // namespace

TEST_F(FightScene, IsPlayedFromTheFirstStepToTheVictory) {
    mind.SetEnabled(false);
    bandit.StopAutoMovement();
    bandit.Idle();

    // He walks, runs, and slides along the south wall.
    Hold(Key::S, 1);
    EXPECT_NEAR(hero.Position().z, -1.5f - 1.8f, 0.25f);
    Press(Key::LeftShift);
    Hold(Key::S, 0.5f);
    // Half a second of running covers 1.5, so 3 a second against 1.8 when walking.
    EXPECT_NEAR(hero.Position().z, -3.3f - 1.5f, 0.3f);
    Release(Key::LeftShift);
    Press(Key::S);
    Hold(Key::A, 2);
    Release(Key::S);
    EXPECT_NEAR(hero.Position().z, -5.7f, 0.1f);
    EXPECT_LT(hero.Position().x, -2.8f);
    Hold(Key::W, 2);

    // Three blows in a row, and one with power.
    BringBandit();
    // The ten taps land just three blows, as landed shows below, so the surplus ones must add
    // none.
    for (int i = 0; i < 10; ++i) Tap(Key::J);
    Run(1.5f);
    BringBandit();
    Hold(Key::J, 2);
    EXPECT_EQ(landed, "Hit1 Hit2 Hit3 Power ");

    // A guard in time is free; one that has been up for too long costs stamina; one too late is none.
    BringBandit();
    Run(8);
    const float rested = stats.Stamina();
    // The same seed before the guarded and the late strike gives both the same random draws, so
    // their damage can be compared.
    const auto repeat_chances = [] { GameRandom::SetSeed(1, GameRandom::Main); };
    Press(Key::K);
    repeat_chances();
    BanditStrikes();
    const std::uint64_t blocked = hero.MaxHP() - hero.HP();
    EXPECT_EQ(stats.Stamina(), rested);
    Run(0.7f);
    BanditStrikes();
    EXPECT_LT(stats.Stamina(), rested - 9);
    Release(Key::K);
    BringBandit();
    const std::uint64_t before_wound = hero.HP();
    repeat_chances();
    bandit.MeleeAttack(&hero, 1, false);
    Run(0.43f);  // it lands within two frames
    Hold(Key::K, 0.3f);
    EXPECT_GT(before_wound - hero.HP(), blocked);

    // He tires, and drinks.
    for (int i = 0; i < 200 && !hero.IsTired(); ++i) Tap(Key::J);
    EXPECT_TRUE(hero.IsTired());
    Run(2);
    Tap(Key::Digit1);
    EXPECT_EQ(hero.HP(), hero.MaxHP());

    // He is thrown down, and gets up.
    for (int i = 0; i < 20 && !hero.IsStunned(); ++i) {
        // Full health before each power blow keeps him alive for up to twenty tries.
        hero.SetHPPercent(1);
        BringBandit();
        BanditStrikes(true);
    }
    EXPECT_TRUE(hero.IsInState(CharacterStateType::Knockdown));
    EXPECT_TRUE(RunUntil([&] { return !hero.IsStunned(); }, 4));

    // He lets the bandit have his way, dies, and comes back.
    bandit.SetHPPercent(1);
    mind.SetEnabled(true);
    ASSERT_TRUE(RunUntil([&] { return hero.IsDead(); }, 90));
    // He stays dead for about 3 seconds: still so after 2.9, but no longer 0.2 later.
    Run(2.9f);
    EXPECT_TRUE(hero.IsDead());
    ASSERT_TRUE(RunUntil([&] { return !hero.IsDead(); }, 0.2f));
    Tap(Key::Digit1);

    // He guards against each attack and answers it, until he has won.
    for (int round = 0; round < 30 && !bandit.IsDead(); ++round) {
        // The waits in this loop may run out without failing the test; what counts is the result
        // after at most 30 rounds.
        RunUntil([&] { return bandit.IsAttackInProgress(); }, 10);
        Press(Key::K);
        RunUntil([&] { return !bandit.IsAttackInProgress(); }, 5);
        Release(Key::K);
        RunUntil([&] { return bandit.IsBlocking(); }, 1);
        Press(Key::W);
        RunUntil([&] { return !bandit.IsBlockButtonDown(); }, 3);
        Release(Key::W);
        for (int i = 0; i < 8; ++i) Tap(Key::J);
        if (hero.HPPercent() < 0.4) Tap(Key::Digit1);
    }
    EXPECT_TRUE(bandit.IsDead());
    EXPECT_FALSE(hero.IsDead());
    ASSERT_TRUE(RunUntil([&] { return !bandit.IsDead(); }, 3.1f));
    EXPECT_TRUE(RunUntil([&] { return bandit.IsAttackInProgress() && bandit.CurrentWeapon(); }, 10));

    PlayerProfile::SaveGame();
    EXPECT_FALSE(std::filesystem::exists(folder.path / "Data/Save.data"));
}

TEST_F(FightScene, CanBeLeftInMidBlow) {
    ASSERT_TRUE(RunUntil([&] { return bandit.IsAttackInProgress(); }, 10));
    Tap(Key::J);
    Scenes::Load("Scenes/Empty");
    Run(1);
    EXPECT_FALSE(Player::Current());
    // The stats belong to the profile and outlive the hero, so their owner has to be cleared.
    // After the load hero and bandit are not to be used.
    EXPECT_FALSE(stats.Owner());
}

/*
 * Plays short scenes with the hero and a bandit, then reads positions, stamina, states and
 * animation layers. Keys are fed in, simulated time runs on, and the result is checked, so the
 * seconds between two steps are part of the case. A pressed key stays down until it is released,
 * which lets a guard or a walk last through a blow or a death.
 */
#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "characters/duel.h"
#include "core/save/saved_values.h"
#include "engine/physics/physics.h"
#include "gui/hud/gui_head_message.h"
#include "items/objects/item.h"
#include "levels/level_events.h"
#include "support/enemies.h"

using namespace engine;

namespace {

constexpr std::uint16_t kRat = 100;

struct Hero : Duel {
    void Kill() { hero.EffectHit(Damage(DamageType::Physical, 100000, CharacterGroup::Enemy)); }
    /// Long enough for the place to be noted.
    void StayAt(Vec3 place) {
        hero.Teleport(place, kForward);
        Run(3.1f);
    }
    Vec3 DieAndRise() {
        Kill();
        PlayerProfile::GamePlayer().Resurrect();
        return glm::round(hero.Position());
    }
};

}  // namespace

TEST_F(Hero, AGuardInTimeIsFreeAndStaggersALateOneCostsStamina) {
    stats.SetParameter(Parameter::LightStunBlockingTime, 0.4f);
    const float rested = stats.Stamina();
    Press(Key::K);
    BanditStrikes();
    EXPECT_EQ(stats.Stamina(), rested);
    EXPECT_TRUE(bandit.IsStunned());

    Run(0.9f);  // longer than a blow that was merely blocked would have kept him
    EXPECT_TRUE(bandit.IsStunned());

    Release(Key::K);
    Run(0.2f);
    // This guard has been up for 0.7 seconds when the bandit is told to strike: it costs 10
    // stamina and does not stagger him.
    Press(Key::K);
    Run(0.7f);
    BanditStrikes();
    EXPECT_NEAR(stats.Stamina(), rested - 10, 0.1f);
    EXPECT_FALSE(bandit.IsStunned());

    Run(0.5f);
    const float left = stats.Stamina();
    // The key is still down, so the guard itself drains 2 stamina a second, 4 over the time
    // measured.
    Run(2);
    EXPECT_NEAR(stats.Stamina(), left - 2 * 2, 0.1f);
}

TEST_F(Hero, CannotGuardRightAfterAWound) {
    BanditStrikes();
    // Pressed once and held: after 0.3 seconds the wound still forbids the guard, after 0.5 it is
    // up without a second press.
    Press(Key::K);
    Run(0.3f);
    EXPECT_FALSE(hero.IsBlocking());
    Run(0.2f);
    EXPECT_TRUE(hero.IsBlocking());
}

TEST_F(Hero, OnlyWalksNearAnEnemy) {
    // Shift is not released in this test, so it is the bandit's death that turns the walk into a
    // run.
    Press(Key::LeftShift);
    Hold(Key::S, 1);
    EXPECT_NEAR(hero.Position().z, -1.8f, 0.2f);
    EXPECT_GT(hero.CurrentDirection().z, 0.99f);

    bandit.ForceDie();
    Hold(Key::S, 1);
    EXPECT_EQ(hero.MoveMode(), MovementMode::Run);
}

TEST_F(Hero, DropsHisThingsInDeathAndRisesWithThem) {
    const SceneObject& sword = hero.CurrentWeapon()->Object();
    // He dies with the guard up, and the key is let go while he lies dead. A guard carried over
    // from before his death would show after he rises.
    Press(Key::K);
    Run(0.5f);
    Kill();
    Run(3);
    EXPECT_FALSE(sword.Parent());
    EXPECT_NEAR(sword.Position().y, 0, 0.15f);
    EXPECT_FALSE(hero.Animator()->IsEnabled());

    Release(Key::K);
    PlayerProfile::GamePlayer().Resurrect();
    EXPECT_FALSE(hero.IsBlocking());
    EXPECT_TRUE(sword.IsBelow(hero.Object()));
    Hold(Key::S, 1);
    EXPECT_LT(hero.Position().z, -1);
}

TEST_F(Hero, StoopsUntilHeIsAskedForSomethingElse) {
    bandit.setState(CharacterStateType::Collect, true);
    Run(2);
    EXPECT_TRUE(bandit.IsBusy());
    EXPECT_EQ(bandit.Animator()->State(14), "Collect");
    bandit.Idle();
    Run(0.4f);
    EXPECT_FALSE(bandit.IsBusy());
    EXPECT_EQ(bandit.Animator()->State(14), "Wait");
}

TEST_F(Hero, KnockedOutHeGetsUpUnlessHeDiesThereAndThenWhenHeIsRaised) {
    hero.setState(CharacterStateType::Knockout, true);
    Run(2);
    EXPECT_TRUE(RunUntil([&] { return !hero.IsStunned(); }, 1.5f));

    hero.setState(CharacterStateType::Knockout, true);
    Run(1);
    Kill();
    // Five seconds after the fall, past the 3.5 allowed for getting up above: death keeps him
    // down.
    Run(4);
    EXPECT_TRUE(hero.IsInState(CharacterStateType::Knockout));
    EXPECT_EQ(hero.Animator()->State(9), "FallFront");

    PlayerProfile::GamePlayer().Resurrect();
    Run(2);
    EXPECT_EQ(hero.Animator()->State(9), "Wait");
    Hold(Key::S, 1);
    EXPECT_LT(hero.Position().z, -1);
}

TEST_F(Hero, RisesAtTheLastPlaceNotedBeforeABossHall) {
    StayAt({12, 0, 0});
    StayAt({18, 0, 0});  // too near the last one
    EXPECT_EQ(DieAndRise(), Vec3(12, 0, 0));

    hero.Teleport({15, 0, 0}, kForward);
    // The shrine notes the place at once and whatever the distance: 15 is 3 away from the noted
    // 12, while 18 was refused at 6.
    hero.ShrineHealEffect();
    // From here until he next rises no place is noted, so this stay at -20 does not count. Once he
    // has risen, the same stay does.
    LevelEvents::RunLevelAction(LevelTriggerEvents::EnterBossHall);
    StayAt({-20, 0, 0});
    EXPECT_EQ(DieAndRise(), Vec3(15, 0, 0));
    StayAt({-20, 0, 0});
    EXPECT_EQ(DieAndRise(), Vec3(-20, 0, 0));
}

TEST_F(Hero, RisesAwayFromEnemiesOrAtHisFirstPlace) {
    StayAt({12, 0, 0});
    StayAt({24, 0, 0});
    AddEnemy(kRat, {28, 0, 0});
    EXPECT_EQ(DieAndRise(), Vec3(12, 0, 0));
    // Set down as close to the start as to 12, yet he rises at the start, the place left when the
    // noted ones are ruled out.
    AddEnemy(kRat, {6, 0, 0});
    EXPECT_EQ(DieAndRise(), Vec3(0));
}

TEST_F(Hero, HisPlaceIsSavedAndNonsenseIsRefused) {
    hero.Teleport({1, 0, 2}, kRight);
    hero.SetHP(15);
    BinaryUnit saved(BinaryUnitType::PlayerPosition);
    hero.Save(saved);
    // Position and direction take 12 bytes each, the health 8.
    EXPECT_EQ(saved.Stream().Length(), 32);

    hero.Teleport(Vec3(0), kForward);
    const auto load = [&](auto... values) {
        BinaryUnit unit(BinaryUnitType::PlayerPosition);
        SaveWriter(unit.Stream())(values...);
        return hero.LoadPosition(unit);
    };
    // A 64-bit variable, because load keeps the type of each argument and a bare 0 would be passed
    // on as an int.
    const std::uint64_t no_health = 0;
    EXPECT_FALSE(load(kRight, kRight));
    EXPECT_FALSE(load(Vec3(std::numeric_limits<float>::quiet_NaN()), kRight, no_health));
    EXPECT_FALSE(load(kRight, Vec3(std::numeric_limits<float>::infinity()), no_health));
    EXPECT_EQ(hero.Position(), Vec3(0));
    EXPECT_TRUE(load(kRight, kForward, no_health));
    // Health out of range is not refused but corrected: 0 becomes 1, and 30 above the maximum
    // becomes the maximum.
    EXPECT_EQ(hero.HP(), 1u);
    EXPECT_TRUE(load(kRight, kForward, hero.MaxHP() + 30));
    EXPECT_EQ(hero.HP(), hero.MaxHP());

    EXPECT_TRUE(hero.LoadPosition(saved));
    EXPECT_EQ(hero.Position(), Vec3(1, 0, 2));
    EXPECT_GT(hero.CurrentDirection().x, 0.999f);
    EXPECT_EQ(hero.HP(), 15u);
}

TEST_F(Hero, SaysOneThingAtATimeAndDoesNotRepeatHimself) {
    bandit.ForceDie();
    Run(1);
    // Handles count up, so the next one tells how many lines have been shown meanwhile.
    const auto next_handle = [&] { return GUIHeadMessage::Show(bandit, "", {}, 0); };
    int last = next_handle();
    ASSERT_GT(last, 0);
    const auto new_lines = [&] {
        const int before = std::exchange(last, next_handle());
        // The handle just taken counts too, hence the 1: with 5 before and one line shown as 6,
        // the next is 7, and 7 - 5 - 1 = 1.
        return last - before - 1;
    };

    PlayerHeadMessagesController voice(hero, {}, HeadMessageMode::Enabled);
    // The hero's own voice is silenced so that its lines are not counted with these.
    hero.SetHeadMessagesMode(HeadMessageMode::Disabled);
    // The condition always comes out false, so the full time passes, with an Update() at each
    // check.
    const auto wait = [&](float seconds) { RunUntil([&] { return voice.Update(), false; }, seconds); };

    voice.OnDetectShrine();
    voice.ShowMessage("as unimportant", {}, 1);
    EXPECT_EQ(new_lines(), 1);
    hero.SetHPPercent(0.1);
    wait(0.1f);
    voice.OnGetDamageFromPoison();
    EXPECT_EQ(new_lines(), 1) << "low health goes before both";
    wait(6);
    voice.OnDetectShrine();
    EXPECT_EQ(new_lines(), 0);

    voice.OnPlayerDrinkPotion("bitter");
    // A taste comes late: nothing in the first 2.5 seconds, then one line for both potions.
    voice.OnPlayerDrinkPotion("sweet");
    wait(2.5f);
    EXPECT_EQ(new_lines(), 0);
    wait(6);
    EXPECT_EQ(new_lines(), 1);

    voice.SetMode(HeadMessageMode::DisabledShrine);
    voice.OnDetectShrine();
    voice.Clear();
    voice.OnGetDamageFromPoison();
    EXPECT_EQ(new_lines(), 0);

    hero.SetHPPercent(1);
    PlayerHeadMessagesController rested(hero, {}, HeadMessageMode::Enabled);
    rested.OnPlayerDrinkPotion("sour");
    RunUntil([&] { return rested.Update(), false; }, 2.5f);
    rested.OnDetectShrine();
    RunUntil([&] { return rested.Update(), false; }, 1);
    EXPECT_EQ(new_lines(), 1) << "no taste over the line that is being said";
}

TEST_F(Hero, HisFeetStayWhereHePutsThemInBattle) {
    struct Case {
        Key way;
        bool guards = false, is_tired = false;
    };
    for (const Case c :
         {Case{Key::W}, {Key::S}, {Key::A}, {Key::D, true}, {Key::W, true}, {Key::W, false, true}}) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(c.way) << c.guards << c.is_tired);
        const auto step = [&] {
            // The enemy is moved along 3 units ahead, so the battle goes on however far the hero
            // walks.
            bandit.SetPosition(hero.Position() + kForward * 3.f);
            if (c.is_tired) stats.ReduceStamina(1000, 0);
            Step(Physics::kStep);
        };
        Input::Feed::KeyChanged(Key::K, c.guards);
        Press(c.way);
        for (int i = 0; i < 50; ++i) step();

        const SceneObject& foot = *hero.Object().FindNamed("foot_r");
        std::vector<Vec2> stance;  // where the sole has been since it came down
        // Stays at -1 unless the sole is down in two steps running, and the check for at least 0
        // then fails.
        float slide = -1;
        for (int i = 0; i < 75; ++i) {
            step();
            const Vec3 sole = foot.ToWorld({0, -0.09f, 0.11f});
            if (sole.y > 0.008f) {
                stance.clear();
                continue;
            }
            // One frame behind, since in its last one the foot is already leaving.
            if (!stance.empty()) slide = std::max(slide, glm::distance(stance.front(), stance.back()));
            // Added after measuring: with samples at 0, 0.01 and 0.03, the 0.03 is measured one
            // step later, or not at all if the foot has lifted by then.
            stance.emplace_back(sole.x, sole.z);
        }
        Release(c.way);
        EXPECT_GE(slide, 0) << "the foot never stood";
        EXPECT_LT(slide, 0.025f);
    }
}

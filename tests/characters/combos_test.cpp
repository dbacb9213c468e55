/*
 * Turns key presses and ordered attacks into chains of blows and compares which of them landed.
 * The fixture listens for hits on the bandit and writes the hero's animation state at that moment
 * into one string, so the tests read like a log, such as "Hit1 Hit2 ". Real frames run throughout,
 * because the timing of press, blow, stun and guard is what is tested. A blow that was blocked is
 * in the log as well, since the bandit receives it all the same.
 */
#include <random>
#include <vector>

#include "characters/duel.h"
#include "rules/game_state.h"

using namespace engine;

namespace {

struct Combos : Duel {
    Combos() {
        // He stays in reach, however he is pushed.
        bandit.GetEvent(CharacterCallback::HitRecieve).Connect([this] {
            landed += BlowOf(hero) + " ";
            bandit.SetPosition(hero.Position() + kForward);
        });
    }
    // Gives up after four seconds and returns false, so a hero who is stuck fails the test and
    // doesn't hang it.
    bool Finish() {
        return RunUntil([&] { return !hero.IsAttackInProgress(); }, 4);
    }

    std::string landed;
};

}  // namespace

TEST_F(Combos, TapsAtAnyPaceGiveThreeBlows) {
    for (const float taps_a_second : {3.f, 4.f, 6.f, 8.f}) {
        SCOPED_TRACE(taps_a_second);
        landed.clear();
        // The taps stop as soon as the third blow has begun, or a further tap could open a new
        // chain. Thirty is only an upper limit.
        for (int i = 0; i < 30 && BlowOf(hero) != "Hit3"; ++i) {
            // Half of each period is press and half is pause: at 4 taps a second, an eighth of a
            // second each.
            Hold(Key::J, 0.5f / taps_a_second);
            Run(0.5f / taps_a_second);
        }
        EXPECT_TRUE(Finish());
        EXPECT_EQ(landed, "Hit1 Hit2 Hit3 ");
        // Lets the chain be forgotten, so that the next pace begins with the first blow again.
        Run(3);
    }
}

TEST_F(Combos, HowLongThePressLastsDecidesTheBlow) {
    // From a single frame to a quarter of a second it is a light blow. Let go at 0.42 the power
    // blow is given up and nothing lands; from 0.65 it lands, and holding on for three seconds
    // still gives just one.
    const std::pair<float, const char*> cases[] = {
        {1 / 60.f, "Hit1 "}, {0.25f, "Hit1 "}, {0.42f, ""}, {0.65f, "Power "}, {3, "Power "}};
    for (const auto& [seconds, blows] : cases) {
        SCOPED_TRACE(seconds);
        landed.clear();
        Hold(Key::J, seconds);
        Run(2.5f);
        EXPECT_EQ(landed, blows);
        EXPECT_FALSE(hero.IsAttackInProgress());
    }
}

TEST_F(Combos, LaterBlowsCostOneLessAndPowerMore) {
    std::vector<float> costs;
    float before = 0;
    // Stamina is noted as a blow begins and read again when it lands; the difference is its cost.
    hero.EventFastAttack().Connect([&] { before = stats.Stamina(); });
    hero.EventPowerAttack().Connect([&] { before = stats.Stamina(); });
    bandit.GetEvent(CharacterCallback::HitRecieve).Connect([&] {
        costs.push_back(before - stats.Stamina());
    });
    hero.MeleeAttack(&bandit, 2, false);
    Finish();
    Hold(Key::J, 1.5f);
    // Two light blows and then the power blow, in this order, are what the indices below rely on.
    ASSERT_EQ(costs.size(), 3u);
    EXPECT_NEAR(costs[0] - costs[1], 1, 0.01f);
    EXPECT_GT(costs[2], costs[0]);
}

TEST_F(Combos, EndAtAGuard) {
    bandit.StartBlock();
    bandit.BattleMode(Vec3(0), MovementMode::Walk);
    hero.MeleeAttack(&bandit, 3, false);
    EXPECT_TRUE(RunUntil([&] { return BlowOf(hero) == "Recoil"; }, 1));
    EXPECT_TRUE(Finish());
    // Three blows were ordered. The first meets the guard and throws him back, and the rest are
    // dropped.
    EXPECT_EQ(landed, "Hit1 ");
}

TEST_F(Combos, GiveWayToTheGuardBeforeTheNextBlowFlies) {
    hero.MeleeAttack(&bandit, 3, false);
    // Waits for the first hit, so that the guard is asked for while two blows are still to come.
    RunUntil([&] { return !landed.empty(); }, 1);
    Hold(Key::K, 1);
    EXPECT_EQ(landed, "Hit1 ");
    EXPECT_TRUE(hero.IsBlocking());
}

TEST_F(Combos, AreBrokenByAWoundOnlyWhileHeDrawsBack) {
    const Damage scratch(DamageType::Physical, 1, CharacterGroup::Enemy);
    hero.MeleeAttack(&bandit, 3, false);
    // A quarter of a second in, the blow hasn't landed yet, and a wound of 1 is enough to break
    // it.
    Run(0.25f);
    hero.Hit(&bandit, scratch, {});
    Run(1.5f);
    EXPECT_EQ(landed, "");

    hero.MeleeAttack(&bandit, 3, false);
    RunUntil([&] { return !landed.empty(); }, 1);
    hero.Hit(&bandit, scratch, {});
    // After the hit the same wound no longer stops the blow under way, but the two ordered after
    // it never come.
    EXPECT_TRUE(hero.IsAttackInProgress());
    Run(2);
    EXPECT_EQ(landed, "Hit1 ");
}

TEST_F(Combos, WhoWasStunnedInMidBlowStrikesAgainAtOnce) {
    Tap();
    // He is struck before his blow lands. Exactly one hit at the end shows that the lost blow
    // isn't made up for later.
    Run(0.15f);
    hero.RecieveIdleStun(0.3f);
    RunUntil([&] { return !hero.IsStunned(); }, 1);
    Tap();
    EXPECT_TRUE(Finish());
    EXPECT_EQ(landed, "Hit1 ");
}

TEST_F(Combos, TheBlowThatEndsTheFightSwingsThrough) {
    bandit.SetHP(1);
    Tap();
    ASSERT_TRUE(RunUntil([&] { return bandit.IsDead(); }, 1));
    // The death of the target must not cut the swing short: he is still in it now and at rest
    // within a second of the kill.
    Run(0.3f);
    EXPECT_EQ(BlowOf(hero), "Hit1");
    Run(0.7f);
    EXPECT_TRUE(hero.IsInState(CharacterStateType::Idle));
}

TEST_F(Combos, HeTurnsRoundBeforeHeStrikes) {
    hero.SetCurrentDirection(-kForward);
    Tap();
    Run(0.1f);
    // About 0.2 seconds after the tap he is still turning and the layer of the blows rests; the
    // order is kept until he faces the bandit.
    EXPECT_EQ(BlowOf(hero), "Idle");
    EXPECT_TRUE(Finish());
    EXPECT_EQ(landed, "Hit1 ");
}

TEST_F(Combos, ABlowGoesOnAfterAPauseAndNothingStaysPressed) {
    Press(Key::J);
    Press(Key::K);
    Run(0.2f);
    // Losing the focus lets go of the keys, though nobody releases them here. The blow already
    // begun waits out the pause and lands afterwards.
    Input::Feed::Focus(false);
    GameState::SetPaused(true);
    Run(1);
    EXPECT_EQ(landed, "");
    Input::Feed::Focus(true);
    GameState::SetPaused(false);
    EXPECT_TRUE(Finish());
    EXPECT_EQ(landed, "Hit1 ");
    EXPECT_FALSE(hero.IsAttackButtonDown() || hero.IsBlockButtonDown());
}

TEST_F(Combos, NoOrderOfKeysAndBlowsLeavesAnybodyStuck) {
    // A fixed seed lets a failing round be run again with the same choices.
    std::minstd_rand random(7);
    // Neither may die, or the rounds after it would test nothing.
    hero.SetGodModeState(true);
    bandit.SetGodModeState(true);
    for (int round = 0; round < 25; ++round) {
        SCOPED_TRACE(round);
        bandit.Stats().SetParameter(Parameter::StunChance, 0.5f);
        for (int i = 0; i < 25; ++i) {
            constexpr Key keys[] = {Key::J, Key::J, Key::J, Key::K, Key::A, Key::S};
            // Half of the picks are the attack key, and each is pressed or released by chance, so
            // keys can stay down over many steps.
            Input::Feed::KeyChanged(keys[random() % std::size(keys)], random() % 2);
            bandit.BattleMode(hero.Position() - bandit.Position(), MovementMode::Walk);
            if (random() % 5 == 0 && !bandit.IsAttackInProgress())
                bandit.MeleeAttack(&hero, 3, random() % 3 == 0);
            if (random() % 20 == 0) hero.RecieveIdleStun(0.1f);
            for (auto frames = random() % 12; frames > 0; --frames) Step();
        }
        // A key still held would keep him busy for good, so all are let go before both are given
        // eight seconds to come free.
        for (const Key key : {Key::J, Key::K, Key::A, Key::S}) Release(key);
        const auto is_free = [](const CharacterBase& fighter) {
            return !fighter.IsAttackInProgress() && fighter.CanMove();
        };
        // Stops at the first stuck round, while the two states printed are still those of the
        // trouble.
        ASSERT_TRUE(RunUntil([&] { return is_free(hero) && is_free(bandit); }, 8))
            << BlowOf(hero) << ", " << BlowOf(bandit);
    }
}

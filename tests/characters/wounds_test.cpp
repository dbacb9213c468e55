/*
 * Adds effects to a hero, passes their time with Pass and checks what they do to his health, speed
 * and stamina. His stats and effects belong to the shared PlayerProfile, and what is added there
 * shows in the hero's own health, read through Lost.
 */
#include "characters/hero_numbers.h"
#include "characters/player.h"
#include "items/potion_info.h"
#include "support/game_test.h"

namespace {

using enum CharacterEffectsManager::RecalculateMode;

/// Effects on a hero who has his figure. Their time is passed by hand.
struct Wounds : GameTest {
    // The floor has to be there before him. hero is declared first, so stats and effects are
    // fetched after he exists.
    Wounds() : hero((AddFloor(), AddHero())) {}

    std::uint64_t Lost() const { return hero.MaxHP() - hero.HP(); }
    void Drink(std::uint16_t id) {
        PlayerProfile::GamePlayer().OnPotionDrink(*ItemsManager::GetInfo<PotionInfo>(id));
    }

    Player& hero;
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    PlayerEffectsManager& effects = PlayerProfile::GamePlayer().PlayerEffectsManager();
};

// 30 seconds at one tick in 5 make 6 ticks, 60 points in all.
const char* const kPoison = "type='Poisoning' damage='10' period='5' duration='30'";

TEST_F(Wounds, APoisonTicksAndGrowsWithItsLevel) {
    // At level 3 a tick costs 11 instead of 10, and 6 ticks cost 66 however long one waits.
    effects.AddEffect(LiveEffect(kPoison, EffectSource::Enemy, 3));
    Pass(effects, 4.75f);
    EXPECT_EQ(Lost(), 0u);
    Pass(effects, 0.25f);
    EXPECT_EQ(Lost(), 11u);
    Pass(effects, 60);
    EXPECT_EQ(Lost(), 66u);
}

TEST_F(Wounds, AnAntidoteEndsAPoisonButImmunityOnlyPutsItOff) {
    effects.AddEffect(LiveEffect(kPoison));
    Drink(508);
    effects.AddEffect(LiveEffect(kPoison));
    Pass(effects, 60);
    EXPECT_EQ(Lost(), 0u);

    effects.AddEffect(LiveEffect(kPoison));
    // The ticks are held back, not cancelled: nothing is lost at 30 seconds, and all 6 * 10 by 31,
    // while the immunity has 9 seconds left.
    effects.AddEffect(LiveEffect("type='PoisonInvulnerabilityTimed' duration='40'"));
    Pass(effects, 30);
    EXPECT_EQ(Lost(), 0u);
    Pass(effects, 1);
    EXPECT_EQ(Lost(), 60u);
}

TEST_F(Wounds, APeriodOfZeroIsTakenForTheUsualOne) {
    // Two ticks in 10 seconds, as a period of 5 would give.
    effects.AddEffect(LiveEffect("type='Poisoning' damage='1' period='0' duration='10'"));
    Pass(effects, 11);
    EXPECT_EQ(Lost(), 2u);
}

TEST_F(Wounds, BloodFlowsByTheBlowAndHealingStopsIt) {
    PlayerProfile::GamePlayer().PlayerInventory().TakeRightHandItem();
    stats.IncStat(PlayerStatType::Strength, 44);  // a blow of 50
    effects.AddEffect(LiveEffect("type='HitBleedingChance' value='1'"));
    int wounds = 0;
    hero.GetEvent(CharacterCallback::BleedingRecieve).Connect([&] { ++wounds; });
    const auto cut_himself = [&] {
        Damage blow;
        blow.hitComboType = HitComboType::Power;
        EffectDataList caused;
        effects.GetEffects(CharacterEffectInfo::EffectApplyType::EnemyHit, 1, blow, caused);
        effects.AddEffects(caused, Recalculate);
    };
    stats.RemovePlayer();  // so that the wound is of no group: his own would do him little harm
    cut_himself();
    // Back in place before time passes, so that the wound has someone to harm. It has cost 5 after
    // 3 seconds and 25, half the blow, in the end.
    stats.SetPlayer(&hero);
    Pass(effects, 3);
    EXPECT_EQ(Lost(), 5u);
    Pass(effects, 30);
    EXPECT_EQ(Lost(), 25u);

    cut_himself();
    cut_himself();
    EXPECT_EQ(wounds, 1);
    // The slowness doesn't pile up: 0.9 after two cuts, not 0.81.
    EXPECT_FLOAT_EQ(stats.GetFloatParameterValue(Parameter::MoveSpeedModifier), 0.9f);
    Drink(108);
    Pass(effects, 10);
    EXPECT_EQ(Lost(), 0u);
    EXPECT_EQ(stats.GetFloatParameterValue(Parameter::MoveSpeedModifier), 1);
}

TEST_F(Wounds, AStrengthPotionTakesItsPriceAtTheEndButNeverANegativeOne) {
    // It adds no strength, which would change his full health.
    const char* const potion =
        "type='StrenghtPotion' strength_percent='-1' reduce_hp_percent='0.25' duration='1'";
    hero.SetHP(80);
    effects.AddEffect(LiveEffect(potion, EffectSource::Potion));
    Pass(effects, 2);
    EXPECT_EQ(hero.HP(), 60u);

    effects.AddEffect(LiveEffect("type='PotionsEffectAdd' value='0.5'"));
    // The bonus of 0.5 outweighs the price of 0.25; the difference would heal him, so the price
    // stops at nothing.
    effects.AddEffect(LiveEffect(potion, EffectSource::Potion));
    Pass(effects, 2);
    EXPECT_EQ(hero.HP(), 60u);
}

TEST_F(Wounds, WorkingOutHisNumbersAnewCostsHimNoHealth) {
    for (std::uint64_t level = 1; level < 10; ++level) {
        stats.SetLevel(level);
        // Each value is tried, as a health worked out anew from a rounded share would go wrong
        // only at some.
        for (std::uint64_t health = 1; health <= hero.MaxHP(); ++health) {
            hero.SetHP(health);
            effects.RemoveLevelEffects();
            ASSERT_EQ(hero.HP(), health);
        }
    }
}

TEST_F(Wounds, StaminaReturnsUnlessHeGuards) {
    stats.ReduceStamina(1000, 0);
    Hold(engine::Key::K, 1);
    EXPECT_EQ(stats.Stamina(), 0);
    Run(4.7f);
    EXPECT_NEAR(stats.Stamina(), 55.0f / 2, 2);
}

}  // namespace

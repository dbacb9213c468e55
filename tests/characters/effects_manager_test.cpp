/*
 * Adds effects to the hero or an enemy, lets time pass, and reads the totals in their stats. The
 * hero's tests share the effects, stats and inventory of his fixture, where items, weight and stat
 * points also feed the same totals; an enemy brings its own pair of stats and effects. Effects
 * meant for the target don't act on their owner: Roll draws them for one hit, and a test then
 * hands the list to the other side. Timed effects end only through Pass, so their limits are
 * tested just before and after.
 */
#include "characters/effects/kinds/multi_effect.h"
#include "characters/hero_numbers.h"
#include "characters/stats/enemy_stats.h"
#include "engine/scene/scene.h"
#include "support/dummy.h"

namespace {

using ApplyType = CharacterEffectInfo::EffectApplyType;
using enum CharacterEffectsManager::RecalculateMode;
using HeroEffects = HeroNumbers;

// Draws what one hit of this kind would bring to its target. Nothing is applied here: the list may
// be empty, and the caller passes it on to the target's manager. A dodged hit gives none.
EffectDataList Roll(const CharacterEffectsManager& attacker, HitComboType type, bool is_dodged = false) {
    Damage hit;
    hit.hitComboType = type;
    hit.IsDodge = is_dodged;
    EffectDataList rolled;
    attacker.GetEffects(ApplyType::EnemyHit, 1, hit, rolled);
    return rolled;
}

struct Enemy {
    Enemy() {
        const AILevelSettings curve{.name = "plain", .base_damage = 10};
        stats.SetLevelSettings(&curve);
    }

    // Must be declared before the effects, which are built on a reference to it.
    EnemyStats stats{nullptr};
    CharacterEffectsManager effects{stats, nullptr};
};

TEST_F(HeroEffects, APotionLastsLongerForACleverHeroAndThenEnds) {
    stats.IncStat(PlayerStatType::Intelligence, 45);
    effects.AddEffect(
        LiveEffect("type='DamageResistanceTimed' value='0.25' duration='10'", EffectSource::Potion));
    // The ten seconds have become fifteen: it still holds after 15 and is gone by 15.25.
    Pass(effects, 15);
    EXPECT_EQ(Fraction(Parameter::DamageResistance), 0.25f);
    Pass(effects, 0.25f);
    EXPECT_EQ(Fraction(Parameter::DamageResistance), 0);
}

TEST_F(HeroEffects, TimedEffectsOfOneIconMerge) {
    struct Case {
        const char *held, *newcomer;  // which comes 10 seconds later
        float resistance, seconds;
    };
    // Each newcomer meets what is left after ten seconds. Equal ones keep the longer time, so 20
    // beats 5. A weak one that lasts much longer replaces a strong one with 10 seconds left. In
    // the last case the newcomer is half as strong and adds half of its time: 20 + 5 = 25.
    const Case cases[] = {
        {"value='0.1' duration='30'", "value='0.1' duration='30'", 0.1f, 30},
        {"value='0.1' duration='30'", "value='0.1' duration='5'", 0.1f, 20},
        {"value='0.2' duration='20'", "value='0.1' duration='30'", 0.1f, 30},
        {"value='0.2' duration='30'", "value='0.1' duration='10'", 0.2f, 25},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.held) + " and " + c.newcomer);
        const std::string type = "type='DamageResistanceTimed' ";
        const auto held = LiveEffect(type + c.held);
        effects.AddEffect(held);
        Pass(effects, 10);
        effects.AddEffect(LiveEffect(type + c.newcomer));
        EXPECT_FLOAT_EQ(Fraction(Parameter::DamageResistance), c.resistance);
        // Read from the effect added first: the merger goes into it and doesn't replace it.
        EXPECT_FLOAT_EQ(held->RemainSeconds(), c.seconds);
        // Ends the buff by its icon, so the next case starts from no resistance.
        effects.RemoveTimedBuff(GUIBuffType::StoneSkin);
        EXPECT_EQ(Fraction(Parameter::DamageResistance), 0);
    }
}

TEST_F(HeroEffects, FlagsAndStrengthComeAndGo) {
    effects.AddEffect(LiveEffect("type='WeigthlessWeapon' duration='5'"));
    // The same potion twice must not add up: the damage is 8 after both, against 6 without any.
    for (int i = 0; i < 2; ++i)
        effects.AddEffect(LiveEffect("type='StrenghtPotion' strength_percent='0.5' duration='9'"));
    EXPECT_TRUE(stats.GetBoolParameterValue(Parameter::IsWeaponWeightless));
    EXPECT_EQ(stats.Damage(), 8u);
    // After 6 seconds only the effect of 5 has ended; after 10 the strength is gone as well.
    Pass(effects, 6);
    EXPECT_FALSE(stats.GetBoolParameterValue(Parameter::IsWeaponWeightless));
    EXPECT_EQ(stats.Damage(), 8u);
    Pass(effects, 4);
    EXPECT_EQ(stats.Damage(), 6u);
}

TEST_F(HeroEffects, GemsCountWhileTheirItemIsWorn) {
    LoadItems();
    inventory.AddClothes(NewItem(601));
    // The total with the item but without the gem, against which the gem's 8 is measured.
    const std::uint64_t bare = Total(Parameter::Health);
    ASSERT_TRUE(inventory.AddGem(ClothesSlotsIndex::Neck, std::static_pointer_cast<GemData>(NewItem(702))));
    EXPECT_EQ(Total(Parameter::Health), bare + 8);

    // Taking the item off also takes the gem's bonus. The gem stays in it, so putting the item
    // back brings both again.
    const auto place = inventory.ToInventory({SlotType::Cloth, static_cast<int>(ClothesSlotsIndex::Neck)});
    EXPECT_EQ(Total(Parameter::Health), 120u);
    inventory.ToClothSlot(place.value());
    EXPECT_EQ(Total(Parameter::Health), bare + 8);
    inventory.TakeGem(ClothesSlotsIndex::Neck, 0);
    EXPECT_EQ(Total(Parameter::Health), bare);
}

TEST_F(HeroEffects, AMultiEffectTakesItsPartsAlong) {
    MultiEffectInfo multi(EffectSource::Item, EffectType::MultiEffect);
    multi.Load(
        ParseDocument("<Effects><E type='Health' value='10'/><E type='Strength' value='4'/></Effects>"));
    EffectDataList list;
    list.AddEffect(multi.CreateData(1, {}, {}));
    effects.AddEffects(list, Recalculate);
    // 28 above the bare 120: 10 from the health part, and the other 18 from what four points of
    // strength are worth.
    EXPECT_EQ(Total(Parameter::Health), 148u);
    // The list that was added is the one to remove, and both parts must go with it.
    effects.RemoveEffects(list, Recalculate);
    EXPECT_EQ(Total(Parameter::Health), 120u);
}

TEST_F(HeroEffects, HisLoadHindersHimStepByStep) {
    ItemsManager::Load(
        ParseDocument("<GameInfo><Info id='301' type='Resource' subType='Wood'>"
                      "<Weight>1</Weight><Stack>99</Stack></Info></GameInfo>"));
    using enum OverweightStatus;
    struct Case {
        int kilos;  // of 17.5
        OverweightStatus status;
        std::uint64_t stamina;
        float speed;
        bool can_run, can_move;
    };
    // The steps follow the load as a share of his limit: 17 still fits under 17.5 but already
    // costs stamina, and 28 is 1.6 times the limit. There he can't move at all, and the slowing is
    // no longer applied, so the speed reads 1.
    const Case cases[] = {
        {8, GoodWeight, 63, 1, true, true},    {17, NormalWeight, 55, 1, true, true},
        {20, LowerStamina, 47, 1, true, true}, {22, LowerSpeed, 47, 0.85f, true, true},
        {27, NoRun, 42, 0.75f, false, true},   {28, NoMove, 42, 1, false, false},
    };
    int carried = 0;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.kilos);
        // The table gives whole loads, so only the difference is added: 8, then 9, then 3. Each
        // piece weighs one kilo, and one stack can hold them all.
        inventory.AddInventoryItems(NewItem(301), c.kilos - std::exchange(carried, c.kilos));
        EXPECT_EQ(effects.GetOverweightStatus(), c.status);
        EXPECT_EQ(Total(Parameter::Stamina), c.stamina);
        EXPECT_FLOAT_EQ(Fraction(Parameter::MoveSpeedModifier), c.speed);
        EXPECT_EQ(stats.CanRun(), c.can_run);
        EXPECT_EQ(stats.CanMove(), c.can_move);
    }

    // The second time there is no load left to clear, and the result must be the same.
    for (int game = 0; game < 2; ++game) {
        PlayerProfile::GamePlayer().ClearState();
        EXPECT_TRUE(stats.CanMove());
        EXPECT_EQ(Total(Parameter::Stamina), 63u);
    }
}

TEST_F(HeroEffects, APointInConstitutionLetsHimWalkAgainAtOnce) {
    ItemsManager::Load(ParseDocument(
        "<GameInfo><Info id='301' type='Resource' subType='Wood'><Weight>28</Weight></Info></GameInfo>"));
    // One piece of 28 kilos, the load that pins him in the table above.
    inventory.AddInventoryItem(NewItem(301));
    ASSERT_FALSE(stats.CanMove());
    // The point raises his limit, and the load is judged again within the call; no time has to
    // pass.
    stats.IncStat(PlayerStatType::Constitution, 1);
    EXPECT_TRUE(stats.CanMove());
}

TEST_F(HeroEffects, OnlySomeOfHisHitsWoundAlsoAfterANewGame) {
    // The effects are added after the clearing, to show that hits still roll them in a new game.
    PlayerProfile::GamePlayer().ClearState();
    effects.AddEffect(LiveEffect("type='HitBleedingChance' value='1'"));
    effects.AddEffect(LiveEffect("type='SecondHitFractureChance' value='1'"));
    // Both chances are certain, so an empty list means that the kind of hit is wrong and not that
    // luck failed: the fracture belongs to the second hit, the bleeding to the third.
    EXPECT_EQ(Roll(effects, HitComboType::First).NumEffects(), 0);
    EXPECT_EQ(Roll(effects, HitComboType::Second).GetEffect(0)->GUIType(), GUIBuffType::Fracture);
    EXPECT_EQ(Roll(effects, HitComboType::Third).GetEffect(0)->GUIType(), GUIBuffType::Bleeding);
    EXPECT_EQ(Roll(effects, HitComboType::Third, true).NumEffects(), 0);
}

TEST_F(HeroEffects, AFractureDoesNotDeepenAndEndsWithTheLevel) {
    Enemy enemy;
    enemy.effects.AddEffect(LiveEffect("type='HitFractureChance' value='1'"));
    // Two fractures in a row must slow him no more than one does: 0.75, not less.
    for (int i = 0; i < 2; ++i) effects.AddEffects(Roll(enemy.effects, HitComboType::First), Recalculate);
    // Time doesn't heal it. It ends only with the effects of the level.
    Pass(effects, 100);
    EXPECT_EQ(Fraction(Parameter::MoveSpeedModifier), 0.75f);
    EXPECT_EQ(stats.Damage(), 5u);
    effects.RemoveLevelEffects();
    EXPECT_EQ(Fraction(Parameter::MoveSpeedModifier), 1);
    EXPECT_EQ(stats.Damage(), 6u);
}

TEST_F(HeroEffects, CorruptedArmourKeepsItsStepsWhileTheHitsKeepComing) {
    effects.AddEffect(LiveEffect("type='ArmorCorruptDamage' value='0.125'"));
    Enemy enemy;
    const auto resistance = [&] { return enemy.stats.GetFloatParameterValue(Parameter::DamageResistance); };
    // Every hit takes another eighth, up to five: the last three hits all read -0.625. Each also
    // renews the time of the earlier ones, or the first would have run out long before the
    // seventh.
    for (int hits = 1; hits <= 7; ++hits) {
        enemy.effects.AddEffects(Roll(effects, HitComboType::First), Recalculate);
        Pass(enemy.effects, 4);
        // An eighth is exact in binary, so the sums can be compared without tolerance.
        EXPECT_EQ(resistance(), -0.125f * static_cast<float>(std::min(hits, 5)));
    }
    // Six seconds after the last hit all steps are gone together.
    Pass(enemy.effects, 2);
    EXPECT_EQ(resistance(), 0);
}

TEST_F(HeroEffects, ABonusAfterABlockNeedsTheRightGuard) {
    // Opens the base class's member to the test, which reads the waiting bonus from it.
    struct Blocker : Dummy {
        using Dummy::successBlockEffect;
    };
    Blocker& figure = engine::Scene::Create("Figure").Add<Blocker>();
    stats.SetOwner(&figure);
    // Clears what the last call left, acts as if a block had just succeeded, and returns the bonus
    // for the next attack.
    const auto bonus = [&] {
        figure.ClearAfterBlockEffect();
        effects.ApplyAfterBlockEffects();
        return figure.successBlockEffect.FirstAttackAdditionalDamage;
    };
    LoadItems();
    inventory.AddClothes(NewItem(1100));
    EffectDataList skill;
    // At level 3 the skill gives three times 0.1.
    skill.AddEffect(LiveEffect("type='AfterBlockEffect' weapon='Sword' first_attack_damage='0.1'",
                               EffectSource::Skill, 3));
    effects.AddEffects(skill, Recalculate);
    EXPECT_FLOAT_EQ(bonus(), 0.3f);

    // With a shield in hand he guards with that and not with the sword, so the sword's bonus stays
    // away. Worn on the back it doesn't guard, and the bonus returns.
    inventory.AddClothes(NewItem(502));
    EXPECT_EQ(bonus(), 0);
    inventory.SetShieldPosition(ShieldPosition::OnBack);
    EXPECT_FLOAT_EQ(bonus(), 0.3f);
    effects.RemoveEffects(skill, Recalculate);
    EXPECT_EQ(bonus(), 0);
}

TEST(EnemyEffects, ThoseOfItsDefinitionActOnItselfOrWaitForItsHits) {
    EffectList list;
    // The first has no apply type and acts on the enemy itself; the second waits until one of its
    // hits is rolled.
    list.AddEffect(EffectInfo("type='StunChance' value='0.5'"));
    list.AddEffect(EffectInfo("type='Poisoning' apply_type='EnemyHit'"));
    Enemy enemy;
    enemy.effects.AddEffects(list);
    EXPECT_EQ(enemy.stats.StunChance(), 0.5f);
    EXPECT_EQ(Roll(enemy.effects, HitComboType::First).NumEffects(), 1);
    enemy.effects.RemoveEffects(list);
    // Removing the list takes the waiting effect out of the rolls, while the stun chance already
    // given stays.
    EXPECT_EQ(enemy.stats.StunChance(), 0.5f);
    EXPECT_EQ(Roll(enemy.effects, HitComboType::First).NumEffects(), 0);
}

TEST_F(HeroEffects, TellWhatTheyDo) {
    LoadTexts();
    using enum CharacterEffectInfo::EffectSource;
    // The first text belongs to the bare definition, the other two to a live effect, which shows
    // what it gives now and what the next level would give.
    struct Case {
        EffectSource source;
        const char *effect, *before, *now, *next;  // the live one at level 3
    };
    // Shares are rounded, with halves going to the even number: 14.5 gives 14 and 15.5 gives 16.
    // Plain numbers are cut toward zero, so -7.9 reads -7. With a step of 0.03 on top of 0.03,
    // level 3 reads 9% and the next 12%. A card names its duration only while it isn't live.
    const Case cases[] = {
        {Item, "type='Dodge' value='0.145'", "", "Dodge +14%", ""},
        {Item, "type='Dodge' value='0.155'", "", "Dodge +16%", ""},
        {Item, "type='Dodge' value='-0.05'", "", "Dodge -5%", ""},
        {Item, "type='Health' value='-7.9'", "", "Health -7", ""},
        {Item, "type='AgilityPercent' value='0.1'", "", "Agility +10%", ""},
        {Item, "type='AdditionalStunTime' value='0.1'", "", "AdditionalStunTime +10%", ""},
        {Item, "type='BestBlockingTime' value='0.1'", "", "10% more time for a perfect block", ""},
        {Gem, "type='AttackPercent' value='0.12'", "", "+12% own damage", ""},
        {Skill, "type='CritChance' weapon='Sword' value='0.1'", "", "Critical chance +10%", ""},
        {Skill, "type='AdditionalSwordDamage' value='0.03' value_add='0.03'", "Sword damage +3%",
         "Sword damage +9%", "Sword damage +12%"},
        {Skill, "type='AfterBlockEffect' weapon='Sword' first_attack_damage='0.1'",
         "Right after a sword block the first hit deals +10% damage",
         "Right after a sword block the first hit deals +30% damage",
         "Right after a sword block the first hit deals +40% damage"},
        {Mastery, "type='Health' value='8' value_add='8'", "", "Health +24",
         "<color=#00FF00FF>(+32)</color>"},
        {Mastery, "type='CritChance' value='0.03'", "", "+3", "<color=#00FF00FF>(+3%)</color>"},
        {Potion, "type='Heal' value='40'", "Heals 45", "", ""},
        {Potion, "type='StaminaWasteReduceTimed' value='0.3'", "Efforts cost 30% less stamina for a while\n",
         "Efforts cost 30% less stamina for a while\n", ""},
        {Card, "type='DodgeTimed' value='0.1' duration='20'", "Dodge +10%\n\nDuration: 20s", "Dodge +10%\n",
         ""},
        {Card, "type='NoRun'", "Cannot run", "Cannot run", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.effect);
        EXPECT_EQ(EffectInfo(c.effect, c.source)->Description(), c.before);
        // Every live effect is made at level 3, even where the level changes nothing in its text.
        const auto live = LiveEffect(c.effect, c.source, 3);
        EXPECT_EQ(live->Description(), c.now);
        EXPECT_EQ(live->AdditionalDescription(), c.next);
    }
}

}  // namespace

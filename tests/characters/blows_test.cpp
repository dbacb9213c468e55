/*
 * Follows a blow from its start to the wound, the block, the stun, the sound and the death it
 * causes. Most tests drive the two moments of a blow by hand through Check and Land, so that the
 * clip's timing has no part in the numbers; the others let BanditStrikes play it out in real
 * frames. Damage is read as lost HP or straight from the Damage that the defences have changed.
 * Chances are set to 0 or 1, and both fighters keep their parameters between steps, so a test that
 * changes one must put it back before it compares again.
 */
#include <vector>

#include "characters/duel.h"
#include "characters/hero_numbers.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/sound_recorder.h"
#include "items/objects/item.h"
#include "rules/ai_settings.h"

using namespace engine;

namespace {

struct Blows : Duel {
    /// The two moments of a blow, without its clip.
    static void Check(CharacterBase& attacker, std::string_view attack) {
        // The attack has to be under way before its name is checked against the target's guard; no
        // target is passed, so whoever is in reach is struck.
        attacker.MeleeAttack(nullptr, 1, false);
        attacker.OnCheckAttackBlocked(attack);
    }
    static void Land(CharacterBase& attacker) {
        // This only notes the hit. The damage is dealt in LateUpdate, and a stun between the two
        // calls cancels it.
        attacker.OnAttackHit();
        attacker.LateUpdate();
    }
    /// What the blow takes of the target's health.
    static std::uint64_t Strike(CharacterBase& attacker, CharacterBase& target, std::string_view attack) {
        // Refilling first makes the result independent of earlier blows; it can't exceed 1000,
        // since HP stops at zero.
        target.SetHP(1000);
        Check(attacker, attack);
        Land(attacker);
        return 1000 - target.HP();
    }
    /// The hero's, so hard that his weapon's luck doesn't show.
    double MightyBlow(std::string_view attack) {
        // Strike would cap the result at 1000. Against an attack of 10000 the spread of the
        // weapon's own damage is too small to matter for ratios checked to 0.01.
        constexpr std::uint64_t kPlenty = 1000000;
        stats.SetParameter(Parameter::Attack, std::uint64_t{10000});
        stats.SetParameter(Parameter::CritChance, 0.f);
        // The last blow may have pushed him, so he is put back in reach each time.
        bandit.Teleport(hero.Position() + kForward, -kForward);
        bandit.SetHP(kPlenty);
        Check(hero, attack);
        Land(hero);
        return static_cast<double>(kPlenty - bandit.HP());
    }
    /// So that only his own damage counts. His fist doesn't reach far.
    void Disarm(CharacterBase& human) {
        // The cast is unchecked: only a character with a human's inventory may be passed. The
        // bandit is moved closer whichever of the two loses his weapon.
        static_cast<HumanInventory*>(human.GetInventory())->TakeRightHandItem();
        bandit.Teleport({0, 0, 0.9f}, -kForward);
    }
};

}  // namespace

// The table fixes the order in which defences apply. Blocked, then resisted, is (100 - 20) x 0.5 =
// 40; the other way round it would be 30. Deflected, then covered, is 100 to 70 to 35. An early
// block with half as much again takes 30 and leaves 70.
TEST_F(Blows, DefencesWorkInTheirOrder) {
    using enum HitComboType;
    using enum Parameter;
    // A case names the damage sent, what must be left of it, and the parameters that hold for this
    // case alone. Its change function may rewrite the prepared damage.
    struct Case {
        const char* name;
        std::uint64_t damage, taken;
        std::vector<std::pair<Parameter, float>> numbers = {};
        HitComboType type = First;
        bool guards = false, is_blocked = false;
        void (*change)(Damage&) = [](Damage&) {};
        std::uint64_t armor = 0;
    };
    // In single precision 90 x (1 - 0.3) rounds to 63, where a wider type would keep 62.999999 and
    // cut it to 62. Resistance leaves at least 1 of a real blow, but doesn't turn 0 into 1. The
    // last case still loses the 20 of the block, yet doesn't count as blocked.
    const Case cases[] = {
        {"plain", 90, 90},
        {"resisted in single precision", 90, 63, {{DamageResistance, 0.3f}}},
        {"never resisted whole", 1, 1, {{DamageResistance, 0.95f}}},
        {"nothing stays nothing", 0, 0, {{DamageResistance, 1}}},
        {"by a friend",
         100,
         10,
         {},
         First,
         false,
         false,
         [](Damage& d) { d.CharacterGroup = CharacterGroup::Player; }},
        {"poison meets both",
         100,
         25,
         {{DamageResistance, 0.5f}, {PoisonResistance, 0.5f}},
         First,
         false,
         false,
         [](Damage& d) { d.damageType = DamageType::Poison; }},
        {"armour 30 against level 1", 100, 25, {}, First, false, false, [](Damage&) {}, 30},
        {"deflected, then covered",
         100,
         35,
         {{NoBlockingThirtyBlockChance, 1}, {FreeBlockingShieldBlockPercent, 0.5f}}},
        {"stopped by armour", 100, 0, {{NoBlockingFullBlockChance, 1}}},
        {"blocked, then resisted", 100, 40, {{DamageResistance, 0.5f}}, First, true, true},
        {"blocked early", 100, 70, {{FirstSecondAdditionalBlock, 0.5f}}, First, true, true},
        {"blocked whole", 100, 0, {{AllDamageBlockChance, 1}}, Power, true, true},
        {"a shot on the shield", 100, 0, {}, Range, true, true},
        {"no guard against a stomp", 100, 100, {{Dodge, 1}}, Area, true},
        {"from the side",
         100,
         100,
         {},
         First,
         true,
         false,
         [](Damage& d) {
             // Some 72 degrees off his front, which his guard no longer covers.
             d.fromPosition = {3, 0, 1};
         }},
        {"through the guard", 100, 100, {}, First, true, false, [](Damage& d) { d.IsBlockIgnored = true; }},
        {"too much for him", 5000, 4980, {}, First, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Input::Feed::KeyChanged(Key::K, c.guards);
        // Raising or lowering the guard takes a moment, so time passes only where this case
        // differs from the last.
        if (hero.IsBlocking() != c.guards) Run(0.3f);
        stats.SetParameter(Armor, c.armor);
        stats.SetParameter(Block, std::uint64_t{20});
        // Written after the fixed values above and set back to zero at the end, so that no case
        // inherits the defences of another.
        for (const auto& [parameter, value] : c.numbers) stats.SetParameter(parameter, value);

        Damage damage(DamageType::Physical, c.damage, CharacterGroup::Enemy);
        damage.hitComboType = c.type;
        damage.fromPosition = bandit.Position();
        // Runs last, so that it can override the group, type and position just filled in.
        c.change(damage);
        // The defences change the damage itself, and the result is read there and not from the
        // hero's HP.
        hero.AddBeforeHitEffects(&bandit, damage);
        EXPECT_EQ(damage.damage, c.taken);
        EXPECT_EQ(damage.IsHitBlocked, c.is_blocked);
        EXPECT_FALSE(damage.IsDodge);
        for (const auto& number : c.numbers) stats.SetParameter(number.first, 0.f);
    }
}

TEST_F(Blows, TheAttackersNumbersCountInSinglePrecision) {
    // Bare hands and no armour leave the attack value as the only source of the damage.
    Disarm(bandit);
    stats.SetParameter(Parameter::Armor, std::uint64_t{0});
    CharacterStats& his = bandit.Stats();
    his.SetParameter(Parameter::Attack, std::uint64_t{90});
    EXPECT_EQ(Strike(bandit, hero, "1h_hit3"), 116u);

    his.SetParameter(Parameter::Attack, std::uint64_t{100});
    his.SetParameter(Parameter::CritChance, 1.f);
    // In single precision 1.05 is slightly too small, and 100 times it stays below 105 and is cut
    // to 104. With 1.15 the product rounds up to exactly 115. Wider arithmetic would give 114
    // there.
    for (const auto& [crit, damage] : {std::pair{0.05f, 104u}, {0.15f, 115u}}) {
        his.SetParameter(Parameter::Crit, crit);
        EXPECT_EQ(Strike(bandit, hero, "1h_hit1"), damage);
    }
    // A certain dodge beats a certain critical hit.
    stats.SetParameter(Parameter::Dodge, 1.f);
    EXPECT_EQ(Strike(bandit, hero, "1h_hit1"), 0u);
}

TEST_F(Blows, ATiredHeroStrikesWeaklyAndWithoutLuck) {
    Disarm(hero);
    stats.SetParameter(Parameter::Attack, std::uint64_t{10});
    // The power blow is now a sure critical hit, and Crit 1 doubles it: 50 is twice 25.
    stats.SetParameter(Parameter::AdditionalPowerCritChance, 1.f);
    stats.SetParameter(Parameter::Crit, 1.f);
    EXPECT_EQ(Strike(hero, bandit, "1h_power"), 50u);
    // Empties his stamina. The same blow then does 25 x 0.7, cut to 17, without the doubling, and
    // the light one 10 x 0.7 = 7.
    stats.ReduceStamina(10000, 0);
    EXPECT_EQ(Strike(hero, bandit, "1h_power"), 17u);
    EXPECT_EQ(Strike(hero, bandit, "1h_hit1"), 7u);
}

TEST_F(Blows, SkillsAddToThoseOfTheirWeaponAndOfTheirPlaceInTheCombo) {
    struct Case {
        Parameter skill;
        const char* attack;
        double factor;
    };
    // The hero holds a sword, so the axe skill must change nothing, and the skill for the third
    // hit must leave the power blow alone.
    const Case cases[] = {{Parameter::AdditionalSwordDamage, "1h_hit1", 1.5},
                          {Parameter::AdditionalAxeDamage, "1h_hit1", 1},
                          {Parameter::ThirdHitAdditionalDamage, "1h_hit3", 1.5},
                          {Parameter::ThirdHitAdditionalDamage, "1h_power", 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << EnumText(c.skill) << ' ' << c.attack);
        // Only the ratio of two blows is compared, so the weapon's own damage needn't be known.
        const double plain = MightyBlow(c.attack);
        stats.SetParameter(c.skill, 0.5f);
        EXPECT_NEAR(MightyBlow(c.attack) / plain, c.factor, 0.01);
        stats.SetParameter(c.skill, 0.f);
    }
}

TEST_F(Blows, ABlockStrengthensTheAnswerForAWhileAndMayWeakenTheAttacker) {
    for (const char* skill :
         {"type='AfterBlockEffect' first_attack_damage='0.5'",
          "type='AfterBlockEnemyDamageReduceChance' value='1'", "type='AllDamageBlockChance' value='1'"})
        hero.AddEffect(LiveEffect(skill));
    AILevelSettings strong;
    // A round 100 makes the weakening easy to read: two blocks leave 70, not 49, so it isn't
    // applied twice.
    strong.base_damage = 100;
    bandit.Stats().SetLevelSettings(&strong);
    stats.SetParameter(Parameter::Dodge, 0.f);
    // Measured before the first block, while no bonus is waiting.
    const double plain = MightyBlow("1h_hit1");
    Run(1.5f);

    Press(Key::K);
    for (int i = 0; i < 2; ++i) {
        // The first second also raises the guard, and each pause lets the blow before it end.
        Run(1);
        BanditStrikes();
    }
    Release(Key::K);
    EXPECT_EQ(bandit.Stats().Damage(), 70u);
    EXPECT_NEAR(MightyBlow("1h_hit1") / plain, 1.5, 0.01) << "a second block adds nothing";
    // Long enough for the bonus to run out; the ratio then returns to 1.
    Run(2.6f);
    EXPECT_NEAR(MightyBlow("1h_hit1") / plain, 1, 0.01);
}

TEST_F(Blows, AWeightlessWeaponIsAsQuickAndAsCheapAsTheLightest) {
    constexpr std::uint16_t kHammer = 1113;
    Disarm(hero);
    Dress(hero, {kHammer});
    Run(0.1f);
    // The cost is the difference around one power blow. No frame is run between the two readings,
    // so stamina has no time to come back.
    const auto cost = [&] {
        const float before = stats.Stamina();
        Strike(hero, bandit, "1h_power");
        return before - stats.Stamina();
    };
    // The hammer must first be slower and dearer than the limits, or the effect would prove
    // nothing.
    EXPECT_LT(hero.AttackAnimationSpeed().fast, ItemParametersManager::MaxBaseSpeed());
    EXPECT_GT(cost(), ItemParametersManager::MinStaminaWastePower());
    hero.AddEffect(LiveEffect("type='WeigthlessWeapon'"));
    EXPECT_FLOAT_EQ(hero.AttackAnimationSpeed().fast, ItemParametersManager::MaxBaseSpeed());
    EXPECT_NEAR(cost(), ItemParametersManager::MinStaminaWastePower(), 0.001f);
}

TEST_F(Blows, ASecondOneEndsTheTimeOnTheGroundButFreesNobodyWhoLies) {
    stats.SetParameter(Parameter::StunChance, 1.f);
    // Ten more seconds on the ground, so that an end within two can only come from the second
    // blow.
    stats.SetParameter(Parameter::AdditionalStunTime, 10.f);
    Strike(hero, bandit, "1h_power");
    Run(1.5f);
    // The first blow may have moved him, and the second has to reach him.
    bandit.Teleport({0, 0, 1}, -kForward);
    Strike(hero, bandit, "1h_hit2");
    // He isn't freed at once: he is still stunned right after the second blow and gets up a little
    // later.
    EXPECT_TRUE(bandit.IsInState(CharacterStateType::IdleStun));
    EXPECT_TRUE(RunUntil([&] { return !bandit.IsStunned(); }, 2));
    EXPECT_EQ(bandit.Animator()->State(9), "Wait");
}

TEST_F(Blows, ABlowIsLostWithItsDealerOrItsTarget) {
    Check(hero, "1h_hit1");
    // The hit is noted, but the stun comes before LateUpdate and the blow is lost.
    hero.OnAttackHit();
    hero.RecieveIdleStun(0.1f);
    hero.LateUpdate();
    EXPECT_EQ(bandit.HP(), 1000u);

    Run(0.5f);
    Check(hero, "1h_hit1");
    bandit.GenerateVFX("VFX/CritRight", "VFX/CritRight", true);
    // The target vanishes between the check and the landing, with an effect just asked for on him.
    // Landing must cope with that, and the effect must not be left showing; having no such object
    // or an inactive one are both fine.
    bandit.Object().Destroy();
    Frame::Step(0.01f);
    Land(hero);
    Run(0.2f);
    const SceneObject* const sign = Scene::FindNamed("CritRight");
    EXPECT_FALSE(sign && sign->IsActive());
}

TEST_F(Blows, OfNobodyWoundAndKillButMoveNobody) {
    int kills = 0;
    PlayerProfile::GamePlayer().EventEnemyKill().Connect([&] { ++kills; });
    // The damage belongs to the player's group, but no attacker is passed. A kill counts for the
    // hero only if he is named as the dealer.
    Damage shot(DamageType::Physical, 400, CharacterGroup::Player);
    shot.pushDistance = 1;
    shot.CanStun = true;
    const Vec3 place = bandit.Position();
    bandit.AddBeforeHitEffects(nullptr, shot);
    // Takes 400 of 1000. The push and the stun carried by the damage need a dealer and are left
    // out.
    bandit.Hit(nullptr, shot, {});
    Run(0.3f);
    EXPECT_EQ(bandit.HP(), 600u);
    EXPECT_LT(glm::distance(bandit.Position(), place), 0.01f);
    // Exactly the 600 he has left, so reaching zero is death.
    shot.damage = 600;
    bandit.Hit(nullptr, shot, {});
    EXPECT_TRUE(bandit.IsInState(CharacterStateType::Die));
    EXPECT_EQ(kills, 0);

    HumanAI& next = AddBandit({0, 0, 1});
    // The same damage with a dealer counts as a kill and pushes, so his body stays solid until the
    // slide is over.
    next.Hit(&hero, shot, {});
    EXPECT_EQ(kills, 1);
    EXPECT_TRUE(next.IsCollisionActive()) << "he still slides";
    Run(0.5f);
    EXPECT_FALSE(next.IsCollisionActive());
}

TEST_F(Blows, ASimpleOneLandsAtOnceAndBeginsNoBattle) {
    // The fixture has put him into a battle, which must be left first to show that this blow
    // begins none.
    bandit.LeaveBattle();
    // No check and no LateUpdate are needed here: the damage is dealt within the call.
    bandit.OnSimpleAttackHit("1h_hit1");
    EXPECT_LT(hero.HP(), hero.MaxHP());
    EXPECT_FALSE(bandit.CurrentBattle());
}

TEST_F(Blows, AThirdBlowOfANewHeroCanCauseBleeding) {
    // Clearing the state makes him a new hero, so the sword and the chance have to be given after
    // it.
    PlayerProfile::GamePlayer().ClearState();
    Dress(hero, {kSword});
    stats.SetParameter(Parameter::HitBleedingChance, 1.f);
    Strike(hero, bandit, "1h_hit3");
    // Stunned for longer than the wait, he can't strike again, so any HP lost from here on is the
    // bleeding.
    hero.RecieveIdleStun(10);
    const std::uint64_t wounded = bandit.HP();
    Run(4);
    EXPECT_LT(bandit.HP(), wounded);
}

TEST_F(Blows, AShieldKnockedOutIsLostAndLeavesAnEnemyOpen) {
    bandit.StartBlock();
    // The guard needs a stance and a little time before it is really up.
    bandit.BattleMode(Vec3(0), MovementMode::Walk);
    Run(0.3f);
    stats.SetParameter(Parameter::ShieldKnockOutChance, 1.f);
    // Fetched before the blow, since afterwards he no longer holds it.
    const Item* const shield = bandit.CurrentShield();
    Strike(hero, bandit, "1h_power");
    hero.RecieveIdleStun(10);
    Run(1.1f);
    EXPECT_FALSE(bandit.IsShieldInHand() || bandit.IsBlocking());
    // The shield isn't destroyed: it lies in the scene without a parent.
    EXPECT_FALSE(shield->Object().Parent());
    Run(0.3f);
    EXPECT_TRUE(bandit.IsBlocking());
}

TEST_F(Blows, ThrowTheHeroDownOnlyEveryThreeSecondsUnlessHeIsWeak) {
    // Each call strikes and then reports, so asking twice means two stomps. Damage of 1 keeps his
    // health out of it until it is lowered on purpose.
    const auto is_thrown_down = [&] {
        Damage stomp(DamageType::Physical, 1, CharacterGroup::Enemy);
        stomp.hitComboType = HitComboType::Area;
        stomp.CanStun = true;
        stomp.StunTime = 0.1f;
        hero.Hit(&bandit, stomp, {});
        return hero.IsInState(CharacterStateType::Knockdown);
    };
    // Lets any wait from before the test run out.
    Run(3);
    EXPECT_TRUE(is_thrown_down());
    // He must be up again before the three seconds are over, or the refusal that follows couldn't
    // be told from his still lying there.
    EXPECT_TRUE(RunUntil([&] { return !hero.IsStunned(); }, 2.8f));
    EXPECT_FALSE(is_thrown_down());
    // At a fifth of his health the wait no longer counts, and the next stomp throws him at once.
    hero.SetHPPercent(0.2);
    EXPECT_TRUE(is_thrown_down());
}

TEST_F(Blows, ShowFromWhichSideTheyCame) {
    Disarm(bandit);
    // The bandit always faces the hero at the origin. At 45 degrees to either side the blow
    // already counts as Left or Right, not Forward.
    const std::pair<Vec3, HitType> cases[] = {{{0, 0, 1}, HitType::Forward},
                                              {{1, 0, 1}, HitType::Left},
                                              {{-1, 0, 1}, HitType::Right},
                                              {{0.5f, 0, -1}, HitType::Back}};
    for (const auto& [place, side] : cases) {
        bandit.Teleport(place, -place);
        hero.Hit(&bandit, Damage(DamageType::Physical, 1, CharacterGroup::Enemy), {});
        EXPECT_EQ(hero.Animator()->Get("HitType"), static_cast<float>(side));
    }
}

TEST_F(Blows, AreHeardAsTheyFlyAndAsTheyLand) {
    SoundRecorder& heard = RecordSound();
    // Whether anybody cries out or shifts his feet is luck.
    const auto sounds_of_a_blow = [&] {
        // Lets the last blow fade, and in the second round raises the guard, before the list is
        // emptied.
        Run(1);
        heard.started.clear();
        BanditStrikes();
        std::erase_if(heard.started, [](const std::string& file) {
            return file.ends_with("_man") || file.ends_with("_hero") || file.ends_with("step_stone");
        });
        return heard.started;
    };
    using Sounds = std::vector<std::string>;
    // The order is compared too: the swing is heard before the hit. Behind the guard only the
    // second sound changes.
    EXPECT_EQ(sounds_of_a_blow(), (Sounds{"Sounds/whoosh_blade", "Sounds/hit_blade_flesh"}));
    Press(Key::K);
    EXPECT_EQ(sounds_of_a_blow(), (Sounds{"Sounds/whoosh_blade", "Sounds/block_wood"}));
}

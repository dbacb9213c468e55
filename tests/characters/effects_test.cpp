/*
 * Checks how effects written as XML are read into a list, turned into live data for a level, and
 * applied to a character's numbers. A test usually passes an attribute string through Load and
 * Create, applies the result to the recording Stats below, and compares what was added with a
 * figure worked out by hand. Equipment stands in for the worn items on which some effects depend.
 * The later tests cover the lists themselves: how they share effects, drop repeats, sort, and
 * merge effects that can stack. Some tests load process-wide tables such as GameVariables before
 * they read a result.
 */
#include <gtest/gtest.h>

#include <map>

#include "characters/character_base.h"
#include "characters/effects/effect_list.h"
#include "characters/effects/kinds/heal_effect.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/game_player.h"
#include "characters/stats/enemy_stats.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "engine/base/enum_words.h"
#include "engine/scene/scene.h"
#include "game/save/player_profile.h"
#include "items/equipment/shield_info.h"
#include "items/equipment/weapon_info.h"
#include "items/inventory/inventory.h"
#include "rules/balance/effects_power_coeffs_manager.h"
#include "rules/balance/game_variables.h"
#include "support/dummy.h"

namespace {

using Info = CharacterEffectInfo;
using Source = Info::EffectSource;
using Parameter = CharacterParameterType;

/// Knows its bases, and what effects have changed.
struct Stats : EnemyStats {
    Stats() : EnemyStats(nullptr) {}

    // A parameter listed here is reported as a whole number. The others count as floats with a
    // base of 8, except PoisonInvulnerability, which is a Bool. A test must therefore list Armor
    // or Attack before it applies an effect that needs a whole base.
    std::map<Parameter, std::uint64_t> whole_bases;
    // Holds the signed sum of changes, not a current value, so raising by 5 and lowering by 2
    // leaves 3. It is a double so that both whole and fractional changes fit without clamping.
    std::map<Parameter, double> changes;
    std::map<PlayerStatType, std::uint64_t> stats;

    std::uint64_t Level() const override { return 1; }
    CharacterParameterValueType GetParameterValueType(Parameter type) const override {
        if (type == Parameter::PoisonInvulnerability) return CharacterParameterValueType::Bool;
        return whole_bases.contains(type) ? CharacterParameterValueType::Ulong
                                          : CharacterParameterValueType::Float;
    }
    // Throws for a parameter that is not in whole_bases, so a test that forgot a base fails loudly
    // instead of working from zero.
    std::uint64_t GetUlongParameterBase(Parameter type) const override { return whole_bases.at(type); }
    float GetFloatParameterBase(Parameter) const override { return 8; }
    float GetFloatParameterValue(Parameter) const override { return 8; }
    void IncParameter(Parameter type, std::uint64_t delta) override {
        changes[type] += static_cast<double>(delta);
    }
    void IncParameter(Parameter type, float delta) override { changes[type] += delta; }
    void DecParameter(Parameter type, std::uint64_t delta) override {
        changes[type] -= static_cast<double>(delta);
    }
    void DecParameter(Parameter type, float delta) override { changes[type] -= delta; }
    // An odd base, so that half of it is not whole and the rounding of percentage effects shows.
    std::uint64_t GetStatBase(PlayerStatType) const override { return 15; }
    // The delta is unsigned, so a negative effect that got this far would wrap to a huge number.
    // The Intelligence case below depends on nothing arriving here.
    void AddStatEffect(PlayerStatType stat, std::uint64_t delta) override { stats[stat] += delta; }
};

template <class T>
T HandItem(const char* text) {
    T info;
    info.Load(ParseDocument(text));
    return info;
}
const auto kAxe =
    HandItem<WeaponInfo>("<Info id='1' type='Weapon' weaponType='Axe' address='Axe'><WeaponInfo/></Info>");
const auto kMace =
    HandItem<WeaponInfo>("<Info id='2' type='Weapon' weaponType='Mace' address='Mace'><WeaponInfo/></Info>");
const auto kHeavyShield =
    HandItem<ShieldInfo>("<Info id='3' type='Shield' address='Shield'><ArmorType>Heavy</ArmorType></Info>");

/// In medium armour, with a helmet of 40.
struct Equipment : Inventory {
    // Either hand may be null, which means empty. The pointers are not owned, so the infos must
    // outlive this object.
    Equipment(const HandItemInfo* right_hand, const HandItemInfo* left_hand)
        : right(right_hand), left(left_hand) {}

    // Builds new item data on each call, so two calls for the same hand give different objects
    // with the same info. A null info gives a null item, not an item without info.
    static std::shared_ptr<HandItemData> Item(const HandItemInfo* info) {
        return info ? std::make_shared<HandItemData>(*info) : nullptr;
    }
    std::shared_ptr<ItemData> RightHandItem() const override { return Item(right); }
    std::shared_ptr<ItemData> LeftHandItem() const override { return Item(left); }
    // A shield or weapon in the left hand does the blocking. With that hand empty it falls to the
    // right one, and with both empty there is nothing to block with.
    std::shared_ptr<HandItemData> BlockingWeapon() const override { return Item(left ? left : right); }
    std::uint64_t HelmetArmor() const override { return 40; }
    ::ArmorType GetArmorType() const override { return ::ArmorType::Medium; }
    void Clear() override {}

    const HandItemInfo *right, *left;
};

// Takes one or more effect elements as text and wraps them in the Info and Effects elements a real
// item would have. Errors in the text come out of EffectList::Load unchanged, which the tests of
// messages rely on.
EffectList Load(const std::string& effects, Source source = Source::Item) {
    EffectList list;
    list.Load(ParseDocument("<Info><Effects>" + effects + "</Effects></Info>"), source);
    return list;
}

// Makes live data from the attributes of a single effect. The list is a temporary that is gone
// when this returns, so the data has to work without it. The magic type is always Simple here, and
// level 1 means that value_add adds nothing.
std::shared_ptr<CharacterEffectData> Create(const std::string& attributes, std::int64_t level = 1,
                                            Source source = Source::Item) {
    return Load("<Effect " + attributes + "/>", source)
        .GetEffect(0)
        ->CreateData(level, Info::EffectMagicType::Simple, CharacterGroup::Unknown);
}

TEST(Effects, ChangeParametersByTheirLevel) {
    struct Case {
        const char* effect;
        std::int64_t level;
        Source source;
        double expected;
    };
    // The value grows by value_add for each level above the first: 5 + 2 × (3 − 1) = 9, and at
    // level 0 it falls to 5 − 2 = 3. Fractions are cut towards zero, so −2.9 gives −2, and a tenth
    // of 155 is 15.5, which counts as 15 in both directions. AnyArmor from a skill is multiplied
    // by the level, 2 × 3 = 6, while the same effect from an item stays at 2.
    const Case cases[] = {
        {"type='Armor' value='5' value_add='2'", 3, Source::Item, 9},
        {"type='Armor' value='5' value_add='2'", 0, Source::Item, 3},
        {"type='Armor' value='-2.9'", 1, Source::Item, -2},
        {"type='ArmorPercent' value='0.1'", 1, Source::Item, 15},
        {"type='ArmorPercent' value='-0.1'", 1, Source::Item, -15},
        {"type='HelmetArmor'", 2, Source::Item, 8},
        {"type='AnyArmor' value='2'", 3, Source::Skill, 6},
        {"type='AnyArmor' value='2'", 3, Source::Item, 2},
    };
    const Equipment equipment(nullptr, nullptr);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.effect);
        // Fresh for each case, because the changes add up and would otherwise carry over into the
        // next one.
        Stats stats;
        stats.whole_bases = {{Parameter::Armor, 155}};
        Create(c.effect, c.level, c.source)->ApplyEffect(stats, &equipment);
        EXPECT_EQ(stats.changes[Parameter::Armor], c.expected);
    }

    Stats stats;
    stats.whole_bases = {{Parameter::Attack, 100}};
    // At level 4 the share is 0.02 + 0.01 × 3 = 0.05 of the base of 100. The cut to a whole number
    // then turns a hair under 5 into 4, so a change of precision or of the order of multiplication
    // would show here.
    Create("type='AttackPercent' value='0.02' value_add='0.01'", 4)->ApplyEffect(stats, nullptr);
    // A fractional parameter is changed by a share of its base too: −0.25 × 8 = −2. No equipment
    // is passed, as neither effect here names a condition.
    Create("type='StaminaRecoverSpeed' value='-0.25'")->ApplyEffect(stats, nullptr);
    EXPECT_EQ(stats.changes[Parameter::Attack], 4);  // in single precision it is not quite 5
    EXPECT_EQ(stats.changes[Parameter::StaminaRecoverSpeed], -2);
}

TEST(Effects, WorkOnlyWithTheRightEquipment) {
    struct Case {
        const char* effect;
        const HandItemInfo *right, *left;
        bool works;
    };
    // For CritChance a shield counts while the right hand is empty, but not beside an axe. The
    // worn armour is Medium, yet a Heavy condition holds once the named mace is in hand, so the
    // weapon condition decides there. AdditionalBlock looks at the item that blocks: with axe and
    // shield that is the shield, so weapon='Axe' fails. Together with item_type='Shield', its
    // armor_type is compared with the shield's own Heavy and not with the Medium armour.
    const Case cases[] = {
        {"type='CritChance' value='1' weapon='Axe'", &kAxe, nullptr, true},
        {"type='CritChance' value='1' weapon='Axe'", &kMace, &kHeavyShield, false},
        {"type='CritChance' value='1' weapon='Axe'", nullptr, nullptr, false},
        {"type='CritChance' value='1' item_type='Shield'", nullptr, &kHeavyShield, true},
        {"type='CritChance' value='1' item_type='Shield'", &kAxe, &kHeavyShield, false},
        {"type='CritChance' value='1' armor_type='Medium'", nullptr, nullptr, true},
        {"type='CritChance' value='1' armor_type='Heavy'", nullptr, nullptr, false},
        {"type='CritChance' value='1' armor_type='Heavy' weapon='Mace'", &kMace, nullptr, true},
        {"type='CritChance' value='1' armor_type='None'", nullptr, nullptr, true},
        {"type='AdditionalBlock' value='1'", nullptr, nullptr, false},
        {"type='AdditionalBlock' value='1'", &kAxe, nullptr, true},
        {"type='AdditionalBlock' value='1' weapon='Axe'", &kAxe, &kHeavyShield, false},
        {"type='AdditionalBlock' value='1' item_type='Shield' armor_type='Heavy'", &kAxe, &kHeavyShield,
         true},
        {"type='AdditionalBlock' value='1' item_type='Shield' armor_type='Light'", &kAxe, &kHeavyShield,
         false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.effect);
        const Equipment equipment(c.right, c.left);
        Stats stats;
        const auto effect = Create(c.effect);
        effect->ApplyEffect(stats, &equipment);
        // An effect that does not work leaves no entry, and reading a missing entry of the map
        // gives 0. All the values are 1 at level 1, so the change is exactly 1 or 0.
        EXPECT_EQ(stats.changes[effect->ParameterType()], c.works ? 1 : 0);
    }

    // Has to exist before the load below, so that the warning ends up in the log it reads. The
    // contradictory conditions are reported there and do not make the load throw.
    const PlayerFolder player;
    Load("<Effect type='Crit' item_type='Shield' weapon='Sword'/>");
    EXPECT_NE(player.Log().find("Shield don't have weapon type! weapon_type= Sword. Effect won't work!"),
              std::string::npos);
}

TEST(Effects, RaiseStatsButNeverLowerThem) {
    Stats stats;
    // Half of the base of 15 is 7.5, cut to 7. The Agility below is 1.5 + 1 at level 2, so 2.5 is
    // cut to 2, and the negative Intelligence adds nothing at all.
    Create("type='StrengthPercent' value='0.5'")->ApplyEffect(stats, nullptr);
    Create("type='Agility' value='1.5' value_add='1'", 2)->ApplyEffect(stats, nullptr);
    Create("type='Intelligence' value='-3'")->ApplyEffect(stats, nullptr);
    EXPECT_EQ(stats.stats[PlayerStatType::Strength], 7u);
    EXPECT_EQ(stats.stats[PlayerStatType::Agility], 2u);
    EXPECT_EQ(stats.stats[PlayerStatType::Intelligence], 0u);
}

TEST(Effects, HealTheOwnerAndACleverPlayerMore) {
    struct Patient : Dummy {
        // Adds up what it is given, so the later expectations are running totals: 100 after the
        // first working heal, then 100 + 112.
        void Heal(std::uint64_t health) override { healed += health; }
        std::uint64_t healed = 0;
    };
    auto& patient = engine::Scene::Create("Ward").Add<Patient>();
    Stats stats;
    const auto heal = Create("type='Heal' value='100'");
    // Stats without an owner must be accepted quietly. The later total of exactly 100 proves that
    // this call healed nobody.
    heal->ApplyEffect(stats, nullptr);  // nobody's
    stats.SetOwner(&patient);
    heal->ApplyEffect(stats, nullptr);
    EXPECT_EQ(patient.healed, 100u);

    // The variables are loaded before the profile is reset and the start values are set, so that
    // the hero begins with stats of 10. With those a potion of 100 heals 112, whereas the item
    // above healed a plain 100.
    GameVariables::Load(
        ParseDocument("<GameVariables><Stats><StartStats>10</StartStats></Stats></GameVariables>"));
    PlayerProfile::Reset();
    PlayerProfile::GamePlayer().PlayerStats().SetStartValues();
    Create("type='Heal' value='100'", 1, Source::Potion)->ApplyEffect(stats, nullptr);
    EXPECT_EQ(patient.healed, 100u + 112u);
}

TEST(Effects, AreNamedByTheirType) {
    struct Case {
        const char* name;
        EffectType type;
        Parameter parameter;
        PlayerStatType stat;
        Info::EffectMagicType magic;
    };
    using enum Info::EffectMagicType;
    // Spaces around a name are ignored. ArmorPercent and AttackPercent share the type of the plain
    // effect, while AgilityPercent has a type of its own and changes a stat, not a parameter. The
    // last column is the magic type that comes with the name when nothing else sets it.
    const Case cases[] = {
        {" Armor ", EffectType::Armor, Parameter::Armor, PlayerStatType::Unknown, Simple},
        {"ArmorPercent", EffectType::Armor, Parameter::Armor, PlayerStatType::Unknown, Simple},
        {"AttackPercent", EffectType::Attack, Parameter::Attack, PlayerStatType::Unknown, Simple},
        {"Stamina", EffectType::Stamina, Parameter::Stamina, PlayerStatType::Unknown, Magic},
        {"Block", EffectType::Block, Parameter::Block, PlayerStatType::Unknown, Simple},
        {"AgilityPercent", EffectType::AgilityPercent, Parameter::Unknown, PlayerStatType::Agility, Magic},
        {"AnyArmor", EffectType::AnyArmor, Parameter::Armor, PlayerStatType::Unknown, Simple},
        {"Heal", EffectType::Heal, Parameter::Unknown, PlayerStatType::Unknown, Simple},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const auto info = EffectList::CreateEffect(c.name, Source::Gem);
        // Stops the test here, since the lines below would go through a null pointer.
        ASSERT_TRUE(info);
        EXPECT_EQ(info->EffectType(), c.type);
        EXPECT_EQ(info->ParameterType(), c.parameter);
        EXPECT_EQ(info->StatType(), c.stat);
        EXPECT_EQ(info->MagicType(), c.magic);
        EXPECT_EQ(info->Source(), Source::Gem);
    }
    // Names are case-sensitive, and an unknown or empty one gives null instead of throwing. The
    // error is raised by EffectList::Load, as a later test shows.
    for (const char* name : {"armor", "Attack", "Bleeding", "Unknown", ""})
        EXPECT_FALSE(EffectList::CreateEffect(name, Source::Gem)) << name;

    // Every effect on a parameter or a stat has its name, but the attack is only changed by a percentage.
    for (const auto& [word, value] : engine::EnumWords<EffectType>()) {
        const auto type = static_cast<EffectType>(value);
        // Relies on the order of the enum: types from HelmetArmor onwards are left out. A new type
        // placed before it must also get a name in CreateEffect, or this loop fails.
        if (type == EffectType::Unknown || type == EffectType::Attack || type >= EffectType::HelmetArmor)
            continue;
        EXPECT_TRUE(EffectList::CreateEffect(word, Source::Item)) << word;
    }
}

TEST(Effects, AreWeighedByTheirPower) {
    EffectsPowerCoeffsManager::Load(ParseDocument(
        "<EffectsPowerCoeffs><EffectPowerCoeff effect='Health' coeff='0.5'/></EffectsPowerCoeffs>"));
    // (6 + 2) × 0.5 = 4, so the level does not enter into the power; counted by level it would be
    // 22 × 0.5 = 11. AnyArmor has no coefficient in the table and weighs 1, not its value of 6.
    EXPECT_EQ(Create("type='Health' value='6' value_add='2'", 9)->Power(), 4);
    EXPECT_EQ(Create("type='AnyArmor' value='6'")->Power(), 1);
}

TEST(EffectList, ReadsTheFirstBlockAndNamesTheMistake) {
    // The nested Effects block comes first in the document and is the one read, so Health is never
    // loaded. The comment inside it is skipped, and the element's own name does not matter, as
    // Other shows. An apply_type is trimmed but case-sensitive: 'enemyhit' falls back to Simple
    // without an error.
    const XmlNode node = ParseDocument(
        "<Info><ClothesInfo><Effects><!-- strong --><Effect type='Crit' apply_type=' EnemyHit ' "
        "chance='0.5'/>"
        "<Other type='Dodge' apply_type='enemyhit'/></Effects></ClothesInfo>"
        "<Effects><Effect type='Health'/></Effects></Info>");
    EffectList list;
    list.Load(node, Source::Skill);
    ASSERT_EQ(list.NumEffects(), 2);
    EXPECT_EQ(list.GetEffect(0)->ApplyType(), Info::EffectApplyType::EnemyHit);
    EXPECT_EQ(list.GetEffect(0)->GetApplyChance(Stats(), Damage()), 0.5f);
    EXPECT_EQ(list.GetEffect(1)->ApplyType(), Info::EffectApplyType::Simple);
    EXPECT_EQ(list.CreateDataList(1, Info::EffectMagicType::Simple, CharacterGroup::Unknown).NumEffects(), 2);

    EffectList none;
    // A document without a block is valid and leaves the list empty.
    none.Load(ParseDocument("<Info/>"), Source::Skill);
    EXPECT_EQ(none.NumEffects(), 0);
    // The message quotes the type untrimmed, which is why two spaces stand before "armor".
    EXPECT_EQ(LoadError([](const char* effects) { Load(effects); }, "<Effect type=' armor'/>"),
              "EffectList::Load: can't create effect with type  armor\n");
}

TEST(EffectList, SharesItsEffectsWithOthers) {
    const EffectList item = Load("<E type='Crit'/><E type='Dodge'/>");
    EffectList all = Load("<E type='Crit'/>");
    all.AddEffects(item);
    // This very effect came in with AddEffects, so it is not added again. Sameness goes by object
    // and not by type: the list's own Crit and the item's Crit are both kept, which makes three
    // with Dodge.
    all.AddEffect(item.GetEffect(0));
    EXPECT_EQ(all.NumEffects(), 3);
    // Takes out just the objects shared with the item. The list's own Crit stays although the item
    // has one too, and the item's list is not touched.
    all.RemoveEffects(item);
    EXPECT_EQ(all.NumEffects(), 1);
    EXPECT_EQ(item.NumEffects(), 2);
}

TEST(EffectDataList, PutsMagicFirstAndHoldsEachEffectOnce) {
    EffectDataList list;
    const auto add = [&](const char* type, Info::EffectMagicType magic) {
        const EffectList info = Load("<E type='" + std::string(type) + "'/>");
        list.AddEffect(info.GetEffect(0)->CreateData(1, magic, CharacterGroup::Unknown));
    };
    add("Crit", Info::EffectMagicType::Simple);
    add("Block", Info::EffectMagicType::Magic);
    add("Dodge", Info::EffectMagicType::Simple);
    add("Armor", Info::EffectMagicType::Magic);
    // Adds the first Crit a second time. The four types expected at the end show that the repeat
    // was dropped.
    list.AddEffect(list.GetEffect(0));
    // Must keep the order of addition within each group: Block before Armor among the magic ones,
    // then Crit before Dodge.
    list.Sort();
    std::vector<EffectType> types;
    for (const auto& effect : list) types.push_back(effect->EffectType());
    EXPECT_EQ(types,
              (std::vector{EffectType::Block, EffectType::Armor, EffectType::Crit, EffectType::Dodge}));
}

TEST(Effects, OfACodeRuleTakeInTheirLike) {
    // Builds the effect in code, without XML. The info is a temporary that dies when the lambda
    // returns, so the data must not depend on it afterwards.
    const auto create = [](float value) {
        return ParameterEffectInfo(Source::Weight, EffectType::MoveSpeedModifier,
                                   Parameter::MoveSpeedModifier, GUIBuffType::Overweight,
                                   Info::EffectKind::Level, Info::CalculationType::Absolute, value)
            .CreateData(0, Info::EffectMagicType::Simple, CharacterGroup::Unknown);
    };
    const auto held = create(-0.2f);
    EXPECT_TRUE(held->CanStack());
    // Merging needs an equal value, so −0.2 is taken in and −0.3 is refused. The same modifier
    // read from XML cannot stack at all.
    EXPECT_TRUE(held->Stack(*create(-0.2f)));
    EXPECT_FALSE(held->Stack(*create(-0.3f)));
    EXPECT_FALSE(Create("type='MoveSpeedModifier' value='-0.2'")->CanStack());
}

}  // namespace

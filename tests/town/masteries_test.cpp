#include <gtest/gtest.h>

#include <chrono>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "core/documents.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "core/saved_units.h"
#include "rules/game_flow.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/running_game.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"
#include "town/masteries/training_info.h"

using namespace std::chrono_literals;

namespace {

TEST(TrainingTable, FillsWhatItsLevelsLeaveOut) {
    using Row = TrainingInfo::TrainingRequirements;
    const std::string first = "<Level num='1'><Price value='100'/><Duration>60</Duration></Level>";
    const Row usual{{500}, 600}, cheap{{100}, 60}, dear{{3, CurrencyType::Diamond}, 60};
    struct Case {
        std::string levels;
        std::vector<Row> expected;  // from level 1 on
    };
    const Case cases[] = {
        {"", {usual, usual}},
        {first + "<Level num='3'><Price value='3' currency='diamond'/></Level>", {cheap, cheap, dear, dear}},
        {"<Level num='2'/>", {usual, {{0}, 1}}},
        {first + "<Level num='2'/><Level num='1'><Duration>x</Duration></Level>", {{{100}, 0}, cheap}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.levels);
        TrainingInfo table;
        table.Load(ParseDocument("<TrainingRequirements>" + c.levels + "</TrainingRequirements>"));
        std::int32_t level = 0;
        for (const Row& row : c.expected) EXPECT_EQ(table.GetRequirements(++level), row) << level;
    }
}

TEST(MasteryDocuments, SayWhatIsWrongWithThem) {
    const auto tables = [](const std::string& inside) {
        return "<TrainingInfo>" + inside + "</TrainingInfo>";
    };
    const auto swords = [](const std::string& inside) {
        return "<MasteryInfo><Mastery type=' Swords '>" + inside + "</Mastery></MasteryInfo>";
    };
    const std::pair<std::string, const char*> cases[] = {
        {tables("<TrainingRequirements/>"), "should have type attribute"},
        {tables("<TrainingRequirements type='a'><Level/></TrainingRequirements>"), "should be more than 0"},
        {tables("<TrainingRequirements type='a'/><TrainingRequirements type='a'/>"),
         "dublicate training info"},
        {"<MasteryInfo><Mastery type='count'/></MasteryInfo>", "unknown mastery type"},
        {swords("</Mastery><Mastery type='swords'>"), "dublicate mastery = Swords"},
        {swords("<Effects><Effect type='Charm'/></Effects>"), "unable load effects for mastery Swords"},
        {swords("<Skills><Skill type='bows'/></Skills>"), "unknown skill type bows"},
        {swords("<Skills><Skill type='axes'/><Skill type='axes'/></Skills>"), "dublicate skill = Axes"},
    };
    for (const auto& [text, reason] : cases) {
        SCOPED_TRACE(text);
        MasteryManager::Reset();
        TrainingInfoManager::Reset();
        const XmlNode root = ParseDocument(text);
        const auto load = root.name == "MasteryInfo" ? MasteryManager::Load : TrainingInfoManager::Load;
        EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, LoadError(load, root));
    }
}

struct Masteries : testing::Test {
    Masteries() { Purse().AddGold(1000); }
    ~Masteries() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>()); }

    static HumanInventory& Purse() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static MasteryData& Survival() { return *MasteryManager::GetMasteryData(MasteryType::Survival); }
    static MasteryData& Swords() { return *MasteryManager::GetMasteryData(MasteryType::Swords); }
    static std::uint64_t Health() {
        return PlayerProfile::GamePlayer().PlayerStats().GetTotalUlongParameterValue(
            CharacterParameterType::Health);
    }
    static BinaryUnit Block() {
        BinaryUnit unit(BinaryUnitType::MasteryManager);
        MasteryManager::SaveMasteryData(unit);
        return unit;
    }

    RunningGame game;
};

TEST_F(Masteries, EachHasARootAndThreeLinesOfThree) {
    for (int type = 0; type < static_cast<int>(MasteryType::Count); ++type) {
        const MasteryData& mastery = *MasteryManager::GetMasteryData(static_cast<MasteryType>(type));
        SCOPED_TRACE(mastery.Info().Title());
        ASSERT_EQ(mastery.RootSkill()->NumChildren(), 3);
        for (int line = 0; line < 3; ++line) {
            const SkillData& last = mastery.RootSkill()->GetChild(line).GetChild(0).GetChild(0);
            EXPECT_LE(last.Info().GetRequirements(last.Info().MaxLevel()).MasteryLevel,
                      mastery.Info().MaxLevel());
        }
    }
}

TEST_F(Masteries, ATrainingEndsOnceAndItsLevelActsOnTheHero) {
    int changes = 0;
    MasteryManager::EventTrainingMasteryChanged().Connect([&] { ++changes; });
    const std::uint64_t health = Health();
    EXPECT_EQ(Survival().GetDescription(), "Health +0\n<color=#00FF00FF>(+4)</color>\n\n");
    ASSERT_TRUE(MasteryManager::TryStartTraining(Survival()));
    Calendar::Pass(59s);
    game.Step();
    EXPECT_EQ(Survival().Level(), 0);
    EXPECT_FALSE(MasteryManager::CanImproveSomeSkill());

    game.Run(2);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(Survival().GetCurrentDescription(), "Health +4\n\n");
    EXPECT_TRUE(MasteryManager::CanImproveSomeSkill());
    game.Relaunch();
    EXPECT_EQ(Health(), health + 4);
    EXPECT_EQ(MasteryManager::EndedTrainingMastery(), &Survival());
}

TEST_F(Masteries, NothingIsPaidForATrainingThatCannotStart) {
    EXPECT_TRUE(MasteryManager::TrySetMasteryLevel("Survival", 10));
    EXPECT_FALSE(MasteryManager::TrySetMasteryLevel("bows", 1));
    EXPECT_EQ(Survival().GetDescription(), "Health +40\n\n");
    Purse().AddGold(9000);
    EXPECT_FALSE(MasteryManager::TryStartTraining(Survival()));

    Purse().DecreaseGold(Purse().Gold() - 149);
    EXPECT_FALSE(MasteryManager::TryStartTraining(Swords()));
    Purse().AddGold(301);
    EXPECT_TRUE(MasteryManager::TryStartTraining(Swords()));
    EXPECT_FALSE(MasteryManager::TryStartTraining(Swords()));
    EXPECT_FALSE(MasteryManager::TryStartTraining(*MasteryManager::GetMasteryData(MasteryType::Axes)));
    EXPECT_EQ(Purse().Gold(), 300u);
}

TEST_F(Masteries, AClockThatStoodAYearAheadCostsNoMoreThanTheTraining) {
    Calendar::Set(2027, 7, 15);
    ASSERT_TRUE(MasteryManager::TryStartTraining(Swords()));
    Calendar::Set(2026, 7, 15);
    EXPECT_EQ(Swords().RemainTrainingTime(), 60 * kTicksPerSecond);
    game.Step();
    Calendar::Pass(60s);
    game.Relaunch();
    game.Step();
    EXPECT_EQ(Swords().Level(), 1);
}

TEST_F(Masteries, TheirBlockComesBackByteForByte) {
    Swords().SetLevel(3);
    Swords().RootSkill()->IncreaseLevel(2);
    Swords().RootSkill()->OnShowInfo();
    ASSERT_TRUE(MasteryManager::TryStartTraining(Survival()));
    const BinaryUnit block = Block();
    EXPECT_EQ(block.GetChild(0).Stream().Length(), 14);
    EXPECT_EQ(block.GetChild(1).Stream().Length(), 6);
    EXPECT_EQ(block.GetChild(1).GetChild(0).Stream().Length(), 10);

    const auto bytes = BytesOf(Block());
    game.Relaunch();
    EXPECT_EQ(BytesOf(Block()), bytes);
}

TEST_F(Masteries, ADamagedRecordCostsOnlyItself) {
    BinaryUnit block(BinaryUnitType::MasteryManager);
    const auto add = [](BinaryUnit& parent, BinaryUnitType type, const auto&... values) -> BinaryUnit& {
        BinaryUnit& unit = parent.CreateChildUnit(type);
        SaveWriter{unit.Stream()}(values...);
        return unit;
    };
    using Byte = std::uint8_t;
    add(block, BinaryUnitType::Mastery, Byte{40}, 2, false);
    add(block, BinaryUnitType::Mastery, Byte{0}, 2, true);  // without its end
    BinaryUnit& swords = add(block, BinaryUnitType::Mastery, Byte{3}, 1000, false);
    add(swords, BinaryUnitType::Skill, SkillType::Axes, 1, 1, Byte{0});
    add(swords, BinaryUnitType::Skill, SkillType::Swords, 1000, 5, Byte{0});

    EXPECT_FALSE(MasteryManager::LoadMasteryData(block));
    EXPECT_EQ(game.TakeErrors().size(), 3u);
    EXPECT_EQ(Survival().Level(), 2);
    EXPECT_FALSE(MasteryManager::TrainingMastery());
    EXPECT_EQ(Swords().Level(), 10);
    EXPECT_EQ(Swords().RootSkill()->Level(), 5);
    EXPECT_TRUE(Swords().RootSkill()->GetChild(0).CanBeImproved()) << "one that the save lacks";
}

TEST_F(Masteries, ANewGameForgetsThem) {
    GameFlow::ClearGameSave();
    const std::uint64_t health = Health();
    Purse().AddGold(1000);
    Survival().SetLevel(3);
    Survival().RootSkill()->OnShowInfo();
    Survival().RootSkill()->IncreaseLevel(1);
    ASSERT_TRUE(MasteryManager::TryStartTraining(Swords()));

    GameFlow::ClearGameSave();
    EXPECT_EQ(Health(), health);
    EXPECT_EQ(Survival().GetCurrentDescription(), "Health +0\n\n");
    EXPECT_EQ(Survival().SkillPoints(), 0u);
    EXPECT_FALSE(MasteryManager::TrainingMastery() || MasteryManager::CanImproveSomeSkill());
    Survival().SetLevel(1);
    EXPECT_TRUE(Survival().RootSkill()->NeedShowAttentionMark()) << "it is new to this hero";
}

}  // namespace

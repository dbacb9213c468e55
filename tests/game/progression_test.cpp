/*
 * Checks the rules that turn levels into difficulty, experience and effect strength, first with
 * small documents written in place and then with the shipped ones. The managers keep what they
 * load in state shared by the process, so a result depends on what was loaded before, and a test
 * resets or loads a manager where that matters. Wrong documents are checked by the exact text of
 * the error they raise.
 */
#include <gtest/gtest.h>

#include "core/documents.h"
#include "rules/balance/difficulty_manager.h"
#include "rules/balance/effects_power_coeffs_manager.h"
#include "rules/balance/experience_manager.h"

namespace {

// Builds one entry. The range is given as "from,to", counted in levels that the dungeon lies above
// the player, so it may be negative.
std::string parameters(std::string difficulty, std::string range, std::string multiplier) {
    return "<Parameters><Difficulty>" + difficulty + "</Difficulty><LevelRange>#i:" + range +
           "</LevelRange><ExpMultiplier>" + multiplier + "</ExpMultiplier></Parameters>";
}

void load_difficulties(const std::string& entries) {
    // Without the reset, entries of the case before could still answer.
    DifficultyManager::Reset();
    DifficultyManager::Load(ParseDocument("<DifficultyParameters>" + entries + "</DifficultyParameters>"));
}

}  // namespace

TEST(Difficulty, FollowsFromTheLevelsOfDungeonAndPlayer) {
    // The blank in "Normal " is meant: the name must be recognized in spite of it.
    const std::string three_entries = parameters("Normal ", "-2,3", "1") + parameters("Hard", "3,6", "1.2") +
                                      parameters("VeryHard", "6,9", "1.5");
    const std::string with_gap = parameters("Easy", "0,2", "1") + parameters("Hard", "5,8", "1.2");
    const std::string huge_steps = parameters("Easy", "2147483647,2147483647", "1");
    struct Case {
        // A reference is enough even for the "" below: the temporary string is bound by brace
        // initialization and lives as long as the array.
        const std::string& entries;
        std::uint64_t player, recommended;
        LevelDifficulty difficulty;
        float multiplier;
    };
    // The dungeon's level minus the player's picks the entry: 12 - 10 = 2 is within -2 to 3, so
    // Normal. Below the lowest range each level costs a tenth: 5 - 10 = -5 is 3 under -2 and gives
    // 0.7, while -12 is 10 under and stops at 0.1. Above the highest range the last entry holds,
    // and a difference in a gap, 4 - 1 = 3, takes the next harder one. With huge_steps the
    // distance from -8 to the range doesn't fit into 32 bits.
    const Case cases[] = {
        {three_entries, 10, 12, LevelDifficulty::Normal, 1},
        {three_entries, 10, 15, LevelDifficulty::Hard, 1.2f},
        {three_entries, 10, 5, LevelDifficulty::Normal, 0.7f},
        {three_entries, 10, 2, LevelDifficulty::Normal, 0.4f},
        {three_entries, 12, 0, LevelDifficulty::Normal, 0.1f},
        {three_entries, 1, 50, LevelDifficulty::VeryHard, 1.5f},
        {with_gap, 1, 4, LevelDifficulty::Hard, 1.2f},
        {huge_steps, 9, 1, LevelDifficulty::Easy, 0.1f},
        {"", 1, 1, LevelDifficulty::Unknown, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.player << " in " << c.recommended);
        load_difficulties(c.entries);
        const auto found = DifficultyManager::GetDifficultyParameters(c.player, c.recommended);
        EXPECT_EQ(found.Difficulty, c.difficulty);
        EXPECT_NEAR(found.ExpMultiplier, c.multiplier, 1e-6);
    }
}

TEST(Experience, ComesFromTheTableOrTheFormula) {
    struct Case {
        std::uint64_t level, expected;
    };
    // These come from the formula, without a table. From some level on the result no longer fits
    // into 64 bits and stays at the maximum instead of wrapping round to a small number.
    const Case cases[] = {{1, 90},
                          {2, 160},
                          {3, 250},
                          {5, 410},
                          {6, 480},
                          {10, 840},
                          {15, 1450},
                          {20, 2500},
                          {25, 4710},
                          {30, 10160},
                          {40, 62420},
                          {196, UINT64_MAX},
                          {UINT64_MAX, UINT64_MAX}};
    for (const auto& c : cases) EXPECT_EQ(ExperienceManager::GetExp(c.level), c.expected) << c.level;

    // A row replaces the formula for its own level alone, so level 6 still gives 480.
    ExperienceManager::Load(ParseDocument("<LevelExperience><Row level='5' exp='999'/></LevelExperience>"));
    EXPECT_EQ(ExperienceManager::GetExp(5), 999u);
    EXPECT_EQ(ExperienceManager::GetExp(6), 480u);

    // A divider that is no number makes the formula yield 0.
    ExperienceManager::Load(
        ParseDocument("<LevelExperience><Vars><Divider>x</Divider></Vars></LevelExperience>"));
    EXPECT_EQ(ExperienceManager::GetExp(6), 0u);
}

TEST(EffectPower, IsOneUnlessTheDocumentSaysMore) {
    using namespace EffectsPowerCoeffsManager;
    // The document's name for AdditionalHealing is AdditionalHealEffect. Armor comes twice: the
    // later entry wins, and since it has no coeff it sets Armor back to 1.
    Load(
        ParseDocument("<EffectsPowerCoeffs><EffectPowerCoeff effect='AdditionalHealEffect' coeff='2'/>"
                      "<EffectPowerCoeff effect='Armor' coeff='3'/><EffectPowerCoeff effect='Armor'/>"
                      "<EffectPowerCoeff effect='StunChance' coeff='4'/></EffectsPowerCoeffs>"));
    EXPECT_EQ(GetCoeff(EffectType::AdditionalHealing), 2);
    EXPECT_EQ(GetCoeff(EffectType::Armor), 1);
    EXPECT_EQ(GetCoeff(EffectType::StunChance), 4);
    for (const auto type :
         {EffectType::Unknown, EffectType::AdditionalPotionsDurationPercent, EffectType::Heal})
        EXPECT_EQ(GetCoeff(type), 1);
}

TEST(ProgressionDocuments, NameTheMistakeThatStopsThem) {
    struct Case {
        void (*load)(const XmlNode&);
        const char *text, *message;
    };
    // The texts are compared whole, so odd spelling, blanks and line ends are part of what is
    // expected. Names are matched by case: "normal" is refused where "Normal" is known.
    const Case cases[] = {
        {DifficultyManager::Load, "<Difficulties/>",
         "DifficultyManager::Load: wrong xml tag: Difficulties\n"},
        {DifficultyManager::Load,
         "<DifficultyParameters><Parameters><Difficulty>normal</Difficulty></Parameters></"
         "DifficultyParameters>",
         "DifficultyManager:: Load: cant load diffivulty parameters\n"
         "DifficultyParameters:: Load: unknown difficulty normal\n"},
        {ExperienceManager::Load, "<Experience/>", "ExperienceManager::Load: wrong xml tag: Experience\n"},
        {ExperienceManager::Load, "<LevelExperience><Row level='5'/><Row level='5'/></LevelExperience>",
         "ExperienceManager::Load: dublicate level = 5\n"},
        {EffectsPowerCoeffsManager::Load, "<E><EffectPowerCoeff effect='AdditionalHealing'/></E>",
         "EffectsPowerCoeffsManager:Load: unknown effect type AdditionalHealing\n"},
        {EffectsPowerCoeffsManager::Load, "<E><EffectPowerCoeff/></E>",
         "EffectsPowerCoeffsManager:Load: unknown effect type \n"},
    };
    for (const auto& c : cases) EXPECT_EQ(LoadError(c.load, ParseDocument(c.text)), c.message) << c.text;
}

TEST(ProgressionDocuments, LoadAsShipped) {
    // Takes away what the tests before have loaded, so that the shipped documents alone decide.
    DifficultyManager::Reset();
    ExperienceManager::Reset();
    DifficultyManager::Load(ShippedDocument("System/DifficultyParameters"));
    ExperienceManager::Load(ShippedDocument("System/LevelExperience"));
    EffectsPowerCoeffsManager::Load(ShippedDocument("System/EffectsPowerCoeffs"));
    EXPECT_EQ(DifficultyManager::GetDifficultyParameters(5, 5).Difficulty, LevelDifficulty::Normal);
    // The formula's own values give 410 for level 5, so 1650 shows that the shipped document is in
    // use.
    EXPECT_EQ(ExperienceManager::GetExp(5), 1650u);
    EXPECT_EQ(EffectsPowerCoeffsManager::GetCoeff(EffectType::Health), 0.02f);
}

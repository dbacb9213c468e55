/*
 * Holds the shipped skills, masteries and effects against what the hero gains from them. The main
 * test dresses him in the gear a text names, takes his numbers before and after raising a level,
 * and looks for each difference in that text. The gear has to be on before the first reading, or
 * its own numbers would pass for a gain. The smaller tests look at single skills, a level curve
 * and the effect files.
 */
#include <filesystem>
#include <fstream>
#include <sstream>

#include "characters/duel.h"
#include "characters/effects/effect_lines.h"
#include "characters/skills/skill_data.h"
#include "characters/skills/skill_info.h"
#include "items/items_manager.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"

namespace {

/// No point is sold for nothing.
struct ShippedSkills : Duel {
    static void Learn(MasteryType mastery, SkillType skill) {
        MasteryManager::GetMasteryData(mastery)->GetSkillData(skill)->IncreaseLevel(1);
    }

    /// The hero puts on what the text speaks of, and nothing else.
    static void WearWhatIsNamedIn(std::string text) {
        // The search below minds capitals, so a gear name that opens the text would be missed
        // without this. The text must not be empty.
        text.front() = static_cast<char>(std::tolower(text.front()));
        constexpr std::pair<const char*, std::uint16_t> gear[] = {
            {"shield block", 501}, {"light shield", 501},  {"medium shield", 502}, {"heavy shield", 503},
            {"light armour", 411}, {"medium armour", 414}, {"heavy armour", 431},  {"sword", 1110},
            {"axe", 1111},         {"mace", 1112},         {"hammer", 1113}};
        HumanInventory& bags = PlayerProfile::GamePlayer().PlayerInventory();
        bags.Clear();
        for (const auto& [name, id] : gear)
            if (text.find(name) != std::string::npos)
                bags.AddClothes(ItemsManager::GetInfo(id)->CreateData(10, ItemQuality::Common));
    }
    std::vector<float> Numbers() const {
        std::vector<float> numbers;
        // Kinds other than Float and Ulong add no entry. A parameter keeps its kind, so the same
        // index means the same parameter in two readings.
        for (int i = 0; i < static_cast<int>(Parameter::Count); ++i) {
            const auto type = static_cast<Parameter>(i);
            const auto kind = stats.GetParameterValueType(type);
            // With a base of 5, a rise to 5.5 reads as 1.1, and the gain of 0.1 can be found as 10
            // percent.
            if (type == Parameter::StaminaRecoverSpeed)  // raised by a share of what it is
                numbers.push_back(stats.GetFloatParameterValue(type) / stats.GetFloatParameterBase(type));
            else if (kind == CharacterParameterValueType::Float)
                numbers.push_back(stats.GetFloatParameterValue(type));
            else if (kind == CharacterParameterValueType::Ulong)
                numbers.push_back(static_cast<float>(stats.GetUlongParameterValue(type)));
        }
        return numbers;
    }
    /// What has changed since stands in the text, as percent or as it is.
    void ExpectGain(const std::string& text, const std::vector<float>& before) const {
        SCOPED_TRACE(text);
        const std::vector<float> now = Numbers();
        int changes = 0;
        for (std::size_t i = 0; i < now.size(); ++i) {
            const float gain = now[i] - before[i];
            if (std::abs(gain) < 1e-4f) continue;
            ++changes;
            // Rounded to thousandths, so a gain of 0.0499999 is looked for as 0.05.
            const std::string number = EffectLines::Exact(std::round(gain * 1000) / 1000);
            EXPECT_TRUE(text.find(EffectLines::Percent(gain) + '%') != std::string::npos ||
                        text.find(number) != std::string::npos)
                << gain;
        }
        // A level that alters none of the numbers fails here, whatever its text says.
        EXPECT_GT(changes, 0);
    }
};

TEST_F(ShippedSkills, AndMasteriesGiveTheNumbersOfTheirTextsToWhoWearsWhatTheyName) {
    int compared = 0;
    for (int i = 0; i < static_cast<int>(MasteryType::Count); ++i) {
        MasteryData& mastery = *MasteryManager::GetMasteryData(static_cast<MasteryType>(i));
        // Shields are measured with a shield on, the other masteries without gear, since "nothing"
        // matches no name in the list.
        WearWhatIsNamedIn(i == static_cast<int>(MasteryType::Shields) ? "shield block" : "nothing");
        for (const int level : {1, mastery.Info().MaxLevel()}) {
            // Back to zero before each reading, because the description tells the whole gain and
            // not the step from the level before.
            mastery.SetLevel(0);
            const std::vector<float> before = Numbers();
            mastery.SetLevel(level);
            ExpectGain(mastery.GetCurrentDescription(), before);
        }
        for (int k = 0; k < mastery.Info().NumSkill(); ++k) {
            const SkillInfo& info = mastery.Info().GetSkill(k);
            const std::string text = info.Description();
            // These two kinds act by more than a number of his: a blow after a block, the armour of a helmet.
            if (text.starts_with("Right after") || text.find("helmet") != std::string::npos) continue;
            ++compared;
            WearWhatIsNamedIn(text);
            // Taken once for all levels: at level 3 the difference is the sum of three raises, and
            // the description of that level has to tell that sum.
            const std::vector<float> before = Numbers();
            SkillData& skill = *mastery.GetSkillData(info.SkillType());
            for (int level = 1; level <= info.MaxLevel(); ++level) {
                skill.IncreaseLevel(1);
                ExpectGain(skill.Description(), before);
            }
            skill.ResetSkillPoints();
        }
    }
    // A text reworded so that it falls under the exceptions above would go unchecked without a
    // word; the count makes that show.
    EXPECT_EQ(compared, 64);
}

TEST_F(ShippedSkills, OfLuckBringExperienceAndDodge) {
    // The names of these two skills speak of finds, but what they have to raise is additional
    // experience and dodge.
    Learn(MasteryType::Survival, SkillType::ValuableItemChance);
    EXPECT_GT(stats.GetFloatParameterValue(Parameter::AdditionalExp), 0);
    const float dodge = stats.GetFloatParameterValue(Parameter::Dodge);
    Learn(MasteryType::Survival, SkillType::GemAndDiamondFindChance);
    EXPECT_GT(stats.GetFloatParameterValue(Parameter::Dodge), dodge);
}

TEST_F(ShippedSkills, TheFirstPointInHelmetsCountsWithALeatherCap) {
    hero.GetInventory()->AddClothes(ItemsManager::GetInfo(410)->CreateData(5, ItemQuality::Common));
    // The total is a whole number, so a raise of less than one would vanish. A single point has to
    // be enough to move it.
    const std::uint64_t armor = stats.GetTotalUlongParameterValue(Parameter::Armor);
    Learn(MasteryType::Armor, SkillType::HelmetArmor);
    EXPECT_GT(stats.GetTotalUlongParameterValue(Parameter::Armor), armor);
}

TEST_F(ShippedSkills, ANumbingBlockWeakensACommonBandit) {
    const std::uint64_t damage = bandit.Stats().Damage();
    Press(Key::K);
    Run(0.5f);
    // No dodging and a chance of 1 take luck out of the blow.
    stats.SetParameter(Parameter::Dodge, 0.f);
    stats.SetParameter(Parameter::AfterBlockEnemyDamageReduceChance, 1.f);
    BanditStrikes();
    EXPECT_LT(bandit.Stats().Damage(), damage);
}

TEST_F(ShippedSkills, APrisonerWithoutAWeaponHitsAboutAsHardAsARat) {
    const auto damage_of = [&](std::string_view curve) {
        // Both calls share one bandit. Each sets curve and level anew, so it does not matter which
        // of the two is evaluated first.
        bandit.SetLevelSettings(curve);
        bandit.SetLevel(15);
        return bandit.Stats().Damage();
    };
    EXPECT_GT(damage_of("prisoner") * 2, damage_of("rat"));
}

TEST(ShippedEffects, NoneRaisesAChanceThatNothingRolls) {
    for (const auto& file : std::filesystem::recursive_directory_iterator("data")) {
        if (file.path().extension() != ".xml") continue;
        std::ostringstream text;
        // Takes in the whole file as plain text, so a mention inside an XML comment fails too.
        text << std::ifstream(file.path()).rdbuf();
        for (const char* unused : {"ValuableItemChance", "GemFindChance", "DiamondFindChance"})
            EXPECT_EQ(text.str().find(unused), std::string::npos) << file.path() << ": " << unused;
    }
}

}  // namespace

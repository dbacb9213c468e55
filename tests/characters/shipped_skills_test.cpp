#include <filesystem>
#include <fstream>
#include <sstream>

#include "characters/duel.h"
#include "characters/skills/skill_data.h"
#include "characters/skills/skill_type.h"
#include "items/items_manager.h"
#include "town/masteries/mastery_manager.h"

namespace {

/// No point is sold for nothing.
struct ShippedSkills : Duel {
    static void Learn(MasteryType mastery, SkillType skill) {
        MasteryManager::GetMasteryData(mastery)->GetSkillData(skill)->IncreaseLevel(1);
    }
};

TEST_F(ShippedSkills, OfLuckBringExperienceAndDodge) {
    Learn(MasteryType::Survival, SkillType::ValuableItemChance);
    EXPECT_GT(stats.GetFloatParameterValue(Parameter::AdditionalExp), 0);
    const float dodge = stats.GetFloatParameterValue(Parameter::Dodge);
    Learn(MasteryType::Survival, SkillType::GemAndDiamondFindChance);
    EXPECT_GT(stats.GetFloatParameterValue(Parameter::Dodge), dodge);
}

TEST_F(ShippedSkills, TheFirstPointInHelmetsCountsWithALeatherCap) {
    hero.GetInventory()->AddClothes(ItemsManager::GetInfo(410)->CreateData(5, ItemQuality::Common));
    const std::uint64_t armor = stats.GetTotalUlongParameterValue(Parameter::Armor);
    Learn(MasteryType::Armor, SkillType::HelmetArmor);
    EXPECT_GT(stats.GetTotalUlongParameterValue(Parameter::Armor), armor);
}

TEST_F(ShippedSkills, ANumbingBlockWeakensACommonBandit) {
    const std::uint64_t damage = bandit.Stats().Damage();
    Press(Key::K);
    Run(0.5f);
    stats.SetParameter(Parameter::Dodge, 0.f);
    stats.SetParameter(Parameter::AfterBlockEnemyDamageReduceChance, 1.f);
    BanditStrikes();
    EXPECT_LT(bandit.Stats().Damage(), damage);
}

TEST_F(ShippedSkills, APrisonerWithoutAWeaponHitsAboutAsHardAsARat) {
    const auto damage_of = [&](std::string_view curve) {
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
        text << std::ifstream(file.path()).rdbuf();
        for (const char* unused : {"ValuableItemChance", "GemFindChance", "DiamondFindChance"})
            EXPECT_EQ(text.str().find(unused), std::string::npos) << file.path() << ": " << unused;
    }
}

}  // namespace

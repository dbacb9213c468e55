/*
 * Follows a skill from its XML to the hero's health. SkillInfo holds what a document says,
 * SkillData the level reached in it, and a bare mastery decides whether it can be improved. Small
 * documents written here cover requirements, unlocking, saving and a missing icon; the last test
 * reads the shipped ones. Health serves as the witness: 120 without the skill, more with it, and
 * 120 again once it is forgotten.
 */
#include <filesystem>
#include <set>

#include "characters/hero_numbers.h"
#include "characters/skills/skill_data.h"
#include "characters/skills/skill_info.h"
#include "core/assets/asset_load_exception.h"
#include "core/assets/assets_manager.h"
#include "core/player_folder.h"
#include "core/texts/xml_extensions.h"
#include "support/bare_mastery.h"

namespace {

using Skills = HeroNumbers;

SkillInfo Skill(const std::string& inside) {
    SkillInfo info;
    info.Load(ParseDocument("<Skill>" + inside + "</Skill>"), SkillType::HealthAdd);
    return info;
}

// Level 1 gives 10 health and each further level 5 more: 15 at level 2, 20 at level 3.
const char* const kToughness =
    "<MaxLevel>3</MaxLevel><Effects><Effect type='Health' value='10' value_add='5'/></Effects>";

TEST_F(Skills, AskForWhatTheirLevelsSay) {
    // Level 3 alone is described, so level 1 asks for ones. Level 9 is past the end and takes the
    // values of level 3, where x is no number and counts as 0, and the value left out is 1.
    const SkillInfo info = Skill(
        "<MaxLevel>3</MaxLevel><Requirements><Level num='3'><SkillPoints>x</SkillPoints>"
        "<MasteryLevel>4</MasteryLevel></Level></Requirements>");
    EXPECT_EQ(info.GetRequirements(1), (SkillInfo::SkillRequirements{1, 1, 1}));
    EXPECT_EQ(info.GetRequirements(9), (SkillInfo::SkillRequirements{0, 4, 1}));
    EXPECT_THROW(Skill("<Requirements><Level num='2'/></Requirements>"), AssetLoadException);
    EXPECT_THROW(Skill("<Requirements><Level/></Requirements>"), AssetLoadException);
    EXPECT_EQ(SkillInfo::GetSkillType(" light_armor_1 "), SkillType::BodyLightArmor);
    EXPECT_EQ(SkillInfo::GetSkillType("Light_Armor_1"), SkillType::Unknown);
}

TEST_F(Skills, AreUnlockedLearnedAndForgotten) {
    const SkillInfo info = Skill(kToughness);
    MasteryData mastery = BareMastery();
    SkillData root(mastery, info), child(mastery, info);
    child.SetParent(&root);
    EXPECT_FALSE(root.CanBeImproved());
    mastery.SetLevel(1);
    // The parent has no level yet, so the child stays locked and asks for no attention.
    child.TryUnlock();
    EXPECT_FALSE(child.NeedShowAttentionMark());

    root.IncreaseLevel(1);
    root.IncreaseLevel(1);
    EXPECT_EQ(Total(Parameter::Health), 135u);
    child.TryUnlock();
    EXPECT_TRUE(child.NeedShowAttentionMark());
    child.OnShowInfo();
    EXPECT_FALSE(child.NeedShowAttentionMark());

    root.IncreaseLevel(1);
    EXPECT_FALSE(root.CanBeImproved());
    // The listener runs during the reset and tries to unlock the skill again; the reset must still
    // end with it locked.
    root.EventLevelChanged().Connect([&] { root.TryUnlock(); });
    root.ResetSkillPoints();
    EXPECT_EQ(Total(Parameter::Health), 120u);
    EXPECT_TRUE(root.HasStatus(SkillData::SkillStatus::Locked));
}

TEST_F(Skills, ComeBackFromTheSaveGameAndActAtOnce) {
    const SkillInfo info = Skill(kToughness);
    MasteryData mastery = BareMastery();
    const auto skill = info.CreateData(mastery);
    const auto load = [&](std::vector<std::uint8_t> bytes) {
        BinaryUnit unit(BinaryUnitType::Skill);
        unit.Stream() = DataStream(std::move(bytes));
        return skill->Load(unit);
    };
    // Two little-endian numbers of four bytes, then a single byte. The first is the level, 2,
    // which gives 120 + 15 right after loading.
    const std::vector<std::uint8_t> second_level{2, 0, 0, 0, 5, 0, 0, 0, 2};
    EXPECT_TRUE(load(second_level));
    EXPECT_EQ(Total(Parameter::Health), 135u);
    BinaryUnit saved(BinaryUnitType::Skill);
    skill->Save(saved);
    EXPECT_EQ(saved.Stream().GetBytes(), second_level);

    // Four bytes of 255 make a level of -1, which becomes 0. The 15 health from the previous load
    // must go as well.
    EXPECT_TRUE(load({255, 255, 255, 255, 0, 0, 0, 0, 1}));
    EXPECT_EQ(skill->Level(), 0);
    EXPECT_EQ(Total(Parameter::Health), 120u);
    EXPECT_FALSE(load({2, 0, 0, 0, 5}));
}

TEST_F(Skills, WhoseIconIsMissingAreReportedAndGoWithout) {
    const PlayerFolder folder;
    engine::Assets::SetFolder("data");
    const SkillInfo info = Skill("<Icon atlas='UI/Skills' icon='nothing_like_it'/>");
    // Loading has to be brought to its end before the icon and the log can be judged.
    engine::Assets::FinishAll();
    AssetsManager::Update();
    EXPECT_FALSE(info.Icon());
    EXPECT_NE(folder.Log().find("nothing_like_it"), std::string::npos);
}

TEST_F(Skills, AllSeventyAreShippedWithTextAndIcon) {
    LoadTexts();
    engine::Assets::SetFolder("data");
    // An underscore, a brace or this prefix betrays a key without a text or a placeholder left
    // unfilled.
    const auto is_text = [](const std::string& text) {
        return text.size() > 2 && text.find_first_of("_{") == std::string::npos &&
               !text.starts_with("skill.");
    };
    std::set<SkillType> types;
    for (const XmlNode& root : ShippedDocuments("MasteryInfo")) {
        for (const XmlNode& element : XmlExtensions::Find(root, "Skills")->children) {
            if (!element.IsElement()) continue;
            const std::string name = XmlExtensions::GetAttributeString(element, "type");
            SCOPED_TRACE(name);
            SkillInfo info;
            info.Load(element, SkillInfo::GetSkillType(name));
            // A parent has to be listed before its children, because the set holds just the types
            // read so far.
            EXPECT_TRUE(info.ParentSkillType() == SkillType::Unknown ||
                        types.contains(info.ParentSkillType()));
            types.insert(info.SkillType());

            MasteryData mastery = BareMastery();
            SkillData skill(mastery, info);
            skill.IncreaseLevel(1);
            EXPECT_PRED1(is_text, info.Title());
            EXPECT_PRED1(is_text, info.Description());
            EXPECT_EQ(skill.Description(), info.Description());
            EXPECT_PRED1(is_text, skill.NextLevelDescription());
            engine::Assets::FinishAll();
            AssetsManager::Update();
            EXPECT_TRUE(info.Icon());
        }
    }
    // Unknown is no skill. In a set, a type given twice counts once and would leave fewer than 70.
    types.erase(SkillType::Unknown);
    EXPECT_EQ(types.size(), 70u);
}

}  // namespace

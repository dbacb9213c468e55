#include <algorithm>

#include "characters/skills/skill_data.h"
#include "save/game_lock.h"
#include "support/campaign/errands.h"
#include "support/hero.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"

using Hero::Stats;
using MasteryManager::GetMasteryData;

namespace {

/// Where its button is in the tree; empty when none of them can be learned now.
std::string next_skill(const MasteryData& mastery) {
    const SkillData& root = *mastery.RootSkill();
    if (root.CanBeImproved()) return "RootSkill";
    int line = 0;
    for (const std::string branch : {"Top/", "Middle/", "Bottom/"}) {
        const SkillData* skill = &root.GetChild(line++);
        for (const char* place : {"First", "Second", "Third"}) {
            if (skill->CanBeImproved()) return branch + place;
            if (skill->NumChildren() > 0) skill = &skill->GetChild(0);
        }
    }
    return "";
}

std::string name_of(MasteryType type) {
    return std::string(engine::EnumText(type));
}

}  // namespace

void Errands::spend_stat_points() {
    using enum PlayerStatType;
    if (Stats().StatPoints() == 0 || GameLock::IsLocked(GameLock::Feature::Skills)) return;
    hand.GoToTheStreet();
    hand.Press("TownHud/SkillsButton");
    hand.Press("SkillsWindow/ParametersButton");
    while (Stats().StatPoints() > 0) {
        const bool is_weak = Stats().GetStatBase(Strength) <= Stats().GetStatBase(Constitution);
        hand.Press(is_weak ? "StatLines/Strength/PlusTrigger" : "StatLines/Constitution/PlusTrigger");
    }
}

/// What he likes better stays a level ahead.
void Errands::train() {
    if (MasteryManager::TrainingMastery()) return;
    const auto urgency = [this](MasteryType type) {
        return GetMasteryData(type)->Level() +
               (std::ranges::find(temper.masteries, type) - temper.masteries.begin());
    };
    const MasteryType type = std::ranges::min(temper.masteries, {}, urgency);
    if (GetMasteryData(type)->IsMaxLevel() ||
        GetMasteryData(type)->TrainingPrice().value > Hero::Bags().Gold())
        return;
    hand.Open(BuildingType::Watchtower, "Training");
    hand.Press("TrainingTab/Cards/" + name_of(type));
    hand.Press("TrainingWindow/TrainingButton");
}

void Errands::learn() {
    for (const MasteryType type : temper.masteries)
        while (Stats().SkillPoints() > 0 && !next_skill(*GetMasteryData(type)).empty()) {
            const std::uint64_t points = Stats().SkillPoints();
            hand.GoToTheStreet();
            hand.Press("TownHud/SkillsButton");
            hand.Press("SkillsWindow/" + name_of(type) + "Button");
            hand.Press("Tree/" + next_skill(*GetMasteryData(type)));
            hand.Press("LearnButton");
            if (Stats().SkillPoints() == points) return;  // it costs more than he has
        }
}

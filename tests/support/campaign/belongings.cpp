/*
 * Reads the hero's bags, purse and progress and changes nothing. Slots walks through the bags, and
 * the searches, the counts and the list of all belongings are built on it. Two such lists, taken
 * before and after an event, are compared as sorted lines of text, so a loss or a gain shows as a
 * line that can be read.
 */
#include "support/campaign/belongings.h"

#include <algorithm>

#include "support/hero.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"

namespace Belongings {

using Hero::Bags;
using std::to_string;

// Goes by the order of the bags given and within a bag by index. Empty slots are left out, so the
// others here may use GetItem without asking for null.
std::vector<SlotIdentifier> Slots(std::initializer_list<SlotType> bags) {
    std::vector<SlotIdentifier> filled;
    for (const SlotType bag : bags)
        for (SlotIdentifier slot{bag, 0}; slot.Index < Bags().GetNumSlots(bag); ++slot.Index)
            if (Bags().GetItem(slot)) filled.push_back(slot);
    return filled;
}

std::optional<SlotIdentifier> Find(SlotType bag, const Wanted& is_wanted) {
    for (const SlotIdentifier slot : Slots({bag}))
        if (is_wanted(*Bags().GetItem(slot))) return slot;
    return {};
}

// Counts things and not slots: a stack of five potions is five.
std::int32_t Count(SlotType bag, const Wanted& is_wanted) {
    std::int32_t count = 0;
    for (const SlotIdentifier slot : Slots({bag}))
        if (is_wanted(*Bags().GetItem(slot))) count += Bags().GetNumItems(slot);
    return count;
}

bool IsHealing(const ItemData& item) {
    return item.Info().SubType() == ItemSubType::HealPotion;
}

// The quality is named unless it is common, so two things that differ in quality get different
// lines.
std::string NameOf(const ItemData& item) {
    std::string name = item.Info().Title() + ' ' + to_string(item.Level());
    if (item.ItemQuality() != ItemQuality::Common)
        name += ' ' + std::string(engine::EnumText(item.ItemQuality()));
    return name;
}

List Listed() {
    using enum SlotType;
    const PlayerStats& stats = Hero::Stats();
    List list = {"gold " + to_string(Bags().Gold()),
                 "diamonds " + to_string(Bags().Diamonds()),
                 "level " + to_string(stats.Level()),
                 "experience " + to_string(stats.CurrentExperience()),
                 "stat points " + to_string(stats.StatPoints()),
                 "skill points " + to_string(stats.SkillPoints())};
    for (const SlotIdentifier slot : Slots({Cloth, Weapons, Items, Gems, Potions}))
        list.insert((slot.Type == Cloth ? "worn " : to_string(Bags().GetNumItems(slot)) + " x ") +
                    NameOf(*Bags().GetItem(slot)));
    for (int type = 0; type < static_cast<int>(MasteryType::Count); ++type) {
        // A training may end while the program doesn't run.
        const MasteryData& mastery = *MasteryManager::GetMasteryData(static_cast<MasteryType>(type));
        // A training under way counts as done: level 3 in training and level 4 after it both give
        // "paid to 4", so its end makes no difference between two lists.
        list.insert("mastery " + to_string(type) + " paid to " +
                    to_string(mastery.Level() + mastery.IsTrainingInProgress()) + " with skills " +
                    to_string(mastery.SkillPoints()));
    }
    return list;
}

std::string Difference(const List& before, const List& after) {
    std::vector<std::string> changed;
    // Needs both sides sorted, which a multiset is. A line that one side has three times and the
    // other once comes out twice.
    std::ranges::set_symmetric_difference(before, after, std::back_inserter(changed));
    std::string text;
    for (const std::string& line : changed)
        text += (text.empty() ? "" : ", ") + ((before.count(line) > after.count(line) ? "-" : "+") + line);
    return text;
}

}  // namespace Belongings

/*
 * Reads a reward from XML and keeps it in a save unit. Writing and reading share `list_values`, so
 * both pass through the amounts and the item count in the same order, and the item ids follow one
 * by one.
 */
#include "rules/reward.h"

#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"

namespace {

bool list_values(const auto& save, auto& reward, std::int32_t& items_count) {
    return save(reward.Gold, reward.Diamonds, reward.Exp, items_count);
}

}  // namespace

void Reward::Load(const XmlNode& element) {
    Items.clear();
    for (const XmlNode& node : element.children) {
        if (node.name == "Gold") Gold = XmlExtensions::GetValueUlong(node);
        if (node.name == "Diamonds") Diamonds = XmlExtensions::GetValueUlong(node);
        if (node.name == "Exp") Exp = XmlExtensions::GetValueUlong(node);
        // An id of 0 counts as a missing one.
        if (node.name == "Item" && Items.emplace_back(XmlExtensions::GetValueUShort(node)) == 0)
            throw AssetLoadException("LevelReward::Load: can't load reward without id");
    }
}

void Reward::Save(BinaryUnit& unit) const {
    const SaveWriter write(unit.Stream());
    auto count = static_cast<std::int32_t>(Items.size());
    list_values(write, *this, count);
    for (const std::uint16_t id : Items) write(id);
}

bool Reward::Load(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    const SaveReader read(unit.Stream());
    // Filled aside and moved over after the last id, so a failure halfway leaves this reward
    // alone.
    Reward saved;
    std::int32_t count;
    if (!list_values(read, saved, count) || count < 0) return false;
    // The list grows with each id read, so a damaged, huge count ends at the first failed read.
    for (std::int32_t i = 0; i < count; ++i)
        if (!read(saved.Items.emplace_back())) return false;
    *this = std::move(saved);
    return true;
}

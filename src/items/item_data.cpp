/*
 * Implements what items have in common and what those with a level add: prices, the limits of the
 * smith's work, tooltip, saving and the order of loot. The base class works through virtual
 * getters, so a sell price or a tooltip follows the level and quality of the derived item. Save
 * and Load share one list of values in each class, and a derived class handles its base's part
 * first.
 */
#include "items/item_data.h"

#include <tuple>

#include "characters/game_player.h"
#include "core/save/saved_values.h"
#include "core/texts/colored.h"
#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"
#include "items/item_prices.h"
#include "rules/balance/game_variables.h"

namespace {

// These bits are part of the save format, so their values must stay as they are.
constexpr std::uint8_t kIsNew = 1, kIsMarked = 2, kIsLost = 4;

/// Whether it is of use to the player.
Color level_color(std::uint64_t level) {
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    if (player_level < level) return GameGUIBase::HighLevelItemTooltipColor();
    // The levels are unsigned, and the check above keeps this difference from wrapping round. For
    // a player of level 10, items of level 7 to 10 fit, 6 is low and 11 is high.
    if (player_level - level < 4) return GameGUIBase::FitLevelItemTooltipColor();
    return GameGUIBase::LowLevelItemTooltipColor();
}

bool is_work(const ItemInfo& info) {
    return !info.HasTag(ItemTag::Rust) && !info.HasTag(ItemTag::Uniq);
}

}  // namespace

bool ItemData::IsMatch(const ItemQuery& query) const {
    // The quality is checked on the item itself, since a derived class may report another one than
    // its kind.
    return info->IsMatch(query) && query.QualityRange.Inside(ItemQuality());
}

Price ItemData::SellPrice() const {
    return ItemPrices::SellPrice(BuyPrice());
}

bool ItemData::LevelCanBeIncreased() const {
    // Within the class the method ItemQuality hides the type of that name, hence the leading
    // colons.
    return is_work(*info) && ItemQuality() != ::ItemQuality::Epic;
}

bool ItemData::QualityCanBeImproved() const {
    return is_work(*info) && ItemQuality() != ::ItemQuality::Legendary;
}

std::string ItemData::GetTooltip() const {
    return Colored(GameGUIBase::GetItemQualityColor(ItemQuality()), info->Title()) + "\n" +
           Colored(level_color(Level()), Localization::Translated("level") + " " + std::to_string(Level()));
}

// Reader and writer both run through this line, so the order can't differ between them. A change
// of the order makes existing saves unreadable.
bool ItemData::list_values(const auto& save, auto& self, auto& flags) {
    return save(self.position, self.rotation, flags);
}

void ItemData::Save(BinaryUnit& unit) const {
    const auto flags = static_cast<std::uint8_t>((is_new ? kIsNew : 0) | (is_lost ? kIsLost : 0));
    list_values(SaveWriter(unit.Stream()), *this, flags);
}

bool ItemData::Load(BinaryUnit& unit) {
    std::uint8_t flags;
    // `flags` has no value until the read succeeds, so it must not be used before this check.
    if (!list_values(SaveReader(unit.Stream()), *this, flags)) return false;
    is_new = flags & kIsNew;
    is_marked = flags & kIsMarked;
    is_lost = flags & kIsLost;
    return true;
}

Price LevelItemData::BuyPrice() const {
    // Level includes the smith's part, so his work raises the price for buying and, through it,
    // for selling.
    return ItemPrices::LevelPrice(Info().Price(), Level());
}

bool LevelItemData::LevelCanBeIncreased() const {
    // With a maximum of 3, the item can be raised at 0, 1 and 2.
    return ItemData::LevelCanBeIncreased() && increased_level < GameVariables::Item.MaxIncreaseLevel;
}

std::int32_t LevelItemData::GetStarsCount() const {
    return ItemInfo::GetStarsCount(increased_level + 1);
}

Color LevelItemData::GetStarsColor() const {
    return GameGUIBase::GetStarsColor(increased_level + 1);
}

bool LevelItemData::list_levels(const auto& save, auto& self) {
    return save(self.level, self.increased_level);
}

void LevelItemData::Save(BinaryUnit& unit) const {
    ItemData::Save(unit);
    list_levels(SaveWriter(unit.Stream()), *this);
}

bool LevelItemData::Load(BinaryUnit& unit) {
    return ItemData::Load(unit) && list_levels(SaveReader(unit.Stream()), *this);
}

void LevelItemData::Generate(std::uint64_t new_level, ::ItemQuality) {
    level = new_level;
}

int CountedItemData::CompareTo(const CountedItemData& other) const {
    // Larger for what comes first. All gems are equal.
    const auto rank = [](const std::shared_ptr<ItemData>& item) -> std::tuple<bool, bool, std::uint64_t> {
        // Ranks like something worth 0 gold, so it comes last.
        if (!item) return {};
        if (item->ItemType() == ItemType::Gem) return {true, false, 0};
        const Price price = item->SellPrice();
        return {false, price.currency == CurrencyType::Diamond, price.value};
    };
    // The sides are swapped so that a higher rank gives -1 and comes first. An item for 5 diamonds
    // ranks {false, true, 5} and one for 900 gold {false, false, 900}: the currency decides before
    // the value, and the diamonds go first. Count plays no part.
    const auto order = rank(other.Item) <=> rank(Item);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

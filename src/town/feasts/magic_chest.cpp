#include "town/feasts/magic_chest.h"

#include <algorithm>
#include <functional>
#include <optional>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "core/math/weighted_list.h"
#include "core/save/saved_values.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace MagicChest {
namespace {

constexpr RangeUlong kAllLevels{1, Amounts::kMost};
constexpr std::uint64_t kKeyLevel = 1;

/// One line of what a chest may give.
struct ChestItem {
    explicit ChestItem(const XmlNode& element);

    std::string Title() const {
        return count == 0 ? Localization::Translated(title_key)
                          : Localization::Format(title_key, {std::to_string(count)});
    }

    ItemQuery query;
    std::int32_t count;  // pieces for one draw
    float chance;        // its weight among the others
    std::string title_key;
};

ChestItem::ChestItem(const XmlNode& element)
    : count(XmlExtensions::GetAttributeInt(element, "count", 1)),
      chance(XmlExtensions::GetAttributeFloat(element, "chance")),
      title_key(XmlExtensions::GetAttributeString(element, "title")) {
    query.Load(element);
    const std::string place = "MagicChest::Load: the query in line " + std::to_string(element.line);
    if (!query.IsValid()) throw AssetLoadException(place + " asks for no item");
    if (count < 0 || chance < 0) throw AssetLoadException(place + " has a count or a chance below 0");
}

struct ChestSettings {
    RangeInt GenerateCount{1, 1};  // draws for one open
    std::vector<ChestItem> ChestItems;
    std::optional<ChestItem> EpicChestItem;
    std::int32_t GenerationSpread = 2;  // levels below and above the player's
    std::int32_t OpensToEpic = 20;
    GameVariables::MagicChestValues Buttons{.FirstButtonDiamondsPrice = 1, .SecondButtonDiamondsPrice = 10};

    std::int32_t CurrentOpens = 0;  // since the last epic one
    GameEvent::EventInvoker<std::int32_t> event_opened;
};

struct State {
    ChestSettings magic, christmas;
};
std::optional<State> state;

ChestSettings& chest_of(Mode mode) {
    return mode == Mode::Christmas ? state->christmas : state->magic;
}

bool list_values(const auto& save) {
    return save(state->magic.CurrentOpens, state->christmas.CurrentOpens);
}

void load_chest(const XmlNode& root, ChestSettings& chest, const GameVariables::MagicChestValues& buttons) {
    using namespace XmlExtensions;
    chest.GenerateCount = GetAttributeRangeInt(root, "generate_count", chest.GenerateCount);
    chest.GenerationSpread = GetAttributeInt(root, "generation_spread", chest.GenerationSpread);
    chest.OpensToEpic = GetAttributeInt(root, "opens_to_epic", chest.OpensToEpic);
    if (chest.GenerateCount.Min < 0 || chest.GenerationSpread < 0)
        throw AssetLoadException("MagicChest::Load: generate_count or generation_spread below 0");
    if (chest.OpensToEpic < 1) throw AssetLoadException("MagicChest::Load: opens_to_epic below 1");

    for (const XmlNode& child : root.children) {
        if (child.name == "Query") chest.ChestItems.emplace_back(child);
        if (child.name == "EpicQuery") chest.EpicChestItem.emplace(child);
    }
    std::ranges::stable_sort(chest.ChestItems, std::greater{}, &ChestItem::chance);
    chest.Buttons = buttons;
}

RangeUlong levels_around_player(const ChestSettings& chest) {
    const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
    const auto spread = static_cast<std::uint64_t>(chest.GenerationSpread);
    return UtilsMath::GetRangeUlongWithSpread(level, spread, 1, Amounts::kMost);
}

/// False when there is no such item at these levels.
bool give(const ChestItem& line, const RangeUlong& levels, std::vector<CountedItemData>& items) {
    const ItemInfo* const info = ItemsManager::GetRandomInfo(line.query, levels);
    if (!info || (info->HasLevel() && !info->Level().Intersect(levels))) return false;
    const std::uint64_t level = info->ItemType() == ItemType::Gem ? 1 : levels.RandIntersect(info->Level());
    const ItemQuality quality = info->GetRandomQuality(line.query.QualityRange);
    const auto item = info->CreateData(level, quality);

    items.push_back({item, line.count});
    PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(item, line.count);
    Metrics::SendCurrencyEarnedEvent(*item, line.count, Metrics::CurrencyEarnSource::MagicChest);
    return true;
}

void open_once(ChestSettings& chest, std::vector<CountedItemData>& items) {
    const bool is_epic = ++chest.CurrentOpens >= chest.OpensToEpic;
    if (is_epic) chest.CurrentOpens = 0;

    std::int32_t draws = chest.GenerateCount.Rand();
    if (is_epic && draws > 0 && chest.EpicChestItem && give(*chest.EpicChestItem, kAllLevels, items)) --draws;

    // No line comes twice in one open.
    WeightedList<const ChestItem*> candidates;
    for (const ChestItem& line : chest.ChestItems) candidates.Add(&line, line.chance);
    const RangeUlong levels = levels_around_player(chest);
    while (draws > 0 && !candidates.empty()) {
        const std::size_t index = candidates.DrawIndex(GameRandom::Main);
        if (give(*candidates[index], levels, items)) --draws;
        candidates.RemoveAt(index);
    }
}

}  // namespace

void Reset() {
    state.emplace();
}

void LoadMagicChest(const XmlNode& root) {
    load_chest(root, state->magic, GameVariables::MagicChest);
}

void LoadChristmasChest(const XmlNode& root) {
    load_chest(root, state->christmas, GameVariables::ChristmasChest);
}

void OpenChest(Mode mode, std::int32_t open_count, std::vector<CountedItemData>& items) {
    const PlayerProfile::OneWrite whole_deed;
    ChestSettings& chest = chest_of(mode);
    for (std::int32_t i = 0; i < open_count; ++i) open_once(chest, items);
    PlayerProfile::SaveMagicChest(false);
    PlayerProfile::SaveBuy(true);
    chest.event_opened.Run(open_count);
}

std::int32_t GetDiamondsOpenPrice(Mode mode, std::int32_t open_count) {
    const auto& buttons = chest_of(mode).Buttons;
    return open_count == buttons.FirstButtonOpenCount ? buttons.FirstButtonDiamondsPrice
                                                      : buttons.SecondButtonDiamondsPrice;
}

std::int32_t GetKeysOpenPrice(Mode mode, std::int32_t open_count) {
    const auto& buttons = chest_of(mode).Buttons;
    return open_count == buttons.FirstButtonOpenCount ? buttons.FirstButtonKeysPrice
                                                      : buttons.SecondButtonKeysPrice;
}

ItemQuery GetKeysQuery(Mode mode) {
    return {.SubType = mode == Mode::Christmas ? ItemSubType::Christmas : ItemSubType::Magic,
            .Types = ItemQuery::GetTypeValue(ItemType::Key)};
}

std::int32_t KeysOwned(Mode mode) {
    return PlayerProfile::GamePlayer().PlayerInventory().GetNumItems(SlotType::Items, GetKeysQuery(mode),
                                                                     kKeyLevel);
}

void TakeKeys(Mode mode, std::int32_t count) {
    PlayerProfile::GamePlayer().PlayerInventory().TakeItems(SlotType::Items, GetKeysQuery(mode), kKeyLevel,
                                                            count);
}

std::int32_t GetOpensBeforeEpic(Mode mode) {
    return chest_of(mode).OpensToEpic - chest_of(mode).CurrentOpens;
}

std::int32_t GetNumChestItems(Mode mode) {
    return static_cast<std::int32_t>(chest_of(mode).ChestItems.size());
}

std::pair<std::string, float> GetChestItemTitleChance(Mode mode, std::int32_t index) {
    const ChestItem& line = chest_of(mode).ChestItems.at(static_cast<std::size_t>(index));
    return {line.Title(), line.chance};
}

GameEvent::Event<std::int32_t>& EventMagicChestOpened() {
    return state->magic.event_opened;
}

GameEvent::Event<std::int32_t>& EventChristmasChestOpened() {
    return state->christmas.event_opened;
}

void Save(BinaryUnit& unit) {
    list_values(SaveWriter(unit.Stream()));
}

bool Load(BinaryUnit& unit) {
    const bool is_whole = list_values(SaveReader(unit.Stream()));
    for (ChestSettings* chest : {&state->magic, &state->christmas})
        chest->CurrentOpens = std::clamp(chest->CurrentOpens, 0, chest->OpensToEpic - 1);
    return is_whole;
}

void ClearData() {
    state->magic.CurrentOpens = state->christmas.CurrentOpens = 0;
}

}  // namespace MagicChest

#include "town/salary_manager.h"

#include <algorithm>
#include <limits>
#include <memory>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"
#include "town/tutorials/tutorial_manager.h"

namespace SalaryManager {
namespace {

constexpr std::int32_t kMostInt = std::numeric_limits<std::int32_t>::max();

/// One line of a day's pay.
class SalaryQueryBase {
public:
    virtual ~SalaryQueryBase() = default;

    virtual void Load(const XmlNode& element) {
        chance = XmlExtensions::GetAttributeFloat(element, "chance", chance);
        can_accumulate = XmlExtensions::GetAttributeBool(element, "can_accumulate", can_accumulate);
    }
    /// Without an item when there is none.
    virtual CountedItemData GetItem() const = 0;

    float Chance() const { return chance; }                // its weight in a list
    bool CanAccumulate() const { return can_accumulate; }  // it is also paid for a day that he has missed

private:
    float chance = 1;
    bool can_accumulate = true;
};

using DaySalary = std::vector<std::unique_ptr<SalaryQueryBase>>;
void load_queries(const XmlNode& element, DaySalary& queries);

class SalaryQuery : public SalaryQueryBase {
public:
    void Load(const XmlNode& element) override {
        SalaryQueryBase::Load(element);
        query.Load(element);
        count = XmlExtensions::GetAttributeInt(element, "count", count);
    }
    CountedItemData GetItem() const override {
        const ItemInfo* const info = ItemsManager::GetRandomInfo(query, {1, Amounts::kMost});
        return info ? CountedItemData{info->CreateRandomData(), count} : CountedItemData{};
    }

private:
    ItemQuery query;
    std::int32_t count = 1;
};

/// One of its lines, by chance.
class SalaryQueryList : public SalaryQueryBase {
public:
    void Load(const XmlNode& element) override {
        SalaryQueryBase::Load(element);
        load_queries(element, queries);
    }
    CountedItemData GetItem() const override {
        if (queries.empty()) return {};
        std::vector<float> chances;
        for (const auto& query : queries) chances.push_back(query->Chance());
        const int index = GameRandom::GetRandomFromChances(chances, GameRandom::Main);
        return queries[static_cast<std::size_t>(index)]->GetItem();
    }

private:
    DaySalary queries;
};

void load_queries(const XmlNode& element, DaySalary& queries) {
    for (const XmlNode& child : element.children) {
        if (child.name == "Query")
            queries.emplace_back(std::make_unique<SalaryQuery>())->Load(child);
        else if (child.name == "QueryList")
            queries.emplace_back(std::make_unique<SalaryQueryList>())->Load(child);
    }
}

struct State {
    // From the document.
    std::vector<DaySalary> day_salaries;
    DaySalary default_salary;  // for the days after those

    bool is_enabled = false;
    std::int64_t last_salary_date = 0;
    std::int32_t last_salary_day = -1;     // the last day of service that was paid; they count from 0
    std::int32_t current_salary_day = -1;  // the one that is due
    std::int64_t due_date = 0;             // when that was found: the game may run for days until he is paid
    bool already_taken_today = false;
};
State state;

bool list_values(const auto& save, State& s, std::int64_t& packed_date) {
    return save(s.is_enabled, packed_date, s.last_salary_day);
}

std::int64_t today() {
    const std::int64_t now = engine::Clock::UtcNow();
    return now - now % kTicksPerDay;
}

std::uint64_t gold_for(std::size_t day) {
    const GameVariables::SalaryValues& values = GameVariables::Salary;
    const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
    const std::uint64_t for_level = Amounts::Multiply(values.GoldPlayerLevelMultiplier, level);
    const std::uint64_t for_service =
        Amounts::Multiply(values.GoldSalaryDayMultiplier, std::min(day, state.day_salaries.size()) + 1);
    return Amounts::Add(values.GoldBase, Amounts::Add(for_level, for_service));
}

void add_line(std::vector<CountedItemData>& pay, const CountedItemData& line) {
    if (!line.Item) return;
    const auto same =
        std::ranges::find(pay, &line.Item->Info(), [](const auto& paid) { return &paid.Item->Info(); });
    if (same == pay.end()) return pay.push_back(line);
    same->Count += std::min(line.Count, kMostInt - std::max(same->Count, 0));
}

std::vector<CountedItemData> draw_pay() {
    const auto first = static_cast<std::size_t>(state.last_salary_day + 1);
    const auto last = static_cast<std::size_t>(state.current_salary_day);
    std::vector<CountedItemData> pay;

    std::uint64_t gold = 0;
    for (std::size_t day = first; day <= last; ++day) gold = Amounts::Add(gold, gold_for(day));
    if (const ItemInfo* const coins = ItemsManager::GetRandomInfo(ItemType::Gold, ItemSubType::None, 1))
        pay.push_back({coins->CreateData(1, ItemQuality::Good),
                       static_cast<std::int32_t>(std::min<std::uint64_t>(gold, kMostInt))});

    for (std::size_t day = first; day <= last; ++day)
        for (const auto& query :
             day < state.day_salaries.size() ? state.day_salaries[day] : state.default_salary)
            if (day == last || query->CanAccumulate()) add_line(pay, query->GetItem());
    return pay;
}

}  // namespace

void Reset() {
    state = {};
    state.last_salary_date = engine::Clock::UtcNow();
}

void Load(const XmlNode& root) {
    if (root.name != "GuildSalary") throw AssetLoadException("SalaryManager::Load: invalid tag name");
    for (const XmlNode& child : root.children) {
        if (child.name != "DaySalary") continue;
        const bool is_default = XmlExtensions::GetAttributeBool(child, "is_default");
        load_queries(child, is_default ? state.default_salary : state.day_salaries.emplace_back());
    }
}

void SetSalaryEnabled() {
    if (state.is_enabled) return;
    state.is_enabled = true;
    state.last_salary_date = today();
    state.current_salary_day = state.last_salary_day = -1;
    PlayerProfile::SaveSalaryManager(true);
}

bool NeedGetSalary() {
    return state.is_enabled && !state.already_taken_today && state.last_salary_day < state.current_salary_day;
}

void GetSalary(std::vector<CountedItemData>& salary) {
    if (!NeedGetSalary()) return;
    state.already_taken_today = true;
    const PlayerProfile::OneWrite whole_payment;  // a quest may end by one of the things, and save
    for (const CountedItemData& line : draw_pay()) {
        PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(line.Item, line.Count);
        Metrics::SendCurrencyEarnedEvent(*line.Item, line.Count, Metrics::CurrencyEarnSource::Salary);
        salary.push_back(line);
    }
    state.last_salary_day = state.current_salary_day;
    state.last_salary_date = state.due_date;
    PlayerProfile::SaveBuy(false);
    PlayerProfile::SaveSalaryManager(true);
}

void SaveData(BinaryUnit& unit) {
    std::int64_t date = PackDate(state.last_salary_date);
    list_values(SaveWriter(unit.Stream()), state, date);
}

bool LoadData(BinaryUnit& unit) {
    std::int64_t date;
    if (!list_values(SaveReader(unit.Stream()), state, date) || state.last_salary_day < -1) return false;
    const bool is_ahead = UnpackDate(date) >= today() + kTicksPerDay;  // the clock once stood in the future
    state.last_salary_date = is_ahead ? today() : UnpackDate(date);
    state.due_date = today();
    const std::int64_t days = std::min<std::int64_t>((today() - state.last_salary_date) / kTicksPerDay,
                                                     GameVariables::Salary.MaxStackDays);
    state.current_salary_day =
        static_cast<std::int32_t>(std::min<std::int64_t>(state.last_salary_day + days, kMostInt));
    if (is_ahead) PlayerProfile::SaveSalaryManager(true);
    return true;
}

void SetDefaultData() {
    state.is_enabled = TutorialManager::GetTutorialState(TutorialType::TownSecond) == TutorialState::Done;
    state.due_date = today();
    state.last_salary_date = state.due_date - kTicksPerDay;
    state.current_salary_day = 0;
    state.last_salary_day = -1;
}

}  // namespace SalaryManager

#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "events/event.h"
#include "items/query_list.h"
#include "town/feasts/sale_events.h"

namespace SeasonsAndHolidaysManager {

/// The winter feast, from 21 December to 7 January. Besides its sale it has a fir with a chest, a key for it
/// from the innkeeper, the smith's lost hat, and a snowman who stands somewhere else each day.
class ChristmasEvent : public StoreSaleEvent {
public:
    static constexpr int kSnowmansCount = 15;

    ChristmasEvent() : StoreSaleEvent(HolidayEventType::Christmas, {}, "event.christmas.store.sale") {}
    /// Gives it the dates of the winter around this moment. Until June that is the one that began last year.
    void SetWinter(std::int64_t now);

    bool IsTownHasHolidayBuilding() const override { return true; }
    /// One that still runs from an earlier winter is over.
    bool IsHolidayDate(std::int64_t time) const override;
    bool IsHolidayCanStart() const override;

    void StartEvent() override;
    void EndEvent() override;
    void Init() override;
    void OnTownLoaded() override;
    bool NeedStartQuest(std::string_view name) const override;

    void Load(const XmlNode& root) override;
    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;
    void SetDefaultValues() override;

private:
    struct Progress {
        std::uint8_t active_snowman = 0;
        std::uint8_t snowman_clicks = 0;       // since he was chosen
        std::uint8_t no_key_rewards = 0;       // in a row
        std::int32_t snowman_update_day = -1;  // of the month
        bool is_open_work_quest_done = false;
        bool is_find_hat_quest_done = false;
    };

    static bool list_values(const auto& save, auto& event);
    void greet();
    void choose_snowman();
    void watch_quest(std::string_view name, bool& is_done);
    /// As soon as the hero is ready for it.
    void start_work_quest();
    void on_snowman_click();
    std::optional<CountedItemData> draw_snowman_reward();

    // From the document.
    QueryList snowman_reward;
    std::int32_t gold_level_multiplier = 1;

    Progress progress;
    std::int32_t winter = 0, begun_in = 0;  // the years of their Decembers
    GameEvent::EventConnections connections, hello_window_connection;
};

}  // namespace SeasonsAndHolidaysManager

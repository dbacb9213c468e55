#include "town/feasts/christmas_event.h"

#include <algorithm>
#include <chrono>
#include <limits>
#include <string>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/save/saved_values.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "save/game_lock.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "town/feasts/snowman.h"
#include "town/feasts/town_decoration.h"
#include "town/quests/quest_manager.h"

namespace SeasonsAndHolidaysManager {
namespace {

constexpr std::uint8_t kRewardClicks = 3;
constexpr std::uint8_t kMaxNoKeyRewards = 4;  // the next one is a key
constexpr std::string_view kOpenWorkQuest = "open_blacksmith_work";
constexpr std::string_view kFindHatQuest = "find_christmas_hat";
constexpr ItemQuery kChristmasKeys{.SubType = ItemSubType::Christmas,
                                   .Types = ItemQuery::GetTypeValue(ItemType::Key)};

std::optional<CountedItemData> new_key() {
    const ItemInfo* const key = ItemsManager::GetRandomInfo(ItemType::Key, ItemSubType::Christmas, 0);
    if (key) return CountedItemData{key->CreateData(1, ItemQuality::Common), 1};
    GameLog::Error("ChristmasEvent::new_key: there is no Christmas key among the items");
    return {};
}

void give(const CountedItemData& gift) {
    PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(gift.Item, gift.Count);
    PlayerProfile::SaveBuy(false);
}

void show_gift(const CountedItemData& gift) {
    GameGUIBase::ShowRewardMessage(Localization::Translated("you_got"), gift);
}

}  // namespace

void ChristmasEvent::SetWinter(std::int64_t now) {
    using namespace std::chrono;
    const year_month_day today = engine::Clock::DateOf(now);
    const year first = today.year() - years(today.month() <= June ? 1 : 0);
    winter = static_cast<int>(first);
    dates = {engine::Clock::UtcOf(sys_days(first / December / 21)),
             engine::Clock::UtcOf(sys_days((first + years(1)) / January / 7))};
}

bool ChristmasEvent::IsHolidayDate(std::int64_t time) const {
    return (!is_active || begun_in == winter) && StoreSaleEvent::IsHolidayDate(time);
}

bool ChristmasEvent::IsHolidayCanStart() const {
    return !GameLock::IsLocked(GameLock::Feature::MagicChest);
}

void ChristmasEvent::StartEvent() {
    StoreSaleEvent::StartEvent();
    begun_in = winter;
    greet();
}

void ChristmasEvent::EndEvent() {
    connections.DisconnectAll();
    hello_window_connection.DisconnectAll();
    QuestManager::ClearQuestState(kOpenWorkQuest);
    QuestManager::ClearQuestState(kFindHatQuest);
    StoreSaleEvent::EndEvent();
    PlayerProfile::GamePlayer().PlayerInventory().RemoveAllItems(kChristmasKeys);
    PlayerProfile::SaveInventoryAndChest(false);
}

void ChristmasEvent::Init() {
    StoreSaleEvent::Init();
    choose_snowman();
    connections.DisconnectAll();
    Snowman::EventSnowmanClick().Connect(connections, [this] { on_snowman_click(); });
    watch_quest(kOpenWorkQuest, progress.is_open_work_quest_done);
    watch_quest(kFindHatQuest, progress.is_find_hat_quest_done);
    PlayerProfile::GamePlayer().PlayerStats().EventLevelChanged().Connect(connections,
                                                                          [this] { start_work_quest(); });
    start_work_quest();
}

void ChristmasEvent::OnTownLoaded() {
    TownDecoration::SetManualHolidayObjectEnabled("snowman" + std::to_string(progress.active_snowman), true);
}

bool ChristmasEvent::NeedStartQuest(std::string_view name) const {
    const bool is_open = (name == kOpenWorkQuest && !progress.is_open_work_quest_done) ||
                         (name == kFindHatQuest && !progress.is_find_hat_quest_done);
    return is_open && QuestManager::CanQuestStart(name) &&
           QuestManager::GetQuestState(name) != TaskQuestState::Running;
}

void ChristmasEvent::Load(const XmlNode& root) {
    HolidayEvent::Load(root);
    const XmlNode* const reward = XmlExtensions::Find(root, "SnowmanReward");
    if (!reward) return;
    snowman_reward.Load(*reward);
    gold_level_multiplier = XmlExtensions::GetAttributeInt(*reward, "gold_level_multiplier", 1);
}

bool ChristmasEvent::list_values(const auto& save, auto& event) {
    auto& p = event.progress;
    return save(event.is_active, p.active_snowman, p.snowman_clicks, p.no_key_rewards, p.snowman_update_day,
                p.is_open_work_quest_done, p.is_find_hat_quest_done, event.is_sales_start_shown);
}

void ChristmasEvent::Save(BinaryUnit& unit) const {
    list_values(SaveWriter(unit.Stream()), *this);
    SaveWriter(unit.Stream())(begun_in);
}

bool ChristmasEvent::Load(BinaryUnit& unit) {
    if (!list_values(SaveReader(unit.Stream()), *this)) return false;
    if (!SaveReader(unit.Stream())(begun_in)) begun_in = winter;  // older records end before
    progress.active_snowman = std::min<std::uint8_t>(progress.active_snowman, kSnowmansCount - 1);
    progress.no_key_rewards = std::min(progress.no_key_rewards, kMaxNoKeyRewards);
    return true;
}

void ChristmasEvent::SetDefaultValues() {
    StoreSaleEvent::SetDefaultValues();
    progress = {};
    begun_in = 0;
    connections.DisconnectAll();
    hello_window_connection.DisconnectAll();
}

void ChristmasEvent::greet() {
    if (const auto key = new_key()) {
        give(*key);
        const auto show_it_afterwards = [this, gift = *key](WindowAction action) {
            if (action != WindowAction::Closed) return;
            show_gift(gift);
            hello_window_connection.DisconnectAll();
        };
        GameGUIBase::EventTownerWindowAction().Connect(hello_window_connection, show_it_afterwards);
    }
    GameGUIBase::ShowTownerWindow("event.christmas.inn.event_start", TownerImageMode::BuildingPerson,
                                  TownerMode::Text, BuildingType::Inn);
}

void ChristmasEvent::choose_snowman() {
    const auto today =
        static_cast<std::int32_t>(unsigned{engine::Clock::DateOf(engine::Clock::UtcNow()).day()});
    if (progress.snowman_update_day == today) return;
    progress.snowman_update_day = today;
    progress.active_snowman =
        static_cast<std::uint8_t>(GameRandom::Rand(0, kSnowmansCount, GameRandom::Main));
    progress.snowman_clicks = 0;
    PlayerProfile::SaveHolidays(true);
}

void ChristmasEvent::watch_quest(std::string_view name, bool& is_done) {
    Quest::StateEvent* const event = QuestManager::GetEventQuestStateChanged(name);
    if (!event) return;
    event->Connect(connections, [&is_done](Quest*, TaskQuestState, TaskQuestState new_state) {
        if (new_state != TaskQuestState::Done) return;
        is_done = true;
        PlayerProfile::SaveHolidays(false);
    });
}

void ChristmasEvent::start_work_quest() {
    if (NeedStartQuest(kOpenWorkQuest)) QuestManager::StartQuest(kOpenWorkQuest, true);
}

void ChristmasEvent::on_snowman_click() {
    const PlayerProfile::OneWrite whole_deed;
    std::uint8_t& clicks = progress.snowman_clicks;
    // At 0 it would lead to the day's reward again.
    if (clicks == std::numeric_limits<std::uint8_t>::max()) clicks -= kRewardClicks;
    ++clicks;
    const auto reward = clicks == kRewardClicks ? draw_snowman_reward() : std::nullopt;
    if (reward) give(*reward);
    PlayerProfile::SaveHolidays(true);

    if (reward) show_gift(*reward);
    if (clicks > kRewardClicks && clicks % kRewardClicks == 0)
        GameGUIBase::ShowMessage("inn.daily_challenge.reward_gained", true);
}

std::optional<CountedItemData> ChristmasEvent::draw_snowman_reward() {
    if (progress.no_key_rewards == kMaxNoKeyRewards) {
        progress.no_key_rewards = 0;
        return new_key();
    }
    auto reward = snowman_reward.GetRandomItem({1, Amounts::kMost});
    progress.no_key_rewards =
        reward && reward->Item->IsMatch(kChristmasKeys) ? 0 : progress.no_key_rewards + 1;
    if (!reward) {
        GameLog::Warning("ChristmasEvent::draw_snowman_reward: the reward gives no item");
    } else if (reward->Item->ItemType() == ItemType::Gold) {
        const std::uint64_t more = Amounts::Multiply(std::max(gold_level_multiplier, 0),
                                                     PlayerProfile::GamePlayer().PlayerStats().Level());
        reward->Count = static_cast<std::int32_t>(std::min<std::uint64_t>(
            Amounts::Add(std::max(reward->Count, 0), more), std::numeric_limits<std::int32_t>::max()));
    }
    return reward;
}

}  // namespace SeasonsAndHolidaysManager

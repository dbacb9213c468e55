/*
 * Keeps the arena's accounts: attempts, wins and losses for three kinds of fight, the stake of the
 * present fight and its prize. `Reset` has to run first, as it creates the state that the rest
 * dereferences; `LoadData` or `SetInitValues` then fills it, and only after that does `Update`
 * refill attempts when their time has come. `TryStartFight` fixes and takes the stake, and
 * `OnArenaEnd` counts the result and pays out from it. Earlier wins raise both the enemy's level
 * and the next stake.
 */
#include "town/arena/arena_manager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <string>
#include <utility>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "rules/balance/game_variables.h"
#include "save/one_write.h"
#include "save/refill_grid.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

namespace ArenaManager {
namespace {

using enum FightDifficulty;
using GameVariables::Arena;

constexpr FightDifficulty kKinds[] = {Warmup, Competition, Unequal};

/// A number for each kind of fight.
struct Counts {
    std::array<std::int32_t, std::size(kKinds)> values{};

    // The kind's own number is the index, so it must be below 3; `at` throws for others.
    std::int32_t& operator[](FightDifficulty kind) { return values.at(static_cast<std::size_t>(kind)); }
    // This order is part of the save format.
    bool List(const auto& save) { return save(values[0], values[1], values[2]); }
};

/// What the save game keeps.
struct Books {
    std::int64_t next_update_time = engine::Clock::UtcNow();
    std::uint8_t refreshes_done = 0;
    Counts attempts, wins, loses;
    // Since the last refill.
    std::uint8_t warmup_current_wins = 0, unequeal_current_wins = 0;
};

struct Fight {
    FightDifficulty current_difficulty = Warmup;
    ::Reward bet, prize;
};

// Two separate bases let loading replace the saved part alone, without touching the event or the
// present fight.
struct State : Books, Fight {
    bool is_loaded = false;
    GameEvent::EventInvoker<> event_refresh;
};
std::optional<State> state;

/// The two runs of wins follow; older saves end before them.
bool list_values(const auto& save, Books& books, std::int64_t& packed_update_time) {
    // The chain of && stops at the first part that fails. Reading and writing share this list, so
    // their order can't drift apart.
    return save(packed_update_time, books.refreshes_done) && books.attempts.List(save) &&
           books.wins.List(save) && books.loses.List(save);
}

// A plain cast would turn -3 into a huge number; here it becomes 0.
std::uint64_t amount(std::int64_t value) {
    return static_cast<std::uint64_t>(std::max<std::int64_t>(value, 0));
}

template <class Counter>
Counter one_more(Counter counter) {
    // Stays at the limit: a byte at 255 remains 255 and doesn't wrap to 0. The sum is made in a
    // wider type, hence the cast back.
    return counter < std::numeric_limits<Counter>::max() ? static_cast<Counter>(counter + 1) : counter;
}

std::uint64_t enemy_level(FightDifficulty difficulty) {
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    switch (difficulty) {
        case Warmup: {
            // May be negative when the base is, so it is split into a part to add and a part to
            // subtract, one of which is 0. At player level 5, with a base of -3 and one win, it is
            // -2 and the enemy gets level 3. The result is at least 1.
            const std::int64_t above = std::int64_t{Arena.BaseWarmupDifficulty} + state->warmup_current_wins;
            return std::max<std::uint64_t>(
                Amounts::Subtract(Amounts::Add(player_level, amount(above)), amount(-above)), 1);
        }
        // Follows all the wins ever counted and not the player's level. With a base of 10, a step
        // of 5 and three wins, the enemy has level 25.
        case Competition:
            return Amounts::Add(
                amount(Arena.BaseCompetitionDifficulty),
                Amounts::Multiply(amount(state->wins[Competition]), Arena.AdditionalCompetitionDifficulty));
        // One step above the player for each win since the last refill; the first enemy is the
        // player's equal in level.
        case Unequal:
            return Amounts::Add(player_level, Amounts::Multiply(state->unequeal_current_wins,
                                                                Arena.AdditionalUnrealDifficulty));
        default:
            return 1;
    }
}

::Reward winners_prize(const ::Reward& bet, std::uint64_t experience) {
    // The stake has already left the purse, so the multiplier has to cover its return: at 2, a
    // stake of 100 pays 200, a gain of 100.
    const auto won = [](std::uint64_t value) {
        return Amounts::Multiply(value, amount(Arena.WinMultiplier));
    };
    return {.Gold = won(bet.Gold), .Diamonds = won(bet.Diamonds), .Exp = won(experience)};
}

::Reward losers_prize(const ::Reward& bet, std::uint64_t experience) {
    // A stake of 25 at a factor of 0.5 gives 12.5 and pays 12, while 27 gives 13.5 and pays 14.
    const auto share = [](std::uint64_t value, float factor) {
        return Amounts::Whole(std::nearbyint(static_cast<float>(value) * factor));  // halves to the even side
    };
    return {.Gold = share(bet.Gold, Arena.LoseGoldMultiplier()),
            .Diamonds = share(bet.Diamonds, Arena.LoseDiamondsMultiplier),
            .Exp = Amounts::Scale(experience, Arena.LoseExpMultiplier)};
}

void pay_stake() {
    // Needs its name: an unnamed object would be gone before the purse is touched, while this one
    // lasts until both saves are called.
    const PlayerProfile::OneWrite whole_deed;
    HumanInventory& purse = PlayerProfile::GamePlayer().PlayerInventory();
    purse.DecreaseGold(state->bet.Gold);
    purse.DecreaseDiamonds(state->bet.Diamonds);
    --state->attempts[state->current_difficulty];
    PlayerProfile::SaveGoldAndDiamonds(false);
    PlayerProfile::SaveArenaManager(true);
}

void count_result(bool is_won) {
    const FightDifficulty kind = state->current_difficulty;
    std::int32_t& total = is_won ? state->wins[kind] : state->loses[kind];
    total = one_more(total);
    // Competition has no run of its own, as its enemies follow the total.
    if (is_won && kind == Warmup) state->warmup_current_wins = one_more(state->warmup_current_wins);
    if (is_won && kind == Unequal) state->unequeal_current_wins = one_more(state->unequeal_current_wins);
}

void pay_prize(bool is_won) {
    // Takes the stake out of the state, so a second result can't pay it again.
    const ::Reward bet = std::exchange(state->bet, {});
    // Without a level there is no experience to share out, but the stake is still settled.
    const std::uint64_t experience = Level::Instance() ? Level::Instance()->Experience() : 0;
    state->prize = is_won ? winners_prize(bet, experience) : losers_prize(bet, experience);
    PlayerProfile::GamePlayer().PlayerInventory().AddReward(state->prize);
    PlayerProfile::GamePlayer().PlayerStats().AddExperience(state->prize.Exp);
}

void settle_fight(bool is_won) {
    const PlayerProfile::OneWrite whole_deed;  // with the quests that hear of the win, or of a new level
    // Counting first doesn't change the prize, because the stake was fixed when the fight began.
    count_result(is_won);
    pay_prize(is_won);
    // Runs after the count and the prize, so whoever hears it finds both in place.
    PlayerProfile::GamePlayer().RunPlayerActionEvent(is_won ? PlayerActionEvent::WinArena
                                                            : PlayerActionEvent::LoseArena);
    PlayerProfile::SavePlayerStats(false);
    PlayerProfile::SaveGoldAndDiamonds(false);
    PlayerProfile::SaveArenaManager(true);
}

std::int64_t refresh_period() {
    return RefillGrid::Ticks(Arena.RefreshPeriod);
}

// Neither saves nor touches `refreshes_done`; the callers differ in both.
void refill_until(std::int64_t next_time) {
    state->next_update_time = next_time;
    GameLog::Message("Arena attempts undated at " + RefillGrid::MomentText(engine::Clock::UtcNow()) +
                     ", next update at " + RefillGrid::MomentText(next_time));
    // Set to the maximum and not added to, so unused attempts don't pile up.
    for (const FightDifficulty kind : kKinds) state->attempts[kind] = GetMaxAttempts(kind);
    // Ends the runs of wins, which brings the warmup enemy and the stake in diamonds back to their
    // base.
    state->warmup_current_wins = state->unequeal_current_wins = 0;
}

void refill_and_save() {
    // Counted from now, so a refresh asked for early also moves the next timed one a full period
    // away.
    refill_until(engine::Clock::UtcNow() + refresh_period());
    PlayerProfile::SaveArenaManager(true);
}

void cut_to_range(Books& books) {
    const auto cut = []<class T>(T& value, std::int32_t most) {
        // With a maximum of 5, a saved 9 becomes 5 and a saved -2 becomes 0.
        value = static_cast<T>(std::max(0, std::min<std::int32_t>(value, most)));
    };
    for (const FightDifficulty kind : kKinds) {
        cut(books.attempts[kind], GetMaxAttempts(kind));
        // Wins and losses have no upper limit, only the floor of 0.
        books.wins[kind] = std::max(books.wins[kind], 0);
        books.loses[kind] = std::max(books.loses[kind], 0);
    }
    cut(books.refreshes_done, Arena.MaxRefreshes);
    cut(books.warmup_current_wins, GetMaxAttempts(Warmup));
    cut(books.unequeal_current_wins, GetMaxAttempts(Unequal));
}

}  // namespace

void Reset() {
    // Replaces everything, `event_refresh` included. `is_loaded` is false again, so `Update` waits
    // for the accounts.
    state.emplace();
}

void Update() {
    if (!state->is_loaded || !RefillGrid::IsDue(state->next_update_time, refresh_period())) return;
    // Only a timed refill gives the refreshes back; `Refresh` uses one up.
    state->refreshes_done = 0;
    refill_and_save();
    state->event_refresh.Run();
}

std::int32_t GetCurrentAttempts(FightDifficulty difficulty) {
    return state->attempts[difficulty];
}
std::int32_t GetMaxAttempts(FightDifficulty difficulty) {
    return difficulty == Warmup ? Arena.WarmupMaxAttempts : Arena.MaxAttempts;
}
std::int32_t GetCurrentCompetitionLevel() {
    // The number of the next fight: after 3 wins it is 4.
    return one_more(state->wins[Competition]);
}

::Reward GetFightBet(FightDifficulty difficulty) {
    // An enemy of level 25 and a multiplier of 10 make a stake of 250 gold.
    if (difficulty == Competition)
        return {.Gold =
                    Amounts::Multiply(enemy_level(Competition), amount(Arena.GoldCompetitionBetMultiplier))};
    if (difficulty == Unequal)
        return {.Diamonds = amount(Arena.DiamondsBet) * (state->unequeal_current_wins + 1u)};
    // A warmup costs nothing but its attempt.
    return {};
}

bool TryStartFight(FightDifficulty difficulty) {
    const ::Reward bet = GetFightBet(difficulty);
    // Set before the purse is compared, so after a refusal `CurrentDifficulty` names the kind that
    // was tried.
    state->current_difficulty = difficulty;
    state->bet = bet;
    const HumanInventory& purse = PlayerProfile::GamePlayer().PlayerInventory();
    if (purse.Gold() < bet.Gold || purse.Diamonds() < bet.Diamonds) return false;

    // Paid before the metrics are told, because they send the purse's new totals.
    pay_stake();
    PlayerProfile::GamePlayer().RunPlayerActionEvent(PlayerActionEvent::StartArena);
    Metrics::SendCurrencyWastedEvent(bet.Gold, bet.Diamonds, Metrics::CurrencyWasteTarget::Arena);
    return true;
}

FightDifficulty CurrentDifficulty() {
    return state->current_difficulty;
}
std::uint64_t LevelDifficulty() {
    return enemy_level(state->current_difficulty);
}

void OnArenaEnd(Level::LevelState result) {
    const bool is_won = result == Level::LevelState::Win;
    // A fight that ended in neither way is only saved: no result is counted, no prize is paid and
    // the stake isn't given back.
    if (!is_won && result != Level::LevelState::Lose) {
        PlayerProfile::SaveArenaManager(true);
        return;
    }
    settle_fight(is_won);
    // Follows the payment, for the totals sent with it.
    Metrics::SendCurrencyEarnedEvent(state->prize, Metrics::CurrencyEarnSource::Arena);
}

const ::Reward& Reward() {
    return state->prize;
}

void Refresh() {
    // Doesn't ask `CanRefresh`; that is left to the caller.
    state->refreshes_done = one_more(state->refreshes_done);
    refill_and_save();
    state->event_refresh.Run();
}

bool CanRefresh() {
    return state->refreshes_done < Arena.MaxRefreshes;
}
std::uint8_t RefreshesDone() {
    return state->refreshes_done;
}
std::int64_t TimeBeforeRefresh() {
    // Negative once the moment has passed and `Update` hasn't refilled yet.
    return state->next_update_time - engine::Clock::UtcNow();
}
GameEvent::Event<>& EventRefresh() {
    return state->event_refresh;
}

void SaveData(BinaryUnit& unit) {
    const SaveWriter save(unit.Stream());
    std::int64_t date = PackDate(state->next_update_time);
    list_values(save, *state, date);
    // Must stay last, where `LoadData` looks for them.
    save(state->warmup_current_wins, state->unequeal_current_wins);
}

bool LoadData(BinaryUnit& unit) {
    const SaveReader save(unit.Stream());
    // Read into a separate copy, so a save that breaks off leaves the present state as it was.
    Books books;
    std::int64_t date;
    if (!list_values(save, books, date)) return false;
    // The result isn't asked, so a save without these two still loads.
    save(books.warmup_current_wins, books.unequeal_current_wins);
    books.next_update_time = UnpackDate(date);
    // Comes before the copy, so the state never holds numbers outside the present balance.
    cut_to_range(books);
    static_cast<Books&>(*state) = books;
    state->is_loaded = true;

    if (!RefillGrid::IsDue(state->next_update_time, refresh_period())) return true;
    state->refreshes_done = 0;
    // A refill that fell due before loading goes by the grid's next point, not by a full period
    // from now. Nothing is saved here.
    refill_until(RefillGrid::NextPoint(refresh_period()));
    state->event_refresh.Run();
    return true;
}

void SetInitValues() {
    // Resets the accounts and the fight but keeps the event; the attempts are 0 until the refill
    // below.
    static_cast<Books&>(*state) = {};
    static_cast<Fight&>(*state) = {};
    state->is_loaded = true;
    refill_and_save();
}

}  // namespace ArenaManager

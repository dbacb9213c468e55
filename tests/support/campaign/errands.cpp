#include "support/campaign/errands.h"

#include "items/gem_info.h"
#include "items/inventory/clothes_slots.h"
#include "items/inventory/gems_combiner.h"
#include "rules/balance/game_variables.h"
#include "save/game_lock.h"
#include "support/arena_fight.h"
#include "support/campaign/belongings.h"
#include "support/hero.h"
#include "support/screen.h"
#include "support/window_answers.h"
#include "town/arena/arena_manager.h"
#include "town/feasts/magic_chest.h"
#include "town/quests/daily_challenge_manager.h"

using ArenaManager::FightDifficulty;
using Hero::Bags;

namespace {

constexpr std::int32_t kEnoughPotions = 10;

std::optional<SlotIdentifier> gems_to_combine() {
    for (const SlotIdentifier slot : Belongings::Slots({SlotType::Gems}))
        if (Bags().GetItem(slot)->Level() < GemData::GemsMaxLevel() &&
            GemsCombiner::FindCombinationCount(Bags(), slot) >= GameVariables::Item.GemCombineCount)
            return slot;
    return {};
}

/// He bets gold against who is no stronger than he, and diamonds that he can spare once after each refill.
std::optional<FightDifficulty> next_fight() {
    using enum FightDifficulty;
    using namespace ArenaManager;
    const auto& rules = GameVariables::Arena;
    if (GameLock::GetBuildingTabLocked(BuildingType::Watchtower, GameLock::WatchtowerTabs::Arena)) return {};
    if (GetCurrentAttempts(Warmup) > 0) return Warmup;
    const std::uint64_t champion = rules.BaseCompetitionDifficulty +
                                   rules.AdditionalCompetitionDifficulty * (GetCurrentCompetitionLevel() - 1);
    if (GetCurrentAttempts(Competition) > 0 && champion <= Hero::Stats().Level() &&
        GetFightBet(Competition).Gold <= Bags().Gold())
        return Competition;
    if (GetCurrentAttempts(Unequal) == GetMaxAttempts(Unequal) &&
        GetFightBet(Unequal).Diamonds + GameVariables::Resurrection.DiamondsPrice <= Bags().Diamonds())
        return Unequal;
    return {};
}

}  // namespace

void Errands::DoAll(bool was_beaten) {
    const bool wants_to_be_stronger = temper.uses_the_town || was_beaten;
    hand.GoToTheStreet();
    if (temper.uses_the_town) {
        take_daily_reward();
        open_magic_chest();
    }
    read_books();
    dress();
    spend_stat_points();
    if (temper.uses_the_town) melt();
    if (wants_to_be_stronger) sell();
    buy_potions(was_beaten ? 2 * kEnoughPotions : kEnoughPotions);
    if (wants_to_be_stronger) {
        train();
        learn();
        buy_gear();
    }
    if (temper.uses_the_town) {
        buy_materials();
        improve();
        set_gems();
        buy_books();
    }
    hand.GoToTheStreet();
}

bool Errands::VisitArena() {
    if (!temper.uses_the_town || !next_fight()) return false;
    hand.Open(BuildingType::Watchtower, "Arena");
    if (Screen::Find("Welcome")) hand.Press("Welcome/NextButton");
    while (const auto fight = next_fight()) {
        hand.Press(std::string(engine::EnumText(*fight)) + "Button");
        if (fight != FightDifficulty::Warmup) hand.Press("RewardMessage/TakeButton");
        const auto has_begun = [] {
            return Level::IsArena() && !GameState::IsPaused() && !ScriptedPlayer::LivingEnemies().empty();
        };
        if (!hand.game.RunUntil(has_begun, 10)) throw ScriptedPlayer::Stuck("the fight doesn't begin");
        FightInTheRing(hand.game, temper.style);
        hand.Press("PrizeTab/GetButton");
    }
    WindowAnswers::Escape(hand.game);
    if (!hand.game.RunUntil(Level::IsTown, 10)) throw ScriptedPlayer::Stuck("the arena doesn't let him go");
    return true;
}

void Errands::take_daily_reward() {
    if (GameLock::GetBuildingTabLocked(BuildingType::Inn, GameLock::InnTabs::DailyChallenge) ||
        !DailyChallengeManager::IsDone() || DailyChallengeManager::IsRewardGained())
        return;
    hand.Open(BuildingType::Inn, "Challenge");
    hand.Press("DailyChallenge/RewardButton");
}

void Errands::open_magic_chest() {
    const ItemQuery keys = MagicChest::GetKeysQuery(MagicChest::Mode::Magic);
    while (!GameLock::IsLocked(GameLock::Feature::MagicChest) && Bags().GetItem(SlotType::Items, keys)) {
        hand.GoToTheStreet();
        hand.Press("MagicChestButton");
        hand.Press("MagicChestWindow/OpenButton1");
        hand.Press("TakeButton");
    }
}

void Errands::read_books() {
    const auto is_book = [](const ItemData& item) { return item.ItemType() == ItemType::Book; };
    while (const auto book = Belongings::Find(SlotType::Items, is_book)) {
        hand.GoToTheStreet();
        hand.PressInBag(*book);
        hand.Press("ConsumablesInfo/BottomButton");
    }
}

void Errands::set_gems() {
    while (const auto gems = gems_to_combine()) {
        hand.GoToTheStreet();
        hand.PressInBag(*gems);
        hand.Press("GemInfo/CombineButton");
    }
    const auto is_better = [](const ItemData& gem) {
        const auto worn = Bags().GetGem(ClothesSlotsIndex::Neck, 0);
        return Bags().GetItem(SlotOf(ClothesSlotsIndex::Neck)) && (!worn || worn->Level() < gem.Level());
    };
    while (const auto gem = Belongings::Find(SlotType::Gems, is_better)) {
        hand.GoToTheStreet();
        hand.PressInBag(*gem);
        hand.Press("GemInfo/BottomButton");
    }
}

void Errands::dress() {
    const auto is_better = [this](const ItemData& item) { return temper.IsBetter(item); };
    while (const auto thing = Belongings::Find(SlotType::Weapons, is_better)) {
        hand.GoToTheStreet();
        hand.PressInBag(*thing);
        hand.Press("ItemInfo/TopButton");
    }
}

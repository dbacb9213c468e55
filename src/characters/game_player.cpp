#include "characters/game_player.h"

#include <memory>
#include <string>

#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "items/potion_info.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "save/save_blocks.h"
#include "services/statistics/metrics.h"

GamePlayer::GamePlayer()
    : player_inventory(InventoryGUISettings(4, 20, true)),
      player_stats(player_inventory),
      effects_manager(player_stats, player_inventory),
      town_chest(InventoryGUISettings(4, GameVariables::ScriptValues::TownChestNumSlots, false)) {}

Player* GamePlayer::Player() {
    return ::Player::Current();
}

std::uint64_t GamePlayer::HP() const {
    if (const auto* player = Player()) return player->HP();
    return player_stats.GetTotalUlongParameterValue(CharacterParameterType::Health);
}

double GamePlayer::HPPercent() const {
    const auto* player = Player();
    return player ? player->HPPercent() : 1;
}

void GamePlayer::SetHeadMessagesMode(HeadMessageMode mode) {
    head_messages_mode = mode;
    if (auto* player = Player(); player && !player->IsDead()) player->SetHeadMessagesMode(mode);
}

void GamePlayer::OnShrineActivated() {
    if (auto* player = Player()) player->ShrineHealEffect();
    RunPlayerActionEvent(PlayerActionEvent::ActivateShrine);
    GameFlow::OnShrineActivated();
}

void GamePlayer::OnBookRead(std::uint64_t experience) {
    player_stats.AddExperience(experience);
    // A run is saved as a whole. In the town his bags may be saved next, alone and without the book.
    if (Level::IsTown()) PlayerProfile::SavePlayer(true);
    GameGUIBase::ShowRewardMessage("reward.get.experience", "ok_button", Reward{.Exp = experience},
                                   RewardMessageMode::InfoOnly);
    RunPlayerActionEvent(PlayerActionEvent::ReadBook);
}

void GamePlayer::OnPotionDrink(const PotionInfo& potion) {
    const EffectList& effects = potion.Effects();
    for (int i = 0; i < effects.NumEffects(); ++i) {
        effects_manager.AddEffect(effects.GetEffect(i)->CreateData(
            1, CharacterEffectInfo::EffectMagicType::Simple, CharacterGroup::Unknown));
    }
    if (auto* player = Player()) player->OnDrinkPotion(potion);
    RunPlayerActionEvent(PlayerActionEvent::DrinkPotion);
}

void GamePlayer::OnEnemyKill(CharacterBase& enemy) {
    if (auto* level = Level::Instance()) level->AddExperience(enemy.KillExperience());
    LevelsStatistics::AddKill();
    event_enemy_kill.Run(&enemy);
}

bool GamePlayer::UseKey(KeyInfo::KeyType type) {
    const std::uint16_t id = KeyInfo::GetKeyId(type);
    if (id == 0) return false;

    const auto& key = static_cast<const KeyInfo&>(*ItemsManager::GetInfo(id));
    const bool is_taken = player_inventory.TakeItem(id, 0) != nullptr;
    const std::string& message = is_taken ? key.UseKeyMessage() : key.NoKeyMessage();
    GameGUIBase::ShowItemMessage(Localization::Translated(message), key.Icon());
    if (!is_taken) return false;

    // The magic chest is opened in the town, where he has no figure.
    if (const auto* player = Player(); player && !key.UseSound().empty())
        SoundManager::PlaySound3D(player->Position(), key.UseSound());
    event_use_key.Run(type);
    return true;
}

void GamePlayer::ClearState() {
    player_stats.SetStartValues();
    player_inventory.Clear();
    effects_manager.Clear();  // after the bags, so that his old load is forgotten
    town_chest.Clear();
}

void GamePlayer::ApplyLevelProgress() {
    if (auto* level = Level::Instance()) level->RestoreLostPlayerItems();
    HPRestore();

    const Reward found{.Gold = player_inventory.NewGold(), .Diamonds = player_inventory.NewDiamonds()};
    Metrics::SendCurrencyEarnedEvent(found, Metrics::CurrencyEarnSource::Dungeon);
    player_inventory.ClearLevelItems();
    player_inventory.ApplyNewItems();
}

void GamePlayer::ClearLevelProgress() {
    HPRestore();
    player_inventory.DeleteNewItemsFromItemsList();
    player_inventory.ClearLevelItems();
    player_inventory.ClearNewCurrency();
}

void GamePlayer::HPRestore() {
    if (auto* player = Player())
        player->SetHP(player_stats.GetTotalUlongParameterValue(CharacterParameterType::Health));
}

void GamePlayer::Resurrect() {
    effects_manager.RemoveLevelEffects();
    auto* const player = Player();
    if (!player) return;
    player->SetHPPercent(GameVariables::Stats.ResurrectionHpPercent);
    player->Resurrect();
    GameGUIBase::UpdatePlayerHP();
}

bool GamePlayer::LoadTownChest(BinaryUnit& unit) {
    town_chest.Clear();
    unit.Stream().Seek(0);
    return town_chest.LoadInventory(unit);
}

namespace PlayerProfile {
namespace {

std::unique_ptr<::GamePlayer> game_player;

}  // namespace

::GamePlayer& GamePlayer() {
    return *game_player;
}

void ResetGamePlayer() {
    game_player = std::make_unique<::GamePlayer>();
}

}  // namespace PlayerProfile

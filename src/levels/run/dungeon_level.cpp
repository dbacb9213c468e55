#include "levels/run/dungeon_level.h"

#include <algorithm>

#include "ai/enemy_lists_manager.h"
#include "ai/spawners/level_ai_spawner.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "core/texts/words.h"
#include "engine/ground/ground.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist.h"
#include "levels/level_events.h"
#include "levels/levels_statistics.h"
#include "levels/loot/chest_filling.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/level_trigger.h"
#include "rules/balance/experience_manager.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "save/global_statistics.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"
#include "services/statistics/metrics.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

constexpr float kGroundReach = 1;  // metres from a place to ground that carries whoever stands there

PlayerStats& player_stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

AdaptiveAssist* assist() {
    Player* const player = Player::Current();
    return player ? &player->Assist() : nullptr;
}

const EnemyListsManager::EnemyList* enemy_list() {
    const LevelInfo* const info = CurrentLevel::Info();
    return EnemyListsManager::GetEnemyList(info ? info->EnemyList() : "enemy_list_1");
}

bool has_key(KeyInfo::KeyType key) {
    return key == KeyInfo::KeyType::None ||
           PlayerProfile::GamePlayer().PlayerInventory().GetItem(KeyInfo::GetKeyId(key), 0);
}

/// Nobody enters a dungeon without a weapon that he can use.
void give_free_weapon() {
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    ItemQuery any_weapon;
    any_weapon.AddType(ItemType::Weapon);
    if (inventory.HasItem(any_weapon, {1, player_stats().Level()})) return;
    const ItemInfo* const info = ItemsManager::GetInfo(GameVariables::Other.FreeWeaponId);
    if (!info) return;
    const auto weapon = info->CreateData(1, ItemQuality::Common);
    weapon->SetNew(true);
    inventory.AddClothes(weapon);
}

void start_lesson() {
    using TutorialManager::GetTutorialState, TutorialManager::StartTutorial;
    using enum TutorialState;
    if (CurrentLevel::IsIntro()) {
        if (GetTutorialState(TutorialType::Intro) != Done) StartTutorial(TutorialType::Intro);
    } else if (GetTutorialState(TutorialType::Level) == None) {
        StartTutorial(TutorialType::Level);
    } else if (GetTutorialState(TutorialType::Level) == Done &&
               GetTutorialState(TutorialType::Potion) == None) {
        StartTutorial(TutorialType::Potion);
    }
}

void pay_for_completing(const LevelData& level) {
    level.AddRewardToInventory(PlayerProfile::GamePlayer().PlayerInventory());
    if (level.MapLevelId() == 0) return;  // a mission of the watchtower
    if (MapLevel* const point = LevelsManager::GetMapLevel(level.MapLevelId())) point->OnLevelComplete();
}

}  // namespace

DungeonLevelType DungeonLevel::GetLevelType(std::string_view text) {
    const auto type = Words::ParseAnyCase<DungeonLevelType>(text);
    return type && type != DungeonLevelType::Count ? *type : DungeonLevelType::SecretLibrary;
}

void DungeonLevel::Describe(engine::Fields& fields) {
    Level::Describe(fields);
    fields("defaultLevel", defaultLevel);
    fields.Optional("dungeonProfile", dungeonProfile);
    fields.Optional("dayProfile", dayProfile);
}

void DungeonLevel::Created() {
    levelGenerator.emplace(Object());
    LevelEvents::EventLevelAction().Connect(connections, [this](std::string_view name) {
        if (name == LevelTriggerEvents::EnterBossHall) is_player_in_boss_area = true;
    });
    Level::Created();
}

void DungeonLevel::Update() {
    Level::Update();
    if (!IsGenerationComplete()) {
        levelGenerator->Update();
        if (IsGenerationComplete()) keep_player_on_ground();
    }
    LevelsStatistics::Update();
}

void DungeonLevel::loadRun() {
    if (!CurrentLevel::Data()) CurrentLevel::Set(LevelsManager::GetLevel(defaultLevel));
    Level::loadRun();
    set_up_light();
}

void DungeonLevel::set_up_light() {
    const LevelInfo* const info = CurrentLevel::Info();
    if (!info) return;
    const bool is_day = dayProfile && info->GetSelectorType() == LevelInfo::SelectorType::Canyon;
    if (dayProfile) dayProfile->SetEnabled(is_day);
    if (dungeonProfile) dungeonProfile->SetEnabled(!is_day);
    if (engine::Atmosphere* const air = is_day ? dayProfile : dungeonProfile) {
        air->fog = info->EnableFog();
        if (info->OverrideLightColor()) air->ambient = info->AmbientLightColor();
    }
    if (Player* const player = Player::Current())
        player->SetCharacterLightsMode(info->GetCharacterLightsMode());
}

void DungeonLevel::onNewLevelGenerationComplete() {
    Level::onNewLevelGenerationComplete();
    count_enemies_and_secrets();

    const std::vector<Chest*> chests = Object().FindAllBelow<Chest>();
    for (Chest* const chest : chests) chest->PutKey();
    if (LevelData* const level = CurrentLevel::Data()) {
        if (!CurrentLevel::IsIntro()) FillChests(chests, level->Info(), player_stats().Level());
        level->FillLootLists();
    }

    LevelsStatistics::OnNewLevelStart();
    GlobalStatistics::OnNewLevelStart(CurrentLevel::Id());
    PlayerProfile::GamePlayer().HPRestore();
    GameGUIBase::UpdatePlayerHP();
    PlayerProfile::SaveStatistics(true);
    if (!CurrentLevel::IsIntro()) give_free_weapon();
}

void DungeonLevel::onSavedLevelObjectsLoaded() {
    count_enemies_and_secrets();
    for (const Door* const door : Object().FindAllBelow<Door>())
        if (!door->IsOpened() && !has_key(door->Key())) put_key_for(*door);
}

/// After a change of the content another chest may have got what was saved of the one that holds it.
void DungeonLevel::put_key_for(const Door& door) {
    for (Chest* const chest : Object().FindAllBelow<Chest>())
        if (chest->Key() == door.Key()) chest->PutKey();
}

void DungeonLevel::count_enemies_and_secrets() {
    total_enemy_count = total_secrets_count = 0;
    if (const auto* const list = enemy_list())
        for (auto* spawner : Object().FindAllBelow<LevelAISpawnerBase>(engine::Inactive::Included))
            if (spawner->CanSpawn(*list)) total_enemy_count += spawner->PresumptiveEnemyCount();
    for (const auto* trigger : Object().FindAllBelow<LevelTrigger>(engine::Inactive::Included))
        if (trigger->EventName() == LevelTriggerEvents::LevelTriggerSecretsFound) ++total_secrets_count;
}

/// The place where he was saved may be gone with a change of the content.
void DungeonLevel::keep_player_on_ground() {
    const Player* const player = Player::Current();
    if (player && !engine::Ground::Nearest(player->Position(), kGroundReach, ~0))
        levelGenerator->PutPlayerAtStart();
}

void DungeonLevel::onLevelLoad(SceneLoadType type) {
    if (const LevelData* const level = CurrentLevel::Data()) {
        start_lesson();
        difficulty_parameters =
            DifficultyManager::GetDifficultyParameters(player_stats().Level(), level->RecommendedLevel());
        if (type == SceneLoadType::SavedDungeon) LevelsStatistics::OnLevelContinue();
        if (AdaptiveAssist* const help = assist()) help->OnLevelStart(difficulty_parameters.Difficulty);
    }
    Level::onLevelLoad(type);  // also without level data, or the cover would never lift
}

std::uint64_t DungeonLevel::LevelDifficulty() const {
    const LevelData* const level = CurrentLevel::Data();
    return level ? level->Level() : player_stats().Level();
}

EnemyListsManager::Enemy DungeonLevel::GetNextEnemy(std::string_view enemy_key) {
    const auto* const list = enemy_list();
    if (!list) return {};
    return list->GetEnemy(enemy_key, GameRandom::Main);
}

void DungeonLevel::AddExperience(std::uint64_t experience) {
    const float scaled = static_cast<float>(experience) * difficulty_parameters.ExpMultiplier;
    const std::uint64_t earned = UtilsMath::AddPercentToUlong(
        Amounts::Whole(scaled), player_stats().GetFloatParameterValue(CharacterParameterType::AdditionalExp));
    current_experience = Amounts::Add(current_experience, earned);
    LevelsStatistics::AddExperience(earned);
}

void DungeonLevel::AddExpToPlayerLevelUp() {
    PlayerStats& stats = player_stats();
    const std::uint64_t needed = ExperienceManager::GetExp(stats.Level()) - stats.CurrentExperience();
    const std::uint64_t given = std::min(needed, current_experience);
    current_experience -= given;
    stats.AddExperience(given);
}

void DungeonLevel::EnemyDied() {
    Level::EnemyDied();
    if (AdaptiveAssist* const help = assist()) help->EvaluateInLevelAssist();
}

void DungeonLevel::PlayerDied() {
    if (levelState == LevelState::Win) return;  // a last drop of poison doesn't take his victory
    levelState = LevelState::Lose;
    GameGUIBase::HideHUD();
    showEndWindowLater();
    GameFlow::OnPlayerDie();
    if (PlayerProfile::ResurrectionAttempts() == 0 || CurrentLevel::IsIntro())
        Metrics::SendEvent(Metrics::MetricEvent::LevelDeath);
}

void DungeonLevel::OnPlayerResurrect() {
    Level::OnPlayerResurrect();
    is_player_in_boss_area = false;
}

void DungeonLevel::OnShrineActivated() {
    if (PlayerProfile::NoAdsBought() || was_ads_shown) return;
    if (std::cmp_less(player_stats().Level(), GameVariables::Other.MinPlayerLevelToShowInterAds)) return;
    if (!GameAds::IsInterstitialReady()) return;
    was_ads_shown = true;
    GameAds::ShowInterstitial();
}

void DungeonLevel::OnLevelEnd() {
    // Whoever closes the game over the word "victory" goes on at the exit.
    if (!CurrentLevel::IsIntro()) PlayerProfile::SaveGame();
    if (AdaptiveAssist* const help = assist()) help->OnLevelComplete();
    levelState = LevelState::Win;
    PlayerProfile::GamePlayer().PlayerInventory().ClearLevelItems();
    if (CurrentLevel::Data() && !CurrentLevel::IsIntro()) pay_for_completing(*CurrentLevel::Data());
    showEndWindow();
    Metrics::SendEvent(Metrics::MetricEvent::LevelComplete);
    event_end_level.Run();
}

void DungeonLevel::showEndWindow() {
    GameGUIBase::ShowEndLevelTextWindow();
    LevelsStatistics::OnLevelEnd();
    GlobalStatistics::OnLevelEnd(levelState == LevelState::Win);
}

#include "support/play_through.h"

#include <cstdio>
#include <ctime>
#include <sstream>
#include <stdexcept>

#include "characters/player.h"
#include "core/math/game_random.h"
#include "items/inventory/clothes_slots.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/map/level_data.h"
#include "levels/map/levels_manager.h"
#include "save/save_blocks.h"
#include "support/hero.h"
#include "support/level_run.h"
#include "support/memory.h"
#include "support/running_game.h"
#include "support/window_answers.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"

namespace {

void go_on_from_the_file(RunningGame& game, LevelRun& run) {
    const auto what_he_has = [] {
        std::ostringstream text;
        text << "seed " << Level::Instance()->GenerationSeed() << ", dead "
             << Level::Instance()->DeadEnemyCount() << ", experience " << Level::Instance()->Experience()
             << ", gold " << Hero::Bags().Gold() << ", load " << Hero::Bags().GetItemsWeight()
             << ", full health " << Player::Current()->MaxHP() << ", cards " << CardLevels();
        return text.str();
    };
    const auto before = what_he_has();
    run.CheckLog();
    game.Relaunch();
    game.Continue();
    run.player.Wait(0.5f);
    if (what_he_has() != before)
        run.player.GiveUp("he left with " + before + " and goes on with " + what_he_has());
}

void give_what_the_town_gives() {
    constexpr std::uint16_t kGreatPotion = 308, kTowerShield = 503, kSteelPlate = 431;
    const std::uint64_t level = Hero::Stats().Level();
    using enum MasteryType;
    for (const MasteryType type : {Swords, Shields, Armor, Survival})
        MasteryManager::GetMasteryData(type)->SetLevel(static_cast<std::int32_t>(level / 3));
    for (const auto& [id, place] :
         {std::pair(kTowerShield, ClothesSlotsIndex::Shield), {kSteelPlate, ClothesSlotsIndex::Body}}) {
        const ItemInfo& kind = *ItemsManager::GetInfo(id);
        if (level < kind.Level().Min) continue;
        Hero::Bags().TakeItem(SlotOf(place));
        Hero::Bags().AddClothes(kind.CreateData(level, ItemQuality::Rare));
    }
    for (std::uint64_t potions = level; potions > 0; --potions)
        Hero::Bags().AddInventoryItem(
            ItemsManager::GetInfo(kGreatPotion)->CreateData(1, ItemQuality::Common));
    PlayerProfile::SaveGame();
}

}  // namespace

void PrepareHero(std::uint64_t level) {
    while (Hero::Stats().Level() < level) Hero::Stats().AddExperience(Hero::Stats().NextLevelExperience());
    for (int i = 0; Hero::Stats().StatPoints() > 0; ++i)
        Hero::Stats().PointToStat(i % 2 ? PlayerStatType::Strength : PlayerStatType::Constitution);

    using enum ItemSubType;
    for (const ItemSubType sort : {Sword, Shield, Armor, Hat, Pants, Boots, Gloves}) {
        ItemQuery query{.SubType = sort, .QualityRange = {}, .Tags = TagBit(ItemTag::Chest)};
        query.AddType(sort == Sword    ? ItemType::Weapon
                      : sort == Shield ? ItemType::Shield
                                       : ItemType::Clothes);
        if (const auto kinds = ItemsManager::GetInfos(query, level); !kinds.empty())
            Hero::Bags().AddClothes(kinds.front()->CreateData(level, ItemQuality::Common));
    }
    PlayerProfile::SaveGame();
}

void PrepareHeroFor(std::uint16_t level_id) {
    const LevelData* const level = LevelsManager::GetLevel(level_id);
    if (!level) throw std::invalid_argument("there is no level " + std::to_string(level_id));
    PrepareHero(level->RecommendedLevel());
    give_what_the_town_gives();
}

std::string RunReport::Heading() {
    return "level seed outcome minutes deaths kills potions health    exp levels   gold put-on frame worst   "
           " MB seconds";
}

std::string RunReport::Line() const {
    char line[160];
    std::snprintf(line, sizeof line,
                  "%5d %4d %-7s %7.1f %6d %5d %7d %5.0f%% %6lu %6lu %6lu %6d %5.2f %5.1f %5.0f %7.1f",
                  level_id, seed, std::string(engine::EnumText(outcome)).c_str(),
                  static_cast<double>(minutes), deaths, kills, potions, lowest_health * 100, experience,
                  levels_gained, gold, things_put_on, mean_frame, worst_frame, resident_size, seconds);
    return failure.empty() ? line : line + ("  " + failure);
}

RunReport PlayThrough(RunningGame& game, std::uint16_t level_id, std::int32_t seed) {
    const std::clock_t start = std::clock();
    RunReport report;
    report.level_id = level_id;
    report.seed = seed;
    try {
        GameRandom::SetSeed(seed, GameRandom::Main);
        game.SkipLessons();
        if (level_id != CurrentLevel::kIntroId) PrepareHeroFor(level_id);
        game.Enter(level_id, seed);
        LevelRun run(game, report, [&game] {
            if (!WindowAnswers::GetUp(game)) WindowAnswers::Answer(game);
        });
        run.after_shrine = [&] { go_on_from_the_file(game, run); };
        run.Play();
    } catch (const std::exception& error) {
        report.failure = error.what();
    }
    report.resident_size = Memory::Resident();
    report.seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    return report;
}

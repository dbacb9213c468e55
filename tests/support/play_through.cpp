#include "support/play_through.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <optional>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "engine/scene/scene.h"
#include "game/save/save_blocks.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/character_level_chest.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/interactable_trap.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/shrine.h"
#include "rules/game_flow.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

namespace {

using engine::Scene::FindAll;
using Outcome = RunReport::Outcome;

constexpr float kReach = 1.5f;  // metres from a thing to ground from which it can be used
constexpr float kLongestRun = 30 * 60;

HumanInventory& inventory() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

void prepare_hero(std::uint64_t level) {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    while (stats.Level() < level) stats.AddExperience(stats.NextLevelExperience());
    for (int i = 0; stats.StatPoints() > 0; ++i)
        stats.PointToStat(i % 2 ? PlayerStatType::Strength : PlayerStatType::Constitution);

    using enum ItemSubType;
    for (const ItemSubType sort : {Sword, Shield, Armor, Hat, Pants, Boots, Gloves}) {
        ItemQuery query{.SubType = sort, .QualityRange = {}, .Tags = TagBit(ItemTag::Chest)};
        query.AddType(sort == Sword    ? ItemType::Weapon
                      : sort == Shield ? ItemType::Shield
                                       : ItemType::Clothes);
        if (const auto kinds = ItemsManager::GetInfos(query, level); !kinds.empty())
            inventory().AddClothes(kinds.front()->CreateData(level, ItemQuality::Common));
    }
    PlayerProfile::SaveGame();
}

bool is_worth_using(const InteractableObject& thing) {
    if (const auto* chest = dynamic_cast<const CharacterLevelChest*>(&thing))
        return !chest->WasOpened() && chest->EmptyCells() < ChestBase::kNumCells;
    if (const auto* chest = dynamic_cast<const Chest*>(&thing)) return !chest->WasOpened();
    if (const auto* shrine = dynamic_cast<const Shrine*>(&thing)) return !shrine->IsActivated();
    const auto* door = dynamic_cast<const Door*>(&thing);
    if (door && door->Key() != KeyInfo::KeyType::None &&
        !inventory().GetItem(KeyInfo::GetKeyId(door->Key()), 0))
        return false;
    return thing.IsActive();
}

/// The middle of each.
std::vector<Vec3> all_rooms() {
    std::vector<Vec3> rooms;
    for (const engine::SceneObject* cell : Level::Instance()->Object().Children())
        if (!cell->Find<AssetsBase>() && cell->FindBelow<AssetsBase>()) rooms.push_back(cell->Position());
    return rooms;
}

double resident_megabytes() {
    malloc_trim(0);  // what is free, but not yet given back, would hide a leak or feign one
    double total_pages = 0, resident_pages = 0;
    std::ifstream("/proc/self/statm") >> total_pages >> resident_pages;
    return resident_pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

class Run {
public:
    Run(RunningGame& running_game, RunReport& run_report)
        : game(running_game), report(run_report), player(game, [this] { WindowAnswers::Answer(game); }) {
        game.on_frame = [this](double seconds) { note_frame(seconds); };
    }
    ~Run() { game.on_frame = {}; }

    void Play() {
        try {
            explore();
            leave();
        } catch (const ScriptedPlayer::LevelOver&) {
        }
        game.Run(2);
        check_log();
        if (last_state == Level::LevelState::Lose) {
            report.outcome = Outcome::Died;
            return;
        }
        if (last_state != Level::LevelState::Win) player.GiveUp("he has left without finishing");
        if (Level::Instance() || PlayerProfile::HasSavedLevel()) player.GiveUp("he hasn't come home");
        report.outcome = Outcome::Won;
    }

private:
    void explore() {
        if (!CurrentLevel::IsIntro()) unseen_rooms = all_rooms();
        while (do_the_nearest_thing() || has_something_turned_up()) {
            check_log();
            if (player.PlayTime() > kLongestRun) player.GiveUp("he never gets done");
        }
        for (IInteractable* const thing : ThingsToUse())
            player.GiveUp(dynamic_cast<engine::Component&>(*thing).Object().Path() + " is out of reach");
        if (LevelsStatistics::SecretsFound() != Level::Instance()->TotalSecretsCount())
            player.GiveUp("he hasn't found the secret");
    }

    bool do_the_nearest_thing() {
        std::function<void()> nearest;
        float shortest = 0;
        const auto consider = [&](Vec3 place, std::function<void()> deed) {
            const float way = ScriptedPlayer::WayLength(place, kReach);
            if (way < 0 || (nearest && way >= shortest)) return;
            nearest = std::move(deed);
            shortest = way;
        };
        for (const Vec3 room : unseen_rooms) consider(room, [=, this] { look_into(room); });
        for (IInteractable* const thing : ThingsToUse())
            consider(thing->Position(), [=, this] { use(*thing); });
        for (CharacterBase* const enemy : ScriptedPlayer::LivingEnemies())
            consider(enemy->Position(), [=, this] { approach(*enemy); });
        if (nearest) nearest();
        return nearest != nullptr;
    }

    /// A boss may be in the air just now.
    bool has_something_turned_up() {
        player.Wait(3);
        return do_the_nearest_thing();
    }

    void look_into(Vec3 room) {
        player.WalkTo(room, 2.5f);
        player.Wait(1);
        std::erase(unseen_rooms, room);
    }

    void approach(CharacterBase& enemy) {
        const engine::Ref<CharacterBase> wanted = enemy;
        player.WalkTo(enemy.Position(), 3);
        if (wanted) player.Kill(*wanted);
        player.Wait(0.5f);
    }

    void use(IInteractable& thing) {
        const auto* const shrine = dynamic_cast<Shrine*>(&thing);
        player.Use(thing);
        WindowAnswers::WearTheBest();
        if (shrine && shrine->IsActivated()) go_on_from_the_file();
    }

    void go_on_from_the_file() {
        const auto what_he_has = [] {
            return std::tuple(Level::Instance()->GenerationSeed(), Level::Instance()->DeadEnemyCount(),
                              Level::Instance()->Experience(), inventory().Gold(),
                              inventory().GetItemsWeight(), Player::Current()->MaxHP());
        };
        const auto before = what_he_has();
        check_log();
        game.Relaunch();
        game.Continue();
        player.Wait(0.5f);
        if (what_he_has() != before) player.GiveUp("the saved run isn't the one that he left");
    }

    void leave() {
        if (ScriptedPlayer::WayLength(ExitPlace(), kReach) < 0) player.GiveUp("the exit is out of reach");
        player.WalkTo(ExitPlace(), 0.2f);
        if (CurrentLevel::IsIntro()) Level::Instance()->OnLevelEnd();  // as its lesson does
        player.Wait(5);
        player.GiveUp("the exit doesn't let him go");
    }

    void check_log() {
        if (const auto errors = game.TakeErrors(); !errors.empty()) player.GiveUp(errors.front());
    }

    void note_frame(double seconds) {
        const Level* const level = Level::Instance();
        if (!level || level->State() == Level::LevelState::Loading) return;
        if (level->State() != std::exchange(last_state, level->State()) &&
            last_state == Level::LevelState::Lose)
            ++report.deaths;
        if (last_state == Level::LevelState::InProgress) {
            ++frames;
            report.mean_frame += (seconds * 1000 - report.mean_frame) / frames;
            report.worst_frame = std::max(report.worst_frame, seconds * 1000);
            report.gold = inventory().NewGold();
            report.lowest_health = std::min(report.lowest_health, Player::Current()->HPPercent());
        }
        report.minutes = player.PlayTime() / 60;
        report.kills = LevelsStatistics::Killed();
        report.potions = LevelsStatistics::PotionsUsed();
        report.experience = LevelsStatistics::Experience();
    }

    RunningGame& game;
    RunReport& report;
    ScriptedPlayer player;
    Level::LevelState last_state = Level::LevelState::Loading;
    std::vector<Vec3> unseen_rooms;
    int frames = 0;
};

}  // namespace

std::vector<IInteractable*> ThingsToUse() {
    std::vector<IInteractable*> things;
    for (InteractableObject* thing : FindAll<InteractableObject>())
        if (is_worth_using(*thing)) things.push_back(thing);
    for (Item* item : FindAll<Item>())
        if (item->Data() && item->Data()->IsMarked() && !item->Object().Parent()) things.push_back(item);
    return things;
}

Vec3 ExitPlace() {
    for (const LevelTrigger* trigger : FindAll<LevelTrigger>())
        if (trigger->EventName() == "intro_exit") return trigger->Object().Position();
    return FindAll<EndLevelTrigger>().at(0)->Object().Position();
}

std::string RunReport::Heading() {
    return "level seed outcome minutes deaths kills potions health    exp   gold frame worst    MB";
}

std::string RunReport::Line() const {
    char line[160];
    std::snprintf(line, sizeof line, "%5d %4d %-7s %7.1f %6d %5d %7d %5.0f%% %6lu %6lu %5.2f %5.1f %5.0f",
                  level_id, seed, std::string(engine::EnumText(outcome)).c_str(),
                  static_cast<double>(minutes), deaths, kills, potions, lowest_health * 100, experience, gold,
                  mean_frame, worst_frame, resident_size);
    return failure.empty() ? line : line + ("  " + failure);
}

RunReport PlayThrough(RunningGame& game, std::uint16_t level_id, std::int32_t seed) {
    RunReport report;
    report.level_id = level_id;
    report.seed = seed;
    try {
        GameRandom::SetSeed(seed, GameRandom::Main);
        game.SkipLessons();
        if (level_id != CurrentLevel::kIntroId)
            prepare_hero(LevelsManager::GetLevel(level_id)->RecommendedLevel());
        game.Enter(level_id, seed);
        Run(game, report).Play();
    } catch (const std::exception& error) {
        report.failure = error.what();
    }
    report.resident_size = resident_megabytes();
    return report;
}

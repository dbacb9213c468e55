#include "support/play_through.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <set>
#include <sstream>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "engine/ground/ground.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/aids/shrine_cards_manager.h"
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
#include "save/save_blocks.h"
#include "support/running_game.h"
#include "support/scripted_player.h"
#include "support/window_answers.h"

namespace {

using engine::Scene::FindAll;
using Outcome = RunReport::Outcome;

constexpr float kReach = 1.5f;  // metres from a thing to ground from which it can be used
/// So many metres he walks for each that a thing lies further from the exit: side rooms come first, or he
/// would have to come back for them.
constexpr float kThoroughness = 0.9f;
constexpr float kLongestRun = 30 * 60;

HumanInventory& inventory() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

PlayerStats& stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

std::set<const ItemData*> worn_things() {
    std::set<const ItemData*> things;
    for (std::int32_t i = 0; i < inventory().GetNumSlots(SlotType::Cloth); ++i)
        if (const auto item = inventory().GetItem({SlotType::Cloth, i})) things.insert(item.get());
    return things;
}

bool lies_around(const Item& item) {
    return item.Data() && !item.Object().Parent();
}

/// There the key opens his loot instead.
bool lies_under_a_boss(const Item& item) {
    return std::ranges::any_of(FindAll<CharacterLevelChest>(), [&](const CharacterLevelChest* loot) {
        return glm::distance(loot->Position(), item.Position()) < 2;
    });
}

int card_levels() {
    int levels = 0;
    for (int type = 0; type < static_cast<int>(ShrineCardType::Count); ++type)
        levels += ShrineCardsManager::GetCardLevel(static_cast<ShrineCardType>(type));
    return levels;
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

/// Beyond a shut door he can only guess it.
float way_to_exit(Vec3 place, Vec3 exit) {
    constexpr int kWalkable = 1;
    const auto from = engine::Ground::Nearest(place, 3, kWalkable),
               to = engine::Ground::Nearest(exit, 3, kWalkable);
    float length = 0;
    if (from && to)
        for (const Vec3 corner : engine::Ground::FindPath(*from, *to, kWalkable).corners)
            length += glm::distance(std::exchange(place, corner), corner);
    return length + glm::distance(place, exit);
}

class Run {
public:
    Run(RunningGame& running_game, RunReport& run_report)
        : game(running_game), report(run_report), player(game, [this] { answer(); }) {
        player.likes_to_run = true;
        game.on_frame = [this](double seconds) { note_frame(seconds); };
    }
    ~Run() { game.on_frame = {}; }

    void Play() {
        const std::uint64_t first_level = stats().Level(), first_gold = inventory().Gold();
        try {
            explore();
            leave();
        } catch (const ScriptedPlayer::LevelOver&) {
        }
        game.Run(2);
        check_log();
        const bool has_won = last_state == Level::LevelState::Win;
        if (!has_won && last_state != Level::LevelState::Lose) player.GiveUp("he has left without finishing");
        if (engine::Scenes::Current().name != "town" || PlayerProfile::HasSavedLevel())
            player.GiveUp("he hasn't come home");
        if (has_won && inventory().Gold() < first_gold + report.gold)
            player.GiveUp("his gold hasn't come home");
        report.levels_gained = stats().Level() - first_level;
        report.outcome = has_won ? Outcome::Won : Outcome::Died;
    }

private:
    void answer() {
        if (!WindowAnswers::GetUp(game)) WindowAnswers::Answer(game);
    }

    void explore() {
        if (!CurrentLevel::IsIntro()) unseen_rooms = all_rooms();
        while (do_the_next_thing() || has_something_turned_up()) {
            check_log();
            if (player.PlayTime() > kLongestRun) player.GiveUp("he never gets done");
        }
        for (IInteractable* const thing : ThingsToUse())
            player.GiveUp(dynamic_cast<engine::Component&>(*thing).Object().Path() + " is out of reach");
        if (LevelsStatistics::SecretsFound() != Level::Instance()->TotalSecretsCount())
            player.GiveUp("he hasn't found the secret");
    }

    bool do_the_next_thing() {
        std::function<void()> nearest;
        float lowest_cost = 0;
        const Vec3 exit = ExitPlace();
        const auto consider = [&](Vec3 place, std::function<void()> deed) {
            const float way = ScriptedPlayer::WayLength(place, kReach);
            const float cost = way - kThoroughness * way_to_exit(place, exit);
            if (way < 0 || (nearest && cost >= lowest_cost)) return;
            nearest = std::move(deed);
            lowest_cost = cost;
        };
        for (const Vec3 room : unseen_rooms) consider(room, [=, this] { look_into(room); });
        for (IInteractable* const thing : ThingsToUse())
            consider(thing->Position(), [=, this] { use(*thing); });
        for (Item* const item : FindAll<Item>())
            if (lies_around(*item) && !lies_under_a_boss(*item) && WindowAnswers::IsBetter(*item->Data()))
                consider(item->Position(), [=, this] { use(*item); });
        for (CharacterBase* const enemy : ScriptedPlayer::LivingEnemies())
            consider(enemy->Position(), [=, this] { approach(*enemy); });
        if (nearest) nearest();
        return nearest != nullptr;
    }

    /// A boss may be in the air just now. If he falls in the first wait, his loot comes in the second.
    bool has_something_turned_up() {
        player.Wait(3);
        if (do_the_next_thing()) return true;
        player.Wait(3);
        return do_the_next_thing();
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
        const engine::Ref<ChestBase> chest = dynamic_cast<ChestBase*>(&thing);
        const int cards_before = card_levels();
        player.Use(thing);
        if (chest && chest->WasOpened() && !chest->Inventory().IsEmpty())
            player.GiveUp("he can't empty " + chest->Object().Path());
        wear_the_best();
        if (!shrine || !shrine->IsActivated()) return;
        await_card(cards_before);
        go_on_from_the_file();
    }

    void await_card(int cards_before) {
        player.Wait(3);
        if (card_levels() != cards_before + 1) player.GiveUp("the shrine has given him no card");
    }

    void wear_the_best() {
        const auto before = worn_things();
        if (!WindowAnswers::WearTheBest(game)) player.GiveUp("he can't put on what is better");
        for (const ItemData* const thing : worn_things()) report.things_put_on += !before.contains(thing);
    }

    void go_on_from_the_file() {
        const auto what_he_has = [] {
            std::ostringstream text;
            text << "seed " << Level::Instance()->GenerationSeed() << ", dead "
                 << Level::Instance()->DeadEnemyCount() << ", experience " << Level::Instance()->Experience()
                 << ", gold " << inventory().Gold() << ", load " << inventory().GetItemsWeight()
                 << ", full health " << Player::Current()->MaxHP() << ", cards " << card_levels();
            return text.str();
        };
        const auto before = what_he_has();
        check_log();
        game.Relaunch();
        game.Continue();
        player.Wait(0.5f);
        if (what_he_has() != before)
            player.GiveUp("he left with " + before + " and goes on with " + what_he_has());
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

void PrepareHero(std::uint64_t level) {
    while (stats().Level() < level) stats().AddExperience(stats().NextLevelExperience());
    for (int i = 0; stats().StatPoints() > 0; ++i)
        stats().PointToStat(i % 2 ? PlayerStatType::Strength : PlayerStatType::Constitution);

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

std::vector<IInteractable*> ThingsToUse() {
    std::vector<IInteractable*> things;
    for (InteractableObject* thing : FindAll<InteractableObject>())
        if (is_worth_using(*thing)) things.push_back(thing);
    for (Item* item : FindAll<Item>())
        if (lies_around(*item) && item->Data()->IsMarked()) things.push_back(item);
    return things;
}

Vec3 ExitPlace() {
    for (const LevelTrigger* trigger : FindAll<LevelTrigger>())
        if (trigger->EventName() == "intro_exit") return trigger->Object().Position();
    return FindAll<EndLevelTrigger>().at(0)->Object().Position();
}

double ResidentMegabytes() {
    malloc_trim(0);  // what is free, but not yet given back, would hide a leak or feign one
    double total_pages = 0, resident_pages = 0;
    std::ifstream("/proc/self/statm") >> total_pages >> resident_pages;
    return resident_pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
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
        if (level_id != CurrentLevel::kIntroId)
            PrepareHero(LevelsManager::GetLevel(level_id)->RecommendedLevel());
        game.Enter(level_id, seed);
        Run(game, report).Play();
    } catch (const std::exception& error) {
        report.failure = error.what();
    }
    report.resident_size = ResidentMegabytes();
    report.seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    return report;
}

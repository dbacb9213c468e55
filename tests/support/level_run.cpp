#include "support/level_run.h"

#include <algorithm>
#include <set>

#include "characters/player.h"
#include "engine/ground/ground.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "items/objects/item.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/objects/character_level_chest.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/interactable_trap.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/shrine.h"
#include "save/save_blocks.h"
#include "support/hero.h"
#include "support/running_game.h"
#include "support/window_answers.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

using engine::Scene::FindAll;
using Outcome = RunReport::Outcome;

constexpr float kReach = 1.5f;  // metres from a thing to ground from which it can be used
/// So many metres he walks for each that a thing lies further from the exit: side rooms come first, or he
/// would have to come back for them.
constexpr float kThoroughness = 0.9f;
constexpr float kLongestRun = 30 * 60;

std::set<const ItemData*> worn_things() {
    std::set<const ItemData*> things;
    for (std::int32_t i = 0; i < Hero::Bags().GetNumSlots(SlotType::Cloth); ++i)
        if (const auto item = Hero::Bags().GetItem({SlotType::Cloth, i})) things.insert(item.get());
    return things;
}

/// There the key opens his loot instead.
bool lies_under_a_boss(const Item& item) {
    return std::ranges::any_of(FindAll<CharacterLevelChest>(), [&](const CharacterLevelChest* loot) {
        return glm::distance(loot->Position(), item.Position()) < 2;
    });
}

bool is_worth_using(const InteractableObject& thing) {
    if (const auto* chest = dynamic_cast<const CharacterLevelChest*>(&thing))
        return !chest->WasOpened() && chest->EmptyCells() < ChestBase::kNumCells;
    if (const auto* chest = dynamic_cast<const Chest*>(&thing)) return !chest->WasOpened();
    if (const auto* shrine = dynamic_cast<const Shrine*>(&thing)) return !shrine->IsActivated();
    const auto* door = dynamic_cast<const Door*>(&thing);
    if (door && door->Key() != KeyInfo::KeyType::None &&
        !Hero::Bags().GetItem(KeyInfo::GetKeyId(door->Key()), 0))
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
    engine::GroundPath path;
    if (from && to) path = engine::Ground::FindPath(*from, *to, kWalkable);
    if (path.corners.empty()) return glm::distance(place, exit);
    return glm::distance(place, path.corners.front()) + path.Length() +
           glm::distance(path.corners.back(), exit);
}

}  // namespace

std::vector<IInteractable*> ThingsToUse() {
    std::vector<IInteractable*> things;
    for (InteractableObject* thing : FindAll<InteractableObject>())
        if (is_worth_using(*thing)) things.push_back(thing);
    for (Item* item : ItemsLyingAround())
        if (item->Data()->IsMarked()) things.push_back(item);
    return things;
}

std::vector<Item*> ItemsLyingAround() {
    auto items = FindAll<Item>();
    std::erase_if(items, [](const Item* item) { return !item->Data() || item->Object().Parent(); });
    return items;
}

Vec3 ExitPlace() {
    for (const LevelTrigger* trigger : FindAll<LevelTrigger>())
        if (trigger->EventName() == "intro_exit") return trigger->Object().Position();
    return FindAll<EndLevelTrigger>().at(0)->Object().Position();
}

int CardLevels() {
    int levels = 0;
    for (int type = 0; type < static_cast<int>(ShrineCardType::Count); ++type)
        levels += ShrineCardsManager::GetCardLevel(static_cast<ShrineCardType>(type));
    return levels;
}

LevelRun::LevelRun(RunningGame& running_game, RunReport& run_report, std::function<void()> answer)
    : player(running_game, std::move(answer)),
      game(running_game),
      report(run_report),
      other_listener(running_game.on_frame) {
    player.likes_to_run = true;
    game.on_frame = [this](double seconds) {
        note_frame(seconds);
        if (other_listener) other_listener(seconds);
    };
}

LevelRun::~LevelRun() {
    game.on_frame = other_listener;
}

void LevelRun::Play() {
    const std::uint64_t first_level = Hero::Stats().Level(),
                        first_gold = Hero::Bags().Gold() - Hero::Bags().NewGold();
    try {
        explore();
        leave();
    } catch (const ScriptedPlayer::LevelOver&) {
    }
    game.Run(2);
    CheckLog();
    const bool has_won = last_state == Level::LevelState::Win;
    if (!has_won && last_state != Level::LevelState::Lose) player.GiveUp("he has left without finishing");
    if (engine::Scenes::Current().name != "town" || PlayerProfile::HasSavedLevel())
        player.GiveUp("he hasn't come home");
    if (has_won && Hero::Bags().Gold() < first_gold + report.gold) player.GiveUp("his gold hasn't come home");
    report.levels_gained = Hero::Stats().Level() - first_level;
    report.outcome = has_won ? Outcome::Won : Outcome::Died;
}

void LevelRun::explore() {
    if (!CurrentLevel::IsIntro()) unseen_rooms = all_rooms();
    while (do_the_next_thing() || has_something_turned_up()) {
        CheckLog();
        if (player.PlayTime() > kLongestRun) player.GiveUp("he never gets done");
    }
    for (IInteractable* const thing : ThingsToUse())
        player.GiveUp(dynamic_cast<engine::Component&>(*thing).Object().Path() + " is out of reach");
    if (LevelsStatistics::SecretsFound() != Level::Instance()->TotalSecretsCount())
        player.GiveUp("he hasn't found the secret");
}

bool LevelRun::do_the_next_thing() {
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
    for (IInteractable* const thing : ThingsToUse()) consider(thing->Position(), [=, this] { use(*thing); });
    for (Item* const item : ItemsLyingAround())
        if (!lies_under_a_boss(*item) && is_better(*item->Data()) && !left_lying.contains(item))
            consider(item->Position(), [=, this] { pick_up(*item); });
    for (CharacterBase* const enemy : ScriptedPlayer::LivingEnemies())
        if (ScriptedPlayer::CanGetAt(*enemy)) consider(enemy->Position(), [=, this] { approach(*enemy); });
    if (nearest) nearest();
    return nearest != nullptr;
}

/// A boss may be in the air just now, and again after each wait: all his fight passes so. His loot comes a
/// while after his fall.
bool LevelRun::has_something_turned_up() {
    constexpr int kFewestWaits = 2, kMostWaits = 40;
    for (int waits = 0; waits < (ThingsToUse().empty() ? kFewestWaits : kMostWaits); ++waits) {
        player.Wait(3);
        if (do_the_next_thing()) return true;
    }
    return false;
}

void LevelRun::look_into(Vec3 room) {
    player.WalkTo(room, 2.5f);
    player.Wait(1);
    std::erase(unseen_rooms, room);
}

void LevelRun::approach(CharacterBase& enemy) {
    const engine::Ref<CharacterBase> wanted = enemy;
    player.WalkTo(enemy.Position(), 3);
    if (wanted) player.Kill(*wanted);
    player.Wait(0.5f);
}

/// A weapon may have flown onto a shelf.
void LevelRun::pick_up(Item& item) {
    try {
        use(item);
    } catch (const ScriptedPlayer::OutOfReach&) {
        left_lying.insert(&item);
    }
}

void LevelRun::use(IInteractable& thing) {
    const auto* const shrine = dynamic_cast<Shrine*>(&thing);
    const engine::Ref<ChestBase> chest = dynamic_cast<ChestBase*>(&thing);
    const int cards_before = CardLevels();
    player.Use(thing);
    if (chest && chest->WasOpened() && !chest->Inventory().IsEmpty())
        player.GiveUp("he can't empty " + chest->Object().Path());
    const bool has_prayed = shrine && shrine->IsActivated();
    if (has_prayed) await_card(cards_before);
    wear_the_best();
    if (has_prayed && after_shrine) after_shrine();
}

/// No longer than it takes: whom he fells after it is not in the save.
void LevelRun::await_card(int cards_before) {
    for (int waits = 0; waits < 30 && CardLevels() == cards_before; ++waits) player.Wait(0.1f);
    if (CardLevels() != cards_before + 1) player.GiveUp("the shrine has given him no card");
}

void LevelRun::wear_the_best() {
    const auto before = worn_things();
    if (!WindowAnswers::WearTheBest(game, is_better) && !TutorialManager::IsAnyTutorialInProgress())
        player.GiveUp("he can't put on what is better");
    for (const ItemData* const thing : worn_things()) report.things_put_on += !before.contains(thing);
}

/// Whoever has fought in it is only let go when he comes in again.
void LevelRun::step_out_of_exit() {
    const auto way_to_room = [](Vec3 room) { return glm::distance(room, ExitPlace()); };
    if (glm::distance(Player::Current()->Position(), ExitPlace()) < 2)
        player.WalkTo(std::ranges::min(all_rooms(), {}, way_to_room), 2.5f);
}

void LevelRun::leave() {
    if (ScriptedPlayer::WayLength(ExitPlace(), kReach) < 0) player.GiveUp("the exit is out of reach");
    for (int attempt = 0; attempt < 2; ++attempt) {  // somebody may follow him in
        if (!CurrentLevel::IsIntro()) step_out_of_exit();
        player.WalkTo(ExitPlace(), 0.2f);
        if (CurrentLevel::IsIntro()) Level::Instance()->OnLevelEnd();  // as its lesson does
        player.Wait(5);
    }
    player.GiveUp("the exit doesn't let him go");
}

void LevelRun::CheckLog() {
    if (const auto errors = game.TakeErrors(); !errors.empty()) player.GiveUp(errors.front());
}

void LevelRun::note_frame(double seconds) {
    const Level* const level = Level::Instance();
    if (!level || level->State() == Level::LevelState::Loading) return;
    if (level->State() != std::exchange(last_state, level->State()) && last_state == Level::LevelState::Lose)
        ++report.deaths;
    if (last_state == Level::LevelState::InProgress) {
        ++frames;
        report.mean_frame += (seconds * 1000 - report.mean_frame) / frames;
        report.worst_frame = std::max(report.worst_frame, seconds * 1000);
        report.gold = Hero::Bags().NewGold();
        report.lowest_health = std::min(report.lowest_health, Player::Current()->HPPercent());
    }
    report.minutes = player.PlayTime() / 60;
    report.kills = LevelsStatistics::Killed();
    report.potions = LevelsStatistics::PotionsUsed();
    report.experience = LevelsStatistics::Experience();
}

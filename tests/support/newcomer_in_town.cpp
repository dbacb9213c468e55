#include <optional>
#include <utility>

#include "characters/game_player.h"
#include "engine/scene/scene.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "support/newcomer.h"
#include "support/screen.h"
#include "support/window_answers.h"
#include "town/quests/quest_manager.h"
#include "town/town_building.h"
#include "town/tutorials/tutorial_manager.h"

// What the newcomer does between two dungeons.

using engine::Key;
using Screen::Find;

namespace {

constexpr float kTap = 0.05f;  // seconds

/// Where the tracker and the marks send him.
std::optional<BuildingType> errand() {
    using enum BuildingType;
    constexpr BuildingType kTour[] = {Blacksmith, Watchtower, Inn, Store};
    Quest& tour = *QuestManager::GetQuest("look_around_town");
    for (int i = 0; i < tour.NumTasks(); ++i)
        if (tour.GetTask(i).TaskState() == TaskQuestState::Running) return kTour[i];
    if (Newcomer::IsAskedFor("blacksmith_buy") || Newcomer::IsAskedFor("sell_trash")) return Blacksmith;
    if (Newcomer::IsAskedFor("buy_potion")) return Store;
    if (Newcomer::IsAskedFor("join_guild")) return Watchtower;
    return {};
}

bool is_mission_tempting() {
    return TutorialManager::IsTutorialInProgress(TutorialType::TownSecond) &&
           !GameLock::GetBuildingMainTabLocked(BuildingType::Watchtower);
}

/// Metres to the right of the building before him.
float way_to(BuildingType goal) {
    float way = 0;
    for (const TownBuilding* building : engine::Scene::FindAll<TownBuilding>())
        way += building->Object().Position().x *
               static_cast<float>((building->Type() == goal) - building->IsSelected());
    return way;
}

std::uint64_t free_points() {
    return PlayerProfile::GamePlayer().PlayerStats().StatPoints();
}

}  // namespace

void Newcomer::visit_town() {
    if (game.RunUntil(GameState::IsPaused, 1.5f)) return;
    if (const auto building = errand()) return GoInto(*building);
    if (is_mission_tempting() && manner == Manner::Contrary && !HasTried("a mission"))
        return GoInto(BuildingType::Watchtower);
    if (free_points() > 0 && !GameLock::IsLocked(GameLock::Feature::Skills))
        return click("TownHud/SkillsButton");
    GoInto(BuildingType::Gate);
}

void Newcomer::GoInto(BuildingType building) {
    const bool uses_keys = manner == Manner::Obedient;
    for (int steps = 0; steps < 8 && way_to(building) != 0 && !GameState::IsPaused(); ++steps) {
        const bool is_right = way_to(building) > 0;
        uses_keys ? press(is_right ? Key::D : Key::A, kTap)
                  : click(is_right ? "Sign/RightButton" : "Sign/LeftButton");
        game.Run(1);
    }
    if (!GameState::IsPaused()) uses_keys ? press(Key::Enter, kTap) : click("Sign/EnterButton");
}

void Newcomer::answer_in_town(const std::string& window) {
    const auto shows = [&](const std::string& control) { return Find(window + "/" + control) != nullptr; };
    if (shows("HelloTab")) return click(window + "/HelloTab/OkButton");
    if (window == "BlacksmithWindow" || window == "StoreWindow") trade();
    if (window == "WarriorsWindow" && is_mission_tempting() && is_tempted_by("a mission")) {
        click("MissionsButton");
        return click("Mission1");
    }
    if (window == "GateWindow") return choose_level();
    if (window == "InventoryWindow" && IsAskedFor("dress_boots")) return click("SlotsContainer/Slot");
    if (window == "SkillsWindow" && free_points() > 0 && shows("PlusTrigger"))
        return click("SkillsWindow/PlusTrigger");
    if (window == "MagicChestWindow" && manner != Manner::Contrary) {
        game.Run(2);  // he looks at it
        if (Find("HelpMessageWindow") || Find("TakeButton")) return;
    }
    if (window == "ItemInfo") return close_by("ItemInfo/TopButton");
    if (shows("Keeper")) return close_by(window + "/CloseButton");

    for (const char* button : {"OkButton", "TakeButton", "NoButton", "CloseButton"})
        if (shows(button)) return close_by(window + "/" + button);
    press(Key::Escape, kTap);
    game.Run(0.3f);
}

void Newcomer::trade() {
    const bool sells = IsAskedFor("sell_trash");
    if (!sells && !IsAskedFor("blacksmith_buy") && !IsAskedFor("buy_potion")) return;
    click("TradeButton");
    if (manner == Manner::Contrary) {
        for (int looks = 0; looks < 2; ++looks) {  // a second one might find new goods
            click("TradeButton");
            click("BuyButton");
            for (std::size_t place = 0; place < 12; ++place)
                while (deal(place)) {
                }
            click("BackButton");
        }
    } else if (!sells) {
        click("BuyButton");
        deal(0);
    }
    if (!sells) return;
    click("SellButton");
    const auto& things = Find("StoreTab/SlotsContainer")->Children();
    for (std::size_t place = 0; place < things.size(); ++place)
        if (things[place]->IsActive() && !things[place]->FindNamed("Dressed")->IsActive() && deal(place))
            return;
}

bool Newcomer::deal(std::size_t place) {
    const engine::SceneObject* const list = Find("StoreTab/SlotsContainer");
    if (!list || place >= list->Children().size() || !WindowAnswers::Click(game, *list->Children()[place]))
        return false;
    game.Run(0.3f);
    const std::uint64_t gold = PlayerProfile::GamePlayer().PlayerInventory().Gold();
    click(Find("ItemInfo") ? "ItemInfo/BottomButton" : "ConsumablesInfo/BottomButton");
    if (Find("MessageWindow")) {  // it is too dear
        press(Key::Escape, kTap);
        game.Run(0.3f);
    }
    return PlayerProfile::GamePlayer().PlayerInventory().Gold() != gold;
}

void Newcomer::choose_level() {
    game.Run(2);
    const bool knows_dungeons = TutorialManager::GetTutorialState(TutorialType::Level) == TutorialState::Done;
    click(knows_dungeons ? "Level2/Point" : "Level1/Point");
    click("GoButton");
}

void Newcomer::close_by(const std::string& button) {
    const std::string text = Find("TownerWindow") ? Screen::TextOf("TownerWindow/Words") : "";
    const std::string situation = "the pause after " + button + text + std::to_string(read.size());
    WindowAnswers::Click(game, *Find(button));
    is_tempted_by(situation) ? fidget() : game.Run(0.3f);
}

void Newcomer::fidget() {
    game.RunUntil([] { return !GameState::IsPaused(); }, 0.25f);
    for (const Key key : {Key::Enter, Key::Escape, Key::I}) {
        const bool is_in_street = !GameState::IsPaused();
        press(key, kTap);
        // What he has opened stops the lesson's time, so he has enough for the next key.
        if (key == Key::Escape && !is_in_street) game.RunUntil([] { return !GameState::IsPaused(); }, 0.25f);
        if (key == Key::Enter && is_in_street) game.Run(0.3f);
    }
}

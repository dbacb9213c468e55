#include "support/newcomer.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "engine/interface/interface.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_window.h"
#include "items/objects/item.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/objects/chest.h"
#include "levels/objects/level_trigger.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "support/level_run.h"
#include "support/screen.h"
#include "support/window_answers.h"
#include "town/quests/quest_manager.h"
#include "town/tutorials/tutorial_manager.h"

using engine::Key;
using engine::Scene::FindAll;
using Screen::Find;
namespace Feed = engine::Input::Feed;

namespace {

constexpr int kMostDeeds = 600;
constexpr std::uint16_t kMissionLevel = 8;
constexpr float kReach = 1.5f;                        // metres
constexpr float kShortPress = 0.05f, kLongPress = 1;  // seconds
constexpr Vec2 kBeside{4, 400};

/// The last in the layout, which lies on top. The quest tracker is none to be answered.
const GUIWindow* top_window() {
    const GUIWindow* top = nullptr;
    if (!GameGUIBase::Instance() || !GameGUIBase::Instance()->IsSomeWindowShown()) return top;
    for (const GUIWindow* window : FindAll<GUIWindow>())
        if (window->IsOpen() && window->Object().Name() != "QuestWindow") top = window;
    return top;
}

/// Empty without a bubble.
std::string bubble_text() {
    const engine::SceneObject* const bubble = Find("HelpMessageWindow");
    return bubble && bubble->Find<GUIWindow>()->IsOpen() ? Screen::TextOf("HelpMessageWindow/Bubble") : "";
}

Key key_named_in(const std::string& text) {
    std::istringstream words(text);
    for (std::string verb, word; words >> word; verb = word) {
        const bool is_one_sign = word.size() == 1 || std::ispunct(static_cast<unsigned char>(word[1]));
        if (!is_one_sign || (verb != "Press" && verb != "Tap" && verb != "Hold")) continue;
        const char sign = word[0];
        if (sign >= 'A' && sign <= 'Z') return static_cast<Key>(static_cast<int>(Key::A) + sign - 'A');
        if (sign >= '1' && sign <= '4') return static_cast<Key>(static_cast<int>(Key::Digit0) + sign - '0');
    }
    return Key::None;
}

InteractableObject& tagged(std::string_view tag) {
    return *engine::Scene::FindTagged(tag)->FindBelow<InteractableObject>();
}

template <class Thing>
Thing* nearest_of(const std::vector<Thing*>& things) {
    Thing* nearest = nullptr;
    float shortest = 0;
    for (Thing* thing : things) {
        const float way = ScriptedPlayer::WayLength(thing->Position(), kReach);
        if (way < 0 || (nearest && way >= shortest)) continue;
        nearest = thing;
        shortest = way;
    }
    return nearest;
}

IInteractable* nearest_item() {
    return nearest_of(ItemsLyingAround());
}

}  // namespace

Newcomer::Newcomer(Manner his_manner) : manner(his_manner) {
    GameRandom::SetSeed(1, GameRandom::Main);
    if (manner == Manner::MouseOnly) game.on_frame = [this](double) { hand.Update(); };
}

void Newcomer::PlayUntil(const std::function<bool()>& is_done) {
    for (int deeds = 0; !is_done(); ++deeds) {
        try {
            if (deeds == kMostDeeds) throw ScriptedPlayer::Stuck("he gets no further");
            go_on();
        } catch (const ScriptedPlayer::LevelOver&) {
            player.reset();
        } catch (const ScriptedPlayer::Stuck& stuck) {
            const std::string where =
                top_window() ? top_window()->Object().Name() : engine::Scenes::Current().name;
            throw ScriptedPlayer::Stuck(stuck.what() + (" in " + where) +
                                        (read.empty() ? "" : ", after: " + read.back()));
        }
    }
}

void Newcomer::Fall(bool gets_up) {
    const engine::Ref<Player> hero = Player::Current();
    wants_to_get_up = gets_up;
    hero->ReduceHP(hero->HP(), 0);
    PlayUntil([&hero] { return !hero || !hero->IsDead(); });
    wants_to_get_up = true;
}

void Newcomer::Restart() {
    game.Relaunch();
    GameRandom::SetSeed(1, GameRandom::Main);
}

long Newcomer::TimesRead(std::string_view key) const {
    return std::ranges::count(read, Localization::Translate(key, key));
}

Vec2 Newcomer::MiddleOfHole() {
    const auto edge = [](std::string_view blocker) {
        return engine::Rectangle::For(*Find(blocker)).ScreenRect();
    };
    return Vec2(edge("LeftBlockingImage").width + edge("RightBlockingImage").x,
                edge("BottomBlockingImage").height + edge("TopBlockingImage").y) /
           2.f;
}

bool Newcomer::IsAskedFor(std::string_view quest) {
    return QuestManager::GetQuestState(quest) == TaskQuestState::Running;
}

void Newcomer::go_on() {
    const std::string scene = engine::Scenes::Current().name;
    const Level* const level = Level::Instance();
    if (!level) player.reset();
    if (scene == "menu" || scene == "intro") return start_game();
    if (GameState::IsPaused() || top_window() || Find("AdviceScreen/BlackImage")) return Answer();
    if (scene == "town") return visit_town();
    if (!level || level->State() != Level::LevelState::InProgress) return game.Run(0.5f);
    if (!player) {
        player.emplace(game, [this] { Answer(); });
        player->likes_to_run = true;
        if (manner == Manner::MouseOnly)
            player->on_key = [this](Key key, bool down) { hand.KeyChanged(key, down); };
    }
    CurrentLevel::IsIntro() ? go_on_in_cellar() : go_on_in_dungeon();
}

void Newcomer::start_game() {
    click(kBeside, kShortPress);
    game.Run(0.5f);
    for (const std::string_view button : {"NewGameButton", "ContinueButton", "SkipButton"}) click(button);
}

/// He follows the quest in the tracker.
void Newcomer::go_on_in_cellar() {
    InteractableObject &door = tagged("IntroDoor"), &chest = tagged("IntroChest");
    if (IsAskedFor("find_weapon")) {
        if (is_tempted_by("the way without a weapon")) return player->WalkTo({5.5f, 0, 12.5f}, 0.5f);
        player->WalkTo(nearest_item()->Position(), 0.5f);  // the bubbles see to the rest
        return player->Wait(0.5f);
    }
    if (IsAskedFor("kill_undead")) {
        player->Kill(*nearest_of(ScriptedPlayer::LivingEnemies()));
        if (is_tempted_by("the weapon of the undead") && nearest_item()) use(*nearest_item());
        return;
    }
    if (IsAskedFor("find_lever")) {
        if (is_tempted_by("the locked door")) return use(door);
        return use(chest);
    }
    if (!IsAskedFor("leave_dangerous_place")) return player->Wait(0.5f);
    if (door.IsActive() && is_tempted_by("the locked chest")) return use(chest);
    if (is_tempted_by("the cell")) return player->WalkTo({3.75f, 0, 3}, 1);
    if (door.IsActive()) return use(door);
    player->WalkTo(ExitPlace(), 0.2f);
}

void Newcomer::go_on_in_dungeon() {
    if (CurrentLevel::Id() == kMissionLevel) {  // it is too hard for him
        for (const std::string_view button : {"Hud/MenuButton", "ToTownButton", "YesButton"}) click(button);
        return;
    }
    if (player->PlayTime() > 30 && is_tempted_by("the way back")) {
        player->WalkTo(FindAll<StartLevelTrigger>().at(0)->Object().Position(), 1);
        return;
    }
    if (nearest_item() && is_tempted_by("what lies around")) return use(*nearest_item());
    if (ScriptedPlayer::WayLength(ExitPlace(), kReach) < 0) {
        if (IInteractable* const thing = nearest_of(ThingsToUse())) return use(*thing);
        if (CharacterBase* const enemy = nearest_of(ScriptedPlayer::LivingEnemies()))
            return player->Kill(*enemy);
    }
    // The exit asks when he steps in, and only then.
    const Vec3 from = Player::Current()->Position();
    const bool is_at_exit = glm::distance(from, ExitPlace()) < 2;
    if (is_at_exit) player->WalkTo(ExitPlace() - Vec3(5, 0, 0), 2);
    player->Wait(is_at_exit ? 3 : 0);
    player->WalkTo(ExitPlace(), 0.2f);
}

void Newcomer::use(IInteractable& thing) {
    const engine::Ref<ChestBase> chest = dynamic_cast<ChestBase*>(&thing);
    player->Use(thing);
    if (chest && !chest->Inventory().IsEmpty()) player->Use(*chest);  // he has shut it too soon
    WindowAnswers::WearTheBest(game);
}

void Newcomer::Answer() {
    const GUIWindow* const window = top_window();
    if (WindowAnswers::LeaveAdvice(game) || Find("AdviceScreen/BlackImage") || !window || !window->IsShown())
        return game.Run(0.2f);
    bubble_text().empty() ? answer_window(*window) : answer_bubble();
}

void Newcomer::answer_bubble() {
    game.Run(0.8f);  // he reads
    const std::string text = bubble_text();
    if (text.empty()) return;
    read.push_back(text);
    if (on_bubble && on_bubble(text)) return;
    if (is_tempted_by(text)) try_everything_but(key_named_in(text));
    if (bubble_text() == text) obey(text);
    if (!bubble_text().empty() || !is_tempted_by("the moment after " + text)) return;
    Level::Instance() ? try_everything_but(Key::None) : fidget();
}

void Newcomer::obey(const std::string& text) {
    if (Find("HelpMessageWindow/OkButton")) return click("HelpMessageWindow/OkButton");
    const float seconds = text.starts_with("Hold") ? kLongPress : kShortPress;
    if (const Key key = key_named_in(text); key != Key::None && manner == Manner::Obedient) {
        press(key, seconds);
    } else if (text.find("right mouse button") != text.npos) {
        Feed::SecondaryChanged(true);
        game.Run(seconds);
        Feed::SecondaryChanged(false);
    } else {
        click(text.find("left mouse button") != text.npos ? kBeside : MiddleOfHole(), seconds);
    }
    game.RunUntil([&] { return bubble_text() != text; }, 1.5f);
}

void Newcomer::answer_window(const GUIWindow& window) {
    const std::string name = window.Object().Name();
    if (on_window && on_window(name)) return;
    if (name == "ResurrectionWindow" && wants_to_get_up) {
        click("AdsButton");
        game.RunUntil([] { return !Player::Current()->IsDead(); }, 6);
    } else if (name == "SystemMessage" && !Level::Instance() && PlayerProfile::HasSavedLevel()) {
        click("YesButton");  // to the run that waits
    } else if (!Level::Instance()) {
        answer_in_town(name);
    } else if (name != "ResurrectionWindow" && is_tempted_by(name)) {
        try_everything_but(Key::None);
    } else {
        WindowAnswers::Answer(game);
        game.Run(0.2f);
    }
}

bool Newcomer::is_tempted_by(const std::string& what) {
    return manner == Manner::Contrary && tried.insert(what).second;
}

void Newcomer::try_everything_but(Key spared) {
    using enum Key;
    for (const Key key :
         {Escape, W, A, S, D, LeftShift, J, K, E, C, M, Digit1, Digit2, Digit3, Digit4, Space, Tab, Down, I})
        if (key != spared) press(key, kShortPress);
    if (spared != J) click(kBeside, kShortPress);
    press(Escape, kShortPress);
}

void Newcomer::press(Key key, float seconds) {
    Feed::KeyChanged(key, true);
    game.Run(seconds);
    Feed::KeyChanged(key, false);
    game.Step();
}

void Newcomer::click(Vec2 pixel, float seconds) {
    Feed::TouchChanged(engine::kMouseTouch, pixel, engine::TouchPhase::Began);
    game.Run(seconds);
    Feed::TouchChanged(engine::kMouseTouch, pixel, engine::TouchPhase::Ended);
    game.Step();
}

/// When it is there and nothing covers it.
void Newcomer::click(std::string_view names) {
    const engine::SceneObject* const control = Find(names);
    if (control) WindowAnswers::Click(game, *control);
    game.Run(0.3f);
}

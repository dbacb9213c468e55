#include "windows/lessons/level_tutorial.h"

#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "gui/hud/game_gui.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/level.h"
#include "levels/level_events.h"
#include "levels/objects/shrine.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/dungeon/gui_shrine_window.h"
#include "windows/lessons/lessons.h"

namespace {

using Place = GameGUI::HelpMessageMode;

/// Two rows of three: at the start, and at the shrine.
constexpr std::string_view kMessages[] = {"help_to_win", "help_if_die",    "help_if_too_difficult",
                                          "help_saved",  "help_resurrect", "help_close_game"};
constexpr int kFirstAtShrine = 3;
constexpr float kShowBuffTime = 0.7f;  // seconds

}  // namespace

void LevelTutorial::Start() {
    stage = Stage::Intro;
    message_index = 0;
    TutorialBase::Start();
    show_next_message();
    PlayerProfile::SaveTutorials(true);
}

void LevelTutorial::Update() {
    potion_tutorial.Update();
    if (stage != Stage::PotionTutorial || potion_tutorial.CurrentStage() != PotionTutorialPart::Stage::Done)
        return;
    if (!IsHeroPlaying() || (timer += engine::Clock::Delta()) < kShowBuffTime) return;
    stage = Stage::Buff;
    GameGUI::ShowButtonHelpMessage("help_buff_effects", Place::Buffs, true);
}

void LevelTutorial::Done() {
    tear_down();
    // He may have walked past the lesson that opens them.
    GameLock::SetLocked(GameLock::Feature::PotionButton, false);
    GameLock::SetLocked(GameLock::Feature::PotionSlots, false);
    TutorialManager::DoneTutorial(TutorialType::Potion);
    TutorialBase::Done();
}

void LevelTutorial::Save(BinaryUnit& unit) const {
    TutorialBase::Save(unit);
    if (State() == TutorialState::Running) SaveWriter(unit.Stream())(saved_stage());
}

bool LevelTutorial::Load(BinaryUnit& unit) {
    return TutorialBase::Load(unit) &&
           (State() != TutorialState::Running || SaveReader(unit.Stream())(stage));
}

void LevelTutorial::onSceneLoaded(SceneLoadType scene) {
    potion_tutorial.ClearState();  // its quest may have come from the save game
    if (!is_dungeon(scene)) return ClearState();
    if (!isInit() && scene == SceneLoadType::NewDungeon)
        return Start();  // the saved stage is that of a lost run
    if (!isInit()) message_index = kFirstAtShrine;
    set_up();  // another try has other windows and another level to listen to
    if (stage != Stage::ShrineActivated) return;
    if (scene == SceneLoadType::SavedDungeon)
        on_shrine_activated();  // its cards are still owed to him
    else
        stage = Stage::Shrine;
}

void LevelTutorial::init() {
    GameGUI::EventHelpMessageWindowAction().Connect(connections, [this](WindowAction action) {
        if (action == WindowAction::YesClicked) on_help_ok();
    });
    LevelEvents::EventEnter().Connect(connections, [this](std::string_view name) { on_level_trigger(name); });
    GUIShrineWindow::EventShow().Connect(connections, [] { GameGUI::ShowHelpMessage("help_cards"); });
    if (Level* const level = Level::Instance())
        level->EventEndLevel().Connect(connections, [this] { Done(); });
    PlayerProfile::GamePlayer().SetHeadMessagesMode(HeadMessageMode::DisabledShrine);
    // He was sent to buy a potion, and may need it before the lesson about them.
    GameLock::SetLocked(GameLock::Feature::PotionButton, false);
    GameGUI::ShowPotionButton();
    if (stage >= Stage::Cards) return;
    Shrine::EventActivate().Connect(shrine_connection, [this] { on_shrine_activated(); });
    Shrine::SetShowCards(false);
}

void LevelTutorial::clearState() {
    owes_card = false;
    shrine_connection.DisconnectAll();
    Shrine::SetShowCards(true);
    PlayerProfile::GamePlayer().SetHeadMessagesMode(HeadMessageMode::Enabled);
    potion_tutorial.ClearState();
}

/// The one from which it can be taken up again.
LevelTutorial::Stage LevelTutorial::saved_stage() const {
    if (owes_card) return Stage::ShrineActivated;
    return stage == Stage::PotionTutorial ? Stage::Cards : stage;
}

void LevelTutorial::show_next_message() {
    GameGUI::ShowHelpMessage(kMessages[message_index++]);
}

void LevelTutorial::on_help_ok() {
    if (stage == Stage::Intro && message_index < kFirstAtShrine) return show_next_message();
    if (stage == Stage::ShrineActivated && message_index < std::ssize(kMessages)) return show_next_message();
    GameGUI::HideHelpMessage();
    if (stage == Stage::Buff) {
        GameGUI::HideHelpMessageAttentionMark(Place::Buffs);
        stage = Stage::ToEnd;
    }
    if (stage != Stage::ShrineActivated) return;
    stage = Stage::Cards;
    owes_card = true;
    ShrineCardsManager::EventCardRaised().Connect(connections, [this] { owes_card = false; });
    Shrine::SetShowCards(true);  // further shrines deal theirs as always
    GameGUI::ShowShrineWindow(true);
}

void LevelTutorial::on_level_trigger(std::string_view name) {
    if (name == "shrine_room" && stage < Stage::Chest) {
        stage = Stage::Chest;
        GameGUI::ShowHelpMessage("help_chests");
    } else if (name == "near_shrine" && stage < Stage::Shrine) {
        stage = Stage::Shrine;
        GameGUI::ShowHelpMessage("help_shrine");
    } else if (name == "gate" && stage < Stage::PotionTutorial) {
        stage = Stage::PotionTutorial;
        timer = 0;
        potion_tutorial.Start(PotionTutorialPart::Mode::LevelTutorial);
        GameGUI::ShowButtonHelpMessage("help_drink_potion", Place::Inventory, false);
    }
}

void LevelTutorial::on_shrine_activated() {
    shrine_connection.DisconnectAll();
    stage = Stage::ShrineActivated;
    message_index = kFirstAtShrine;
    show_next_message();
    PlayerProfile::SaveTutorials(true);  // they tell him that he may close the game, and he has no card yet
}

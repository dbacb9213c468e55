#include "windows/lessons/intro_tutorial.h"

#include <string>

#include "ai/ai_manager.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/files/game_log.h"
#include "core/math/scene_math.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene.h"
#include "gui/hud/attention_mark_base.h"
#include "gui/hud/game_gui.h"
#include "gui/hud/gui_move_stick.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "levels/level.h"
#include "levels/level_events.h"
#include "levels/objects/chest.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "town/quests/quest_manager.h"
#include "windows/lessons/lessons.h"

namespace {

using Place = GameGUI::HelpMessageMode;
using Feature = GameLock::Feature;

// Seconds.
constexpr float kKnockoutTime = 3, kKnockoutToIdleTime = 1.8f, kTimeBetweenStages = 1;
// Metres.
constexpr float kEnemySearchRadius = 16, kBattleHelpDistance = 4;
constexpr std::uint16_t kFirstEnemyId = 7717;
constexpr std::string_view kLeaveQuest = "leave_dangerous_place";

template <class Thing>
Thing* find_tagged(std::string_view tag) {
    const engine::SceneObject* const object = engine::Scene::FindTagged(tag);
    auto* const found = object ? object->FindBelow<Thing>() : nullptr;
    if (!found) GameLog::Error("IntroTutorial::on_level_ready: there is no " + std::string(tag));
    return found;
}

void set_selectable(InteractableObject* thing, bool selectable) {
    if (thing) thing->SetActive(selectable);
}

void set_locked(Chest* chest, bool locked) {
    if (chest) chest->SetLocked(locked);
}

void show_stick_help(std::string_view text_key, GUITutorialMoveStick::Mode mode) {
    GameGUI::ShowHelpMessage(text_key);
    if (auto* const stick = GUITutorialMoveStick::Instance()) stick->Show(mode);
}

/// He stands and the game goes on, so that he can do what it says. The bubble would pause it again if it came
/// last.
void show_fight_help(std::string_view text_key, Place place) {
    GameGUI::ShowButtonHelpMessage(text_key, place, false);
    GameState::SetPaused(false);
    GameControls::SetMoveEnabled(false);
}

void show_attack_help(std::string_view text_key) {
    GameLock::SetLocked(Feature::Attack, false);
    GameGUI::ShowAttackButton();
    show_fight_help(text_key, Place::Attack);
}

void unlock_block() {
    GameLock::SetLocked(Feature::Block, false);
    GameGUI::ShowBlockButton();
}

void hide_help(Place place) {
    GameGUI::HideHelpMessage();
    GameGUI::HideHelpMessageAttentionMark(place);
}

}  // namespace

void IntroTutorial::Start() {
    GameLock::SetAllBuildingLocked(true);
    GameGUI::HideHUD();
    TutorialBase::Start();
}

void IntroTutorial::Done() {
    PlayerProfile::SetGameIsNotNew();
    TutorialBase::Done();
}

void IntroTutorial::onSceneLoaded(SceneLoadType scene) {
    if (!is_dungeon(scene)) return ClearState();
    if (!isInit()) set_up();
}

void IntroTutorial::init() {
    stage = Stage::Knockdown;
    timer = 0;
    Level* const level = Level::Instance();
    if (!level || level->IsGenerationComplete())
        on_level_ready();
    else
        level->EventGenerationComplete().Connect(connections, [this] { on_level_ready(); });

    const auto on_window = [this](WindowEvent& event, WindowAction wanted, Stage in_stage, auto handler) {
        event.Connect(connections, [=, this](WindowAction action) {
            if (action == wanted && stage == in_stage) handler();
        });
    };
    on_window(GameGUI::EventItemMessageWindowAction(), WindowAction::Closed, Stage::TryOpenDoor, [this] {
        GameGUI::HideHelpMessageAttentionMark(Place::Collect);
        go_to_stage(Stage::FindLever);
    });
    on_window(GameGUI::EventChestWindowAction(), WindowAction::Opened, Stage::TakeLever,
              [] { GameGUI::ShowMarkedItemHelp("help_take_item"); });
    GameGUI::EventItemInfoOpen().Connect(connections, GameGUI::HideHelpMessage);  // it would block the panel
    on_window(GameGUI::EventMessageWindowAction(), WindowAction::Closed, Stage::End, [this] {
        if (Level* const ended = Level::Instance()) ended->OnLevelEnd();
        Done();
    });
    GameGUI::EventHelpMessageWindowAction().Connect(connections, [this](WindowAction action) {
        if (action == WindowAction::YesClicked) on_help_ok();
    });
    if (auto* const click = GameGUI::EventCollectButtonClick())
        click->Connect(connections, [] { hide_help(Place::Collect); });
    if (auto* const selection = ObjectSelector::EventSelectionChanged())
        selection->Connect(connections, [this](IInteractable* selected) { on_selection_changed(selected); });
    if (Player* const player = Player::Current()) {
        player->EventFastAttack().Connect(connections, [this] {
            if (stage == Stage::FastAttackHelp) enter_stage(Stage::PowerAttackHelp);
        });
        player->EventPowerAttack().Connect(connections, [this] { on_power_attack(); });
    }
    PlayerProfile::GamePlayer().PlayerInventory().EventInventoryChanged().Connect(
        connections, [this](std::shared_ptr<ItemData> item, InventoryStatus status) {
            if (status == InventoryStatus::ItemAdded && item && item->ItemType() == ItemType::Key)
                on_lever_taken();
        });
    GameGUI::SetItemInfoBackgroundTriggerActive(false);
}

void IntroTutorial::clearState() {
    quest_connection.DisconnectAll();
    lever_mark = nullptr;
    nearest_enemy = nullptr;
    left_arrow_is_shown = false;
    GameGUI::SetItemInfoBackgroundTriggerActive(true);
}

void IntroTutorial::on_level_ready() {
    door = find_tagged<InteractableObject>("IntroDoor");
    chest = find_tagged<Chest>("IntroChest");
    set_selectable(door, false);
    set_locked(chest, true);
    LevelEvents::EventEnter().Connect(connections, [this](std::string_view name) { on_level_trigger(name); });
    if (Player* const player = Player::Current()) {
        player->SetStartHidden(true, 0, false, 0);
        player->SetGodModeState(true);  // he has nothing to drink yet
    }
    timer = kKnockoutTime;
}

void IntroTutorial::go_to_stage(Stage next) {
    stage = next;
    timer = kTimeBetweenStages;
}

void IntroTutorial::enter_stage(Stage next) {
    stage = next;
    timer = 0;
    update_stage();
}

void IntroTutorial::update_stage() {
    switch (stage) {
        case Stage::Knockdown:
            if (Player* const player = Player::Current()) player->SetStartHidden(false, 0, false, 0);
            stage = Stage::WalkHelp;
            timer = kKnockoutToIdleTime;
            return;
        case Stage::WalkHelp:
            return show_stick_help("help_walk", GUITutorialMoveStick::Mode::Walk);
        case Stage::RunHelp:
            return show_stick_help("help_run", GUITutorialMoveStick::Mode::Run);
        case Stage::ShowHP:
            GameGUI::ShowHUD();
            return go_to_stage(Stage::StartWeaponQuest);
        case Stage::StartWeaponQuest:
            stage = Stage::GoToCollect;
            start_quest("find_weapon");
            AttentionMarkBase::SetMarkActive("club", true);
            GameLock::SetLocked(Feature::Collect, false);
            GameGUI::ShowCollectButton();
            return on_selection_changed(ObjectSelector::Current());  // he may stand at the club already
        case Stage::FastAttackHelp:
            return show_attack_help("help_fast_attack");
        case Stage::PowerAttackHelp:
            return show_attack_help("help_power_attack");
        case Stage::KillUndead:
            AIManager::SetCharacterGodMode(kFirstEnemyId, false);
            start_quest("kill_undead");
            return AttentionMarkBase::SetMarkActive("undead", true);
        case Stage::HelpOpenDoor:
            set_selectable(door, true);
            start_quest(kLeaveQuest);
            return GameGUI::ShowRightArrow();
        case Stage::FindLever:
            set_locked(chest, false);
            GameGUI::HideRightArrow();
            quest_connection.DisconnectAll();
            QuestManager::DoneQuest(kLeaveQuest);
            start_quest("find_lever");
            AttentionMarkBase::SetMarkActive("lever", true);
            if (const AttentionMarkBase* const mark = AttentionMarkBase::GetMark("lever"))
                lever_mark = mark->Object();
            return on_selection_changed(ObjectSelector::Current());  // he may stand at the chest already
        case Stage::Leave:
            stage = Stage::HelpBlockShow;
            start_quest(kLeaveQuest);
            return GameGUI::ShowRightArrow();
        default:
            return;  // events lead on from the others
    }
}

void IntroTutorial::start_quest(std::string_view name) {
    quest_connection.DisconnectAll();
    QuestManager::StartAndAwait(name, quest_connection, [this] { on_quest_done(); });
}

void IntroTutorial::Update() {
    const Player* const player = Player::Current();
    if (!isInit() || !player) return;
    if (player->IsDead()) {
        // The level begins anew, behind windows that a bubble would block.
        tear_down();
        return GameGUI::HideHelpMessage();
    }
    if (!IsHeroPlaying()) return;
    update_arrows(player->Position());
    if (stage == Stage::HelpBlockShow && player->IsBlocking()) on_block();
    if (stage == Stage::HelpBattleShow) update_battle_help(player->Position());
    if (timer > 0 && (timer -= engine::Clock::Delta()) <= 0) update_stage();
}

/// The left one leads to the lever while that is out of sight, the right one to the door and on from there.
void IntroTutorial::update_arrows(Vec3 hero) {
    Vec3 way = engine::kForward;
    if (lever_mark)
        way = lever_mark->Position() - hero;
    else if (door && hero.z < door->Position().z)
        way += door->Position() - hero;
    GameGUI::AimArrows({way.x, way.z});

    const bool is_wanted = lever_mark && !UtilsMath::IsWorldPointAtScreen(lever_mark->Position());
    if (is_wanted == left_arrow_is_shown) return;
    left_arrow_is_shown = is_wanted;
    is_wanted ? GameGUI::ShowLeftArrow() : GameGUI::HideLeftArrow();
}

void IntroTutorial::update_battle_help(Vec3 hero) {
    if (!nearest_enemy || nearest_enemy->IsDead())
        nearest_enemy =
            AIManager::GetNearestEnemy(hero, kEnemySearchRadius, AIManager::FindEnemyMode::AtScreen);
    if (!nearest_enemy || glm::distance(nearest_enemy->Position(), hero) >= kBattleHelpDistance) return;
    GameGUI::ShowHelpMessage("help_battle");
    stage = Stage::KillEverybody;
}

/// A bubble that asks for a deed has the button only when the deed can't be done. It then counts as done.
void IntroTutorial::on_help_ok() {
    switch (stage) {
        case Stage::WalkHelp:
            return enter_stage(Stage::RunHelp);
        case Stage::RunHelp:
            if (auto* const stick = GUITutorialMoveStick::Instance()) stick->Hide();
            go_to_stage(Stage::ShowHP);
            return GameGUI::HideHelpMessage();
        case Stage::CollectWeapon:
        case Stage::TryOpenDoor:
        case Stage::TakeLever:
            hide_help(Place::Collect);
            ObjectSelector::StartInteraction();
            return;
        case Stage::FastAttackHelp:
            return enter_stage(Stage::PowerAttackHelp);
        case Stage::PowerAttackHelp:
            return on_power_attack();
        case Stage::HelpBlockShow:
            return on_block();
        default:
            return GameGUI::HideHelpMessage();
    }
}

void IntroTutorial::on_level_trigger(std::string_view name) {
    if (stage == Stage::GoToCollect && name == "club_trigger") {
        stage = Stage::CollectWeaponHelp;
        GameGUI::ShowHelpMessage("help_go_collect");
    }
    if (stage == Stage::HelpBlockShow && name == "after_zaval_trigger") {
        unlock_block();
        show_fight_help("help_block", Place::Block);
    }
}

void IntroTutorial::on_selection_changed(const IInteractable* selected) {
    const auto point_to_collect = [this](std::string_view text_key, Stage next) {
        stage = next;
        GameGUI::ShowButtonHelpMessage(text_key, Place::Collect, false);
    };
    if (!selected || (selected == chest.Get() && chest->IsLocked())) return;
    if (stage == Stage::GoToCollect || stage == Stage::CollectWeaponHelp)
        point_to_collect("help_collect", Stage::CollectWeapon);
    else if (stage == Stage::HelpOpenDoor && selected == door.Get())
        point_to_collect("help_open_door", Stage::TryOpenDoor);
    else if (stage == Stage::FindLever && selected == chest.Get())
        point_to_collect("help_open_chest", Stage::TakeLever);
}

void IntroTutorial::on_quest_done() {
    quest_connection.DisconnectAll();
    if (stage <= Stage::CollectWeapon) {
        AttentionMarkBase::SetMarkActive("club", false);
        AIManager::SetCharacterGodMode(kFirstEnemyId, true);  // he must outlast the lesson
        go_to_stage(Stage::FastAttackHelp);
    } else if (stage == Stage::KillUndead) {
        AttentionMarkBase::SetMarkActive("undead", false);
        GameGUI::HideHelpMessageAttentionMark(Place::Attack);
        go_to_stage(Stage::HelpOpenDoor);
    } else if (stage == Stage::TakeLever) {
        go_to_stage(Stage::Leave);
    } else if (stage >= Stage::HelpBlockShow) {
        // He may have come through without ever blocking.
        unlock_block();
        GameControls::SetMoveEnabled(true);
        GameGUI::HideRightArrow();
        stage = Stage::End;
        GameGUI::ShowMessage("end_intro_text", true);
    }
}

void IntroTutorial::on_power_attack() {
    if (stage != Stage::PowerAttackHelp) return;
    hide_help(Place::Attack);
    GameControls::SetMoveEnabled(true);
    go_to_stage(Stage::KillUndead);
}

void IntroTutorial::on_block() {
    hide_help(Place::Block);
    GameControls::SetMoveEnabled(true);
    stage = Stage::HelpBattleShow;
}

void IntroTutorial::on_lever_taken() {
    // The quest may have heard of it first.
    if (stage != Stage::TakeLever && stage != Stage::Leave) return;
    AttentionMarkBase::SetMarkActive("lever", false);
    hide_help(Place::Collect);
    lever_mark = nullptr;
}

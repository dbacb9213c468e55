#pragma once

#include <string_view>

#include "core/engine_types.h"
#include "engine/scene/scene_object.h"
#include "town/tutorials/tutorial_base.h"

class CharacterBase;
class Chest;
class IInteractable;
class InteractableObject;

/// The cellar: the hero wakes, and learns to walk, run, collect, strike, open and block by doing it. It
/// begins with everything locked and ends the level. Its stage isn't saved; each start is from the beginning.
class IntroTutorial : public TutorialBase {
public:
    IntroTutorial() : TutorialBase(TutorialType::Intro) {}

    void Start() override;
    void Update() override;
    void Done() override;

private:
    /// In the order in which they come.
    enum class Stage {
        Knockdown,
        WalkHelp,
        RunHelp,
        ShowHP,
        StartWeaponQuest,
        GoToCollect,
        CollectWeaponHelp,
        CollectWeapon,
        FastAttackHelp,
        PowerAttackHelp,
        KillUndead,
        HelpOpenDoor,
        TryOpenDoor,
        FindLever,
        TakeLever,
        Leave,
        HelpBlockShow,
        HelpBattleShow,
        KillEverybody,
        End,
    };

    void onSceneLoaded(SceneLoadType scene) override;
    void init() override;
    void clearState() override;
    void on_level_ready();

    /// Its entry follows after a moment, or at once.
    void go_to_stage(Stage next);
    void enter_stage(Stage next);
    void update_stage();
    void start_quest(std::string_view name);

    void update_arrows(Vec3 hero);
    void update_battle_help(Vec3 hero);

    void on_help_ok();
    void on_level_trigger(std::string_view name);
    void on_selection_changed(const IInteractable* selected);
    void on_quest_done();
    void on_power_attack();
    void on_block();
    void on_lever_taken();

    Stage stage = Stage::Knockdown;
    float timer = 0;  // seconds until the stage's entry; runs while above 0
    engine::Ref<InteractableObject> door;
    engine::Ref<Chest> chest;
    engine::Ref<engine::SceneObject> lever_mark;  // while the arrow is to point to it
    bool left_arrow_is_shown = false;
    engine::Ref<CharacterBase> nearest_enemy;
    GameEvent::EventConnections quest_connection;
};

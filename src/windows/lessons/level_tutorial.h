#pragma once

#include <cstdint>
#include <string_view>

#include "town/tutorials/tutorial_base.h"
#include "windows/lessons/potion_tutorial_part.h"

/// The first dungeon: bubbles tell of winning and dying, chests, the shrine and its cards, and at the gate
/// comes the lesson about potions. It is done when the level is won.
class LevelTutorial : public TutorialBase {
public:
    LevelTutorial() : TutorialBase(TutorialType::Level) {}

    void Start() override;
    void Update() override;
    void Done() override;
    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;

private:
    /// The numbers are those in the save game. Triggers may skip stages.
    enum class Stage : std::uint16_t {
        Intro,
        Chest = 2,
        Shrine,
        ShrineActivated,
        Cards,
        PotionTutorial,
        Buff,
        ToEnd
    };

    void onSceneLoaded(SceneLoadType scene) override;
    void init() override;
    void clearState() override;

    Stage saved_stage() const;
    void show_next_message();
    void on_help_ok();
    void on_level_trigger(std::string_view name);
    void on_shrine_activated();

    Stage stage = Stage::Intro;
    int message_index = 0;   // of the next bubble in a row of them
    float timer = 0;         // seconds since the lesson about potions
    bool owes_card = false;  // its cards lie before him
    PotionTutorialPart potion_tutorial;
    GameEvent::EventConnections shrine_connection;
};

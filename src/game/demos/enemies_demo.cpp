#include "game/demos/enemies_demo.h"

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "characters/character_base.h"
#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/ground/ground.h"
#include "engine/templates/fields.h"
#include "gui/hud/gui_popup_message_controller.h"
#include "save/save_blocks.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

constexpr float kMessageTime = 3;

}  // namespace

void EnemiesDemo::PlayerDied() {
    ++num_deaths;
    GuiPopupMessageController::Show("demo.lost", kMessageTime);
    showEndWindowLater();
}

void EnemiesDemo::OnLevelEnd() {
    is_won = true;
    GuiPopupMessageController::Show("demo.won", kMessageTime);
    SoundManager::PlaySound("win");
}

void EnemiesDemo::Describe(engine::Fields& fields) {
    TestLevel::Describe(fields);
    lent.Describe(fields);
    fields("ground", ground);
    fields("lastEnemy", lastEnemy);
    fields("mapFrom", mapFrom);
    fields("mapTo", mapTo);
}

void EnemiesDemo::Created() {
    PlayerProfile::KeepFileUntouched();
    TestLevel::Created();
    AIManager::EventCharacterCreated().Connect(connections, [this](AIBase* ai) {
        if (ai->InfoId() != lastEnemy) return;
        ai->CurrentCharacter()->GetEvent(CharacterCallback::Die).Connect(connections, [this] {
            OnLevelEnd();
        });
    });
}

void EnemiesDemo::loadPlayer() {
    for (const TutorialType lesson : {TutorialType::Intro, TutorialType::Level, TutorialType::Potion})
        TutorialManager::DoneTutorial(lesson);
    lent.Lend();
}

void EnemiesDemo::loadRun() {
    ground->Build();
    TestLevel::loadRun();
}

void EnemiesDemo::showEndWindow() {
    PlayerProfile::GamePlayer().Resurrect();
    lent.RefillPotions();
}

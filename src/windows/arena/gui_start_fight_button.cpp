#include "windows/arena/gui_start_fight_button.h"

#include <string>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUIStartFightButton::Show() {
    using enum ArenaManager::FightDifficulty;
    using GUIParts::Translated;
    GUIInteractableButton::Show();

    GUIParts::SetActive(levelText, difficulty == Competition);
    GUIParts::SetText(levelText,
                      Translated("level") + " " + std::to_string(ArenaManager::GetCurrentCompetitionLevel()));

    const std::int32_t attempts = ArenaManager::GetCurrentAttempts(difficulty);
    GUIParts::SetText(attemptsText, Translated("arena.info.attempts") + ": " + std::to_string(attempts) +
                                        "/" + std::to_string(ArenaManager::GetMaxAttempts(difficulty)));
    GUIParts::SetActive(spentShade, attempts <= 0);

    const bool shows_bet = attempts > 0 && difficulty != Warmup;
    const Reward bet = ArenaManager::GetFightBet(difficulty);
    GUIParts::SetActive(currencyObject, shows_bet);
    GUIParts::SetActive(betText, shows_bet);
    GUIParts::SetText(betText, std::to_string(bet.Gold != 0 ? bet.Gold : bet.Diamonds));
}

void GUIStartFightButton::SetDisabled(bool disabled) {
    GUIInteractableButton::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, infoButton);
}

void GUIStartFightButton::Describe(engine::Fields& fields) {
    GUIInteractableButton::Describe(fields);
    fields("difficulty", difficulty);
    fields("currencyObject", currencyObject);
    fields("betText", betText);
    fields("levelText", levelText);
    fields("attemptsText", attemptsText);
    fields("infoButton", infoButton);
    fields("spentShade", spentShade);
}

void GUIStartFightButton::Created() {
    GUIInteractableButton::Created();
    if (infoButton)
        infoButton->Clicked().Connect(connections, [this] { GameGUIBase::ShowFightInfoWindow(difficulty); });
}

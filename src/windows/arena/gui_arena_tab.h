#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/interface/image.h"
#include "gui/widgets/gui_question.h"
#include "windows/arena/gui_start_fight_button.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The three kinds of fight to choose from, and new attempts for a film or for diamonds.
class GUIArenaTab : public GUIBuildingTab {
public:
    void Show() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void show_attempts();
    void show_refresh_icon();
    void show_time();
    static void show_message(std::string_view text_key);

    bool takes_orders() const;
    void on_fight_click(ArenaManager::FightDifficulty difficulty);
    void show_bet(const Reward& bet);
    void load_arena();

    static bool is_refresh_free();
    void on_refresh_click();
    static void buy_refresh();

    engine::Ref<GUIStartFightButton> warmupButton, competitionButton, unequalButton;
    engine::Asset<engine::Sprite> adsSprite, diamondsSprite;
    engine::Ref<engine::Image> refreshIcon;
    std::string refreshTimeTextKey;
    engine::Ref<engine::Text> refreshText;
    engine::Ref<GUIInteractableButton> refreshButton;

    std::int64_t last_update_time = 0;  // the ticks that the text shows
    double shown_at = 0;                // real time
    bool is_fight_chosen = false;       // since it was shown
    GUIQuestion refresh_confirmation;
    GameEvent::EventConnections reward_message_connection;
};

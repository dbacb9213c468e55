#pragma once

#include <cstdint>
#include <vector>

#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "rules/balance/difficulty_manager.h"

class LevelData;

/// The panel beside a point of the world map: how hard its level is for the hero, and the button that starts
/// it.
class GUIMapLevelWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(LevelData& shown_level, std::uint16_t map_point_id, bool on_the_left, GUIWindow* parent_window);

    void Describe(engine::Fields& fields) override;

private:
    struct DifficultyColorParams {
        LevelDifficulty Difficulty = LevelDifficulty::Unknown;
        ::Color Color;

        void Describe(engine::Fields& fields);
    };

    Color color_of(LevelDifficulty difficulty) const;
    void show_experience(const DifficultyManager::DifficultyParameters& difficulty);
    void go();

    engine::Ref<engine::Rectangle> windowRect;
    float leftXPosition = -250;  // on the right it is mirrored
    engine::Ref<engine::Text> titleText, difficultyTitle, difficultyText, recommendedLevelTitle,
        recommendedLevelText, infoText;
    engine::Ref<engine::Image> icon;
    Color moreExpColor{0, 1, 0, 1}, lessExpColor{1, 0, 0, 1};
    std::vector<DifficultyColorParams> difficultyColors;
    engine::Ref<GUIInteractableButton> goButton;
    engine::Ref<GUITripleStateButton> closeButton;

    LevelData* level = nullptr;
    std::uint16_t map_level_id = 0;
};

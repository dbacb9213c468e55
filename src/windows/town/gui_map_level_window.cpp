#include "windows/town/gui_map_level_window.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "characters/game_player.h"
#include "core/texts/colored.h"
#include "engine/base/numbers.h"
#include "engine/scene/scene.h"
#include "gui/widgets/gui_parts.h"
#include "levels/map/level_data.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "windows/town/buildings/gui_work_tabs.h"

namespace {

bool has_captain_mission_for_hero() {
    if (GameLock::GetBuildingMainTabLocked(BuildingType::Watchtower)) return false;
    const auto missions = engine::Scene::FindAll<GUITownWarriorsMission>(engine::Inactive::Included);
    return std::ranges::any_of(missions, &GUITownWarriorsMission::IsForHero);
}

}  // namespace

void GUIMapLevelWindow::DifficultyColorParams::Describe(engine::Fields& fields) {
    fields("Difficulty", Difficulty);
    fields("Color", Color);
}

void GUIMapLevelWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("windowRect", windowRect);
    fields("leftXPosition", leftXPosition);
    fields("titleText", titleText);
    fields("icon", icon);
    fields("difficultyTitle", difficultyTitle);
    fields("difficultyText", difficultyText);
    fields("recommendedLevelTitle", recommendedLevelTitle);
    fields("recommendedLevelText", recommendedLevelText);
    fields("infoText", infoText);
    fields("moreExpColor", moreExpColor);
    fields("lessExpColor", lessExpColor);
    fields("difficultyColors", difficultyColors);
    fields("goButton", goButton);
    fields.Optional("closeButton", closeButton);
}

void GUIMapLevelWindow::Init() {
    GUIWindow::Init();
    on_click(goButton, [this] { go(); });
    on_click(closeButton, [this] { HideIfOpen(); });
}

void GUIMapLevelWindow::Show(LevelData& shown_level, std::uint16_t map_point_id, bool on_the_left,
                             GUIWindow* parent_window) {
    Show(parent_window);
    level = &shown_level;
    map_level_id = map_point_id;
    if (windowRect)
        windowRect->SetAnchoredPosition(
            {on_the_left ? leftXPosition : -leftXPosition, windowRect->AnchoredPosition().y});
    GUIParts::SetText(titleText, level->Info().Title());
    GUIParts::SetSprite(icon, level->Info().Icon());
    GUIParts::SetShown(goButton, true);

    const auto difficulty = DifficultyManager::GetDifficultyParameters(
        PlayerProfile::GamePlayer().PlayerStats().Level(), level->RecommendedLevel());
    const Color color = color_of(difficulty.Difficulty);
    GUIParts::SetTextKey(difficultyTitle, "difficulty");
    GUIParts::SetText(difficultyText, GUIParts::Translated(difficulty.LocalizationKey), color);
    GUIParts::SetTextKey(recommendedLevelTitle, "recommended_level");
    GUIParts::SetText(recommendedLevelText, std::to_string(level->RecommendedLevel()), color);
    show_experience(difficulty);
}

Color GUIMapLevelWindow::color_of(LevelDifficulty difficulty) const {
    const auto entry = std::ranges::find(difficultyColors, difficulty, &DifficultyColorParams::Difficulty);
    return entry != difficultyColors.end() ? entry->Color : Color{0.5f, 0.5f, 0.5f, 1};
}

void GUIMapLevelWindow::show_experience(const DifficultyManager::DifficultyParameters& difficulty) {
    const float multiplier = difficulty.ExpMultiplier;
    GUIParts::SetActive(infoText, multiplier != 1);
    if (multiplier == 1) return;
    const bool is_more = multiplier > 1;
    const int percent = engine::ToInteger<int>(std::nearbyint((multiplier - 1) * 100)).value_or(0);
    const std::string amount = (is_more ? "+" : "") + std::to_string(percent) + "%";
    std::string text = GUIParts::Translated(is_more ? "more_exp_info" : "less_exp_info") + "\n" +
                       GUIParts::Translated("exp") + ": " +
                       Colored(is_more ? moreExpColor : lessExpColor, amount);
    if (difficulty.Difficulty == LevelDifficulty::Child && has_captain_mission_for_hero())
        text += "\n" + GUIParts::Translated("less_exp_info_missions");
    GUIParts::SetText(infoText, text);
}

void GUIMapLevelWindow::go() {
    if (!level || !IsOpen() || GameState::IsLeavingScene()) return;
    level->SetMapLevelId(map_level_id);
    GameFlow::LoadLevel(level);
}

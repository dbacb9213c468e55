/*
 * Shows one of the hero's stats and lets a free point go to it; a second component explains his
 * load. Handlers on the buttons are connected once at creation, while those on the hero are
 * connected at each enabling, in a set of their own that disabling clears. A click on the plus
 * redraws nothing itself: the number and the button follow the hero's events.
 */
#include "gui/widgets/panels/gui_player_stat.h"

#include <array>

#include "characters/game_player.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"

namespace {

/// By PlayerStatType.
constexpr std::array<std::string_view, 4> kDescriptionKeys{"strength_description", "constitution_description",
                                                           "agility_description", "intelligence_description"};
/// By OverweightStatus. The key of each title ends in "_title".
constexpr std::array<std::string_view, 6> kWeightKeys{"good_weight",      "normal_weight",
                                                      "light_overweight", "medium_overweight",
                                                      "norun_overweight", "nomove_overweight"};

// Looked up at each call, so a handler that runs later asks the player whom the profile has then.
PlayerStats& stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

}  // namespace

void GUIPlayerStat::Describe(engine::Fields& fields) {
    fields("statType", statType);
    fields("showBaseValueOnly", showBaseValueOnly);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields.Optional("title", title);
    fields("valueText", valueText);
    fields.Optional("infoButton", infoButton);
    fields.Optional("plusTrigger", plusTrigger);
    fields.Optional("pressedImage", pressedImage);
    fields.Optional("plusAnimation", plusAnimation);
    fields("changeValueAnimation", changeValueAnimation);
}

void GUIPlayerStat::SetCanImprove(bool can) {
    // Stored as well as applied, since enabling and each change of points work out the button
    // again from it.
    can_improve = can;
    update_plus_button();
}

void GUIPlayerStat::Created() {
    if (infoButton)
        infoButton->Clicked().Connect(connections, [this] {
            // The stat's number is the index, so the table must keep the enum's order. A number
            // past its four entries makes at() throw.
            GameGUIBase::ShowBigMessage(kDescriptionKeys.at(static_cast<std::size_t>(statType)), true);
        });
    if (!plusTrigger) return;
    plusTrigger->Clicked().Connect(connections, [this] { stats().PointToStat(statType); });
    // The picture only answers to the plus, so it is looked at after the plus is known to exist.
    if (!pressedImage) return;
    plusTrigger->Pressed().Connect(connections, [this] { pressedImage->SetEnabled(false); });
    plusTrigger->Released().Connect(connections, [this] { pressedImage->SetEnabled(true); });
}

void GUIPlayerStat::Enabled() {
    if (!titleLocalizationKey.empty()) GUIParts::SetTextKey(title, titleLocalizationKey);
    // The result is ignored, so opening the panel does not play the animation for a change.
    update_value();
    const auto on_change = [this] {
        if (update_value()) changeValueAnimation.Play();
    };
    // The event follows what is shown: the base value has one for each stat, while the full value
    // is checked after every recalculation of effects.
    if (showBaseValueOnly)
        stats().GetEventBaseValueStat(statType).Connect(player_connections, on_change);
    else
        PlayerProfile::GamePlayer().PlayerEffectsManager().EventEffectsRecalculeted().Connect(
            player_connections, on_change);
    if (!plusTrigger) return;
    update_plus_button();
    // Points spent on another stat can use up the last one, and this button must go as well.
    stats().EventStatPointsChanged().Connect(player_connections, [this] { update_plus_button(); });
    plusAnimation.SetLooped(true);
    plusAnimation.Play();
}

void GUIPlayerStat::Disabled() {
    plusAnimation.Stop();
    player_connections.DisconnectAll();
}

void GUIPlayerStat::Update() {
    plusAnimation.Update();
    changeValueAnimation.Update();
}

bool GUIPlayerStat::update_value() {
    const std::string value =
        std::to_string(showBaseValueOnly ? stats().GetStatBase(statType) : stats().GetStat(statType));
    // A missing text also answers false, so nothing is animated for it.
    if (!valueText || valueText->Content() == value) return false;
    valueText->SetContent(value);
    return true;
}

void GUIPlayerStat::update_plus_button() {
    // All three must hold: with 2 free points outside the town the button stays hidden.
    GUIParts::SetActive(plusTrigger, can_improve && Level::IsTown() && stats().StatPoints() != 0);
}

void GUIWeight::Describe(engine::Fields& fields) {
    fields("eventTrigger", eventTrigger);
}

void GUIWeight::Created() {
    if (!eventTrigger) return;
    eventTrigger->Clicked().Connect(connections, [] {
        const auto status = static_cast<std::size_t>(PlayerProfile::GamePlayer().OverweightStatus());
        // A status past the six keys shows no message and reads nothing beyond the table.
        if (status >= kWeightKeys.size()) return;
        // Status 2, for example, gives the title key light_overweight_title and the text key
        // light_overweight.
        GameGUIBase::ShowTitledMessage(std::string(kWeightKeys[status]) + "_title", kWeightKeys[status],
                                       false);
    });
}

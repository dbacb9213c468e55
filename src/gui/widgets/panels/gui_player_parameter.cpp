/*
 * Turns one parameter of the hero into text and checks it again whenever his effects are
 * recalculated. Enabling draws the value without animation and then subscribes; a later
 * recalculation plays the animation only if the text has changed.
 */
#include "gui/widgets/panels/gui_player_parameter.h"

#include <cmath>

#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "engine/base/numbers.h"
#include "gui/widgets/gui_parts.h"
#include "items/equipment/hand_item_info.h"

namespace {

// Attack joins both ends of the weapon's range before the bonus for the weapon's type is applied:
// attack 5 with a weapon of 10 to 20 gives 15 and 25, and then each is raised.
std::string damage_text(const PlayerStats& stats, const HandItemData& weapon) {
    const std::uint64_t attack = stats.GetUlongParameterValue(CharacterParameterType::Attack);
    const float bonus = stats.WeaponDamageBonus(weapon.HandItemInfo().WeaponType());
    const RangeUlong damage = weapon.HandItemParameters().damage;
    const auto with = [=](std::uint64_t blow) {
        return std::to_string(UtilsMath::AddPercentToUlong(Amounts::Add(attack, blow), bonus));
    };
    return with(damage.Min) + "-" + with(damage.Max);
}

std::string value_text(CharacterParameterType type) {
    GamePlayer& player = PlayerProfile::GamePlayer();
    const PlayerStats& stats = player.PlayerStats();
    if (stats.GetParameterValueType(type) == CharacterParameterValueType::Float) {
        // Rounded, not cut: 0.256 shows as 26. A number that cannot become an integer shows as 0.
        const float percent = std::nearbyint(stats.GetFloatParameterValue(type) * 100);
        return std::to_string(engine::ToInteger<std::int64_t>(percent).value_or(0));
    }
    // An empty hand, or an item of another kind, gives null here, and attack then shows as a plain
    // total.
    const auto* weapon = dynamic_cast<const HandItemData*>(player.PlayerInventory().RightHandItem().get());
    if (type == CharacterParameterType::Attack && weapon) return damage_text(stats, *weapon);
    return std::to_string(stats.GetTotalUlongParameterValue(type));
}

}  // namespace

void GUIPlayerParameter::Describe(engine::Fields& fields) {
    fields("parameterType", parameterType);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields.Optional("title", title);
    fields("valueSign", valueSign);
    fields("valueText", valueText);
    fields("changeValueAnimation", changeValueAnimation);
}

void GUIPlayerParameter::Enabled() {
    if (!titleLocalizationKey.empty()) GUIParts::SetTextKey(title, titleLocalizationKey);
    GamePlayer& player = PlayerProfile::GamePlayer();
    // A yes-or-no parameter has no number to show, so it gets neither a value nor a subscription.
    if (player.PlayerStats().GetParameterValueType(parameterType) == CharacterParameterValueType::Bool)
        return;
    recalculate();
    player.PlayerEffectsManager().EventEffectsRecalculeted().Connect(connections, [this] {
        if (recalculate()) changeValueAnimation.Play();
    });
}

bool GUIPlayerParameter::recalculate() {
    const std::string value = valueSign + value_text(parameterType);
    // Texts are compared, not numbers, so a change that rounding hides plays no animation.
    if (!valueText || valueText->Content() == value) return false;
    valueText->SetContent(value);
    return true;
}

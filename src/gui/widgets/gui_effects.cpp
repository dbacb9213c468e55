/*
 * Shows the effects of an item as lines of coloured text, each with an optional image for the time
 * left. `SetEffects` fills the container with lines and gives each its effect; the line keeps a
 * shared pointer to it, from which `Update` refreshes the time image. Whether a line acts is set
 * separately by index, as a fade or at once.
 */
#include "gui/widgets/gui_effects.h"

#include "characters/effects/effect_data_list.h"
#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"

namespace {

Color color_of(const CharacterEffectData& effect) {
    // Forge comes first: a magic effect from the forge still gets the forge colour.
    if (effect.IsForgeEffect()) return GameGUIBase::ForgeEffectTextColor();
    const bool is_magic = effect.MagicType() == CharacterEffectData::EffectMagicType::Magic;
    return is_magic ? GameGUIBase::MagicEffectTextColor() : GameGUIBase::NormalEffectTextColor();
}

}  // namespace

// The pointer must not be null where the line has an image or a text, as both read from it.
void GUICharacterEffect::SetEffect(std::shared_ptr<CharacterEffectData> shown) {
    effect = std::move(shown);
    if (timeImage) timeImage->SetFillAmount(effect->TimePercent());
    if (!effectText) return;
    effectText->SetContent(effect->Description());
    effectText->SetColor(color_of(*effect));
}

void GUICharacterEffect::SetActive(bool active, bool force) {
    if (!force) return active ? activeAnimation.Play() : activeAnimation.PlayReverse();
    // Stopped first, so that a fade under way doesn't carry on from the value set below.
    activeAnimation.Stop();
    active ? activeAnimation.ToEndValue() : activeAnimation.ToStartValue();
}

void GUICharacterEffect::Describe(engine::Fields& fields) {
    fields("effectText", effectText);
    fields.Optional("timeImage", timeImage);
    fields("activeAnimation", activeAnimation);
}

void GUICharacterEffect::Update() {
    activeAnimation.Update();
    // Only a timed effect needs its image refreshed each frame; for others the value from
    // `SetEffect` stands.
    if (timeImage && effect && effect->Kind() == CharacterEffectInfo::EffectKind::Timed)
        timeImage->SetFillAmount(effect->TimePercent());
}

void GUIEffects::SetEffects(const EffectDataList* effects) {
    // A null list counts as empty.
    const auto count = static_cast<std::size_t>(effects ? effects->NumEffects() : 0);
    if (effectsTitle) {
        effectsTitle->Object().SetActive(count > 0);
        effectsTitle->SetContent(Localization::Translated("effects") + ":");
    }
    if (!effectsContainer) return;
    effectsContainer->SetActive(count > 0);
    // The old lines stay in `gui_effects`, hidden with their container, and are used again by the
    // next list.
    if (count == 0) return;

    GUIParts::FillContainer(effectsContainer, effectPrefab, gui_effects, count,
                            [&](GUICharacterEffect& line, std::size_t index) {
                                line.SetEffect(effects->GetEffect(static_cast<std::int32_t>(index)));
                            });
}

void GUIEffects::SetEffectActive(std::int32_t index, bool active, bool force) {
    // A negative index turns into a huge unsigned number, so -1 fails the bounds check like any
    // index past the end.
    const auto at = static_cast<std::size_t>(index);
    if (at < gui_effects.size() && gui_effects[at]) gui_effects[at]->SetActive(active, force);
}

void GUIEffects::Describe(engine::Fields& fields) {
    fields("effectsContainer", effectsContainer);
    fields.Optional("effectsTitle", effectsTitle);
    fields("effectPrefab", effectPrefab);
}

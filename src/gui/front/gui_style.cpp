#include "gui/front/gui_style.h"

#include <algorithm>

#include "engine/templates/fields.h"
#include "rules/balance/game_variables.h"

namespace {
engine::Ref<GUIStyle> current;
}  // namespace

void GUICurrencySettings::Describe(engine::Fields& fields) {
    fields("sprite", sprite);
    fields("color", color);
}

void GUIStyle::Describe(engine::Fields& fields) {
    fields("windowSound", windowSound);
    fields("goodColor", goodColor);
    fields("badColor", badColor);
    fields("normalEffectTextColor", normalEffectTextColor);
    fields("magicEffectTextColor", magicEffectTextColor);
    fields("forgeEffectTextColor", forgeEffectTextColor);
    fields("commonQualityTextColor", commonQualityTextColor);
    fields("goodQualityTextColor", goodQualityTextColor);
    fields("rareQualityTextColor", rareQualityTextColor);
    fields("legendaryQualityTextColor", legendaryQualityTextColor);
    fields("epicQualityTextColor", epicQualityTextColor);
    fields("lowLevelItemTooltipColor", lowLevelItemTooltipColor);
    fields("fitLevelItemTooltipColor", fitLevelItemTooltipColor);
    fields("highLevelItemTooltipColor", highLevelItemTooltipColor);
    fields("currencySettings", currencySettings);
    fields("gemStarsColors", gemStarsColors);
}

const GUIStyle& GUIStyle::Current() {
    static const GUIStyle plain;
    return current ? *current : plain;
}

void GUIStyle::SetCurrent(GUIStyle* style) {
    current = style;
}

Color GameGUIBase::GoodColor() {
    return GUIStyle::Current().goodColor;
}

Color GameGUIBase::BadColor() {
    return GUIStyle::Current().badColor;
}

Color GameGUIBase::NormalEffectTextColor() {
    return GUIStyle::Current().normalEffectTextColor;
}

Color GameGUIBase::MagicEffectTextColor() {
    return GUIStyle::Current().magicEffectTextColor;
}

Color GameGUIBase::ForgeEffectTextColor() {
    return GUIStyle::Current().forgeEffectTextColor;
}

Color GameGUIBase::LowLevelItemTooltipColor() {
    return GUIStyle::Current().lowLevelItemTooltipColor;
}

Color GameGUIBase::FitLevelItemTooltipColor() {
    return GUIStyle::Current().fitLevelItemTooltipColor;
}

Color GameGUIBase::HighLevelItemTooltipColor() {
    return GUIStyle::Current().highLevelItemTooltipColor;
}

Color GameGUIBase::GetItemQualityColor(ItemQuality quality) {
    const Color white{1, 1, 1, 1};
    if (!current) return white;
    switch (quality) {
        case ItemQuality::Common:
            return current->commonQualityTextColor;
        case ItemQuality::Good:
            return current->goodQualityTextColor;
        case ItemQuality::Rare:
            return current->rareQualityTextColor;
        case ItemQuality::Legendary:
            return current->legendaryQualityTextColor;
        case ItemQuality::Epic:
            return current->epicQualityTextColor;
    }
    return white;
}

Color GameGUIBase::GetStarsColor(std::uint64_t level) {
    const std::vector<Color>& colors = GUIStyle::Current().gemStarsColors;
    if (colors.empty()) return {0.5f, 0.5f, 0.5f, 1};
    const auto stars = static_cast<std::uint64_t>(GameVariables::Item.GemStarsCount);
    if (stars == 0 || level < stars + 2) return colors.front();
    return colors[std::min<std::uint64_t>(colors.size() - 1, (level - 2) / stars)];
}

std::int32_t GameGUIBase::NumGemStarsColors() {
    return static_cast<std::int32_t>(GUIStyle::Current().gemStarsColors.size());
}

GUICurrencySettings GameGUIBase::GetGUICurrencySettings(CurrencyType currency) {
    const auto& all = GUIStyle::Current().currencySettings;
    const auto index = static_cast<std::size_t>(currency);
    return index < all.size() ? all[index] : GUICurrencySettings{};
}

void GameGUIBase::PlayWindowSound() {
    if (current) SoundManager::PlaySound(current->windowSound);
}

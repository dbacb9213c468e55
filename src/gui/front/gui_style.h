#pragma once

#include <vector>

#include "core/sound/sound_manager.h"
#include "gui/front/game_gui_base.h"

/// The colours and the sound that all windows share. It stands beside the window manager; everybody asks the
/// front.
class GUIStyle : public engine::Component {
public:
    SoundId windowSound;
    Color goodColor{0, 1, 0, 1}, badColor{1, 0, 0, 1};
    Color normalEffectTextColor{0.5f, 0.5f, 0.5f, 1};
    Color magicEffectTextColor{0, 0, 1, 1};
    Color forgeEffectTextColor{1, 0, 0, 1};
    Color commonQualityTextColor{1, 1, 1, 1};
    Color goodQualityTextColor{0, 1, 0, 1};
    Color rareQualityTextColor{0, 0, 1, 1};
    Color legendaryQualityTextColor{1, 0.92156863f, 0.015686275f, 1};
    Color epicQualityTextColor{1, 0, 1, 1};
    // Of items far below, near and above the player's level.
    Color lowLevelItemTooltipColor{0.5f, 0.5f, 0.5f, 1};
    Color fitLevelItemTooltipColor{0, 1, 0, 1};
    Color highLevelItemTooltipColor{1, 0, 0, 1};
    std::vector<GUICurrencySettings> currencySettings;  // by CurrencyType
    std::vector<Color> gemStarsColors;

    void Describe(engine::Fields& fields) override;
    /// That of the scene's interface, or the start values.
    static const GUIStyle& Current();
    /// From now on, and for as long as it lives. Null is none.
    static void SetCurrent(GUIStyle* style);
};

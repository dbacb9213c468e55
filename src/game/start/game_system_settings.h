#pragma once

#include <string>
#include <vector>

#include "core/sound/sound_settings.h"
#include "core/texts/localization.h"
#include "services/service_settings.h"

/// The settings "GameSystem" at the root of the content.
struct GameSystemSettings {
    struct Font {
        GameFont font = GameFont::Roboto;
        engine::Asset<engine::Font> asset;

        void Describe(engine::Fields& fields);
    };

    std::string defaultLang = "eng";
    engine::Asset<SoundSettings> soundManager;
    bool visualizerEnabled = false;
    bool showFps = false;
    std::vector<Font> fonts;  // one for each that a language uses
    ServiceSettings services;

    void Describe(engine::Fields& fields);
};

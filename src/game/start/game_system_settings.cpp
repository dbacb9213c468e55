/*
 * Binds the settings to their names in the content; each "Font" entry becomes an element of fonts
 * through its own Describe.
 */
#include "game/start/game_system_settings.h"

void GameSystemSettings::Font::Describe(engine::Fields& fields) {
    fields("font", font);
    fields("asset", asset);
}

void GameSystemSettings::Describe(engine::Fields& fields) {
    fields("defaultLang", defaultLang);
    fields("soundManager", soundManager);
    fields("visualizerEnabled", visualizerEnabled);
    fields("showFps", showFps);
    fields("services", services);
    fields.Each("Font", fonts);
}

#pragma once

#include <cstdint>
#include <string>

#include "events/event.h"
#include "rules/purchase_types.h"

/// What the player has set: volumes, language, some switches and the store for purchases. It is kept in a
/// small file of its own.
namespace GameSettings {

/// For the widgets of the settings window.
enum class PlayerBoolSettingsType : std::int32_t {
    Unknown,
    ShowItemNames,
    ShowDamage,
    Vibration,
    ImprovedShaders
};
enum class PlayerFloatSettingsType : std::int32_t { Unknown, Volume };

struct Parameters {
    // From 0 to 1.
    float Volume = 1;
    float MusicVolume = 0.7f;
    float SfxVolume = 1;
    std::string Lang;
    bool ShowItemNames = true;
    bool ShowDamage = true;
    bool VibrationEnabled = true;
    bool ImprovedShadersEnabled = true;
    IAP::StoreType StoreType = IAP::StoreType::Unknown;  // until the player chooses one

    // Unknown reads false or 0 and sets nothing.
    bool GetBoolSettingsValue(PlayerBoolSettingsType type) const;
    void SetBoolSettingsValue(PlayerBoolSettingsType type, bool value);
    float GetFloatSettingsValue(PlayerFloatSettingsType type) const;
    void SetFloatSettingsValue(PlayerFloatSettingsType type, float value);

    void CopyAudio(const Parameters& other);
    void CopyBools(const Parameters& other);
};

void Reset();

/// Reads the file. The volume is set with the first scene, the language once the languages are loaded.
void Init();
bool IsInit();
const Parameters& ParametersCurrent();
const Parameters& ParametersDefault();

// They act at once and reach the file with the next `Save`.
void Apply(const Parameters& parameters);
void ApplyStore(const Parameters& parameters);
void ApplyDefaults();
void ApplyDefaultLang();
void Save();
/// Also when the choice is read from the file.
GameEvent::Event<IAP::StoreType>& EventStoreChosen();

bool NeedShowItemNames();
bool IsVibrationEnabled();

}  // namespace GameSettings

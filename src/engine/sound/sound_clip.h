#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"

namespace engine {

inline constexpr int kSampleRate = 44100;

/// What a sound file becomes: samples, left and right in turn. A sound that is heard often has several
/// variants, of which each playing takes another one.
struct SoundClip {
    std::vector<std::vector<std::int16_t>> variants;
};

/// A recording goes before a description of the same name.
template <>
struct AssetKind<SoundClip> {
    static constexpr std::string_view kExtensions[] = {".wav", ".ogg", ".xml"};
    static std::shared_ptr<SoundClip> Read(const AssetFile& file);
};

/// Needs the device to be open, since the mixer converts it to the device's form.
std::vector<std::int16_t> DecodeRecording(const std::string& bytes);

}  // namespace engine

#pragma once

#include <cstdint>
#include <memory>

/// An effect while it acts on somebody. Placeholder: none ever does.
class CharacterEffectData {
public:
    virtual ~CharacterEffectData() = default;
};

/// Who fights for whom, as bits.
enum class CharacterGroup : std::int32_t { Unknown, Player, Enemy };

/// What the data say of an effect. Placeholder: there are no effects.
class CharacterEffectInfo {
public:
    enum class EffectMagicType : std::int32_t { Simple, Magic };

    virtual ~CharacterEffectInfo() = default;

    virtual std::shared_ptr<CharacterEffectData> CreateData(std::uint64_t level, EffectMagicType magic_type,
                                                            CharacterGroup group) const = 0;
};

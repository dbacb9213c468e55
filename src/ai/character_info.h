#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "ai/trees/behaviour_lists_manager.h"
#include "characters/effects/effect_list.h"
#include "core/texts/ranges.h"

/// As bits.
enum class AICharacterTag : std::int32_t { Regular = 1, Hidden = 2, Boss = 4, Weak = 8, Intro = 16 };

/// What the data say of a kind of enemy: its body, its numbers, and how it thinks. `AIManager` owns it.
class CharacterInfo {
public:
    /// Which controller it gets.
    enum class CharacterType {
        Unknown,
        Human,
        Beast,
        DemonBat,
        BossUndead,
        BossSpider,
        BossHumanUndead,
        BossRat,
        BossExecutioner,
    };

    virtual ~CharacterInfo() = default;

    static CharacterType GetCharacterType(std::string_view word);

    /// The element "Character". Throws an AssetLoadException.
    virtual void Load(const XmlNode& element, CharacterType character_type);

    std::uint16_t InfoId() const { return info_id; }
    const std::string& PrefabAddress() const { return prefab_address; }
    CharacterType Type() const { return type; }
    std::int32_t Tags() const { return tags; }
    bool IsAggressive() const { return is_aggressive; }
    std::uint16_t FaceId() const { return face_id; }
    const std::string& LevelSettingName() const { return level_setting_name; }
    const std::string& SignalSettingName() const { return signal_setting_name; }
    /// The address of what is shown where it arrives out of nowhere.
    const std::string& TeleportEffect() const { return teleport_effect; }
    /// The kinds of ground that it can walk on, as bits.
    std::int32_t MoveAreas() const { return move_areas; }
    /// The item lists from which it is dressed and armed.
    const std::vector<std::string>& InventoryNames() const { return inventory_names; }
    const BehaviorDefinitions& Behaviors() const { return behaviors; }
    const BehaviorModDefinitions& BehaviorMods() const { return behavior_mods; }
    const EffectList& Effects() const { return effects; }

private:
    void load_info(const XmlNode& info);
    void add_list(const XmlNode& element);
    void load_behavior(const XmlNode& element);
    void load_mod(const XmlNode& element);
    void load_effects(const XmlNode& element);

    std::uint16_t info_id = 0;
    std::string prefab_address;
    CharacterType type = CharacterType::Unknown;
    std::int32_t tags = 0;
    bool is_aggressive = true;
    std::uint16_t face_id = 0;
    std::string level_setting_name, signal_setting_name, teleport_effect;
    std::int32_t move_areas = 0;
    std::vector<std::string> inventory_names;
    BehaviorDefinitions behaviors;
    BehaviorModDefinitions behavior_mods;
    EffectList effects;
};

class DemonBatInfo : public CharacterInfo {
public:
    void Load(const XmlNode& element, CharacterType character_type) override;

    // Seconds in the air and on foot.
    RangeFloat FlyPhaseTime() const { return fly_phase_time; }
    RangeFloat GroundPhaseTime() const { return ground_phase_time; }
    /// It takes off after a player who is further away.
    float SqrMaxPlayerGroundDistance() const { return sqr_max_player_ground_distance; }

private:
    RangeFloat fly_phase_time{15, 35}, ground_phase_time{10, 20};
    float sqr_max_player_ground_distance = 36;
};

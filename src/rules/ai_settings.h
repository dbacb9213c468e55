#pragma once

#include <cstdint>
#include <string>

/// A named curve: an enemy's numbers at level 1, and what each further level adds.
struct AILevelSettings {
    std::string name;
    std::uint64_t base_hp = 100;
    std::uint64_t base_damage = 1;
    std::uint64_t base_block = 1;
    std::uint64_t base_exp = 1;
    float base_speed_modifier = 1;
    std::uint64_t hp_to_lvl = 0;
    float damage_to_lvl = 0.1f;
    float block_to_lvl = 0.1f;
    std::uint64_t exp_to_lvl = 0;
    float anim_speed_to_lvl = 0;    // a part of the speed at level 1
    float move_speed_to_lvl = 0;    // likewise
    float rotate_speed_to_lvl = 0;  // degrees a second
    float weapon_dmg_amp = 1;       // factor on the damage of the weapon in its hand
};

/// How far enemies hear a fighter, in metres.
struct CharacterSignalSettings {
    std::string name;
    float fightSoundRadius = 10;
    float stepRadius = 2;
    float runRadius = 4;

    void Describe(auto& fields) {
        fields("fightSoundRadius", fightSoundRadius);
        fields("stepRadius", stepRadius);
        fields("runRadius", runRadius);
    }

    static const CharacterSignalSettings& Default() {
        static const CharacterSignalSettings settings;
        return settings;
    }
};

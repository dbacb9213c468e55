#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/sound/sound_bank.h"
#include "engine/templates/fields.h"

/// Which sound the fighters, items and floors of the game make when they meet.

enum class SoundType : std::int32_t {
    Step,
    Run,
    Whoosh,
    Hit,
    Fall,
    HitBlocked,
    Collect,
    Pain,
    Death,
    Attack,
    CharacterFall,
    RangeAttack
};
enum class SpecialSoundType : std::int32_t { Tired, Chest, EffectPain };

enum class CharacterSoundMaterial : std::int32_t {
    Player,
    Undead,
    HumanEnemy,
    Spider,
    Skeleton,
    Rat,
    Demon,
    DemonSmall,
    HellDog,
    DemonBat,
    DemonMinion,
    RatBoss,
    Executioner,
    Count
};
enum class ItemSoundMaterial : std::int32_t {
    Stone,
    Wood,
    Metal,
    Gold,
    Gem,
    Diamond,
    Clothes,
    SpiderFist,
    RatFist,
    DemonFist,
    HellDogFist,
    MagicKey,
    DemonBatFist,
    DemonMinionFist,
    Potion,
    Count
};
enum class EnvironmentSoundMaterial : std::int32_t { Stone, Wood, Count };

/// Any of the three. A table is read with the plain number, so that an undead without a weapon can swing with
/// its own material.
struct SoundMaterial {
    int number;

    SoundMaterial(CharacterSoundMaterial material) : number(static_cast<int>(material)) {}
    SoundMaterial(ItemSoundMaterial material) : number(static_cast<int>(material)) {}
    SoundMaterial(EnvironmentSoundMaterial material) : number(static_cast<int>(material)) {}
};

/// One cell for each pair of materials, or for each material alone.
struct SoundTable {
    int columns = 0;         // first materials
    std::vector<int> cells;  // the sounds' numbers in the bank; 0 is silent

    /// 0 beyond the table's end.
    int GetSound(SoundMaterial first) const { return at(first.number); }
    int GetSound(SoundMaterial first, SoundMaterial second) const {
        return at(first.number + second.number * columns);
    }

private:
    int at(int index) const {
        return index >= 0 && index < static_cast<int>(cells.size()) ? cells[static_cast<std::size_t>(index)]
                                                                    : 0;
    }
};

struct SoundSettings {
    engine::Asset<engine::SoundBank> bank;
    std::string ambientMusicPlayer;
    float masterVolumeCorrection = 2;          // how much louder than the middle of the slider its end is
    std::array<SoundTable, 12> tables;         // by SoundType; a table that the text leaves out is silent
    int tired = 0, chest = 0, effectPain = 0;  // numbers in the bank

    const SoundTable& Table(SoundType type) const { return tables[static_cast<std::size_t>(type)]; }
    void Describe(engine::Fields& fields);
};

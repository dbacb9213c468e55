#pragma once

#include <functional>
#include <optional>
#include <type_traits>

#include "core/save/binary_data.h"

/// What the migration steps share: payloads by their offsets, and the ways to all items of a save game.
namespace MigrationManager {

/// The first one at the top of the save game, or null.
BinaryUnit* FindUnit(BinaryData& save, BinaryUnitType type);

/// The current moment as the save game writes it.
std::int64_t DateNow();

// Payloads. The width of a value follows from its type.

inline int Length(BinaryUnit& unit) {
    return unit.Stream().Length();
}

/// Nothing when the payload ends before it. Truth values are read as bytes.
template <class T>
std::optional<T> ReadAt(BinaryUnit& unit, int offset) {
    static_assert(std::is_integral_v<T> && !std::is_same_v<T, bool>);
    T value;
    unit.Stream().Seek(offset);
    if (!unit.Stream().ReadBytes(reinterpret_cast<std::uint8_t*>(&value), sizeof value)) return {};
    return value;
}

/// Over what is there; the payload grows when needed.
template <class... T>
void WriteAt(BinaryUnit& unit, int offset, T... values) {
    DataStream& stream = unit.Stream();
    stream.Seek(offset);
    const auto write = [&stream]<class V>(V value) {
        static_assert(std::is_integral_v<V>);
        if constexpr (sizeof value == 1) stream.WriteByte(static_cast<std::uint8_t>(value));
        if constexpr (sizeof value == 2) stream.WriteInt16(static_cast<std::uint16_t>(value));
        if constexpr (sizeof value == 4) stream.WriteUInt32(static_cast<std::uint32_t>(value));
        if constexpr (sizeof value == 8) stream.WriteUInt64(static_cast<std::uint64_t>(value));
    };
    (write(values), ...);
}

/// In place of the whole payload.
template <class... T>
void Rewrite(BinaryUnit& unit, T... values) {
    unit.Stream() = DataStream();
    WriteAt(unit, 0, values...);
}

/// What follows moves up.
template <class T>
void InsertAt(BinaryUnit& unit, int offset, T value) {
    unit.Stream().Seek(offset);
    const DataStream rest(unit.Stream(), Length(unit) - offset);
    WriteAt(unit, offset, value);
    unit.Stream().Write(rest, 0);
}

// Items. A conversion that gives false ends the list that the item is in.

using ItemConversion = std::function<bool(BinaryUnit& item)>;

bool ConvertItems(BinaryUnit& list, const ItemConversion& convert);
/// The first lists of the three: clothes, weapons, gems.
void ConvertPlayerInventory(BinaryData& save, int num_lists, const ItemConversion& convert);
void ConvertTownChest(BinaryData& save, const ItemConversion& convert);
/// Up to the first store that has to restock anyway.
void ConvertStores(BinaryData& save, const ItemConversion& convert);
/// The loot that levels keep. Here a failure ends everything.
void ConvertLevelsData(BinaryData& save, const ItemConversion& convert);

// Lessons.

enum class TutorialType { Intro, TownFirst, Level, TownSecond, TownThird, MagicChest };
enum class TutorialState {
    None,
    Running,
    Done,
    Missing = 1 << 16,  // more than the save game can hold
};

/// Null when there is none, nothing when the list is broken before it.
std::optional<BinaryUnit*> FindTutorial(BinaryUnit& tutorials, TutorialType type);
/// Nothing also when the state can't be read.
std::optional<TutorialState> FindTutorialState(BinaryUnit& tutorials, TutorialType type);

}  // namespace MigrationManager

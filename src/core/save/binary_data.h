#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "core/save/binary_unit.h"

/// The save game as one file: a format version, the build that wrote it, and the units in order.
class BinaryData {
public:
    static constexpr int Version = 25;

    int LoadVersion() const { return load_version; }  // of the last file read; -1 for none
    std::uint32_t LoadBuildVersionHash() const { return load_build_version_hash; }

    int NumUnits() const { return static_cast<int>(units.size()); }
    BinaryUnit& GetUnit(int index) { return *units[static_cast<std::size_t>(index)]; }
    const BinaryUnit& GetUnit(int index) const { return *units[static_cast<std::size_t>(index)]; }

    BinaryUnit& CreateUnit(BinaryUnitType type);
    BinaryUnit& CloneUnit(const BinaryUnit& unit);

    /// Copies of the units only: the result was never loaded.
    BinaryData Clone() const;

    /// Keeps the build hash, by which the game recognises a save of another build after it has taken the
    /// units.
    void Clear();

    void Save(DataStream& stream) const;
    bool Save(std::string_view path) const;

    /// Adds the units of the file. False when it has none or one is broken; those before it stay.
    bool Load(DataStream& stream);
    bool Load(std::string_view path);

private:
    int load_version = -1;
    std::uint32_t load_build_version_hash = 0;
    std::vector<std::unique_ptr<BinaryUnit>> units;
};

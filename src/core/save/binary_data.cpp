/*
 * Writes and reads a list of units behind a short header of version, build hash and unit count.
 * Saving and loading must agree on that order, and the version read first decides whether a hash
 * follows and how each unit is read. The path overloads open a file and hand it to the stream
 * overloads.
 */
#include "core/save/binary_data.h"

#include <utility>

#include "core/files/data_file.h"
#include "core/save/game_version.h"

namespace {

// Streams of lower versions go straight from the version to the count.
constexpr int kFirstVersionWithHash = 18;

}  // namespace

BinaryUnit& BinaryData::CreateUnit(BinaryUnitType type) {
    // Each unit has its own allocation, so the returned reference survives growth of the list,
    // until the unit is removed.
    return *units.emplace_back(std::make_unique<BinaryUnit>(type));
}

BinaryUnit& BinaryData::CloneUnit(const BinaryUnit& unit) {
    return *units.emplace_back(std::make_unique<BinaryUnit>(unit));
}

// Copies the units only; the loaded version and hash are not carried over.
BinaryData BinaryData::Clone() const {
    BinaryData copy;
    for (const auto& unit : units) copy.CloneUnit(*unit);
    return copy;
}

void BinaryData::Clear() {
    units.clear();
    load_version = -1;
}

void BinaryData::Save(DataStream& stream) const {
    stream.WriteInt32(Version);
    stream.WriteUInt32(GameVersion::BuildVersionHash);
    stream.WriteInt32(NumUnits());
    for (const auto& unit : units) unit->Save(stream);
}

bool BinaryData::Save(std::string_view path) const {
    DataFile file;
    if (!file.Open(path, DataFileMode::Write)) return false;
    Save(file);
    return file.Save();
}

bool BinaryData::Load(DataStream& stream) {
    if (!stream.ReadInt32(load_version)) return false;
    if (load_version >= kFirstVersionWithHash && !stream.ReadUInt32(load_build_version_hash)) return false;
    std::int32_t count;
    if (!stream.ReadInt32(count)) return false;
    // Units are appended to those already held, and those read before a failure stay in the list.
    for (int i = 0; i < count; ++i) {
        BinaryUnit unit;
        if (!unit.Load(stream, load_version)) return false;
        units.push_back(std::make_unique<BinaryUnit>(std::move(unit)));
    }
    // A stream without units counts as a failed load.
    return count > 0;
}

bool BinaryData::Load(std::string_view path) {
    DataFile file;
    return file.Open(path, DataFileMode::Read) && Load(file);
}

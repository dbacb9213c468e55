#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

#include "core/files/data_stream.h"

// Serialization: saved values are listed once, for reading and writing alike.
//
//     bool list_values(const auto& save, Figures& f) { return save(f.first_play, f.plays_count); }
//
//     list_values(SaveWriter(unit.Stream()), figures);
//     return list_values(SaveReader(unit.Stream()), figures);
//
// A value takes as many bytes as its type has, an enumeration those of its underlying type. So the types of
// saved fields are part of the file format.

template <class T>
concept SavedNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;

class SaveWriter {
public:
    explicit SaveWriter(DataStream& target) : stream(target) {}

    /// Always true, so that one list serves both ways.
    bool operator()(const auto&... values) const {
        (write(values), ...);
        return true;
    }

private:
    void write(SavedNumber auto value) const { stream.write(value); }
    void write(const std::string& value) const { stream.WriteString(value); }
    void write(Vec3 value) const { stream.WriteVector3(value); }
    void write(Quat value) const { stream.WriteQuaternion(value); }

    DataStream& stream;
};

class SaveReader {
public:
    explicit SaveReader(DataStream& source) : stream(source) {}

    /// False at the first value that is missing; it and those behind it stay as they were.
    bool operator()(auto&... values) const { return (read(values) && ...); }

private:
    bool read(SavedNumber auto& value) const { return stream.read(value); }
    bool read(bool& value) const { return stream.ReadBool(value); }
    bool read(std::string& value) const { return stream.ReadString(value); }
    bool read(Vec3& value) const { return stream.ReadVector3(value); }
    bool read(Quat& value) const { return stream.ReadQuaternion(value); }

    DataStream& stream;
};

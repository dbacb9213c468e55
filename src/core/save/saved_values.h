#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/files/data_stream.h"

// Serialization: saved values are listed once, for reading and writing alike.
//
//     bool list_values(const auto& save, Figures& f) { return save(f.first_play, f.plays_count); }
//
//     list_values(SaveWriter(unit.Stream()), figures);
//     return list_values(SaveReader(unit.Stream()), figures);
//
// A value takes as many bytes as its type has, an enumeration those of its underlying type. So the types of
// saved fields are part of the file format. A record may list its values in an operation `List`.

template <class T>
concept SavedNumber = std::is_arithmetic_v<T> || std::is_enum_v<T>;

template <class T, class Save>
concept SavedRecord = requires(T record, const Save& save) {
    record.List(save);
};

/// A list that is saved behind its length, which takes the bytes of a `Length`.
template <SavedNumber Length, class T>
struct SavedList : std::vector<T> {
    using std::vector<T>::vector;
};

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
    void write(SavedRecord<SaveWriter> auto record) const { record.List(*this); }
    template <class T, std::size_t N>
    void write(const std::array<T, N>& values) const {
        for (const T value : values) write(value);
    }
    template <class Length, class T>
    void write(const SavedList<Length, T>& list) const {
        write(static_cast<Length>(list.size()));
        for (const auto& value : list) write(value);
    }

    DataStream& stream;
};

class SaveReader {
public:
    explicit SaveReader(DataStream& source) : stream(source) {}

    /// False at the first value that is missing; it and those behind it stay as they were. Of a list that is
    /// cut off, the beginning is read.
    bool operator()(auto&... values) const { return (read(values) && ...); }

private:
    bool read(SavedNumber auto& value) const { return stream.read(value); }
    bool read(bool& value) const { return stream.ReadBool(value); }
    bool read(std::string& value) const { return stream.ReadString(value); }
    bool read(Vec3& value) const { return stream.ReadVector3(value); }
    bool read(Quat& value) const { return stream.ReadQuaternion(value); }
    bool read(SavedRecord<SaveReader> auto& record) const { return record.List(*this); }
    template <class T, std::size_t N>
    bool read(std::array<T, N>& values) const {
        return std::ranges::all_of(values, [this](T& value) { return read(value); });
    }
    template <class Length, class T>
    bool read(SavedList<Length, T>& list) const {
        Length length{};
        if (!read(length) || std::cmp_less(length, 0)) return false;
        list.clear();
        for (T value{}; std::cmp_less(list.size(), length); list.push_back(value))
            if (!read(value)) return false;
        return true;
    }

    DataStream& stream;
};

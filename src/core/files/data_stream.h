#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"

/// The bytes of everything the game keeps between sessions, little-endian, with a caret for the next read or
/// write. A read that finds too few bytes gives false and leaves the value as it was; reads of several parts
/// (texts, vectors) then leave the caret behind the parts they got.
class DataStream {
public:
    DataStream() = default;
    explicit DataStream(std::vector<std::uint8_t> bytes) : data(std::move(bytes)) {}

    /// Takes the next `size` bytes of `source`; as many zeros when it has fewer.
    DataStream(DataStream& source, int size);

    void WriteBool(bool value) { WriteByte(value ? 1 : 0); }
    void WriteByte(std::uint8_t value) { write(value); }
    void WriteChar(char16_t value) { write(value); }
    void WriteInt16(std::int16_t value) { write(value); }
    void WriteInt16(std::uint16_t value) { write(value); }
    void WriteInt32(std::int32_t value) { write(value); }
    void WriteUInt32(std::uint32_t value) { write(value); }
    void WriteInt64(std::int64_t value) { write(value); }
    void WriteUInt64(std::uint64_t value) { write(value); }
    void WriteFloat(float value) { write(value); }
    void WriteDouble(double value) { write(value); }
    void WriteString(std::string_view value);
    void WriteVector3(Vec3 value);
    void WriteQuaternion(Quat value);
    void WriteColor(Color value);
    void WriteMatrix4x4(const Mat4& value);

    bool ReadBool(bool& value);
    bool ReadByte(std::uint8_t& value) { return read(value); }
    bool ReadChar(char16_t& value) { return read(value); }
    bool ReadInt16(std::int16_t& value) { return read(value); }
    bool ReadInt16(std::uint16_t& value) { return read(value); }
    bool ReadInt32(std::int32_t& value) { return read(value); }
    bool ReadUInt32(std::uint32_t& value) { return read(value); }
    bool ReadInt64(std::int64_t& value) { return read(value); }
    bool ReadUInt64(std::uint64_t& value) { return read(value); }
    bool ReadFloat(float& value) { return read(value); }
    bool ReadDouble(double& value) { return read(value); }
    bool ReadString(std::string& value);
    bool ReadVector3(Vec3& value);
    bool ReadQuaternion(Quat& value);
    bool ReadColor(Color& value);
    bool ReadMatrix4x4(Mat4& value);
    bool ReadBytes(std::uint8_t* target, int size);

    /// Writes the other stream's bytes from `start` on and ends this stream behind them.
    void Write(const DataStream& other, int start);

    /// Deletes bytes at the caret, but only when others follow them. The last bytes stay: old saves are
    /// migrated with this rule.
    void Remove(int size);

    void Seek(int position) { carret = position; }  // any position, also outside
    int Carret() const { return carret; }
    int Length() const { return static_cast<int>(data.size()); }

    /// Only beyond the end, not at it.
    bool IsEOF() const { return carret > Length(); }

    /// An empty stream keeps its caret.
    void Clear();
    std::vector<std::uint8_t> GetBytes() const { return data; }

private:
    friend class SaveReader;
    friend class SaveWriter;

    /// Room for a write at the caret, which moves behind it. Null outside of what a stream can hold.
    std::uint8_t* advance(std::size_t size);
    bool has(std::int64_t size) const { return carret >= 0 && carret + size <= Length(); }

    template <class T>
    void write(T value) {
        if (std::uint8_t* const place = advance(sizeof value)) std::memcpy(place, &value, sizeof value);
    }
    template <class T>
    bool read(T& value) {
        if (!has(sizeof value)) return false;
        std::memcpy(&value, data.data() + carret, sizeof value);
        carret += static_cast<int>(sizeof value);
        return true;
    }
    bool read_floats(float* values, int count);

    std::vector<std::uint8_t> data;
    int carret = 0;
};

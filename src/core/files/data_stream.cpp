/*
 * Turns values into bytes and back, with one caret shared by reads and writes. Writes get their
 * room from advance, which grows the buffer; reads first ask has whether enough bytes follow. The
 * bytes carry no types or names, so a reader must ask for the same types in the same order as the
 * writer.
 */
#include "core/files/data_stream.h"

#include <algorithm>
#include <bit>
#include <limits>

#include "core/texts/unicode.h"

static_assert(std::endian::native == std::endian::little, "streams hold the bytes as they lie in memory");

// When the source has too few bytes, ReadBytes copies nothing and its caret stays, so the zeros
// from the vector's constructor remain.
DataStream::DataStream(DataStream& source, int size) : data(static_cast<std::size_t>(size)) {
    source.ReadBytes(data.data(), size);
}

// The sum is made in 64 bits, so it can't overflow before the check. With 10 bytes, the caret at 8
// and 4 to write, the end is 12: the buffer grows by 2 and the caret lands on 12. A caret beyond
// the end leaves a gap of zeros.
std::uint8_t* DataStream::advance(std::size_t size) {
    const std::int64_t end = carret + static_cast<std::int64_t>(size);
    if (carret < 0 || end > std::numeric_limits<int>::max()) return nullptr;
    if (end > Length()) data.resize(static_cast<std::size_t>(end));
    std::uint8_t* const place = data.data() + carret;
    carret = static_cast<int>(end);
    return place;
}

// Stores the number of UTF-16 units, not of bytes or characters, and then the units.
void DataStream::WriteString(std::string_view value) {
    const std::u16string units = Unicode::ToUtf16(value);
    WriteInt32(static_cast<std::int32_t>(units.size()));
    const std::size_t size = units.size() * sizeof(char16_t);
    if (std::uint8_t* const place = advance(size))
        std::copy_n(reinterpret_cast<const std::uint8_t*>(units.data()), size, place);
}

void DataStream::WriteVector3(Vec3 value) {
    for (const float part : {value.x, value.y, value.z}) write(part);
}

void DataStream::WriteQuaternion(Quat value) {
    for (const float part : {value.x, value.y, value.z, value.w}) write(part);
}

void DataStream::WriteColor(Color value) {
    for (const float part : {value.r, value.g, value.b, value.a}) write(part);
}

void DataStream::WriteMatrix4x4(const Mat4& value) {
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) write(value[column][row]);
    }
}

bool DataStream::ReadBool(bool& value) {
    std::uint8_t byte;
    if (!read(byte)) return false;
    value = byte != 0;
    return true;
}

bool DataStream::ReadString(std::string& value) {
    std::int32_t count;
    // A damaged count is refused before memory is taken for it. Doubling in 64 bits keeps a large
    // count from overflowing.
    if (!read(count) || count < 0 || !has(2 * std::int64_t{count})) return false;
    std::u16string units(static_cast<std::size_t>(count), u'\0');
    ReadBytes(reinterpret_cast<std::uint8_t*>(units.data()), 2 * count);
    value = Unicode::ToUtf8(units);
    return true;
}

bool DataStream::read_floats(float* values, int count) {
    return std::all_of(values, values + count, [this](float& value) { return read(value); });
}

bool DataStream::ReadVector3(Vec3& value) {
    float parts[3];
    if (!read_floats(parts, 3)) return false;
    value = {parts[0], parts[1], parts[2]};
    return true;
}

bool DataStream::ReadQuaternion(Quat& value) {
    float parts[4];
    if (!read_floats(parts, 4)) return false;
    // The constructor takes w first, while the stream holds x, y, z, w.
    value = Quat(parts[3], parts[0], parts[1], parts[2]);
    return true;
}

bool DataStream::ReadColor(Color& value) {
    float parts[4];
    if (!read_floats(parts, 4)) return false;
    value = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

bool DataStream::ReadMatrix4x4(Mat4& value) {
    float parts[16];
    if (!read_floats(parts, 16)) return false;
    // Undoes the row by row order of WriteMatrix4x4: the float at i = 6 is row 1, column 2, and
    // goes to value[2][1].
    for (int i = 0; i < 16; ++i) value[i % 4][i / 4] = parts[i];
    return true;
}

bool DataStream::ReadBytes(std::uint8_t* target, int size) {
    if (size < 0 || !has(size)) return false;
    std::copy_n(data.data() + carret, size, target);
    carret += size;
    return true;
}

// Cuts off whatever lay behind the copied part. A start that is negative or at the other's end
// changes nothing, so nothing is cut then either.
void DataStream::Write(const DataStream& other, int start) {
    const int size = other.Length() - start;
    if (start < 0 || size <= 0) return;
    if (std::uint8_t* const place = advance(static_cast<std::size_t>(size))) {
        std::copy_n(other.data.data() + start, size, place);
        data.resize(static_cast<std::size_t>(carret));
    }
}

// The extra byte in the check is the one that must follow. With 10 bytes and the caret at 4,
// removing 5 works and removing 6 does nothing. The caret stays where it is.
void DataStream::Remove(int size) {
    if (size <= 0 || !has(std::int64_t{size} + 1)) return;
    data.erase(data.begin() + carret, data.begin() + carret + size);
}

void DataStream::Clear() {
    if (!data.empty()) *this = DataStream();
}

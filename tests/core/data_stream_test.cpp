#include "core/files/data_stream.h"

#include <gtest/gtest.h>

#include <limits>

#include "core/files/data_file.h"
#include "core/player_folder.h"

namespace {

using Bytes = std::vector<std::uint8_t>;

template <class Write>
Bytes Written(Write write) {
    DataStream stream;
    write(stream);
    return stream.GetBytes();
}

}  // namespace

TEST(DataStream, ValuesHaveTheirPlaceInOldSaves) {
    EXPECT_EQ(
        Written([](auto& s) { s.WriteInt32(-2), s.WriteInt16(std::uint16_t{0x1234}), s.WriteBool(true); }),
        (Bytes{0xFE, 0xFF, 0xFF, 0xFF, 0x34, 0x12, 1}));
    EXPECT_EQ(Written([](auto& s) { s.WriteString("abc"); }), (Bytes{3, 0, 0, 0, 'a', 0, 'b', 0, 'c', 0}));

    DataStream stream;
    stream.WriteQuaternion(Quat(4, 1, 2, 3));
    stream.WriteMatrix4x4(Mat4(0, 4, 8, 12, 1, 5, 9, 13, 2, 6, 10, 14, 3, 7, 11, 15));
    stream.Seek(0);
    for (const float expected : {1, 2, 3, 4, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15}) {
        float value = -1;
        EXPECT_TRUE(stream.ReadFloat(value));
        EXPECT_EQ(value, expected);
    }
}

TEST(DataStream, EverythingReadsBack) {
    const Mat4 matrix(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16);
    DataStream stream;
    stream.WriteByte(200);
    stream.WriteChar(u'\u00e9');
    stream.WriteInt16(std::int16_t{-300});
    stream.WriteUInt32(4000000000);
    stream.WriteInt64(std::numeric_limits<std::int64_t>::min());
    stream.WriteUInt64(std::numeric_limits<std::uint64_t>::max());
    stream.WriteDouble(0.1);
    stream.WriteVector3({1, 2, 3});
    stream.WriteQuaternion({4, 1, 2, 3});
    stream.WriteColor({0.1f, 0.2f, 0.3f, 0.4f});
    stream.WriteMatrix4x4(matrix);
    stream.WriteBool(false);

    stream.Seek(0);
    const auto expect = [&](auto expected, auto read) {
        auto value = expected;
        value = {};
        EXPECT_TRUE((stream.*read)(value));
        EXPECT_EQ(value, expected);
    };
    expect(std::uint8_t{200}, &DataStream::ReadByte);
    expect(u'\u00e9', &DataStream::ReadChar);
    expect(std::int16_t{-300}, static_cast<bool (DataStream::*)(std::int16_t&)>(&DataStream::ReadInt16));
    expect(std::uint32_t{4000000000}, &DataStream::ReadUInt32);
    expect(std::numeric_limits<std::int64_t>::min(), &DataStream::ReadInt64);
    expect(std::numeric_limits<std::uint64_t>::max(), &DataStream::ReadUInt64);
    expect(0.1, &DataStream::ReadDouble);
    expect(Vec3(1, 2, 3), &DataStream::ReadVector3);
    expect(Quat(4, 1, 2, 3), &DataStream::ReadQuaternion);
    expect(Color{0.1f, 0.2f, 0.3f, 0.4f}, &DataStream::ReadColor);
    expect(matrix, &DataStream::ReadMatrix4x4);
    expect(false, &DataStream::ReadBool);
    EXPECT_EQ(stream.Carret(), stream.Length());
    EXPECT_FALSE(stream.IsEOF());
}

TEST(DataStream, TextsSurviveEveryLanguageAndBrokenOnesAreMarked) {
    struct Case {
        const char* written;
        int units;
        const char* read;
    };
    const Case cases[] = {
        {"", 0, ""},
        {"Жар-птица, Zauberer, 龍", 22, "Жар-птица, Zauberer, 龍"},
        {"a😀b", 4, "a😀b"},
        {"\xC3", 1, "\uFFFD"},                      // cut
        {"\xC0\xAF", 2, "\uFFFD\uFFFD"},            // longer than need be
        {"\xED\xA0\x80", 3, "\uFFFD\uFFFD\uFFFD"},  // half a character
        {"\xFFz", 2, "\uFFFDz"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.written);
        DataStream stream;
        stream.WriteString(c.written);
        EXPECT_EQ(stream.Length(), 4 + 2 * c.units);
        stream.Seek(0);
        std::string text = "old";
        EXPECT_TRUE(stream.ReadString(text));
        EXPECT_EQ(text, c.read);
    }
    DataStream halves(Bytes{3, 0, 0, 0, 0x3D, 0xD8, 'x', 0, 0x00, 0xDE});
    std::string text;
    EXPECT_TRUE(halves.ReadString(text));
    EXPECT_EQ(text, "\uFFFDx\uFFFD");
}

TEST(DataStream, ReadsThatLackBytesKeepTheValue) {
    std::string text = "old";
    struct Case {
        Bytes bytes;
        int carret;
    };
    const Case texts[] = {
        {{1, 0, 0}, 0},
        {{0xFF, 0xFF, 0xFF, 0xFF}, 4},
        {{2, 0, 0, 0, 'A', 0}, 4},
        {{0, 0, 0, 0x40, 'A', 0}, 4},  // twice this count is 0 in 32 bits
    };
    for (const auto& c : texts) {
        DataStream stream(c.bytes);
        EXPECT_FALSE(stream.ReadString(text));
        EXPECT_EQ(text, "old");
        EXPECT_EQ(stream.Carret(), c.carret);
    }

    DataStream stream(Bytes(8, 1));
    Vec3 vector(7);
    EXPECT_FALSE(stream.ReadVector3(vector));
    EXPECT_EQ(vector, Vec3(7));
    EXPECT_EQ(stream.Carret(), 8);

    std::int32_t number = 5;
    for (const int position :
         {5, -1, -4, 9, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()}) {
        stream.Seek(position);
        EXPECT_FALSE(stream.ReadInt32(number)) << position;
        EXPECT_EQ(number, 5);
        EXPECT_EQ(stream.Carret(), position);
    }
}

TEST(DataStream, WritesOverwriteInPlaceAndGrowAtTheEnd) {
    DataStream stream(Bytes(16, 0));
    stream.WriteByte(1);
    EXPECT_EQ(stream.Length(), 16);
    stream.Seek(14);
    stream.WriteInt32(-1);
    EXPECT_EQ(stream.Length(), 18);
    stream.Seek(-2);
    stream.WriteInt32(-1);
    EXPECT_EQ(stream.Length(), 18);

    const DataStream other(Bytes{1, 2, 3});
    stream.Seek(1);
    stream.Write(other, 3);
    EXPECT_EQ(stream.Length(), 18);
    stream.Write(other, 1);
    EXPECT_EQ(stream.GetBytes(), (Bytes{1, 2, 3}));
}

TEST(DataStream, RemovesOnlyWhatOthersFollow) {
    struct Case {
        int carret, size;
        Bytes left;
    };
    const Case cases[] = {
        {1, 2, {0, 3, 4}}, {1, 3, {0, 4}}, {1, 4, {0, 1, 2, 3, 4}}, {1, 1 << 30, {0, 1, 2, 3, 4}},
        {0, 4, {4}},
    };
    for (const auto& c : cases) {
        DataStream stream(Bytes{0, 1, 2, 3, 4});
        stream.Seek(c.carret);
        stream.Remove(c.size);
        EXPECT_EQ(stream.GetBytes(), c.left);
        EXPECT_EQ(stream.Carret(), c.carret);
    }
}

TEST(DataFile, OpensInThreeWays) {
    const PlayerFolder folder;
    DataFile file;
    EXPECT_FALSE(file.Save());
    EXPECT_FALSE(file.Open("missing", DataFileMode::Read));
    EXPECT_NE(
        folder.Log().find("DataFile::Open: file \"" + FileSystem::RootPath() + "missing\" is not exist"),
        std::string::npos);

    ASSERT_TRUE(file.Open("new", DataFileMode::Write));
    EXPECT_TRUE(FileSystem::IsFile("new"));
    EXPECT_TRUE(file.Save()) << "with nothing in it";
    file.WriteByte('a');
    EXPECT_TRUE(file.Save());

    ASSERT_TRUE(file.Open("new", DataFileMode::WriteToEnd));
    file.WriteByte('b');
    EXPECT_TRUE(file.Save());
    EXPECT_EQ(folder.Read("new"), "ab");

    ASSERT_TRUE(file.Open("new", DataFileMode::Read));
    EXPECT_EQ(file.GetBytes(), (Bytes{'a', 'b'}));
    EXPECT_EQ(file.Carret(), 0);
}

TEST(DataFile, KeepsTheOldFileUntilTheNewOneIsWhole) {
    const PlayerFolder folder;
    folder.Write("Save.data", "the only save game");
    DataFile file;
    ASSERT_TRUE(file.Open("Save.data", DataFileMode::Write));
    EXPECT_EQ(file.Length(), 0);
    file.WriteString("next");
    EXPECT_EQ(folder.Read("Save.data"), "the only save game");

    // Nothing can be written where the second file belongs.
    std::filesystem::create_directories(folder.path / "Save.data.new" / "taken");
    EXPECT_FALSE(file.Save());
    EXPECT_EQ(folder.Read("Save.data"), "the only save game");
    EXPECT_NE(folder.Log().find("DataFile:Save:: can't save file to "), std::string::npos);

    std::filesystem::remove_all(folder.path / "Save.data.new");
    EXPECT_TRUE(file.Save());
    EXPECT_EQ(folder.Read("Save.data").size(), 12u);
    EXPECT_FALSE(FileSystem::IsFile("Save.data.new"));
}

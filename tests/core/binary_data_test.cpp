/*
 * Writes trees of units to bytes, reads them back and checks what survives and what is turned
 * down. A save is a header and its units; a unit has a type, a payload with its length, and
 * children of the same form. SmallSave builds the tree that several tests start from, Saved turns
 * it into bytes, and Load reads bytes that a test may have changed.
 */
#include "core/save/binary_data.h"

#include <gtest/gtest.h>

#include "core/player_folder.h"

namespace {

using Bytes = std::vector<std::uint8_t>;

/// Three blocks; the second has a payload, and children down to its grandchild.
BinaryData SmallSave() {
    BinaryData save;
    save.CreateUnit(BinaryUnitType::PlayerCurrency).Stream().WriteUInt64(250);
    BinaryUnit& inventory = save.CreateUnit(BinaryUnitType::PlayerInventory);
    inventory.Stream().WriteString("bag");
    BinaryUnit& item = inventory.CreateChildUnit(BinaryUnitType::Item);
    // item is used again below, so a unit must stay where it is when its parent gets another
    // child.
    inventory.CreateChildUnit(BinaryUnitType::InventoryList);
    item.CreateChildUnit(BinaryUnitType::Effects).Stream().WriteFloat(0.5f);
    save.CreateUnit(BinaryUnitType::Quest);
    return save;
}

Bytes Saved(const BinaryData& save) {
    DataStream stream;
    save.Save(stream);
    return stream.GetBytes();
}

bool Load(BinaryData& save, Bytes bytes) {
    DataStream stream(std::move(bytes));
    return save.Load(stream);
}

}  // namespace

TEST(BinaryData, AnEmptyOneHasAHeaderAndIsNoSave) {
    const Bytes bytes = Saved({});
    // Three numbers, lowest byte first: version 0x19 = 25, build hash 0xA786ADC1 and 0 units.
    // Without units Load returns false, yet version and hash are read.
    EXPECT_EQ(bytes, (Bytes{0x19, 0, 0, 0, 0xC1, 0xAD, 0x86, 0xA7, 0, 0, 0, 0}));
    BinaryData loaded;
    EXPECT_FALSE(Load(loaded, bytes));
    EXPECT_EQ(loaded.LoadVersion(), 25);
    loaded.Clear();
    EXPECT_EQ(loaded.LoadVersion(), -1);
    EXPECT_EQ(loaded.LoadBuildVersionHash(), 0xA786ADC1);
}

TEST(BinaryData, TheTreeComesBackFromItsFile) {
    const PlayerFolder folder;
    EXPECT_TRUE(SmallSave().Save("Save.data"));
    BinaryData loaded;
    ASSERT_TRUE(loaded.Load("Save.data"));
    ASSERT_EQ(loaded.NumUnits(), 3);
    BinaryUnit& inventory = loaded.GetUnit(1);
    EXPECT_EQ(inventory.Type(), BinaryUnitType::PlayerInventory);
    std::string name;
    EXPECT_TRUE(inventory.Stream().ReadString(name));
    EXPECT_EQ(name, "bag");
    ASSERT_EQ(inventory.NumChildren(), 2);
    float strength = 0;
    ASSERT_TRUE(inventory.GetChild(0).FindChildUnit(BinaryUnitType::Effects));
    EXPECT_TRUE(inventory.GetChild(0).GetChild(0).Stream().ReadFloat(strength));
    EXPECT_EQ(strength, 0.5f);
    // Looks at direct children alone: Effects lies one level deeper, under Item.
    EXPECT_EQ(inventory.FindChildUnit(BinaryUnitType::Effects), nullptr);
}

TEST(BinaryData, CopiesAreTreesOfTheirOwn) {
    BinaryData save = SmallSave();
    const Bytes bytes = Saved(save);
    BinaryData copy = save.Clone();
    EXPECT_EQ(Saved(copy), bytes);
    copy.GetUnit(1).GetChild(0).Clear();
    copy.GetUnit(1).RemoveChilds(BinaryUnitType::InventoryList);
    EXPECT_EQ(Saved(save), bytes);

    // Takes over the children and changes only the type at the top.
    const BinaryUnit renamed(save.GetUnit(1), BinaryUnitType::TownChest);
    EXPECT_EQ(renamed.Type(), BinaryUnitType::TownChest);
    EXPECT_EQ(renamed.GetChild(0).Type(), BinaryUnitType::Item);
}

TEST(BinaryData, FilesBeforeVersion18HaveNoBuildHash) {
    BinaryData loaded;
    // Version 17, followed at once by the count of 1 unit: type 9, a payload of 1 byte, 77, and no
    // children.
    EXPECT_TRUE(Load(loaded, {17, 0, 0, 0, 1, 0, 0, 0, 9, 0, 0, 0, 1, 0, 0, 0, 77, 0, 0, 0, 0}));
    EXPECT_EQ(loaded.LoadVersion(), 17);
    EXPECT_EQ(loaded.LoadBuildVersionHash(), 0u);
    EXPECT_EQ(loaded.GetUnit(0).Version(), 17);
    EXPECT_EQ(loaded.GetUnit(0).Stream().GetBytes(), Bytes{77});
}

TEST(BinaryData, UnknownUnitsStayAndBrokenOnesEndTheLoad) {
    struct Case {
        const char* what;
        std::size_t at;  // of the number that is changed
        std::uint8_t value;
        bool loads;
        int units;
        const char* logged;
    };
    // The header takes 12 bytes; the first unit takes 12 for type, length and number of children,
    // and 8 for its payload. So second is 32, its length starts at 36 and the sign is in byte 39.
    const std::size_t first = 12, second = first + 12 + 8;
    // Units read before the fault stay: 1 if the second breaks, 3 if a fourth is promised but
    // missing.
    const Case cases[] = {
        {"type 57", first, 57, true, 3, "BinaryUnit::Load: unknown unit type 57"},
        {"length beyond the end", second + 4, 255, false, 1, "BinaryUnit::Load: can't read unit length"},
        {"negative length", second + 7, 0xFF, false, 1, "BinaryUnit::Load: can't read unit length"},
        {"too many units", 8, 4, false, 3, "BinaryUnit::Load: can't read unit type"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const PlayerFolder folder;
        Bytes bytes = Saved(SmallSave());
        bytes[c.at] = c.value;
        BinaryData loaded;
        EXPECT_EQ(Load(loaded, bytes), c.loads);
        EXPECT_EQ(loaded.NumUnits(), c.units);
        EXPECT_NE(folder.Log().find(c.logged), std::string::npos);
    }
}

TEST(BinaryData, NestedTooDeepIsNoSave) {
    // 64 levels are the limit; 100000 could also use up the stack if they were followed without
    // one.
    for (const int depth : {64, 65, 100000}) {
        DataStream stream;
        for (const int number : {25, 0, 1}) stream.WriteInt32(number);
        for (int i = 1; i <= depth; ++i) {
            // A unit of type 1 with no payload and one child, except for the last, which has none.
            for (const int number : {1, 0, i < depth ? 1 : 0}) stream.WriteInt32(number);
        }
        stream.Seek(0);
        BinaryData loaded;
        EXPECT_EQ(loaded.Load(stream), depth == 64) << depth;
    }
}

TEST(BinaryData, DamagedFilesNeverDoHarm) {
    const Bytes good = Saved(SmallSave());
    for (std::size_t length = 0; length < good.size(); ++length) {
        BinaryData loaded;
        EXPECT_FALSE(Load(loaded, Bytes(good.begin(), good.begin() + static_cast<std::ptrdiff_t>(length))))
            << length;
    }
    for (std::size_t at = 0; at < good.size(); ++at) {
        // Changes of 1, 8 and so on to 253, never 0, so the byte does become another. A damaged
        // payload may still load; what was read must then survive saving and loading again.
        for (int change = 1; change < 256; change += 7) {
            Bytes damaged = good;
            damaged[at] ^= static_cast<std::uint8_t>(change);
            BinaryData loaded, again;
            if (!Load(loaded, damaged)) continue;
            EXPECT_TRUE(Load(again, Saved(loaded))) << "byte " << at << " changed by " << change;
        }
    }
}

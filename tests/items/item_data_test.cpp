/*
 * Checks what an item keeps through a save, what is lost when the catalog has changed, and how
 * level, quality and effects alter its damage, price, stars and tooltip. Each test loads a catalog
 * from XML strings, and Create makes items from it. Saved writes an item to a unit, and Loaded
 * builds a new item from that unit and an ItemInfo. As the info comes from the catalog, a test can
 * swap the catalog between the two steps and so load an old save into a changed game.
 */
#include "items/item_data.h"

#include <gtest/gtest.h>

#include "characters/game_player.h"
#include "core/player_folder.h"
#include "core/saved_units.h"
#include "game/save/player_profile.h"
#include "items/catalog.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/weapon_info.h"
#include "items/potion_info.h"
#include "rules/balance/game_variables.h"
#include "save/save_file.h"

namespace {

// Damage starts at 4-6 and grows by 1.1 and 1.5 a level. The tests below count on the two gem
// slots and on the three effects, which a Legendary sword has all of.
constexpr char kSword[] =
    "<Info id='1' type='Weapon' weaponType='Sword' subType='Sword' address='A'><NumGemSlots>2</NumGemSlots>"
    "<Price value='120'/><Effects count='#i:0,3'><E type='Crit' value='0.1' value_add='0.1'/>"
    "<E type='StunChance'/><E type='AttackPercent' magicType='Magic'/></Effects>"
    "<HandItemParameters><Damage>#ul:4-6</Damage><DamageMinLevelAdd>1.1</DamageMinLevelAdd>"
    "<DamageMaxLevelAdd>1.5</DamageMaxLevelAdd></HandItemParameters><WeaponInfo/></Info>";
constexpr char kGem[] =
    "<Info id='2' type='Gem'><Price value='37'/><Effects><E type='Health' value='8' value_add='6'/></Effects>"
    "</Info>";
constexpr char kPotion[] = "<Info id='3' type='Potion'><Price value='37'/><Quality>Good</Quality></Info>";

template <class T = ItemData>
std::shared_ptr<T> Create(std::uint16_t id, std::uint64_t level = 1,
                          ItemQuality quality = ItemQuality::Common) {
    // The cast gives null when the id belongs to another kind of item than T.
    return std::dynamic_pointer_cast<T>(ItemsManager::GetInfo(id)->CreateData(level, quality));
}

BinaryUnit Saved(const ItemData& item) {
    BinaryUnit unit(BinaryUnitType::Item);
    item.Save(unit);
    // Writing leaves the stream at its end, and loading reads from where the stream stands.
    unit.Stream().Seek(0);
    return unit;
}

// The unit is taken by value, so reading moves the position in a copy and the caller can load the
// same unit again.
template <class T = ItemData>
std::shared_ptr<T> Loaded(const ItemInfo& info, BinaryUnit unit) {
    return std::dynamic_pointer_cast<T>(info.CreateData(unit));
}

TEST(ItemData, ComesBackFromTheSaveGameWithAllThatIsItsOwn) {
    LoadItems(std::string(kSword) + kGem + kPotion);
    const auto sword = Create<WeaponData>(1, 7, ItemQuality::Legendary);
    sword->IncreaseLevel();
    sword->IncreaseLevel();
    sword->SetPosition({1, 2, 3});
    sword->SetRotation({0.5f, -0.5f, 0.5f, -0.5f});
    sword->SetNew(true);
    sword->SetMarked(true);
    sword->SetLost(true);
    EXPECT_TRUE(sword->InsertGem(Create<GemData>(2, 3)));
    EXPECT_TRUE(sword->InsertGem(Create<GemData>(2, 4)));
    // Both slots are taken, so the third gem is refused and the two inside stay.
    EXPECT_FALSE(sword->InsertGem(Create<GemData>(2, 5)));

    const BinaryUnit unit = Saved(*sword);
    // The lengths pin down the layout of the save: a field added or dropped in Save shows here.
    // The children are the gems in slot order and then the effects, with one byte for the list and
    // two for each of the three.
    EXPECT_EQ(unit.Stream().Length(), 46);
    ASSERT_EQ(unit.NumChildren(), 3);
    EXPECT_EQ(unit.GetChild(0).Stream().Length(), 47);
    EXPECT_EQ(unit.GetChild(2).Stream().Length(), 1 + 2 * 3);
    EXPECT_EQ(Saved(*Create(2)).Stream().Length(), 45);
    EXPECT_EQ(Saved(*Create(3)).Stream().Length(), 29);

    const auto loaded = Loaded<WeaponData>(sword->Info(), unit);
    EXPECT_EQ(loaded->Level(), 9u);
    EXPECT_EQ(loaded->IncreasedLevel(), 2u);
    EXPECT_EQ(loaded->Position(), sword->Position());
    EXPECT_EQ(loaded->Rotation(), sword->Rotation());
    EXPECT_TRUE(loaded->IsNew());
    // The mark is the one flag of the three that isn't saved.
    EXPECT_FALSE(loaded->IsMarked());
    EXPECT_TRUE(loaded->IsLost());
    EXPECT_EQ(loaded->ItemQuality(), ItemQuality::Legendary);
    EXPECT_EQ(loaded->BuyPrice(), sword->BuyPrice());
    // Level 9 adds eight times: 4 + 1.1 * 8 = 12.8, cut to 12.
    EXPECT_EQ(loaded->HandItemParameters().damage.Min, 12u);
    ASSERT_EQ(loaded->NumGems(), 2);
    EXPECT_EQ(loaded->GetGem(1)->Level(), 4u);
    EXPECT_EQ(loaded->GetGem(1)->Effects().NumEffects(), 1);
    ASSERT_EQ(loaded->Effects().NumEffects(), 3);
    EXPECT_EQ(loaded->Effects().GetEffect(0)->EffectType(), EffectType::Attack);  // magic ones first
    // Taking out a gem closes the gap, so the second gem moves to index 0.
    EXPECT_EQ(loaded->ExtractGem(0)->Level(), 3u);
    EXPECT_EQ(loaded->GetGem(0)->Level(), 4u);
}

TEST(ItemData, LosesOnlyWhatTheGameNoLongerKnows) {
    PlayerFolder folder;
    FileSystem::MKDir("Data");
    // This text shows later that Save.data.bad is a copy of the save as it was before the loss.
    folder.Write(SaveFile::kPath, "with a gem");
    LoadItems(std::string(kSword) + kGem);
    const auto sword = Create<WeaponData>(1, 7, ItemQuality::Legendary);
    sword->InsertGem(Create<GemData>(2));
    const BinaryUnit unit = Saved(*sword);

    struct Case {
        const char* items;
        std::int32_t gems, effects;  // no item with -1 gems
        const char* logged;
    };
    constexpr char plain_sword[] =
        "<Info id='1' type='Weapon' weaponType='Sword' address='A'><Effects count='#i:0,1'><E type='Crit'/>"
        "</Effects><WeaponInfo/></Info>";
    const std::string with_gem = std::string(plain_sword) + kGem;
    const std::string with_potion = std::string(plain_sword) + "<Info id='2' type='Potion'/>";
    // The unit stays the same while the catalog changes. An unknown effect or gem is left out and
    // the sword still loads, and the gem stays even where the sword names no gem slots. With id 2
    // now a potion the sword doesn't load at all, and no copy of the save is made. That case looks
    // for an empty text, which is found in any log.
    const Case cases[] = {
        {with_gem.c_str(), 1, 1, "StunChance effect not found at 1"},
        {kSword, 0, 3, "Item with id = 2 not found, item probably was deleted"},
        {with_potion.c_str(), -1, 0, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.items);
        LoadItems(c.items);
        const auto loaded = Loaded<WeaponData>(*ItemsManager::GetInfo(1), unit);
        ASSERT_EQ(loaded ? loaded->NumGems() : -1, c.gems);
        EXPECT_EQ(loaded ? loaded->Effects().NumEffects() : 0, c.effects);
        EXPECT_NE(folder.Log().find(c.logged), std::string::npos);
        EXPECT_EQ(folder.Read("Data/Save.data.bad"), loaded ? "with a gem" : "");
        SaveFile::Reset();
        // Removed so that the next case can't pass on a copy left by this one.
        std::filesystem::remove(folder.path / "Data/Save.data.bad");
    }
    LoadItems(std::string(kSword) + kGem);
    BinaryUnit with_more = unit;
    // A child that the sword doesn't expect doesn't stop the load, but the save is still copied.
    with_more.CreateChildUnit(BinaryUnitType::Door);
    EXPECT_TRUE(Loaded<WeaponData>(*ItemsManager::GetInfo(1), with_more));
    EXPECT_EQ(folder.Read("Data/Save.data.bad"), "with a gem");
}

TEST(ItemData, IsNotReadFromAUnitThatWasCutShort) {
    LoadItems(std::string(kSword) + kGem);
    const auto sword = Create<WeaponData>(1, 7, ItemQuality::Legendary);
    sword->InsertGem(Create<GemData>(2));
    const auto is_read = [&](const BinaryUnit& unit) { return Loaded(sword->Info(), unit) != nullptr; };
    const auto shorten = [](BinaryUnit& unit, int by) { Cut(unit, unit.Stream().Length() - by); };
    const BinaryUnit whole = Saved(*sword);
    EXPECT_TRUE(is_read(whole));
    // Here -1 is the sword itself, 0 its gem and 1 its effects. One byte missing from any of them
    // refuses the whole sword.
    for (const int part : {-1, 0, 1}) {
        SCOPED_TRACE(part);
        BinaryUnit unit = whole;
        shorten(part < 0 ? unit : unit.GetChild(part), 1);
        EXPECT_FALSE(is_read(unit));
    }
    BinaryUnit unit = whole;
    // The effects take 1 + 2 * 3 = 7 bytes, so their stream is now empty. That counts as having no
    // effects, not as damage.
    shorten(unit.GetChild(1), 7);  // an empty list of effects
    EXPECT_TRUE(is_read(unit));
}

TEST(ItemData, GrowsWithTheSmithsWork) {
    LoadItems(kSword);
    const auto sword = Create<WeaponData>(1, 1, ItemQuality::Legendary);
    EXPECT_EQ(sword->GetStarsCount(), 0);
    const auto& effects = sword->Effects();
    effects.GetEffect(2)->SetForgeEffect(true);
    // Kept for comparison: raising the level puts a new effect in this place, so a pointer from
    // before still shows the old one. The type and the forge mark carry over.
    const auto weak = effects.GetEffect(2);
    std::vector<std::int32_t> stars;
    while (sword->LevelCanBeIncreased()) {
        sword->IncreaseLevel();
        stars.push_back(sword->GetStarsCount());
    }
    // Stars run from 1 to 3 and begin again, so the fifth and last step ends on 2.
    EXPECT_EQ(stars, (std::vector{1, 2, 3, 1, 2}));
    EXPECT_EQ(sword->Level(), 6u);
    // Level 6 adds five times: 4 + 5.5 = 9.5 and 6 + 7.5 = 13.5, cut to 9 and 13.
    EXPECT_EQ(sword->HandItemParameters().damage, (RangeUlong{9, 13}));
    EXPECT_NE(effects.GetEffect(2), weak);
    EXPECT_EQ(effects.GetEffect(2)->EffectType(), weak->EffectType());
    EXPECT_TRUE(effects.GetEffect(2)->IsForgeEffect());
}

TEST(ItemData, AsksWhetherTheSmithMayWorkOnIt) {
    struct Case {
        const char* elements;
        bool level, quality, melted;
    };
    // Create passes Common each time, so the answers differ by the Info alone. Rust forbids
    // everything and Uniq leaves only melting. A ring and an Epic hat can't gain levels, and a
    // Legendary hat can't get a better quality.
    const Case cases[] = {
        {"<ClothesInfo type='Hat'/>", true, true, true},
        {"<ClothesInfo type='Ring'/>", false, true, true},
        {"<ClothesInfo type='Hat'/><Tags>Rust</Tags>", false, false, false},
        {"<ClothesInfo type='Hat'/><Tags>Uniq</Tags>", false, false, true},
        {"<ClothesInfo type='Hat'/><Quality>Legendary</Quality>", true, false, true},
        {"<ClothesInfo type='Hat'/><Quality>Epic</Quality>", false, true, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.elements);
        LoadItems("<Info id='1' type='Clothes' address='A'>" + std::string(c.elements) + "</Info>");
        const auto hat = Create(1);
        EXPECT_EQ(hat->LevelCanBeIncreased(), c.level);
        // Naming ItemData calls its own version, even where a derived class overrides it.
        EXPECT_EQ(hat->ItemData::QualityCanBeImproved(), c.quality);
        EXPECT_EQ(hat->CanBeMelted(), c.melted);
    }
}

TEST(ItemData, CostsMoreWithItsLevelAndEffects) {
    LoadItems(std::string(kSword) + kGem + kPotion);
    EXPECT_EQ(Create(3)->BuyPrice().value, 37u);
    // The gem's Info has the same 37 as the potion's, but the potion costs just that and the gem
    // doesn't.
    EXPECT_EQ(Create(2)->BuyPrice().value, 35u);
    const auto sword = Create(1, 30, ItemQuality::Legendary);  // two simple effects and a magic one
    EXPECT_EQ(sword->BuyPrice().value, 2910u);
    // Selling brings a third of the buying price: 2910 / 3 = 970.
    EXPECT_EQ(sword->SellPrice().value, 970u);
}

TEST(Gems, ShowTheirWholeLevelAsStars) {
    LoadItems(kGem);
    std::vector<std::int32_t> stars;
    // Stars count the levels above the first in rounds of three: level 4 gives 3 and level 5 gives
    // 1 again. Level 0 gives none, so the unsigned level must not wrap below zero.
    for (std::uint64_t level = 0; level < 6; ++level) stars.push_back(Create(2, level)->GetStarsCount());
    EXPECT_EQ(stars, (std::vector{0, 0, 1, 2, 3, 1}));
}

TEST(ItemData, SaysInItsTooltipWhetherItFitsThePlayer) {
    PlayerProfile::Reset();
    PlayerProfile::GamePlayer().PlayerStats().SetStartValues();
    LoadItems("<Info id='1' type='Gem'><GUIInfo title='ruby'/></Info>");
    const auto last_line = [](std::uint64_t level) {
        const std::string tooltip = Create(1, level)->GetTooltip();
        constexpr std::string_view title = "<color=#FFFFFFFF>ruby</color>\n";
        EXPECT_TRUE(tooltip.starts_with(title)) << tooltip;
        // The title line is cut off to leave the level line. A tooltip shorter than the title
        // would make substr throw.
        return tooltip.substr(title.size());
    };
    // Red is for an item above the player's level and green for one that fits. Once the player is
    // past level 5, the same item of level 1 turns grey.
    EXPECT_EQ(last_line(2), "<color=#FF0000FF>level 2</color>");
    EXPECT_EQ(last_line(1), "<color=#00FF00FF>level 1</color>");
    PlayerProfile::GamePlayer().PlayerStats().AddExperience(10000);
    ASSERT_GT(PlayerProfile::GamePlayer().PlayerStats().Level(), 5u);
    EXPECT_EQ(last_line(1), "<color=#7F7F7FFF>level 1</color>");
}

}  // namespace

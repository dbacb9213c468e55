#include "items/item_info.h"

#include <gtest/gtest.h>

#include <set>

#include "characters/game_player.h"
#include "core/assets/assets_manager.h"
#include "core/player_folder.h"
#include "engine/content.h"
#include "game/save/player_profile.h"
#include "items/book_info.h"
#include "items/catalog.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/equipment/shield_info.h"
#include "items/equipment/weapon_info.h"
#include "items/key_info.h"
#include "items/potion_info.h"
#include "rules/balance/game_variables.h"

namespace {

/// The only item there is.
template <class T = ItemInfo>
const T& Load(const std::string& attributes, const std::string& elements = "") {
    LoadItems("<Info id='7' " + attributes + ">" + elements + "</Info>");
    return dynamic_cast<const T&>(*ItemsManager::GetInfo(7));
}

TEST(ItemInfo, KeepsItsDefaultsWhereTheDataAreSilent) {
    const ItemInfo& gold = Load("type='Gold'");
    EXPECT_EQ(gold.ChestChance(), 1);
    EXPECT_EQ(gold.StoreCount(), 1);
    EXPECT_EQ(gold.StackSize(), 1);
    EXPECT_EQ(gold.Price(), (Price{1, CurrencyType::Gold}));
    EXPECT_EQ(gold.MainSlotType(), SlotType::Items);
    EXPECT_EQ(Load("type='Gem'").Level(), (RangeUlong{1, 100}));
}

TEST(ItemInfo, ReadsWhatEveryItemCanHave) {
    const ItemInfo& key = Load("type=' Key ' subType='Magic' keyType='Key2' address='Items/Key'",
                               "<GUIInfo title='Item.KEY' info='Über.Key'/><Weight>0.5</Weight>"
                               "<OneLevel>TRUE</OneLevel><Tags>Chest, Uniq,None</Tags><Stack> Inf </Stack>"
                               "<ChestChance>some</ChestChance><Store chance='0.5'/>"
                               "<Quality>legendary</Quality><Price value='37' currency=' Diamond '/>");
    EXPECT_EQ(key.Title(), "item.key");
    EXPECT_EQ(key.GUIInfo(), "über.key");
    EXPECT_EQ(key.Weight(), 0.5f);
    EXPECT_TRUE(key.OneLevel());
    EXPECT_EQ(key.Tags(), TagBit(ItemTag::Chest) | TagBit(ItemTag::Uniq));
    EXPECT_EQ(key.StackSize(), 2147483647);
    EXPECT_EQ(key.ChestChance(), 0);
    EXPECT_EQ(key.StoreChance(), 0.5f);
    EXPECT_TRUE(key.OverrideQuality());
    EXPECT_EQ(key.Quality(), ItemQuality::Common);
    EXPECT_EQ(key.Price(), (Price{37, CurrencyType::Diamond}));
    EXPECT_EQ(key.GetItemSoundMaterial(), ItemSoundMaterial::MagicKey);
}

TEST(ItemInfo, NamesWhatIsWrongWithItsIdAndLine) {
    PlayerFolder folder;
    ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
    struct Case {
        const char* infos;
        const char* messages;
    };
    const Case cases[] = {
        {"<Info type='Hat'/>",
         "Unknown, id , line 1\nItemsManager::Load:: can't create info with type: Unknown\n"},
        {"<Info id='x' type='Gold'/>", "Gold, id x, line 1\nItemInfo::Load: wrong info id: 0\n"},
        {"<Info id='3' type='Gold'/>\n<Info id='3' type='Gem'/>",
         "Gem, id 3, line 2\nItemsManager::Load:: dublicate info id = 3\n"},
        {"<Info id='1' type='Clothes' subType='Hat'/>",
         "Clothes, id 1, line 1\nItemInfo::Load: empty prefab path in info: 1\n"},
        {"<Info id='1' type='Clothes' subType='Ring'/>",
         "Clothes, id 1, line 1\nClothesInfo::Load: can't find ClothesInfo tag in info: 1\n"},
        {"<Info id='1' type='Weapon' weaponType='Axe' address='A'/>",
         "Weapon, id 1, line 1\nWeaponInfo::Load: can't find WeaponInfo tag in info: 1\n"},
        {"<Info id='1' type='Weapon' address='A'><WeaponInfo><Speed>Fast</Speed></WeaponInfo></Info>",
         "Weapon, id 1, line 1\nWeapon::WeaponParameters::Load unknown speed value Fast\n"},
        {"<Info id='1' type='Weapon' address='A'><WeaponInfo><Range>Unknown</Range></WeaponInfo></Info>",
         "Weapon, id 1, line 1\nWeapon::WeaponParameters::Load unknown range value Unknown\n"},
        {"<Info id='1' type='Shield' address='A'><Effects><E type='Luck'/></Effects></Info>",
         "Shield, id 1, line 1\nDressItem::Load:: unable load effects for 1\n"
         "ItemEffectsInfoList::Load: unable load effect\n"
         "ItemEffectsInfoList::EffectParametersInfo::Load: can't create effect with type Luck\n"},
        {"<Info id='1' type='Potion'><Effects><E type='Luck'/></Effects></Info>",
         "Potion, id 1, line 1\nPotionInfo::Load:: unable load effects for potion 1\n"
         "EffectList::Load: can't create effect with type Luck\n"},
        {"<Info id='1' type='Key'/>",
         "Key, id 1, line 1\nKeyInfo::Load: key should have keyType (Key1/Key2/Key3/Key4/Key5)!\n"},
        {"<Info id='1' type='Key' keyType='Key1'/><Info id='2' type='Key' keyType='Key1'/>",
         "Key, id 2, line 1\nKeyInfo::Load: key 1 already has keyType Key1\n"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(LoadError(LoadItems, c.infos),
                  "ItemsManager::Load:: can't load info " + std::string(c.messages));
}

TEST(ItemInfo, GetsItsIconLaterOrOneLineSaysWhyNot) {
    engine::TestContent content;
    content.Write("Materials/Palette.xml", "<Palette><Color name='gold' value='#ffcc00'/></Palette>");
    content.Write("UI/Items.xml",
                  "<Atlas><Sprite name='gold' size='8 8'><Circle radius='4' fill='gold'/></Sprite></Atlas>");
    LoadItems(
        "<Info id='1' type='Gold'><Icon atlas='UI/Items' icon='gold'/></Info>"
        "<Info id='2' type='Diamond'><Icon atlas='UI/Items' icon='ruby'/></Info>");
    EXPECT_EQ(ItemsManager::GetInfo(1)->Icon(), nullptr);
    FinishIcons();
    EXPECT_NE(ItemsManager::GetInfo(1)->Icon(), nullptr);
    EXPECT_EQ(ItemsManager::GetInfo(2)->Icon(), nullptr);
    const auto log = content.TakeLog();
    EXPECT_EQ(log.size(), 1u) << testing::PrintToString(log);
}

TEST(ClothesInfo, ReadsHowItIsWorn) {
    PlayerFolder folder;
    const auto& boots = Load<ClothesInfo>(
        "type='Clothes' subType='Boots' address='Items/Boots'",
        "<NumGemSlots>2</NumGemSlots><Epic level='3'/><CraftType> WoodLeather </CraftType>"
        "<ClothesInfo type='Shoes' is_skinned='False'><Boots height='High'/><HideBodyParts parts='Head, "
        "Arms'/>"
        "<ArmorType> Heavy </ArmorType><HideBodyParts parts='Feet,Feet,Count'/>"
        "<ClothesParameters level='#ul:5-20'><Armor>50</Armor></ClothesParameters>"
        "<ClothesParameters level='#ul:1-10'><Armor>3</Armor></ClothesParameters></ClothesInfo>");
    EXPECT_EQ(boots.ClothesType(), ClothesSlotType::Shoes);
    EXPECT_FALSE(boots.IsSkinned());
    EXPECT_EQ(boots.BootsType(), BootsType::High);
    EXPECT_EQ(boots.ArmorType(), ArmorType::Heavy);
    using enum BodyPartType;
    EXPECT_EQ(std::vector(boots.HideBodyParts().begin(), boots.HideBodyParts().end()),
              (std::vector{Head, Feet, Feet}));
    EXPECT_EQ(boots.GetArmor(7), 3u);
    EXPECT_EQ(boots.GetArmor(11), 50u);
    EXPECT_EQ(boots.NumGemSlots(), 2);
    EXPECT_EQ(boots.EpicLevel(), 3);
    EXPECT_EQ(boots.CraftType(), CraftRecipeType::WoodLeather);
    EXPECT_NE(folder.Log().find("Clothes 7 has intersected clothes parameters ranges [1,10] and [5,20]"),
              std::string::npos);
    EXPECT_EQ(
        Load<ClothesInfo>("type='Clothes' subType='Ring'", "<ClothesInfo type='Weapon'/>").ClothesType(),
        ClothesSlotType::Undefined);
}

TEST(DressItemInfo, HasTheQualitiesThatItsEffectsAllow) {
    struct Case {
        const char* elements;
        ItemQualityRange expected;
    };
    using enum ItemQuality;
    const Case cases[] = {
        {"<Effects count='#i:2,7'/>", {Rare, Epic}},
        {"<Effects count='#i:-1,0'/>", {Common, Common}},
        {"<Effects count='#i:2,7'/><Quality>Good</Quality>", {Good, Good}},
        {"", {Common, Common}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.elements);
        EXPECT_EQ(Load("type='Shield' address='A'", c.elements).GetPossibleItemQuality(), c.expected);
    }
}

TEST(WeaponInfo, TakesItsNumbersFromTheTablesOfItsClasses) {
    PlayerFolder folder;
    ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
    const auto& weapon = Load<WeaponInfo>(
        "type='Weapon' subType='Sword' weaponType='Spear' address='Items/Sword'",
        "<WeaponInfo><Hand>TwoHanded</Hand><Speed> VeryHigh </Speed><Speed>Low</Speed>"
        "<StaminaWaste>High</StaminaWaste><Range>Long</Range><DamageType>Piersing</DamageType></WeaponInfo>"
        "<HandItemParameters "
        "level='#ul:1-9'><Damage>#ul:10-12</Damage><DamageMinLevelAdd>1.5</DamageMinLevelAdd>"
        "<DamageMaxLevelAdd>2</DamageMaxLevelAdd></HandItemParameters>");
    EXPECT_EQ(weapon.HandType(), HandPrefabType::TwoHanded);
    EXPECT_EQ(weapon.DamageType(), WeaponInfo::WeaponDamageType::Piersing);
    EXPECT_EQ(weapon.SpeedBase(), 0.9f);
    EXPECT_EQ(weapon.SpeedPowerTired(), 0.63f);
    EXPECT_EQ(weapon.StaminaWastePower(), 13);
    EXPECT_EQ(weapon.Range(), 0.5f);
    EXPECT_EQ(weapon.GetHandItemParameters(3).damage, (RangeUlong{13, 16}));
    EXPECT_NE(folder.Log().find("WeaponInfo::Load:: unknow weapon type Sword at 7"), std::string::npos);

    const auto& shield =
        Load<ShieldInfo>("type='Shield' address='A'", "<BackItemType> bigshield </BackItemType>");
    EXPECT_EQ(shield.BackItemType(), BackItemType::BigShield);
    EXPECT_EQ(shield.ArmorType(), ArmorType::Light);
    EXPECT_EQ(shield.HandType(), HandPrefabType::LeftHand);
}

TEST(KeyInfo, IsFoundByItsType) {
    PlayerFolder folder;
    Load("type='Key' keyType='Key1'");
    EXPECT_EQ(KeyInfo::GetKeyId(KeyInfo::KeyType::Key1), 7);
    EXPECT_EQ(KeyInfo::GetKeyId(KeyInfo::KeyType::Key3), 0);
    EXPECT_NE(folder.Log().find("Key with type Key3 was not found!"), std::string::npos);
}

TEST(Consumables, ActOnThePlayer) {
    GameVariables::Load(
        ParseDocument("<GameVariables><Stats><StartStats>10</StartStats></Stats></GameVariables>"));
    PlayerProfile::Reset();
    GamePlayer& player = PlayerProfile::GamePlayer();
    player.PlayerStats().SetStartValues();
    std::vector<PlayerActionEvent> actions;
    player.EventPlayerAction().Connect([&](PlayerActionEvent action) { actions.push_back(action); });
    const auto use = [&](const ItemInfo& info) {
        const auto item = info.CreateData(1, ItemQuality::Common);
        dynamic_cast<IConsumablesData&>(*item).Use(player);
    };
    use(Load("type='Book'", "<Exp>55</Exp>"));
    EXPECT_EQ(player.PlayerStats().CurrentExperience(), 71u);

    const auto& potion = Load<PotionInfo>("type='Potion'",
                                          "<Effects><E type='Heal'/></Effects><DrinkSound>gulp</DrinkSound>"
                                          "<DrinkMessages> a, ,b </DrinkMessages>");
    use(potion);
    EXPECT_EQ(actions, (std::vector{PlayerActionEvent::ReadBook, PlayerActionEvent::DrinkPotion}));
    EXPECT_EQ(potion.DrinkSound(), "gulp");
    std::set<std::string> messages;
    for (int i = 0; i < 50; ++i) messages.insert(potion.GetRandomDrinkMessage());
    EXPECT_EQ(messages, (std::set<std::string>{"a", "b"}));
}

}  // namespace

#include <gtest/gtest.h>

#include "core/assets/asset_load_exception.h"
#include "core/documents.h"
#include "core/player_folder.h"
#include "items/back_item_settings.h"
#include "items/equipment/item_parameters_manager.h"

using namespace ItemParametersManager;
using enum ItemParameterType;

TEST(ItemParameters, TurnWeaponClassesIntoNumbers) {
    const PlayerFolder player;
    Load(ShippedDocument("ItemParameters/ItemParameters"));
    EXPECT_EQ(GetFloatValue(WeaponSpeed, 1, "power_tired"), 0.63f);
    EXPECT_EQ(GetFloatValue(StaminaWaste, 4, "first"), 8);
    EXPECT_EQ(GetFloatValue(WeaponRange, 5, "range"), 0.75f);
    EXPECT_EQ(MaxBaseSpeed(), GetFloatValue(WeaponSpeed, 5, "base"));
    EXPECT_EQ(MinStaminaWastePower(), 7);
    EXPECT_EQ(player.Log().find("Can't find"), std::string::npos);
    EXPECT_EQ(GetIntValue(WeaponRange, 0, "range"), 0);
    EXPECT_NE(player.Log().find("GetIntValue Can't find parameter type WeaponRange"), std::string::npos);
}

TEST(ItemParameters, SkipCommentsAndStopAtAWrongTable) {
    std::string speeds = "<T name='WeaponSpeed'><!-- slow --><R base='2'/>";
    for (int i = 0; i < 5; ++i) speeds += "<R/>";
    speeds += "</T>";
    struct Case {
        std::string tables;
        bool loads;
    };
    const Case cases[] = {
        {speeds + "<T name='WeaponDamage'/>", true},
        {speeds + speeds, false},
        {"<T name='WeaponSpeed'><R/></T>", false},
        {"", true},
    };
    for (const auto& c : cases) {
        Reset();
        const XmlNode document = ParseDocument("<ItemParameters>" + c.tables + "</ItemParameters>");
        if (c.loads)
            EXPECT_NO_THROW(Load(document)) << c.tables;
        else
            EXPECT_THROW(Load(document), AssetLoadException) << c.tables;
    }
    EXPECT_EQ(MaxBaseSpeed(), 0);  // without a table

    Reset();
    Load(ParseDocument("<ItemParameters>" + speeds + "</ItemParameters>"));
    EXPECT_EQ(GetFloatValue(WeaponSpeed, 0, "base"), 2);
    EXPECT_EQ(GetFloatValue(WeaponSpeed, 0, "tired"), 0);
}

TEST(BackItemSettings, PlaceEachShapeOfShieldOnce) {
    BackItemSettingsManager::Load(ShippedDocument("ItemParameters/BackItemSettings"));
    const auto type = BackItemSettingsManager::GetBackItemType(" bigshield ");
    ASSERT_EQ(type, BackItemType::BigShield);
    EXPECT_EQ(BackItemSettingsManager::GetBackItemSettings(type)->Position, Vec3(0, 0, -0.14f));
    for (const char* name : {"ZizurezShield", " muromecshield "})
        EXPECT_EQ(BackItemSettingsManager::GetBackItemType(name), BackItemType::ZizurezShield) << name;
    EXPECT_EQ(BackItemSettingsManager::GetBackItemSettings(BackItemType::ZizurezShield), nullptr);

    struct Case {
        const char *document, *message;
    };
    const Case cases[] = {
        {"<Back/>", "BackItemSetingsManager::Load: wrong xml tag: Back\n"},
        {"<BackItemSettings><Settings type='hat'/></BackItemSettings>",
         "BackItemSetingsManager::Load: unknown back item type = hat\n"},
        {"<BackItemSettings><Settings type='bigshield'/></BackItemSettings>",
         "BackItemSetingsManager::Load: dublicate back item settings type = BigShield\n"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(LoadError(BackItemSettingsManager::Load, ParseDocument(c.document)), c.message);
}

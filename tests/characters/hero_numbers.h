/*
 * Shared helpers for tests of the hero's numbers: they build effects from attribute text, let game
 * time pass, and give a fixture with a new hero's stats, effects and inventory. Item data and
 * texts are not loaded by the fixture, so a test that needs them calls LoadItems or LoadTexts
 * first.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "characters/effects/effect_list.h"
#include "characters/game_player.h"
#include "core/documents.h"
#include "core/texts/localization.h"
#include "engine/scene/clock.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/items_manager.h"

using Parameter = CharacterParameterType;
using EffectSource = CharacterEffectInfo::EffectSource;

/// From the attributes of its element.
inline EffectList::Effect EffectInfo(const std::string& attributes,
                                     EffectSource source = EffectSource::Item) {
    EffectList list;
    list.Load(ParseDocument("<Effects><Effect " + attributes + "/></Effects>"), source);
    return list.GetEffect(0);
}

// The magic type is left at its zero value, and the effect is made for the Enemy group.
inline EffectDataList::Effect LiveEffect(const std::string& attributes,
                                         EffectSource source = EffectSource::Item, int level = 1) {
    return EffectInfo(attributes, source)->CreateData(level, {}, CharacterGroup::Enemy);
}

/// In frames of a quarter of a second, which add up without error.
inline void Pass(CharacterEffectsManager& effects, float seconds) {
    // Rounds up to whole frames: 1 second makes four updates, 0.3 makes two, and 0 or less makes
    // none. The clock moves before each update, so the effects see the new time.
    for (; seconds > 0; seconds -= 0.25f) {
        engine::Clock::Advance(0.25f);
        effects.Update();
    }
}

/// The hero of a new game, without a figure.
struct HeroNumbers : testing::Test {
    // The references below are bound before this body runs, so it works on the profile's own
    // player, not on a copy.
    HeroNumbers() {
        stats.SetStartValues();
        effects.Init();
    }

    static void LoadItems() {
        ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
        for (const char* name : {"Weapons", "Shields", "Gems", "Jewellery", "Potions", "Resources"})
            ItemsManager::Load(ShippedDocument(std::string("GameInfo/") + name));
    }
    static void LoadTexts() {
        std::ostringstream texts;
        // The path is relative, so the tests must run from the folder that contains data.
        texts << std::ifstream("data/Localization/texts_eng.json").rdbuf();
        Localization::Init("eng");
        Localization::LoadLocalizationInfo(ShippedDocument("System/LocalizationInfo"));
        Localization::LoadJson("eng", texts.str());
    }
    static std::shared_ptr<ItemData> NewItem(std::uint16_t id) {
        // The id must belong to an item that is already loaded, as the info is used without a null
        // check.
        return ItemsManager::GetInfo(id)->CreateData(1, ItemQuality::Common);
    }

    float Fraction(Parameter type) const { return stats.GetFloatParameterValue(type); }
    std::uint64_t Total(Parameter type) const { return stats.GetTotalUlongParameterValue(type); }

    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    PlayerEffectsManager& effects = PlayerProfile::GamePlayer().PlayerEffectsManager();
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
};

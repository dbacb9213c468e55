#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/assets/document_icon.h"
#include "core/engine_types.h"
#include "rules/character_lights_mode.h"

/// What the data say of a dungeon level.
class LevelInfo {
public:
    /// Under the ground, or in daylight.
    enum class SelectorType : std::int32_t { Dungeon, Canyon };
    using CharacterLightsMode = ::CharacterLightsMode;
    /// What a boss has in his chest.
    struct CharacterLevelLoot {
        std::string ChestKey, LootListName;
    };

    /// The element "Level". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    std::uint16_t Id() const { return id; }
    const std::string& Name() const { return name; }
    /// In the player's language.
    std::string Title() const;
    /// Null until it is loaded.
    const engine::Asset<engine::Sprite>& Icon() const { return icon.Sprite(); }

    /// Of its enemies and their things.
    std::uint64_t Level() const { return level; }
    /// Of the player whom it is made for.
    std::uint64_t RecommendedLevel() const { return recommended_level; }
    const std::string& LevelScheme() const { return level_scheme; }
    const std::string& EnemyList() const { return enemy_list; }

    SelectorType GetSelectorType() const { return selector_type; }
    bool EnableFog() const { return enable_fog; }
    CharacterLightsMode GetCharacterLightsMode() const { return character_lights_mode; }
    bool OverrideLightColor() const { return override_light_color; }
    Color AmbientLightColor() const { return ambient_light_color; }

    // More things to wear than its chests would have anyway.
    std::int32_t CommonAdditionalDressedItems() const { return common_additional_dressed_items; }
    std::int32_t TopAdditionalDressedItems() const { return top_additional_dressed_items; }
    bool GenerateMagicKey() const { return generate_magic_key; }
    const std::vector<CharacterLevelLoot>& CharacterLootLists() const { return character_loot_lists; }

    // Unknown words give `Dungeon`.
    static SelectorType GetSelectorType(std::string_view text);
    static CharacterLightsMode GetCharacterLightsMode(std::string_view text);

private:
    void load_look(const XmlNode& element);
    void load_loot(const XmlNode& element);

    std::uint16_t id = 0;  // never 0 once it is loaded
    std::string name, title_key;
    DocumentIcon icon;
    std::uint64_t level = 1, recommended_level = 1;
    std::string level_scheme, enemy_list;

    SelectorType selector_type = SelectorType::Dungeon;
    bool enable_fog = false;
    CharacterLightsMode character_lights_mode = CharacterLightsMode::Dungeon;
    bool override_light_color = false;
    Color ambient_light_color{0, 0, 0, 1};

    std::int32_t common_additional_dressed_items = 0, top_additional_dressed_items = 0;
    bool generate_magic_key = true;
    std::vector<CharacterLevelLoot> character_loot_lists;
};

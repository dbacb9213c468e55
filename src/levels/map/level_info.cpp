/*
 * Reads a level element into fields that only loading changes. Load takes the id, names and levels
 * itself, then load_look takes the appearance and load_loot what there is to find. An id of 0 or
 * an incomplete boss entry throws, while an absent optional element leaves the field at its
 * default.
 */
#include "levels/map/level_info.h"

#include "core/texts/localization.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "levels/level_documents.h"

using namespace XmlExtensions;

void LevelInfo::Load(const XmlNode& element) {
    id = GetAttributeUShort(element, "id");
    // 0 means no level in CurrentLevel::Id, so no level may have it.
    if (id == 0) throw AssetLoadException("LevelInfo::Load: level should have id");
    name = GetAttributeString(element, "name");
    level = GetAttributeUlong(element, "level", 1);
    // Falls back on the level and so must be read after it: level 7 alone gives 7 for both, and
    // with neither attribute both are 1.
    recommended_level = GetAttributeUlong(element, "recommended_level", level);

    if (const XmlNode* node = Find(element, "Title")) title_key = GetValueString(*node);
    if (const XmlNode* node = Find(element, "Icon")) icon.Load(*node, "LevelInfo");
    if (const XmlNode* node = Find(element, "Scheme")) level_scheme = GetValueString(*node);
    if (const XmlNode* node = Find(element, "EnemyList")) enemy_list = GetValueString(*node);
    load_look(element);
    load_loot(element);
}

void LevelInfo::load_look(const XmlNode& element) {
    if (const XmlNode* node = Find(element, "SelectorType"))
        selector_type = GetSelectorType(GetValueString(*node));
    if (const XmlNode* node = Find(element, "Fog")) enable_fog = GetValueBool(*node);
    if (const XmlNode* node = Find(element, "CharacterLightsMode"))
        character_lights_mode = GetCharacterLightsMode(GetValueString(*node));
    if (const XmlNode* node = Find(element, "AmbientLightColor")) {
        // A text that is no colour turns the override off and keeps the colour from before.
        const std::optional<Color> color = LevelDocuments::ParseHtmlColor(GetValueString(*node));
        override_light_color = color.has_value();
        ambient_light_color = color.value_or(ambient_light_color);
    }
}

void LevelInfo::load_loot(const XmlNode& element) {
    if (const XmlNode* node = Find(element, "AdditionalDressedItems")) {
        common_additional_dressed_items = GetAttributeInt(*node, "common");
        top_additional_dressed_items = GetAttributeInt(*node, "top");
    }
    if (const XmlNode* node = Find(element, "GenerateMagicKey")) generate_magic_key = GetValueBool(*node);

    const XmlNode* const boss_loot = Find(element, "BossLoot");
    // Leaves the function for levels without bosses, so other elements must be read above this
    // line.
    if (!boss_loot) return;
    for (const XmlNode& node : boss_loot->children) {
        if (node.name != "Loot") continue;
        const CharacterLevelLoot loot{GetAttributeString(node, "chest"), GetAttributeString(node, "loot")};
        if (loot.ChestKey.empty())
            throw AssetLoadException("LevelInfo::Load: BossLoot: null chest attribute in Loot tag");
        if (loot.LootListName.empty())
            throw AssetLoadException("LevelInfo::Load: BossLoot: null loot attribute in Loot tag");
        // A chest key that comes twice is accepted here; LevelData::FillLootLists logs it and uses
        // the first.
        character_loot_lists.push_back(loot);
    }
}

std::string LevelInfo::Title() const {
    return Localization::Translated(title_key);
}

LevelInfo::SelectorType LevelInfo::GetSelectorType(std::string_view text) {
    return Words::Parse<SelectorType>(text).value_or(SelectorType::Dungeon);
}

CharacterLightsMode LevelInfo::GetCharacterLightsMode(std::string_view text) {
    return Words::Parse<CharacterLightsMode>(text).value_or(CharacterLightsMode::Dungeon);
}

#include "ai/character_info.h"

#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/math/utils_math.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/values.h"
#include "engine/ground/ground.h"

namespace {

using namespace XmlExtensions;

/// Words between commas, in any letter case. Unknown ones add nothing.
template <class Bit>
std::int32_t parse_bits(const std::string& text) {
    std::int32_t bits = 0;
    for (const std::string_view word : engine::SplitList(text))
        if (const auto bit = Words::ParseAnyCase<Bit>(word)) bits |= static_cast<std::int32_t>(*bit);
    return bits;
}

std::string find_text(const XmlNode& element, std::string_view name) {
    const XmlNode* found = Find(element, name);
    return found ? GetValueString(*found) : "";
}

}  // namespace

CharacterInfo::CharacterType CharacterInfo::GetCharacterType(std::string_view word) {
    return Words::Parse<CharacterType>(word).value_or(CharacterType::Unknown);
}

void CharacterInfo::Load(const XmlNode& element, CharacterType character_type) {
    type = character_type;
    info_id = GetAttributeUShort(element, "id");
    if (info_id == 0)
        throw AssetLoadException("CharacterInfo::Load: can't load custom character: wrong info id");
    prefab_address = GetAttributeString(element, "address");
    if (prefab_address.empty())
        throw AssetLoadException("CharacterInfo::Load: empty prefab path in character: " +
                                 std::to_string(info_id));
    tags = parse_bits<AICharacterTag>(GetAttributeString(element, "tags"));
    if (const XmlNode* info = Find(element, "Info")) load_info(*info);

    const XmlNode* behaviors_element = Find(element, "Behaviors");
    if (!behaviors_element) return;
    for (const XmlNode& child : behaviors_element->children) {
        if (child.name == "BehaviourList") add_list(child);
        if (child.name == "Behavior") load_behavior(child);
        if (child.name == "BehaviorMod") load_mod(child);
    }
    load_effects(element);
}

void CharacterInfo::load_info(const XmlNode& info) {
    if (const XmlNode* face = Find(info, "Face")) face_id = GetValueUShort(*face);
    if (const XmlNode* inventory = Find(info, "Inventory"))
        for (const XmlNode& child : inventory->children)
            if (child.name == "List") inventory_names.push_back(GetValueString(child));
    if (const XmlNode* aggressive = Find(info, "Aggressive")) is_aggressive = GetValueBool(*aggressive, true);

    const auto required = [&](const std::string& name) {
        std::string text = find_text(info, name);
        if (text.empty())
            throw AssetLoadException("CharacterInfo::Load: ai " + std::to_string(info_id) + " should have " +
                                     name);
        return text;
    };
    level_setting_name = required("LevelSettings");
    signal_setting_name = required("SignalSettings");

    teleport_effect = find_text(info, "TeleportEffect");
    const XmlNode* areas = Find(info, "MoveAreas");
    move_areas = areas ? parse_bits<engine::GroundKind>(GetValueString(*areas))
                       : static_cast<std::int32_t>(engine::GroundKind::Walkable);
}

void CharacterInfo::add_list(const XmlNode& element) {
    const BehaviourList* list = BehaviourListsManager::GetBehaviourList(GetAttributeString(element, "name"));
    if (!list) return;
    behaviors.insert(behaviors.end(), list->Behaviours().begin(), list->Behaviours().end());
    behavior_mods.insert(behavior_mods.end(), list->BehaviourMods().begin(), list->BehaviourMods().end());
}

void CharacterInfo::load_behavior(const XmlNode& element) {
    auto behavior = std::make_shared<CustomCharacterBehavior>();
    try {
        behavior->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("CharacterInfo::Load: can't load custom character behavior for character id: " +
                         std::to_string(info_id));
        throw;
    }
    behaviors.push_back(std::move(behavior));
}

void CharacterInfo::load_mod(const XmlNode& element) {
    const std::string mod_type = GetAttributeString(element, "type");
    auto mod = CustomAIBehaviorMod::Create(mod_type);
    if (!mod) throw AssetLoadException("CharacterInfo::Load: can't create mod: unknown type " + mod_type);
    try {
        mod->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("CharacterInfo::Load: can't load behavior mod for character id: " +
                         std::to_string(info_id));
        throw;
    }
    behavior_mods.push_back(std::move(mod));
}

void CharacterInfo::load_effects(const XmlNode& element) {
    try {
        effects.Load(element, EffectList::EffectSource::Enemy);
    } catch (AssetLoadException& error) {
        error.AddMessage("CharacterInfo::Load:: unable load effects for ai " + std::to_string(info_id));
        throw;
    }
}

void DemonBatInfo::Load(const XmlNode& element, CharacterType character_type) {
    CharacterInfo::Load(element, character_type);
    const XmlNode* bat = Find(element, "DemonBatInfo");
    if (!bat) return;
    if (const XmlNode* time = Find(*bat, "FlyPhaseTime"))
        fly_phase_time = GetValueRangeFloat(*time, fly_phase_time);
    if (const XmlNode* time = Find(*bat, "GroundPhaseTime"))
        ground_phase_time = GetValueRangeFloat(*time, ground_phase_time);
    if (const XmlNode* distance = Find(*bat, "MaxPlayerGroundDistance"))
        sqr_max_player_ground_distance = UtilsMath::Sqr(GetValueFloat(*distance));
}

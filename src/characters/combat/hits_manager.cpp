/*
 * Keeps the table of hits that attacks look up by name. Load hands a document to LoadNamedLists
 * together with the shared map, and HitInfo reads one XML element: first its required name, then
 * its child elements, one value each. GeHitInfo answers from that map, so the documents have to be
 * loaded before fights ask for hits.
 */
#include "characters/combat/hits_manager.h"

#include "core/assets/asset_load_exception.h"
#include "core/assets/named_lists.h"
#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

void HitInfo::Load(const XmlNode& element) {
    name = XmlExtensions::GetAttributeString(element, "name");
    if (name.empty()) throw AssetLoadException("HitInfo::Load: Can't load hit with empty name.");
    for (const XmlNode& child : element.children)
        if (child.IsElement()) load_value(child);
}

// Elements with other names are passed over, and a value that isn't given keeps its default. A
// HitType or DamageType word that doesn't parse becomes First or Physical instead of stopping the
// load.
void HitInfo::load_value(const XmlNode& element) {
    using namespace XmlExtensions;
    if (element.name == "DamageModifier")
        damage_modifier = GetValueFloat(element);
    else if (element.name == "HitType")
        hit_type = Words::Parse<HitComboType>(GetValueString(element)).value_or(HitComboType::First);
    else if (element.name == "DamageType")
        damage_type = Words::Parse<::DamageType>(GetValueString(element)).value_or(::DamageType::Physical);
    else if (element.name == "PushDistance")
        push_distance = GetValueFloat(element);
    else if (element.name == "BlockedPushDistance")
        blocked_push_distance = GetValueFloat(element);
    else if (element.name == "CanStun")
        can_stun = GetValueBool(element);
    else if (element.name == "CanShieldKnockOut")
        can_shield_knock_out = GetValueBool(element);
    else if (element.name == "AdditionalStunTime")
        additional_stun_time = GetValueFloat(element);
}

namespace HitsManager {
namespace {

// GeHitInfo hands out pointers to the entries, so don't keep one across Reset.
OrderedMap<std::string, HitInfo> hits;

}  // namespace

void Reset() {
    hits.Clear();
}

void Load(const XmlNode& root) {
    LoadNamedLists(root, {"Hits", "Hit", "HitsManager::Load", "hit"}, hits);
}

const HitInfo* GeHitInfo(std::string_view hit_name) {
    if (const HitInfo* hit = hits.Find(hit_name)) return hit;
    GameLog::Error("HitsManager::GeHitInfo Can't find hit with name = " + std::string(hit_name));
    return nullptr;
}

}  // namespace HitsManager

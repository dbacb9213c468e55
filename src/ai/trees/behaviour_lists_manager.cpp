#include "ai/trees/behaviour_lists_manager.h"

#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/assets/named_lists.h"
#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"

void BehaviourList::Load(const XmlNode& element) {
    if (element.name != "BehaviourList")
        throw AssetLoadException("BehaviourList::Load: can't load list, wrong xml tag name");
    name = XmlExtensions::GetAttributeString(element, "name");
    if (name.empty()) throw AssetLoadException("BehaviourList::Load: can't load list, empty list name");
    for (const XmlNode& child : element.children) {
        if (child.name == "Behavior") load_behaviour(child);
        if (child.name == "BehaviorMod") load_mod(child);
    }
}

void BehaviourList::load_behaviour(const XmlNode& element) {
    auto behaviour = std::make_shared<CustomCharacterBehavior>();
    try {
        behaviour->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("BehaviourList::Load: can't load behavior for behaniour list: " + name);
        throw;
    }
    behaviours.push_back(std::move(behaviour));
}

void BehaviourList::load_mod(const XmlNode& element) {
    const std::string type = XmlExtensions::GetAttributeString(element, "type");
    auto mod = CustomAIBehaviorMod::Create(type);
    if (!mod) throw AssetLoadException("BehaviourList::Load: can't create mod: unknown type " + type);
    try {
        mod->Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("BehaviourList::Load: can't load behavior mod for behavior list " + name);
        throw;
    }
    behaviour_mods.push_back(std::move(mod));
}

namespace BehaviourListsManager {
namespace {

OrderedMap<std::string, BehaviourList> lists;

}  // namespace

void Reset() {
    lists.Clear();
}

void Load(const XmlNode& root) {
    LoadNamedLists(root, {"BehaviourLists", "BehaviourList", "BehaviourListsManager::Load", "behaviour list"},
                   lists);
}

const BehaviourList* GetBehaviourList(std::string_view name) {
    const BehaviourList* list = lists.Find(name);
    if (!list)
        GameLog::Error("BehaviourListsManager::GetBehaviourList: Can't find behaviour list with name = " +
                       std::string(name));
    return list;
}

}  // namespace BehaviourListsManager

#include "ai/trees/ai_behavior_mod.h"

#include "ai/controllers/ai_base.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/xml_audit.h"

void CustomAIBehaviorMod::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    name = GetAttributeString(element, "name");
    if (name.empty())
        throw AssetLoadException(
            "CustomAIBehaviorMod::Load: can't load behavior tree mod: mod should have name");
    behavior = GetAttributeString(element, "behavior");
    if (behavior.empty())
        throw AssetLoadException(
            "CustomAIBehaviorMod::Load: can't load behavior tree mod: mod should have behavior attribute");
    priority = GetAttributeByte(element, "priority");
    const std::string mode = GetAttributeString(element, "mode");
    is_start_active = mode == "enabled";
    if (!is_start_active) engine::XmlAudit::NoteUnknownWord(mode);
    dialog_name = GetAttributeString(element, "dialog");
    try {
        conditions.Load(element);
    } catch (AssetLoadException& error) {
        error.AddMessage("CustomAIBehaviorMod::Load: can't load conditions in " + name + " mod");
        throw;
    }
}

bool AIBehaviorMod::DoCheck() {
    if (owner.CurrentBehavior() == definition->Behavior()) return false;
    if (!check() || !definition->Conditions().GetResult()) return false;
    owner.SetBehavior(definition->Behavior(), true, false);
    return true;
}

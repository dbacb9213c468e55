#include "ai/trees/ai_behavior_tree.h"

#include <utility>

#include "ai/trees/custom_character_behavior.h"
#include "core/assets/asset_load_exception.h"
#include "core/assets/xml_document.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"

namespace {

using OnCreated = AIBehaviorTree::OnCreated;

void report_missing(const std::string& address, const OnCreated& callback) {
    try {
        callback(LoadResult::Fail, nullptr);
    } catch (AssetLoadException& error) {
        error.AddMessage("AIBehaviorTree::CreateAsync: can't load asset in " + address);
        throw;
    }
}

/// What the callback has to say about it joins the error.
void report_broken(AssetLoadException& error, const OnCreated& callback) {
    try {
        callback(LoadResult::Fail, nullptr);
    } catch (const AssetLoadException& further) {
        const std::string_view lines = further.what();
        error.AddMessage(lines.substr(0, lines.size() - 1));
    }
}

void build(const CustomCharacterBehavior& behavior, const XmlDocument& document, const OnCreated& callback) {
    auto tree = std::make_unique<AIBehaviorTree>();
    try {
        tree->SetOverrideParameters(&behavior.OverrideParameters());
        tree->Load(document.Root(behavior.Address()));
    } catch (AssetLoadException& error) {
        report_broken(error, callback);
        error.AddMessage((document.root
                              ? "AIBehaviorTree::CreateAsync: Can't load tree from xml at "
                              : "AIBehaviorTree::CreateAsync: Can't convert text asset to xml from ") +
                         behavior.Address());
        throw;
    }
    callback(LoadResult::Ok, std::move(tree));
}

}  // namespace

void AIBehaviorTree::CreateAsync(std::shared_ptr<const CustomCharacterBehavior> behavior,
                                 OnCreated callback) {
    AssetsManager::LoadAsync<XmlDocument>(
        behavior->Address(),
        [behavior, callback = std::move(callback)](LoadResult, const engine::Asset<XmlDocument>& document) {
            if (!document) return report_missing(behavior->Address(), callback);
            build(*behavior, *document, callback);
        });
}

void AIBehaviorTree::Load(const XmlNode& document) {
    if (document.name != "BehaviorTree")
        throw AssetLoadException("AIBehaviorTree::Load: can't load behavior tree: wrong xml tag name: " +
                                 document.name);
    try {
        parameters = {};
        parameters.Load(document);
    } catch (AssetLoadException& error) {
        error.AddMessage("AIBehaviorTree::Load: can't load behavior tree parameters");
        throw;
    }
    for (const XmlNode& child : document.children) {
        if (child.name != "Node") continue;
        if (auto node = LoadNode(child)) SetRoot(std::move(node));
    }
}

void AIBehaviorTree::SetOwner(AIBase& controller) {
    owner = &controller;
    if (root) root->SetOwner(controller);
}

void AIBehaviorTree::Update() {
    if (root && owner) root->Update();
}

void AIBehaviorTree::Reset() {
    if (root) root->Reset();
}

const BehaviorParameter* AIBehaviorTree::GetParameter(std::string_view name) const {
    const BehaviorParameter* found = override_parameters ? override_parameters->GetParameter(name) : nullptr;
    if (!found) found = parameters.GetParameter(name);
    if (!found)
        GameLog::Error("AIBehaviorTree::GetParameter: can't find parameter with name: " + std::string(name));
    return found;
}

std::unique_ptr<AIBehaviorNode> AIBehaviorTree::LoadNode(const XmlNode& element) const {
    auto node = AIBehaviorNode::Create(XmlExtensions::GetAttributeString(element, "type"));
    if (!node) return nullptr;
    node->SetTree(*this);
    node->Load(element);
    return node;
}

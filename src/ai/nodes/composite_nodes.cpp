/*
 * Runs child nodes in several patterns: in order, one drawn by weight, a second when the first
 * fails, or one of two after a deciding one. Load puts the children into one owning vector, and
 * the role pointers only point at nodes in it. Owner and reset calls go down to the children, but
 * Update goes only to the child whose turn it is. A child may switch the behaviour during its own
 * Update and so reset its parent in mid-call, which break_loop records.
 */
#include "ai/nodes/composite_nodes.h"

#include <utility>

#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"

void AIBehaviorMultyChildNode::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children)
        if (child.name == "Node") AddChild(load_node(child));
}

void AIBehaviorMultyChildNode::SetOwner(AIBase& owner) {
    for (const NodePtr& child : childs) child->SetOwner(owner);
}

void AIBehaviorMultyChildNode::OnStop() {
    AIBehaviorNode::OnStop();
    for (const NodePtr& child : childs) child->OnStop();
}

void AIBehaviorMultyChildNode::Reset() {
    AIBehaviorNode::Reset();
    for (const NodePtr& child : childs) child->Reset();
}

// The raw pointer stays good when the vector grows, since only the owning pointers move and the
// nodes stay put.
AIBehaviorNode* AIBehaviorMultyChildNode::AddChild(NodePtr node) {
    return node ? childs.emplace_back(std::move(node)).get() : nullptr;
}

AIBehaviorNode* AIBehaviorMultyChildNode::add_wrapped(const XmlNode& element, std::string_view wrapper_name) {
    AIBehaviorNode* last = nullptr;
    for (const XmlNode& child : element.children) {
        if (child.name != wrapper_name) continue;
        if (AIBehaviorNode* added = AddChild(load_wrapped_node(child))) last = added;
    }
    return last;
}

void AIBehaviorDecorationNode::Load(const XmlNode& element) {
    if (const XmlNode* child = element.Child("Node")) SetChild(load_node(*child));
}

void AIBehaviorDecorationNode::SetChild(NodePtr node) {
    childs.clear();
    AddChild(std::move(node));
}

void AIBehaviorSequenceNode::Load(const XmlNode& element) {
    AIBehaviorMultyChildNode::Load(element);
    const bool is_endless = XmlExtensions::GetAttributeString(element, "loop_count") == "Inf";
    loop_count = is_endless ? -1 : parseParameterInt(element, "loop_count", loop_count);
}

void AIBehaviorSequenceNode::Reset() {
    AIBehaviorMultyChildNode::Reset();
    // OnStart clears it again, so it tells OnUpdate of a reset that came from inside a child's
    // Update.
    break_loop = true;
}

void AIBehaviorSequenceNode::OnStart() {
    current = 0;
    current_loop = 0;
    break_loop = false;
}

AIBehaviorStatus AIBehaviorSequenceNode::OnUpdate() {
    if (childs.empty()) return Done;
    for (; current < childs.size(); ++current) {
        const AIBehaviorStatus status = childs[current]->Update();
        if (break_loop) return Fail;
        // Running leaves current alone, so the next update resumes at this child and not at the
        // first.
        if (status != Done) return status;
    }
    // With loop_count 2 the first pass makes current_loop 1 and gives Running, the second makes it
    // 2 and gives Done. At 0 or less the counter is not touched, so it cannot overflow.
    current = 0;
    return loop_count > 0 && ++current_loop >= loop_count ? Done : Running;
}

void AIBehaviorRandomChildNode::Load(const XmlNode& element) {
    AIBehaviorMultyChildNode::Load(element);
    for (const XmlNode& child : element.children)
        if (child.name == "Node") node_chances.push_back(parseParameterFloat(child, "chance", 1));
}

void AIBehaviorRandomChildNode::OnStart() {
    if (node_chances.empty()) return;
    node_index = static_cast<std::size_t>(GameRandom::GetRandomFromChances(node_chances, GameRandom::Main));
}

AIBehaviorStatus AIBehaviorRandomChildNode::OnUpdate() {
    return node_index < childs.size() ? childs[node_index]->Update() : Fail;
}

void AIBehaviorTryCatchNode::Load(const XmlNode& element) {
    try_node = add_wrapped(element, "TryNode");
    catch_node = add_wrapped(element, "CatchNode");
    if (!try_node) GameLog::Error("AIBehaviorTryCatchNode::Load: TryNode not found.");
    if (!catch_node) GameLog::Error("AIBehaviorTryCatchNode::Load: CatchNode not found.");
}

void AIBehaviorTryCatchNode::Reset() {
    AIBehaviorMultyChildNode::Reset();
    break_loop = true;
}

void AIBehaviorTryCatchNode::OnStart() {
    // Cleared before the try runs, since a reset from within that Update must still be seen by
    // OnUpdate.
    break_loop = false;
    if (try_node && catch_node) try_status = try_node->Update();
}

AIBehaviorStatus AIBehaviorTryCatchNode::OnUpdate() {
    if (!try_node || !catch_node || break_loop) return Fail;
    if (try_status == Fail) return catch_node->Update();
    if (try_status == Done) return Done;
    try_status = try_node->Update();  // what comes of it counts in the next frame
    return break_loop ? Fail : Running;
}

void AIBehaviorResolveNode::Load(const XmlNode& element) {
    // The pairs refer to the member pointers, so assigning node below fills the member itself. Of
    // two elements with one name, the last that loads wins.
    const std::pair<std::string_view, AIBehaviorNode*&> roles[] = {
        {"NodeSolve", solve_node}, {"NodeDone", done_node}, {"NodeFail", fail_node}};
    for (const XmlNode& child : element.children)
        for (const auto& [name, node] : roles)
            if (child.name == name)
                if (AIBehaviorNode* added = AddChild(load_node(child))) node = added;
}

AIBehaviorStatus AIBehaviorResolveNode::OnUpdate() {
    if (!solve_node || !done_node || !fail_node) return Fail;
    // The verdict holds until the next OnStart. If the solver gives Done, this update still
    // returns Running, and later ones go to done_node alone and return its status.
    if (solve_status != Running) return (solve_status == Done ? done_node : fail_node)->Update();
    solve_status = solve_node->Update();
    return Running;
}

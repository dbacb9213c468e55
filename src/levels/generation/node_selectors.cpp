/*
 * Switches scene objects on and off so that one branch of several remains, drawn from the Level
 * stream. SimpleNodeSelector does this for a single piece. RandomNodeSelector works down a
 * template: a Scheme passes on to the selectors of its cells, enemies and chests through
 * SectionScheme, and a Variation to the selectors below it.
 */
#include "levels/generation/node_selectors.h"

#include <span>

#include "ai/spawners/level_ai_spawner.h"
#include "core/math/game_random.h"
#include "engine/templates/fields.h"

namespace {

using engine::Inactive;
using engine::SceneObject;
using GenerationMode = RandomNodeSelector::GenerationMode;

// The nodes mustn't be empty. The result refers to the caller's own element, and both Select
// methods rely on this when they compare addresses to find the chosen one.
const NodeChance& draw(std::span<const NodeChance> nodes) {
    std::vector<float> chances;
    for (const NodeChance& node : nodes) chances.push_back(node.Chance);
    return nodes[static_cast<std::size_t>(GameRandom::GetRandomFromChances(chances, GameRandom::Level))];
}

void select_on(const SceneObject* object, GenerationMode mode) {
    if (auto* selector = object ? object->Find<RandomNodeSelector>() : nullptr) selector->Select(mode);
}

void select_below(const SceneObject& object, GenerationMode mode) {
    // Switched-off selectors are included, because a branch may still be inactive from an earlier
    // choice.
    for (auto* selector : object.FindAllBelow<RandomNodeSelector>(Inactive::Included)) selector->Select(mode);
}

void select_in_scheme(const SectionScheme* scheme, GenerationMode mode) {
    // Without a group of cells the enemies and chests are left alone as well.
    if (!scheme || !scheme->Cells()) return;
    for (const SceneObject* cell : scheme->Cells()->Children()) select_on(cell, mode);
    select_on(scheme->Enemies(), mode);
    select_on(scheme->UniqueChests(), mode);
}

}  // namespace

void NodeChance::Describe(engine::Fields& fields) {
    fields("Node", Node);
    fields("Chance", Chance);
}

void SimpleNodeSelector::Describe(engine::Fields& fields) {
    fields("nodes", nodes);
}

void SimpleNodeSelector::Select() {
    if (nodes.empty()) return;
    // An entry without a Node still takes part in the draw; if it is chosen, all the other
    // branches are switched off.
    const NodeChance& chosen = draw(nodes);
    for (const NodeChance& node : nodes) {
        if (!node.Node) continue;
        node.Node->SetActive(&node == &chosen);
        if (&node == &chosen) continue;
        // The branch has just been switched off, so its spawners are found only if inactive ones
        // are included.
        for (auto* spawner : node.Node->FindAllBelow<LevelAISpawnerBase>(Inactive::Included))
            spawner->SetUnused();
    }
}

void RandomNodeSelector::Describe(engine::Fields& fields) {
    fields("nodeType", nodeType);
    fields("emptyChance", emptyChance);
    fields("nodes", nodes);
}

bool RandomNodeSelector::is_collection() const {
    using enum ShemeNodeType;
    // Only these three types can come out empty; for the others emptyChance has no effect.
    return nodeType == Prefab || nodeType == Decor || nodeType == Chest;
}

void RandomNodeSelector::Select(GenerationMode mode) {
    if (nodes.empty()) return;
    const bool is_empty = is_collection() && GameRandom::CheckChance(emptyChance, GameRandom::Level);
    const NodeChance* const chosen = is_empty ? nullptr : &draw(nodes);

    const bool is_variation = nodeType == ShemeNodeType::Variation;
    // CellShowAll shows all variations and pieces at once, but of schemes, enemy sets and chest
    // sets still just the chosen one.
    const bool shows_all = mode == GenerationMode::CellShowAll && (is_variation || is_collection());
    for (const NodeChance& node : nodes) {
        if (!node.Node) continue;
        node.Node->SetActive(shows_all || &node == chosen);
        if (shows_all && is_variation) select_below(*node.Node, mode);
    }

    if (!chosen || !chosen->Node) return;
    if (nodeType == ShemeNodeType::Scheme) select_in_scheme(chosen->Node->Find<SectionScheme>(), mode);
    // When all variations are shown, the loop above has already gone through their selectors, so
    // the chosen one mustn't be selected again.
    if (is_variation && !shows_all) select_below(*chosen->Node, mode);
}

void SectionScheme::Describe(engine::Fields& fields) {
    // The three groups are optional, so their getters can return null and callers have to check.
    fields.Optional("cells", cells);
    fields.Optional("enemies", enemies);
    fields.Optional("uniqueChests", uniqueChests);
}

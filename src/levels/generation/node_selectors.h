#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/scene_object.h"

/// One of the branches among which a selector chooses.
struct NodeChance {
    engine::Ref<engine::SceneObject> Node;
    float Chance = 1;

    void Describe(engine::Fields& fields);
};

/// Lets the level's seed choose one of several branches of a piece, such as two ways to lay an ambush. The
/// spawners of the others don't count as enemies of the level.
class SimpleNodeSelector : public engine::Component {
public:
    void Select();

    void Describe(engine::Fields& fields) override;

private:
    std::vector<NodeChance> nodes;
};

/// Lets an author look at a layout that he has put together as one template: it chooses among objects as the
/// generator does among the entries of the documents. The game doesn't call it.
class RandomNodeSelector : public engine::Component {
public:
    enum class ShemeNodeType : std::int32_t {
        Scheme,
        Variation,
        Prefab,
        Decor,
        Chest,
        EnemyScheme,
        UniqueChest
    };
    enum class GenerationMode : std::int32_t { Normal, CellShowAll };

    void Select(GenerationMode mode);

    ShemeNodeType NodeType() const { return nodeType; }
    float EmptyChance() const { return emptyChance; }
    int NumNodes() const { return static_cast<int>(nodes.size()); }
    const NodeChance& GetNode(int index) const { return nodes.at(static_cast<std::size_t>(index)); }

    void Describe(engine::Fields& fields) override;

private:
    bool is_collection() const;

    ShemeNodeType nodeType = ShemeNodeType::Scheme;
    float emptyChance = 0;
    std::vector<NodeChance> nodes;
};

/// The three groups of a scheme in such a template.
class SectionScheme : public engine::Component {
public:
    engine::SceneObject* Cells() const { return cells; }
    engine::SceneObject* Enemies() const { return enemies; }
    engine::SceneObject* UniqueChests() const { return uniqueChests; }

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::SceneObject> cells, enemies, uniqueChests;
};

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "levels/generation/cell_type.h"
#include "levels/objects/scene_objects.h"

/// Gives a room a wall or an opening on each side, as its place in the layout asks.
class LinkCellLinks : public engine::Component {
public:
    /// A digit of `CellConnectionType` for each side. Other digits leave their side alone.
    void SetConnectionTypes(std::string_view digits);

    void Describe(engine::Fields& fields) override;

private:
    struct ConnectionObjects {
        SceneObjects noneConnectionObjects, normalConnectionObjects, tubeConnectionObjects;

        void Describe(engine::Fields& fields);
        void Show(CellConnectionType type) const;
    };

    ConnectionObjects leftConnection, rightConnection, topConnection, bottomConnection;
};

/// Gives the first room of a level its entrance, and the last one its exit.
class StartEndCellLinks : public engine::Component {
public:
    void SetCellType(CellType type);

    void Describe(engine::Fields& fields) override;

private:
    SceneObjects startObjects, endObjects;
};

/// An author's note of which sides of a room are open. The game doesn't read it.
class LinkCell : public engine::Component {
public:
    /// As a layout writes them.
    std::string GetConnectionTypes() const;

    void Describe(engine::Fields& fields) override;

private:
    CellConnectionType leftConnectionType{}, rightConnectionType{}, topConnectionType{},
        bottomConnectionType{};
};

/// An author's note that a room is the first or the last. The game doesn't read it.
class StartEndCell : public engine::Component {
public:
    CellType Type() const { return nodeType; }

    void Describe(engine::Fields& fields) override;

private:
    CellType nodeType = CellType::Normal;
};

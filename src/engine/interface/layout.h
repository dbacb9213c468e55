#pragma once

#include <vector>

#include "engine/interface/node_part.h"

namespace engine {

/// Arranges the active nodes directly below it. Nodes keep their own size unless it says otherwise.
class LayoutGroup : public NodePart {
public:
    void Describe(Fields& fields) override;

protected:
    static float LengthOf(Rectangle& node, int axis);
    std::vector<Rectangle*> nodes_below() const;
    float padding_before(int axis) const { return axis == 0 ? padding.left : padding.top; }
    float padding_of(int axis) const {
        return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
    }
    /// Where content of this length begins, by the alignment.
    float start(int axis, float room, float length) const;

    Vec2 spacing{0};
    Insets padding;
    At align = At::TopLeft;  // of the content, when it leaves room
};

/// One node beside or below the other.
class LineLayout : public LayoutGroup {
public:
    void Describe(Fields& fields) override;
    void Arrange(int axis) override;
    float PreferredLength(int axis) override;

protected:
    explicit LineLayout(int main_axis) : main(main_axis) {}

private:
    int main;
    bool share = false;    // the nodes share the whole length equally
    bool stretch = false;  // each node fills the breadth
};

class RowLayout : public LineLayout {
public:
    RowLayout() : LineLayout(0) {}
};

class ColumnLayout : public LineLayout {
public:
    ColumnLayout() : LineLayout(1) {}
};

/// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
public:
    void Describe(Fields& fields) override;
    void Arrange(int axis) override;
    float PreferredLength(int axis) override;

private:
    int columns_for(int count);

    Vec2 cell{64, 64};
    int columns = 0;  // 0: as many as fit
};

/// Makes its node as long as its content: a text, a picture or arranged nodes.
class Fitter : public NodePart {
public:
    void Describe(Fields& fields) override;
    bool FitsContent(int axis) const override { return axis == 0 ? width : height; }
    void Arrange(int axis) override;

private:
    bool width = true, height = true;
};

}  // namespace engine

/*
 * Works out lengths and places for rows, columns, grids and nodes that fit their content, one axis
 * per call. PreferredLength reports upwards what content asks for, and Arrange puts the nodes
 * below into the room there is. The x axis must be settled before y, since a grid derives its rows
 * from its width.
 */
#include "engine/interface/layout.h"

#include <algorithm>
#include <cmath>

#include "engine/templates/fields.h"

namespace engine {
namespace {

// The part that asks for most decides; a node whose parts ask for nothing gets 0.
float preferred_length_of(const Rectangle& node, int axis) {
    float length = 0;
    for (NodePart* part : node.Parts()) length = std::max(length, part->PreferredLength(axis));
    return length;
}

}  // namespace

void LayoutGroup::Describe(Fields& fields) {
    fields("spacing", spacing);
    fields("padding", padding);
    fields("align", align);
}

float LayoutGroup::LengthOf(Rectangle& node, int axis) {
    // A parent is arranged before its children, so the rectangle of a child that fits its content
    // may still be out of date. Its content is asked instead.
    for (const NodePart* part : node.Parts())
        if (part->FitsContent(axis)) return preferred_length_of(node, axis);
    return node.PlacedRect().*(axis == 0 ? &Rect::width : &Rect::height);
}

std::vector<Rectangle*> LayoutGroup::nodes_below() const {
    std::vector<Rectangle*> nodes;
    for (const SceneObject* child : Object().Children())
        if (Rectangle* node = child->IsActive() ? Rectangle::Of(*child) : nullptr) nodes.push_back(node);
    return nodes;
}

float LayoutGroup::start(int axis, float room, float length) const {
    const int word = static_cast<int>(align);  // three rows of three words
    // Picks the column for x or the row for y: 0, 1 or 2, for none, half or all of the spare room.
    // With room 100, padding 10 on both sides and length 40, the middle starts at 10 + 40 / 2 =
    // 30.
    const int third = align > At::BottomRight ? 0 : axis == 0 ? word % 3 : word / 3;
    return padding_before(axis) + (room - padding_of(axis) - length) * static_cast<float>(third) / 2;
}

void LineLayout::Describe(Fields& fields) {
    LayoutGroup::Describe(fields);
    fields("share", share);
    fields("stretch", stretch);
}

float LineLayout::PreferredLength(int axis) {
    float sum = 0, longest = 0;
    const auto nodes = nodes_below();
    for (Rectangle* node : nodes) {
        const float length = LengthOf(*node, axis);
        sum += length;
        longest = std::max(longest, length);
    }
    if (axis != main) return longest + padding_of(axis);
    // Gaps lie only between nodes: three nodes of 20 with spacing 5 and padding 8 in all ask for
    // 60 + 10 + 8 = 78.
    const auto gaps = static_cast<float>(nodes.empty() ? 0 : nodes.size() - 1);
    return sum + gaps * spacing[axis] + padding_of(axis);
}

void LineLayout::Arrange(int axis) {
    const auto nodes = nodes_below();
    if (nodes.empty()) return;
    const Rect own = Node().PlacedRect();
    const float room = axis == 0 ? own.width : own.height;
    if (axis != main) {
        for (Rectangle* node : nodes) {
            // Across the main axis each node is aligned by itself, and a stretched one takes all
            // the room inside the padding.
            const float length = stretch ? room - padding_of(axis) : LengthOf(*node, axis);
            node->PutInto(axis, start(axis, room, length), length);
        }
        return;
    }
    const auto count = static_cast<float>(nodes.size());
    // The early return for no nodes keeps count from being 0 here. Room 100, padding 10 in all and
    // three nodes with spacing 6 give (100 - 10 - 12) / 3 = 26 each.
    const float shared = (room - padding_of(axis) - (count - 1) * spacing[axis]) / count;
    // Shared nodes fill the room completely, so the alignment has nothing to shift.
    float at = start(axis, room, share ? room - padding_of(axis) : PreferredLength(axis) - padding_of(axis));
    for (Rectangle* node : nodes) {
        const float length = share ? shared : LengthOf(*node, axis);
        node->PutInto(axis, at, length);
        at += length + spacing[axis];
    }
}

void GridLayout::Describe(Fields& fields) {
    LayoutGroup::Describe(fields);
    fields("cell", cell);
    fields("columns", columns);
}

int GridLayout::columns_for(int count) {
    if (columns > 0) return std::min(columns, std::max(count, 1));
    // One spacing is added because n cells have n - 1 gaps: width 200, cells of 64 and spacing 4
    // give 204 / 68 = 3 columns. The small extra keeps rounding errors from costing a column that
    // just fits.
    const float room = Node().PlacedRect().width - padding_of(0) + spacing.x;
    const float fitting = std::floor(room / (cell.x + spacing.x) + 0.001f);
    // Never below 1, since callers divide by the result.
    return static_cast<int>(std::clamp(fitting, 1.0f, static_cast<float>(std::max(count, 1))));
}

float GridLayout::PreferredLength(int axis) {
    const int count = static_cast<int>(nodes_below().size());
    const int across = columns_for(count);
    // Rows are rounded up: seven nodes in three columns need (7 + 2) / 3 = 3 rows. Without nodes
    // there are no rows, and just the padding remains.
    const int cells = axis == 0 ? across : (count + across - 1) / across;
    return padding_of(axis) + static_cast<float>(cells) * (cell[axis] + spacing[axis]) -
           (cells > 0 ? spacing[axis] : 0);
}

void GridLayout::Arrange(int axis) {
    const auto nodes = nodes_below();
    const int across = columns_for(static_cast<int>(nodes.size()));
    const Rect own = Node().PlacedRect();
    const float content = PreferredLength(axis) - padding_of(axis);
    const float begin = start(axis, axis == 0 ? own.width : own.height, content);
    for (int i = 0; i < static_cast<int>(nodes.size()); ++i) {
        // In three columns, node 4 lands in column 1 of row 1, both counted from 0.
        const int step = axis == 0 ? i % across : i / across;
        nodes[static_cast<std::size_t>(i)]->PutInto(
            axis, begin + static_cast<float>(step) * (cell[axis] + spacing[axis]), cell[axis]);
    }
}

void Fitter::Describe(Fields& fields) {
    fields("width", width);
    fields("height", height);
}

void Fitter::Arrange(int axis) {
    // Arrange is also called for an axis that is not fitted, and the size there must stay as it
    // is.
    if (!FitsContent(axis)) return;
    Vec2 size = Node().Size();
    size[axis] = preferred_length_of(Node(), axis);
    Node().SetSize(size);
}

}  // namespace engine

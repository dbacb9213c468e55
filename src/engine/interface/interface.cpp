/*
 * Keeps the list of active canvases and lays out, paints and hit-tests their node trees. Painting
 * walks from back to front and hit testing from front to back, so the pointer finds what was
 * painted last. Both hand a NodeState by value down the tree, so what a part changes holds for its
 * own node and those below, not for siblings. Painting and hit testing use the rectangles as
 * placed so far, so Arrange has to come first.
 */
#include "engine/interface/interface.h"

#include <algorithm>
#include <vector>

#include "engine/drawing/window.h"
#include "engine/interface/canvas.h"
#include "engine/interface/node_part.h"
#include "engine/interface/painter.h"
#include "engine/interface/sheet.h"

namespace engine {

void ResetPointers();  // pointer.cpp

namespace {

struct State {
    std::optional<Vec2> screen;     // set by tests
    std::vector<Canvas*> canvases;  // those that are active
    Painter painter;
};
State state;

/// From the back to the front.
const std::vector<Canvas*>& sorted_canvases() {
    // Orders from the root down to the canvas, compared word by word like names in a dictionary:
    // {0, 2} lies behind {0, 2, 1}, and that behind {0, 3}.
    const auto path = [](const Canvas* canvas) {
        std::vector<int> orders;
        for (const SceneObject* at = &canvas->Object(); at; at = at->Parent()) orders.push_back(at->Order());
        std::reverse(orders.begin(), orders.end());
        return orders;
    };
    const auto lies_behind = [&](const Canvas* a, const Canvas* b) {
        return a->Order() != b->Order() ? a->Order() < b->Order() : path(a) < path(b);
    };
    // AddCanvas just appends and orders may change later, so each call checks again. The check is
    // linear, and sorting is needed only when it fails.
    if (!std::is_sorted(state.canvases.begin(), state.canvases.end(), lies_behind))
        std::sort(state.canvases.begin(), state.canvases.end(), lies_behind);
    // This is the shared list itself, so adding or removing a canvas during a loop over it would
    // break the loop.
    return state.canvases;
}

/// Calls `visit` for each active node directly below; canvases inside a canvas stand for themselves.
template <class Visit>
void for_each_below(const SceneObject& object, Visit visit) {
    for (SceneObject* child : object.Children())
        if (Rectangle* node = child->IsActive() ? Rectangle::Of(*child) : nullptr; node && !node->IsRoot())
            visit(*node);
}

// Parts that fit the node to its content go first, since the others divide up the length that
// results.
void arrange_axis(Rectangle& node, int axis) {
    for (NodePart* part : node.Parts())
        if (part->FitsContent(axis)) part->Arrange(axis);
    for (NodePart* part : node.Parts())
        if (!part->FitsContent(axis)) part->Arrange(axis);
    // Read after both loops, because a part may have resized the node, and the children are placed
    // within the final rectangle.
    const Rect own = node.PlacedRect();
    for_each_below(node.Object(), [&](Rectangle& below) {
        below.Place(own);
        arrange_axis(below, axis);
    });
}

/// What groups above a canvas say holds for the canvas too.
NodeState state_above(const SceneObject& canvas) {
    // The recursion reaches the root first, so parts apply from the outermost inwards. The
    // canvas's own parts are left to paint_node and find_in, which would otherwise apply them
    // twice.
    const SceneObject* above = canvas.Parent();
    if (!above) return {};
    NodeState inherited = state_above(*above);
    if (const Rectangle* node = Rectangle::Of(*above))
        for (NodePart* part : node->Parts()) part->Pass(inherited);
    return inherited;
}

void paint_node(const Rectangle& node, NodeState above) {
    for (NodePart* part : node.Parts()) part->Pass(above);
    // An invisible node hides its whole subtree, whatever the parts further down would pass on.
    if (above.tint.a <= 0) return;
    // Set anew for each node, since the painter still holds the clip of the node painted before,
    // perhaps from a sibling's subtree.
    state.painter.SetClip(above.clip);
    for (NodePart* part : node.Parts()) part->Draw(state.painter, above);
    for_each_below(node.Object(), [&](const Rectangle& below) { paint_node(below, above); });
}

SceneObject* find_in(const Rectangle& node, Vec2 pixel, NodeState above) {
    for (NodePart* part : node.Parts()) part->Pass(above);
    // Both conditions end the search for the whole subtree, not just for this node.
    if (!above.takes_hits || (above.clip && !above.clip->Contains(pixel))) return nullptr;
    const auto children = node.Object().Children();
    // Children lie over their parent and later ones over earlier ones, so the last child is asked
    // first and the node itself after them.
    for (std::size_t i = children.size(); i-- > 0;) {
        const Rectangle* below = children[i]->IsActive() ? Rectangle::Of(*children[i]) : nullptr;
        if (!below || below->IsRoot()) continue;
        if (SceneObject* found = find_in(*below, pixel, above)) return found;
    }
    const auto catches = [](const NodePart* part) { return part->TakesHits(); };
    if (std::none_of(node.Parts().begin(), node.Parts().end(), catches)) return nullptr;
    const Turn turn = TurnOf(node.Object());
    const float area = turn.right.x * turn.up.y - turn.right.y * turn.up.x;
    if (area == 0) return nullptr;  // scaled to nothing
    // Inverts the node's Turn. With right (2, 0), up (0, 2) and origin (100, 50), pixel (110, 70)
    // gives way (10, 20), area 4 and local (5, 10).
    const Vec2 way = pixel - turn.origin;
    const Vec2 local((way.x * turn.up.y - way.y * turn.up.x) / area,
                     (way.y * turn.right.x - way.x * turn.right.y) / area);
    return node.PlacedRect().Contains(local) ? &node.Object() : nullptr;
}

}  // namespace

void Interface::Reset() {
    ResetPointers();
    Sheet::Reset();
    // The canvases outlast the reset, while the screen size and the painter return to their
    // defaults.
    const auto canvases = std::move(state.canvases);
    state = {};
    state.canvases = canvases;
}

Vec2 Interface::ScreenSize() {
    return state.screen ? *state.screen : Vec2(Window::Size());
}

void Interface::SetScreenSize(std::optional<Vec2> pixels) {
    state.screen = pixels;
    for (Canvas* canvas : state.canvases) canvas->Fit();
}

void Interface::AddCanvas(Canvas& canvas) {
    state.canvases.push_back(&canvas);
}

// The list does not own its canvases, so each must be taken out before it is destroyed. One that
// is not listed changes nothing.
void Interface::RemoveCanvas(Canvas& canvas) {
    std::erase(state.canvases, &canvas);
}

void Interface::Arrange() {
    for (Canvas* canvas : sorted_canvases()) {
        canvas->Fit();
        Arrange(canvas->Node());
    }
}

// The whole subtree gets its widths before the first height is worked out.
void Interface::Arrange(Rectangle& node) {
    node.LocalRect();  // whatever has changed above
    arrange_axis(node, 0);
    arrange_axis(node, 1);
}

std::span<const Batch> Interface::Paint() {
    // When the sheet of letters runs full and begins anew, what was painted before is void.
    for (int attempt = 0; attempt < 3; ++attempt) {
        const unsigned generation = Sheet::Generation();
        state.painter.Clear();
        for (const Canvas* canvas : sorted_canvases())
            paint_node(canvas->Node(), state_above(canvas->Object()));
        // An unchanged generation means that all letters of this pass are still in the sheet.
        // After the third attempt the last pass is taken as it is.
        if (generation == Sheet::Generation()) break;
    }
    return state.painter.Finish();
}

SceneObject* Interface::FindAt(Vec2 pixel) {
    const auto& canvases = sorted_canvases();
    for (std::size_t i = canvases.size(); i-- > 0;)
        if (SceneObject* found = find_in(canvases[i]->Node(), pixel, state_above(canvases[i]->Object())))
            return found;
    return nullptr;
}

// The search starts at the node itself, so a group on the same object counts too, and inactive
// groups do not.
bool Interface::IsInteractable(const SceneObject& node) {
    // Asked for every button in every frame, so the class is compared instead of searched for.
    for (const SceneObject* at = &node; at; at = at->Parent())
        for (const auto& component : at->Components())
            if (&component->Class() == &ClassOf<CanvasGroup>() && component->IsActive() &&
                !static_cast<const CanvasGroup&>(*component).IsInteractable())
                return false;
    return true;
}

}  // namespace engine

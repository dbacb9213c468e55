/*
 * Turns anchors, pivot, position and extra size into an object's local position and its size
 * inside the parent. Place does the arithmetic, and sync hands it the parent's rectangle, which is
 * brought up to date first, so one question climbs until it meets a root or a parent without a
 * rectangle. Setters that build on the present state sync, change their value and then refresh;
 * the order matters because Place reads a foreign move of the object back into the position. The
 * end keeps each node's enabled parts in component order.
 */
#include "engine/interface/rectangle.h"

#include <algorithm>
#include <optional>

#include "engine/base/values.h"
#include "engine/interface/node_part.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

struct Hold {
    Vec2 min, max, pivot;
};

// In the order of At.
constexpr Hold kHolds[] = {
    {{0, 1}, {0, 1}, {0, 1}},
    {{0.5f, 1}, {0.5f, 1}, {0.5f, 1}},
    {{1, 1}, {1, 1}, {1, 1}},
    {{0, 0.5f}, {0, 0.5f}, {0, 0.5f}},
    {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}},
    {{1, 0.5f}, {1, 0.5f}, {1, 0.5f}},
    {{0, 0}, {0, 0}, {0, 0}},
    {{0.5f, 0}, {0.5f, 0}, {0.5f, 0}},
    {{1, 0}, {1, 0}, {1, 0}},
    {{0, 1}, {1, 1}, {0.5f, 1}},
    {{0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}},
    {{0, 0}, {1, 0}, {0.5f, 0}},
    {{0, 0}, {0, 1}, {0, 0.5f}},
    {{0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}},
    {{1, 0}, {1, 1}, {1, 0.5f}},
    {{0, 0}, {1, 1}, {0.5f, 0.5f}},
};

/// A value that stays empty when the text does not give it.
template <class T>
struct MaybeText {
    std::optional<T> value;
    static bool TryParse(std::string_view text, MaybeText& maybe) {
        T read{};
        // A failed parse leaves the optional as it was, so the caller can still tell that nothing
        // usable was given.
        if (!ParseValue(text, read)) return false;
        maybe.value = read;
        return true;
    }
};

/// One axis of an inset: `low` and `high` are the room at its two ends.
void inset_axis(float min, float max, float pivot, float low, float high, float& position, float& extra) {
    // With a span the length follows the parent. Pivot 0.5, low 8 and high 40 give extra -48 and
    // position 4 - 20 = -16; in a parent 100 long the pivot lands on 34, the length is 52, and 8
    // to 60 is covered.
    if (min != max) {
        extra = -low - high;
        position = low * (1 - pivot) - high * pivot;
    } else if (max == 1) {
        // Only the far end counts here: high 16, pivot 0.5 and extra 20 give -26, which puts the
        // far edge 16 short of the parent's.
        position = -high - (1 - pivot) * extra;
    } else {
        // At anchor 0 the near edge stays `low` away whatever the pivot is. Between the sides
        // `low` shifts the pivot itself, and `high` has no effect.
        position = low + (min == 0 ? pivot * extra : 0);
    }
}

}  // namespace

bool Insets::TryParse(std::string_view text, Insets& value) {
    float n[4];
    if (ParseRow(text, n, 1))
        value = {n[0], n[0], n[0], n[0]};
    else if (ParseRow(text, n, 2))
        value = {n[0], n[1], n[0], n[1]};
    else if (ParseRow(text, n, 4))
        value = {n[0], n[1], n[2], n[3]};
    else
        return false;
    return true;
}

Rectangle* Rectangle::Of(const SceneObject& object) {
    // The exact class is compared, so a component derived from Rectangle is not found.
    for (const auto& component : object.Components())
        if (&component->Class() == &ClassOf<Rectangle>()) return static_cast<Rectangle*>(component.get());
    return nullptr;
}

Rectangle& Rectangle::For(SceneObject& object) {
    if (Rectangle* own = Of(object)) return *own;
    auto& made = object.Add<Rectangle>();
    made.SetAt(At::Stretch);
    return made;
}

void Rectangle::Describe(Fields& fields) {
    MaybeText<At> at;
    MaybeText<Insets> inset;
    // The order of the fields counts: `at` sets anchors and pivot, which the single fields may
    // then override, and `inset` comes last because it is computed from anchors, pivot and size.
    // It replaces the position, and along a stretched axis the size too.
    fields("at", at);
    if (at.value) SetAt(*at.value);
    fields("anchorMin", anchor_min);
    fields("anchorMax", anchor_max);
    fields("pivot", pivot);
    fields("size", extra);
    fields("position", position);
    fields("inset", inset);
    if (!inset.value) return;
    // A node between the sides moves right and down by the first numbers.
    const bool between = anchor_min.y == anchor_max.y && anchor_min.y > 0 && anchor_min.y < 1;
    inset_axis(anchor_min.x, anchor_max.x, pivot.x, inset.value->left, inset.value->right, position.x,
               extra.x);
    inset_axis(anchor_min.y, anchor_max.y, pivot.y, between ? -inset.value->top : inset.value->bottom,
               inset.value->top, position.y, extra.y);
}

void Rectangle::Created() {
    // An object that only groups others needs no rectangle of its own in the text.
    SceneObject* above = Object().Parent();
    // Without this, a child of a plain group would be placed in an empty rectangle instead of in
    // the nearest node above.
    if (!is_root && above && !Of(*above) && above->FindAbove<Rectangle>(Inactive::Included)) For(*above);
    sync();
}

void Rectangle::SetAt(At place) {
    const Hold& hold = kHolds[static_cast<std::size_t>(place)];
    anchor_min = hold.min;
    anchor_max = hold.max;
    pivot = hold.pivot;
    refresh();
}

void Rectangle::SetAnchors(Vec2 min, Vec2 max) {
    // Settles a foreign move or a new parent while the old anchors still hold.
    sync();
    anchor_min = min;
    anchor_max = max;
    refresh();
}

void Rectangle::SetPivot(Vec2 value) {
    sync();
    pivot = value;
    refresh();
}

Vec2 Rectangle::AnchoredPosition() {
    sync();
    return position;
}

void Rectangle::SetAnchoredPosition(Vec2 value) {
    // Takes up a foreign move first. Otherwise refresh would find the object away from `written`
    // and overwrite the new value.
    sync();
    position = value;
    refresh();
}

Vec2 Rectangle::Size() {
    sync();
    return size;
}

void Rectangle::SetSize(Vec2 value) {
    sync();
    if (value == size) return;
    // Only the difference goes into `extra`: with 200 between the anchors and extra -20 the size
    // is 180, and asking for 150 makes extra -50. This needs `size` to be current, hence the sync.
    extra += value - size;
    refresh();
}

Rect Rectangle::LocalRect() {
    sync();
    return PlacedRect();
}

Rect PixelsOf(const SceneObject& object, const Rect& own) {
    const Mat4& world = object.WorldMatrix();
    // The bounds start inside out, so the first corner replaces both. All four corners are needed
    // because a turn or a negative scale can make any of them the outermost.
    Vec2 low(1e30f), high(-1e30f);
    for (const Vec2 corner : {Vec2(own.x, own.y), Vec2(own.x + own.width, own.y),
                              Vec2(own.x, own.y + own.height), Vec2(own.x + own.width, own.y + own.height)}) {
        const Vec2 pixel(world * Vec4(corner, 0, 1));
        low = glm::min(low, pixel);
        high = glm::max(high, pixel);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Rectangle::PutInto(int axis, float start, float length) {
    const float edge = axis == 0 ? 0.0f : 1.0f;
    // The y axis points up while layouts count down from the top: start 10, length 20 and pivot
    // 0.5 give -20, so the upper edge lies 10 below the parent's.
    const float place = axis == 0 ? start + pivot.x * length : -start - (1 - pivot.y) * length;
    // Nothing is written when the axis already stands as asked and nobody has moved the object
    // since.
    if (anchor_min[axis] == edge && anchor_max[axis] == edge && extra[axis] == length &&
        position[axis] == place && written == Vec2(Object().LocalPosition()))
        return;
    anchor_min[axis] = anchor_max[axis] = edge;
    extra[axis] = length;
    // Has to come before the new position is set: it takes up a foreign move on both axes, of
    // which only this one is then replaced.
    sync();
    position[axis] = place;
    refresh();
}

void Rectangle::MakeRoot(Vec2 root_size) {
    is_root = true;
    pivot = Vec2(0);
    size = root_size;
}

void Rectangle::sync() {
    if (is_root) return;
    // LocalRect syncs the parent in turn, so the ancestors are settled from the top down before
    // this one is placed.
    Rectangle* above = Object().Parent() ? Of(*Object().Parent()) : nullptr;
    Place(above ? above->LocalRect() : Rect{});
}

/// After a value of its own has changed.
void Rectangle::refresh() {
    if (is_placed) sync();  // before that templates are still setting values
}

void Rectangle::Place(const Rect& parent_rect) {
    if (is_root) return;
    SceneObject& own = Object();
    const Vec2 origin(parent_rect.x, parent_rect.y), room(parent_rect.width, parent_rect.height);
    // For a parent from (0, 0) to (200, 100) and At::TopLeft both points are (0, 100), so position
    // (16, -16) puts the object at (16, 84).
    const Vec2 low = origin + anchor_min * room, high = origin + anchor_max * room;
    const Vec2 new_reference = low + (high - low) * pivot;
    // Any difference from `written`, however small, counts as a foreign move. On the first call
    // `written` is zero, so under a parent an object that already stands elsewhere keeps its place
    // and a position given before is replaced.
    const Vec3 local = own.LocalPosition();
    // Somebody has moved the object itself; in another parent its place counts from the new anchors.
    if (Vec2(local) != written) position = Vec2(local) - (own.Parent() == home ? reference : new_reference);
    is_placed = true;
    home = own.Parent();
    reference = new_reference;
    size = high - low + extra;
    const Vec2 place = reference + position;
    if (place != Vec2(local)) own.SetLocalPosition({place, local.z});
    written = place;
}

void NodePart::Enabled() {
    auto& parts = Node().parts;
    const auto& all = Object().Components();
    const auto order = [&](const NodePart* part) {
        return std::find_if(all.begin(), all.end(), [&](const auto& c) { return c.get() == part; }) -
               all.begin();
    };
    const auto own = order(this);
    // Inserted before the first part that comes later on the object. If the component at index 2
    // was enabled first, the one at index 1 still goes in front of it.
    parts.insert(std::find_if(parts.begin(), parts.end(), [&](auto* part) { return order(part) > own; }),
                 this);
}

void NodePart::Disabled() {
    std::erase(Node().parts, this);
}

}  // namespace engine

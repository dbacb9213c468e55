/*
 * Shifts a content node inside the view and keeps it within its limits. way_back is the centre: it
 * compares both rectangles in the view's coordinates and returns the correction, which is applied
 * at once after the wheel, a jump by code or a plain drag, and little by little in LateUpdate when
 * elastic. The private helpers use the content without a check, so each public path first makes
 * sure that there is one.
 */
#include "engine/interface/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

namespace engine {

void ScrollView::Describe(Fields& fields) {
    fields.Optional("content", content);
    fields("horizontal", horizontal);
    fields("vertical", vertical);
    fields("elastic", elastic);
    fields("wheelStep", wheel_step);
}

void ScrollView::Created() {
    // A content named in the text wins. Without children it stays empty, and the other methods
    // then do nothing or report the upper left end.
    if (!content && !Object().Children().empty()) content = Object().Children().front();
}

Rect ScrollView::content_rect() {
    // Asked first because LocalRect also brings the object's local position up to date, which is
    // read next.
    const Rect own = Content()->LocalRect();
    const Vec2 scale(content->LocalScale()), place(content->LocalPosition());
    return {place.x + own.x * scale.x, place.y + own.y * scale.y, own.width * scale.x, own.height * scale.y};
}

Vec2 ScrollView::way_back() {
    const Rect view = Node().LocalRect(), inner = content_rect();
    const auto along = [](float view_low, float view_length, float low, float length, bool stays_high) {
        // A content that does not fill the view rests at its upper left.
        if (length <= view_length) return stays_high ? view_low + view_length - low - length : view_low - low;
        // At most one term differs from zero, as the content is longer than the view. With a view
        // from 0 to 100 and a content of 150, a low end at 10 gives -10, and one at -70 leaves a
        // gap of 20 above and gives 20.
        return std::max(view_low + view_length - low - length, 0.0f) + std::min(view_low - low, 0.0f);
    };
    return {horizontal ? along(view.x, view.width, inner.x, inner.width, false) : 0,
            vertical ? along(view.y, view.height, inner.y, inner.height, true) : 0};
}

void ScrollView::move(Vec2 way) {
    if (way != Vec2(0)) Content()->SetAnchoredPosition(Content()->AnchoredPosition() + way);
}

Vec2 ScrollView::NormalizedPosition() {
    if (!content) return {0, 1};
    const Rect view = Node().LocalRect(), inner = content_rect();
    const Vec2 hidden(inner.width - view.width, inner.height - view.height);
    // A view of 100 over a content of 300 hides 200; with the content's low end at -50 the answer
    // is 0.25.
    return {hidden.x > 0 ? std::clamp((view.x - inner.x) / hidden.x, 0.0f, 1.0f) : 0,
            hidden.y > 0 ? std::clamp((view.y - inner.y) / hidden.y, 0.0f, 1.0f) : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    if (!content) return;
    Interface::Arrange(Node());  // a list that was just filled does not know its length yet
    const Rect view = Node().LocalRect(), inner = content_rect();
    const Vec2 hidden = glm::max(Vec2(inner.width - view.width, inner.height - view.height), Vec2(0));
    const Vec2 wanted = Vec2(view.x, view.y) - glm::clamp(position, Vec2(0), Vec2(1)) * hidden;
    move({horizontal ? wanted.x - inner.x : 0, vertical ? wanted.y - inner.y : 0});
    // Needed for a content shorter than the view: `hidden` is 0 then and the move above puts it at
    // the lower end, from where this lifts it to the top.
    move(way_back());
}

void ScrollView::LateUpdate() {
    if (!content || is_dragged) return;
    const Vec2 way = way_back();
    if (way == Vec2(0)) return;
    const bool nearly_there = std::abs(way.x) + std::abs(way.y) < 0.5f;
    // With a RealDelta of 0.02 it covers 24 percent of the rest in a frame. The cap at 1 keeps a
    // long frame from overshooting, and the last half unit is done in one step, since a fraction
    // alone would never arrive.
    move(elastic && !nearly_there ? way * std::min(1.0f, Clock::RealDelta() * 12) : way);
}

void ScrollView::DragBegan(const PointerEvent&) {
    is_dragged = true;
}

void ScrollView::Dragged(const PointerEvent& event) {
    if (!content) return;
    const Vec2 scale(Object().Scale());
    Vec2 way(scale.x != 0 && horizontal ? event.moved.x / scale.x : 0,
             scale.y != 0 && vertical ? event.moved.y / scale.y : 0);
    const Vec2 beyond = way_back();
    if (elastic) {  // the further out, the harder it pulls
        // At 40 units beyond the end the content follows at half the pace, at 120 at a quarter.
        way.x /= 1 + std::abs(beyond.x) / 40;
        way.y /= 1 + std::abs(beyond.y) / 40;
    }
    move(way);
    if (!elastic) move(way_back());
}

void ScrollView::DragEnded(const PointerEvent&) {
    is_dragged = false;
}

void ScrollView::WheelTurned(float notches) {
    if (!content) return;
    // A positive notch lowers the content and so shows what lies above. The wheel moves sideways
    // only when vertical is off.
    move(vertical ? Vec2(0, -notches * wheel_step) : Vec2(notches * wheel_step, 0));
    move(way_back());
}

}  // namespace engine

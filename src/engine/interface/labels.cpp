/*
 * Collects texts during a frame and draws them in one go. Add fills one list, and Draw moves it to
 * the list that Shown returns, so a label has to be added again for each frame.
 */
#include "engine/interface/labels.h"

#include <utility>

#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/interface/interface.h"
#include "engine/interface/painter.h"
#include "engine/interface/sheet.h"
#include "engine/interface/text_layout.h"

namespace engine::Labels {
namespace {

std::vector<Label> added, shown;

void paint(Painter& painter, const Label& label) {
    if (!label.font) return;
    TextStyle style;
    style.size = 11;
    style.align = At::TopLeft;
    const Vec2 box(1000);
    const auto layout = TextLayout::Arrange(ColoredText::Parse(label.text), *label.font, style, box);
    // Places count from the top but pixels from the bottom. On a screen 720 high, a label at y =
    // 20 puts the lower edge of its box at 720 - 20 - 1000 = -300.
    const Vec2 corner = glm::round(Vec2(label.place.x, Interface::ScreenSize().y - label.place.y - box.y));
    for (const auto& letter : layout.letters) {
        const auto& area = Sheet::FindLetter(label.font, letter.letter, layout.size, 0, 0);
        const Vec2 place = corner + glm::round(letter.place) + area.offset;
        painter.AddRect({{1, 0}, {0, 1}, {0, 0}}, {place.x, place.y, area.size.x, area.size.y}, area.uv,
                        &Sheet::Picture(), Pack(label.color));
    }
}

}  // namespace

void Add(Label label) {
    added.push_back(std::move(label));
}

std::span<const Label> Shown() {
    return shown;
}

void Draw() {
    shown = std::exchange(added, {});
    // The lists have changed over by now, so Shown is up to date even without a window.
    if (shown.empty() || !Window::IsOpen()) return;
    static Painter painter;
    painter.Clear();
    for (const Label& label : shown) paint(painter, label);
    Drawing::DrawInterface(painter.Finish());
}

}  // namespace engine::Labels

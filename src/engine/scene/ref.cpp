#include "engine/scene/ref.h"

namespace engine {

Tracked::Anchor* Tracked::HoldAnchor() const {
    if (!anchor) anchor = new Anchor;
    ++anchor->holders;
    return anchor;
}

void Tracked::DropAnchor(Anchor* anchor) {
    if (--anchor->holders == 0) delete anchor;
}

void Tracked::LetGo() {
    if (!anchor) return;
    anchor->alive = false;
    DropAnchor(std::exchange(anchor, nullptr));
}

}  // namespace engine

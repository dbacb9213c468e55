#include "engine/scene/ref.h"

#include <stdexcept>

namespace engine {

Tracked::Anchor* Tracked::HoldAnchor() const {
    if (!tracked_by) tracked_by = new Anchor;
    ++tracked_by->holders;
    return tracked_by;
}

void Tracked::DropAnchor(Anchor* anchor) {
    if (--anchor->holders == 0) delete anchor;
}

void Tracked::LetGo() {
    if (!tracked_by) return;
    tracked_by->alive = false;
    DropAnchor(std::exchange(tracked_by, nullptr));
}

void ThrowNullRef() {
    throw std::logic_error("a reference was used whose target is missing or destroyed");
}

}  // namespace engine

#pragma once

namespace engine {
class ComponentList;
}

/// Main menu, movie, menu and settings.
void AddMenuComponents(engine::ComponentList& list);

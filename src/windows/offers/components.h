#pragma once

namespace engine {
class ComponentList;
}

/// The trader's offers, and the list of what the player has just got.
void AddOfferComponents(engine::ComponentList& list);

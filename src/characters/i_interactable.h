#pragma once

#include <string>
#include <string_view>

#include "core/engine_types.h"

class CharacterBase;
class GamePlayer;

/// From where somebody uses a thing.
struct InteractionSetup {
    Vec3 Position{0, 0, 0};
    float Distance = 0;
    float DirectionOffset = 0;  // degrees
};

/// What the player can select in a level and walk up to.
class IInteractable {
public:
    virtual ~IInteractable() = default;

    virtual void StartInteraction(GamePlayer* player) = 0;
    virtual void EndInteraction(GamePlayer* player) = 0;

    virtual void SetSelected(bool is_selected) = 0;
    virtual void SetSelectionColor(std::string_view parameter, Color color) = 0;
    virtual bool IsActive() const = 0;
    virtual bool IsSelected() const = 0;

    virtual Vec3 Position() const = 0;
    virtual InteractionSetup GetInteractionSetup(const CharacterBase& actor) const = 0;

    virtual bool NeedShowTooltip() const = 0;
    virtual std::string Tooltip() const = 0;
};

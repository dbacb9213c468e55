#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/animations/curved_color_animation.h"
#include "engine/scene/component.h"
#include "engine/scene/layers.h"

class IInteractable;

/// Picks the thing that the hero would use next, and lets it glow: the nearest chest, door, item or shrine
/// that he faces. A level has one; without one the static operations do nothing.
class ObjectSelector : public engine::Component {
public:
    /// Null when nothing is selected or when that has been destroyed.
    static IInteractable* Current();
    /// Runs for each newly selected thing, not when nothing is left. Null without a selector.
    static GameEvent::Event<IInteractable*>* EventSelectionChanged();

    /// Uses the selected thing; until the end of that nothing else is selected. False when there was nothing
    /// to use.
    static bool StartInteraction();
    static void EndInteraction();
    /// Lets others be selected again without telling the thing in use.
    static void EnableSelection() { block_selection = false; }
    /// Switched off, it also lets go of what is selected.
    static void SetActive(bool active);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

protected:
    void select(IInteractable* thing);

private:
    struct SelectorAnimator {
        engine::Ref<IInteractable> interactable;
        std::unique_ptr<MaterialsColorCurvedAnimation> animation;
    };

    IInteractable* find_best(Vec3 position, Vec3 direction);
    bool is_in_view(Vec2 from, Vec2 direction, Vec2 point, float radius) const;
    MaterialsColorCurvedAnimation* pulse_of(const IInteractable& thing) const;
    void update_pulses();

    static inline engine::Ref<ObjectSelector> instance;
    static inline bool block_selection = false;

    float checkTime = 0.5f;  // seconds between two searches
    std::int32_t maxResults = 20;
    engine::LayerMask selectionLayers;
    float nearSelectionRadius = 1;  // this near he need not face it
    float farSelectionRadius = 2, doorSelectionRadius = 2;
    float farVisibleAngle = 50;  // degrees to each side
    MaterialsColorCurvedAnimation dungeonSelectionAnimation, canyonSelectionAnimation;

    engine::Ref<IInteractable> last_selected;
    std::vector<SelectorAnimator> animations;  // a pulse outlasts its selection
    std::vector<engine::Collider*> results;
    float check_timer = 0;
    bool is_active = true;
    GameEvent::EventInvoker<IInteractable*> event_selection_changed;
};

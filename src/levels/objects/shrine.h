#pragma once

#include <memory>

#include "core/animations/curved_color_animation.h"
#include "events/event.h"
#include "levels/objects/interactable_object.h"
#include "levels/run/i_save_id.h"

/// The player lights it once in a run: it heals him, saves the game and offers him cards.
class Shrine : public InteractableObject, public ISaveId {
public:
    static void Reset() { need_show_cards = true; }
    /// A lesson may want to open their window itself.
    static void SetShowCards(bool show) { need_show_cards = show; }
    static GameEvent::Event<>& EventActivate() { return event_activate; }

    void StartInteraction(GamePlayer* player) override;
    bool IsActivated() const { return is_activated; }

    BinaryUnitType UnitType() const override { return BinaryUnitType::Shrine; }
    bool Load(BinaryUnit& unit) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void saveState(BinaryUnit& unit) override;
    bool list_values(const auto& save);
    void set_activated();
    void show_color();
    void detect_player();
    void update_cards_window();
    void promise_card();

    static inline bool need_show_cards = true;
    static inline GameEvent::EventInvoker<> event_activate;

    engine::Ref<engine::Shape> shrineBasementRenderer;
    engine::Asset<engine::Material> activeMaterial;
    engine::SoundId ambientSound;
    std::unique_ptr<MaterialsColorCurvedAnimation> activeAnimation =
        std::make_unique<MaterialsColorCurvedAnimation>();
    float detection_radius = 5;  // compared with the square of the distance

    bool was_detected = false;
    bool is_activated = false;
    float show_cards_window_timer = 0;  // seconds; runs while above 0
    bool owes_card = false;             // from its use until he has chosen one
};

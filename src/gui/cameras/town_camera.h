#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "core/texts/ranges.h"
#include "engine/interface/scroll_view.h"
#include "gui/cameras/game_camera.h"
#include "rules/building_type.h"

class TownBuilding;

/// How the street is seen on a screen of one shape. It stands beside a camera that only gives the field of
/// view.
class TownCameraSettings : public engine::Component {
public:
    engine::Camera* Camera() const { return Object().Find<engine::Camera>(); }
    const RangeFloat& CameraPositionRange() const { return cameraPositionRange; }
    const RangeFloat& CameraNormalPositionRange() const { return cameraNormalPositionRange; }

    void Describe(engine::Fields& fields) override;

private:
    RangeFloat cameraPositionRange{-6.5f, 5.5f}, cameraNormalPositionRange{-6, 5};
};

/// Moves along the street with the town's scroll view and keeps the building before it selected. A click
/// opens a building; so do the keys: A and D lead to the neighbours, Enter opens.
class TownCamera : public GameCamera {
public:
    /// The player wants to enter one.
    static GameEvent::Event<BuildingType>& EventBuildingClicked();
    /// The camera's way has brought another one before it.
    GameEvent::Event<TownBuilding*>& EventSelectedChanged() { return event_selected_changed; }

    /// Glides or jumps there; nothing when the street has no such building.
    void ScrollCameraToBuilding(BuildingType type);
    void SetCameraToBuilding(BuildingType type);

    void SetSeason(GameSeason season) override;
    /// Between two settings; `share` runs from the first, 0, to the second, 1.
    void SetOptions(const TownCameraSettings& first, const TownCameraSettings& second, float share);

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    void place() override;

private:
    /// Its positions run from 0 at the street's left end to 1 at the right one.
    struct BuildingRange {
        engine::Ref<TownBuilding> Building;
        float ClickPosition = 0;   // where it is in the middle
        RangeFloat PositionRange;  // where it is the selected one

        void Describe(engine::Fields& fields);
    };

    void choose_street();
    std::optional<std::size_t> find(BuildingType type) const;
    void select(std::optional<std::size_t> index);
    void update_selection();
    void handle_tap();
    void handle_keys();
    void notice_early_enter();
    void open(std::size_t index);
    void glide_to(std::size_t index);
    void glide();
    void follow_scroll_view();

    RangeFloat cameraPositionRange{-6.5f, 5.5f};  // how far the camera may go
    RangeFloat cameraNormalPositionRange{-6, 5};  // where the scroll view's ends put it
    engine::Ref<engine::ScrollView> scrollRect;   // its position 0 is the right end: it hangs mirrored
    std::vector<BuildingRange> buildings, eventBuildingsRanges;  // without and with a holiday building

    const std::vector<BuildingRange>* street = &buildings;
    std::optional<std::size_t> current_selected;
    std::optional<std::size_t> glide_target;
    std::optional<float> last_scroll_position;
    bool has_entered_early = false;
    GameEvent::EventInvoker<TownBuilding*> event_selected_changed;
};

/// Fits the town's camera to the shape of the screen, between those for which there are settings.
class TownCameraManager : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    struct AspectOptions {
        std::int32_t Width = 16, Height = 9;
        engine::Ref<TownCameraSettings> Camera;

        float GetAspectRatio() const { return static_cast<float>(Width) / static_cast<float>(Height); }
        void Describe(engine::Fields& fields);
    };

    engine::Ref<TownCamera> townCamera;
    std::vector<AspectOptions> aspectOptions;  // from narrow to wide, once it is created
    float current_aspect = -1;
};

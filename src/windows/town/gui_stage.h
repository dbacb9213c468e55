#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/sound/sound_manager.h"
#include "engine/drawing/active_list.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/particles.h"

/// A little scene with its own camera and lamps, far below the street, that windows show as a picture: a
/// chest, the anvil. Only the town has them, while every level has the windows; so those ask by name.
class GUIStage : public engine::Component, public engine::ActiveList<GUIStage> {
public:
    /// By the name of its object. Null when the scene has none.
    static GUIStage* Find(std::string_view name);

    engine::Camera* StageCamera() const { return stageCamera; }
    /// Its great moment: sparks and a sound.
    void Play();

    void Describe(engine::Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }

private:
    engine::Ref<engine::Camera> stageCamera;
    std::vector<engine::Ref<engine::Particles>> effects;
    SoundId sound;
};

/// Shows a stage in the image on its object. A stage is drawn only while one of these is seen.
class GUIStagePicture : public engine::Component {
public:
    GUIStage* Stage() const { return GUIStage::Find(stage); }
    void SetStage(std::string_view name) { stage = name; }

    void Describe(engine::Fields& fields) override;
    void LateUpdate() override;

private:
    std::string stage;
};

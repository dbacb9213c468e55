#include "windows/town/gui_stage.h"

#include "engine/interface/image.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_camera_picture.h"

GUIStage* GUIStage::Find(std::string_view name) {
    for (GUIStage* stage : Active())
        if (stage->Object().Name() == name) return stage;
    return nullptr;
}

void GUIStage::Play() {
    for (engine::Particles* effect : effects)
        if (effect) effect->Play();
    if (sound) SoundManager::PlaySound(sound);
}

void GUIStage::Describe(engine::Fields& fields) {
    fields("stageCamera", stageCamera);
    fields("effects", effects);
    fields("sound", sound);
}

void GUIStagePicture::Describe(engine::Fields& fields) {
    fields("stage", stage);
}

void GUIStagePicture::LateUpdate() {
    const GUIStage* const shown = Stage();
    GUIParts::ShowCamera(Object().Find<engine::Image>(), shown ? shown->StageCamera() : nullptr);
}

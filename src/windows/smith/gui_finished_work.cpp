#include "windows/smith/gui_finished_work.h"

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"

void GUIFinishedWork::Show(const std::shared_ptr<ItemData>& item) {
    Object().SetActive(true);
    if (itemSlot) itemSlot->SetItem(item, 1);
    for (const auto& animation : animations)
        if (animation) animation->Play(0);
    if (GUIStage* stage = picture ? picture->Stage() : nullptr) stage->Play();
}

void GUIFinishedWork::Describe(engine::Fields& fields) {
    fields("picture", picture);
    fields("itemSlot", itemSlot);
    fields("animations", animations);
}

void GUIFinishedWork::Created() {
    GameGUIBase::EventItemMessageWindowAction().Connect(connections, [this](WindowAction action) {
        if (action == WindowAction::Closed) Object().SetActive(false);
    });
}

void GUIFinishedWork::Update() {
    for (const auto& animation : animations)
        if (animation) animation->Update();
}

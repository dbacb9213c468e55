#include "levels/objects/level_action.h"

#include "characters/player.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"

namespace {

void set_enabled(const std::vector<engine::Ref<engine::Component>>& components, bool enabled) {
    for (engine::Component* const component : components)
        if (component) component->SetEnabled(enabled);
}

}  // namespace

void LevelActionBase::AnimatorVariable::Describe(engine::Fields& fields) {
    fields.Optional("Animator", Animator);
    fields("VarName", VarName);
    fields("VarValue", VarValue);
}

void LevelActionBase::Describe(engine::Fields& fields) {
    fields.Optional("activateObjects", activateObjects);
    fields.Optional("activateComponents", activateComponents);
    fields.Optional("deactivateObjects", deactivateObjects);
    fields.Optional("deactivateComponents", deactivateComponents);
    fields("sounds", sounds);
    fields("animatorVariablesSet", animatorVariablesSet);
    fields("eventNames", eventNames);
    fields("hapticFeedbackType", hapticFeedbackType);
}

void LevelActionBase::doLevelAction() {
    SetActive(activateObjects, true);
    set_enabled(activateComponents, true);
    SetActive(deactivateObjects, false);
    set_enabled(deactivateComponents, false);
    for (const SoundId sound : sounds) SoundManager::PlaySound3D(Object().Position(), sound);
    for (const auto& [animator, name, value] : animatorVariablesSet)
        if (animator && !name.empty()) animator->Set(std::string_view(name), value);
    for (const std::string& name : eventNames) RunLevelAction(name);
    GameHaptic::PlayFeedback(hapticFeedbackType);
}

void OnLevelAction::Describe(engine::Fields& fields) {
    LevelActionBase::Describe(fields);
    fields("levelAction", levelAction);
}

void OnLevelAction::Created() {
    LevelEvents::ConnectToBoth(connections, [this](std::string_view name) {
        if (name == levelAction) doLevelAction();
    });
}

void OnPlayerEvent::Describe(engine::Fields& fields) {
    LevelActionBase::Describe(fields);
    fields("eventType", eventType);
}

void OnPlayerEvent::Started() {
    if (Player* const player = Player::Current())
        player->GetEvent(eventType).Connect(connections, [this] { doLevelAction(); });
}

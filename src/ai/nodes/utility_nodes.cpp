#include "ai/nodes/utility_nodes.h"

#include "ai/ai_manager.h"
#include "ai/trees/custom_character_behavior.h"
#include "characters/character_base.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/sound/sound_manager.h"
#include "core/texts/xml_extensions.h"

using XmlExtensions::GetAttributeString;

void AICharacterChangeBehaviourAction::Load(const XmlNode& element) {
    new_behaviour = parseParameterString(element, "new_behaviour");
    save_last = parseParameterBool(element, "save_last", save_last);
    force = parseParameterBool(element, "force", force);
}

bool AICharacterChangeBehaviourAction::act() {
    if (!owner->HasBehaviour(new_behaviour)) return false;
    owner->SetBehavior(new_behaviour, save_last, force);
    return true;
}

bool AICharacterToLastBehaviourAction::act() {
    owner->ToLastBehaviour();
    return true;
}

void AIBehaviorModeStateNode::Load(const XmlNode& element) {
    mod_name = parseParameterString(element, "mod_name");
    if (mod_name.empty())
        throw AssetLoadException("AIBehaviorModeStateNode::Load: can't load node with empty behavior mod");
    enabled = parseParameterString(element, "enabled", "enabled") == "enabled";
}

bool AIBehaviorModeStateNode::act() {
    if (enabled)
        owner->ActivateMod(mod_name);
    else
        owner->DeactivateMod(mod_name);
    return true;
}

void AICharacterSignalAction::Load(const XmlNode& element) {
    const std::string word = GetAttributeString(element, "signal_type");
    signal_type = CustomCharacterBehavior::GetSignal(word);
    if (signal_type == AISignalType::None)
        GameLog::Error("AICharacterSignal::Load:: unknown signal type " + word);
    radius = parseParameterFloat(element, "radius", radius);
}

bool AICharacterSignalAction::act() {
    CharacterBase* const sender = owner->CurrentCharacter();
    if (sender && signal_type != AISignalType::None)
        AIManager::Signal(sender, signal_type, owner->Position(), radius);
    return true;
}

void AICharacterPlaySound::Load(const XmlNode& element) {
    mode = GetAttributeString(element, "mode") == "3D" ? PlayMode::Mode3D : PlayMode::Mode2D;
    sound_name = parseParameterString(element, "sound_name");
    chance = parseParameterFloat(element, "chance", chance);
}

bool AICharacterPlaySound::act() {
    if (sound_name.empty() || !GameRandom::CheckChance(chance, GameRandom::Main)) return true;
    if (mode == PlayMode::Mode3D)
        SoundManager::PlaySound3D(owner->Position(), sound_name);
    else
        SoundManager::PlaySound(sound_name);
    return true;
}

void AICharacterStartHiddenAction::Load(const XmlNode& element) {
    variant = parseParameterInt(element, "variant", variant);
    use_teleport_effect = parseParameterBool(element, "use_teleport_effect", use_teleport_effect);
    start_animation_delay = parseParameterFloat(element, "start_animation_delay", start_animation_delay);
}

void AICharacterInCageAction::OnStart() {
    CharacterBase* const character = body_with(CharacterStateType::InCage);
    status = character ? Running : Fail;
    if (character) character->StartInCageState();
}

bool AICharacterTakeFromGroundAction::act() {
    CharacterBase* const character = body_with(CharacterStateType::TakeFromGround);
    if (character) character->TakeFromGround();
    return character != nullptr;
}

void AICharacterCallMinionsAction::OnStart() {
    CharacterBase* const character = body_with(CharacterStateType::CallMinions);
    status = character ? Running : Fail;
    if (!character) return;
    call_end.DisconnectAll();
    character->GetEvent(CharacterCallback::MinionCallEnd).Connect(call_end, [this] { status = Done; });
    owner->CallMinions();
}

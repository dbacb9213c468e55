/*
 * Keeps one enemy's behaviours and mods and decides which behaviour tree runs. `add_behavior` and
 * `add_behaviour_mod` fill two lists that own their entries; `current_behavior`, `last_behavior`
 * and `active_mods` merely point into them. A switch by name, by signal or back to the last one
 * ends in `change_behaviour`, which weighs priorities and resets the tree being left. A derived
 * class drives the frame through `updateCurrentTree` and `checkBehaviorMods`. Until a first switch
 * succeeds, no tree runs.
 */
#include "ai/controllers/ai_base.h"

#include <algorithm>
#include <utility>

#include "ai/trees/ai_behavior_mod.h"
#include "ai/trees/ai_behavior_tree.h"
#include "ai/trees/custom_character_behavior.h"
#include "characters/character_base.h"
#include "core/files/game_log.h"
#include "engine/base/enum_words.h"

// Pairs a definition, which is shared and read-only, with the tree that belongs to this enemy
// alone.
struct AIBase::BehaviorData {
    std::shared_ptr<const CustomCharacterBehavior> definition;
    std::unique_ptr<AIBehaviorTree> tree;

    const std::string& Name() const { return definition->Name(); }
    std::uint8_t Priority() const { return definition->Priority(); }
    bool NoLast() const { return definition->NoLast(); }
};

// Defined here because the header only forward-declares what its unique_ptrs hold, and deleting
// that needs the complete types.
AIBase::AIBase() = default;
AIBase::~AIBase() = default;

// False has two meanings: an unknown name, which is logged, or a refused switch, which is not.
bool AIBase::SetBehavior(std::string_view name, bool save_last, bool force) {
    if (BehaviorData* behavior = find_behavior(name)) return change_behaviour(*behavior, save_last, force);
    log_refusal("AIBase::SetBehavior: can't set behaviour ", name);
    return false;
}

void AIBase::SetDefaultBehavior() {
    SetBehavior("main", true, false);
}

// Forced, because the behaviour to return to often has the lower priority. Nothing is saved on the
// way, so two calls in a row do not swap back and forth.
void AIBase::ToLastBehaviour() {
    if (!last_behavior) return;
    change_behaviour(*last_behavior, false, true);
    last_behavior = nullptr;
}

std::string_view AIBase::CurrentBehavior() const {
    return current_behavior ? std::string_view(current_behavior->Name()) : "";
}

void AIBase::ActivateMod(std::string_view name) {
    AIBehaviorMod* const mod = find_mod(name);
    if (!mod) return log_refusal("AIBase::ActivateMod: can't find behavior mod ", name);
    if (mod->IsActive()) return;
    // A new mod goes in front of the first one with a lower priority, and so behind its equals.
    // With 5, 3, 3 active, a 4 lands second and another 3 lands last. The early return above keeps
    // a mod from being listed twice.
    const auto is_lower = [mod](const AIBehaviorMod* other) { return other->Priority() < mod->Priority(); };
    active_mods.insert(std::ranges::find_if(active_mods, is_lower), mod);
    mod->SetActive(true);
}

void AIBase::DeactivateMod(std::string_view name) {
    AIBehaviorMod* const mod = find_mod(name);
    if (!mod) return log_refusal("AIBase::DeactivateMod: can't find behavior mod ", name);
    mod->SetActive(false);
    std::erase(active_mods, mod);
}

void AIBase::LieDead() {
    // The mark comes before the death, so that whatever the death sets off can already see it.
    if (CharacterBase* const character = CurrentCharacter()) character->MarkRestored();
    ForceDie();
}

void AIBase::Log() const {
    GameLog::Message("character: id = " + std::to_string(character_id));
    GameLog::Message("current behavior: " + (current_behavior ? current_behavior->Name() : "null"));
    GameLog::Message("last behavior: " + (last_behavior ? last_behavior->Name() : "null"));
    for (const AIBehaviorMod* mod : active_mods)
        GameLog::Message("active behavior mod: " + mod->Name() +
                         ", priority: " + std::to_string(mod->Priority()));
}

// Never forced: a signal cannot break off a behaviour of higher priority, though it does replace
// one of equal priority.
bool AIBase::setBehavior(AISignalType signal, bool save_last) {
    if (BehaviorData* behavior = find_behavior(signal)) return change_behaviour(*behavior, save_last, false);
    log_refusal("AIBase::setBehavior: can't set behaviour with signal", engine::EnumText(signal));
    return false;
}

void AIBase::updateCurrentTree() {
    // If a switch succeeds from inside this Update, `change_behaviour` resets this same tree while
    // its Update is still on the stack.
    if (current_behavior) current_behavior->tree->Update();
}

void AIBase::checkBehaviorMods() {
    // By index, because a check that changes `active_mods` would invalidate iterators.
    for (std::size_t i = 0; i < active_mods.size(); ++i)
        if (active_mods[i]->DoCheck()) return;
}

bool AIBase::add_behavior(std::shared_ptr<const CustomCharacterBehavior> definition,
                          std::unique_ptr<AIBehaviorTree> tree) {
    const auto refuse = [this](const std::string& what) {
        GameLog::Error("AIBase::add_behavior: " + what + " already exist at " + std::to_string(character_id));
        return false;
    };
    if (HasBehaviour(definition->Name()))
        return refuse("can't add behavior, behavior with name " + definition->Name());
    // Each signal may belong to one behaviour only, so the lookup by signal has a single answer.
    // On refusal the tree is destroyed with its unique_ptr.
    for (const AISignalType signal : definition->Signals())
        if (HasBehaviour(signal))
            return refuse("behavior to '" + std::string(engine::EnumText(signal)) + "' signal");
    tree->SetOwner(*this);
    // Each entry has its own allocation, so pointers such as `current_behavior` stay valid when
    // the vector grows.
    behaviors.emplace_back(new BehaviorData{std::move(definition), std::move(tree)});
    return true;
}

void AIBase::add_behaviour_mod(const CustomAIBehaviorMod& definition) {
    if (find_mod(definition.Name()))
        return GameLog::Error("AIBase::add_behaviour_mod: can't add behavior mod, behavior mod with name " +
                              definition.Name() + " already exist at " + std::to_string(character_id));
    behavior_mods.push_back(definition.CreateMode(*this));
    // Only after the push: `ActivateMod` looks the mod up by name in `behavior_mods`.
    if (definition.IsStartActive()) ActivateMod(definition.Name());
}

AIBase::BehaviorData* AIBase::find_behavior(std::string_view name) const {
    for (const auto& behavior : behaviors)
        if (behavior->Name() == name) return behavior.get();
    return nullptr;
}

AIBase::BehaviorData* AIBase::find_behavior(AISignalType signal) const {
    for (const auto& behavior : behaviors)
        if (std::ranges::count(behavior->definition->Signals(), signal) > 0) return behavior.get();
    return nullptr;
}

AIBehaviorMod* AIBase::find_mod(std::string_view name) const {
    for (const auto& mod : behavior_mods)
        if (mod->Name() == name) return mod.get();
    return nullptr;
}

bool AIBase::change_behaviour(BehaviorData& behavior, bool save_last, bool force) {
    if (&behavior == current_behavior) return false;
    if (current_behavior) {
        // To stop what he was doing would put a dead one back on his feet.
        if (IsDead()) return false;
        // Equal priorities pass. With 5 running, a request for 3 is refused, but it replaces a
        // remembered 2 or fills an empty place; a remembered 4 stays.
        if (!force && current_behavior->Priority() > behavior.Priority()) {
            // What is refused now may have its turn afterwards.
            if (!behavior.NoLast() && (!last_behavior || last_behavior->Priority() <= behavior.Priority()))
                last_behavior = &behavior;
            return false;
        }
        // Reset while `current_behavior` still names the behaviour being left; the pointer moves
        // only afterwards.
        current_behavior->tree->Reset();
        if (save_last && !current_behavior->NoLast()) last_behavior = current_behavior;
    }
    current_behavior = &behavior;
    return true;
}

void AIBase::log_refusal(std::string_view what, std::string_view name) const {
    GameLog::Error(std::string(what) + std::string(name) +
                   " to character : id = " + std::to_string(character_id));
}

/*
 * Searches around the hero at intervals for the nearest usable thing and keeps it selected, with a
 * pulsing glow, until a later search finds another or none. While active, Update lets find_best
 * choose, hands the result to select, and advances the glows in every frame through update_pulses.
 * StartInteraction sets a block under which the searches pause; EndInteraction or EnableSelection
 * has to lift it. That block is static and so outlives the level's selector.
 */
#include "gui/input/object_selector.h"

#include <algorithm>
#include <limits>

#include "characters/game_player.h"
#include "characters/i_interactable.h"
#include "characters/player.h"
#include "core/files/game_log.h"
#include "core/math/utils_math.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "levels/map/current_level.h"
#include "levels/map/level_info.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"

namespace {

bool is_canyon() {
    const LevelInfo* const level = CurrentLevel::Info();
    return level && level->GetSelectorType() == LevelInfo::SelectorType::Canyon;
}

/// At the height of his hands, and not counting the wall in which a thing is set.
bool is_behind_wall(Vec3 from, Vec3 point) {
    // The ray runs level and stops 0.15 short of the point: for a thing 1.5 away it covers 1.35,
    // so a wall that reaches only the last 0.15 does not hide it.
    constexpr float kHands = 1, kDepth = 0.15f;
    constexpr engine::LayerMask kWalls{GameLayer::Wall, GameLayer::WallCameraIgnore};
    const Vec3 way{point.x - from.x, 0, point.z - from.z};
    return engine::Physics::Ray(from + kHands * engine::kUp, way, glm::length(way) - kDepth, kWalls)
        .has_value();
}

}  // namespace

IInteractable* ObjectSelector::Current() {
    return instance ? instance->last_selected.Get() : nullptr;
}

GameEvent::Event<IInteractable*>* ObjectSelector::EventSelectionChanged() {
    return instance ? &instance->event_selection_changed : nullptr;
}

bool ObjectSelector::StartInteraction() {
    // It may have been used up since the last search.
    IInteractable* const thing = Current();
    if (!thing || !thing->IsActive()) return false;
    // Set before the call, so that an interaction that already ends within it does not leave the
    // block on.
    block_selection = true;
    thing->StartInteraction(&PlayerProfile::GamePlayer());
    return true;
}

void ObjectSelector::EndInteraction() {
    // Lifted even when the used thing has been destroyed meanwhile; otherwise the searches would
    // stay blocked.
    block_selection = false;
    IInteractable* const thing = Current();
    if (!thing) return;
    thing->EndInteraction(&PlayerProfile::GamePlayer());
    // With the selection dropped, the next search can select the same thing afresh and run the
    // event again.
    instance->select(nullptr);
}

void ObjectSelector::SetActive(bool active) {
    if (!instance) return;
    instance->is_active = active;
    if (!active) instance->select(nullptr);
}

void ObjectSelector::Describe(engine::Fields& fields) {
    fields("checkTime", checkTime);
    fields("maxResults", maxResults);
    fields("selectionLayers", selectionLayers);
    fields("nearSelectionRadius", nearSelectionRadius);
    fields("farSelectionRadius", farSelectionRadius);
    fields("doorSelectionRadius", doorSelectionRadius);
    fields("farVisibleAngle", farVisibleAngle);
    fields("dungeonSelectionAnimation", dungeonSelectionAnimation);
    fields("canyonSelectionAnimation", canyonSelectionAnimation);
}

void ObjectSelector::Created() {
    if (instance) {
        GameLog::Error("Should be only one Object Selector in the scene!");
        return SetEnabled(false);
    }
    instance = this;
    // A negative maxResults counts as 0; cast directly, -1 would become a huge size.
    results.resize(static_cast<std::size_t>(std::max(maxResults, 0)));
    // The last level may have been left in the middle of an interaction.
    GameState::EventSceneLoaded().Connect(connections, [](SceneLoadType type) {
        if (type == SceneLoadType::NewDungeon || type == SceneLoadType::SavedDungeon) EnableSelection();
    });
}

void ObjectSelector::Update() {
    const Player* const player = GamePlayer::Player();
    if (!is_active || !player) return;
    check_timer += engine::Clock::Delta();
    if (check_timer > checkTime) {
        // The rest carries over: at 0.52 with a checkTime of 0.5, 0.02 stays. One frame makes one
        // search at most.
        check_timer -= checkTime;
        if (!block_selection) select(find_best(player->Object().Position(), player->CurrentDirection()));
    }
    update_pulses();
}

void ObjectSelector::select(IInteractable* thing) {
    if (thing == last_selected) return;
    if (IInteractable* const before = std::exchange(last_selected, thing)) {
        before->SetSelected(false);
        if (auto* const pulse = pulse_of(*before)) pulse->SetLooped(false);
    }
    if (!thing) return;
    thing->SetSelected(true);
    // A thing selected again before its old pulse has run out keeps that pulse, so each has one
    // entry at most. The animation is cloned because several things may pulse at once, each at its
    // own stage.
    if (!pulse_of(*thing)) {
        animations.push_back(
            {thing, (is_canyon() ? canyonSelectionAnimation : dungeonSelectionAnimation).Clone()});
        animations.back().animation->Play();
    }
    pulse_of(*thing)->SetLooped(true);
    event_selection_changed.Run(thing);
}

IInteractable* ObjectSelector::find_best(Vec3 position, Vec3 direction) {
    using UtilsMath::GetGroundedVector;
    IInteractable* best = nullptr;
    float best_distance = std::numeric_limits<float>::max();
    // The sphere limits every kind of thing, so a farSelectionRadius above doorSelectionRadius
    // adds nothing. With the defaults, a chest at 0.8 is taken from any side, while one at 1.6
    // must also be in view. Of two at the same distance the later one wins.
    for (const engine::Collider* collider : engine::Physics::OverlapSphere(
             position, doorSelectionRadius, results, selectionLayers, engine::Physics::Triggers::Included)) {
        auto* const thing = collider->Object().FindAbove<IInteractable>();
        if (!thing || !thing->IsActive()) continue;
        const Vec3 point = collider->ClosestPointOfBounds(position);
        const float distance = glm::distance(position, point);
        if (distance > best_distance) continue;
        if (distance > farSelectionRadius && collider->Object().Layer() != GameLayer::Door) continue;
        if (distance > nearSelectionRadius &&
            !is_in_view(GetGroundedVector(position), GetGroundedVector(direction), GetGroundedVector(point),
                        collider->WorldBounds().extents.x))
            continue;
        // Comes last, so that a ray is cast only for a thing that would otherwise win.
        if (is_behind_wall(position, point)) continue;
        best = thing;
        best_distance = distance;
    }
    return best;
}

bool ObjectSelector::is_in_view(Vec2 from, Vec2 direction, Vec2 point, float radius) const {
    const Vec2 way = point - from;
    // Without a direction, or with the hero right on the point, there is no angle and normalize
    // would divide by zero; this counts as seen.
    if (glm::dot(direction, direction) * glm::dot(way, way) < 1e-30f) return true;
    const Vec2 ahead = glm::normalize(direction);
    const float half_cone = glm::radians(farVisibleAngle);
    // Rounding can lift the dot product slightly above 1, where acos gives NaN and a thing
    // straight ahead would fail this test.
    if (std::acos(std::clamp(glm::dot(ahead, glm::normalize(way)), -1.0f, 1.0f)) <= half_cone) return true;
    // Something wide may still reach into the cone.
    return UtilsMath::RayCircleCast(point, radius, from, UtilsMath::RotateVector2D(ahead, -half_cone)) ||
           UtilsMath::RayCircleCast(point, radius, from, UtilsMath::RotateVector2D(ahead, half_cone));
}

MaterialsColorCurvedAnimation* ObjectSelector::pulse_of(const IInteractable& thing) const {
    for (const SelectorAnimator& entry : animations)
        if (entry.interactable == &thing) return entry.animation.get();
    return nullptr;
}

void ObjectSelector::update_pulses() {
    for (const auto& [thing, pulse] : animations) {
        pulse->Update();
        // A destroyed thing is passed over here and its entry erased below. Erasing comes second,
        // so the last colour of a finished pulse still reaches its thing.
        if (thing) thing->SetSelectionColor(pulse->ColorParameterName(), pulse->Color());
    }
    std::erase_if(animations, [](const SelectorAnimator& entry) {
        return !entry.interactable || !entry.animation->IsPlaying();
    });
}

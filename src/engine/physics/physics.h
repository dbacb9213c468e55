#pragma once

#include <optional>
#include <span>

#include "engine/base/math.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

/// Raycasts, sweeps and overlaps: questions about what stands where. Every answer takes the poses and
/// switches of this very moment. Hits come nearest first, overlaps in the order in which the colliders were
/// made; a full buffer keeps the first ones. A collider that already contains the start of a ray or sweep is
/// not hit by it (a sweep may begin 1 cm deep), and a length of 0 or less hits nothing. Directions may have
/// any length. Triggers are found only where that can be asked for.
namespace engine::Physics {

/// Length of a physics step in seconds.
inline constexpr float kStep = 0.02f;

enum class Triggers { Skipped, Included };

struct Hit {
    Collider* collider = nullptr;
    SceneObject* object = nullptr;  // the collider's
    Vec3 point{0};
    Vec3 normal{0};
    float distance = 0;  // that the ray or the swept shape has travelled
};

std::optional<Hit> Ray(Vec3 from, Vec3 direction, float length, LayerMask layers = kAllLayers);
/// Returns the filled part of the buffer, as all of these do.
std::span<Hit> RayAll(Vec3 from, Vec3 direction, float length, std::span<Hit> buffer,
                      LayerMask layers = kAllLayers);
std::optional<Hit> SweepSphere(Vec3 from, float radius, Vec3 direction, float length,
                               LayerMask layers = kAllLayers);

std::span<Collider*> OverlapSphere(Vec3 center, float radius, std::span<Collider*> buffer,
                                   LayerMask layers = kAllLayers, Triggers triggers = Triggers::Skipped);
/// A capsule is given by the centres of its two caps.
std::span<Collider*> OverlapCapsule(Vec3 cap1, Vec3 cap2, float radius, std::span<Collider*> buffer,
                                    LayerMask layers = kAllLayers);
std::span<Collider*> OverlapBox(Vec3 center, Vec3 half_size, Quat rotation, std::span<Collider*> buffer,
                                LayerMask layers = kAllLayers);

/// Whether bodies and volumes of two layers take notice of each other; at the start all do.
/// To be set before the scene is loaded.
void SetCollides(int layer1, int layer2, bool on);
bool Collides(int layer1, int layer2);

Vec3 Gravity();
void SetGravity(Vec3 metres_per_second_squared);

/// Back to a fresh process, except for what the scene holds.
void Reset();

/// Called by the frame only: a step begins with the components' PhysicsUpdate; then comes the simulation with
/// its reports.
void BeginStep();
void Step();
/// Tells at the last moment who leaves a volume by being destroyed. Called by the scene only.
void BeforeDestruction(const SceneObject& object);

}  // namespace engine::Physics

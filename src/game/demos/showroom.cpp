/*
 * Drives scenes that show how the game looks, with three components. Stroller reads the keys in
 * Update, turns the figure there and leaves direction and pace in its fields, from which
 * PhysicsUpdate sets the body's velocity. WindowOpener ties button clicks to showing or hiding a
 * window and to stopping or restarting the clock. Mannequin waits for the game's data, then fills
 * an inventory from its list of ids and dresses the figure from it.
 */
#include "game/demos/showroom.h"

#include "core/sound/sound_manager.h"
#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "game/start/game_system_data.h"
#include "items/dressing/appearance.h"
#include "items/inventory/human_inventory.h"
#include "items/items_manager.h"
#include "rules/game_layer.h"

using namespace engine;

namespace {

// Gives 1, 0 or -1; with both keys held they cancel out to 0.
float held(Key positive, Key negative) {
    return static_cast<float>(Input::IsHeld(positive)) - static_cast<float>(Input::IsHeld(negative));
}

}  // namespace

void Stroller::Describe(Fields& fields) {
    fields("walkSpeed", walkSpeed);
    fields("runSpeed", runSpeed);
    fields("turnSpeed", turnSpeed);
}

void Stroller::Created() {
    body = Object().FindAbove<Body>();
    animator = Object().Find<Animator>();
    SoundManager::Init(Assets::LoadNow<SoundSettings>("SoundSettings"));
}

void Stroller::PhysicsUpdate() {
    if (!body) return;
    const Vec3 wanted = direction * (runs ? runSpeed : walkSpeed);
    // The vertical speed is taken over from the body, so that falling goes on while he walks.
    body->SetVelocity({wanted.x, body->Velocity().y, wanted.z});
}

void Stroller::Update() {
    static const AnimatorKey kMove = "Move", kMoveMode = "MoveMode", kForward = "MoveForward",
                             kSpeed = "Speed";
    const Vec3 keys(held(Key::D, Key::A), 0, held(Key::W, Key::S));
    const bool walks = keys != Vec3(0);
    // The zero vector can't be normalized, hence the check. Two keys at once give (1, 0, 1), which
    // becomes about (0.71, 0, 0.71), so he is no faster on the diagonal.
    direction = walks ? glm::normalize(keys) : Vec3(0);
    runs = Input::IsHeld(Key::LeftShift);
    if (walks) {
        const float angle =
            glm::degrees(glm::angle(glm::inverse(Object().Rotation()) * LookRotation(direction)));
        // The share of the remaining turn that this frame may cover. With 540 degrees per second,
        // a frame of 0.02 s allows 10.8 degrees; if 90 are left, the share is 0.12. An angle of
        // 270 counts as 90 the other way round. The 0.01 avoids a division by zero, and the cap of
        // 1 keeps him from turning too far.
        const float part =
            glm::min(turnSpeed * Clock::Delta() / glm::max(glm::min(angle, 360 - angle), 0.01f), 1.0f);
        Object().SetRotation(glm::slerp(Object().Rotation(), LookRotation(direction), part));
    }
    if (animator) {
        animator->Set(kMove, walks);
        animator->Set(kMoveMode, runs);
        animator->Set(kForward, walks);
        animator->Set(kSpeed, (runs ? runSpeed : walkSpeed) / 0.8f);  // the clips go 0.8 m per second
    }
    SoundManager::SetListener(Object().Position(), kRight);
}

void Stroller::OnAnimationEvent(AnimationEvent& event) {
    const auto step = [&](SoundType type) {
        SoundManager::PlaySound3D(Object().Position(), type, CharacterSoundMaterial::Player,
                                  EnvironmentSoundMaterial::Stone);
    };
    event("OnStepAnimation", [&] { step(SoundType::Step); });
    event("OnRunAnimation", [&] { step(SoundType::Run); });
}

void WindowOpener::Describe(Fields& fields) {
    fields("window", window);
    fields("closeButton", closeButton);
}

void WindowOpener::Created() {
    if (auto* button = Object().Find<Button>())
        button->Clicked().Connect(connections, [this] { show(true); });
    if (closeButton) closeButton->Clicked().Connect(connections, [this] { show(false); });
}

void WindowOpener::show(bool open) {
    if (window) window->SetActive(open);
    // The clock follows even when no window is set.
    Clock::SetTimeScale(open ? 0 : 1);
}

// Constructor and destructor stand here because the header only declares Appearance and
// HumanInventory, and unique_ptr needs the whole type to delete them.
Mannequin::Mannequin() : appearance(std::make_unique<Appearance>()) {}
Mannequin::~Mannequin() = default;

void Mannequin::Describe(Fields& fields) {
    fields("wears", wears);
    fields("shieldOnBack", shieldOnBack);
    fields("rootBone", rootBone);
    fields("appearance", appearance);
}

void Mannequin::Update() {
    // The inventory doubles as the mark that the work is done: each frame tries again until the
    // data are loaded, and after that nothing more happens.
    if (inventory || !GameSystemData::IsLoaded()) return;
    inventory = std::make_unique<HumanInventory>(InventoryGUISettings(4, 20, true));
    // Ids without an item are passed over.
    for (const std::uint16_t id : wears)
        if (const ItemInfo* const info = ItemsManager::GetInfo(id))
            inventory->AddClothes(info->CreateData(info->Level().Min, ItemQuality::Common));
    if (shieldOnBack) inventory->SetShieldPosition(ShieldPosition::OnBack);
    appearance->Init(*rootBone, *inventory, GameLayer::PlayerDressedItem);
}

#include "windows/hero/ui_player.h"

#include <array>

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/animation/animator.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/particles.h"
#include "engine/templates/fields.h"
#include "items/dressing/appearance.h"
#include "items/equipment/hand_item_info.h"
#include "levels/level.h"
#include "rules/game_layer.h"
#include "rules/game_state.h"

namespace {

/// By IdleMode.
constexpr std::array kAnimVars{"NoWeapon", "IsShieldInHand", "OneHandedWeapon", "KnockDown",
                               "KnockDownShield"};

engine::Ref<UIPlayer> instance;

}  // namespace

UIPlayer::UIPlayer() : appearance(std::make_unique<Appearance>()) {}
UIPlayer::~UIPlayer() = default;

UIPlayer* UIPlayer::Instance() {
    return instance;
}

void UIPlayer::PlayLevelUpEffect() {
    if (levelUpEffect) levelUpEffect->Play();
    SoundManager::PlaySound(levelUpSound);
}

engine::Camera* UIPlayer::FigureCamera() const {
    return figureCamera;
}

void UIPlayer::Describe(engine::Fields& fields) {
    fields("rootBone", rootBone);
    fields("appearance", appearance);
    fields("figureCamera", figureCamera);
    fields("levelUpEffect", levelUpEffect);
    fields("levelUpSound", levelUpSound);
}

void UIPlayer::Created() {
    instance = this;
}

void UIPlayer::Started() {
    animator = Object().Find<engine::Animator>();
    Appearance::ChangeLayerAllChildren(Object(), GameLayer::UICharacter);
    if (GameState::IsSaveLoaded()) return follow_hero();
    GameState::EventSaveLoaded().Connect(save_connection, [this] { follow_hero(); });
}

void UIPlayer::Update() {
    appearance->Update();
}

void UIPlayer::Destroyed() {
    appearance->OnDestroy();
    save_connection.DisconnectAll();
}

void UIPlayer::follow_hero() {
    save_connection.DisconnectAll();
    GamePlayer& hero = PlayerProfile::GamePlayer();
    appearance->Init(*rootBone, hero.PlayerInventory(), GameLayer::UICharacter,
                     [this](const auto&, const std::shared_ptr<HandItemData>& left) {
                         has_shield = left && left->DressInfo().ClothesType() == ClothesSlotType::Shield;
                         update_pose();
                     });
    if (Level::IsTown())
        hero.PlayerStats().EventLevelChanged().Connect(connections, [this] { on_level_changed(); });

    Player* const player = GamePlayer::Player();
    if (!player) return;
    player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { set_dead(true); });
    player->GetEvent(CharacterCallback::Resurrect).Connect(connections, [this] { set_dead(false); });
}

void UIPlayer::on_level_changed() {
    if (levelUpEffect) levelUpEffect->Play();
    // One book can give several levels.
    if (!SoundManager::IsSoundPlaying(levelUpSound)) SoundManager::PlaySound(levelUpSound);
}

void UIPlayer::set_dead(bool dead) {
    is_dead = dead;
    update_pose();
}

void UIPlayer::update_pose() {
    using enum IdleMode;
    const IdleMode idle =
        has_shield ? (is_dead ? KnockDownShield : Shield) : (is_dead ? KnockDown : OneHandedWeapon);
    if (idle == last_idle || !animator) return;
    animator->Set(kAnimVars[static_cast<std::size_t>(last_idle)], false);
    animator->Set(kAnimVars[static_cast<std::size_t>(idle)], true);
    last_idle = idle;
}

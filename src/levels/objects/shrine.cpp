#include "levels/objects/shrine.h"

#include <glm/geometric.hpp>

#include "ai/ai_manager.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/save/saved_values.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/level.h"

namespace {

constexpr float kShowCardsWindowDelay = 0.7f;  // seconds

}  // namespace

void Shrine::Describe(engine::Fields& fields) {
    InteractableObject::Describe(fields);
    fields.Optional("shrineBasementRenderer", shrineBasementRenderer);
    fields("activeMaterial", activeMaterial);
    fields("ambientSound", ambientSound);
    fields("activeAnimation", activeAnimation);
    fields("detection_radius", detection_radius);
}

void Shrine::Created() {
    InteractableObject::Created();
    activeAnimation->ToStartValue();
    show_color();
    if (ambientSound) SoundManager::PlaySound3DLooped(Object(), ambientSound);
}

void Shrine::Update() {
    const Level* const level = Level::Instance();
    if (!level) return;
    if (!was_detected && level->IsGenerationComplete() && Level::IsDungeon()) detect_player();
    if (level->State() != Level::LevelState::Loading) update_cards_window();
    if (!activeAnimation->IsPlaying()) return;
    activeAnimation->Update();
    show_color();
}

void Shrine::detect_player() {
    Player* const player = Player::Current();
    if (!player) return;
    const Vec3 way = player->Position() - Position();
    if (glm::dot(way, way) > detection_radius) return;
    player->OnDetectShrine();
    was_detected = true;
}

void Shrine::promise_card() {
    show_cards_window_timer = kShowCardsWindowDelay;
    owes_card = true;
    ShrineCardsManager::EventCardRaised().Connect(connections, [this] { owes_card = false; });
}

void Shrine::update_cards_window() {
    if (show_cards_window_timer <= 0) return;
    show_cards_window_timer -= engine::Clock::Delta();
    if (show_cards_window_timer <= 0) GameGUIBase::ShowShrineWindow(true);
}

void Shrine::StartInteraction(GamePlayer* player) {
    if (is_activated) return GameGUIBase::ShowMessage("shrine_already_activated", false);
    if (AIManager::IsAnyAiAttackingPlayer()) return GameGUIBase::ShowMessage("shrine_enemy_at_screen", false);
    if (need_show_cards) promise_card();
    set_activated();
    if (player) player->OnShrineActivated();
    event_activate.Run();
}

void Shrine::set_activated() {
    is_activated = true;
    stopHighlighting();
    if (shrineBasementRenderer && activeMaterial) shrineBasementRenderer->SetMaterial(activeMaterial);
    activeAnimation->ToStartValue();
    show_color();
    activeAnimation->SetLooped(true);
    activeAnimation->Play();
    setAnimationVariable(true);
}

void Shrine::show_color() {
    if (shrineBasementRenderer)
        shrineBasementRenderer->OverrideColor(activeAnimation->ColorParameterName(),
                                              activeAnimation->Color());
}

bool Shrine::list_values(const auto& save) {
    return save(is_activated, was_detected);
}

void Shrine::saveState(BinaryUnit& unit) {
    list_values(SaveWriter(unit.Stream()));
    if (owes_card) SaveWriter(unit.Stream())(owes_card);  // only between lighting it and the choice
}

bool Shrine::Load(BinaryUnit& unit) {
    const bool is_whole = list_values(SaveReader(unit.Stream()));
    if (is_activated) set_activated();
    if (bool is_owed = false; SaveReader(unit.Stream())(is_owed) && is_owed) promise_card();
    return is_whole;
}

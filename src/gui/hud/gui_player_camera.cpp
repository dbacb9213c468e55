#include "gui/hud/gui_player_camera.h"

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/interface/rectangle.h"
#include "engine/templates/fields.h"

void GUIPlayerCamera::Describe(engine::Fields& fields) {
    fields("normalY", normalY);
    fields("deadY", deadY);
}

void GUIPlayerCamera::Started() {
    Player* const player = GamePlayer::Player();
    if (!player) return;
    player->GetEvent(CharacterCallback::Die).Connect(connections, [this] { move_to(deadY); });
    player->GetEvent(CharacterCallback::Resurrect).Connect(connections, [this] { move_to(normalY); });
    if (player->IsDead()) move_to(deadY);  // its window is first opened after his fall
}

void GUIPlayerCamera::move_to(float y) {
    auto& frame = engine::Rectangle::For(Object());
    frame.SetAnchoredPosition({frame.AnchoredPosition().x, y});
}

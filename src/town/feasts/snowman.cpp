/*
 * A click sets the animator's flag if one was found, plays the sound at the object's position and
 * then runs one event that belongs to the whole class, not to one snowman.
 */
#include "town/feasts/snowman.h"

#include "engine/templates/fields.h"

namespace {

GameEvent::EventInvoker<> event_snowman_click;

}  // namespace

GameEvent::Event<>& Snowman::EventSnowmanClick() {
    return event_snowman_click;
}

void Snowman::OnClick() {
    if (animator) animator->Set("OnClick", true);
    SoundManager::PlaySound3D(Object().Position(), clickSound);
    event_snowman_click.Run();
}

void Snowman::Describe(engine::Fields& fields) {
    fields("clickSound", clickSound);
}

void Snowman::Created() {
    animator = Object().FindBelow<engine::Animator>();
}

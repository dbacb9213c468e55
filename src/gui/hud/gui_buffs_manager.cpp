/*
 * Routes each effect to the icon linked to its type and keeps the icons in use in a row. AddEffect
 * and RemoveEffect reach the icon through the one instance; an icon enters the row with its first
 * effect and leaves it once it has none. When an icon's scale animation ends, all icons in the row
 * slide to the places of their current indexes, which closes the gaps left by removals.
 */
#include "gui/hud/gui_buffs_manager.h"

#include <algorithm>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "gui/hud/gui_buff.h"

void GUIBuffsManager::AddEffect(const std::shared_ptr<CharacterEffectData>& effect) {
    GUIBuff* const icon = icon_of(*effect);
    if (!icon) return;
    // This has to come before the effect is added: afterwards the icon would count as active and
    // not enter the row.
    if (!icon->IsActive())
        instance->add_to_row(*icon, effect->Kind() == CharacterEffectInfo::EffectKind::Constant);
    icon->AddEffect(effect);
}

void GUIBuffsManager::RemoveEffect(const std::shared_ptr<CharacterEffectData>& effect) {
    GUIBuff* const icon = icon_of(*effect);
    if (!icon) return;
    icon->RemoveEffect(effect);
    instance->drop_empty_icons();
}

void GUIBuffsManager::ParameterBuffEffect::Describe(engine::Fields& fields) {
    fields("BuffType", BuffType);
    fields("GUIBuff", GUIBuff);
}

void GUIBuffsManager::Describe(engine::Fields& fields) {
    fields("startPosition", startPosition);
    fields("horizontalOffset", horizontalOffset);
    fields("verticalOffset", verticalOffset);
    fields("numBuffsInLine", numBuffsInLine);
    fields("buffLinks", buffLinks);
}

void GUIBuffsManager::Created() {
    if (instance) {
        GameLog::Error("Should be only one GUIBuffsManager in the scene!");
        return SetEnabled(false);
    }
    instance = this;
    for (const ParameterBuffEffect& link : buffLinks) {
        if (!link.GUIBuff) continue;
        link.GUIBuff->EventAnimationAction().Connect(connections,
                                                     [this](AnimationBase::AnimationAction action) {
                                                         if (action == AnimationBase::AnimationAction::Ended)
                                                             close_ranks();
                                                     });
    }
}

void GUIBuffsManager::Started() {
    PlayerProfile::GamePlayer().PlayerEffectsManager().AddWeightEffectsToBuffsManager();
}

void GUIBuffsManager::Update() {
    drop_empty_icons();
}

GUIBuff* GUIBuffsManager::icon_of(const CharacterEffectData& effect) {
    if (!instance || effect.GUIType() == GUIBuffType::Unknown) return nullptr;
    // The first link with the type counts; a type without a link gives null, and the callers then
    // skip the effect.
    const auto link =
        std::ranges::find(instance->buffLinks, effect.GUIType(), &ParameterBuffEffect::BuffType);
    return link == instance->buffLinks.end() ? nullptr : link->GUIBuff.Get();
}

void GUIBuffsManager::add_to_row(GUIBuff& icon, bool is_constant) {
    // The new icon may itself still be listed from an effect that is gone, and without this it
    // could stand in the row twice. It also has to run before the iterator below is taken, since
    // erasing would spoil it.
    drop_empty_icons();
    // A lasting icon goes behind the lasting ones at the front, a timed one to the end. With two
    // lasting icons and one timed, a new lasting one gets index 2, and close_ranks slides the
    // timed one to 3.
    const auto place = is_constant
                           ? std::ranges::find_if_not(
                                 active_buffs, [](const auto& shown) { return shown->HasConstantEffect(); })
                           : active_buffs.end();
    icon.Show(place_of(static_cast<std::size_t>(place - active_buffs.begin())));
    active_buffs.emplace(place, icon);
    if (is_constant) close_ranks();
}

void GUIBuffsManager::drop_empty_icons() {
    std::erase_if(active_buffs, [](GUIBuff* icon) {
        // The icon leaves the list at once, but its object stays and only starts to shrink, ready
        // for a later effect.
        if (icon && !icon->IsActive()) icon->Hide();
        return !icon || !icon->IsActive();
    });
}

void GUIBuffsManager::close_ranks() {
    for (std::size_t i = 0; i < active_buffs.size(); ++i) active_buffs[i]->SetPosition(place_of(i));
}

Vec3 GUIBuffsManager::place_of(std::size_t index) const {
    const auto in_line = static_cast<std::size_t>(std::max(numBuffsInLine, 1));
    const std::size_t line = index / in_line;
    // Every other line lies in the gaps of the one above.
    const float column = static_cast<float>(index % in_line) + (line % 2 ? 0.5f : 0);
    return startPosition + Vec3(horizontalOffset * column, verticalOffset * static_cast<float>(line), 0);
}

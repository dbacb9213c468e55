#include "windows/dungeon/gui_shrine_card.h"

#include <limits>

#include "core/files/game_log.h"
#include "engine/interface/control.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "levels/aids/shrine_cards_manager.h"

void GUIShrineCard::Describe(engine::Fields& fields) {
    fields("cardImage", cardImage);
    fields("title", title);
    fields("levelText", levelText);
    fields("effects", effects);
    fields("levelPoints", levelPoints);
    fields("tintedImages", tintedImages);
    fields("showPointAnimations", showPointAnimations);
    fields("showAnimation", showAnimation);
    fields("fadeShowAnimation", fadeShowAnimation);
    fields("hideAnimation", hideAnimation);
    fields("fadeHideAnimation", fadeHideAnimation);
    fields("scaleAnimation", scaleAnimation);
    fields("pickedAnimation", pickedAnimation);
    fields("normalSize", normalSize);
    fields("bigSize", bigSize);
    fields("smallSize", smallSize);
}

void GUIShrineCard::Created() {
    if (auto* button = Object().Find<engine::Button>())
        button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUIShrineCard::Update() {
    scaleAnimation.Update();
    pickedAnimation.Update();
    for (const auto& point : showPointAnimations) point->Update();
}

void GUIShrineCard::SetCard(int index, const ShrineCard* card, ShowMode mode) {
    if (!card) return GameLog::Error("GUIShrineCard:SetCard: null card");
    last_card = card;
    card_index = index;
    level = ShrineCardsManager::GetCardLevel(card->CardType());

    is_active = false;
    scaleAnimation.SetValues(normalSize, bigSize);
    for (AnimationBase* animation :
         std::initializer_list<AnimationBase*>{&scaleAnimation, &pickedAnimation}) {
        animation->Stop();
        animation->ToStartValue();
    }
    if (default_sibling_index != -1) Object().SetOrder(default_sibling_index);

    GUIParts::SetSprite(cardImage, card->Icon());
    GUIParts::SetText(title, card->Title());
    GUIParts::SetText(levelText, GUIParts::Translated("level") + " " +
                                     std::to_string(mode == ShowMode::LevelUp ? level + 1 : level));
    for (const auto& image : tintedImages) image->SetColor(card->PointColor());
    show_levels(*card);
}

void GUIShrineCard::show_levels(const ShrineCard& card) {
    effects.SetEffects(&card.Effects());
    for (const auto& point : levelPoints) point->SetColor(card.PointColor());
    for (int i = 0; const auto& point : showPointAnimations) {
        point->Stop();
        point->ToStartValue();
        if (i < level) point->Play();
        effects.SetEffectActive(i, i < level, true);
        ++i;
    }
}

void GUIShrineCard::SetActive(bool active) {
    if (is_active && active) return;
    is_active = active;
    effects.SetEffectActive(level, active, false);
    if (active) {
        default_sibling_index = Object().Order();
        Object().SetOrder(std::numeric_limits<int>::max());
    }
    scaleAnimation.SetValues(Object().LocalScale().x, active ? bigSize : smallSize);
    scaleAnimation.Play();

    const auto light_up = [active](AnimationBase& light) { active ? light.Play() : light.PlayReverse(); };
    light_up(pickedAnimation);
    if (level < std::ssize(showPointAnimations))
        light_up(*showPointAnimations[static_cast<std::size_t>(level)]);
}

void GUIShrineCard::Hide() {
    showAnimation.Stop();
    scaleAnimation.Stop();
    hideAnimation.SetValues(Object().LocalScale().x, 0);
}

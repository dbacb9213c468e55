/*
 * Shows a point for each shrine card whose level isn't 0 and opens the card's window when its
 * point is clicked. UpdateCards walks the card types in order, and add_point passes over cards
 * that already have a point, so calling it again adds just the new ones. Points are added here but
 * not taken away.
 */
#include "gui/hud/gui_cards_manager.h"

#include <algorithm>

#include "core/files/game_log.h"
#include "engine/interface/control.h"
#include "gui/front/game_gui_base.h"
#include "levels/aids/shrine_card.h"
#include "levels/aids/shrine_cards_manager.h"
#include "rules/game_state.h"

void GUICardPoint::SetCard(const ShrineCard* card) {
    if (!card) return GameLog::Error("GUICardPoint:SetCard: null card");
    // Only the pointer is kept, so the card has to outlive the point.
    last_card = card;
    if (pointImage) pointImage->SetColor(card->PointColor());
    showAnimation.Play(0);
}

void GUICardPoint::OnClick() {
    if (last_card) GameGUIBase::ShowShrineCardInfoWindow(*last_card);
}

void GUICardPoint::Describe(engine::Fields& fields) {
    fields("pointImage", pointImage);
    fields("showAnimation", showAnimation);
}

void GUICardPoint::Created() {
    if (auto* const button = Object().Find<engine::Button>())
        button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUICardPoint::Update() {
    if (!GameState::IsPaused()) showAnimation.Update();
}

void GUICardsManager::UpdateCards() {
    if (!instance || !instance->cardPointPrefab) return;
    // The types must number from 0 up to Count without gaps, as each number is cast to one.
    for (int number = 0; number < static_cast<int>(ShrineCardType::Count); ++number) {
        const auto type = static_cast<ShrineCardType>(number);
        if (ShrineCardsManager::GetCardLevel(type) != 0)
            instance->add_point(ShrineCardsManager::GetCard(type));
    }
}

void GUICardsManager::Describe(engine::Fields& fields) {
    fields("pointsContainer", pointsContainer);
    fields("cardPointPrefab", cardPointPrefab);
}

void GUICardsManager::Created() {
    if (instance) return GameLog::Error("Should be only one GUICardsManager in the scene!");
    instance = this;
    UpdateCards();  // a saved run has loaded its cards before the HUD came
}

void GUICardsManager::add_point(const ShrineCard* card) {
    // Cards are told apart by address, so this relies on GetCard giving the same object for a type
    // each time.
    const auto shows_it = [&](const GUICardPoint* point) { return point && point->Card() == card; };
    if (std::ranges::any_of(cardPoints, shows_it)) return;
    auto* const point = Instantiate(*cardPointPrefab, pointsContainer).Find<GUICardPoint>();
    if (!point) return;
    point->SetCard(card);
    cardPoints.emplace_back(point);
}

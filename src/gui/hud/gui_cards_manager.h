#pragma once

#include <vector>

#include "core/animations/value_animations.h"
#include "engine/interface/image.h"
#include "engine/templates/template.h"

class ShrineCard;

/// The point that stands for one card taken at a shrine. A click tells what the card does.
class GUICardPoint : public engine::Component {
public:
    void SetCard(const ShrineCard* card);
    const ShrineCard* Card() const { return last_card; }
    void OnClick();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    engine::Ref<engine::Image> pointImage;
    ScaleAnimation showAnimation;
    const ShrineCard* last_card = nullptr;
};

/// The HUD's row of the cards of this run.
class GUICardsManager : public engine::Component {
public:
    /// Adds a point for each card that has none yet. Nothing without a HUD.
    static void UpdateCards();

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void add_point(const ShrineCard* card);

    static inline engine::Ref<GUICardsManager> instance;

    engine::Ref<engine::SceneObject> pointsContainer;
    engine::Asset<engine::Template> cardPointPrefab;
    std::vector<engine::Ref<GUICardPoint>> cardPoints;
};

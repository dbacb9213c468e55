#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/animations/anchored_position_animation.h"
#include "core/animations/fade_canvas_group_animation.h"
#include "core/animations/image_animations.h"
#include "engine/interface/image.h"
#include "gui/widgets/gui_effects.h"

class ShrineCard;

/// The face of a shrine's card: its sign, what each of its levels does, and a point for each level gained.
class GUIShrineCard : public engine::Component {
public:
    /// Whether it names the level that it would reach, or the one that it has.
    enum class ShowMode : std::int32_t { LevelUp, Info };

    void SetCard(int index, const ShrineCard* card, ShowMode mode);
    const ShrineCard* Card() const { return last_card; }
    /// The picked one steps forward and lights up what it would gain; the others step back.
    void SetActive(bool active);
    /// Gets ready to shrink from the size that it has.
    void Hide();

    void OnClick() { event_click.Run(card_index); }
    GameEvent::Event<int>& EventClick() { return event_click; }

    // Its window plays these.
    AnimationBase& ShowAnimation() { return showAnimation; }
    AnimationBase& FadeShowAnimation() { return fadeShowAnimation; }
    AnimationBase& HideAnimation() { return hideAnimation; }
    AnimationBase& FadeHideAnimation() { return fadeHideAnimation; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    void show_levels(const ShrineCard& card);

    engine::Ref<engine::Image> cardImage;
    engine::Ref<engine::Text> title, levelText;
    GUIEffects effects;
    std::vector<engine::Ref<engine::Image>> levelPoints;
    std::vector<engine::Ref<engine::Image>> tintedImages;  // in the card's colour
    std::vector<std::unique_ptr<ImageAlphaAnimation>> showPointAnimations;
    AnchoredPositionAnimation showAnimation;
    FadeCanvasGroupAnimation fadeShowAnimation, fadeHideAnimation, pickedAnimation;
    ScaleAnimation scaleAnimation, hideAnimation;
    float normalSize = 1, bigSize = 1.1f, smallSize = 0.9f;

    const ShrineCard* last_card = nullptr;
    int card_index = 0;
    int level = 0;
    bool is_active = false;
    int default_sibling_index = -1;  // from before it was picked
    GameEvent::EventInvoker<int> event_click;
};

#pragma once

#include <string>

#include "core/animations/image_animations.h"
#include "core/animations/value_animations.h"
#include "engine/interface/control.h"
#include "engine/interface/text.h"
#include "rules/character_parameter_type.h"

/// One of the hero's four stats. In the town its plus button spends a free point on it.
class GUIPlayerStat : public engine::Component {
public:
    void SetCanImprove(bool can);

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Update() override;

private:
    /// False when the text was right already.
    bool update_value();
    void update_plus_button();

    PlayerStatType statType = PlayerStatType::Strength;
    bool showBaseValueOnly = false;  // without what effects add
    std::string titleLocalizationKey;
    engine::Ref<engine::Text> title, valueText;
    engine::Ref<engine::Button> infoButton;
    engine::Ref<engine::PointerTrigger> plusTrigger;
    engine::Ref<engine::Image> pressedImage;  // goes out while the plus is held
    ImageColorAnimation plusAnimation;
    ScaleAnimation changeValueAnimation;

    bool can_improve = true;
    GameEvent::EventConnections player_connections;
};

/// A click on it tells what the hero's load does to him.
class GUIWeight : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<engine::PointerTrigger> eventTrigger;
};

#pragma once

#include <string>

#include "core/animations/value_animations.h"
#include "engine/interface/text.h"
#include "rules/character_parameter_type.h"

/// One of the hero's numbers for the fight, kept up to date while it is seen. Fractions show as percent.
class GUIPlayerParameter : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Enabled() override;
    void Disabled() override { connections.DisconnectAll(); }
    void Update() override { changeValueAnimation.Update(); }

private:
    /// False when the text was right already.
    bool recalculate();

    CharacterParameterType parameterType = CharacterParameterType::Unknown;
    std::string titleLocalizationKey;
    std::string valueSign;  // stands before the number
    engine::Ref<engine::Text> title, valueText;
    ScaleAnimation changeValueAnimation;
};

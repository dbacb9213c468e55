#pragma once

#include "engine/scene/component.h"

/// The frame with the hero's picture. It moves when he falls, so that he stays in it.
class GUIPlayerCamera : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Started() override;

private:
    void move_to(float y);

    float normalY = 0, deadY = 0;
};

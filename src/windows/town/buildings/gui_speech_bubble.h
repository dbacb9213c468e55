#pragma once

#include "engine/scene/component.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

/// The paper under a keeper's words. Tabs switch only the words on and off, and it comes and goes with them.
class GUISpeechBubble : public engine::Component {
public:
    void Describe(engine::Fields& fields) override {
        fields("paper", paper);
        fields("words", words);
    }
    void LateUpdate() override { GUIParts::SetActive(paper, words && words->IsSwitchedOn()); }

private:
    engine::Ref<engine::SceneObject> paper, words;
};

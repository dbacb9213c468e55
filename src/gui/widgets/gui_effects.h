#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "core/animations/alpha_animations.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "engine/templates/template.h"

class CharacterEffectData;
class EffectDataList;

/// One line that says what an effect does, in the colour of its origin.
class GUICharacterEffect : public engine::Component {
public:
    void SetEffect(std::shared_ptr<CharacterEffectData> shown);
    /// An effect that doesn't act is pale. `force` skips the fade.
    void SetActive(bool active, bool force);

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    engine::Ref<engine::Text> effectText;
    engine::Ref<engine::Image> timeImage;  // may be absent
    TextAlphaAnimation activeAnimation;
    std::shared_ptr<CharacterEffectData> effect;
};

/// The list of effects in a window about an item, a gem, a buff or a card.
class GUIEffects {
public:
    /// Without any, the list and its title are hidden.
    void SetEffects(const EffectDataList* effects);
    void SetEffectActive(std::int32_t index, bool active, bool force);

    void Describe(engine::Fields& fields);

private:
    engine::Ref<engine::SceneObject> effectsContainer;
    engine::Ref<engine::Text> effectsTitle;  // may be absent
    engine::Asset<engine::Template> effectPrefab;
    std::vector<engine::Ref<GUICharacterEffect>> gui_effects;
};

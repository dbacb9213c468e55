#include "core/animations/alpha_animations.h"

#include "core/engine_types.h"
#include "engine/drawing/world_text.h"
#include "engine/interface/text.h"

void SpriteRenderersAlphaAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("renderers", renderers);
}

void SpriteRenderersAlphaAnimation::set_value(float value) {
    for (const auto& sprite : renderers)
        if (sprite) sprite->color.a = value;
}

void TextAlphaAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("text", text);
}

void TextAlphaAnimation::set_value(float value) {
    if (!text) return;
    if (auto* const in_world = text->Find<engine::WorldText>()) in_world->color.a = value;
    if (auto* const in_interface = text->Find<engine::Text>()) {
        Color color = in_interface->GetColor();
        color.a = value;
        in_interface->SetColor(color);
    }
}

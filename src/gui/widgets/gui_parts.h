#pragma once

#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/texts/localization.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "engine/scene/scene_object.h"

/// Filling the parts of a layout. One that the layout lacks has been reported when that was read, or was
/// never needed; it is passed over here, so that the rest of its window works.
namespace GUIParts {

using Localization::Translated;

inline void SetText(engine::Text* text, std::string_view content) {
    if (text) text->SetContent(content);
}
inline void SetTextKey(engine::Text* text, std::string_view key) {
    SetText(text, Translated(key));
}
inline void SetText(engine::Text* text, std::string_view content, Color color) {
    SetText(text, content);
    if (text) text->SetColor(color);
}

/// Without a sprite the place stays empty.
inline void SetSprite(engine::Image* image, const engine::Asset<engine::Sprite>& sprite) {
    if (!image) return;
    image->SetSprite(sprite);
    image->SetEnabled(sprite != nullptr);
}

inline void SetActive(engine::SceneObject* object, bool active) {
    if (object) object->SetActive(active);
}
/// The whole object of the part.
inline void SetActive(engine::Component* part, bool active) {
    if (part) part->Object().SetActive(active);
}

/// For the game's own kinds of button: a labelled one writes its label as it shows.
template <class Button>
void SetShown(const engine::Ref<Button>& button, bool shown) {
    if (button) shown ? button->Show() : button->Hide();
}
template <class... Button>
void SetDisabled(bool disabled, const engine::Ref<Button>&... buttons) {
    const auto set = [disabled](auto* button) {
        if (!button) return;
        if constexpr (requires { button->SetDisabled(disabled); })
            button->SetDisabled(disabled);
        else
            button->SetInteractable(!disabled);
    };
    (set(buttons.Get()), ...);
}

}  // namespace GUIParts

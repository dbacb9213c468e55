/*
 * Declares the chest info window and the row component that it repeats. The window holds the row
 * template, the container and the rows, which the Show that takes a mode fills.
 */
#pragma once

#include <string_view>
#include <vector>

#include "engine/interface/text.h"
#include "engine/templates/template.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"

/// One thing that a chest may give, and how likely it is.
class GUIMagicChestInfo : public engine::Component {
public:
    void SetInfo(std::string_view title_text, float chance);
    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title, percentText;
};

/// What may be inside a chest.
class GUIMagicChestInfoWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    // Without the using line above, this overload would hide the base Show.
    void Show(MagicChest::Mode mode);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    engine::Ref<engine::Text> title;
    engine::Ref<GUIInteractableButton> okButton;
    engine::Ref<engine::SceneObject> infoContainer;
    engine::Asset<engine::Template> infoPrefab;
    // Kept between calls and handed to FillContainer each time.
    std::vector<engine::Ref<GUIMagicChestInfo>> infos;
};

#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "engine/interface/image.h"
#include "engine/interface/rectangle.h"
#include "gui/front/gui_window.h"
#include "windows/town/building_persons.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The guard or a keeper speaks. The mode says what the OK button does: in `Task` the guard goes on to hand
/// over his money, in `IAP` it leads to the offers, otherwise to the next page or out. Only in `Normal` can
/// the hero ask for more.
class GUITownerWindow : public GUIWindow {
public:
    using ImageMode = TownerImageMode;
    using Mode = TownerMode;

    void Init() override;
    using GUIWindow::Show;
    void Show(std::string_view text_key, ImageMode image_mode, Mode new_mode, BuildingType person);
    /// One page for each key.
    void Show(std::span<const std::string_view> keys, ImageMode image_mode, Mode new_mode,
              BuildingType person);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void show_speaker(ImageMode image_mode, BuildingType person);
    void show_main_part();
    void show_info();
    void on_ok_button_click();

    engine::Ref<engine::Image> image;
    engine::Asset<engine::Sprite> guardSprite;
    std::vector<BuildingPerson> buldingPersons;
    Vec2 guardPosition{-80, 15}, personPosition{-94, 30};  // of the image
    engine::Ref<engine::Text> text;
    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<GUIInteractableButton> infoButton, okButton;
    std::string okButtonDefaultTextKey = "ok_button", okButtonAgreeTextKey = "agree_button",
                okButtonIAPTextKey = "store_specials_button";
    engine::Ref<GUIBuildingTab> infoTab;

    Mode mode = Mode::Normal;
    std::vector<std::string> text_keys;  // empty for a single text
    std::size_t current_key = 0;
};

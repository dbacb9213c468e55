#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/animations/fade_canvas_group_animation.h"
#include "core/sound/sound_manager.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "windows/feasts/gui_magic_chest_open_button.h"

class GUIMagicChest;
class GUIStagePicture;

/// The magic chest or the winter chest, with a button for one open and one for a bundle. The goods are in the
/// bags at once; they are listed when the lid has flown open.
class GUIMagicChestWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show(MagicChest::Mode chest_mode);
    /// Goods that have not been listed yet never are.
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    struct ChestModeSettings {
        std::string TitleKey, InfoTextKey;
        std::string guiChest;  // the stage that it stands on, and whose picture the window shows

        void Describe(engine::Fields& fields);
    };

    void onUpdate() override;
    const ChestModeSettings& current_chest_settings() const;
    /// Null outside of the town.
    GUIMagicChest* chest() const;
    void open_chest(std::int32_t open_count);
    void show_dropped_items();
    void on_dropped_window_action(WindowAction action);
    void get_ready_again();
    void close_lid();
    void show_opens_before_epic();
    void show_days_left();

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::Text> title, timeText, infoText;
    std::string timeTextKey;
    engine::Ref<GUIStagePicture> image;
    engine::Ref<engine::Button> infoButton;
    engine::Ref<GUIMagicChestOpenButton> openButton1, openButton2;
    ChestModeSettings magicChestSettings, christmasChestSettings;
    SoundId magicSound;
    FadeCanvasGroupAnimation lightAnimation;  // of the rays behind the open chest
    float showDroppedWindowDelay = 2;         // seconds

    MagicChest::Mode mode = MagicChest::Mode::Magic;
    float show_dropped_window_timer = 0;
    std::vector<CountedItemData> dropped_items;
    double last_remain_days = -1;
};

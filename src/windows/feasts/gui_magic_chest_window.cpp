/*
 * Runs the chest window from a paid open to the list of goods. EventOnChestOpen leads to
 * open_chest, which fills dropped_items, starts lid, light and sound and sets a timer. onUpdate
 * counts the timer down and then calls show_dropped_items. When the window with the goods closes,
 * get_ready_again shuts the lid and enables the buttons. The texts, the stage and the balance
 * values all depend on mode.
 */
#include "windows/feasts/gui_magic_chest_window.h"

#include <algorithm>
#include <cmath>

#include "core/save/packed_date.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "rules/balance/game_variables.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "windows/feasts/gui_magic_chest.h"
#include "windows/town/gui_stage.h"

void GUIMagicChestWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { Hide(WindowAction::Closed); });
    on_click(infoButton, [this] {
        // It would hide the list of the goods that are about to be shown.
        if (show_dropped_window_timer <= 0) GameGUIBase::ShowMagicChestInfoWindow(mode);
    });
    for (GUIMagicChestOpenButton* button : {openButton1, openButton2})
        if (button)
            button->EventOnChestOpen().Connect(connections,
                                               [this](std::int32_t count) { open_chest(count); });
    for (WindowEvent* event :
         {&GameGUIBase::EventMagicChestDroppedAction(), &GameGUIBase::EventRewardMessageWindowAction()})
        event->Connect(connections, [this](WindowAction action) { on_dropped_window_action(action); });
}

void GUIMagicChestWindow::Show(MagicChest::Mode chest_mode) {
    Show();
    // Has to come before mode changes: chest() finds the model through mode, so afterwards this
    // would close the other chest and leave the old one open.
    close_lid();
    mode = chest_mode;
    show_dropped_window_timer = 0;
    GUIParts::SetTextKey(title, current_chest_settings().TitleKey);
    if (image) image->SetStage(current_chest_settings().guiChest);
    // Hide does not touch the light, so it may still be lit from the last time.
    lightAnimation.Stop();
    lightAnimation.ToStartValue();
    show_opens_before_epic();

    const bool is_christmas = mode == MagicChest::Mode::Christmas;
    GUIParts::SetActive(timeText, is_christmas);
    show_days_left();
    const GameVariables::MagicChestValues& values =
        is_christmas ? GameVariables::ChristmasChest : GameVariables::MagicChest;
    // Read once, since both buttons draw on the same keys.
    const std::int32_t keys = MagicChest::KeysOwned(mode);
    if (openButton1) openButton1->Show(mode, values.FirstButtonOpenCount, keys);
    if (openButton2) openButton2->Show(mode, values.SecondButtonOpenCount, keys);
}

void GUIMagicChestWindow::Hide() {
    GUIWindow::Hide();
    // Zero means that no list is pending, so onUpdate skips show_dropped_items.
    show_dropped_window_timer = 0;
    close_lid();
}

void GUIMagicChestWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, infoButton, openButton1, openButton2);
}

void GUIMagicChestWindow::ChestModeSettings::Describe(engine::Fields& fields) {
    fields("TitleKey", TitleKey);
    fields("InfoTextKey", InfoTextKey);
    fields("guiChest", guiChest);
}

void GUIMagicChestWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("title", title);
    fields("timeText", timeText);
    fields("timeTextKey", timeTextKey);
    fields("infoText", infoText);
    fields("image", image);
    fields("infoButton", infoButton);
    fields("openButton1", openButton1);
    fields("openButton2", openButton2);
    fields("magicChestSettings", magicChestSettings);
    fields("christmasChestSettings", christmasChestSettings);
    fields("magicSound", magicSound);
    fields("lightAnimation", lightAnimation);
    fields("showDroppedWindowDelay", showDroppedWindowDelay);
}

void GUIMagicChestWindow::onUpdate() {
    lightAnimation.Update();
    if (show_dropped_window_timer > 0) {
        show_dropped_window_timer -= engine::Clock::RealDelta();
        // Shows the goods once, in the frame in which the timer runs out: with 0.01 left and a
        // frame of 0.016 it happens now, and the next frame skips the whole block.
        if (show_dropped_window_timer <= 0) show_dropped_items();
    }
    show_days_left();
}

const GUIMagicChestWindow::ChestModeSettings& GUIMagicChestWindow::current_chest_settings() const {
    return mode == MagicChest::Mode::Christmas ? christmasChestSettings : magicChestSettings;
}

// The model is no child of this window but stands on the stage named in the current settings, so
// callers have to allow for null.
GUIMagicChest* GUIMagicChestWindow::chest() const {
    const GUIStage* const stage = GUIStage::Find(current_chest_settings().guiChest);
    return stage ? stage->Object().FindBelow<GUIMagicChest>() : nullptr;
}

void GUIMagicChestWindow::open_chest(std::int32_t open_count) {
    // The goods of the last open are still in it and would be listed again.
    dropped_items.clear();
    MagicChest::OpenChest(mode, open_count, dropped_items);
    if (GUIMagicChest* model = chest()) model->Open();
    lightAnimation.Play();
    SoundManager::PlaySound(magicSound);

    // The open may have changed both this count and the number of keys, so the text and the prices
    // are read again.
    show_opens_before_epic();
    const std::int32_t keys = MagicChest::KeysOwned(mode);
    for (GUIMagicChestOpenButton* button : {openButton1, openButton2})
        if (button) button->UpdatePrice(keys);
    // The delay has to be above zero, because onUpdate passes over a timer that is not and the
    // goods would not be listed.
    show_dropped_window_timer = showDroppedWindowDelay;
    // Blocks a second open, which would clear dropped_items before they are shown.
    GUIParts::SetDisabled(true, openButton1, openButton2);
}

void GUIMagicChestWindow::show_dropped_items() {
    // With no goods there is no window whose closing could call get_ready_again later, so it is
    // called here.
    if (dropped_items.empty())
        get_ready_again();
    else if (dropped_items.size() == 1)
        GameGUIBase::ShowRewardMessage(GUIParts::Translated("you_got"), dropped_items.front());
    else
        GameGUIBase::ShowDroppedWindow(dropped_items);
}

// A close that comes while the timer runs is ignored, as the goods of this open are still to be
// shown.
void GUIMagicChestWindow::on_dropped_window_action(WindowAction action) {
    // Both windows serve others too.
    if (action == WindowAction::Closed && IsOpen() && show_dropped_window_timer <= 0) get_ready_again();
}

void GUIMagicChestWindow::get_ready_again() {
    close_lid();
    lightAnimation.PlayReverse();
    GUIParts::SetDisabled(false, openButton1, openButton2);
}

void GUIMagicChestWindow::close_lid() {
    if (GUIMagicChest* model = chest()) model->Close();
}

void GUIMagicChestWindow::show_opens_before_epic() {
    GUIParts::SetText(infoText, Localization::Format(current_chest_settings().InfoTextKey,
                                                     {std::to_string(MagicChest::GetOpensBeforeEpic(mode))}));
}

void GUIMagicChestWindow::show_days_left() {
    // Counted in ticks; a holiday that is over gives 0 and not a negative number of days.
    const std::int64_t left = std::max<std::int64_t>(SeasonsAndHolidaysManager::HolidayRemainTime(), 0);
    const double days = static_cast<double>(left) / static_cast<double>(kTicksPerDay);
    // Spares the text an update in every frame. The starting value of -1 lets the first call
    // through even with 0 days left, as the difference is then exactly 1.
    if (std::abs(days - last_remain_days) < 1) return;
    last_remain_days = days;
    // A started day counts as whole: 2.3 days show as 3, and the text changes next at 1.3 days, to
    // 2. A number that does not convert shows as 0.
    const auto whole_days = engine::ToInteger<std::int32_t>(std::ceil(days)).value_or(0);
    GUIParts::SetText(timeText, Localization::Format(timeTextKey, {std::to_string(whole_days)}));
}

#pragma once

#include <cstdint>
#include <string>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/image.h"
#include "engine/interface/text.h"
#include "gui/widgets/gui_question.h"
#include "town/feasts/magic_chest.h"

/// Takes the price of one open or of a bundle: keys while the player has enough, or else diamonds, for which
/// it asks first.
class GUIMagicChestOpenButton : public engine::Component {
public:
    void Show(MagicChest::Mode chest_mode, std::int32_t count, std::int32_t keys_owned);
    void UpdatePrice(std::int32_t keys_owned);
    void OnClick();
    void SetDisabled(bool disabled);

    /// With the number of opens that have just been paid.
    GameEvent::Event<std::int32_t>& EventOnChestOpen() { return event_on_open; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Destroyed() override;

private:
    Price diamonds_price() const;
    void pay_keys();
    void offer_diamonds();
    void ask_for_diamonds();
    void pay_diamonds();

    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> title, priceCount;
    std::string titleKey = "open_magic_chest";
    engine::Ref<engine::Image> diamondsIcon, keyIcon;
    Color diamondsCountColor, keysCountColor;
    engine::Ref<engine::CanvasGroup> canvasGroup;

    MagicChest::Mode mode = MagicChest::Mode::Magic;
    std::int32_t open_count = 1;
    bool use_keys = false;
    GameEvent::EventInvoker<std::int32_t> event_on_open;
    GUIQuestion confirmation, lack_message;
};

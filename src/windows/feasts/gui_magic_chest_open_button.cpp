/*
 * Shows the price of a number of opens and takes it on a click. Show sets mode and count,
 * UpdatePrice chooses between keys and diamonds, and OnClick follows that choice: keys are paid at
 * once, diamonds after a confirmation, and a lack of diamonds brings up a message instead. Both
 * ways of paying end in event_on_open, whose listener opens the chest.
 */
#include "windows/feasts/gui_magic_chest_open_button.h"

#include <algorithm>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "gui/widgets/slots/item_icon.h"
#include "items/items_manager.h"
#include "save/one_write.h"
#include "services/statistics/metrics.h"
#include "windows/town/town_gui.h"

namespace {

constexpr float kDisabledAlpha = 0.5f;

HumanInventory& bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

}  // namespace

void GUIMagicChestOpenButton::Show(MagicChest::Mode chest_mode, std::int32_t count, std::int32_t keys_owned) {
    mode = chest_mode;
    open_count = count;
    GUIParts::SetText(title, Localization::Format(titleKey, {std::to_string(open_count)}));
    ItemIconManager::SetItem(
        keyIcon, ItemsManager::GetFirstInfo(ItemType::Key, MagicChest::GetKeysQuery(mode).SubType, 0));
    UpdatePrice(keys_owned);
}

void GUIMagicChestOpenButton::UpdatePrice(std::int32_t keys_owned) {
    const std::int32_t keys = MagicChest::GetKeysOpenPrice(mode, open_count);
    // Keys have to cover the full price: at a price of 10 with 9 owned, the button asks for
    // diamonds and never for a mix.
    use_keys = keys_owned >= keys;
    GUIParts::SetActive(keyIcon, use_keys);
    GUIParts::SetActive(diamondsIcon, !use_keys);
    if (use_keys)
        GUIParts::SetText(priceCount, std::to_string(keys) + "/" + std::to_string(keys_owned),
                          keysCountColor);
    else
        GUIParts::SetText(priceCount, std::to_string(diamonds_price().value), diamondsCountColor);
}

void GUIMagicChestOpenButton::OnClick() {
    // use_keys dates from the last UpdatePrice, so the click pays in the currency that the button
    // shows.
    if (use_keys) return pay_keys();
    bags().Diamonds() < diamonds_price().value ? offer_diamonds() : ask_for_diamonds();
}

void GUIMagicChestOpenButton::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, button);
    if (canvasGroup) canvasGroup->SetAlpha(disabled ? kDisabledAlpha : 1);
}

void GUIMagicChestOpenButton::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("title", title);
    fields("titleKey", titleKey);
    fields("diamondsIcon", diamondsIcon);
    fields("keyIcon", keyIcon);
    fields("priceCount", priceCount);
    fields("diamondsCountColor", diamondsCountColor);
    fields("keysCountColor", keysCountColor);
    fields("canvasGroup", canvasGroup);
}

void GUIMagicChestOpenButton::Created() {
    if (button) button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUIMagicChestOpenButton::Destroyed() {
    // The confirmation's callback captures this, so it must not outlive the component.
    confirmation.Forget();
    lack_message.Forget();
}

Price GUIMagicChestOpenButton::diamonds_price() const {
    const std::int32_t diamonds = MagicChest::GetDiamondsOpenPrice(mode, open_count);
    // Clamped because the value is unsigned: a price of -1 would turn into a huge number.
    return {static_cast<std::uint64_t>(std::max(diamonds, 0)), CurrencyType::Diamond};
}

void GUIMagicChestOpenButton::pay_keys() {
    const std::int32_t keys = MagicChest::GetKeysOpenPrice(mode, open_count);
    // Counted afresh, as the keys may have changed since UpdatePrice.
    if (MagicChest::KeysOwned(mode) < keys) return;
    // Lives to the end of the method, so it spans both taking the keys and running event_on_open.
    const PlayerProfile::OneWrite whole_deed;
    MagicChest::TakeKeys(mode, keys);
    event_on_open.Run(open_count);
}

void GUIMagicChestOpenButton::offer_diamonds() {
    GameGUIBase::ShowMessage("magic_chest.lack_of_diamonds.text", "magic_chest.lack_of_diamonds.button");
    lack_message.Await(GameGUIBase::EventMessageWindowAction(), [] {
        TownGUI::GoToSpecials();
        GameGUIBase::HideMagicChestWindow();
    });
}

void GUIMagicChestOpenButton::ask_for_diamonds() {
    GameGUIBase::ShowSystemMessage("magic_chect_use_diamonds_confirmation");
    confirmation.Await(GameGUIBase::EventSystemMessageWindowAction(), [this] { pay_diamonds(); });
}

void GUIMagicChestOpenButton::pay_diamonds() {
    const PlayerProfile::OneWrite whole_deed;
    const Price price = diamonds_price();
    // TryBuy has the last word, not the check in OnClick, since the purse may change while the
    // question is open. If it fails, neither the metrics nor the event follow.
    if (!bags().TryBuy(price)) return;
    Metrics::SendCurrencyWastedEvent(price, Metrics::CurrencyWasteTarget::MagicChest);
    event_on_open.Run(open_count);
}

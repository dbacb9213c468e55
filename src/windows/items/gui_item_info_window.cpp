#include "windows/items/gui_item_info_window.h"

#include <charconv>

#include "characters/game_player.h"
#include "core/texts/colored.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_keyboard.h"
#include "gui/widgets/gui_parts.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/weapon_info.h"
#include "levels/level.h"
#include "save/game_lock.h"
#include "services/statistics/metrics.h"
#include "town/stores/store.h"
#include "windows/items/item_values.h"

namespace {

/// The layout's names for the keys of the texts, by ItemWord and without the first.
constexpr std::string_view kTextKeyFields[] = {
    "dressTextKey",       "takeTextKey",    "undressTextKey", "deleteTextKey", "toChestTextKey",
    "toInventoryTextKey", "toBackTextKey",  "buyTextKey",     "sellTextKey",   "closeTextKey",
    "qualityUpTextKey",   "levelUpTextKey", "meltTextKey"};

/// A line with the kind of weapon or armour, where that matters, and one with the quality.
std::string kind_and_quality_of(const DressItemData& item) {
    const DressItemInfo& info = item.DressInfo();
    std::string text;
    if (const auto* weapon = dynamic_cast<const WeaponInfo*>(&info))
        text = WeaponInfo::GetWeaponTypeString(weapon->WeaponType()) + "\n";
    else if (info.ClothesType() == ClothesSlotType::Shield || info.ClothesType() == ClothesSlotType::Body)
        text = ClothesInfo::GetArmorTypeString(info.ArmorType()) + "\n";
    const ItemQuality quality = item.ItemQuality();
    return text + Colored(GameGUIBase::GetItemQualityColor(quality), ItemInfo::GetItemQualityString(quality));
}

std::string weight_of(const ItemData& item) {
    char digits[24];
    char* const end = std::to_chars(std::begin(digits), std::end(digits), item.Info().Weight()).ptr;
    return std::string(digits, end) + " " + GUIParts::Translated("kg");
}

}  // namespace

void GUIItemInfoWindow::Init() {
    GUIWindow::Init();
    on_click(top.button, [this] { on_choice(top.choice); });
    on_click(bottom.button, [this] { on_choice(bottom.choice); });
}

void GUIItemInfoWindow::OnDestroy() {
    GUIWindow::OnDestroy();
    sell_question.Forget();
}

void GUIItemInfoWindow::Show(const std::shared_ptr<ItemData>& item, ItemState state,
                             GUIWindow* parent_window) {
    Show(parent_window);
    fill(item, state);
    show_choices(GetItemChoices({.state = state,
                                 .type = item->ItemType(),
                                 .is_marked = item->IsMarked(),
                                 .is_in_town = Level::IsTown(),
                                 .is_inventory_locked = GameLock::IsLocked(GameLock::Feature::Inventory),
                                 .is_town_chest_locked = GameLock::IsLocked(GameLock::Feature::Chest)}));
    if (topButtonMark) topButtonMark->SetActive(item->IsMarked());
    GUIParts::SetActive(infoPriceObject, true);
    GUIParts::SetActive(ringInfoPriceObject, true);
    infoPrice.SetPrice(item->SellPrice());
    ringInfoPrice.SetPrice(item->SellPrice());
}

void GUIItemInfoWindow::Show(StoresManager::StoreItemData& offer) {
    Show();
    fill(offer.Item(), ItemState::Store);
    store_item_data = offer.shared_from_this();
    show_store_price(offer.Item()->BuyPrice());
    show_choices({{}, {ItemWord::Buy}});
}

void GUIItemInfoWindow::Show(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
    Show();
    fill(item, slot.Type == SlotType::Cloth ? ItemState::DressedStore : ItemState::Store);
    slot_identifier = slot;
    show_store_price(item->SellPrice());
    show_choices({{}, {ItemWord::Sell}});
}

void GUIItemInfoWindow::ShowUpgrade(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                                    CraftMode mode) {
    Show();
    fill(item, slot.Type == SlotType::Cloth ? ItemState::UpgradeDressed : ItemState::Upgrade);
    slot_identifier = slot;
    if (mode == CraftMode::Melt) return show_choices({{}, {ItemWord::Melt}});

    show_choices({{ItemWord::LevelUp}, {ItemWord::QualityUp}});
    // Pale ones still answer, and say why not.
    if (top.group && !item->LevelCanBeIncreased()) top.group->SetAlpha(disabledAlpha);
    if (bottom.group && !item->QualityCanBeImproved()) bottom.group->SetAlpha(disabledAlpha);
}

void GUIItemInfoWindow::Hide() {
    GUIWindow::Hide();
    sell_question.Forget();
}

void GUIItemInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, top.button, bottom.button);
}

void GUIItemInfoWindow::Describe(engine::Fields& fields) {
    GUIItemPanel::Describe(fields);
    fields("background", background);
    fields("window", window);
    fields("besideListPosition", besideListPosition);

    fields("defaultLayout", defaultLayout);
    fields("ringLayout", ringLayout);
    fields("itemSlot", itemSlot);
    fields("ringItemSlot", ringItemSlot);
    fields("damageIcon", damageIcon);
    fields("damageSprite", damageSprite);
    fields("defenceSprite", defenceSprite);
    fields("dressText", dressText);
    fields("damageText", damageText);
    fields("levelText", levelText);
    fields("weightText", weightText);
    fields("info", info);
    fields("normalLevelTextColor", normalLevelTextColor);
    fields("higherLevelTextColor", higherLevelTextColor);
    fields("effects", effects);
    fields("storePriceObject", storePriceObject);
    fields("infoPriceObject", infoPriceObject);
    fields("ringInfoPriceObject", ringInfoPriceObject);
    fields("storePrice", storePrice);
    fields("infoPrice", infoPrice);
    fields("ringInfoPrice", ringInfoPrice);

    fields("topButton", top.button);
    fields("topButtonText", top.text);
    fields("topButtonCanvasGroup", top.group);
    fields("bottomButton", bottom.button);
    fields("bottomButtonText", bottom.text);
    fields("bottomButtonCanvasGroup", bottom.group);
    fields("topButtonMark", topButtonMark);
    fields("mainButtonSprite", mainButtonSprite);
    fields("otherButtonSprite", otherButtonSprite);
    fields("disabledAlpha", disabledAlpha);
    for (std::size_t i = 1; i < text_keys.size(); ++i) fields(kTextKeyFields[i - 1], text_keys[i]);
}

void GUIItemInfoWindow::fill(const std::shared_ptr<ItemData>& item, ItemState state) {
    last_item = item;
    last_item_state = state;
    store_item_data = nullptr;
    sell_question.Forget();

    GUIParts::SetActive(background, state == ItemState::World);
    if (window) window->SetAnchoredPosition(state == ItemState::World ? Vec2(0) : besideListPosition);
    for (engine::SceneObject* price : {storePriceObject, infoPriceObject, ringInfoPriceObject})
        GUIParts::SetActive(price, false);
    if (topButtonMark) topButtonMark->SetActive(false);

    GUIParts::SetText(title, item->Info().Title(), GameGUIBase::GetItemQualityColor(item->ItemQuality()));
    GUIParts::SetTextKey(dressText, "dressed");
    GUIParts::SetActive(dressText, state == ItemState::Dressed || state == ItemState::DressedStore ||
                                       state == ItemState::UpgradeDressed);
    GUIParts::SetText(levelText, LevelText(item->Level()),
                      is_level_too_low() ? higherLevelTextColor : normalLevelTextColor);
    GUIParts::SetText(weightText, weight_of(*item));

    const auto* dress = dynamic_cast<const DressItemData*>(item.get());
    const bool is_plain = !dress || dress->DressInfo().ClothesType() == ClothesSlotType::Ring;
    GUIParts::SetActive(defaultLayout, !is_plain);
    GUIParts::SetActive(ringLayout, is_plain);
    if (GUIStarsItemSlot* slot = is_plain ? ringItemSlot : itemSlot) slot->SetItem(item, 1);
    if (!is_plain) show_values(*dress);
    effects.SetEffects(dress ? &dress->Effects() : nullptr);
    play_change_animation();
}

void GUIItemInfoWindow::show_values(const DressItemData& item) {
    const std::string value = MainValueText(item.DressInfo(), item.Level());
    GUIParts::SetText(damageText, value);
    GUIParts::SetSprite(damageIcon, item.ItemType() == ItemType::Weapon ? damageSprite : defenceSprite);
    GUIParts::SetActive(damageIcon, !value.empty());
    GUIParts::SetText(info, kind_and_quality_of(item));
}

void GUIItemInfoWindow::show_store_price(const Price& price) {
    GUIParts::SetActive(storePriceObject, true);
    storePrice.SetPrice(price);
}

void GUIItemInfoWindow::show_choices(const ItemChoices& choices) {
    show_choice(top, choices.top, true);
    show_choice(bottom, choices.bottom, choices.top.word == ItemWord::None);
}

void GUIItemInfoWindow::show_choice(ChoiceButton& view, ItemChoice choice, bool is_main) {
    view.choice = choice;
    if (!view.button) return;
    engine::SceneObject& object = view.button->Object();
    object.SetActive(choice.word != ItemWord::None);
    if (choice.word == ItemWord::None) return;

    object.SetTag(is_main ? GUIKeyboard::kMainTag : "");
    GUIParts::SetSprite(object.Find<engine::Image>(), is_main ? mainButtonSprite : otherButtonSprite);
    GUIParts::SetTextKey(view.text, text_keys[static_cast<std::size_t>(choice.word)]);
    if (view.group) view.group->SetAlpha(1);
}

void GUIItemInfoWindow::on_choice(ItemChoice choice) {
    switch (choice.word) {
        case ItemWord::Dress:
        case ItemWord::Take:
            // The shield on his back is his already.
            if (last_item_state != ItemState::OnBack && is_level_too_low())
                return GameGUIBase::ShowMessage("level_is_not_enought", false);
            return Hide(choice.action);
        case ItemWord::Delete:
            return runActionEvent(choice.action);  // it stays open behind the question
        case ItemWord::Buy:
            store_item_data->Buy();
            return Hide();
        case ItemWord::Sell:
            return last_item_state == ItemState::DressedStore ? ask_to_sell() : sell();
        case ItemWord::LevelUp:
            if (!last_item->LevelCanBeIncreased())
                return GameGUIBase::ShowMessage("item_info.level_up.forbidden", false);
            return GameGUIBase::ShowItemLevelUpWindow(last_item, slot_identifier);
        case ItemWord::QualityUp:
            if (!last_item->QualityCanBeImproved())
                return GameGUIBase::ShowMessage("item_info.quality_up.forbidden", false);
            return GameGUIBase::ShowItemQualityUpWindow(last_item, slot_identifier);
        case ItemWord::Melt:
            return GameGUIBase::ShowItemMeltWindow(last_item, slot_identifier);
        default:
            return Hide(choice.action);
    }
}

bool GUIItemInfoWindow::is_level_too_low() const {
    return PlayerProfile::GamePlayer().PlayerStats().Level() < last_item->Level();
}

void GUIItemInfoWindow::ask_to_sell() {
    GameGUIBase::ShowSystemMessage("blacksmith_sell_dressed_confirmation");
    sell_question.Await(GameGUIBase::EventSystemMessageWindowAction(), [this] { sell(); });
}

void GUIItemInfoWindow::sell() {
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    const std::shared_ptr<ItemData> item = inventory.GetItem(slot_identifier);
    if (inventory.SellItem(slot_identifier)) Metrics::PushToSoldStack(item.get());
    Hide();
}

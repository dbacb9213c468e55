#include "windows/smith/gui_item_melt_window.h"

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "services/statistics/metrics.h"
#include "town/craft/craft_manager.h"

void GUIItemMeltWindow::Describe(engine::Fields& fields) {
    GUISmithWindow::Describe(fields);
    fields("itemIconSlot", itemIconSlot);
    fields("randomGemIcon", randomGemIcon);
    fields("randomGemColor", randomGemColor);
    fields("guiPrice", guiPrice);
    fields("meltButton", action_button);
}

const GUISmithWindow::CraftRecipe* GUIItemMeltWindow::find_recipe() {
    const DressItemInfo& info = item->DressInfo();
    return CraftManager::GetMeltRecipe(info.CraftType(), item->ItemQuality(), info.EpicLevel());
}

void GUIItemMeltWindow::show_work() {
    if (itemIconSlot) itemIconSlot->SetItem(item, 1);
    price = recipe ? recipe->GetMeltPrice(*item) : CraftPrice{};
    guiPrice.SetPrice(price.Gold, price.Diamonds);
    guiPrice.ShowLack(bags().Gold() < price.Gold, bags().Diamonds() < price.Diamonds);
    if (recipe) show_yield();
}

bool GUIItemMeltWindow::do_work() {
    if (!pay()) return false;
    bags().TakeItem(last_slot);
    const std::vector<CountedItemData> gems = bags().MoveGemsToBag(*item);
    std::vector<CountedItemData> received = give_yield();
    received.insert(received.end(), gems.begin(), gems.end());
    show_message("you_got", received, item);
    PlayerProfile::GamePlayer().RunPlayerActionEvent(PlayerActionEvent::MeltItem);
    return true;
}

void GUIItemMeltWindow::show_yield() {
    for (const auto& ingredient : recipe->Ingredients()) {
        const auto [info, count] = ingredient.GetMeltIngredient(item->Level());
        GUICraftIngredientSlot* const slot = info && count > 0 ? next_ingredient_slot() : nullptr;
        if (slot && ingredient.IsGem())
            slot->SetItem(randomGemIcon, randomGemColor, count);
        else if (slot)
            slot->SetItem(info->Icon(), {1, 1, 1, 1}, count);
    }
}

bool GUIItemMeltWindow::pay() {
    if (bags().Gold() < price.Gold || bags().Diamonds() < price.Diamonds) {
        GameGUIBase::ShowMessage("lack_of_resources", false);
        return false;
    }
    bags().DecreaseGold(price.Gold);
    bags().DecreaseDiamonds(price.Diamonds);
    Metrics::SendCurrencyWastedEvent(price.Gold, price.Diamonds, Metrics::CurrencyWasteTarget::ForgeItemMelt);
    return true;
}

std::vector<CountedItemData> GUIItemMeltWindow::give_yield() const {
    std::vector<CountedItemData> given;
    for (const auto& ingredient : recipe->Ingredients()) {
        const auto [info, count] = ingredient.GetMeltIngredient(item->Level());
        if (!info || count == 0) continue;
        given.push_back({info->CreateData(ingredient.Level(), info->GetPossibleItemQuality().Rand()), count});
        bags().AddInventoryItems(given.back().Item, count);
    }
    return given;
}

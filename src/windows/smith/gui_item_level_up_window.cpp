#include "windows/smith/gui_item_level_up_window.h"

#include "characters/game_player.h"
#include "core/math/amounts.h"
#include "core/texts/colored.h"
#include "core/texts/number_forms.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "services/statistics/metrics.h"
#include "town/craft/craft_manager.h"
#include "windows/items/item_values.h"

void GUIItemLevelUpWindow::Describe(engine::Fields& fields) {
    GUISmithWindow::Describe(fields);
    fields("levelBeforeText", levelBeforeText);
    fields("infoBeforeText", infoBeforeText);
    fields("levelAfterText", levelAfterText);
    fields("infoAfterText", infoAfterText);
    fields("effectsBeforeText", effectsBeforeText);
    fields("effectsAfterText", effectsAfterText);
    fields("damageBeforeIcon", damageBeforeIcon);
    fields("damageAfterIcon", damageAfterIcon);
    fields("damageSprite", damageSprite);
    fields("defenceSprite", defenceSprite);
    fields("price", price);
    fields("levelUpButton", action_button);
}

const GUISmithWindow::CraftRecipe* GUIItemLevelUpWindow::find_recipe() {
    return CraftManager::GetLevelUpRecipe(item->DressInfo().CraftType());
}

void GUIItemLevelUpWindow::show_work() {
    new_level = Amounts::Add(item->Level(), 1);
    show_before_and_after();
    show_ingredients(new_level);
    recipe_price = recipe ? recipe->GetLevelUpPrice(*item) : Price{};
    price.SetPrice(recipe_price);
    price.ShowLack(bags().Gold() < recipe_price.value);
}

bool GUIItemLevelUpWindow::do_work() {
    if (!check_player_level(new_level) || !check_ingredients(new_level) || !bags().TryBuy(recipe_price))
        return false;
    Metrics::SendCurrencyWastedEvent(recipe_price, Metrics::CurrencyWasteTarget::ForgeItemLevelUp);
    CraftManager::UseIngredients(bags(), new_level, *recipe);

    // Its effects are replaced, and undressing removes them by identity: a worn item must come off first.
    const auto raise = [this] {
        item->IncreaseLevel();
        return item;
    };
    if (last_slot.Type == SlotType::Cloth)
        change_worn_item(raise);
    else
        raise();
    present_work(item, recipe_price);
    return true;
}

void GUIItemLevelUpWindow::show_before_and_after() {
    const std::uint64_t player_level = PlayerProfile::GamePlayer().PlayerStats().Level();
    GUIParts::SetText(levelBeforeText, LevelText(item->Level()));
    GUIParts::SetText(levelAfterText, LevelText(new_level),
                      lack_color(player_level, new_level, GameGUIBase::GoodColor()));

    const std::string before = MainValueText(item->DressInfo(), item->Level());
    const std::string after = MainValueText(item->DressInfo(), new_level);
    GUIParts::SetText(infoBeforeText, before);
    GUIParts::SetText(infoAfterText, after == before ? after : Colored(GameGUIBase::GoodColor(), after));
    for (engine::Text* value : {infoBeforeText, infoAfterText}) GUIParts::SetActive(value, !before.empty());
    for (engine::Image* icon : {damageBeforeIcon, damageAfterIcon}) {
        GUIParts::SetSprite(icon, item->ItemType() == ItemType::Weapon ? damageSprite : defenceSprite);
        GUIParts::SetActive(icon, !before.empty());
    }
    show_growing_effects();
}

void GUIItemLevelUpWindow::show_growing_effects() {
    std::string before, after;
    for (const auto& effect : item->Effects()) {
        const auto raised = item->DressInfo().GetEffect(effect->EffectType(), new_level);
        if (!raised || raised->Description() == effect->Description()) continue;
        before += "\n" + effect->Description();
        after += "\n" + raised->Description();
    }
    GUIParts::SetText(effectsBeforeText, NumberForms::Trim(before));
    GUIParts::SetText(effectsAfterText, NumberForms::Trim(after), GameGUIBase::GoodColor());
    for (engine::Text* effects : {effectsBeforeText, effectsAfterText})
        GUIParts::SetActive(effects, !before.empty());
}

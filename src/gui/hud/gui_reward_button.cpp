#include "gui/hud/gui_reward_button.h"

#include <cmath>
#include <string>

#include "characters/game_player.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/game_controls.h"
#include "gui/widgets/slots/item_icon.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "rules/balance/game_variables.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"

namespace {

constexpr std::uint16_t kItemId = 208;
constexpr float kTownShowDelay = 5;  // seconds

std::shared_ptr<ItemData> make_reward() {
    const ItemInfo* const info = ItemsManager::GetInfo(kItemId);
    return info ? info->CreateRandomData() : nullptr;
}

/// In a dungeon he may need it at once.
std::string description_of(const ItemInfo& potion, GUIRewardButton::Mode mode) {
    const std::string purpose = potion.GUIInfo();
    std::string text = potion.Title() + "\n" + std::string(NumberForms::Trim(purpose));
    if (mode == GUIRewardButton::Mode::Dungeon) text += "\n" + Localization::Translated("how_to_heal");
    return text;
}

}  // namespace

void GUIRewardButton::Describe(engine::Fields& fields) {
    fields("mode", mode);
    fields("background", background);
    fields("icon", icon);
    fields("timerText", timerText);
    fields("pressedColor", pressedColor);
    fields("showAnimation", showAnimation);
}

void GUIRewardButton::Created() {
    was_clicked = false;
    if (background) normal_color = background->GetColor();
    if (timerText) timerText->SetContent("");
}

void GUIRewardButton::Started() {
    if (Level::IsArena()) return Object().SetActive(false);
    is_hud_shown = GameGUIBase::IsHudShown();
    GameGUIBase::EventHudShown().Connect(connections, [this](bool shown) { on_hud_shown(shown); });
}

void GUIRewardButton::Update() {
    showAnimation.Update();
    show_timer += mode == Mode::Dungeon ? engine::Clock::Delta() : engine::Clock::RealDelta();
    if (is_shown && mode == Mode::Dungeon) count_down();
    if (!GameAds::IsRewardedAdReady())
        hide();
    else if (!is_shown && is_hud_shown && is_due())
        show();
    if (engine::CanvasGroup* const group = showAnimation.Group()) group->SetBlocksPointer(is_shown);
}

void GUIRewardButton::PointerPressed(const engine::PointerEvent&) {
    was_clicked = is_held = true;
    GameControls::Disable();
    if (background) background->SetColor(pressedColor);
}

void GUIRewardButton::PointerClicked(const engine::PointerEvent&) {
    if (!is_shown) return;
    if (!GameAds::IsRewardedAdReady()) return GameGUIBase::ShowMessage("ads.text.not_ready", false);

    using Placement = GameAds::RewardedAdPlacement;
    // The answer may come when the button and its scene are long gone.
    const auto on_result = [button = engine::Ref(*this), reward = item,
                            offered_in = mode](GameAds::RewardedAdsResult result) {
        if (result != GameAds::RewardedAdsResult::RecieveReward) return;
        if (button) {
            button->item = nullptr;
            button->was_used_already = true;
            button->hide();
        }
        pay(reward, offered_in);
    };
    if (mode == Mode::Town) PlayerProfile::OnTownRewardButtonUse();
    hide();
    GameAds::ShowRewardedAd(mode == Mode::Town ? Placement::TownRewardButton : Placement::DungeonRewardButton,
                            on_result);
}

bool GUIRewardButton::is_due() const {
    const auto& rules = GameVariables::Other;
    GamePlayer& player = PlayerProfile::GamePlayer();
    if (mode == Mode::Town)
        return show_timer > kTownShowDelay &&
               player.PlayerStats().Level() >= rules.MinPlayerLevelToShowTownRewardButton &&
               PlayerProfile::IsTownRewardButtonAvailable();
    return show_timer > rules.DungeonRewardButtonSecondsDelay && !CurrentLevel::IsIntro() &&
           !was_used_already &&
           (was_hidden_by_hud || player.HPPercent() <= rules.DungeonRewardButtonPlayerHpPercent);
}

void GUIRewardButton::show() {
    if (!item) item = make_reward();
    if (!item) return Object().SetActive(false);
    ItemIconManager::SetItem(icon, &item->Info());
    if (mode == Mode::Dungeon) {
        if (hide_timer <= 0) hide_timer = GameVariables::Other.DungeonRewardButtonShowSeconds;
        GameGUIBase::StashQuestWindow();
    }
    showAnimation.Play();
    is_shown = true;
}

void GUIRewardButton::hide() {
    if (!std::exchange(is_shown, false)) return;
    was_clicked = false;
    showAnimation.PlayReverse();
    if (mode == Mode::Dungeon && is_hud_shown) GameGUIBase::PopQuestWindow();
}

void GUIRewardButton::count_down() {
    hide_timer -= engine::Clock::Delta();
    if (timerText)
        timerText->SetContent(std::to_string(engine::ToInteger<int>(std::ceil(hide_timer)).value_or(0)));
    if (hide_timer > 0) return;
    was_used_already = true;
    hide();
}

void GUIRewardButton::on_hud_shown(bool shown) {
    is_hud_shown = shown;
    if (shown || !is_shown) return;
    was_hidden_by_hud = true;
    hide();
}

void GUIRewardButton::let_go() {
    was_clicked = false;
    if (!std::exchange(is_held, false)) return;
    GameControls::Enable();
    if (background) background->SetColor(normal_color);
}

void GUIRewardButton::pay(const std::shared_ptr<ItemData>& reward, Mode offered_in) {
    PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(reward, 1);
    if (offered_in == Mode::Town) PlayerProfile::SavePlayerGlobalVariables(false);
    if (Level::IsTown()) PlayerProfile::SaveBuy(true);  // a run is saved at its shrines
    GameGUIBase::ShowRewardMessage(description_of(reward->Info(), offered_in), CountedItemData{reward, 1});
}

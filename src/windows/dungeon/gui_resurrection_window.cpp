#include "windows/dungeon/gui_resurrection_window.h"

#include <cmath>

#include "characters/game_player.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "rules/balance/game_variables.h"
#include "rules/game_flow.h"
#include "save/player_account.h"
#include "services/ads/game_ads.h"
#include "services/statistics/metrics.h"

namespace {

constexpr float kTimeBeforeHide = 7;  // seconds
constexpr float kDisabledAlpha = 0.5f;

}  // namespace

void GUIResurrectionWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("count", count);
    fields("resText", resText);
    fields("diamondsCount", diamondsCount);
    fields("timeImage", timeImage);
    fields("closeButton", closeButton);
    fields("diamondsButton", diamondsButton);
    fields("adsButton", adsButton);
    fields("adsButtonCanvasGroup", adsButtonCanvasGroup);
    fields("resurrectButton", resurrectButton);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("resurrectionLocalizationKey", resurrectionLocalizationKey);
    fields("countAnimation", countAnimation);
    fields("countSound", countSound);
}

void GUIResurrectionWindow::Init() {
    GUIWindow::Init();
    on_click(diamondsButton, [this] { on_diamonds_click(); });
    on_click(adsButton, [this] { on_ads_click(); });
    on_click(resurrectButton, [this] { resurrect(); });
    on_click(closeButton, [this] { Hide(); });
    GameAds::EventOnRewardedAdsReady().Connect(connections, [this] { show_ad_readiness(); });
}

void GUIResurrectionWindow::Show() {
    GUIWindow::Show();
    is_resurrected = false;
    hide_timer = kTimeBeforeHide;
    show_time();
    GUIParts::SetTextKey(title, titleLocalizationKey);
    GUIParts::SetTextKey(resText, resurrectionLocalizationKey);
    GUIParts::SetText(diamondsCount, "-" + std::to_string(GameVariables::Resurrection.DiamondsPrice));

    const bool is_free = PlayerProfile::NoAdsBought();
    GUIParts::SetShown(closeButton, true);
    GUIParts::SetShown(resurrectButton, is_free);
    GUIParts::SetActive(diamondsButton, !is_free);
    GUIParts::SetActive(adsButton, !is_free);
    GUIParts::SetActive(resText, !is_free);
}

void GUIResurrectionWindow::Hide() {
    if (!IsOpen()) return;
    GUIWindow::Hide();
    if (is_resurrected) return;
    GameGUIBase::ShowLevelLootWindow();
    Metrics::SendEvent(Metrics::MetricEvent::LevelDeath);
}

void GUIResurrectionWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, resurrectButton, diamondsButton, adsButton);
    show_ad_readiness();
}

void GUIResurrectionWindow::onUpdate() {
    countAnimation.Update();
    if (IsDisabled() || hide_timer <= 0) return;
    hide_timer -= engine::Clock::RealDelta();
    show_time();
    if (hide_timer <= 0) Hide();
}

void GUIResurrectionWindow::show_time() {
    if (timeImage) timeImage->SetFillAmount(hide_timer / kTimeBeforeHide);
    const std::string seconds =
        std::to_string(engine::ToInteger<unsigned>(std::nearbyint(hide_timer)).value_or(0));
    if (!count || count->Content() == seconds) return;
    count->SetContent(seconds);
    countAnimation.Play();
    if (countSound) SoundManager::PlaySound(countSound);
}

void GUIResurrectionWindow::show_ad_readiness() {
    if (adsButtonCanvasGroup)
        adsButtonCanvasGroup->SetAlpha(GameAds::IsRewardedAdReady() && !IsDisabled() ? 1 : kDisabledAlpha);
}

void GUIResurrectionWindow::on_diamonds_click() {
    if (!IsOpen()) return;
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    const std::uint64_t price = GameVariables::Resurrection.DiamondsPrice;
    if (inventory.Diamonds() < price) return runActionEvent(WindowAction::LackOfResources);
    inventory.DecreaseDiamonds(price);
    resurrect();  // saves the payment too
}

void GUIResurrectionWindow::on_ads_click() {
    if (!GameAds::IsRewardedAdReady()) return runActionEvent(WindowAction::AdsNotReady);
    SetDisabled(true);
    GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::Resurrection,
                            [window = engine::Ref(*this)](GameAds::RewardedAdsResult result) {
                                if (!window || !window->IsOpen()) return;
                                if (result == GameAds::RewardedAdsResult::Hidden) window->SetDisabled(false);
                                if (result == GameAds::RewardedAdsResult::RecieveReward) window->resurrect();
                            });
}

void GUIResurrectionWindow::resurrect() {
    if (!IsOpen()) return;
    hide_timer = 0;
    is_resurrected = true;
    GameFlow::Resurrect();
    GameGUIBase::ShowHUD();  // only now: it stays away while the level is lost
    Hide();
}

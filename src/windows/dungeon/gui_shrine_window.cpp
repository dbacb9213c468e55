#include "windows/dungeon/gui_shrine_window.h"

#include <utility>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/hud/gui_popup_message_controller.h"
#include "gui/widgets/gui_parts.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"
#include "save/save_blocks.h"
#include "services/ads/game_ads.h"

using enum AnimationContainer::PlayMode;
using enum AnimationContainer::PlaySequence;

void GUIShrineWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("cards", cards);
    fields("okButton", okButton);
    fields("rerollButton", rerollButton);
    fields("delayBetweenShowCards", delayBetweenShowCards);
}

void GUIShrineWindow::Init() {
    GUIWindow::Init();
    on_click(okButton, [this] { confirm(); });
    on_click(rerollButton, [this] { on_reroll_click(); });
    for (float delay = 0; const auto& card : cards) {
        card->EventClick().Connect(connections, [this](int index) { pick(index); });
        show_cards_animation.AddAnimation(card->ShowAnimation(), Forward, Parallel, delay);
        show_cards_animation.AddAnimation(card->FadeShowAnimation(), Forward, Parallel, delay);
        delay += delayBetweenShowCards;
    }
    show_cards_animation.EventComplete().Connect(connections, [this] { on_cards_shown(); });
    hide_cards_animation.EventComplete().Connect(connections, [this] { Hide(); });
}

void GUIShrineWindow::Show(bool by_shrine) {
    Show();
    showed_by_shrine = by_shrine;
    is_cards_shown = false;
    active_card = nullptr;

    const auto dealt = ShrineCardsManager::GetRandomCards(static_cast<std::int32_t>(cards.size()));
    has_dealt_any = !dealt.empty();
    for (std::size_t i = 0; i < cards.size(); ++i) {
        cards[i]->Object().SetActive(i < dealt.size());
        if (i < dealt.size())
            cards[i]->SetCard(static_cast<int>(i), dealt[i], GUIShrineCard::ShowMode::LevelUp);
    }

    GUIParts::SetShown(okButton, true);
    GUIParts::SetDisabled(true, okButton);
    if (offers_reroll()) GUIParts::SetShown(rerollButton, true);
    hide_cards_animation.Stop();
    show_cards_animation.Play();
}

void GUIShrineWindow::onUpdate() {
    show_cards_animation.Update();
    hide_cards_animation.Update();
}

bool GUIShrineWindow::offers_reroll() const {
    return std::cmp_greater_equal(PlayerProfile::GamePlayer().PlayerStats().Level(),
                                  GameVariables::Other.MinPlayerLevelToShowInterAds) &&
           !reroll_was_used && LevelsStatistics::ShrineActivations() > 0 && GameAds::IsRewardedAdReady();
}

void GUIShrineWindow::on_cards_shown() {
    is_cards_shown = true;
    event_show.Run();
    if (!has_dealt_any) confirm();  // there is no other way out
}

void GUIShrineWindow::pick(int index) {
    if (!is_cards_shown) return;
    active_card = cards[static_cast<std::size_t>(index)];
    for (const auto& card : cards) card->SetActive(card == active_card);
    GUIParts::SetDisabled(false, okButton);
}

void GUIShrineWindow::confirm() {
    if (!std::exchange(is_cards_shown, false)) return;
    GUIParts::SetDisabled(true, okButton);
    if (active_card) ShrineCardsManager::IncreaseCardLevel(active_card->Card()->CardType());
    if (showed_by_shrine && PlayerProfile::SaveGame())
        GuiPopupMessageController::Show("level.game_saved_message",
                                        GameVariables::GUIPopupMessages.MessageDisplayDuration);
    hide_cards();
}

/// One after another, the picked one last.
void GUIShrineWindow::hide_cards() {
    hide_cards_animation.Clear();
    float delay = 0;
    const auto add = [&](GUIShrineCard& card, AnimationContainer::PlaySequence sequence) {
        card.Hide();
        hide_cards_animation.AddAnimation(card.HideAnimation(), Forward, sequence, delay);
        hide_cards_animation.AddAnimation(card.FadeHideAnimation(), Forward, Parallel, delay);
        delay += delayBetweenShowCards;
    };
    for (const auto& card : cards)
        if (card != active_card) add(*card, Parallel);
    if (active_card) add(*active_card, InSeries);
    hide_cards_animation.Play();
}

void GUIShrineWindow::on_reroll_click() {
    // Not once he has chosen: one shrine gives one card.
    if (!is_cards_shown || !GameAds::IsRewardedAdReady()) return;
    GameAds::ShowRewardedAd(
        GameAds::RewardedAdPlacement::ShrineCardsRerollButton,
        [window = engine::Ref(*this)](GameAds::RewardedAdsResult result) {
            if (result != GameAds::RewardedAdsResult::RecieveReward || !window || !window->is_cards_shown)
                return;
            window->reroll_was_used = true;
            GUIParts::SetShown(window->rerollButton, false);
            window->Show(true);
        });
}

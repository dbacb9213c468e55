/*
 * Keeps the cards, their levels and the effects they give the player in one shared state, with
 * arrays indexed by card type. Load fills the cards, GetRandomCards offers some that can still
 * rise, and IncreaseCardLevel raises the chosen one. Raised and restored levels both go through
 * update_effects, which replaces the whole set on the player. For that, state.effects has to hold
 * just what he was given last.
 */
#include "levels/aids/shrine_cards_manager.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/save/saved_values.h"
#include "gui/front/hud_front.h"
#include "levels/level_documents.h"

namespace ShrineCardsManager {
namespace {

using RecalculateMode = CharacterEffectsManager::RecalculateMode;

constexpr std::size_t kNumCards = static_cast<std::size_t>(ShrineCardType::Count);
using SavedLevels = SavedList<std::int32_t, std::uint8_t>;

struct State {
    std::array<std::optional<ShrineCard>, kNumCards> cards;
    std::array<std::int32_t, kNumCards> current_card_level{};
    EffectDataList effects;  // those that act on the player now
};
State state;
GameEvent::EventInvoker<> event_card_raised;

std::size_t index_of(ShrineCardType type) {
    return static_cast<std::size_t>(type);
}

void update_effects() {
    PlayerEffectsManager& player_effects = PlayerProfile::GamePlayer().PlayerEffectsManager();
    // The exchange hands over the old set and empties ours in one step. The recalculation waits
    // for AddEffects below, so it is asked for once, not twice.
    player_effects.RemoveEffects(std::exchange(state.effects, {}), RecalculateMode::DontRecalculate);
    // A card at level 0 gives null and is left out. The others add one effect each, as that of a
    // level already includes the lower ones.
    for (const auto& card : state.cards)
        if (const auto effect = card ? card->GetLevelEffect(GetCardLevel(card->CardType())) : nullptr)
            state.effects.AddEffect(effect);
    player_effects.AddEffects(state.effects, RecalculateMode::Recalculate);
    HudFront::UpdateCards();
}

}  // namespace

void Reset() {
    // Touches neither the player nor the listeners of the event; ClearEffects is what takes the
    // effects off him.
    state = {};
}

void Load(const XmlNode& root) {
    LevelDocuments::ExpectTag(root, "ShrineCards", "ShrineCardsManager::Load: wrong xml tag: ");
    LevelDocuments::LoadEach(root, "Card", "ShrineCardsManager::Load: can't load card",
                             [](const XmlNode& element) {
                                 ShrineCard card;
                                 card.Load(element);
                                 // A later card of the same type replaces the earlier one.
                                 state.cards[index_of(card.CardType())] = card;
                             });
    state.current_card_level = {};
}

// Points into the shared state, so don't keep it past a Reset.
const ShrineCard* GetCard(ShrineCardType type) {
    const auto& card = state.cards.at(index_of(type));
    return card ? &*card : nullptr;
}

std::int32_t GetCardLevel(ShrineCardType type) {
    return state.current_card_level.at(index_of(type));
}

std::vector<const ShrineCard*> GetRandomCards(std::int32_t count) {
    std::vector<const ShrineCard*> candidates, offer;
    for (const auto& card : state.cards)
        if (card && GetCardLevel(card->CardType()) < kMaxCardLevel) candidates.push_back(&*card);
    if (std::ssize(candidates) < count) {
        GameLog::Error("ShrineCardsManager:GetRandomCards: count is more than possible cards count.");
        return candidates;
    }
    while (std::ssize(offer) < count) {
        const auto index =
            GameRandom::Rand(0, static_cast<std::int32_t>(candidates.size()), GameRandom::Main);
        // The last candidate fills the gap, so none is offered twice: taking index 1 from A, B, C,
        // D offers B and leaves A, D, C.
        offer.push_back(std::exchange(candidates[static_cast<std::size_t>(index)], candidates.back()));
        candidates.pop_back();
    }
    return offer;
}

void IncreaseCardLevel(ShrineCardType type) {
    // At level 3 this gives min(4, 3) = 3, and the event below is still raised.
    state.current_card_level.at(index_of(type)) = std::min(GetCardLevel(type) + 1, kMaxCardLevel);
    update_effects();
    // Comes last, so that listeners find the new level and effects in place.
    event_card_raised.Run();
}

GameEvent::Event<>& EventCardRaised() {
    return event_card_raised;
}

void ClearEffects() {
    // Nothing is added afterwards, so unlike in update_effects the removal itself has to
    // recalculate.
    PlayerProfile::GamePlayer().PlayerEffectsManager().RemoveEffects(std::exchange(state.effects, {}),
                                                                     RecalculateMode::Recalculate);
    state.current_card_level = {};
    HudFront::UpdateCards();
}

void Save(BinaryUnit& unit) {
    const auto& levels = state.current_card_level;
    // Levels are stored by position, which makes the order of ShrineCardType part of the saved
    // format.
    SaveWriter(unit.Stream())(SavedLevels(levels.begin(), levels.end()));
}

bool Load(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    SavedLevels levels;
    if (!SaveReader(unit.Stream())(levels)) return false;
    // The copy below writes as many levels as the list holds, so a longer list would run past the
    // array.
    levels.resize(kNumCards);
    // A stored 5 comes back as 3.
    std::ranges::transform(levels, state.current_card_level.begin(),
                           [](std::int32_t level) { return std::min(level, kMaxCardLevel); });
    update_effects();
    return true;
}

}  // namespace ShrineCardsManager

/*
 * Holds the kinds of condition that a quest can name in its XML. `Create` picks the kind by its
 * type, `Load` then reads its attributes, and `IsTrue` asks the player's profile anew at each
 * call, so an answer can change while the game runs.
 */
#include "town/quests/quest_condition.h"

#include <string>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "save/player_account.h"

namespace {

class PlayerLevelCondition : public QuestCondition {
public:
    enum class ConditionType : std::int32_t { More, Less };

    void Load(const XmlNode& element) override {
        const std::string text = XmlExtensions::GetAttributeString(element, "condition");
        const auto type = Words::ParseAnyCase<ConditionType>(text);
        if (!type)
            GameLog::Error("PlayerLevelCondition::get_condition_type: invalid condition type: " + text);
        // An unreadable word is logged and counts as `More`.
        condition_type = type.value_or(ConditionType::More);
        player_level = XmlExtensions::GetAttributeUlong(element, "level");
    }
    bool IsTrue() const override {
        const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
        // Both comparisons are strict. For level 5, `More` holds from 6 on and `Less` up to 4; at
        // 5 itself neither does.
        return condition_type == ConditionType::More ? level > player_level : level < player_level;
    }

private:
    ConditionType condition_type = ConditionType::More;
    std::uint64_t player_level = 1;
};

class NoAdsCondition : public QuestCondition {
public:
    void Load(const XmlNode& element) override {
        is_bought = XmlExtensions::GetAttributeBool(element, "is_bought", true);
    }
    // With `is_bought` false the quest is for players who haven't bought it; left out, it is for
    // those who have.
    bool IsTrue() const override { return is_bought == PlayerProfile::NoAdsBought(); }

private:
    bool is_bought = true;
};

}  // namespace

std::unique_ptr<QuestCondition> QuestCondition::Create(std::string_view type) {
    if (type == "player_level") return std::make_unique<PlayerLevelCondition>();
    if (type == "no_ads") return std::make_unique<NoAdsCondition>();
    GameLog::Warning("QuestCondition::Create: unknown condition type " + std::string(type));
    return nullptr;
}

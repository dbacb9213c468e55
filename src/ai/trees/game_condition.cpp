#include "ai/trees/game_condition.h"

#include <algorithm>
#include <optional>
#include <string>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"

namespace {

using namespace XmlExtensions;

/// True for "Equals", false for "NotEquals".
bool load_check_type(const XmlNode& element, const std::string& loader) {
    const std::string check_type = GetAttributeString(element, "check_type");
    if (check_type != "Equals" && check_type != "NotEquals")
        throw AssetLoadException(loader + ": can't load condition with unknown check type: " + check_type);
    return check_type == "Equals";
}

class GameConditionCharacter : public GameCondition {
public:
    void Load(const XmlNode& element) override {
        character_id = GetAttributeUShort(element, "character_id");
        if (character_id == 0)
            throw AssetLoadException(
                "GameConditionCharacter::Load: can't load condition with wrong character id");
        behavior = GetAttributeString(element, "behavior");
        if (behavior.empty())
            throw AssetLoadException(
                "GameConditionCharacter::Load: can't load condition with empty character dialog and "
                "behavior: " +
                std::to_string(character_id));
        equals = load_check_type(element, "GameConditionCharacter::Load");
    }

    bool GetResult() override {
        return (AIManager::GetCharacterCurrentBehavior(character_id) == behavior) == equals;
    }

private:
    std::uint16_t character_id = 0;
    std::string behavior;
    bool equals = true;
};

class GameConditionAIStatus : public GameCondition {
public:
    void Load(const XmlNode& element) override {
        character_id = GetAttributeUShort(element, "character_id");
        if (character_id == 0) throw AssetLoadException("GameConditionAIStatus::Load: character id is 0");
        const std::string status = GetAttributeString(element, "ai_status");
        if (status != "dead")
            throw AssetLoadException(
                "GameConditionAIStatus::Load: can't load condition with unknown ai status type: " + status);
        equals = load_check_type(element, "GameConditionAIStatus::Load");
    }

    /// It looks for its enemy once in a level. One that isn't there by then counts as dead.
    bool GetResult() override {
        if (searched_at != AIManager::NumClearings()) {
            searched_at = AIManager::NumClearings();
            ai = AIManager::GetCharacter(character_id);
        }
        return (!ai || ai->IsDead()) == equals;
    }

private:
    std::uint16_t character_id = 0;
    bool equals = true;
    engine::Ref<AIBase> ai;
    std::optional<std::uint64_t> searched_at;
};

}  // namespace

std::unique_ptr<GameCondition> GameCondition::Create(std::string_view type_word) {
    using NumberForms::EqualIgnoringCase;
    if (EqualIgnoringCase(type_word, "character")) return std::make_unique<GameConditionCharacter>();
    if (EqualIgnoringCase(type_word, "ai_status")) return std::make_unique<GameConditionAIStatus>();
    return nullptr;
}

void GameConditionContainer::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children) {
        if (child.name != "Condition") continue;
        const std::string type = GetAttributeString(child, "type");
        auto condition = GameCondition::Create(type);
        if (!condition)
            throw AssetLoadException("GameConditionContainer::Load: can't create dialog condition type: " +
                                     type);
        try {
            condition->Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("GameConditionContainer::Load: can't load dialog condition type: " + type);
            throw;
        }
        conditions.push_back(std::move(condition));
    }
}

bool GameConditionContainer::GetResult() const {
    return std::ranges::all_of(conditions, [](const auto& condition) { return condition->GetResult(); });
}

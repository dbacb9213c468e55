#include <exception>
#include <utility>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "ai/controllers/ai_boss_call_minions.h"
#include "ai/controllers/ai_boss_executioner.h"
#include "ai/controllers/ai_demon_bat.h"
#include "ai/controllers/ai_settings_managers.h"
#include "ai/enemies/rat_boss/ai_boss_rat.h"
#include "ai/item_levels.h"
#include "ai/trees/ai_behavior_tree.h"
#include "characters/character_base.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"

namespace {

std::shared_ptr<AIBase> create_ai(const CharacterInfo& info) {
    using enum CharacterInfo::CharacterType;
    switch (info.Type()) {
        case Human:
            return std::make_shared<AIHuman>();
        case Beast:
            return std::make_shared<AIBeast>();
        case DemonBat: {
            auto bat = std::make_shared<AIDemonBat>();
            if (const auto* bat_info = dynamic_cast<const DemonBatInfo*>(&info)) bat->SetBatInfo(*bat_info);
            return bat;
        }
        case BossUndead:
            return std::make_shared<AIBossUndead>();
        case BossSpider:
            return std::make_shared<AIBossSpider>();
        case BossHumanUndead:
            return std::make_shared<AIBossHumanUndead>();
        case BossRat:
            return std::make_shared<AIBossRat>();
        case BossExecutioner:
            return std::make_shared<AIBossExecutioner>();
        case Unknown:
            break;
    }
    return nullptr;
}

void set_up(CharacterBase& character, const CharacterInfo& info, std::uint64_t level) {
    character.SetLevelSettings(info.LevelSettingName());
    character.SetSignalSettings(AISignalsSettingsManager::GetSignalSettings(info.SignalSettingName()));
    character.SetLevel(level);
    character.SetMoveAreas(info.MoveAreas());
    character.SetTeleportEffect(info.TeleportEffect());
    character.AddAdditionalEffects(info.Effects());
}

void generate_inventory(CharacterBase& character, const CharacterInfo& info, std::uint64_t level) {
    for (const std::string& list : info.InventoryNames())
        character.AddInventoryList(list, DrawItemLevels(level, 0));
    character.OnInventoryCreated();
}

}  // namespace

/// A controller that waits for its trees. Their loads keep it alive.
class AIBase::Creation : public std::enable_shared_from_this<Creation> {
public:
    Creation(std::shared_ptr<AIBase> controller, CharacterBase& fighter, OnCreated on_created)
        : ai(std::move(controller)), character(fighter), callback(std::move(on_created)) {}

    void Start(const CharacterInfo& info) {
        mods = info.BehaviorMods();
        for (const auto& behavior : info.Behaviors()) request(behavior);
        count_down();
    }

private:
    using Behavior = std::shared_ptr<const CustomCharacterBehavior>;

    void request(const Behavior& behavior) {
        ++awaited;
        try {
            AIBehaviorTree::CreateAsync(behavior,
                                        [self = shared_from_this(), behavior](LoadResult, auto tree) {
                                            self->on_tree(behavior, std::move(tree));
                                        });
        } catch (const AssetLoadException& error) {
            GameLog::Error(error.what());  // of a document that was loaded before; `on_tree` has heard of it
        }
    }

    void on_tree(const Behavior& behavior, std::unique_ptr<AIBehaviorTree> tree) {
        if (tree) {
            if (!ai->add_behavior(behavior, std::move(tree))) has_failed = true;
            return count_down();
        }
        GameLog::Error("AIBase::add_behavior: can't add behavior " + behavior->Address() + " to character " +
                       std::to_string(ai->character_id));
        has_failed = true;
        count_down();
        throw AssetLoadException("BehaviorData::CreateAsync: Can't create BehaviorData from " +
                                 behavior->Address());
    }

    void count_down() {
        if (--awaited > 0) return;
        if (has_failed || !character || clearings != AIManager::NumClearings())
            return callback(LoadResult::Fail, nullptr);
        for (const auto& mod : mods) ai->add_behaviour_mod(*mod);
        ai->SetDefaultBehavior();
        ai->Init();
        callback(LoadResult::Ok, ai);
    }

    std::shared_ptr<AIBase> ai;
    engine::Ref<CharacterBase> character;
    OnCreated callback;
    BehaviorModDefinitions mods;
    std::uint64_t clearings = AIManager::NumClearings();
    int awaited = 1;  // the trees, and the end of `Start`
    bool has_failed = false;
};

void AIBase::CreateAIAsync(const CharacterInfo& info, engine::SceneObject& model, std::uint16_t character_id,
                           std::uint64_t level, BinaryUnit* inventory, BinaryUnit* chest,
                           OnCreated callback) {
    auto* const character = model.Find<CharacterBase>();
    if (!character)
        GameLog::Error(
            "AIBase::CreateCharacter: prefab should have behaviour component. Character info ID = " +
            std::to_string(info.InfoId()));
    std::shared_ptr<AIBase> ai = create_ai(info);
    if (!character || !ai) return callback(LoadResult::Fail, nullptr);

    ai->SetCurrentCharacter(character);
    ai->info_id = info.InfoId();
    ai->character_id = character_id;
    ai->is_aggressive = info.IsAggressive();
    ai->tags = info.Tags();
    character->SetCharacterId(character_id);
    try {
        set_up(*character, info, level);
        if (inventory)
            character->LoadInventory(*inventory);
        else
            generate_inventory(*character, info, level);
        if (chest) character->LoadChest(*chest);
    } catch (const std::exception& error) {
        GameLog::Error(error.what());
        return callback(LoadResult::Fail, nullptr);
    }
    std::make_shared<Creation>(std::move(ai), *character, std::move(callback))->Start(info);
}

#include <algorithm>

#include "ai/controllers/ai_base.h"
#include "ai/enemies/rat_boss/rat_boss_room_controller.h"
#include "ai/trees/ai_behavior_mod.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/scene/clock.h"

namespace {

using namespace XmlExtensions;

/// The definition of a kind of mod, with the values that only this kind has.
template <class Mod>
class CustomMod : public CustomAIBehaviorMod {
public:
    void Load(const XmlNode& element) override {
        CustomAIBehaviorMod::Load(element);
        values.Load(element);
    }
    std::unique_ptr<AIBehaviorMod> CreateMode(AIBase& owner) const override {
        auto mod = std::make_unique<Mod>(*this, owner);
        mod->values = values;
        return mod;
    }

private:
    decltype(Mod::values) values;
};

class AIBehaviorModEmpty : public AIBehaviorMod {
public:
    using AIBehaviorMod::AIBehaviorMod;

    struct {
        void Load(const XmlNode&) {}
    } values;

private:
    bool check() override { return true; }
};

class PlayerWatchingMod : public AIBehaviorMod {
public:
    using AIBehaviorMod::AIBehaviorMod;

protected:
    /// Null when he is dead or not there.
    Player* living_player(std::string_view asker) {
        Player* const player = GamePlayer::Player();
        if (!player && !is_player_missed) GameLog::Warning(std::string(asker) + ": can't find player");
        is_player_missed = !player;
        return player && !player->IsDead() ? player : nullptr;
    }
    float sqr_distance_to(const Player& player) const {
        return UtilsMath::SqrLength(Owner().Position() - player.Position());
    }

private:
    bool is_player_missed = false;  // one warning, not one in each frame
};

/// The player is very near, or less near and in sight.
class AIBehaviourModPlayerSearch : public PlayerWatchingMod {
public:
    using PlayerWatchingMod::PlayerWatchingMod;

    struct Values {
        void Load(const XmlNode& element) {
            visible_sqr_distance =
                UtilsMath::Sqr(std::max(GetAttributeFloat(element, "visible_distance"), 0.f));
            player_sqr_distance =
                UtilsMath::Sqr(std::max(GetAttributeFloat(element, "player_distance"), 0.f));
            if (!(visible_sqr_distance > 0) && !(player_sqr_distance > 0))
                throw AssetLoadException(
                    "AIBehaviourModPlayerSearch::loadAttributes: visible_distance or player_distance should "
                    "be more than 0");
        }

        float visible_sqr_distance = 0, player_sqr_distance = 0;
    } values;

private:
    bool check() override {
        Player* const player = living_player("AIBehaviourModPlayerSearch::check");
        if (!player) return false;
        const float sqr_distance = sqr_distance_to(*player);
        if (sqr_distance < values.player_sqr_distance) return true;
        return sqr_distance < values.visible_sqr_distance && Owner().IsTargetVisible(player, true);
    }
};

class AIBehaviourModPlayerDistance : public PlayerWatchingMod {
public:
    using PlayerWatchingMod::PlayerWatchingMod;

    enum class CheckType { Unknown, Less, More };

    struct Values {
        void Load(const XmlNode& element) {
            const float distance = GetAttributeFloat(element, "player_distance");
            if (!(distance > 0))
                throw AssetLoadException(
                    "CustomAIBehaviourModPlayerDistance::loadAttributes: player_distance should be more than "
                    "0");
            player_sqr_distance = UtilsMath::Sqr(distance);
            check_type = Words::Parse<CheckType>(GetAttributeString(element, "check_type"))
                             .value_or(CheckType::Unknown);
            if (check_type == CheckType::Unknown)
                throw AssetLoadException(
                    "CustomAIBehaviourModPlayerDistance::loadAttributes: unknown check_type");
        }

        float player_sqr_distance = 0;
        CheckType check_type = CheckType::Less;
    } values;

private:
    bool check() override {
        const Player* player = living_player("AIBehaviourModPlayerDistance::check");
        if (!player) return false;
        const float sqr_distance = sqr_distance_to(*player);
        return values.check_type == CheckType::Less ? sqr_distance < values.player_sqr_distance
                                                    : sqr_distance > values.player_sqr_distance;
    }
};

/// The enemy has neither moved nor struck for a while.
class AIBehaviourModNoActions : public AIBehaviorMod {
public:
    using AIBehaviorMod::AIBehaviorMod;

    struct Values {
        void Load(const XmlNode& element) {
            time = GetAttributeFloat(element, "time", time);
            if (time < UtilsMath::kEpsilon)
                throw AssetLoadException(
                    "CustomAIBehaviourModNoActions::loadAttributes: time should be more than 0");
        }

        float time = 10;
    } values;

private:
    bool check() override {
        if (Owner().IsAttackInProgress()) {
            timer = 0;
            return false;
        }
        const Vec3 position = Owner().Position();
        const bool has_moved = UtilsMath::SqrLength(position - last_position) > UtilsMath::kEpsilon;
        last_position = position;
        timer = has_moved ? 0 : timer + engine::Clock::Delta();
        return timer > values.time;
    }

    float timer = 0;
    Vec3 last_position{0};
};

/// The fight in the rat boss's hall is on, or is not.
class AIBehaviourModRatBossFight : public AIBehaviorMod {
public:
    using AIBehaviorMod::AIBehaviorMod;

    enum class FightState { Unknown, Active, Inactive };

    struct Values {
        void Load(const XmlNode& element) {
            fight_state = Words::Parse<FightState>(GetAttributeString(element, "check_type"))
                              .value_or(FightState::Unknown);
            if (fight_state == FightState::Unknown)
                throw AssetLoadException("CustomAIBehaviourModRatBossFight::Load: unknown check_type");
        }
        bool NeedActiveFight() const { return fight_state == FightState::Active; }

        FightState fight_state = FightState::Unknown;
    } values;

private:
    bool check() override { return values.NeedActiveFight() == RatBossRoomController::IsFightActive(); }
};

}  // namespace

std::shared_ptr<CustomAIBehaviorMod> CustomAIBehaviorMod::Create(std::string_view type_word) {
    if (type_word == "player_search") return std::make_shared<CustomMod<AIBehaviourModPlayerSearch>>();
    if (type_word == "player_distance") return std::make_shared<CustomMod<AIBehaviourModPlayerDistance>>();
    if (type_word == "empty") return std::make_shared<CustomMod<AIBehaviorModEmpty>>();
    if (type_word == "no_actions") return std::make_shared<CustomMod<AIBehaviourModNoActions>>();
    if (type_word == "rat_boss_fight") return std::make_shared<CustomMod<AIBehaviourModRatBossFight>>();
    return nullptr;
}

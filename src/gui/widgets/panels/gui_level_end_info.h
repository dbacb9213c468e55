#pragma once

#include <cstdint>
#include <string>

#include "engine/interface/text.h"

/// One figure of the run that has ended. It fills itself each time it is seen.
class GUILevelEndInfo : public engine::Component {
public:
    enum class LevelStatType : std::int32_t {
        LevelExperience,
        Killed,
        DamageDealed,
        DamageRecieved,
        DamageBlocked,
        Healed,
        PotionsUsed,
        Time,
        SecretsFound,
    };

    void Describe(engine::Fields& fields) override;
    void Enabled() override;

private:
    std::string value() const;

    LevelStatType type = LevelStatType::LevelExperience;
    std::string titleLocalizationKey;
    engine::Ref<engine::Text> title, valueText;
};

/*
 * A lesson of a single stage: with no steps between which a save could fall, it leaves Done() and
 * saved_stage() to its base.
 */
#pragma once

#include <cstdint>

#include "windows/lessons/town_tutorial.h"

enum class TownThirdStage : std::uint16_t { HelpArena, Count };

/// Opens the arena, and says so.
class TownThirdTutorial : public TownTutorial<TownThirdStage> {
public:
    using Stage = TownThirdStage;

    TownThirdTutorial() : TownTutorial(TutorialType::TownThird) {}

private:
    void init() override;
    void clearState() override;
    void update_stage() override;
};

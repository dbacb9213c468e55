#pragma once

#include <cstdint>

#include "windows/lessons/town_tutorial.h"

/// The numbers are saved.
enum class MagicChestStage : std::uint16_t {
    InnGuyText,
    OpenMagicChest,
    UseKey,
    CloseMagicChest,
    TownChest,
    Count
};

/// The hero has brought his first magic key home. The innkeeper lets him use it, and he gets a chest of his
/// own.
class MagicChestTutorial : public TownTutorial<MagicChestStage> {
public:
    using Stage = MagicChestStage;

    MagicChestTutorial() : TownTutorial(TutorialType::MagicChest) {}

    void Done() override;

private:
    void init() override;
    void clearState() override;
    void resume() override;
    void update_stage() override;
    bool plays_in_a_window() const override;
    Stage saved_stage() const override;
    void save_progress() const override;

    void listen();
};

#pragma once

#include "windows/lessons/town_tutorial.h"

/// Points to the potions in the inventory, for a hero whose first visit knew no such tab. Each opening shows
/// the bubble again, until he has seen them.
class PotionsTabTutorial : public TownTutorialBase {
public:
    PotionsTabTutorial() : TownTutorialBase(TutorialType::PotionsTab) {}

private:
    void init() override;
    void clearState() override { take_hint_back(); }
    void resume() override {}
    void update_stage() override;
    bool plays_in_a_window() const override { return true; }

    void take_hint_back();
};

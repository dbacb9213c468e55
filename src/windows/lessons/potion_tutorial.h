#pragma once

#include "town/tutorials/tutorial_base.h"
#include "windows/lessons/potion_tutorial_part.h"

/// The lesson about potions alone, for a player whose first dungeon did not have it yet.
class PotionTutorial : public TutorialBase {
public:
    PotionTutorial() : TutorialBase(TutorialType::Potion) {}

    void Update() override;
    void Done() override;

private:
    void onSceneLoaded(SceneLoadType scene) override;
    void init() override { potion_tutorial.Start(PotionTutorialPart::Mode::PotionTutorial); }
    void clearState() override { potion_tutorial.ClearState(); }

    PotionTutorialPart potion_tutorial;
};

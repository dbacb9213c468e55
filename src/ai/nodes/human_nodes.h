#pragma once

#include "ai/nodes/character_nodes.h"

/// Fails under a controller that is no human's.
class AIHumanAction : public AICharacterAction {
protected:
    bool is_human() const;
};

/// "do_action": he is busy for a while, without a time for ever.
class AIHumanDoAction : public AIHumanAction {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override { timer.Start(time_range.Rand()); }
    AIBehaviorStatus OnUpdate() override;
    void let_go() override { owner->ResetAction(); }

    RangeFloat time_range{-1, -1};
    NodeTimer timer;
};

/// "take_item": no enemy picks things up, so it fails.
class AIHumanTakeInHandAction : public AIHumanAction {
    AIBehaviorStatus OnUpdate() override { return Fail; }
};

/// "block": his guard comes up for a while if the target is striking. Otherwise it is done at once.
class AIHumanBlockAction : public AIHumanAction {
public:
    void Load(const XmlNode& element) override;
    void OnStop() override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;

    RangeFloat time_range{0, 1};
    float chance = 1;
    float time_left = 0;
};

/// "watch_sequence": one child runs while he sees whom he has noticed, the other while he does not. It ends
/// with the first.
class AIHumanWatchTargetSequence : public AICharacterComposite {
public:
    void Load(const XmlNode& element) override;

private:
    void OnStart() override;
    AIBehaviorStatus OnUpdate() override;
    void let_go() override { owner->ResetMove(); }
    void look();

    AIBehaviorNode* visible_node = nullptr;
    AIBehaviorNode* not_visible_node = nullptr;
    float visible_distance = 0;
    bool is_visible = false;
    NodeTimer check_timer;
};

#pragma once

#include "ai/nodes/character_nodes.h"

/// Asks a question when it starts, then runs its "NodeTrue" or its "NodeFalse" to the end. It fails when it
/// has nobody to ask about, or no child for the answer.
class AICharacterCheckNode : public AICharacterComposite {
public:
    void Load(const XmlNode& element) override;

protected:
    enum class CheckStatus { Fail, TrueResult, FalseResult };

    static CheckStatus answer(bool holds) {
        return holds ? CheckStatus::TrueResult : CheckStatus::FalseResult;
    }

private:
    virtual CheckStatus doCheck() const = 0;

    void OnStart() override { check_status = doCheck(); }
    AIBehaviorStatus OnUpdate() override;

    AIBehaviorNode* true_node = nullptr;
    AIBehaviorNode* false_node = nullptr;
    CheckStatus check_status = CheckStatus::Fail;
};

/// "check_distance_range": is the interaction object between two distances?
class AICharacterCheckDistanceRangeAction : public AICharacterCheckNode {
public:
    void Load(const XmlNode& element) override;

private:
    CheckStatus doCheck() const override;

    RangeFloat distance;
};

/// "check_min_distance": is the interaction object nearer than this?
class AICharacterCheckMinDistanceAction : public AICharacterCheckNode {
public:
    void Load(const XmlNode& element) override;

private:
    CheckStatus doCheck() const override;

    float distance = 1;
};

/// "check_obstacles": does the way to the interaction object lead round something?
class AICharacterCheckObstaclesAction : public AICharacterCheckNode {
    CheckStatus doCheck() const override;
};

/// "check_target_fight": is the battle target in his stance, or stunned?
class AICharacterCheckTargetFightAction : public AICharacterCheckNode {
    CheckStatus doCheck() const override;
};

/// "check_target_go_away": is the battle target running away?
class AICharacterCheckTargetGoAway : public AICharacterCheckNode {
    CheckStatus doCheck() const override;
};

/// "check_visibility": is the battle target in sight, and behind no other fighter?
class AICharacterCheckVisibilityAction : public AICharacterCheckNode {
    CheckStatus doCheck() const override;
};

/// "search_target": the player becomes the battle target.
class AICharacterSearchTargetAction : public AICharacterInstantAction {
    bool act() override;
};

/// "search_player": the player becomes the interaction object and the goal.
class AICharacterSearchPlayerAction : public AICharacterInstantAction {
    bool act() override;
};

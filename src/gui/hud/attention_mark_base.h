#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// Draws the player's eye to a button or to something in the world. Lessons and quests switch it by its key,
/// which stands once in a scene.
class AttentionMarkBase : public engine::Component {
public:
    /// A missing one is logged, unless it is only to be switched off.
    static void SetMarkActive(std::string_view key, bool active);
    static AttentionMarkBase* GetMark(std::string_view key);

    virtual void SetActive(bool active) { isActive = active; }
    const std::string& Key() const { return key; }

    void Describe(engine::Fields& fields) override;
    void Destroyed() override;

protected:
    /// False when another mark has the key.
    bool enlist();
    std::string parent_name() const;

    std::string key;
    engine::Ref<engine::SceneObject> animationObject;
    bool isActive = false;
};

/// A mark above something in a level or in the town.
class WorldAttentionMark : public AttentionMarkBase {
public:
    void SetActive(bool active) override;

    void Created() override;
};

#include "engine/scene/scene.h"

#include "engine/scene/steps.h"

namespace engine {

/// Makes objects; only the scene may.
class SceneBuilder {
public:
    static SceneObject& Create(std::string_view name, SceneObject* parent, bool switched_on) {
        static ObjectId last_id = 0;
        auto* object = new SceneObject;
        object->id = ++last_id;
        object->name = name;
        object->parent = parent;
        object->switched_on = switched_on;
        object->active = switched_on && (!parent || parent->active);
        auto& siblings = object->siblings();
        object->order = static_cast<int>(siblings.size());
        siblings.push_back(object);
        return *object;
    }

    static void Open(std::span<const Scene::Opening> objects) {
        std::vector<Component*> changed;
        for (const auto& [object, switched_on] : objects) {
            object->switched_on = switched_on;
            object->spread_activity(changed);
        }
        Stepper::Refresh(changed);
    }
};

namespace Scene {
namespace {

SceneObject* find_tagged(std::span<SceneObject* const> objects, std::string_view tag) {
    for (SceneObject* object : objects) {
        if (!object->IsActive()) continue;
        if (object->Tag() == tag) return object;
        if (SceneObject* found = find_tagged(object->Children(), tag)) return found;
    }
    return nullptr;
}

}  // namespace

void Reset() {
    Stepper::ClearScene(true);
}

SceneObject& Create(std::string_view name, SceneObject* parent) {
    return SceneBuilder::Create(name, parent, true);
}

SceneObject& CreateClosed(std::string_view name, SceneObject* parent) {
    return SceneBuilder::Create(name, parent, false);
}

void Open(std::span<const Opening> objects) {
    SceneBuilder::Open(objects);
}

std::span<SceneObject* const> Roots() {
    return RootObjects();
}

SceneObject* FindNamed(std::string_view name) {
    for (SceneObject* root : RootObjects()) {
        if (root->Name() == name) return root;
        if (SceneObject* found = root->FindNamed(name)) return found;
    }
    return nullptr;
}

SceneObject* FindTagged(std::string_view tag) {
    return find_tagged(RootObjects(), tag);
}

}  // namespace Scene
}  // namespace engine

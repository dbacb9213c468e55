#pragma once

#include "engine/scene/scene.h"
#include "engine/templates/template.h"

namespace engine {

/// The text of a scene: a template with several objects at the top.
class SceneTemplate : public Template {};

template <>
struct AssetKind<SceneTemplate> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<SceneTemplate> Read(const AssetFile& file);
    static void Needs(const SceneTemplate& loaded, AssetNeeds& needs) {
        AssetKind<Template>::Needs(loaded, needs);
    }
};

/// The objects of one template from their making until their first steps.
class TemplateInstance {
public:
    /// Makes the objects and their components and sets all values, with nothing yet told of it.
    TemplateInstance(const Template& made_from, SceneObject* parent);

    SceneObject& Object(int number) const { return *objects[static_cast<std::size_t>(number)]; }
    /// Runs the first steps.
    void Open() const { Scene::Open(top_objects); }

    /// The number of the object that a path means, or -1. The path's first name is looked for below `from`,
    /// then below its parent and so on.
    int Find(std::string_view path, int from) const;
    /// The same for one place; -1 stands for the whole template. Of several the nearest counts.
    int FindBelow(std::string_view path, int above) const;

private:
    void set_values(int number);

    const Template& source;
    std::vector<SceneObject*> objects;  // in the order of the source
    std::vector<Scene::Opening> top_objects;
};

}  // namespace engine

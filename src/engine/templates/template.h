#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/scene/scene_object.h"
#include "engine/templates/fields.h"

/// Objects from text. A template file holds one object with its components, their values and its children:
///
///     <Object name="Chest" layer="Chest">
///       <BoxCollider size="1 0.7 0.6"/>
///       <Animator controller="Animators/Chest"/>
///       <Object name="Lid" position="0 0.6 -0.3"><Shape model="Models/Furniture/ChestLid"/></Object>
///       <Object template="VFX/PotionBuff" name="Glow" active="false"/>
///     </Object>
///
///     const auto chest = Assets::LoadNow<Template>("Pieces/Chest");  // or Load, and wait
///     SceneObject& placed = Instantiate(*chest, {3, 0, 1}, kNoRotation, &room);
///
/// An object has `name`, `layer` (word or number), `tag`, `position`, `rotation` (degrees), `scale` and
/// `active`; a component has `enabled` beside its own values. Whoever uses a template inside another one can
/// give it other values, more components and more children:
///
///     <Object template="GUI/Common/Button" name="Close">
///       <Image color="#ffd0a0"/>                            <!-- changes the one it has -->
///       <Change object="Text"><Text text="Close"/></Change>  <!-- an object inside -->
///     </Object>
namespace engine {

class Template {
public:
    struct ComponentText {
        const ComponentClass* component_class;
        std::vector<FieldSource> sources;
        bool enabled = true;
    };
    struct ObjectText {
        std::string name, tag;
        int layer = 0;
        Vec3 position{0};
        Quat rotation = kNoRotation;
        Vec3 scale{1};
        bool active = true;
        int parent = -1;
        int depth = 0;
        int end = 0;  // behind its last descendant
        std::vector<ComponentText> components;
    };

    /// In hierarchy order. A scene has several without a parent.
    const std::vector<ObjectText>& Objects() const { return objects; }

private:
    friend class TemplateReader;
    friend class TemplateInstance;

    std::vector<ObjectText> objects;
    std::unordered_map<std::string_view, std::vector<int>> by_name;  // in hierarchy order
    std::vector<std::shared_ptr<const void>> texts;                  // what the sources point into
    mutable bool reported = false;  // its errors are logged with the first instance only
};

template <>
struct AssetKind<Template> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<Template> Read(const AssetFile& file);
    static void Needs(const Template& loaded, AssetNeeds& needs);
};

/// All objects and values exist before the first step of any component is called.
SceneObject& Instantiate(const Template& source, SceneObject* parent = nullptr);
/// At a place in the world.
SceneObject& Instantiate(const Template& source, Vec3 position, Quat rotation, SceneObject* parent = nullptr);

}  // namespace engine

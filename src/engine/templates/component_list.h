#pragma once

#include <memory>
#include <string_view>

#include "engine/scene/component.h"
#include "engine/templates/fields.h"

/// The classes that texts can name. Each folder lists its own in one function of its `components.cpp`, and
/// the start of the program, or a test, hands that function over:
///
///     void AddLevelComponents(ComponentList& list) {
///         list.Add<Chest, Door, PlayerTrigger>();
///         list.AddKinds<FadeCanvasGroupAnimation, ScaleAnimation>();  // embedded objects
///     }
///
///     Components::Register(AddLevelComponents);  // before anything is loaded
namespace engine {

class ComponentList {
public:
    template <class... T>
    void Add() {
        (add(ClassOf<T>()), ...);
    }
    template <class... T>
    void AddKinds() {
        (add_kind(detail::TypeName<T>(), []() -> std::unique_ptr<Embedded> { return std::make_unique<T>(); }),
         ...);
    }

private:
    void add(const ComponentClass& component_class);
    void add_kind(std::string_view name, std::unique_ptr<Embedded> (*create)());
};

namespace Components {

void Reset();
void Register(void (*add_components)(ComponentList& list));
/// Null when no class has this name.
const ComponentClass* Find(std::string_view name);
std::unique_ptr<Embedded> CreateKind(std::string_view name);

}  // namespace Components
}  // namespace engine

/*
 * Keeps two tables by name, one of component classes and one of functions that create embedded
 * objects; `Register` lets the given function fill them, and `Find` and `CreateKind` read them.
 */
#include "engine/templates/component_list.h"

#include <map>
#include <string>

#include "engine/base/log.h"

namespace engine {
namespace {

// The keys are views and the classes plain pointers, so names and classes must outlive both
// tables.
std::map<std::string_view, const ComponentClass*> classes;
std::map<std::string_view, std::unique_ptr<Embedded> (*)()> kinds;

}  // namespace

void ComponentList::add(const ComponentClass& component_class) {
    // `emplace` keeps the first entry, so a second class of the same name is logged and not taken.
    // Adding the same class again is quiet.
    const auto [known, added] = classes.emplace(component_class.name, &component_class);
    if (!added && known->second != &component_class)
        log::Error("two components are named " + std::string(component_class.name));
}

void ComponentList::add_kind(std::string_view name, std::unique_ptr<Embedded> (*create)()) {
    const auto [known, added] = kinds.emplace(name, create);
    if (!added && known->second != create) log::Error("two kinds are named " + std::string(name));
}

namespace Components {

void Reset() {
    classes.clear();
    kinds.clear();
}

void Register(void (*add_components)(ComponentList& list)) {
    ComponentList list;
    add_components(list);
}

const ComponentClass* Find(std::string_view name) {
    const auto found = classes.find(name);
    return found == classes.end() ? nullptr : found->second;
}

std::unique_ptr<Embedded> CreateKind(std::string_view name) {
    const auto found = kinds.find(name);
    return found == kinds.end() ? nullptr : found->second();
}

}  // namespace Components
}  // namespace engine

/*
 * Makes the scene objects of one template instance and finds objects in it by path. The
 * constructor works in two passes, first all objects with their components and then the values,
 * and leaves the active state of the top objects in top_objects. Numbers in the instance equal
 * those in the template, so the searches run on the template's flat list alone.
 */
#include "engine/templates/template_instance.h"

#include <algorithm>

#include "engine/base/log.h"

namespace engine {

TemplateInstance::TemplateInstance(const Template& made_from, SceneObject* parent) : source(made_from) {
    objects.reserve(source.objects.size());
    for (const auto& text : source.objects) {
        // A parent always has a smaller number than its children, so Object(text.parent) exists by
        // now.
        SceneObject& object = text.parent < 0 ? Scene::CreateClosed(text.name, parent)
                                              : Scene::Create(text.name, &Object(text.parent));
        objects.push_back(&object);
        if (text.parent < 0)
            top_objects.push_back({&object, text.active});
        else
            object.SetActive(text.active);
        object.SetTag(text.tag);
        object.SetLayer(text.layer);
        object.SetLocalPose(text.position, text.rotation);
        object.SetLocalScale(text.scale);
        for (const auto& component : text.components)
            object.AddComponent(*component.component_class).SetEnabled(component.enabled);
    }
    // Values wait until all objects and components exist, so that a component of the first object
    // can refer to the last one.
    for (int i = 0; i < static_cast<int>(objects.size()); ++i) set_values(i);
    source.reported = true;
}

void TemplateInstance::set_values(int number) {
    const auto& text = source.objects[static_cast<std::size_t>(number)];
    for (std::size_t i = 0; i < text.components.size(); ++i) {
        const auto& [component_class, sources, enabled] = text.components[i];
        Fields fields(this, number, nullptr, !source.reported, sources, component_class->name);
        try {
            // Components were added in the order of the text, so index i means the same one in
            // both lists. An exception costs only the rest of this component's values.
            Object(number).Components()[i]->Describe(fields);
        } catch (const std::exception& error) {
            log::Error(std::string(component_class->name) + "::Describe of '" + Object(number).Path() +
                       "': " + error.what());
        }
        fields.close();
    }
}

// Searches below from, then below its parent and so on outwards; the last round has from at -1 and
// covers the whole template.
int TemplateInstance::Find(std::string_view path, int from) const {
    while (true) {
        const int found = FindBelow(path, from);
        if (found >= 0 || from < 0) return found;
        from = source.objects[static_cast<std::size_t>(from)].parent;
    }
}

int TemplateInstance::FindBelow(std::string_view path, int above) const {
    const auto& texts = source.objects;
    const auto text_of = [&](int number) -> const Template::ObjectText& {
        return texts[static_cast<std::size_t>(number)];
    };
    const std::size_t slash = std::min(path.find('/'), path.size());
    const auto named = source.by_name.find(path.substr(0, slash));
    if (named == source.by_name.end()) return -1;

    // Descendants lie between above and its end. With -1, upper_bound starts at the first number
    // and the end is the size, so top objects take part too.
    const int end = above < 0 ? static_cast<int>(texts.size()) : text_of(above).end;
    int nearest = -1, nearest_depth = 0;
    const auto& numbers = named->second;
    for (auto at = std::upper_bound(numbers.begin(), numbers.end(), above); at != numbers.end() && *at < end;
         ++at) {
        int found = *at;
        const int depth = text_of(found).depth;
        // Only a smaller depth replaces a match, so among equals the earlier one stays, as in
        // find_below of the reader.
        if (nearest >= 0 && depth >= nearest_depth) continue;
        std::string_view rest = path.substr(slash);
        while (found >= 0 && !rest.empty()) {
            rest.remove_prefix(1);
            const std::string_view name = rest.substr(0, rest.find('/'));
            rest.remove_prefix(name.size());
            const int parent_end = text_of(found).end;
            // Setting child to its own end skips its descendants and lands on the next sibling;
            // reaching parent_end means that there is no such child.
            int child = found + 1;
            while (child < parent_end && text_of(child).name != name) child = text_of(child).end;
            found = child < parent_end ? child : -1;
        }
        if (found < 0) continue;
        nearest = found;
        nearest_depth = depth;
    }
    return nearest;
}

}  // namespace engine

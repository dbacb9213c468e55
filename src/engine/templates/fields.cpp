/*
 * Looks up the values that `Describe` asks for in a list of XML elements, where later elements
 * override earlier ones. Construction sets up the flags in `used` and picks the root for
 * references, the finders mark what they hand out, and `close` reports what stayed unmarked, so it
 * has to come after `Describe`. A nested record or object gets its own Fields, which goes back to
 * the outer one for its root, its path and the place of an error.
 */
#include "engine/templates/fields.h"

#include <cctype>

#include "engine/base/log.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template_instance.h"

namespace engine {

Fields::Fields(const TemplateInstance* template_instance, int own_object, AssetNeeds* asset_needs,
               bool log_errors, std::vector<FieldSource> given, std::string_view own_name)
    : instance(template_instance),
      object(own_object),
      needs(asset_needs),
      logs(log_errors),
      sources(std::move(given)),
      label(own_name) {
    count_unused();
    if (!instance) return;
    // The result is dropped: the call marks `enabled` as used, so that `close` doesn't complain
    // about it.
    find("enabled");
    find_root();
}

// Keeps a pointer to the outer fields and a mere view of the name, so both must outlive this one.
Fields::Fields(const Fields& outer_fields, std::string_view own_name, int own_index,
               std::vector<FieldSource> given)
    : instance(outer_fields.instance),
      object(outer_fields.object),
      needs(outer_fields.needs),
      logs(outer_fields.logs),
      sources(std::move(given)),
      outer(&outer_fields),
      label(own_name),
      index(own_index) {
    count_unused();
    if (instance) find_root();
}

void Fields::count_unused() {
    if (!logs) return;
    // One flag for each attribute, then one for each child: with 2 attributes and 3 children,
    // child 1 has flag 3.
    used.resize(sources.size());
    for (std::size_t i = 0; i < sources.size(); ++i)
        used[i].resize(sources[i].node->attributes.size() + sources[i].node->children.size());
}

void Fields::find_root() {
    const int outer_root = outer ? outer->root : -1;
    if (const Given given = find("root"); given.attribute) {
        const std::string& path = *given.attribute;
        // The path starts at the outer root if there is one, otherwise at the own object. When
        // nothing is found the root stays below 0, and references are not looked for by name.
        root = path == "." ? object : instance->Find(path, outer_root >= 0 ? outer_root : object);
        if (root < 0) Complain("root", "there is no object '" + path + "'");
        return;
    }
    root = outer_root;
    // An entry of a list keeps the outer root, as all entries share one label. A single nested
    // value moves down to the object named like its field, if there is one.
    if (outer_root < 0 || index >= 0) return;
    if (const int own = find_field_object(label, outer_root); own >= 0) root = own;
}

int Fields::find_field_object(std::string_view name, int below) const {
    const int found = instance->FindBelow(name, below);
    if (found >= 0 || name.empty()) return found;
    std::string capital(name);
    capital[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(capital[0])));
    return instance->FindBelow(capital, below);
}

Fields::Given Fields::find(std::string_view name) {
    Given found;
    // Goes from the last source to the first, so the latest value wins, and within one source an
    // attribute wins over a child. With logging the search goes on after a hit, to mark overridden
    // values as used too. A second child of the same name in one source stays unmarked.
    for (std::size_t i = sources.size(); i-- > 0;) {
        const XmlNode& node = *sources[i].node;
        for (std::size_t a = 0; a < node.attributes.size(); ++a) {
            if (node.attributes[a].name != name) continue;
            if (!found) found = {&node.attributes[a].value, nullptr, &sources[i]};
            if (logs) used[i][a] = true;
            break;
        }
        for (std::size_t c = 0; c < node.children.size(); ++c) {
            if (node.children[c].name != name) continue;
            if (!found) found = {nullptr, &node.children[c], &sources[i]};
            if (logs) used[i][node.attributes.size() + c] = true;
            break;
        }
        if (found && !logs) break;
    }
    return found;
}

std::vector<FieldSource> Fields::find_elements(std::string_view name) {
    std::vector<FieldSource> elements;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const auto& children = sources[i].node->children;
        // Takes the first match from each source, in order, so that a nested object can be changed
        // value by value. Attributes aren't looked at, so one with this name isn't marked here.
        const auto child = std::ranges::find(children, name, &XmlNode::name);
        if (child == children.end()) continue;
        elements.push_back({&*child, sources[i].file});
        if (logs)
            used[i][sources[i].node->attributes.size() + static_cast<std::size_t>(child - children.begin())] =
                true;
    }
    return elements;
}

std::vector<FieldSource> Fields::find_each(std::string_view element) {
    std::vector<FieldSource> entries;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const XmlNode& node = *sources[i].node;
        bool first = true;
        for (std::size_t c = 0; c < node.children.size(); ++c) {
            if (node.children[c].name != element) continue;
            // The first match in a source drops what earlier sources gave: three entries followed
            // by a source with one leave one. A source without any leaves the list alone.
            if (std::exchange(first, false)) entries.clear();
            entries.push_back({&node.children[c], sources[i].file});
            if (logs) used[i][node.attributes.size() + c] = true;
        }
    }
    return entries;
}

std::vector<FieldSource> Fields::list_entries(std::string_view name, const Given& given) const {
    std::vector<FieldSource> entries;
    for (const auto& attribute : given.element->attributes)
        complain_at(*given.source, given.element->line, name, "a list has no value '" + attribute.name + "'");
    for (const XmlNode& child : given.element->children) {
        if (child.IsElement()) entries.push_back({&child, given.source->file});
        if (child.name == "#text")
            complain_at(*given.source, child.line, name, "there is text between the elements");
    }
    return entries;
}

std::string Fields::element_text(std::string_view name, const Given& given) const {
    const XmlNode& element = *given.element;
    // This complains but doesn't stop: the text is still returned.
    if (!element.attributes.empty() || std::ranges::any_of(element.children, &XmlNode::IsElement))
        complain_at(*given.source, element.line, name, "is a single value and may only hold text");
    return std::string(Trimmed(element.InnerText()));
}

SceneObject* Fields::find_object(std::string_view name, std::string_view path) const {
    if (!instance) {
        Complain(name, "only components can refer to objects");
        return nullptr;
    }
    const int found = path == "." ? object : instance->Find(path, root >= 0 ? root : object);
    if (found >= 0) return &instance->Object(found);
    Complain(name, "there is no object '" + std::string(path) + "'");
    return nullptr;
}

SceneObject* Fields::find_by_name(std::string_view name, bool required) const {
    if (!instance) return nullptr;
    // Without a root nothing is found by name, and a required reference counts as missing.
    const int found = root >= 0 ? find_field_object(name, root) : -1;
    if (found >= 0) return &instance->Object(found);
    if (required)
        Complain(name, root >= 0
                           ? "there is no object of this name below '" + instance->Object(root).Path() + "'"
                           : std::string("is missing"));
    return nullptr;
}

Component* Fields::find_component(const SceneObject& target, std::string_view class_name) {
    for (const auto& component : target.Components())
        if (component->Class().name == class_name) return component.get();
    return nullptr;
}

bool Fields::has_kind() const {
    return std::ranges::any_of(sources, [](const auto& s) { return s.node->Attribute("kind"); });
}

std::unique_ptr<Embedded> Fields::create_kind() {
    const Given given = find("kind");
    if (!given.attribute) {
        Complain("kind", "is missing");
        return nullptr;
    }
    // The string belongs to the XML node, so it stays valid when sources are erased below.
    const std::string& kind = *given.attribute;
    // What was set for another kind is no part of this one.
    for (std::size_t i = sources.size(); i-- > 0;) {
        // Drops the latest source of another kind and all before it: with the kinds X, Y and none
        // in turn, Y is chosen and the last two sources stay.
        const std::string* const other = sources[i].node->Attribute("kind");
        if (!other || *other == kind) continue;
        sources.erase(sources.begin(), sources.begin() + static_cast<std::ptrdiff_t>(i) + 1);
        // The flags must keep matching the sources by index; without logging there are none to
        // erase.
        if (logs) used.erase(used.begin(), used.begin() + static_cast<std::ptrdiff_t>(i) + 1);
        break;
    }
    auto made = Components::CreateKind(kind);
    if (!made) Complain("kind", "there is no kind '" + kind + "'");
    return made;
}

void Fields::close() const {
    if (!logs) return;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const XmlNode& node = *sources[i].node;
        for (std::size_t a = 0; a < node.attributes.size(); ++a)
            if (!used[i][a]) complain_at(sources[i], node.line, node.attributes[a].name, "is no value of it");
        for (std::size_t c = 0; c < node.children.size(); ++c) {
            const XmlNode& child = node.children[c];
            if (used[i][node.attributes.size() + c] || child.name == "#comment") continue;
            complain_at(sources[i], child.line, child.IsElement() ? child.name : "text", "is no value of it");
        }
    }
}

void Fields::Complain(std::string_view name, std::string_view what) const {
    if (!logs) return;
    // A record that the text leaves out can have no sources; its errors are placed at the nearest
    // outer element that has some.
    const Fields* at = this;
    while (at->sources.empty() && at->outer) at = at->outer;
    if (at->sources.empty()) return;
    // The last source that names the value gives the line; if none does, it is the line of the
    // last element.
    for (auto source = at->sources.rbegin(); source != at->sources.rend(); ++source) {
        if (const XmlNode* child = source->node->Child(name))
            return complain_at(*source, child->line, name, what);
        if (source->node->Attribute(name)) return complain_at(*source, source->node->line, name, what);
    }
    complain_at(at->sources.back(), at->sources.back().node->line, name, what);
}

void Fields::complain_at(const FieldSource& source, int line, std::string_view name,
                         std::string_view what) const {
    if (!logs) return;
    // For entry 1 of `drops` in fields labelled Chest, the line reads `file:12: 'path'
    // Chest.drops[1].item: ` and then the complaint.
    std::string text = *source.file + ":" + std::to_string(line) + ": ";
    if (instance) text += "'" + instance->Object(object).Path() + "' ";
    log::Error(text + path_text() + "." + std::string(name) + ": " + std::string(what));
}

std::string Fields::path_text() const {
    std::string text = outer ? outer->path_text() + "." : "";
    text += label;
    if (index >= 0) text += "[" + std::to_string(index) + "]";
    return text;
}

}  // namespace engine

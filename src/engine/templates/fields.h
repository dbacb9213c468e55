#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/values.h"
#include "engine/base/xml.h"
#include "engine/scene/ref.h"
#include "engine/scene/scene_object.h"

/// Serialization of scenes and templates: components, records and embedded objects name their values once, in
/// `Describe`:
///
///     void Chest::Describe(Fields& fields) {
///         InteractableObject::Describe(fields);
///         fields("titleKey", titleKey);
///         fields("lid", lid);                    // Ref<SceneObject>; must be there
///         fields.Optional("dust", dust);         // Ref<Particles>; may be left out
///         fields("drops", drops);                // std::vector of a record
///         fields("openAnimation", animation);    // std::unique_ptr of an embedded class
///     }
///
///     <Chest titleKey="chest.low" lid="Lid">
///       <drops><Drop item="3" chance="0.5"/><Drop item="7"/></drops>
///       <openAnimation kind="ScaleAnimation" time="0.3"/>
///     </Chest>
///
/// Single values stand as attributes or, when long, as elements. Lists of them are separated by commas.
/// References are paths. The first name is looked for anywhere below the component's own object, then below
/// its parent and so on up to the top of the text; the nearest object counts, "." is the own object. With
/// `root="Window"` on a component, record or embedded object the references that the text leaves out are
/// found below that object by the field's own name: `closeButton` finds CloseButton or closeButton, and a
/// list takes the children of the object with its name. A reference to a component takes the first that fits;
/// "Trap:BoxCollider" names its class as well.
namespace engine {

class Fields;

/// An object that lives inside a component's field and whose class the text names with `kind="..."`.
/// Where the class is always the same, the field can be the object itself instead of a `std::unique_ptr`.
class Embedded : public Tracked {
public:
    virtual void Describe(Fields& fields) = 0;
};

/// A record has values of its own: `void Describe(Fields& fields)`, without being a component.
/// Any record can be loaded from a file as well: `Assets::Load<SoundSettings>("SoundSettings")`.
template <class T>
concept Record = std::is_class_v<T> && !std::derived_from<T, Tracked> && requires(T record, Fields& fields) {
    record.Describe(fields);
};

class Template;
class TemplateInstance;

/// An element that gives values, and the file it stands in.
struct FieldSource {
    const XmlNode* node;
    const std::string* file;
};

/// Reads the values that a text gives to one component, record or embedded object. `Describe` only names
/// values: it also runs to find out which assets a text names, and then there is no scene around it.
class Fields {
public:
    /// Values that the text does not set keep their start value.
    template <class T>
    void operator()(std::string_view name, T& value) {
        read(name, value, true);
    }

    /// As above for references, but one that the text leaves out and that is not found by its name either
    /// is no error.
    template <class T>
    void Optional(std::string_view name, T& value) {
        read(name, value, false);
    }

    /// A list whose entries stand directly in this element, one for each element of this name.
    template <class T>
    void Each(std::string_view element, std::vector<T>& values);

    /// For a value that can be read but makes no sense: one line with file, object and field.
    void Complain(std::string_view name, std::string_view what) const;

private:
    friend class TemplateInstance;
    friend struct AssetKind<Template>;
    template <Record T>
    friend void ReadRecord(const XmlNode& node, const std::string& file, T& record);

    /// Where the text sets a value: an attribute, or an element.
    struct Given {
        const std::string* attribute = nullptr;
        const XmlNode* element = nullptr;
        const FieldSource* source = nullptr;
        explicit operator bool() const { return source; }
    };

    Fields(const TemplateInstance* template_instance, int own_object, AssetNeeds* asset_needs,
           bool log_errors, std::vector<FieldSource> given, std::string_view own_name);
    Fields(const Fields& outer_fields, std::string_view own_name, int own_index,
           std::vector<FieldSource> given);

    template <class T>
    void read(std::string_view name, T& value, bool required);
    template <class T>
    void read_list(std::string_view name, std::vector<T>& values, bool required);
    template <class T>
    void read_entry(std::string_view name, int entry_index, const FieldSource& entry, T& value);
    template <class T>
    void read_text(std::string_view name, std::string_view text, T& value);
    template <class T>
    void read_nested(Fields& inner, T& value);
    template <class T>
    void refer(std::string_view name, SceneObject& target, Ref<T>& value, std::string_view class_name = {});
    template <class T>
    static void add_children(const SceneObject& row, std::vector<Ref<T>>& values);

    Given find(std::string_view name);
    std::vector<FieldSource> find_elements(std::string_view name);
    std::vector<FieldSource> find_each(std::string_view element);
    /// The text of an element that holds nothing else.
    std::string element_text(std::string_view name, const Given& given) const;
    std::vector<FieldSource> list_entries(std::string_view name, const Given& given) const;
    SceneObject* find_object(std::string_view name, std::string_view path) const;
    SceneObject* find_by_name(std::string_view name, bool required) const;
    static Component* find_component(const SceneObject& target, std::string_view class_name);
    std::unique_ptr<Embedded> create_kind();
    bool has_kind() const;
    /// Complains about everything in the text that nobody has asked for.
    void close() const;
    void complain_at(const FieldSource& source, int line, std::string_view name, std::string_view what) const;
    std::string path_text() const;
    void count_unused();
    void find_root();
    int find_field_object(std::string_view name, int below) const;

    const TemplateInstance* instance;  // null outside of templates
    int object;                        // its number there
    int root = -1;                     // where references are found by name, if anywhere
    AssetNeeds* needs;
    bool logs;
    std::vector<FieldSource> sources;     // later ones change what earlier ones set
    std::vector<std::vector<bool>> used;  // attributes, then children, of each source
    const Fields* outer = nullptr;
    std::string_view label;
    int index = -1;  // in a list
};

namespace detail {

template <class T>
inline constexpr bool kIsList = false;
template <class T>
inline constexpr bool kIsList<std::vector<T>> = true;
template <class T>
inline constexpr bool kIsRef = false;
template <class T>
inline constexpr bool kIsRef<Ref<T>> = true;
template <class T>
inline constexpr bool kIsAsset = false;
template <class T>
inline constexpr bool kIsAsset<std::shared_ptr<const T>> = true;
template <class T>
inline constexpr bool kIsEmbedded = false;
template <class T>
inline constexpr bool kIsEmbedded<std::unique_ptr<T>> = std::derived_from<T, Embedded>;
/// Written as an element with values of its own.
template <class T>
inline constexpr bool kIsNested = kIsEmbedded<T> || std::derived_from<T, Embedded> ||
                                  (Record<T> && !ReadsItself<T>);

}  // namespace detail

template <class T>
void Fields::Each(std::string_view element, std::vector<T>& values) {
    const auto entries = find_each(element);
    if (entries.empty()) return;
    values.clear();
    for (std::size_t i = 0; i < entries.size(); ++i) {
        T value{};
        read_entry(element, static_cast<int>(i), entries[i], value);
        values.push_back(std::move(value));
    }
}

template <class T>
void Fields::read(std::string_view name, T& value, bool required) {
    if constexpr (detail::kIsList<T>) {
        read_list(name, value, required);
    } else if constexpr (detail::kIsNested<T>) {
        auto elements = find_elements(name);
        // A record that the text leaves out may still find its references by name.
        const bool found_by_name = Record<T> && required && root >= 0;
        if (elements.empty() && !found_by_name) return;
        Fields inner(*this, name, -1, std::move(elements));
        read_nested(inner, value);
    } else if (const Given given = find(name)) {
        if (given.attribute)
            read_text(name, *given.attribute, value);
        else
            read_text(name, element_text(name, given), value);
    } else if constexpr (detail::kIsRef<T>) {
        if (SceneObject* found = find_by_name(name, required)) refer(name, *found, value);
    }
}

template <class T>
void Fields::read_list(std::string_view name, std::vector<T>& values, bool required) {
    const Given given = find(name);
    if (!given) {
        if constexpr (detail::kIsRef<T>)
            if (root >= 0)
                if (const SceneObject* row = find_by_name(name, required)) add_children(*row, values);
        return;
    }
    values.clear();
    const bool has_elements =
        given.element && std::ranges::any_of(given.element->children, &XmlNode::IsElement);
    if (!has_elements) {
        const std::string text = given.attribute ? *given.attribute : element_text(name, given);
        for (const std::string_view part : SplitList(text)) {
            if constexpr (detail::kIsRef<T>) {
                if (part.ends_with("/*")) {
                    if (const SceneObject* row = find_object(name, part.substr(0, part.size() - 2)))
                        add_children(*row, values);
                    continue;
                }
            }
            T value{};
            read_text(name, part, value);
            values.push_back(std::move(value));
        }
        return;
    }
    const auto entries = list_entries(name, given);
    for (std::size_t i = 0; i < entries.size(); ++i) {
        T value{};
        read_entry(name, static_cast<int>(i), entries[i], value);
        values.push_back(std::move(value));
    }
}

template <class T>
void Fields::read_entry(std::string_view name, int entry_index, const FieldSource& entry, T& value) {
    if constexpr (detail::kIsNested<T>) {
        Fields inner(*this, name, entry_index, {entry});
        read_nested(inner, value);
    } else {
        read_text(name, element_text(name, {nullptr, entry.node, &entry}), value);
    }
}

template <class T>
void Fields::read_text(std::string_view name, std::string_view text, T& value) {
    if constexpr (detail::kIsRef<T>) {
        value = nullptr;
        if (text.empty()) return;
        const std::size_t colon = text.find(':');
        SceneObject* const found = find_object(name, text.substr(0, colon));
        if (found) refer(name, *found, value, colon == text.npos ? "" : text.substr(colon + 1));
    } else if constexpr (detail::kIsAsset<T>) {
        using Kind = std::remove_const_t<typename T::element_type>;
        value = nullptr;
        if (text.empty()) return;
        if (needs)
            needs->Add<Kind>(text);
        else
            value = Assets::Use<Kind>(text);
    } else if constexpr (detail::kIsNested<T>) {
        Complain(name, "must be written as an element");
    } else if (!ParseValue(text, value)) {
        Complain(name, "'" + std::string(text) + "' is no " + std::string(ValueName<T>()));
    }
}

template <class T>
void Fields::read_nested(Fields& inner, T& value) {
    if constexpr (detail::kIsEmbedded<T>) {
        if (!value || inner.has_kind()) {
            auto made = inner.create_kind();
            if (!made) return;
            auto* fitting = dynamic_cast<typename T::element_type*>(made.get());
            if (!fitting)
                return inner.Complain("kind", "is no " + std::string(ValueName<typename T::element_type>()));
            made.release();
            value.reset(fitting);
        }
        value->Describe(inner);
    } else {
        value.Describe(inner);
    }
    inner.close();
}

template <class T>
void Fields::refer(std::string_view name, SceneObject& target, Ref<T>& value, std::string_view class_name) {
    if constexpr (std::is_same_v<T, SceneObject>) {
        value = target;
    } else {
        value = class_name.empty() ? target.Find<T>() : dynamic_cast<T*>(find_component(target, class_name));
        if (!value)
            Complain(name, "'" + target.Path() + "' has no " +
                               std::string(class_name.empty() ? ValueName<T>() : class_name));
    }
}

template <class T>
void Fields::add_children(const SceneObject& row, std::vector<Ref<T>>& values) {
    for (SceneObject* child : row.Children()) {
        if constexpr (std::is_same_v<T, SceneObject>)
            values.emplace_back(child);
        else if (T* found = child->Find<T>())
            values.emplace_back(found);
    }
}

/// Reads any XML element into a record; `file` is for the lines about errors. References stay null.
template <Record T>
void ReadRecord(const XmlNode& node, const std::string& file, T& record) {
    Fields fields(nullptr, -1, nullptr, true, {{&node, &file}}, node.name);
    record.Describe(fields);
    fields.close();
}

template <Record T>
struct AssetKind<T> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<T> Read(const AssetFile& file) {
        auto record = std::make_shared<T>();
        ReadRecord(*AssetKind<XmlNode>::Read(file), file.address + ".xml", *record);
        return record;
    }
};

}  // namespace engine

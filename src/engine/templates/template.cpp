/*
 * Reads XML texts into flat lists of objects and makes scene objects from them. TemplateReader
 * first builds a tree of drafts, in which a used template is read before the element that uses it
 * applies its own changes, and then flattens the tree into the Template, parents before children.
 * Values of components aren't parsed here: each component keeps the elements that describe it, and
 * its Describe gets them through Fields, in Needs to find assets and in TemplateInstance to set
 * values.
 */
#include "engine/templates/template.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template_instance.h"

namespace engine {

/// Turns a text with all templates that it uses into one list of objects. Runs on a worker thread.
class TemplateReader {
public:
    explicit TemplateReader(Template& made) : result(made) {}

    void Read(const AssetFile& file, std::string_view root_name) {
        const auto text = open(file.address);
        if (text.node->name != root_name)
            throw std::runtime_error("line " + std::to_string(text.node->line) + ": the root element is '" +
                                     text.node->name + "', not '" + std::string(root_name) + "'");
        // The draft for the root element is thrown away and only its children are appended, each
        // as an object without a parent. Reading it as an object still lets a Change directly
        // below the root reach the objects of the scene.
        if (root_name == "Scene") {
            Draft scene;
            change(scene, text);
            for (const Draft& object : scene.children) append(object, -1, 0);
        } else {
            append(read_object(text, file_name(file.address)), -1, 0);
        }
        // The keys of by_name are views of the names inside result.objects, so they are entered
        // only when that vector has stopped growing: a reallocation moves the strings and could
        // leave the views dangling. Counting upwards keeps each list of numbers sorted, which the
        // binary search in FindBelow needs.
        for (int i = 0; i < static_cast<int>(result.objects.size()); ++i)
            result.by_name[result.objects[static_cast<std::size_t>(i)].name].push_back(i);
    }

private:
    // The tree form of an object while it is being read. parent, depth and end keep their defaults
    // until append knows the final positions.
    struct Draft : Template::ObjectText {
        std::vector<Draft> children;
    };

    // "Pieces/Chest" gives "Chest". Without a slash, rfind returns npos, npos + 1 wraps to 0, and
    // the whole address is the name.
    static std::string file_name(const std::string& address) {
        return address.substr(address.rfind('/') + 1);
    }

    static void complain(const FieldSource& source, const std::string& what) {
        log::Error(*source.file + ":" + std::to_string(source.node->line) + ": " + what);
    }

    // A FieldSource holds plain pointers to the node and the file name, so both owners go into
    // result.texts and live as long as the Template. The address is also pushed onto users;
    // read_used takes it off again.
    FieldSource open(const std::string& address) {
        const auto root = Assets::LoadNow<XmlNode>(address);
        const auto file = std::make_shared<const std::string>(address + ".xml");
        result.texts.push_back(root);
        result.texts.push_back(file);
        users.push_back(address);
        return {root.get(), file.get()};
    }

    Draft read_object(const FieldSource& source, const std::string& usual_name) {
        Draft object;
        object.name = usual_name;
        // The used template comes first and the element's own attributes and children go on top.
        // With template="GUI/Common/Button" name="Close", the object starts with all that the
        // button has and is then renamed to Close.
        if (const std::string* const address = source.node->Attribute("template"))
            object = read_used(source, *address);
        change(object, source);
        return object;
    }

    /// The objects of another template. When it can't be used, an empty object stands in its place.
    Draft read_used(const FieldSource& source, const std::string& address) {
        Draft object;
        object.name = file_name(address);
        // If A uses B and B uses A, users holds A and B when A comes up again; the log shows "A >
        // B > A" and the recursion ends with an empty object.
        if (std::ranges::find(users, address) != users.end()) {
            std::string circle;
            for (const std::string& user : users) circle += user + " > ";
            complain(source, "templates use each other in a circle: " + circle + address);
            return object;
        }
        const std::size_t depth = users.size();
        try {
            const FieldSource used = open(address);
            if (used.node->name != "Object")
                throw std::runtime_error("its root element is '" + used.node->name + "'");
            object = read_object(used, object.name);
        } catch (const std::exception& error) {
            complain(source, "template '" + address + "': " + error.what());
        }
        // Also needed after an exception, because open may already have pushed the address. If it
        // stayed, a second use of the same template beside this one would be taken for a circle.
        users.resize(depth);
        return object;
    }

    /// Sets what an element says about an object and everything in it.
    void change(Draft& object, const FieldSource& source) {
        for (const auto& [name, value] : source.node->attributes)
            if (!set(object, name, value)) complain(source, "an object has no " + name + " '" + value + "'");

        // Counts the elements of each class within this one element. It starts afresh for each
        // element, so the first Image of a using element means the first Image that the template
        // brought along.
        std::map<const ComponentClass*, int> seen;
        for (const XmlNode& child : source.node->children) {
            const FieldSource part{&child, source.file};
            if (child.name == "#comment") continue;
            if (child.name == "Object") {
                object.children.push_back(read_object(part, "Object"));
            } else if (child.name == "Change") {
                const std::string* const path = child.Attribute("object");
                // Finds only what is there already, from the used template or from earlier
                // children, so a Change has to stand behind the Object it means.
                Draft* const inner = path ? find_below(object, *path) : nullptr;
                if (inner)
                    change(*inner, part);
                else
                    complain(part, path ? "there is no object '" + *path + "' to change"
                                        : "it doesn't say which object changes");
            } else if (const ComponentClass* const known = Components::Find(child.name)) {
                set_component(object, *known, seen[known]++, part);
            } else {
                complain(part, child.IsElement() ? "there is no component " + child.name
                                                 : std::string("text between the components"));
            }
        }
    }

    // Returns false for an unknown attribute or an unusable value, which change then logs. A name
    // mustn't contain '/', since that separates the names in a path.
    static bool set(Draft& object, const std::string& name, const std::string& value) {
        if (name == "name") {
            object.name = value;
            return !value.empty() && value.find('/') == std::string::npos;
        }
        if (name == "layer") {
            const auto layer = Layers::Find(value);
            if (layer) object.layer = *layer;
            return layer.has_value();
        }
        if (name == "tag") return ParseValue(value, object.tag);
        if (name == "position") return ParseValue(value, object.position);
        if (name == "rotation") return ParseValue(value, object.rotation);
        if (name == "scale") return ParseValue(value, object.scale);
        if (name == "active") return ParseValue(value, object.active);
        // These two are evaluated elsewhere, in read_object and in change, and are accepted here
        // only so that they aren't reported.
        return name == "template" || name == "object";
    }

    /// The first element of a class changes the first component of that class, and so on; those beyond are
    /// new.
    static void set_component(Draft& object, const ComponentClass& known, int count,
                              const FieldSource& source) {
        // count goes down only at components of the same class. With Image, Text, Image and a
        // count of 1, the first Image uses up the 1 and the second is chosen; a count of 2 reaches
        // the end and adds a third Image.
        auto at = object.components.begin();
        while (at != object.components.end() && (at->component_class != &known || count-- > 0)) ++at;
        if (at == object.components.end()) at = object.components.insert(at, {&known, {}, true});
        // Sources gather from the used template's element to those that change it. Without an
        // enabled attribute, the earlier setting stays.
        at->sources.push_back(source);
        const std::string* const enabled = source.node->Attribute("enabled");
        if (enabled && !ParseValue(*enabled, at->enabled))
            complain(source, "enabled: '" + *enabled + "' is neither true nor false");
    }

    /// The nearest object that a path means.
    static Draft* find_below(Draft& object, std::string_view path) {
        const std::string_view name = path.substr(0, path.find('/'));
        // "Lid/Hinge" splits into "Lid" and "Hinge". For a plain "Lid", min keeps the start at 3,
        // where substr gives an empty rest; 4 would make it throw.
        const std::string_view rest = path.substr(std::min(name.size() + 1, path.size()));
        std::vector<Draft*> level{&object};
        // Goes down level by level, so a shallower match wins over a deeper one that comes earlier
        // in the text. A child with the right name counts only if the rest of the path can be
        // followed from it.
        while (!level.empty()) {
            std::vector<Draft*> next;
            for (Draft* const parent : level) {
                for (Draft& child : parent->children) {
                    if (child.name == name)
                        if (Draft* const found = follow(child, rest)) return found;
                    next.push_back(&child);
                }
            }
            level = std::move(next);
        }
        return nullptr;
    }

    // From here on, each name must be that of a direct child, and the first one with that name is
    // taken.
    static Draft* follow(Draft& object, std::string_view path) {
        if (path.empty()) return &object;
        const std::string_view name = path.substr(0, path.find('/'));
        const auto child = std::ranges::find(object.children, name, &Draft::name);
        if (child == object.children.end()) return nullptr;
        return follow(*child, path.substr(std::min(name.size() + 1, path.size())));
    }

    // A chest with the children Lid and Glow becomes 0, 1 and 2, with the ends 3, 2 and 3: the
    // descendants of an object are the numbers from its own + 1 up to its end. Objects are
    // addressed by number because the push_back of a child can move the vector.
    void append(const Draft& draft, int parent, int depth) {
        const std::size_t number = result.objects.size();
        result.objects.push_back(draft);
        result.objects[number].parent = parent;
        result.objects[number].depth = depth;
        for (const Draft& child : draft.children) append(child, static_cast<int>(number), depth + 1);
        result.objects[number].end = static_cast<int>(result.objects.size());
    }

    Template& result;
    std::vector<std::string> users;  // the templates that are open just now, from the outermost
};

std::shared_ptr<Template> AssetKind<Template>::Read(const AssetFile& file) {
    auto made = std::make_shared<Template>();
    TemplateReader(*made).Read(file, "Object");
    return made;
}

std::shared_ptr<SceneTemplate> AssetKind<SceneTemplate>::Read(const AssetFile& file) {
    auto made = std::make_shared<SceneTemplate>();
    TemplateReader(*made).Read(file, "Scene");
    return made;
}

void AssetKind<Template>::Needs(const Template& loaded, AssetNeeds& needs) {
    // Each component names its values once without a scene: only its class knows which of them are assets.
    for (const auto& object : loaded.Objects()) {
        for (const auto& component : object.components) {
            // The component is made for this one call and belongs to no object. If its Describe
            // throws, the loop goes on with the next one.
            Fields fields(nullptr, -1, &needs, false, component.sources, component.component_class->name);
            try {
                component.component_class->create()->Describe(fields);
            } catch (const std::exception&) {  // is logged when the component is made for good
            }
        }
    }
}

SceneObject& Instantiate(const Template& source, SceneObject* parent) {
    const TemplateInstance instance(source, parent);
    instance.Open();
    return instance.Object(0);
}

SceneObject& Instantiate(const Template& source, Vec3 position, Quat rotation, SceneObject* parent) {
    const TemplateInstance instance(source, parent);
    // The pose is set before Open, so the first steps of the components already find the object at
    // its place. Object(0) is the root, since append enters it first.
    instance.Object(0).SetPose(position, rotation);
    instance.Open();
    return instance.Object(0);
}

}  // namespace engine

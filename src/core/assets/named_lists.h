#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "core/assets/asset_load_exception.h"
#include "core/math/ordered_map.h"
#include "core/texts/xml_extensions.h"

/// The tags of a document of named lists, and the words of its error messages.
struct NamedListsForm {
    std::string_view root, entry;
    std::string loader, subject;
};

/// Adds the document's lists to those that are there. A `List` has `Load(element)` and `Name()`. Throws
/// AssetLoadException for another root, a list that can't be loaded and a name that is taken.
template <class List>
void LoadNamedLists(const XmlNode& root, const NamedListsForm& form, OrderedMap<std::string, List>& lists) {
    if (root.name != form.root) throw AssetLoadException(form.loader + ": wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != form.entry) continue;
        List list;
        try {
            list.Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage(form.loader + ": can't load " + form.subject);
            throw;
        }
        const std::string name = list.Name();
        if (!lists.Add(name, std::move(list)))
            throw AssetLoadException(form.loader + ": dublicate " + form.subject + " name = " + name);
    }
}

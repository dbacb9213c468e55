#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/enum_words.h"
#include "engine/base/math.h"
#include "engine/scene/ref.h"

namespace engine {

class Fields;

/// An object that lives inside a component's field and whose class the text names with `kind="..."`.
class Embedded : public Tracked {
public:
    virtual void Describe(Fields& fields) = 0;
};

/// A record has values of its own: `void Describe(Fields& fields)`, without being a component.
template <class T>
concept Record = std::is_class_v<T> && requires(T record, Fields& fields) {
    record.Describe(fields);
};

/// Reads the values that a template or scene gives to one component, record or embedded object.
/// A component names each of its values once:
///     void Chest::Describe(Fields& fields) {
///         InteractableObject::Describe(fields);
///         fields("titleKey", titleKey);
///         fields("chestType", chestType);
///     }
class Fields {
public:
    /// Values that the text does not set keep their start value.
    template <class T>
    void operator()(std::string_view name, T& value);

    /// As above for references, but one that the text leaves out and that is not found by its name either
    /// is no error.
    template <class T>
    void Optional(std::string_view name, Ref<T>& value);
};

}  // namespace engine

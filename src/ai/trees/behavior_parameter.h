#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "core/engine_types.h"
#include "core/texts/ranges.h"
#include "rules/movement_mode.h"

enum class BehaviorParameterType {
    Unknown,
    Bool,
    Int,
    RangeInt,
    Float,
    RangeFloat,
    String,
    MovementMode,
    Vector3
};

/// A named value that the nodes of a behaviour tree can refer to, so that one tree serves several enemies.
class BehaviorParameter {
public:
    /// Nothing for a word that names no type.
    static std::optional<BehaviorParameter> Create(std::string_view type_word);
    /// `Unknown` for all but "Walk" and "Run".
    static MovementMode GetMovementMode(std::string_view text);

    /// The element "Parameter". Throws an AssetLoadException.
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    BehaviorParameterType Type() const { return static_cast<BehaviorParameterType>(value.index()); }
    /// Null when it is of another type.
    template <class T>
    const T* Value() const {
        return std::get_if<T>(&value);
    }

private:
    std::string name;
    /// In the order of BehaviorParameterType.
    std::variant<std::monostate, bool, std::int32_t, RangeInt, float, RangeFloat, std::string, MovementMode,
                 Vec3>
        value;
};

class BehaviorParameterContainer {
public:
    /// The children "Parameter" of the element. Throws an AssetLoadException.
    void Load(const XmlNode& element);

    /// Null when there is none.
    const BehaviorParameter* GetParameter(std::string_view name) const;
    bool HasParameter(std::string_view name) const { return GetParameter(name); }

private:
    std::vector<BehaviorParameter> parameters;
};

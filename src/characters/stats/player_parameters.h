#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <tuple>

#include "events/event.h"
#include "rules/character_parameter_type.h"

class CharacterStats;
class HumanInventory;

/// One of the hero's numbers: an amount, a fraction or a flag. Its base follows from what he is and wears;
/// effects change its value.
template <class T>
class PlayerParameter {
public:
    explicit PlayerParameter(T start = {}) : base_value(start), current_value(start) {}
    virtual ~PlayerParameter() = default;

    T Value() const { return current_value; }
    T BaseValue() const { return base_value; }
    /// What effects have added.
    virtual T AdditionalValue() const;

    // Only a delta above 0 counts. A flag takes the value given, and is never lowered.
    virtual void IncValue(T delta);
    virtual void DecValue(T delta);
    /// Nobody is told.
    virtual void SetValue(T value) { current_value = value; }
    void ResetValue() {
        if (current_value != base_value) change(base_value);
    }
    /// The value follows at its next reset.
    void SetBaseValue(T value) { base_value = value; }

    GameEvent::Event<T>& EventValue() { return event_value; }
    GameEvent::Event<T>& EventBaseValue() { return event_base_value; }

protected:
    void change(T value) {
        current_value = value;
        event_value.Run(value);
    }

private:
    T base_value, current_value;
    GameEvent::EventInvoker<T> event_base_value, event_value;
};

/// All 65 parameters of the hero, and the rules for their bases.
class PlayerParameters {
public:
    PlayerParameters();

    /// Throws std::invalid_argument for what is no parameter.
    static CharacterParameterValueType ValueType(CharacterParameterType type);

    /// Throws std::invalid_argument when the parameter has another kind of number.
    template <class T>
    PlayerParameter<T>& Get(CharacterParameterType type) const;

    /// A rule that reads another parameter sees the value that it had so far.
    void CalcBaseValues(const CharacterStats& stats, const HumanInventory& inventory);

private:
    /// By type; null where the parameter has another kind of number.
    template <class T>
    using Table = std::array<std::unique_ptr<PlayerParameter<T>>,
                             static_cast<std::size_t>(CharacterParameterType::Count)>;

    void calc_from_stats(const CharacterStats& stats);
    void calc_from_equipment(const HumanInventory& inventory);

    std::tuple<Table<std::uint64_t>, Table<float>, Table<bool>> tables;
};

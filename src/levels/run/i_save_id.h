#pragma once

#include <cstdint>

#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"

/// An object of a dungeon whose state is saved with the run. The same seed gives it the same id, by which it
/// finds its unit again. It has to be active to get an id, and to be saved.
class ISaveId {
public:
    virtual BinaryUnitType UnitType() const = 0;
    std::int32_t GameId() const { return game_id; }
    void SetGameId(std::int32_t id) { game_id = id; }

    /// The id, then the state.
    void Save(BinaryUnit& unit) {
        unit.Stream().WriteInt32(game_id);
        saveState(unit);
    }
    /// From behind the id. False when the unit holds too little.
    virtual bool Load(BinaryUnit& unit) = 0;

protected:
    ~ISaveId() = default;
    virtual void saveState(BinaryUnit& unit) = 0;

private:
    std::int32_t game_id = 0;
};

/// One that only remembers whether it has been switched, by the player or by something else. There is no way
/// back.
class SavedSwitch : public ISaveId {
public:
    bool Load(BinaryUnit& unit) final {
        bool was_switched = false;
        if (!SaveReader(unit.Stream())(was_switched)) return false;
        if (was_switched) restoreSwitched();
        return true;
    }

protected:
    ~SavedSwitch() = default;
    virtual bool isSwitched() const = 0;
    virtual void restoreSwitched() = 0;

private:
    void saveState(BinaryUnit& unit) final { SaveWriter(unit.Stream())(isSwitched()); }
};

#pragma once

class BinaryUnit;

/// The loot that a boss carries, as far as he knows it: it is saved with him.
class ICharacterChest {
public:
    virtual ~ICharacterChest() = default;

    virtual void Save(BinaryUnit& unit) const = 0;
    virtual bool Load(BinaryUnit& unit) = 0;
};

#pragma once

class BinaryUnit;

/// What the next combo gains by a successful block; 0.1 adds a tenth.
struct AfterSuccessBlockEffect {
    float FirstAttackAdditionalDamage = 0;
    float SecondAttackAdditionalDamage = 0;
    float ThirdAttackAdditionalDamage = 0;
    float FirstAttackAdditionalCritChance = 0;

    void Clear() { *this = {}; }
    void AddEffect(const AfterSuccessBlockEffect& other);
    void Multiply(float factor);

    void Save(BinaryUnit& unit) const;
    bool Load(BinaryUnit& unit);

    bool operator==(const AfterSuccessBlockEffect&) const = default;
};

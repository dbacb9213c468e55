#include "support/campaign/temper.h"

#include <algorithm>

#include "items/equipment/weapon_info.h"
#include "support/hero.h"

namespace {

constexpr float kWorthOfAnEffect = 0.08f, kWorthOfAStrangeWeapon = 0.6f;

/// Damage in a given time, with what his own arm adds to each blow, whatever he holds.
float force_of(const WeaponData& weapon) {
    const auto damage = weapon.HandItemParameters().damage;
    const float blow = static_cast<float>(damage.Min + damage.Max) / 2 +
                       static_cast<float>(Hero::Stats().GetStatBase(PlayerStatType::Strength));
    return blow * weapon.WeaponInfo().SpeedBase();
}

}  // namespace

Temper Temper::Of(Kind kind) {
    using enum MasteryType;
    Temper temper;
    if (kind == Kind::Careful) {
        temper.weapons = {WeaponType::Sword};
        temper.masteries = {Swords, Shields, Survival, Armor};
    } else if (kind == Kind::Bold) {
        temper.style = {.blocks_below = 0.25, .likes_power_blows = true};
        temper.weapons = {WeaponType::Axe, WeaponType::Hummer};
        temper.wants_shield = false;
        temper.masteries = {Axes, Survival, Armor, Hummers};
    } else {
        temper.uses_the_town = false;
        temper.masteries = {Survival, Armor, Shields};
    }
    return temper;
}

float Temper::Worth(const ItemData& item) const {
    const auto* const dress = dynamic_cast<const DressItemData*>(&item);
    if (!dress) return 0;
    const float effects = kWorthOfAnEffect * static_cast<float>(dress->Effects().NumEffects());
    if (const auto* weapon = dynamic_cast<const WeaponData*>(dress)) {
        const bool is_liked =
            weapons.empty() || std::ranges::count(weapons, weapon->WeaponInfo().WeaponType());
        return force_of(*weapon) * (1 + effects / 2) * (is_liked ? 1 : kWorthOfAStrangeWeapon);
    }
    if (const auto* shield = dynamic_cast<const HandItemData*>(dress))
        return wants_shield ? static_cast<float>(shield->HandItemParameters().block) * (1 + effects) : 0;
    const ItemSubType sort = item.Info().SubType();
    if (sort == ItemSubType::Neck || sort == ItemSubType::Ring)
        return 1 + effects * static_cast<float>(item.Level());
    return static_cast<float>(dress->Armor() + 1) * (1 + effects);
}

float Temper::Gain(const ItemData& item) const {
    const auto* const dress = dynamic_cast<const DressItemData*>(&item);
    float worn = 0.1f;  // by who is bare there
    if (dress)
        for (const auto& thing : Hero::Bags().FindClothesOfType(dress->DressInfo().ClothesType(), {}))
            worn = std::max(worn, Worth(*thing));
    return Worth(item) / worn;
}

bool Temper::IsBetter(const ItemData& item) const {
    return item.Level() <= Hero::Stats().Level() && Gain(item) > 1.01f;
}

bool Temper::IsWorthKeeping(const ItemData& item) const {
    return item.Level() <= Hero::Stats().Level() + 3 && Gain(item) > 1.1f;
}

#pragma once

#include "characters/effects/effect_list.h"
#include "items/item_info.h"

class PotionInfo : public ItemInfo {
public:
    using ItemInfo::ItemInfo;

    /// What it does to whoever drinks it.
    const EffectList& Effects() const { return effects; }

private:
    EffectList effects;
};

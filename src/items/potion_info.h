#pragma once

#include <string>
#include <vector>

#include "characters/effects/effect_list.h"
#include "items/item_data.h"

class PotionInfo : public StackableItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Potion;

    void Load(const XmlNode& element) override;

    std::string GUIInfo() const override;
    /// What it does to whoever drinks it.
    const EffectList& Effects() const { return effects; }

    // What the player says, hears and sees when he drinks it. All may be empty.
    bool HasDrinkMessages() const { return !drink_messages.empty(); }
    std::string GetRandomDrinkMessage() const;  // key of a text
    const std::string& DrinkSound() const { return drink_sound; }
    const std::string& VFX() const { return vfx; }  // template

private:
    std::shared_ptr<ItemData> new_data() const override;

    EffectList effects;
    std::vector<std::string> drink_messages;
    std::string vfx, drink_sound;
};

class PotionData : public ItemData, public IConsumablesData {
public:
    explicit PotionData(const PotionInfo& item_info) : ItemData(item_info) {}

    void Use(GamePlayer& player) override;
};

#pragma once

#include "characters/effects/effect_list.h"
#include "items/item_data.h"

/// Gems are set into what is worn and add their effects to it.
class GemInfo : public LevelItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Gem;

    void Load(const XmlNode& element) override;

    const EffectList& Effects() const { return effects; }

private:
    std::shared_ptr<ItemData> new_data() const override;

    EffectList effects;
};

class GemData : public LevelItemData {
public:
    explicit GemData(const GemInfo& item_info) : LevelItemData(item_info) {}

    const EffectDataList& Effects() const { return effects; }

    // Unlike those of other items its stars show its whole level.
    std::int32_t GetStarsCount() const override { return ItemInfo::GetStarsCount(Level()); }
    Color GetStarsColor() const override;
    /// Beyond it there is no colour for the stars.
    static std::uint64_t GemsMaxLevel();

    bool Load(BinaryUnit& unit) override;
    void Generate(std::uint64_t new_level, ::ItemQuality quality) override;

private:
    void create_effects();

    EffectDataList effects;
};

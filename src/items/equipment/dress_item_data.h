#pragma once

#include <vector>

#include "items/equipment/dress_item_info.h"
#include "items/gem_info.h"

/// Something to wear or to hold, with its effects and the gems set into it.
class DressItemData : public LevelItemData {
public:
    explicit DressItemData(const DressItemInfo& item_info) : LevelItemData(item_info) {}

    const DressItemInfo& DressInfo() const { return static_cast<const DressItemInfo&>(Info()); }

    ::ItemQuality ItemQuality() const override;
    Price BuyPrice() const override;
    virtual std::uint64_t Armor() const { return 0; }
    const EffectDataList& Effects() const { return effects; }

    // Gems change neither price nor armour; their effects count while the item is worn.
    std::int32_t NumGemSlots() const { return Info().NumGemSlots(); }
    std::int32_t NumGems() const { return static_cast<std::int32_t>(gems.size()); }
    const std::shared_ptr<GemData>& GetGem(std::int32_t number) const {
        return gems.at(static_cast<std::size_t>(number));
    }
    /// False when all its places are taken.
    bool InsertGem(std::shared_ptr<GemData> gem);
    std::shared_ptr<GemData> ExtractGem(std::int32_t number);

    /// Its effects are replaced by stronger ones.
    void IncreaseLevel() override;
    /// Epic items only by turning into other ones, which is up to the smith's window.
    bool QualityCanBeImproved() const override;
    /// One more effect, and a better quality.
    std::shared_ptr<CharacterEffectData> ImproveQuality() override;

    void Save(BinaryUnit& unit) const override;
    bool Load(BinaryUnit& unit) override;
    void Generate(std::uint64_t new_level, ::ItemQuality new_quality) override;

private:
    bool load_effects(DataStream& stream);
    bool load_gem(BinaryUnit& unit);

    ::ItemQuality quality = ::ItemQuality::Common;
    std::vector<std::shared_ptr<GemData>> gems;
    EffectDataList effects;
};

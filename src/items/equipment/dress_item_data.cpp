#include "items/equipment/dress_item_data.h"

#include "core/files/game_log.h"
#include "core/save/saved_values.h"
#include "engine/base/enum_words.h"
#include "items/item_prices.h"
#include "items/items_manager.h"
#include "save/save_file.h"

namespace {

struct SavedEffect {
    std::uint8_t type = 0;
    bool is_forged = false;

    bool List(const auto& save) { return save(type, is_forged); }
};
using SavedEffects = SavedList<std::uint8_t, SavedEffect>;

}  // namespace

ItemQuality DressItemData::ItemQuality() const {
    return Info().OverrideQuality() ? Info().Quality() : quality;
}

Price DressItemData::BuyPrice() const {
    return ItemPrices::DressPrice(Info().Price(), Level(), effects);
}

bool DressItemData::InsertGem(std::shared_ptr<GemData> gem) {
    if (NumGems() >= NumGemSlots()) return false;
    gems.push_back(std::move(gem));
    return true;
}

std::shared_ptr<GemData> DressItemData::ExtractGem(std::int32_t number) {
    auto gem = GetGem(number);
    gems.erase(gems.begin() + number);
    return gem;
}

void DressItemData::IncreaseLevel() {
    LevelItemData::IncreaseLevel();
    for (std::int32_t i = 0; i < effects.NumEffects(); ++i) {
        const auto& old = effects.GetEffect(i);
        auto stronger = DressInfo().GetEffect(old->EffectType(), Level());
        if (!stronger) continue;  // the data have changed since it was made
        stronger->SetForgeEffect(old->IsForgeEffect());
        effects.SetEffect(i, std::move(stronger));
    }
}

bool DressItemData::QualityCanBeImproved() const {
    if (!LevelItemData::QualityCanBeImproved()) return false;
    if (ItemQuality() == ::ItemQuality::Epic)
        return DressInfo().EpicLevel() != 0 && DressInfo().EpicImprovedId() != 0;
    return DressInfo().HasFreeEffects(effects);
}

std::shared_ptr<CharacterEffectData> DressItemData::ImproveQuality() {
    auto effect = DressInfo().AddForgeEffect(effects, Level());
    if (effect && quality <= ::ItemQuality::Rare)
        quality = static_cast<::ItemQuality>(static_cast<int>(quality) + 1);
    return effect;
}

void DressItemData::Save(BinaryUnit& unit) const {
    LevelItemData::Save(unit);
    unit.Stream().WriteByte(static_cast<std::uint8_t>(quality));
    for (const auto& gem : gems) {
        BinaryUnit& child = unit.CreateChildUnit(BinaryUnitType::Item);
        child.Stream().WriteInt16(gem->Info().Id());
        gem->Save(child);
    }
    if (effects.NumEffects() == 0) return;
    SavedEffects saved;
    for (const auto& effect : effects)
        saved.push_back({static_cast<std::uint8_t>(effect->EffectType()), effect->IsForgeEffect()});
    SaveWriter(unit.CreateChildUnit(BinaryUnitType::Effects).Stream())(saved);
}

bool DressItemData::Load(BinaryUnit& unit) {
    std::uint8_t saved_quality;
    if (!LevelItemData::Load(unit) || !unit.Stream().ReadByte(saved_quality)) return false;
    quality = static_cast<::ItemQuality>(saved_quality);
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& child = unit.GetChild(i);
        child.Stream().Seek(0);
        if (child.Type() == BinaryUnitType::Effects) {
            if (!load_effects(child.Stream())) return false;
        } else if (child.Type() == BinaryUnitType::Item) {
            if (!load_gem(child)) return false;
        } else {
            SaveFile::KeepNotUnderstood();
        }
    }
    return true;
}

bool DressItemData::load_effects(DataStream& stream) {
    if (stream.Length() == 0) return true;
    SavedEffects saved_effects;
    if (!SaveReader(stream)(saved_effects)) return false;
    for (const SavedEffect& saved : saved_effects) {
        const auto type = static_cast<EffectType>(saved.type);
        const auto effect = DressInfo().GetEffect(type, Level());
        if (!effect) {
            GameLog::Warning(std::string(engine::EnumText(type)) + " effect not found at " +
                             std::to_string(Info().Id()));
            SaveFile::KeepNotUnderstood();
            continue;
        }
        effect->SetForgeEffect(saved.is_forged);
        effects.AddEffect(effect);
    }
    return true;
}

/// A gem that the game no longer knows costs the player only the gem.
bool DressItemData::load_gem(BinaryUnit& unit) {
    std::uint16_t id;
    if (!unit.Stream().ReadInt16(id)) return false;
    const ItemInfo* const gem_info = ItemsManager::GetInfo(id);
    if (!gem_info) {
        GameLog::Warning("Item with id = " + std::to_string(id) + " not found, item probably was deleted");
        SaveFile::KeepNotUnderstood();
        return true;
    }
    auto gem = std::dynamic_pointer_cast<GemData>(gem_info->CreateData(unit));
    if (!gem) return false;
    gems.push_back(std::move(gem));
    return true;
}

void DressItemData::Generate(std::uint64_t new_level, ::ItemQuality new_quality) {
    LevelItemData::Generate(new_level, new_quality);
    quality = new_quality;
    effects = DressInfo().CreateEffects(new_level, new_quality);
}
